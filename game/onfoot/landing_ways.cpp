#include "game/onfoot/landing_ways.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "game/onfoot/foliage_destr.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/islands/terrian_initer.h"
#include "game/onfoot/square_ways.h"
#include "game/onfoot/trap.h"
#include "game/onfoot/underfoot.h"

static const ComponentClass<LandingWays> registered("LandingWays");

namespace {

constexpr float Width = 0.025f;  // of a square
constexpr int Columns = 115, Rows = 154, Squares = Columns * Rows;
using SquareWays::NeverReached, SquareWays::Step, SquareWays::Steps;
using Passage = LandingWays::Passage;

// Whoever walks there himself is no obstacle. Brambles are one until somebody cuts them down.
Passage PassageAt(Vec2 spot) {
  constexpr float girth = 0.017f, chest = 0.03f;
  Vec3 place{spot.x, 0, spot.y};
  if (!Underfoot::IsWalkable(place)) return Passage::None;
  Vec3 middle = Underfoot::On(place) + Up * chest;
  Passage passage = Passage::Free;
  for (const Ref<Collider>& thing : Physics::InSphere(middle, girth)) {
    if (thing->IsTrigger() || thing->Carrier()) continue;
    if (!thing->Owner().Get<FoliageDestr>()) return Passage::None;
    passage = Passage::Brambles;
  }
  return passage;
}

// Asked thousands of times in a frame.
int Below(float number) {
  int whole = static_cast<int>(number);
  return whole - (number < static_cast<float>(whole));
}

constexpr int ThroughBrambles = 6;  // so many times as long, and so it is over a trap

// -1 beyond the edge.
int Neighbour(int square, const Step& step) {
  int column = square % Columns + step.across, row = square / Columns + step.along;
  return column < 0 || column >= Columns || row < 0 || row >= Rows ? -1 : row * Columns + column;
}

}  // namespace

Vec2 LandingWays::MiddleOf(Square square, Corner corner) {
  return Vec2{static_cast<float>(corner.column + square % Columns) + 0.5f,
              static_cast<float>(corner.row + square / Columns) + 0.5f} *
         Width;
}

// The nearest one, for what lies beyond the edge.
LandingWays::Square LandingWays::SquareAt(Vec2 place, Corner corner) {
  int column = Below(place.x / Width) - corner.column, row = Below(place.y / Width) - corner.row;
  return std::clamp(row, 0, Rows - 1) * Columns + std::clamp(column, 0, Columns - 1);
}

// The captain is in the middle of it.
LandingWays::Corner LandingWays::CornerAround(const Vec3& captain) {
  return {Below(captain.x / Width) - Columns / 2, Below(captain.z / Width) - Rows / 2};
}

// ---- what is in the way

bool LandingWays::IsSurveyed() {
  bool isAwaited = TerrianIniter::currentIsland && !Hero::figure;
  if (!land || isAwaited) return false;
  if (land->passages.empty()) land->SurveyAll();
  return true;
}

void LandingWays::Survey(Square square) {
  Passage passage = PassageAt(MiddleOf(square));
  if (passage == At(square)) return;
  passages[static_cast<size_t>(square)] = passage;
  hasChanged = true;
  // While he walks on, plants come and go at the edges all the time.
  if (!TerrianIniter::currentIsland) ForgetWays();
}

void LandingWays::ForgetWays() {
  known.clear();
  fromCaptain = {};
  hasChanged = false;
}

void LandingWays::SurveyRow(int row) {
  for (Square square = row * Columns; square < (row + 1) * Columns; ++square) Survey(square);
}

void LandingWays::SurveyAll() {
  if (TerrianIniter::currentIsland) corner = CornerAround(Hero::figure->Position());
  passages.assign(Squares, Passage::None);
  for (int row = 0; row < Rows; ++row) SurveyRow(row);
  NoteTraps();
}

// Those that have struck harm nobody any more.
void LandingWays::NoteTraps() {
  constexpr float keepOff = 0.072f;  // with room for a careless step
  constexpr int reach = 3;
  trapped.assign(Squares, false);
  traps = 0;
  for (const Trap& trap : World::All<Trap>()) {
    if (!trap.IsEnabled()) continue;
    ++traps;
    const Vec2 place{trap.Owner().Position().x, trap.Owner().Position().z};
    for (int row = -reach; row <= reach; ++row)
      for (int column = -reach; column <= reach; ++column)
        if (Square square = Neighbour(SquareAt(place), {column, row, 0});
            square >= 0 && (MiddleOf(square) - place).Length() < keepOff)
          trapped[static_cast<size_t>(square)] = true;
  }
}

void LandingWays::OnFrame() {
  if (TerrianIniter::currentIsland ? !IsSurveyed() : passages.empty()) return;
  if (TerrianIniter::currentIsland) GoAlong();
  SurveyRow(nextRow);
  nextRow = (nextRow + 1) % Rows;
  if (nextRow == 0 && hasChanged) ForgetWays();
  NoteTraps();
  hasMeasured = false;
}

// By a square at most in a frame: he is no faster.
void LandingWays::GoAlong() {
  Corner wanted = CornerAround(Hero::figure->Position());
  MoveBy(std::clamp(wanted.column - corner.column, -1, 1), 0);
  MoveBy(0, std::clamp(wanted.row - corner.row, -1, 1));
}

// What was measured within the former edges stays true there.
void LandingWays::MoveBy(int columns, int rows) {
  if (columns == 0 && rows == 0) return;
  corner = {corner.column + columns, corner.row + rows};
  int by = rows * Columns + columns;
  if (by > 0)
    std::shift_left(passages.begin(), passages.end(), by);
  else
    std::shift_right(passages.begin(), passages.end(), -by);
  auto survey = [&](Square square) { passages[static_cast<size_t>(square)] = PassageAt(MiddleOf(square)); };
  int column = columns > 0 ? Columns - 1 : 0, row = rows > 0 ? Rows - 1 : 0;
  for (int i = 0; columns != 0 && i < Rows; ++i) survey(i * Columns + column);
  for (int i = 0; rows != 0 && i < Columns; ++i) survey(row * Columns + i);
}

// Between trunks and rocks there is room to which nobody gets. Nor is the captain's own square a place to
// come to while he leans against a wall.
bool LandingWays::IsReached(Vec2 place) {
  constexpr Vec2 beach{0.209f, 0.9085f};
  constexpr int fresh = 20;  // squares that he may have walked since then
  int moved =
      std::abs(fromCaptain.corner.column - corner.column) + std::abs(fromCaptain.corner.row - corner.row);
  if (fromCaptain.of.empty() || moved > fresh) {
    Vec3 captain = Hero::figure ? Hero::figure->Position() : Vec3{beach.x, 0, beach.y};
    fromCaptain = Measure(SquareAt({captain.x, captain.z}));
  }
  return At(SquareAt(place)) != Passage::None &&
         fromCaptain.of[static_cast<size_t>(SquareAt(place, fromCaptain.corner))] != NeverReached;
}

// Whoever leans against a wall stands on a square that nobody can enter.
LandingWays::Square LandingWays::NearestFree(const Vec3& place) {
  Vec2 here{place.x, place.z};
  for (int reach = 0; reach < 5; ++reach) {
    Square nearest = -1;
    float way = INFINITY;
    for (int row = -reach; row <= reach; ++row)
      for (int column = -reach; column <= reach; ++column) {
        Square square = Neighbour(SquareAt(here), {column, row, 0});
        if (square < 0 || !IsReached(MiddleOf(square))) continue;
        float away = (MiddleOf(square) - here).Length();
        if (away >= way) continue;
        way = away;
        nearest = square;
      }
    if (nearest >= 0) return nearest;
  }
  return SquareAt(here);
}

template <class Stops>
bool LandingWays::IsFreeOf(Stops stops, const Vec3& from, const Vec3& to) const {
  Vec3 way = to - from;
  int steps = static_cast<int>(Vec2{way.x, way.z}.Length() / (Width / 2)) + 1;
  for (int i = 1; i < steps; ++i) {
    Vec3 place = from + way * (static_cast<float>(i) / static_cast<float>(steps));
    if (stops(SquareAt({place.x, place.z}))) return false;
  }
  return true;
}

bool LandingWays::SeesOver(const Vec3& from, const Vec3& to, bool knowsTraps) const {
  auto stops = [&](Square square) {
    return At(square) != Passage::Free || (knowsTraps && IsTrapped(square));
  };
  return IsFreeOf(stops, from, to);
}

// An arrow that led him around each corner of what he leans against would turn to and fro. It may point over
// one, but over no trap.
bool LandingWays::IsShownOverCorner(int steps, const Vec3& from, const Vec3& to) const {
  constexpr int most = 6;
  return steps <= most && IsFreeOf([&](Square square) { return IsTrapped(square); }, from, to);
}

// ---- the shortest way

LandingWays::Distances LandingWays::Measure(Square to, bool knowsTraps) {
  hasMeasured = true;
  auto enter = [&](Square square, const Step& step) -> std::pair<Square, int> {
    Square next = Neighbour(square, step);
    if (next < 0 || At(next) == Passage::None) return {-1, 0};
    const bool isSlow = At(next) == Passage::Brambles || (knowsTraps && IsTrapped(next));
    return {next, isSlow ? ThroughBrambles : 1};
  };
  return {corner, to, knowsTraps ? traps : 0, SquareWays::Measure<ThroughBrambles>(Squares, to, enter)};
}

// Whoever is followed walks on, and most of the way to him stays the same.
const LandingWays::Distances& LandingWays::DistancesTo(Square square, bool knowsTraps) {
  constexpr float sameWay = 0.08f;
  constexpr size_t most = 24;
  Vec2 place = MiddleOf(square);
  auto found = std::ranges::find_if(known, [&](const Distances& distances) {
    return distances.traps == (knowsTraps ? traps : 0) &&
           (MiddleOf(distances.to, distances.corner) - place).Length() < sameWay &&
           distances.of[static_cast<size_t>(SquareAt(place, distances.corner))] != NeverReached;
  });
  if (found == known.end()) {
    if (known.size() >= most) known.pop_back();
    found = known.insert(known.end(), Measure(square, knowsTraps));
  }
  std::rotate(known.begin(), found, found + 1);
  return known.front();
}

bool LandingWays::HasRoom(const Vec3& place) {
  if (!IsSurveyed()) return true;
  Vec2 spot{place.x, place.z};
  Square square = land->SquareAt(spot);
  bool isOpen = land->At(square) == Passage::Free && !land->IsTrapped(square) &&
                std::ranges::all_of(Steps, [&](const Step& step) {
                  Square next = Neighbour(square, step);
                  return next >= 0 && land->At(next) == Passage::Free;
                });
  return isOpen && land->IsReached(spot);
}

float LandingWays::LengthOfWay(const Vec3& from, const Vec3& to) {
  if (!IsSurveyed()) return (to - from).Length();
  const Distances& distances = land->DistancesTo(land->NearestFree(to));
  const Square square = SquareAt(land->MiddleOf(land->NearestFree(from)), distances.corner);
  const int steps = distances.of[static_cast<size_t>(square)];
  // Where no way leads just now is farther than all else, but still somewhere to go.
  constexpr float farthest = 100;
  return steps == NeverReached ? farthest : static_cast<float>(steps) / Steps[0].length * Width;
}

std::optional<Vec3> LandingWays::Beyond(const Vec3& from, float yaw, float side) {
  constexpr float nearest = 0.1f, farthest = 0.7f, detour = 1.4f, more = 0.1f;
  if (!IsSurveyed() || (TerrianIniter::currentIsland && land->hasMeasured)) return {};
  // Each way is as long there as back.
  const Distances& distances = land->DistancesTo(land->NearestFree(from));
  for (float turn : {0.0f, 20.0f, 40.0f, 60.0f, -20.0f, -40.0f, -60.0f})
    for (float away = nearest; away < farthest; away += Width) {
      const Vec3 place = from + Quat::Yaw(yaw + turn * side) * Forward * away;
      const int steps = distances.of[static_cast<size_t>(SquareAt({place.x, place.z}, distances.corner))];
      const float length = static_cast<float>(steps) / Steps[0].length * Width;
      if (length < away * detour + more && HasRoom(place)) return Underfoot::On(place);
    }
  return {};
}

Vec3 LandingWays::NextStep(const Vec3& from, const Vec3& goal, bool knowsTraps) {
  // What lies beyond the edges is not known.
  constexpr float known = 1.3f;
  float way = (goal - from).Length();
  Vec3 to = TerrianIniter::currentIsland && way > known ? from + (goal - from) * (known / way) : goal;
  if (!IsSurveyed() || land->SeesOver(from, to, knowsTraps)) return goal;
  // So that no frame is long, others wait for the next one.
  if (TerrianIniter::currentIsland && land->hasMeasured) return goal;
  const Distances& distances = land->DistancesTo(land->NearestFree(to), knowsTraps);
  Square square = SquareAt(land->MiddleOf(land->NearestFree(from)), distances.corner);
  auto wayFrom = [&](Square there) { return distances.of[static_cast<size_t>(there)]; };
  if (wayFrom(square) == NeverReached) return goal;
  // The first squares in any case, for brambles may begin there.
  constexpr int first = 2;
  Vec3 next = to;
  for (int steps = 1; wayFrom(square) > 0; ++steps) {
    Square nearest = square;
    for (const Step& step : Steps)
      if (Square there = Neighbour(square, step); there >= 0 && wayFrom(there) < wayFrom(nearest))
        nearest = there;
    square = nearest;
    Vec2 spot = MiddleOf(square, distances.corner);
    Vec3 place = Underfoot::On({spot.x, 0, spot.y});
    if (steps > first && !land->SeesOver(from, place, knowsTraps) &&
        !(knowsTraps && land->IsShownOverCorner(steps, from, place)))
      break;
    next = place;
  }
  return next;
}
