// The islands that a captain explores, from the sea and underfoot.

#include <set>

#include "engine/physics/ground.h"
#include "engine/physics/query.h"
#include "engine/picture/camera.h"
#include "engine/picture/mesh_renderer.h"
#include "game/world/island_ground.h"
#include "game/world/map_controller.h"
#include "game/world/map_loader.h"
#include "game/world/points_list.h"
#include "game/world/relief.h"
#include "tests/core/frames_test.h"
#include "tests/ships/fleet_test.h"

namespace {

constexpr const char* Islands[] = {"IslOskolok", "IslForgotten", "IslLost"};

// The rise across one Grain, taken along both axes and put together: 1 stands for 45 degrees,
// whichever way the slope faces.
float SlopeAt(const Relief& relief, Vec2 place) {
  constexpr float aside = Relief::Grain / 2;
  auto rise = [&](Vec2 way) { return relief.HeightAt(place + way) - relief.HeightAt(place - way); };
  return Vec2{rise({aside, 0}), rise({0, aside})}.Length() / (2 * aside);
}

// ---- their shape

TEST(Relief, ClearingsAreFlatAndDryAndPathsLeadToAllOfThem) {
  using Spot = std::pair<int, int>;
  for (const char* name : Islands) {
    SCOPED_TRACE(name);
    const Relief& relief = Relief::Of(name);
    ASSERT_EQ(relief.Places().size(), 7u);
    ASSERT_EQ(relief.Landings().size(), 2u);
    for (Vec2 place : relief.Places())
      for (float degrees = 0; degrees < 360; degrees += 15)
        for (float away : {0.0f, 0.35f, 0.7f}) {
          // The middle and two circles around it, in 24 directions. Up to 0.7 away the ground may
          // differ from the middle by 0.02 at most.
          Vec2 spot = place + Vec2{std::sin(degrees * DegToRad), std::cos(degrees * DegToRad)} * away;
          EXPECT_GE(relief.HeightAt(spot), 0.05f);
          EXPECT_NEAR(relief.HeightAt(spot), relief.HeightAt(place), 0.02f);
          EXPECT_EQ(relief.WoodsAt(spot), 0);
        }

    // Only on trodden ground, and never up a slope of 45 degrees.
    auto spotOf = [](Vec2 place) { return Spot{RoundEven(place.x * 20), RoundEven(place.y * 20)}; };
    // A search spreads from the first landing over a grid with 20 steps to the unit. Whole numbers
    // let spots be compared exactly: 1.23 becomes 25, and stands for 1.25 when the relief is
    // asked.
    std::vector<Spot> open{spotOf(relief.Landings()[0].ashore)};
    std::set<Spot> reached(open.begin(), open.end());
    while (!open.empty()) {
      auto [x, y] = open.back();
      open.pop_back();
      for (Spot next : {Spot{x + 1, y}, Spot{x - 1, y}, Spot{x, y + 1}, Spot{x, y - 1}}) {
        Vec2 place = Vec2{static_cast<float>(next.first), static_cast<float>(next.second)} / 20;
        if (relief.PathAt(place) < 0.5f || relief.HeightAt(place) < 0.02f || SlopeAt(relief, place) > 1)
          continue;
        // The set takes a spot only once, so none is visited again and the search comes to an end.
        if (reached.insert(next).second) open.push_back(next);
      }
    }
    for (Vec2 place : relief.Places())
      EXPECT_TRUE(reached.contains(spotOf(place))) << place.x << "/" << place.y;
    // The second landing has to be reached from the first, which shows that the paths form one
    // net.
    EXPECT_TRUE(reached.contains(spotOf(relief.Landings()[1].ashore)));
  }
}

// ---- at sea

class IslandsTest : public FleetTest {
 protected:
  void SetUp() override {
    // The base sets up its fleet first; only then is the sea changed to the one in which the
    // islands are looked for.
    FleetTest::SetUp();
    MapLoader::singletone->LOAD_MAP(3);
    NewGlobalMap::isDisabledOpenWorldResourcesLoading = false;
  }

  static Vec3 MiddleOf(const char* island) {
    // The chart gives x and y, and its y becomes z in the world.
    Vec2 place = Relief::OnChart(island);
    return NewGlobalMap::ToWorld({place.x, 0, place.y});
  }
  // Empty both for an island that the controller does not list and for one that it lists but does
  // not show.
  static Ref<Object> Shown(const char* island) {
    for (int i = 0; i < MapController::Instance->GetIslandsCount(); ++i)
      if (Ref<Island> place = MapController::Instance->GetIsland(i); place->GetResourceID() == island)
        return place->State() == IslandState::Shown ? place->island : nullptr;
    return {};
  }
  static void SailTo(const Vec3& place) {
    MyShip()->Owner().SetPosition(place);
    // An island does not come or go in the moment in which the ship is moved, so frames pass
    // before anyone looks.
    Frames(30);
  }
};

TEST_F(IslandsTest, ComeInSightWhereTheChartHasThemAndGo) {
  for (const char* name : Islands) {
    SCOPED_TRACE(name);
    Vec3 middle = MiddleOf(name);
    // About 63 from the middle the island has to be there; at 200, further down, it has to be
    // gone.
    SailTo(middle + Vec3{60, 0, 20});
    ASSERT_TRUE(Shown(name));
    EXPECT_LT((Shown(name)->Position() - middle).Length(), 0.01f);
  }
  SailTo(MiddleOf(Islands[0]) + Vec3{-200, 0, 0});
  EXPECT_FALSE(Shown(Islands[0]));

  // At 40 the island would be in sight, so it is the chart that takes it away. Once the chart is
  // closed, the island has to be back in its old place, not somewhere beside it.
  SailTo(MiddleOf(Islands[0]) + Vec3{0, 0, 40});
  NewGlobalMap& map = *NewGlobalMap::singletone;
  map.ShowMap(true, {}, false);
  while (!Now::Map() || !Now::Settled()) Frames(1);
  EXPECT_FALSE(Shown(Islands[0]));
  CloseChart();
  Frames(10);
  ASSERT_TRUE(Shown(Islands[0]));
  EXPECT_LT((Shown(Islands[0])->Position() - MiddleOf(Islands[0])).Length(), 0.01f);
}

TEST_F(IslandsTest, StopShipsOnTheirShoreAndLeaveRoomBeforeTheirLandings) {
  constexpr float aboveWater = 0.02f;
  for (const char* name : Islands) {
    SCOPED_TRACE(name);
    Vec3 middle = MiddleOf(name);
    SailTo(middle + Vec3{30, 0, 0});
    const Relief& relief = Relief::Of(name);
    for (float degrees = 0; degrees < 360; degrees += 10) {
      Vec3 way = Quat::Yaw(degrees) * Forward;
      // The ray runs from the open sea to the middle, a hand's breadth above the water, and so
      // stops where a hull would meet the shore.
      Physics::Hit hit = Physics::CastRay({middle + way * 34 + Up * aboveWater, -way}, 34, Physics::RayLayers,
                                          MyShip()->Owner());
      ASSERT_TRUE(hit) << degrees;
      if (!hit.object->Get<Ground>()) continue;  // a rock that stands in the sea
      // The relief counts from the island's middle, so this is taken off the world's point. Where
      // the ray stops, the relief has to be near the waterline.
      EXPECT_NEAR(relief.HeightAt({hit.point.x - middle.x, hit.point.z - middle.z}), 0, 0.12f) << degrees;
    }
    Ref<LandingPointsList> landings = Shown(name)->GetBelow<LandingPointsList>();
    ASSERT_EQ(landings->Count(), 2);
    // Only what belongs to the island counts as being in the way within 0.6 of a landing; other
    // things may lie there.
    for (int i = 0; i < landings->Count(); ++i)
      for (const Ref<Collider>& near : Physics::InSphere(landings->GetPointPosition(i), 0.6f))
        EXPECT_FALSE(near->Thing().IsBelow(*Shown(name))) << i;
  }
}

// ---- underfoot

// How high the drawn ground is there; -1 where there is none.
float DrawnHeightAt(const Object& ground, Vec2 place) {
  // Squares are only moved, not turned or scaled, in this reckoning. The first triangle that
  // covers the place gives the answer, even if another one lies above it.
  for (const Ref<MeshRenderer>& square : ground.GetAllBelow<MeshRenderer>()) {
    const Mesh& mesh = square->OwnMesh();
    Vec3 middle = square->Owner().Position();
    for (size_t i = 0; i < mesh.triangles.size(); i += 3) {
      auto corner = [&](size_t number) {
        return mesh.vertices[mesh.triangles[i + number]].position + middle;
      };
      Vec3 a = corner(0), b = corner(1) - a, c = corner(2) - a;
      Vec2 way = place - Vec2{a.x, a.z};
      float area = b.x * c.z - b.z * c.x;
      if (std::fabs(area) < 1e-6f) continue;
      // Solves way = b * alongB + c * alongC as seen from above. With a at 0, b = (1, 0.2, 0) and
      // c = (0, 0.4, 1), the place (0.25, 0.5) gives 0.25 and 0.5, and so a height of 0.05 + 0.2 =
      // 0.25.
      float alongB = (way.x * c.z - way.y * c.x) / area, alongC = (b.x * way.y - b.z * way.x) / area;
      if (alongB >= 0 && alongC >= 0 && alongB + alongC <= 1) return a.y + b.y * alongB + c.y * alongC;
    }
  }
  return -1;
}

class IslandGroundTest : public FramesTest {};

TEST_F(IslandGroundTest, IsWhatOneStandsOn) {
  constexpr float tolerance = 0.005f, reach = 1.2f;
  Ref<Object> eye = Object::Create("Eye");
  eye->Add<Camera>();
  for (const char* name : Islands) {
    SCOPED_TRACE(name);
    const Relief& relief = Relief::Of(name);
    Ref<Object> land = Object::Create("Land");
    land->Add<IslandGround>()->island = name;
    for (Vec2 place : relief.Places()) {
      // The eye goes to each place before the ground there is read, and two frames let the drawn
      // squares follow it.
      eye->SetPosition({place.x, relief.HeightAt(place), place.y});
      Frames(2);
      for (int i = 0; i < 60; ++i) {
        // Sixty spots that are the same in each run, spread over a square that reaches 1.2 to each
        // side, and so beyond the flat clearing onto its slopes.
        Vec2 spot = place + Vec2{std::sin(i * 1.7f), std::cos(i * 2.3f)} * reach;
        EXPECT_NEAR(DrawnHeightAt(*land, spot), relief.HeightAt(spot), tolerance) << spot.x << "/" << spot.y;
      }
    }
    // None of the lands is moved, so the next one would otherwise lie in the same place.
    World::DestroyNow(land);
  }
}

}  // namespace
