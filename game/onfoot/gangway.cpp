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
  laid->FindPosts();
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

void Gangway::FindPosts() {
  posts.clear();
  auto add = [&](const Collider& thing, float radius) {
    posts.push_back({mine.ship->ToLocal(thing.Owner().ToWorld(thing.Center())), radius});
  };
  for (const Side& deck : {mine, other}) {
    for (const Ref<CapsuleCollider>& post : deck.ship->GetAllBelow<CapsuleCollider>())
      add(*post, post->Radius());
    // Guns and the wheel.
    for (const Ref<BoxCollider>& thing : deck.ship->GetAllBelow<BoxCollider>())
      add(*thing, std::max(thing->Size().x, thing->Size().z) / 2);
  }
}

Vec3 Gangway::NextStep(const Vec3& from, const Vec3& to) {
  if (!laid) return to;
  const Object& ship = *laid->mine.ship;
  Vec3 here = ship.ToLocal(from);
  return ship.ToWorld(laid->Around(here, laid->NextStepOver(here, ship.ToLocal(to))));
}

Vec3 Gangway::NextStepOver(const Vec3& from, const Vec3& to) const {
  std::vector<Vec2> span = SpanAt(Clamp(from.z, along.x, along.y));
  float near = span.front().x, far = span.back().x;
  auto isOver = [&](const Vec3& place) { return place.x * side > (near + far) / 2; };
  auto isOnPlanks = [&](const Vec3& place) {
    float out = place.x * side;
    return out > near - Girth && out < far + Girth && place.z > along.x && place.z < along.y;
  };
  // Where the straight way would cross that line, as far as the planks allow.
  auto pass = [&](float out) {
    float x = out * side, way = to.x - from.x;
    float z = way == 0 ? from.z : Lerp(from.z, to.z, Clamp01((x - from.x) / way));
    return Vec3{x, to.y, Clamp(z, along.x + 2.5f * Girth, along.y - 2.5f * Girth)};
  };
  if (isOnPlanks(from)) return isOnPlanks(to) ? to : pass(isOver(to) ? far + 2 * Girth : near - 2 * Girth);

  const Side& deck = isOver(from) ? other : mine;
  bool leadsOver = isOver(from) != isOver(to) || isOnPlanks(to);
  Vec3 goal = leadsOver ? pass(isOver(from) ? far : near) : to;
  auto onDeck = [&](const Vec3& place) { return deck.ship->ToLocal(mine.ship->ToWorld(place)); };
  return mine.ship->ToLocal(deck.ship->ToWorld(deck.deck->NextStep(onDeck(from), onDeck(goal))));
}

bool Gangway::IsOnDeck(const Vec3& place) const {
  return std::ranges::any_of(std::array{&mine, &other}, [&](const Side* deck) {
    Vec3 there = deck->ship->ToLocal(mine.ship->ToWorld(place));
    return std::fabs(there.x) < deck->outline->HalfBreadthAt(there.z) - Girth;
  });
}

bool Gangway::HasRoom(const Vec3& place) const {
  auto isClear = [&](const Post& post) {
    return std::hypot(place.x - post.place.x, place.z - post.place.z) > post.radius + 1.2f * Girth;
  };
  return IsOnDeck(place) && std::ranges::all_of(posts, isClear);
}

// Past the nearer end of what stands in the way, be it one thing or several side by side, but not where they
// reach to the rail.
Vec3 Gangway::Around(const Vec3& from, const Vec3& to) const {
  Vec3 way = to - from;
  way.y = 0;
  float length = way.Length();
  if (length < Girth) return to;
  way = way / length;
  Vec3 aside{way.z, 0, -way.x};
  float nearest = std::min(length, 0.12f);
  const Post* first = nullptr;
  for (const Post& post : posts) {
    Vec3 there = post.place - from;
    float ahead = Dot(there, way), room = post.radius + 1.5f * Girth;
    if (ahead < 0 || ahead > nearest || std::fabs(Dot(there, aside)) > room) continue;
    nearest = ahead;
    first = &post;
  }
  if (!first) return to;
  constexpr float step = Girth / 2, widest = 0.15f;
  float off = Dot(first->place - from, aside), room = first->radius + 1.5f * Girth;
  for (float out = room; out < widest; out += step)
    for (float side : {off > 0 ? -out : out, off > 0 ? out : -out})
      if (Vec3 past = first->place + aside * side; HasRoom(past)) return past;
  return to;
}
