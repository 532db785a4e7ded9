/*
 * Checks that the landing place can be walked, whatever is drawn, strewn or built on it. Most
 * tests lay out the land while it is still asleep, wake it, let a moment pass and then flood it
 * with steps from the spot where the captain comes ashore. The spots so reached are compared with
 * the places he needs, with chests and units, and with what is drawn where he is stopped. One test
 * instead follows the way that is shown to him. Chance is seeded where the layout has to be the
 * same at each run.
 */
#include <cmath>
#include <cstdint>
#include <map>
#include <set>
#include <utility>
#include <vector>

#include "engine/base/random.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/explore_landing_totems.h"
#include "game/onfoot/foliage_destr.h"
#include "game/onfoot/landing_chests.h"
#include "game/onfoot/landing_clutter.h"
#include "game/onfoot/landing_ground.h"
#include "game/onfoot/landing_kinds.h"
#include "game/onfoot/landing_ways.h"
#include "game/onfoot/powder_barrel.h"
#include "game/onfoot/skeleton.h"
#include "game/onfoot/totems_mission_additional_data.h"
#include "game/onfoot/trap.h"
#include "tests/core/frames_test.h"

namespace {

constexpr float Pace = 0.025f;
using Spot = std::pair<int, int>;

// Rounds to the nearest spot, also below zero: x = 0.209 is 8.36 paces and gives 8, x = -0.68 is
// -27.2 and gives -27.
Spot SpotAt(float x, float z) {
  return {static_cast<int>(std::lround(x / Pace)), static_cast<int>(std::lround(z / Pace))};
}

// Whoever walks there himself makes room.
Ref<Collider> ObstacleAt(const Vec3& place) {
  // The radius is a little more than half a pace. Spheres on neighbouring spots, 0.025 apart, thus
  // overlap, and no thin wall between them is missed.
  for (const Ref<Collider>& thing : Physics::InSphere(place, 0.013f))
    if (!thing->IsTrigger() && !thing->Carrier()) return thing;
  return {};
}

// All spots to which the captain can walk from where he comes ashore.
std::set<Spot> Reached() {
  // The first spot is taken as free without being tested. If it were blocked, the fill would still
  // start from it.
  std::vector<Spot> open{SpotAt(0.209f, 0.9085f)};
  std::set<Spot> reached(open.begin(), open.end());
  while (!open.empty()) {
    auto [x, z] = open.back();
    open.pop_back();
    // Steps go along the axes and never aslant, so that he does not slip between two obstacles
    // that touch at a corner.
    for (Spot next : {Spot{x + 1, z}, Spot{x - 1, z}, Spot{x, z + 1}, Spot{x, z - 1}}) {
      Vec3 place{static_cast<float>(next.first) * Pace, 0, static_cast<float>(next.second) * Pace};
      // The ground rises with z alone. The sphere is lifted 0.03 above it, so its lowest point is
      // 0.017 over the ground and does not touch it.
      place.y = LandingGround::HeightAt(place.z) + 0.03f;
      // These limits, x from -3 to 3 and z from -2 to 6, make the fill end even if the land has a
      // gap in its borders.
      if (std::fabs(place.x) > 3 || std::fabs(place.z - 2) > 4 || reached.contains(next)) continue;
      if (ObstacleAt(place)) continue;
      reached.insert(next);
      open.push_back(next);
    }
  }
  return reached;
}

// Takes the nearest spot and the eight around it, for what stands there may block its own spot or
// lie between two of them.
bool Holds(const std::set<Spot>& reached, const Vec3& place) {
  auto [x, z] = SpotAt(place.x, place.z);
  for (int column : {x - 1, x, x + 1})
    for (int row : {z - 1, z, z + 1})
      if (reached.contains({column, row})) return true;
  return false;
}

// All bushes are down, and all saws stand where they stop.
void CutAndSpring() {
  for (const FoliageDestr& bush : World::All<FoliageDestr>()) bush.Owner().SetActive(false);
  // Run this once the land is awake and before Reached, which sees the colliders as they are at
  // that moment.
  for (const Trap& trap : World::All<Trap>())
    if (trap.Pila) {
      trap.Knifes->SetActive(true);
      trap.Knifes->Get<Collider>()->SetEnabled(true);
    }
}

// By their numbers in TotemsMissionAdditionalData.
List<int> Kinds() {
  List<int> numbers;
  for (const LandingKind& kind : LandingKind::All()) numbers.push_back(static_cast<int>(kind.name));
  return numbers;
}

// At which heights something is seen, in squares.
class Seen {
 public:
  // Takes the shapes as they stand now, so whatever is to be cut down or sprung must be so before
  // this is built.
  Seen() {
    for (const MeshRenderer& shown : World::All<MeshRenderer>()) {
      if (!shown.mesh) continue;
      const Mesh& mesh = shown.mesh->Whole();
      const Mat4 place = shown.Owner().WorldMatrix();
      auto at = [&](size_t corner) { return place.Point(mesh.vertices[mesh.triangles[corner]].position); };
      for (size_t i = 0; i + 2 < mesh.triangles.size(); i += 3) Add(at(i), at(i + 1), at(i + 2));
    }
  }

  // Something between the shins and the chest of whoever stands beside it, and no farther than a step.
  bool IsAt(const Vec3& place, float feet) const {
    constexpr float shins = 0.01f, chest = 0.05f;
    // Four squares of 0.0125 are 0.05, or two paces.
    constexpr int step = 4;
    // A bit less one sets all bits below it, so the difference leaves those from the shins up to
    // just under the chest. With feet at 0.105 the shins are in bit 11 and the chest in bit 15,
    // and bits 11 to 14 remain.
    const uint64_t his = (BitOf(feet + chest) - 1) & ~(BitOf(feet + shins) - 1);
    auto [x, z] = SquareAt(place);
    for (int column = x - step; column <= x + step; ++column)
      for (int row = z - step; row <= z + step; ++row)
        if (auto found = heights.find({column, row}); found != heights.end() && found->second & his)
          return true;
    return false;
  }

 private:
  static constexpr float Side = 0.0125f;

  static Spot SquareAt(const Vec3& place) {
    return {static_cast<int>(std::lround(place.x / Side)), static_cast<int>(std::lround(place.z / Side))};
  }
  // Each bit stands for 0.01 of height. What is below 0 falls into bit 0 and what is above 0.63
  // into bit 63, so that a whole column fits into one number.
  static uint64_t BitOf(float height) {
    return uint64_t{1} << static_cast<int>(Clamp(height / 0.01f, 0, 63));
  }
  void Add(const Vec3& a, const Vec3& b, const Vec3& c) {
    // Triangles wholly outside the ground that matters are left out. The bounds must go on
    // covering all spots that are asked about, or what stands there would count as unseen.
    if (std::max({a.x, b.x, c.x}) < -1.7f || std::min({a.x, b.x, c.x}) > 1.5f) return;
    if (std::max({a.z, b.z, c.z}) < 0.4f || std::min({a.z, b.z, c.z}) > 4.5f) return;
    const float longest = std::max({(b - a).Length(), (c - a).Length(), (c - b).Length()});
    // Makes the samples lie closer than one square, so that a large triangle leaves no holes. A
    // longest edge of 0.11 gives 9 parts of about 0.012.
    const int parts = static_cast<int>(longest / Side) + 1;
    // Keeping i + j within parts stays inside the triangle, edges and corners included.
    for (int i = 0; i <= parts; ++i)
      for (int j = 0; i + j <= parts; ++j) {
        const Vec3 place = a + (b - a) * (static_cast<float>(i) / static_cast<float>(parts)) +
                           (c - a) * (static_cast<float>(j) / static_cast<float>(parts));
        heights[SquareAt(place)] |= BitOf(place.y);
      }
  }

  // A square that is absent has nothing drawn in it.
  std::map<Spot, uint64_t> heights;
};

class Landing : public FramesTest {
 protected:
  // All are there but the captain.
  static void Furnish(ExploreLevelName kind, uint64_t seed) {
    // Seeded before anything is opened, so that kind and seed together settle the layout and a
    // failure can be repeated.
    Random::Seed(seed);
    Scenes::Open("LOCATION_LAND");
    Seconds(0.1f);
    World::Copy(*Assets::Load<Template>("Game/save"));
    Ref<Explore> explore = Object::Create("Explore")->Add<Explore>();
    explore->CrewTemplateSkel = Assets::Load<Template>("People/skeleton");
    Explore::ExploreMode = true;
    // The kind has to be set before Furnish is called on the mission.
    ExploreLandingTotems::wantedKind = kind;
    Object& land = *Scenes::Find("LOCATION_LAND")->Roots().front();
    Ref<ExploreLandingTotems> mission = Object::Create("Mission")->Add<ExploreLandingTotems>();
    mission->Owner().Add<LandingWays>();
    mission->CradTemplate = Assets::Load<Template>("People/land-crab");
    mission->SupportTemplate = Assets::Load<Template>("Ashore/allies/crew");
    mission->SupportTemplateWillage = Assets::Load<Template>("Ashore/allies/village");
    // Furnish works on the sleeping land. Units come last, once the land has been awake for a
    // moment.
    mission->Furnish(land);
    land.SetActive(true);
    Seconds(0.1f);
    mission->Populate(land);
  }
};

}  // namespace

TEST_F(Landing, WhicheverBridgesAreBrokenAllCanBeReachedAndNothingElse) {
  const struct {
    const char* name;
    float x, z;
    bool isReached = true;
  } places[] = {
      {"the boat", 0.064f, 0.745f}, {"the left totem", -0.68f, 2.78f}, {"the right totem", 0.72f, 2.3f},
      {"the gate", -0.12f, 4.05f},  {"the left height", -1.3f, 3.7f},  {"the right height", 1.1f, 3.7f},
      {"the sea", 0, 0.3f, false},  {"the hills", -1.2f, 1.6f, false}, {"the gorge", 0.4f, 3.2f, false}};
  Scenes::Open("LOCATION_LAND");
  Seconds(0.1f);
  TotemsMissionAdditionalData& land = *World::First<TotemsMissionAdditionalData>(Among::All);
  land.Owner().SetActive(true);
  Seconds(0.1f);
  for (int kind : Kinds()) {
    land.LevelTYPE[kind]->SetActive(true);
    // Which bridges are broken is drawn anew each time, so several draws are tried for each kind.
    // The places that must stay out of reach show whether the fill has leaked through a border.
    for (int landing = 0; landing < 4; ++landing) {
      land.DrawBridges(kind);
      std::set<Spot> reached = Reached();
      for (const auto& place : places)
        EXPECT_EQ(reached.contains(SpotAt(place.x, place.z)), place.isReached)
            << place.name << ", kind " << kind;
    }
    land.LevelTYPE[kind]->SetActive(false);
  }
}

// Knives and saws lie on paths.
TEST_F(Landing, WhateverIsStrewnThereAllCanBeReached) {
  const Vec2 places[] = {{0.064f, 0.745f}, {-0.68f, 2.78f}, {0.72f, 2.3f},
                         {-0.12f, 4.05f},  {-1.15f, 3.5f},  {0.925f, 3.5f}};
  for (int seed = 0; seed < 24; ++seed) {
    Random::Seed(static_cast<uint64_t>(seed));
    // The remainder takes the kinds in turn, so the seeds are spread over them all.
    int kind = Kinds()[seed % Kinds().Count()];
    SCOPED_TRACE("kind " + std::to_string(kind) + ", seed " + std::to_string(seed));
    Ref<Scene> scene = Scenes::Add("LOCATION_LAND");
    Object& mainland = *scene->Roots().front();
    TotemsMissionAdditionalData& land = *mainland.Get<TotemsMissionAdditionalData>();
    land.LevelTYPE[kind]->SetActive(true);
    land.DrawBridges(kind);
    Explore::Level_Type = static_cast<ExploreLevelName>(kind);
    LandingClutter::LayOut(mainland, {.leastTraps = 8,
                                      .mostTraps = 11,
                                      .leastBarrels = 4,
                                      .mostBarrels = 6,
                                      .ringTraps = 1,
                                      .bushLines = 1});
    mainland.SetActive(true);
    Seconds(0.1f);
    for (const PowderBarrel& barrel : World::All<PowderBarrel>()) {
      // The sphere reaches from 0.0055 to 0.0345 above the barrel's foot, so the ground on which
      // it stands is not taken for something it stands in.
      const Vec3 middle = barrel.Owner().Position() + Up * 0.02f;
      for (const Ref<Collider>& thing : Physics::InSphere(middle, 0.0145f))
        EXPECT_TRUE(thing->IsTrigger() || &thing->Owner() == &barrel.Owner())
            << "a barrel stands in " << thing->Owner().Name();
    }
    // Comes after the look at the barrels, for which the bushes still have to be standing.
    CutAndSpring();
    std::set<Spot> reached = Reached();
    for (Vec2 place : places)
      EXPECT_TRUE(reached.contains(SpotAt(place.x, place.y))) << place.x << ", " << place.y;
    for (const Trap& trap : World::All<Trap>())
      EXPECT_EQ(LandingGround::WayToTerrace({trap.Owner().Position().x, trap.Owner().Position().z}), 0);
    Scenes::Close(scene);
  }
}

TEST_F(Landing, EachChestCanBeReachedAndTheyAreFarFromEachOther) {
  constexpr float apart = 0.2f;
  for (int kind : Kinds()) {
    Ref<Scene> scene = Scenes::Add("LOCATION_LAND");
    Object& land = *scene->Roots().front();
    Explore::Level_Type = static_cast<ExploreLevelName>(kind);
    land.Get<TotemsMissionAdditionalData>()->LevelTYPE[kind]->SetActive(true);
    land.Get<TotemsMissionAdditionalData>()->DrawBridges(kind);
    // The bridges are already drawn here, and the land is still asleep.
    LandingChests::LayOut(land);
    land.SetActive(true);
    Seconds(0.1f);
    std::set<Spot> reached = Reached();
    std::vector<Vec3> places;
    for (const Ref<ChestOpening>& chest : land.GetAllBelow<ChestOpening>()) {
      Vec3 mark = chest->OpenArea->Position(), place = chest->Owner().Position();
      // The very spot must be reached, with no allowance for its neighbours, for this is where he
      // stands to open the chest.
      EXPECT_TRUE(reached.contains(SpotAt(mark.x, mark.z)))
          << "kind " << kind << ": " << mark.x << ' ' << mark.z;
      // Comparing with the earlier chests alone is enough to try each pair once.
      for (const Vec3& other : places) EXPECT_GT((other - place).Length(), apart) << kind;
      places.push_back(place);
    }
    EXPECT_GE(places.size(), 3u) << kind;
    Scenes::Close(scene);
  }
  // The kind is static and would stay set for later tests.
  Explore::Level_Type = ExploreLevelName::None;
}

TEST_F(Landing, FromTheBeachOneGetsToAllThatACaptainWantsThere) {
  for (const LandingKind& kind : LandingKind::All()) {
    for (uint64_t seed : {1, 2}) {
      SCOPED_TRACE(testing::Message() << "kind " << static_cast<int>(kind.name) << ", seed " << seed);
      Furnish(kind.name, seed);
      CutAndSpring();

      std::set<Spot> reached = Reached();
      int foes = 0;
      for (const Skeleton& unit : World::All<Skeleton>()) {
        foes += !unit.Allay;
        EXPECT_TRUE(Holds(reached, unit.Owner().Position())) << unit.Owner().FullName();
      }
      EXPECT_GE(foes, kind.leastGuards);
      for (const ChestOpening& chest : World::All<ChestOpening>())
        EXPECT_TRUE(Holds(reached, chest.OpenArea->Position())) << chest.Owner().FullName();
      for (const char* wanted : {"EscapeLand", "Totem1", "Totem2"})
        EXPECT_TRUE(Holds(reached, World::Find(wanted)->Position())) << wanted;
      EXPECT_TRUE(Holds(reached, {-0.12f, 0, 4.05f})) << "the gate";
    }
  }
}

// Whoever does not fight there only runs.
TEST_F(Landing, InTheValleyOfDeathHeIsLedAroundTrapsAndPastEachGuard) {
  // A pace is far shorter than the reach of a trap, so he cannot step over one between two looks.
  constexpr float pace = 0.01f, springs = 0.0566f;
  for (uint64_t seed = 1; seed <= 6; ++seed) {
    SCOPED_TRACE(seed);
    Furnish(ExploreLevelName::TheValleyOfDeath, seed);
    std::set<const Trap*> sprung;
    std::set<const Skeleton*> met;
    const Vec3 gate = LandingGround::On({-0.12f, 4.05f});
    Vec3 here = LandingGround::On({0.209f, 0.9085f});
    // At most 1000 paces of 0.01, or a way of 10, so that a path that goes in circles fails below
    // and does not run on forever.
    for (int steps = 0; (gate - here).Length() > pace && steps < 1000; ++steps) {
      const Vec3 way = LandingWays::NextStep(here, gate, true) - here;
      // Goes towards the next point by one pace at most and never past it: a point 0.04 away is
      // approached by a quarter, one 0.005 away is reached.
      here += way * std::min(pace / way.Length(), 1.0f);
      for (const Trap& trap : World::All<Trap>())
        if ((trap.Owner().Position() - here).Length() < springs) sprung.insert(&trap);
      for (const Skeleton& guard : World::All<Skeleton>())
        if ((guard.Owner().Position() - here).Length() < Explore::UsualSight) met.insert(&guard);
    }
    EXPECT_LT((gate - here).Length(), 2 * pace);
    EXPECT_EQ(sprung.size(), 0u);
    // Proves that his way does lead past guards, for a path without any would make the test say
    // little.
    EXPECT_GE(met.size(), 3u);
  }
}

// A rock, a wall, the sea or the gorge.
TEST_F(Landing, WhateverStopsHimIsSeen) {
  for (const LandingKind& kind : LandingKind::All()) {
    Random::Seed(5);
    Ref<Scene> scene = Scenes::Add("LOCATION_LAND");
    Object& land = *scene->Roots().front();
    ExploreLandingTotems::wantedKind = kind.name;
    Object::Create("Mission")->Add<ExploreLandingTotems>()->Furnish(land);
    land.SetActive(true);
    Seconds(0.1f);
    CutAndSpring();
    const Seen seen;
    for (auto [x, z] : Reached())
      for (auto [aside, ahead] : {Spot{1, 0}, Spot{-1, 0}, Spot{0, 1}, Spot{0, -1}}) {
        // Spots counted from where he stands in the direction tried; 6 steps are 0.15.
        auto stepped = [&](int steps) {
          return Vec3{Pace * static_cast<float>(x + aside * steps), 0,
                      Pace * static_cast<float>(z + ahead * steps)};
        };
        const float feet = LandingGround::HeightAt(stepped(0).z);
        const Vec3 next = stepped(1), beyond = stepped(6);
        // The same height as in Reached, so this finds what stopped the fill there.
        Ref<Collider> obstacle = ObstacleAt(next + Up * (LandingGround::HeightAt(next.z) + 0.03f));
        if (!obstacle || obstacle->Owner().Name() == "Trunk") continue;  // its plant is drawn by others
        // Land lower than 0.012 a little farther on counts as sea, and the sea needs nothing drawn
        // to explain why he stops.
        const bool isWater = LandingGround::LandAt({beyond.x, beyond.z}) < 0.012f;
        EXPECT_TRUE(isWater || seen.IsAt(next, feet))
            << obstacle->Owner().FullName() << ", kind " << static_cast<int>(kind.name) << ", at " << next.x
            << ", " << next.z;
      }
    Scenes::Close(scene);
  }
}
