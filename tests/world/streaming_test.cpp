/*
 * Follows what is put on the sea around the ship and what is taken away again as she moves. The
 * first tests use an empty grid with a few places written into it by hand, and SailTo jumps her
 * there and lets some frames pass. The later ones load the real seas and compare the chart with
 * the world: wherever the chart is closed, she has to come out on water or at a quay, and sailing
 * to and fro must not pile up objects.
 */
#include "engine/physics/ground.h"
#include "engine/picture/renderer.h"
#include "game/core/chance.h"
#include "game/events/cmd.h"
#include "game/ships/pick_up.h"
#include "game/world/location_load.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_grid.h"
#include "tests/ships/fleet_test.h"

namespace {

// What stands on the sea around the ship.
class Streaming : public FleetTest {
 protected:
  void SetUp() override {
    FleetTest::SetUp();
    while (Now::Map()) Frames(1);

    // Cells are reset before the loading is switched on, so nothing stands there but what a test
    // writes in.
    for (int column = 0; column < SeaGrid::Columns; ++column)
      for (int row = 0; row < SeaGrid::Rows; ++row) SeaGrid::At({column, row}) = {};
    NewGlobalMap::isDisabledOpenWorldResourcesLoading = false;
    SailTo(Start);
  }

  static constexpr GridPlace Start{70, 30};

  static NewGlobalMap& Map() { return *NewGlobalMap::singletone; }
  static void SailTo(GridPlace cell) {
    MyShip()->Owner().SetPosition(NewGlobalMap::ToWorld(SeaGrid::MiddleOf(cell)));
    Frames(4);
  }
  // Not only its outline.
  static Ref<Object> Standing(GridPlace cell) {
    // prefGO may already be set while only the outline is there. A collider below it tells that
    // the place itself has come.
    Ref<Object> place = SeaGrid::At(cell).prefGO;
    return place && place->GetBelow<Collider>() ? place : nullptr;
  }
};

TEST_F(Streaming, PlacesComeWhenSheIsNearAndGoWhenSheHasLeftThem) {
  // Seen from Start, three columns off is near enough and four is not, and 3, 3 is too far while
  // 3, 2 is not. One cell further east, the corner is at 2, 3 and the one ahead at 3, 0, so both
  // come, while the one astern is now four away and goes.
  const GridPlace near = Start + GridPlace{3, 2}, corner = Start + GridPlace{3, 3},
                  ahead = Start + GridPlace{4, 0}, astern = Start + GridPlace{-3, 0};
  for (GridPlace place : {near, corner, ahead, astern}) SeaGrid::At(place).prefLocation = "loc_QBG_3";
  // She was already at Start when the names were written, so she leaves the cell and enters it
  // again.
  SailTo(Start + GridPlace{-1, 0});
  SailTo(Start);
  Ref<Object> stays = Standing(near);
  ASSERT_TRUE(stays && Standing(astern));
  EXPECT_FALSE(Standing(corner) || Standing(ahead));
  EXPECT_EQ(SeaGrid::Of(NewGlobalMap::ToMap(stays->Position())), near);

  // The chest is handed the place astern, which is about to go. It has to outlast that place.
  B_Core::MySelf->Put_PickUp(Beside(3, 3), -1, 20, false, Standing(astern));
  Ref<Object> chest = PickUp::lst_go.back();
  SailTo(Start + GridPlace{1, 0});
  EXPECT_TRUE(chest);
  // It has to be the same object as before, not a new copy of the place.
  EXPECT_EQ(Standing(near), stays);
  EXPECT_TRUE(Standing(corner) && Standing(ahead));
  EXPECT_FALSE(Standing(astern));
}

TEST_F(Streaming, ABeastThatFollowsHerDoesNotVanish) {
  const GridPlace lair = Start + GridPlace{1, 0}, away = Start + GridPlace{5, 0};
  SeaGrid::At(lair).prefLocation = "row_of_shells";
  SailTo(Start + GridPlace{-3, 0});
  SailTo(Start);
  Ref<ShipState> crab = Standing(lair)->GetBelow<ShipState>();
  ASSERT_TRUE(crab);
  // A wounded crab can be told from a new one: 50 must still be there after the move.
  crab->case_HP = 50;
  crab->Owner().SetPosition(NewGlobalMap::ToWorld(SeaGrid::MiddleOf(away)) + Vec3{6, 0, 0});
  // The crab is set down beside the ship's next stop. Its lair is then four columns behind her,
  // far enough to be taken away, so the crab has to live on without it.
  SailTo(away);
  ASSERT_TRUE(crab);
  EXPECT_EQ(crab->case_HP, 50);
  // Now the crab itself is left behind, and the reference turns empty once it is gone.
  SailTo(away + GridPlace{6, 0});
  EXPECT_FALSE(crab);
}

TEST_F(Streaming, SheComesOutAtTheQuayOfTheNearestHarbour) {
  auto harbour = std::ranges::find_if(Events::NewEventsList(), [](const auto& event) {
    return event->SCR[0].type == CommandTypes::Town && event->SCR[0].param_int[0] == 0;
  });
  Vec3 place = (*harbour)->SCR[0].visualComponent->Position();
  Map().ShowMap(true, {}, false);
  while (!Now::Map() || !Now::Settled()) Frames(1);
  // A little beside the harbour on the chart, so coming out at the berth cannot be mere
  // coincidence.
  Map().PutShipAt({place.x + 0.05f, place.z});
  NewGlobalMap::AnyMapMovement = true;
  // Under way before the chart closes, so that the 0 at the end shows that the harbour has stopped
  // her.
  MyShip()->Ship_TargetSpeed = 1;
  CloseChart();
  const Object& berth = *Location_Load::Instance->PlayerSpawn;
  EXPECT_LT((NewGlobalMap::ToMap(berth.Position()) - place).Length(), 0.03f);
  EXPECT_LT((MyShip()->Owner().Position() - berth.Position()).Length(), 0.5f);
  EXPECT_NEAR(MyShip()->Ship_RotationCurr360, berth.Euler().y, 3);
  EXPECT_EQ(MyShip()->Ship_TargetSpeed, 0);
}

// ---- on the seas as they are

class ChartAndSea : public FleetTest {
 protected:
  // Where she comes out when the chart is closed there.
  static Vec3 ComeOut(const Vec3& onMap) {
    NewGlobalMap& map = *NewGlobalMap::singletone;
    map.PutShipAt({onMap.x, onMap.z});
    MyShip()->Owner().SetPosition(NewGlobalMap::ToWorld(onMap));
    NewGlobalMap::MapShowed = true;
    map.OpenWorld(true, true, false);
    NewGlobalMap::MapShowed = false;
    return MyShip()->Owner().Position();
  }
  static Vec3 AnyWater() {
    GridPlace cell;
    do cell = {Chance::show.Range(1, SeaGrid::Columns - 1), Chance::show.Range(1, SeaGrid::Rows - 1)};
    while (!SeaGrid::IsWater(cell));
    return SeaGrid::MiddleOf(cell);
  }
  static bool IsAtQuay() {
    Vec3 berth = Location_Load::Instance->PlayerSpawn->Position();
    return (MyShip()->Owner().Position() - berth).Length() < 0.5f;
  }
};

TEST_F(ChartAndSea, AgreeWhereverSheComesOut) {
  constexpr int places = 500, hull = 1;
  constexpr float wave = 0.02f;  // that washes over a flat beach
  constexpr float strait = 20;   // in the narrowest one she has no room to turn, and lies before it
  NewGlobalMap& map = *NewGlobalMap::singletone;
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = false;
  for (int sea = 0; sea < 4; ++sea) {
    SCOPED_TRACE(sea);
    map.ClearOpenWorld();
    MapLoader::singletone->LOAD_MAP(sea);
    int tried = 0, moved = 0, moored = 0;
    while (tried < places) {
      Vec3 target = AnyWater();
      map.ShipGotoCoords(target.x, target.z);
      // Works on a copy, because the list is static and the calls in the loop act on the same map.
      // A way is tried to its end, so somewhat more than 500 places may come together.
      for (const Vec3& onMap : List<Vec3>(NewGlobalMap::MyWay)) {
        ++tried;
        Vec3 wanted = NewGlobalMap::ToWorld(onMap), place = ComeOut(onMap);
        float way = Vec2{place.x - wanted.x, place.z - wanted.z}.Length();
        moved += way > 0;
        // The count is raised within the condition and is then above zero, so a ship at a quay
        // always skips the checks below.
        if (IsAtQuay() && ++moored) continue;
        // Looks at the ground under her middle and one unit away on four sides. All of it has to
        // lie below the wave.
        for (Vec3 side : {Vec3{}, Forward, -Forward, Right, -Right})
          EXPECT_LT(Ground::HeightAt(place.x + side.x * hull, place.z + side.z * hull), wave)
              << "she lies on land, where the chart has " << onMap.x << ", " << onMap.z;
        EXPECT_LT(way, strait) << "at " << onMap.x << ", " << onMap.z;
      }
    }
    std::printf("sea %d: of %d places %d beside the wanted one, %d at a quay\n", sea, tried, moved, moored);
    // Moorings are moves too and are taken off. Of 500 places, fewer than 50 may have needed a
    // shift.
    EXPECT_LT(moved - moored, tried / 10);
  }
}

TEST_F(ChartAndSea, SailingToAndFroLeavesNothingBehind) {
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = false;
  auto sailAndReturn = [] {
    for (int row : {30, 33, 36, 39, 42, 39, 36, 33, 30}) {
      MyShip()->Owner().SetPosition(NewGlobalMap::ToWorld(SeaGrid::MiddleOf({73, row})));
      Frames(5);
    }
    return CountOf<Renderer>();
  };
  // Both trips end in the same cell, so the counts can be compared. More than 100 renderers show
  // that something was loaded at all.
  int before = sailAndReturn();
  EXPECT_GT(before, 100);
  EXPECT_EQ(sailAndReturn(), before);
}

}  // namespace
