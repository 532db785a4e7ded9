/*
 * Sails the ship over the chart step by step and checks where she ends, how fast she goes and what
 * stops her. LayOut lays the land, Anchor places the ship, Tap asks for a way, and Sail takes one
 * step of the voyage. The land has to be laid before the tap, since the way is sought on the mesh
 * that LayOut makes. Grid, mesh and way are static and shared by the tests, so SetUp starts from
 * an empty sea.
 */
#include "game/control/v_input.h"
#include "game/events/fight_offer.h"
#include "game/events/fights/squadron.h"
#include "game/events/new_event.h"
#include "game/outfit/config_panel.h"
#include "game/ui/v_notify.h"
#include "game/world/lct_nav_mesh.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_grid.h"
#include "tests/ships/fleet_test.h"

namespace {

// The map's own frames, while those of the game stand still.
class SailingOnMap : public FleetTest {
 protected:
  void SetUp() override {
    FleetTest::SetUp();
    // LayOut only adds land to the grid, so what an earlier test has marked there must be wiped
    // first.
    for (int row = 0; row < SeaGrid::Rows; ++row)
      for (int column = 0; column < SeaGrid::Columns; ++column) SeaGrid::At({column, row}).grid = 0;
    LayOut({});
    ConfigPanel::__Speed = 10;
    ConfigPanel::GRUZOPODJOMmul = ConfigPanel::Efective_Parus = 1;
    MyShip()->parus_HP = MyShip()->Max_HP_parus.Get();
  }

  // Islands of whole cells.
  static void LayOut(const List<Rect>& islands) {
    // The same islands go into the grid, which the tests ask for water, and into the mesh, where
    // ways are found. The two must agree, or a correct way would seem to cross land.
    List<List<Vec3>> coasts;
    for (const Rect& island : islands) {
      // A Rect is a corner and a size: {{30, 10}, {10, 30}} covers columns 30 to 39 and rows 10 to
      // 39.
      Vec2 low = island.min, high = island.Max();
      coasts.push_back({{low.x, 0, low.y}, {high.x, 0, low.y}, {high.x, 0, high.y}, {low.x, 0, high.y}});
      for (int column = Truncate(low.x); column < Truncate(high.x); ++column)
        for (int row = Truncate(low.y); row < Truncate(high.y); ++row) SeaGrid::At({column, row}).grid = 1;
    }
    NewGlobalMap::mesh = std::make_shared<LctNavMesh>();
    NewGlobalMap::mesh->createDomain({{}, {SeaGrid::Columns, SeaGrid::Rows}});
    NewGlobalMap::mesh->CreateMesh(coasts);
  }

  static NewGlobalMap& Map() { return *NewGlobalMap::singletone; }
  static void Anchor(GridPlace cell) {
    Vec3 place = SeaGrid::MiddleOf(cell);
    Map().PutShipAt({place.x, place.z});
  }
  static void Tap(GridPlace cell) {
    Vec3 place = SeaGrid::MiddleOf(cell);
    Map().Drag_targ = {place.x, place.z};
    // The button counts as pressed during this one call. Left down, it could pass for a new tap
    // later.
    V_input::Click[0] = true;
    Map().MapFindWay();
    V_input::Click[0] = false;
  }
  static void Sail() {
    Map().MapCreatePath();
    Map().GlobalMapSwimming();
  }
  // False when the ship has come over land.
  static bool SailToEnd() {
    // One step is taken before asking whether she still sails. The land is checked after every
    // step, so a way that merely cuts a corner is caught too.
    do {
      Sail();
      if (!SeaGrid::IsWater(SeaGrid::Of(Map().ShipPointVirtual))) return false;
    } while (NewGlobalMap::IsSailing());
    return true;
  }
  static GridPlace Berth() { return SeaGrid::Of(Map().ShipPointVirtual); }
};

}  // namespace

// The island covers columns 30 to 39. A tap on it ends in the water next to the coast: from the
// west at column 29, from the east at column 40. The marker has to move there too and not stay on
// the tapped land.
TEST_F(SailingOnMap, GoesAroundCapesToWhereTheCaptainTaps) {
  LayOut({{{30, 10}, {10, 30}}});
  const struct {
    const char* what;
    GridPlace ship, tapped, reached;
  } cases[] = {
      {"behind the island", {25, 15}, {45, 15}, {45, 15}},
      {"on its coast, which ends on the ship's side", {25, 25}, {34, 25}, {29, 25}},
      {"on its other coast", {45, 25}, {35, 25}, {40, 25}},
      {"where it lies", {25, 15}, {25, 15}, {25, 15}},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.what);
    Anchor(one.ship);
    Tap(one.tapped);
    EXPECT_TRUE(SailToEnd());
    EXPECT_EQ(Berth(), one.reached);
    EXPECT_LT((Map().MySelection->Position() - SeaGrid::MiddleOf(one.reached)).Length(), 0.001f);
  }
}

// The frame is 1.095 from the middle, and a ship on the chart is large.
TEST_F(SailingOnMap, KeepsOffTheFrameWhereThereIsRoom) {
  // The island fills rows 5 to 34, so from row 10 the shorter way leads south, through the five
  // rows between it and the frame. Hugging the frame there would bring z below the limit.
  LayOut({{{30, 5}, {10, 30}}});
  Anchor({20, 10});
  Tap({50, 10});
  float lowest = 0;
  do {
    Sail();
    lowest = std::min(lowest, Map().ShipPointVirtual.z);
  } while (NewGlobalMap::IsSailing());
  EXPECT_GT(lowest, -1.03f);
}

TEST_F(SailingOnMap, ComesBackFromBeyondTheEdge) {
  LayOut({{{0, 8}, {1, 4}}});
  Vec3 place = SeaGrid::MiddleOf({0, 10});
  // The ship lies west of column 0, with the land of rows 8 to 11 between her and the target.
  Map().PutShipAt({place.x - 0.1f, place.z});
  Tap({1, 10});
  // The way is read straight after the tap, before any step. Its first point is the cell
  // diagonally off the island's northern corner, not the tapped one behind the land.
  EXPECT_EQ(SeaGrid::Of(NewGlobalMap::MyWay[0]), (GridPlace{1, 12}));
}

TEST_F(SailingOnMap, StopsAtLandAndSetsOutAgainAtTheNextTap) {
  LayOut({{{30, 0}, {5, 70}}});
  Anchor({25, 10});
  Vec3 beyond = SeaGrid::MiddleOf({40, 10});
  // Steers straight for a point behind the land, without a tap and its search for a way around.
  // She has to stop at column 29, the last water before column 30, and the marker has to go out.
  Map().ShipGotoCoords(beyond.x, beyond.z);
  EXPECT_TRUE(SailToEnd());
  EXPECT_EQ(Berth(), (GridPlace{29, 10}));
  EXPECT_FALSE(Map().MySelection->IsActive());
  Tap({20, 10});
  EXPECT_TRUE(SailToEnd());
  EXPECT_EQ(Berth(), (GridPlace{20, 10}));
}

TEST_F(SailingOnMap, StaysWithTooHeavyACargo) {
  Anchor({25, 10});
  Tap({30, 10});
  // Set only after the tap, so there is already a way that the next step has to drop.
  ConfigPanel::GRUZOPODJOMmul = 0;
  Sail();
  EXPECT_EQ(Berth(), (GridPlace{25, 10}));
  EXPECT_TRUE(NewGlobalMap::MyWay.empty());
  // The message is recognised by its 7 seconds, whichever slot it has taken.
  EXPECT_TRUE(std::ranges::any_of(V_Notify::HideNotify, [](float seconds) { return seconds == 7; }));
}

// The script first wants the ship in the area, then an hour from 20 to 22, and then waits at its
// third command. EXE counts from 0, so 2 means that both conditions have been met. She must stay
// near the place until then, and stop sailing soon after.
TEST_F(SailingOnMap, GoesAroundAPlaceUntilItsHourAndNoLonger) {
  using enum CommandTypes;
  constexpr GridPlace place{30, 10};
  Vec3 waters = SeaGrid::MiddleOf(place);
  NewEvent night{.ID = "Night/way",
                 .SCR = {{.type = IfVisitArea,
                          .IF = true,
                          .param_int = {0, 0, 0},
                          .param_vec3 = {{waters.x, waters.z, 0.12f}},
                          .param_int_save = 0,
                          .param_bool = {true, false}},
                         {.type = IfHourInInterval, .IF = true, .param_int = {20, 22}},
                         {.type = None, .WAIT = true}},
                 .ENABLE = 1};
  Events::SetAsset({night});
  Frames(3);
  Anchor({25, 10});
  // Ten hours before the interval opens. At 1.152 hours in 60 steps, the pace that the speed test
  // below expects, this takes about 521 steps, well within the patience of 3000.
  Profile().map.time = 10;
  Tap(place);
  constexpr int patience = 3000;
  for (int i = 0; i < patience && !NewGlobalMap::KeepsWatch(); ++i) Sail();
  // He looks at the sea there, and comes back.
  Map().InterruptVoyage();
  // Clearing the track wipes the way itself, so the voyage can only go on from what
  // InterruptVoyage has kept.
  NewGlobalMap::ClearMapTrack();
  Map().GoOnWithVoyage();
  EXPECT_TRUE(NewGlobalMap::KeepsWatch());
  // Waits for both, the script and the end of the voyage, as she may still be under way when the
  // hour comes.
  for (int i = 0; i < patience && (Script("Night/way").EXE < 2 || NewGlobalMap::IsSailing()); ++i) Sail();
  EXPECT_LT((Map().ShipPointVirtual - waters).Length(), 0.06f);
  EXPECT_FALSE(NewGlobalMap::IsSailing());
  EXPECT_EQ(Script("Night/way").EXE, 2);
}

TEST_F(SailingOnMap, GoesOnAfterALookAtTheSeaUnlessSheHasMoved) {
  constexpr GridPlace goal{40, 10};
  for (bool hasMoved : {false, true}) {
    Anchor({25, 10});
    Tap(goal);
    for (int i = 0; i < 100; ++i) Sail();
    // Had she arrived already, the rest would prove nothing about going on.
    ASSERT_TRUE(NewGlobalMap::IsSailing());
    Map().InterruptVoyage();
    NewGlobalMap::ClearMapTrack();
    if (hasMoved) Anchor({30, 20});
    Map().GoOnWithVoyage();
    SailToEnd();
    // Moved to another cell during the break, she must not take up the old voyage and so must not
    // reach the goal.
    EXPECT_EQ(Berth() == goal, !hasMoved);
  }
}

// A quarter of the wind's turn is 1.125 / 4 = 0.28125, hence the two places. Torn sails slow her
// to 0.0035 instead of 0.0155 but do not stop her. Three waiting fights cut the speed to 0.4 and
// the passing hours to 0.61 of the usual.
TEST_F(SailingOnMap, IsAsFastAsWindAndSailsAllow) {
  // The wind turns once around in 1.125 of the map: here it blows to the west, and there to the east.
  constexpr float against = -0.28125f, astern = 0.28125f;
  const struct {
    float place, sails;
    int offers;
    float speed, hours;  // in a second
  } cases[] = {
      {against, 1, 0, 0.0155f * 3.5f * 0.42f, 1.152f},
      {astern, 1, 0, 0.0155f * 3.5f * 0.77f, 1.152f},
      {astern, 0, 0, 0.0035f * 3.5f * 0.77f, 1.152f},
      {astern, 1, 3, 0.0155f * 3.5f * 0.77f * 0.4f, 1.152f * 0.61f},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(&one - cases);
    MyShip()->parus_HP = static_cast<int>(one.sails * static_cast<float>(MyShip()->Max_HP_parus));
    auto offer = std::make_shared<FightOffer>(Squadron::LoneFight({}), 0);
    // One offer fills all the slots, as only their number matters here. Assigning also removes
    // those of the case before.
    Events::Singletone->FightBAR.assign(static_cast<size_t>(one.offers), offer);
    Map().PutShipAt({one.place, 0});
    // Her heading from the case before would otherwise still be turning and spoil the speed.
    Map().ShipPoint->SetLocalEuler({});
    Map().ShipGotoCoords(one.place + 0.5f, 0);
    Profile().map.time = 10;
    // Six frames are a tenth of a second, so the result is multiplied by ten. She covers about
    // 0.004 of the 0.5 to her target, so neither arrival nor a change of wind disturbs the
    // measure.
    constexpr int frames = 6;
    for (int i = 0; i < frames; ++i) Sail();
    EXPECT_NEAR((Map().ShipPointVirtual.x - one.place) * 60 / frames, one.speed, one.speed * 0.02f);
    EXPECT_NEAR((Profile().map.time - 10) * 60 / frames, one.hours, 0.01f);
  }
}
