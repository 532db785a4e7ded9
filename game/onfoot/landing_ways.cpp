#include "game/onfoot/landing_ways.h"

#include <algorithm>
#include <array>
#include <climits>
#include <cmath>
#include <utility>

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/scene/object.h"
#include "game/onfoot/foliage_destr.h"
#include "game/onfoot/landing_ground.h"

static const ComponentClass<LandingWays> registered("LandingWays");

namespace {

constexpr float Width = 0.025f;  // of a square
constexpr Vec2 Corner{-1.55f, 0.55f};
constexpr int Columns = 115, Rows = 154, Squares = Columns * Rows;
constexpr int Unreached = INT_MAX;

using Passage = LandingWays::Passage;

Vec2 MiddleOf(int square) {
  return Corner +
         Vec2{static_cast<float>(square % Columns) + 0.5f, static_cast<float>(square / Columns) + 0.5f} *
             Width;
}

int SquareAt(Vec2 place) {
  int column = static_cast<int>(std::floor((place.x - Corner.x) / Width));
  int row = static_cast<int>(std::floor((place.y - Corner.y) / Width));
  return std::clamp(row, 0, Rows - 1) * Columns + std::clamp(column, 0, Columns - 1);
}

bool IsOfLand(Vec2 place) {
  return LandingGround::WayToTerrace(place) == 0 ||
         std::ranges::any_of(LandingGround::Bridges(),
                             [&](const Rect& bridge) { return bridge.Contains(place); });
}

// Whoever walks there himself is no obstacle. Brambles are one until somebody cuts them down.
Passage PassageAt(Vec2 place) {
  constexpr float girth = 0.017f, chest = 0.03f;
  if (!IsOfLand(place)) return Passage::None;
  Vec3 middle{place.x, LandingGround::HeightAt(place.y) + chest, place.y};
  Passage passage = Passage::Free;
  for (const Ref<Collider>& thing : Physics::InSphere(middle, girth)) {
    if (thing->IsTrigger() || thing->Carrier()) continue;
    if (!thing->Owner().Get<FoliageDestr>()) return Passage::None;
    passage = Passage::Brambles;
  }
  return passage;
}

// To each neighbour, and how long that step is.
struct Step {
  int columns, rows, length;
};
constexpr Step Steps[] = {{1, 0, 5}, {-1, 0, 5}, {0, 1, 5},  {0, -1, 5},
                          {1, 1, 7}, {-1, 1, 7}, {1, -1, 7}, {-1, -1, 7}};
constexpr int Longest = 42, ThroughBrambles = 6;  // so many times as long

// -1 beyond the edge.
int Neighbour(int square, const Step& step) {
  int column = square % Columns + step.columns, row = square / Columns + step.rows;
  return column < 0 || column >= Columns || row < 0 || row >= Rows ? -1 : row * Columns + column;
}

}  // namespace

// ---- what is in the way

void LandingWays::Survey(int row) {
  for (int square = row * Columns; square < (row + 1) * Columns; ++square) {
    Passage passage = PassageAt(MiddleOf(square));
    if (passage == At(square)) continue;
    passages[static_cast<size_t>(square)] = passage;
    known.clear();
    fromBeach.clear();
  }
}

void LandingWays::SurveyAll() {
  passages.assign(Squares, Passage::None);
  for (int row = 0; row < Rows; ++row) Survey(row);
}

void LandingWays::OnFrame() {
  if (passages.empty()) return;
  Survey(nextRow);
  nextRow = (nextRow + 1) % Rows;
}

// Between trunks and rocks there is room to which nobody gets.
bool LandingWays::IsReached(Square square) {
  if (fromBeach.empty()) fromBeach = Measure(SquareAt({0.209f, 0.9085f})).of;
  return fromBeach[static_cast<size_t>(square)] != Unreached;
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
        if (square < 0 || !IsReached(square)) continue;
        float away = (MiddleOf(square) - here).Length();
        if (away >= way) continue;
        way = away;
        nearest = square;
      }
    if (nearest >= 0) return nearest;
  }
  return SquareAt(here);
}

bool LandingWays::SeesOver(const Vec3& from, const Vec3& to) const {
  Vec3 way = to - from;
  int steps = static_cast<int>(Vec2{way.x, way.z}.Length() / (Width / 2)) + 1;
  for (int i = 1; i < steps; ++i) {
    Vec3 place = from + way * (static_cast<float>(i) / static_cast<float>(steps));
    if (At(SquareAt({place.x, place.z})) != Passage::Free) return false;
  }
  return true;
}

// ---- the shortest way

LandingWays::Distances LandingWays::Measure(Square to) const {
  Distances distances{to, std::vector<int>(Squares, Unreached)};
  auto& of = distances.of;
  // Squares that are so far away, and by up to a step more.
  std::array<std::vector<Square>, Longest + 1> open;
  of[static_cast<size_t>(to)] = 0;
  open[0].push_back(to);
  for (int way = 0, idle = 0; idle <= Longest; ++way) {
    std::vector<Square> reached = std::exchange(open[static_cast<size_t>(way % (Longest + 1))], {});
    idle = reached.empty() ? idle + 1 : 0;
    for (Square square : reached) {
      if (of[static_cast<size_t>(square)] < way) continue;
      for (const Step& step : Steps) {
        Square next = Neighbour(square, step);
        if (next < 0 || At(next) == Passage::None) continue;
        int length = way + step.length * (At(next) == Passage::Brambles ? ThroughBrambles : 1);
        if (of[static_cast<size_t>(next)] <= length) continue;
        of[static_cast<size_t>(next)] = length;
        open[static_cast<size_t>(length % (Longest + 1))].push_back(next);
      }
    }
  }
  return distances;
}

// Whoever is followed walks on, and most of the way to him stays the same.
const LandingWays::Distances& LandingWays::DistancesTo(Square square) {
  constexpr float sameWay = 0.08f;
  constexpr size_t most = 24;
  auto found = std::ranges::find_if(known, [&](const Distances& distances) {
    return (MiddleOf(distances.to) - MiddleOf(square)).Length() < sameWay &&
           distances.of[static_cast<size_t>(square)] != Unreached;
  });
  if (found == known.end()) {
    if (known.size() >= most) known.pop_back();
    found = known.insert(known.end(), Measure(square));
  }
  std::rotate(known.begin(), found, found + 1);
  return known.front();
}

bool LandingWays::HasRoom(const Vec3& place) {
  if (!land) return true;
  if (land->passages.empty()) land->SurveyAll();
  Square square = SquareAt({place.x, place.z});
  bool isOpen = land->At(square) == Passage::Free && std::ranges::all_of(Steps, [&](const Step& step) {
                  Square next = Neighbour(square, step);
                  return next >= 0 && land->At(next) == Passage::Free;
                });
  return isOpen && land->IsReached(square);
}

Vec3 LandingWays::NextStep(const Vec3& from, const Vec3& to) {
  if (!land) return to;
  if (land->passages.empty()) land->SurveyAll();
  if (land->SeesOver(from, to)) return to;
  const Distances& distances = land->DistancesTo(land->NearestFree(to));
  Square square = land->NearestFree(from);
  auto wayFrom = [&](Square there) { return distances.of[static_cast<size_t>(there)]; };
  if (wayFrom(square) == Unreached) return to;
  // The first squares in any case, for brambles may begin there.
  constexpr int first = 2;
  Vec3 next = to;
  for (int steps = 1; wayFrom(square) > 0; ++steps) {
    Square nearest = square;
    for (const Step& step : Steps)
      if (Square there = Neighbour(square, step); there >= 0 && wayFrom(there) < wayFrom(nearest))
        nearest = there;
    square = nearest;
    Vec3 place = LandingGround::On(MiddleOf(square));
    if (steps > first && !land->SeesOver(from, place)) break;
    next = place;
  }
  return next;
}
