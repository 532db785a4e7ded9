/*
 * Lays planks between two ships side by side and tells where one can walk on them. Lay measures
 * both decks in the player's ship's space, finds one cross-section for all planks, clears it of
 * guns, builds the boards and has DeckWays chart both decks. The static queries then read that one
 * laid gangway, taking and giving world places; while nothing is laid they return nothing, or the
 * goal itself. Remove takes the boards away and switches the guns on again.
 */
#include "game/onfoot/gangway.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <span>
#include <utility>

#include "engine/physics/collider.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/onfoot/deck.h"
#include "game/onfoot/polygon_collider.h"
#include "game/onfoot/side_by_side.h"
#include "game/ships/ship.h"

static const ComponentClass<Gangway> registered("Gangway");

namespace {

constexpr float Girth = 0.012f;  // of a man

// From one place to the next, all in one line from left to right.
float HeightOn(std::span<const Vec2> span, float out) {
  // The first stretch that ends at or past this place holds it. One without width is never divided
  // by, unless it is the very first: the stretch before it ends at the same x and has already
  // answered.
  for (size_t i = 1; i < span.size(); ++i)
    if (out <= span[i].x)
      return Lerp(span[i - 1].y, span[i].y, (out - span[i - 1].x) / (span[i].x - span[i - 1].x));
  return span.back().y;
}

}  // namespace

void Gangway::Fields(FieldList& f) { f.Content("plank", &Gangway::plank); }

Gangway::Side Gangway::SideOf(const Ship& ship) {
  return {ship.Owner(), ship.Get<Deck>(), ship.boardingCollider->Get<PolygonCollider>()};
}

// The order counts: FindSpan needs the sides and along, and guns, boards and chart all read the
// span. What lay before is removed first, so that its guns are back before others are stowed.
void Gangway::Lay(Ship& myShip, Ship& otherShip) {
  Remove();
  laid = myShip.boardingCollider->Get<Gangway>();
  laid->mine = SideOf(myShip);
  laid->other = SideOf(otherShip);
  laid->side = SideBySide::SideOf(otherShip.Owner(), myShip.Owner());
  const PolygonCollider& outline = *laid->mine.outline;
  auto corners = outline.GetSmallestBoardingAreaAsPolygon(*laid->other.outline, laid->side);
  auto [first, last] = std::ranges::minmax(corners, {}, &Vec3::z);
  // The wall keeps men from the planks' edges.
  laid->along = {first.z - Girth, last.z + Girth};
  laid->mine.outline->Enclose(*laid->other.outline, laid->side);
  laid->span = laid->FindSpan();
  laid->StowGuns();
  laid->LayPlanks();
  laid->Survey();
}

void Gangway::Remove() {
  if (!laid) return;
  laid->Owner().DestroyChildren();
  // The list is emptied as it is read, so that the next Lay starts with none.
  for (const Ref<Object>& gun : std::exchange(laid->stowed, {}))
    if (gun) gun->SetActive(true);
  laid->mine.outline->Clean();
  laid = nullptr;
}

// ---- the planks

// One way for all planks, though the ships' sides bend: over both rails, unless one is so much higher that
// the way leads over the other one anyhow.
std::vector<Vec2> Gangway::FindSpan() const {
  constexpr float rail = 0.029f, inside = 0.002f, outside = 0.013f, foot = 0.05f;
  constexpr int places = 5;
  Vec2 from{INFINITY, 0}, to{0, INFINITY};  // the inner and outer edge of each rail
  float low = -INFINITY, high = -INFINITY;
  for (int i = 0; i < places; ++i) {
    Vec3 here = Forward * Lerp(along.x, along.y, static_cast<float>(i) / (places - 1));
    Vec3 abreast = other.ship->ToLocal(mine.ship->ToWorld(here));
    Vec3 itsMiddle =
        mine.ship->ToLocal(other.ship->ToWorld({0, other.deck->HeightAt(Forward * abreast.z), abreast.z}));
    float half = mine.outline->HalfBreadthAt(here.z),
          itsHalf = itsMiddle.x * side - other.outline->HalfBreadthAt(abreast.z);
    // The ships' sides bend, so each rail is taken from its innermost inner edge to its outermost
    // outer one among the five places, and one shape spans it at all of them.
    from = {std::min(from.x, half - inside), std::max(from.y, half + outside)};
    to = {std::max(to.x, itsHalf + inside), std::min(to.y, itsHalf - outside)};
    low = std::max(low, mine.deck->HeightAt(here));
    high = std::max(high, itsMiddle.y);
  }
  float gap = to.x - from.x;
  // Nowhere steeper than stairs.
  float near = from.x - std::max(foot, high + rail - low - gap),
        far = to.x + std::max(foot, low + rail - high - gap);
  std::vector<Vec2> way{{near, low},         {from.x, low + rail}, {from.y, low + rail},
                        {to.y, high + rail}, {to.x, high + rail},  {far, high}};
  // Drops corners below the line between their neighbours: with (0, 0), (1, 0.1) and (2, 1) that
  // line is at 0.5 over the middle one, so it goes. Each loss changes its neighbours' lines, so
  // the check starts again. Both ends stay.
  for (size_t i = 1; i + 1 < way.size();) {
    bool isBelow = way[i].y < HeightOn(std::array{way[i - 1], way[i + 1]}, way[i].x);
    if (isBelow) way.erase(way.begin() + static_cast<int>(i));
    i = isBelow ? 1 : i + 1;
  }
  return way;
}

std::vector<Vec2> Gangway::SpanAt(float z) const {
  std::vector<Vec2> way = span;
  way.front().y = mine.deck->HeightAt(Forward * z);
  Vec3 abreast = other.ship->ToLocal(mine.ship->ToWorld(Forward * z));
  way.back().y = other.deck->HeightAt(Forward * abreast.z);
  return way;
}

// Guns beside the planks would stand in them.
void Gangway::StowGuns() {
  constexpr float elbow = 0.02f;
  for (const Side& deck : {mine, other})
    for (const Ref<BoxCollider>& gun : deck.ship->GetAllBelow<BoxCollider>()) {
      Vec3 place = mine.ship->ToLocal(gun->Owner().Position());
      float out = place.x * side;
      if (place.z < along.x - elbow || place.z > along.y + elbow) continue;
      if (out < span.front().x - elbow || out > span.back().x + elbow) continue;
      gun->Owner().SetActive(false);
      stowed.push_back(gun->Owner());
    }
}

void Gangway::LayPlanks() {
  constexpr float width = 0.024f;
  int count = std::max(1, RoundEven((along.y - along.x) / width));
  for (int i = 0; i < count; ++i) {
    float z = Lerp(along.x, along.y, (static_cast<float>(i) + 0.5f) / static_cast<float>(count));
    std::vector<Vec2> way = SpanAt(z);
    for (size_t end = 1; end < way.size(); ++end) {
      Vec3 from{way[end - 1].x * side, way[end - 1].y, z}, to{way[end].x * side, way[end].y, z};
      Object& board = *World::Copy(*plank, Ref<Object>(Owner()));
      // These corners are in the ship's space but set as local places, so the gangway's object has
      // to share the ship's origin and axes.
      board.SetLocalPosition(from);
      board.SetLocalRotation(Quat::LookRotation(to - from));
      board.SetLocalScale({1, 1, (to - from).Length()});
    }
  }
}

std::optional<float> Gangway::HeightAt(const Vec3& place) {
  if (!laid) return {};
  Vec3 here = laid->mine.ship->ToLocal(place);
  if (here.z < laid->along.x || here.z > laid->along.y) return {};
  float out = here.x * laid->side;
  if (out < laid->span.front().x || out > laid->span.back().x) return {};
  return laid->mine.ship->ToWorld({here.x, HeightOn(laid->SpanAt(here.z), out), here.z}).y;
}

// ---- the way over

// Of what is walked around.
std::vector<Gangway::Post> Gangway::Posts() const {
  std::vector<Post> posts;
  auto add = [&](const Collider& thing, float radius) {
    Vec3 place = mine.ship->ToLocal(thing.Owner().ToWorld(thing.Center()));
    posts.push_back({{place.x, place.z}, radius});
  };
  for (const Side& deck : {mine, other}) {
    for (const Ref<CapsuleCollider>& post : deck.ship->GetAllBelow<CapsuleCollider>())
      add(*post, post->Radius());
    // Guns and the wheel.
    for (const Ref<BoxCollider>& thing : deck.ship->GetAllBelow<BoxCollider>())
      add(*thing, std::max(thing->Size().x, thing->Size().z) / 2);
  }
  return posts;
}

void Gangway::Survey() {
  std::vector<Vec3> edge = other.outline->GetPolygonTransformed(*mine.outline);
  edge.insert(edge.end(), mine.outline->points.begin(), mine.outline->points.end());
  auto [left, right] = std::ranges::minmax(edge, {}, &Vec3::x);
  auto [fore, aft] = std::ranges::minmax(edge, {}, &Vec3::z);
  std::vector<Post> posts = Posts();
  ways.Survey({{left.x, fore.z}, {right.x - left.x, aft.z - fore.z}}, [&](Vec2 place) {
    constexpr float elbow = 1.2f * Girth;
    bool isTaken = std::ranges::any_of(
        posts, [&](const Post& post) { return (place - post.place).Length() < post.radius + elbow; });
    Room room = RoomAt({place.x, 0, place.y});
    // Something in the way lowers a place to Narrow at most and never lifts one from None. This,
    // like the max in RoomAt, needs Room's values to rise from None over Narrow to Free.
    return isTaken ? std::min(room, Room::Narrow) : room;
  });
}

Gangway::Room Gangway::RoomAt(const Vec3& place) const {
  Room room = std::max(RoomOn(mine, place), RoomOn(other, place));
  if (place.z < along.x || place.z > along.y) return room;
  float out = place.x * side;
  if (out < span.front().x || out > span.back().x) return room;
  // Nobody steps up to them from aside.
  bool isAmidPlanks = place.z > along.x + 2 * Girth && place.z < along.y - 2 * Girth;
  return isAmidPlanks ? Room::Free : Room::None;
}

Gangway::Room Gangway::RoomOn(const Side& deck, const Vec3& place) const {
  Vec3 there = deck.ship->ToLocal(mine.ship->ToWorld(place));
  // The lesser breadth, a girth before and behind, decides where the hull tapers. Beyond the rail
  // toRail is negative.
  float half = std::min(deck.outline->HalfBreadthAt(there.z - Girth),
                        deck.outline->HalfBreadthAt(there.z + Girth)),
        toRail = half - std::fabs(there.x), toStep = deck.deck->WayToStep(there);
  if (toRail < 0 || toStep < DeckWays::Width / 2) return Room::None;
  return std::min(toRail, toStep) < 1.1f * Girth ? Room::Narrow : Room::Free;
}

Vec3 Gangway::NextStep(const Vec3& from, const Vec3& to) {
  if (!laid) return to;
  const Object& ship = *laid->mine.ship;
  Vec3 here = ship.ToLocal(from), there = ship.ToLocal(to);
  Vec2 goal{there.x, there.z}, next = laid->ways.NextStep({here.x, here.z}, goal);
  // An unchanged goal is handed back just as it came. A stop on the way has the goal's height, not
  // that of the deck there.
  return next == goal ? to : ship.ToWorld({next.x, there.y, next.y});
}

// He has to be aboard one deck, with its edge less than 0.05 ahead and no planks there; way must
// be 1 long for these distances to hold. Then up to 18 places are tried, from 0.05 to 0.39, and
// the first that is Free on the other deck is taken. Its height is that of the line, not of the
// deck.
std::optional<Vec3> Gangway::BeyondRail(const Vec3& from, const Vec3& way) {
  constexpr float atRail = 0.05f, farthest = 0.4f, step = 0.02f;
  if (!laid || HeightAt(from + way * atRail)) return {};
  auto isAboard = [](const Side& deck, const Vec3& place) {
    const Vec3 there = deck.ship->ToLocal(place);
    return std::fabs(there.x) < deck.outline->HalfBreadthAt(there.z);
  };
  const bool isOnMine = isAboard(laid->mine, from);
  const Side &his = isOnMine ? laid->mine : laid->other, &next = isOnMine ? laid->other : laid->mine;
  if (!isAboard(his, from) || isAboard(his, from + way * atRail)) return {};
  for (float away = atRail; away < farthest; away += step) {
    const Vec3 there = from + way * away;
    if (isAboard(next, there) && laid->RoomAt(laid->mine.ship->ToLocal(there)) == Room::Free) return there;
  }
  return {};
}
