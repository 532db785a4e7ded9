#include "game/onfoot/gangway.h"

#include <algorithm>
#include <array>
#include <span>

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
  laid->LayPlanks();
  laid->Survey();
}

void Gangway::Remove() {
  if (!laid) return;
  laid->Owner().DestroyChildren();
  laid->mine.outline->Clean();
  laid = nullptr;
}

// ---- the planks

// Over both rails, unless one is so much higher that the way leads over the other one anyhow.
std::vector<Vec2> Gangway::SpanAt(float z) const {
  constexpr float rail = 0.028f, thick = 0.006f, foot = 0.05f;
  Vec3 abreast = other.ship->ToLocal(mine.ship->ToWorld(Forward * z));
  Vec3 itsMiddle =
      mine.ship->ToLocal(other.ship->ToWorld({0, other.deck->HeightAt(Forward * abreast.z), abreast.z}));
  float low = mine.deck->HeightAt(Forward * z), high = itsMiddle.y;
  float from = mine.outline->HalfBreadthAt(z),
        to = itsMiddle.x * side - other.outline->HalfBreadthAt(abreast.z), gap = to - from;
  // Nowhere steeper than stairs.
  float near = from - std::max(foot, high + rail - low - gap),
        far = to + std::max(foot, low + rail - high - gap);
  std::vector<Vec2> span{{near, low}, {from + thick, low + rail}, {to - thick, high + rail}, {far, high}};
  for (size_t i = 1; i + 1 < span.size();) {
    bool isBelow = span[i].y < HeightOn(std::array{span[i - 1], span[i + 1]}, span[i].x);
    if (isBelow) span.erase(span.begin() + static_cast<int>(i));
    i = isBelow ? 1 : i + 1;
  }
  return span;
}

void Gangway::LayPlanks() {
  constexpr float width = 0.024f;
  int count = std::max(1, RoundEven((along.y - along.x) / width));
  for (int i = 0; i < count; ++i) {
    float z = Lerp(along.x, along.y, (static_cast<float>(i) + 0.5f) / static_cast<float>(count));
    std::vector<Vec2> span = SpanAt(z);
    for (size_t end = 1; end < span.size(); ++end) {
      Vec3 from{span[end - 1].x * side, span[end - 1].y, z}, to{span[end].x * side, span[end].y, z};
      Object& board = *World::Copy(*plank, Ref<Object>(Owner()));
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
  std::vector<Vec2> span = laid->SpanAt(here.z);
  float out = here.x * laid->side;
  if (out < span.front().x || out > span.back().x) return {};
  return laid->mine.ship->ToWorld({here.x, HeightOn(span, out), here.z}).y;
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
    return isTaken ? std::min(room, Room::Narrow) : room;
  });
}

Gangway::Room Gangway::RoomAt(const Vec3& place) const {
  Room room = std::max(RoomOn(mine, place), RoomOn(other, place));
  if (place.z < along.x || place.z > along.y) return room;
  std::vector<Vec2> span = SpanAt(place.z);
  float out = place.x * side;
  if (out < span.front().x || out > span.back().x) return room;
  // Nobody steps up to them from aside.
  bool isAmidPlanks = place.z > along.x + 2 * Girth && place.z < along.y - 2 * Girth;
  return isAmidPlanks ? Room::Free : Room::None;
}

Gangway::Room Gangway::RoomOn(const Side& deck, const Vec3& place) const {
  Vec3 there = deck.ship->ToLocal(mine.ship->ToWorld(place));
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
  return next == goal ? to : ship.ToWorld({next.x, there.y, next.y});
}
