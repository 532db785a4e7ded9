/*
 * Strews a switched-off landing with bushes, complexes, saws, barrels and knives, as its Rules and
 * Explore::Level_Type ask. A Land first gathers the KeptFree circles and the chests that the
 * landing shows, and adds those of each thing it puts down, so that later things keep off earlier
 * ones. Things with set places roll for each place, while the others try random places in an area
 * until one has room or their tries run out. The order of the steps therefore decides who gets the
 * room.
 */
#include "game/onfoot/landing_clutter.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/text.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/kept_free.h"
#include "game/onfoot/landing_ground.h"
#include "game/onfoot/totems_mission_additional_data.h"

namespace {

using LandingClutter::Rules;
using enum ExploreLevelName;

constexpr float Scale = 0.238f;  // these areas count in larger units

// Turns two corners in the larger units into a corner and a size in land units. FirstTerrace, for
// one, begins at x -0.352 and z 1.547 and is 0.719 wide and 0.243 deep.
constexpr Rect Between(float left, float near, float right, float far) {
  return {{left * Scale, near * Scale}, {(right - left) * Scale, (far - near) * Scale}};
}

constexpr Rect FirstTerrace = Between(-1.481f, 6.499f, 1.541f, 7.52f),
               SecondTerrace = Between(-4.118f, 10.454f, 3.473f, 11.64f),
               BeforeGate = Between(-1.32f, 15.5f, 0.48f, 16.68f),
               RightHeight = Between(3.74f, 14.792f, 5.314f, 16.21f),
               LeftHeight = Between(-6.29f, 14.792f, -4.738f, 16.21f);

// ---- places that are made for what lies there, with the way that it looks

struct Spot {
  Vec2 place;
  float yaw = 0;
};

constexpr Spot circles[] = {{{-0.876f, 2.491f}}, {{0.603f, 2.492f}}};

// Before a bridge, or behind it.
struct Bar {
  Spot spot;
  int bridge;  // its number in TotemsMissionAdditionalData
};
constexpr Bar lines[] = {{{{-0.47f, 2.945f}}, 3},     {{{-0.256f, 2.945f}}, 4}, {{{-0.075f, 2.945f}}, 5},
                         {{{-0.529f, 3.65f}, 90}, 2}, {{{-1.16f, 3.49f}}, 0},   {{{0.935f, 3.49f}}, 1}};

// Where saws come to rest, on the paths. They run toward their right.
constexpr Spot saws[] = {
    {{-0.163f, 1.404f}, 90}, {{0.3f, 1.44f}, 25},     {{-0.23f, 1.67f}, 10}, {{-0.28f, 1.87f}, 0},
    {{0.2f, 1.72f}, -30},    {{-0.279f, 2.151f}, 90}, {{0.3f, 2.13f}, 0},    {{-0.45f, 2.27f}, 50},
    {{-0.235f, 2.38f}, 0},   {{0.41f, 2.33f}, -30},   {{0, 2.5f}, 90},       {{0.25f, 2.5f}, 90},
    {{-0.69f, 2.46f}, 130},  {{0.68f, 2.7f}, -40},    {{-0.95f, 2.73f}, 40}, {{-0.22f, 2.76f}, 0},
    {{0.84f, 2.87f}, -40},   {{-0.128f, 3.928f}, 0},  {{-0.38f, 3.54f}, 40}, {{-0.22f, 3.56f}, 10},
    {{-0.12f, 3.58f}, -20},  {{-0.38f, 3.67f}, 90},   {{0.1f, 3.66f}, 90},   {{-0.19f, 3.78f}, 0},
    {{0.24f, 3.64f}, 90},    {{-1.13f, 3.56f}, 0},    {{-1.2f, 3.66f}, 90},  {{0.91f, 3.55f}, 180},
    {{0.96f, 3.65f}, 90},    {{1.08f, 3.6f}, 0},
};

// ---- chance

bool IsLucky(float chance) { return Chance::land.Range(0.0f, 1.0f) < chance; }
float Draw(float low, float high) { return Chance::land.Range(low, high); }
Vec2 DrawIn(const Rect& area) {
  float x = Draw(area.min.x, area.Max().x);
  return {x, Draw(area.min.y, area.Max().y)};
}
// In steps of 45 degrees, from 0 to 315.
float QuarterTurn() { return 45 * static_cast<float>(Chance::land.Range(0, 8)); }

// The first one is included and the second is not, whichever is larger.
int CountBetween(int first, int second) {
  // The second number may well be the smaller one, since callers divide it: (1, 3) gives 1 or 2,
  // while (2, 1) gives 2 and (2, 0) gives 1 or 2. Adding 1 to both ends keeps the first included
  // and the second left out when the range is turned round.
  return second < first ? Chance::land.Range(second + 1, first + 1) : Chance::land.Range(first, second);
}

// ----

float Way(Vec2 from, Vec2 to) { return std::hypot(to.x - from.x, to.y - from.y); }

struct Manners {
  float radius;        // so much of level ground it needs for itself
  float fromPath = 0;  // and so far it keeps from the middle of a path
};

class Land {
 public:
  // Begins at the mainland without asking whether it is active, as it is switched off; only what
  // lies below it is asked.
  explicit Land(Object& mainland) : mainland(mainland) { Keep(mainland); }

  // The distance to each kept thing must be at least the sum of both radii: a complex, which needs
  // 0.1, stays 0.15 away from the middle of something kept with 0.05. Touching is allowed.
  bool HasRoom(Vec2 place, const Manners& manners) const {
    return LandingGround::WayToPath(place) >= manners.fromPath && IsLevel(place, manners.radius) &&
           std::ranges::none_of(
               kept, [&](const Kept& some) { return Way(some.place, place) < some.radius + manners.radius; });
  }

  // Before a bush the captain draws his sword, and with a drawn sword nobody opens a chest.
  bool IsNearChest(Vec2 place) const {
    constexpr float near = 0.26f;
    return std::ranges::any_of(chests, [&](Vec2 chest) { return Way(chest, place) < near; });
  }

  bool HasBridge(int number) const {
    return mainland.Get<TotemsMissionAdditionalData>()->Bridges[number]->IsActive();
  }

  // The copy is noted at once, with whatever is KeptFree or a chest inside it, so the next HasRoom
  // or IsNearChest already counts it. It asks for no room itself; that is up to the caller.
  void Put(const std::string& name, Vec2 place, float yaw) {
    Keep(*World::Copy(*Assets::Load<Template>("Ashore/" + name), {LandingGround::On(place), Quat::Yaw(yaw)},
                      Ref<Object>(mainland)));
  }

  // Somewhere in this area, if there is room.
  bool PutIn(const Rect& area, const std::string& name, float yaw, const Manners& manners) {
    // In a crowded area all 30 tries may fail. Then nothing is put there, and the landing does
    // with one thing less.
    for (int tries = 30; tries > 0; --tries) {
      Vec2 place = DrawIn(area);
      if (!HasRoom(place, manners)) continue;
      Put(name, place, yaw);
      return true;
    }
    return false;
  }

 private:
  struct Kept {
    Vec2 place;
    float radius;
  };

  static Vec2 PlaceOf(const Object& thing) { return {thing.Position().x, thing.Position().z}; }

  // Looks at four points around the place. Each must lie on a terrace or on stairs and be exactly
  // as high as the middle. Comparing floats for equality works here because HeightAt gives one
  // constant for a whole flat stretch; on a slope the points before and behind differ.
  static bool IsLevel(Vec2 place, float around) {
    auto isLevel = [&](Vec2 aside) {
      Vec2 there = place + aside;
      return LandingGround::WayToTerrace(there) <= 0 &&
             LandingGround::HeightAt(there.y) == LandingGround::HeightAt(place.y);
    };
    return isLevel({around, 0}) && isLevel({-around, 0}) && isLevel({0, around}) && isLevel({0, -around});
  }

  // Notes what is KeptFree in it, but for what this landing does not show.
  void Keep(const Object& thing) {
    if (Ref<KeptFree> free = thing.Get<KeptFree>()) kept.push_back({PlaceOf(thing), free->radius});
    if (thing.Get<ChestOpening>()) chests.push_back(PlaceOf(thing));
    // A child that is switched off is skipped with everything below it, so a bridge or chest that
    // this landing lacks takes up no room.
    for (const Object* child : thing.Children())
      if (child->IsActive()) Keep(*child);
  }

  Object& mainland;
  std::vector<Kept> kept;
  std::vector<Vec2> chests;
};

// ---- ruins, huts and bones

constexpr int Hut = 9, HutsEnd = 11, Bones = 11, RuinsEnd = 9, LowRuinsEnd = 6;

// The complexes are numbered in one row: 0 to 8 are ruins, of which 0 to 5 are the low ones, 9 and
// 10 are huts, and 11 is bones. A new one must fit into this row, as PutComplex builds the
// template's name from the number.
int Ruin() { return Chance::land.Range(0, RuinsEnd); }
int SomeHut() { return Chance::land.Range(Hut, HutsEnd); }

// Ruins turn in steps of 45 degrees, huts and bones by any angle.
void PutComplex(Land& land, const Rect& area, int number) {
  float yaw = number < Hut ? QuarterTurn() : Draw(0, 360);
  land.PutIn(area, "complexes/" + ToText(number), yaw, {0.1f, 0.135f});
}

void StrewComplexes(Land& land) {
  ExploreLevelName kind = Explore::Level_Type;
  bool isInhabited = kind == ThePirateCamp || kind == TheSecretFort;
  bool isTown = kind == TheForsakenTown || kind == TheBesiegedTown;

  // Where people live there is one here for certain, if it finds room, and no chance is drawn for
  // it; elsewhere in half of the cases.
  if (isInhabited || IsLucky(0.5f))
    PutComplex(land, Between(-1.9f, 6.3f, -0.456f, 7.6f), isInhabited ? SomeHut() : Ruin());
  bool isHut = kind == TheSecretFort || (kind == ThePirateCamp && IsLucky(0.75f));
  PutComplex(land, Between(0.069f, 6.5f, 1.8f, 7.6f), isHut ? Hut : Ruin());

  // The towns and TheFieryPaths get no complexes on the second terrace or before the gate.
  if (!isTown && kind != TheFieryPaths) {
    bool isOften = isInhabited || kind == SwordsAndPincers;
    // A ruin is drawn first and then perhaps replaced: by a hut in 0.75 of the cases at
    // ThePirateCamp and 0.5 at TheSecretFort, by bones in half of them at SwordsAndPincers.
    int number = Ruin();
    if (isInhabited && IsLucky(kind == ThePirateCamp ? 0.75f : 0.5f)) number = SomeHut();
    if (kind == SwordsAndPincers && IsLucky(0.5f)) number = Bones;
    if (isOften || IsLucky(0.5f)) PutComplex(land, {{-0.854f, 2.6f}, {0.608f, 0.2f}}, number);

    number = kind == ThePirateCamp ? SomeHut() : kind == SwordsAndPincers ? Bones : Ruin();
    PutComplex(land, {{0.1f, 2.3f}, {0.45f, 0.5f}}, number);
    PutComplex(land, BeforeGate, kind == SwordsAndPincers ? Bones : Ruin());
  }

  // Only the low ruins stand on the heights of TheFieryPaths, where StrewBarrels also puts
  // barrels.
  auto onHeight = [&](bool hasHuts) {
    if (hasHuts) return SomeHut();
    return kind == TheFieryPaths ? Chance::land.Range(0, LowRuinsEnd) : Ruin();
  };
  PutComplex(land, RightHeight, onHeight(isInhabited));
  if (IsLucky(2 / 3.0f)) PutComplex(land, LeftHeight, onHeight(kind == TheSecretFort));
}

// ---- barrels and knives

struct Heap {
  const char* name;
  Manners manners;
  Vec2 second, third;  // where the others of a cluster lie
};

// Barrels keep 0.05 from the middle of a path. Knives leave fromPath at 0 and so may lie right on
// it.
constexpr Heap barrels{"powder-barrel", {0.016f, 0.05f}, {0.0235f, 0.0243f}, {0.0342f, -0.0087f}};
constexpr Heap mudKnives{"traps/knives-mud", {0.035f}, {0.06664f, 0.06892481f}, {0.097104f, -0.024752f}};
constexpr Heap stoneKnives{"traps/knives", mudKnives.manners, mudKnives.second, mudKnives.third};

void Strew(Land& land, const Rect& area, const Heap& heap, int count, bool isCluster = true) {
  for (; count > 0; --count) {
    Vec2 place = DrawIn(area);
    // Up to 13 places are looked at, the first and 12 more. The loop also ends when the tries run
    // out, hence the question after it; such a heap is dropped, not moved elsewhere.
    for (int tries = 12; tries > 0 && !land.HasRoom(place, heap.manners); --tries) place = DrawIn(area);
    if (!land.HasRoom(place, heap.manners)) continue;
    land.Put(heap.name, place, QuarterTurn());
    // Each companion has its own chance, so the third may lie there without the second. They may
    // reach beyond the area, but HasRoom still holds them to level ground.
    for (auto [chance, aside] : {std::pair{0.39f, heap.second}, {0.19f, heap.third}})
      if (isCluster && IsLucky(chance) && land.HasRoom(place + aside, heap.manners))
        land.Put(heap.name, place + aside, QuarterTurn());
  }
}

void StrewBarrels(Land& land, const Rules& rules) {
  auto count = [&] { return CountBetween(rules.leastBarrels, rules.mostBarrels); };
  Strew(land, FirstTerrace, barrels, count());
  Strew(land, SecondTerrace, barrels, count());
  // Everywhere else the heights stay without barrels, and a single cluster before the gate ends
  // it.
  if (Explore::Level_Type != TheFieryPaths) return Strew(land, BeforeGate, barrels, 1);
  Strew(land, RightHeight, barrels, count(), false);
  Strew(land, LeftHeight, barrels, count(), false);
}

// Fewer toward the gate and on the heights. With 2 and 6 a terrace gets 2 to 5 heaps, the place
// before the gate 2, and each height 1.
void StrewKnives(Land& land, const Rules& rules) {
  int least = rules.leastTraps, most = rules.mostTraps;
  Strew(land, FirstTerrace, mudKnives, CountBetween(least, most));
  Strew(land, SecondTerrace, stoneKnives, CountBetween(least, most));
  Strew(land, BeforeGate, mudKnives, CountBetween(least, most / 2));
  Strew(land, RightHeight, mudKnives, CountBetween(least / 2, most / 3), false);
  Strew(land, LeftHeight, mudKnives, CountBetween(least / 2, most / 3), false);
}

// ---- what has its places

// Of bridges side by side only one is barred: at the next he would think that what he has cut is back.
void PlantBushes(Land& land, const Rules& rules) {
  // The three bridges side by side have their bushes at x -0.47, -0.256 and -0.075, at most 0.395
  // apart and so within 0.45: the first that is lucky keeps the other two free.
  std::vector<Vec2> planted;
  auto isNearOther = [&](Vec2 place) {
    constexpr float near = 0.45f;
    return std::ranges::any_of(planted, [&](Vec2 other) { return Way(place, other) < near; });
  };
  auto plant = [&](const char* name, const Spot& spot, float chance) {
    // HasRoom is not asked, since bushes belong on the paths at set places. That is why they are
    // planted before anything else is strewn.
    if (!IsLucky(chance) || land.IsNearChest(spot.place) || isNearOther(spot.place)) return;
    land.Put(name, spot.place, spot.yaw);
    planted.push_back(spot.place);
  };
  for (const Spot& spot : circles) plant("bushes/circle", spot, rules.bushCircles);
  for (const Bar& bar : lines)
    if (land.HasBridge(bar.bridge)) plant("bushes/line", bar.spot, rules.bushLines);
}

void HideSaws(Land& land, float chance) {
  for (const Spot& spot : saws) {
    constexpr float run = 0.195f;
    Quat turn = Quat::Yaw(spot.yaw);
    // Asks at the resting place, halfway and at the start of the run, 0.195 to the saw's left, as
    // it runs toward its right. All three must be level and free.
    auto hasRoom = [&](float share) {
      Vec3 there = turn * Right * (-run * share);
      return land.HasRoom(spot.place + Vec2{there.x, there.z}, {0.02f});
    };
    if (!IsLucky(chance) || !hasRoom(0) || !hasRoom(0.5f) || !hasRoom(1)) continue;
    // The terraces lie at about 0.076 and 0.128 and the ground beyond the gorge at 0.267, so only
    // the second terrace falls between these bounds.
    constexpr float secondTerrace = 0.1f, heights = 0.2f;
    float height = LandingGround::HeightAt(spot.place.y);
    land.Put(height > secondTerrace && height < heights ? "traps/saw" : "traps/saw-mud", spot.place,
             spot.yaw);
  }
}

}  // namespace

// Bushes first, for their places are fixed, then the bulky complexes; the small heaps fill what is
// left. Turned round, a few barrels could keep a ruin from finding room.
void LandingClutter::LayOut(Object& mainland, const Rules& rules) {
  Land land(mainland);
  PlantBushes(land, rules);
  if (rules.hasComplexes) StrewComplexes(land);
  HideSaws(land, rules.ringTraps);
  StrewBarrels(land, rules);
  StrewKnives(land, rules);
}

// One or two clusters on each terrace, since the 3 is exclusive.
void LandingClutter::LayOutBarrels(Object& mainland) {
  Land land(mainland);
  StrewBarrels(land, {.leastBarrels = 1, .mostBarrels = 3});
}
