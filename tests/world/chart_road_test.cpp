/*
 * Takes a ship from the sea to the chart and back and checks what is carried over, how she sails
 * there, and where signs, names and panels stand in the picture. Open and Close run the whole
 * passage, curtain included, and most cases begin with Open. Orders come either as touches at the
 * pixel of a place or straight through NewGlobalMap, and MyWay tells whether a voyage was ordered.
 * Positions are compared in the chart's measure, because the sea is laid anew around the ship.
 * Cases that search many places also count them, so that an empty search cannot pass.
 */
#include "engine/app/screen.h"
#include "engine/assets/asset.h"
#include "engine/input/input.h"
#include "engine/interface/bubble.h"
#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/sea/sea.h"
#include "game/boosters/boosters.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/events/cmd.h"
#include "game/events/events.h"
#include "game/events/events_data_asset.h"
#include "game/events/goals.h"
#include "game/events/m_event_result_win.h"
#include "game/outfit/config_panel.h"
#include "game/ships/pick_up.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/kept_clear.h"
#include "game/ui/ui_tooltip.h"
#include "game/ui/v_black_screen.h"
#include "game/world/chart_view.h"
#include "game/world/map_loader.h"
#include "game/world/map_text.h"
#include "game/world/new_global_map.h"
#include "game/world/place_info.h"
#include "game/world/point_on_map.h"
#include "game/world/sea_grid.h"
#include "tests/ships/fleet_test.h"

namespace {

// From the sea to the chart and back, and what the captain's hands do there.
class ChartRoad : public FleetTest {
 protected:
  static NewGlobalMap& Map() { return *NewGlobalMap::singletone; }
  // Leaves the sea by the panel's exit and gives the passage 120 frames. A failed ASSERT ends only
  // this helper, and the test that called it goes on.
  static void Open() {
    ConfigPanel::Singleton->Call_Exit();
    Frames(120);
    ASSERT_TRUE(Now::Map() && Now::Settled());
  }
  static void Close() {
    NEW_UI_aditional::singletne->Ship_Map_TimeGoStop({});
    Frames(120);
    ASSERT_FALSE(Now::Map());
  }
  // Distance on the water, with the height left out, so a marker that floats above the chart still
  // compares with a point on it.
  static float Away(const Vec3& a, const Vec3& b) { return Vec2{a.x - b.x, a.z - b.z}.Length(); }
  // Touches a point of the chart for the given number of frames: 2 make a tap and 50 a long press.
  // The pixel is worked out once, before the touch, so the finger stays where it is even if the
  // camera moves.
  static void Press(const Vec3& onMap, int frames) {
    Vec3 pixel = V_camera::CurCamera->CameraComponent->WorldToScreen(onMap);
    InputFeed::Finger(0, Touch::Phase::Began, {pixel.x, pixel.y});
    Frames(frames);
    InputFeed::Finger(0, Touch::Phase::Ended, {pixel.x, pixel.y});
    Frames(3);
  }
};

TEST_F(ChartRoad, ALookAtTheChartLeavesTheSeaAsItWas) {
  Mine().Owner().SetPosition(Beside(7, -30));
  B_Core::MySelf->Put_PickUp(Beside(4, 4), -1, 20, false, {});
  Ref<Object> loot = PickUp::lst_go.back();
  Ref<Ship> foe = Spawn(105, 15);
  Frames(2);
  // Kept in the chart's measure, since positions at sea will not be the same after the return.
  Vec3 ship = NewGlobalMap::ToMap(Mine().Owner().Position()), chest = NewGlobalMap::ToMap(loot->Position());
  float heading = Mine().Ship_RotationCurr360;
  Open();
  // The foe is gone while the chart is open, but the loot has to be there again after the return.
  EXPECT_FALSE(foe);
  EXPECT_LT(Away(Map().ShipPoint->Position(), ship), 0.01f);
  Close();
  // She comes back near the middle of the world wherever she was before. That she is in the same
  // place shows only in the chart's measure.
  EXPECT_LT(Away(Mine().Owner().Position(), {}), 0.5f);
  EXPECT_LT(Away(NewGlobalMap::ToMap(Mine().Owner().Position()), ship), 0.01f);
  EXPECT_NEAR(SignedDegrees(Mine().Ship_RotationCurr360 - heading), 0, 3);
  ASSERT_TRUE(loot);
  EXPECT_LT(Away(NewGlobalMap::ToMap(loot->Position()), chest), 0.01f);
  Vec2 origin = World::First<Sea>()->Origin();
  // The origin of the sea is flat, so its y is compared with the z of the offset. If the two
  // parted, the water would be drawn for another place than the ship's.
  EXPECT_EQ(Vec3(origin.x, 0, origin.y), NewGlobalMap::OFFSET);
  EXPECT_TRUE(NewGlobalMap::AllowSpounLoot);
}

TEST_F(ChartRoad, TheShipComesOutWhereSheHasSailedAndHeadsAsHerMarker) {
  B_Core::MySelf->Put_PickUp(Beside(4, 4), -1, 20, false, {});
  Open();
  Map().PutShipAt({0.25f, -0.2f});
  Map().ShipPoint->SetLocalEuler({0, 0, 30});
  // She was put there and has not sailed, so the movement is noted by hand. It makes the sea be
  // laid out anew: the loot beside her, which a mere look at the chart would keep, is gone.
  NewGlobalMap::AnyMapMovement = true;
  Close();
  EXPECT_LT(Away(NewGlobalMap::ToMap(Mine().Owner().Position()), {0.25f, 0, -0.2f}), 0.002f);
  EXPECT_NEAR(Mine().Ship_RotationCurr360, 240, 3);
  EXPECT_TRUE(PickUp::lst_go.empty());
}

TEST_F(ChartRoad, SheComesOutClearOfRocksThatTheChartDoesNotKnow) {
  Vec3 place{0.25f, 0, -0.2f};
  Ref<Object> rock = Object::Create("Rock");
  rock->Add<BoxCollider>()->SetSize({6, 4, 6});
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = false;
  Open();
  Map().PutShipAt({place.x, place.z});
  // Placed only while the chart is open. The ship comes out at the middle of the world, so the
  // rock would stand right in her.
  rock->SetPosition({});  // where she will be
  NewGlobalMap::AnyMapMovement = true;
  Close();
  // The rock is 6 wide, so its corners lie about 4.24 from the middle. Beyond 4.5 her middle is
  // outside it in whatever direction she was moved, and below 10 she was not sent far.
  EXPECT_GT(Away(Mine().Owner().Position(), {}), 4.5f);
  EXPECT_LT(Away(Mine().Owner().Position(), {}), 10);
}

TEST_F(ChartRoad, OnlyTheFirstRequestCountsAndTheLatestActionRuns) {
  Frames(60);  // the curtain has risen
  std::string ran;
  // Adds its letter when it runs, so the text tells both which actions ran and how often.
  auto note = [&](char which) { return V_delegate(Map(), [&ran, which] { ran += which; }); };
  Map().ShowMap(true, note('a'), false);
  // The same request again replaces the action of the first. The one for the way back, further
  // down, comes while the passage is under way and is dropped together with its action.
  Map().ShowMap(true, note('b'), false);
  Frames(5);
  Map().ShowMap(false, note('c'), false);  // nobody turns round on the way
  Frames(120);
  EXPECT_TRUE(Now::Map());
  EXPECT_EQ(ran, "b");
}

TEST_F(ChartRoad, AShipAmidLandIsRescuedAndOneByARockIsNot) {
  for (int size : {0, 2}) {
    SCOPED_TRACE(size);
    GridPlace cell{70, 30};
    // Lays a square of land around the cell: one cell for size 0, and 5 by 5 for size 2.
    for (int column = -size; column <= size; ++column)
      for (int row = -size; row <= size; ++row) SeaGrid::At({cell.column + column, cell.row + row}).grid = 1;
    Vec3 place = SeaGrid::MiddleOf(cell);
    Mine().Owner().SetPosition(NewGlobalMap::ToWorld(place));
    Open();
    // With size 2 the land reaches from row 28 to 32, so she is expected in row 27, the first one
    // clear of it. With size 0 she stays in row 30, on the single cell.
    cell.row -= size > 0 ? size + 1 : 0;
    EXPECT_EQ(SeaGrid::Of(Map().ShipPointVirtual), cell);
    Close();
  }
}

TEST_F(ChartRoad, ATapSailsAndOneThatIsMeantForSomethingElseDoesNot) {
  Open();
  Vec3 target = Map().ShipPointVirtual + Vec3{0.2f, 0, 0.1f};
  // Taps the target and takes any way as an order. The way is cleared afterwards, or the next
  // question would find the old one.
  auto isOrdered = [&] {
    Press(target, 2);
    bool isOne = !NewGlobalMap::MyWay.empty();
    NewGlobalMap::ClearMapTrack();
    return isOne;
  };
  EXPECT_TRUE(isOrdered());
  V_Core::Pause = true;
  EXPECT_FALSE(isOrdered()) << "under a window";
  V_Core::Pause = false;
  V_blackScreen::CallBlackScreen();
  EXPECT_FALSE(isOrdered()) << "in the dark";
  // The curtain has to rise again, and then the same tap orders a voyage, so it was only the dark
  // that stopped it.
  Frames(120);
  EXPECT_TRUE(isOrdered());
}

TEST_F(ChartRoad, ATapBesideASignLeadsThereAndTellsWhatWaits) {
  Open();
  Ref<Object> fort = World::Find("EPFort_t_fort_gannet");
  // The tap lies 0.07 beside the sign, yet the voyage must lead to the very place of the fort.
  Press(fort->Position() + Vec3{0.07f, 0, 0}, 2);
  EXPECT_EQ(Map().Drag_targ, fort->Get<PointOnMap>()->mypos);
  EXPECT_TRUE(Map().QwestList->IsActive());
  EXPECT_NE(Map().QwestListText->Text().find("Fort Gannet"), std::string::npos);

  // Once she lies there, the button leads to that place too.
  auto caption = [] { return World::Find("WayToSea")->Child("ToSea/Caption"); };
  EXPECT_FALSE(caption()->IsActive());
  // The voyage is ended before she is put there, so that the caption comes from where she lies and
  // not from where she is bound.
  NewGlobalMap::ClearMapTrack();
  Map().PutShipAt(fort->Get<PointOnMap>()->mypos);
  Frames(3);
  EXPECT_TRUE(caption()->IsActive());
  EXPECT_EQ(caption()->Child("Goal")->Get<Label>()->Text(), "Fort Gannet");
}

TEST_F(ChartRoad, AHarbourThatIsAheadStaysSoWhenTheShipSlowsDown) {
  Open();
  Ref<PointOnMap> harbour = World::Find("EPTown_t_highkeel")->Get<PointOnMap>();
  Map().ShipGotoCoords(harbour->mypos.x, harbour->mypos.y);
  // The patience bounds the wait. If no harbour ever comes ahead, the check below fails instead of
  // the loop running on.
  for (int patience = 6000; patience > 0 && !NewGlobalMap::GoalAhead(); --patience) Frames(1);
  ASSERT_EQ(NewGlobalMap::GoalAhead(), harbour);
  // Without sails she slows down at once, and the harbour must not drop out of sight with her
  // speed.
  Mine().parus_HP = 0;
  Frames(1);
  EXPECT_EQ(NewGlobalMap::GoalAhead(), harbour);
}

// He has pressed for it before she was there.
TEST_F(ChartRoad, WhoeverOpensTheChartAtAQuayDoesNotGoInAgain) {
  Open();
  for (const PointOnMap& harbour : World::All<PointOnMap>()) {
    if (!harbour.IsTown()) continue;
    Map().PutShipAt(harbour.mypos + Vec2{0.3f, 0.3f});
    Map().ShipGotoCoords(harbour.mypos.x, harbour.mypos.y);
    Frames(2);
    // She is set on the quay while her voyage there still stands, as if she had arrived by
    // herself. GoOnWithVoyage is asked last, when there must be nothing left to take up.
    Map().PutShipAt(harbour.mypos);
    Map().InterruptVoyage();
    NewGlobalMap::ClearMapTrack();
    Map().GoOnWithVoyage();
    EXPECT_TRUE(NewGlobalMap::MyWay.empty()) << harbour.Name();
  }
}

TEST_F(ChartRoad, TheNameOfAHarbourIsSeenAndCoversNoMarker) {
  Open();
  Ref<Object> name = World::Find("EPTown_t_highkeel")->Child("Name");
  auto isSeenFrom = [&](float zoom) {
    // Both the zoom and its target are set, or the camera would glide back while the name is
    // judged.
    V_camera::CurCamera->Zoom = V_camera::CurCamera->Zoom_targ = zoom;
    Frames(2);
    return name->IsActive();
  };
  EXPECT_TRUE(isSeenFrom(4));
  EXPECT_TRUE(isSeenFrom(2));
  EXPECT_EQ(name->Get<Label>()->Text(), "High Keel");
  // The name steps above its own marker, and beside it, as long as there is room.
  const Vec3 below = name->Position();
  // Other signs are laid on the name, each time where it stands now, to drive it to its next
  // place: first above its marker, then beside it.
  World::Find("EPTown_t_saltwharf")->SetPosition(below);
  EXPECT_TRUE(isSeenFrom(2));
  const Vec3 above = name->Position();
  EXPECT_GT(above.z, below.z);
  World::Find("EPTown_Mothers_CAP")->SetPosition(above);
  EXPECT_TRUE(isSeenFrom(2));
  const Vec3 beside = name->Position();
  EXPECT_LT(beside.z, above.z);
  World::Find("EPTown_t_thimble")->SetPosition(beside);
  // Twice the harbour's place less the name's gives its mirror image: with the harbour at 1.0 and
  // the name at 1.2, this is 0.8. With both sides, above and below taken, the name has to vanish.
  World::Find("EPTown_t_vesper")->SetPosition(World::Find("EPTown_t_highkeel")->Position() * 2 - beside);
  EXPECT_FALSE(isSeenFrom(2));
}

TEST_F(ChartRoad, TheCameraBringsOutWhatLiesBehindAPanel) {
  Open();
  V_camera& eye = *V_camera::CurCamera;
  Vec3 middle = Map().ShipPointVirtual;
  // Turns the camera to the point, lets a frame pass and asks whether some panel lies over the
  // sign. Panels without an area at the moment are passed over.
  auto isHidden = [&](const Vec3& sign, const Vec3& point) {
    eye.PanAtOnce(point);
    Frames(1);
    for (const KeptClear& panel : World::All<KeptClear>())
      if (auto area = panel.Area(); area && area->Contains(ChartView::OnScreen(sign))) return true;
    return false;
  };
  int hidden = 0;
  for (float x = -1.3f; x < 1.3f; x += 0.2f)
    for (float z = -0.7f; z < 0.9f; z += 0.1f) {
      Vec3 sign = middle + Vec3{x, 0, z};
      if (!isHidden(sign, middle)) continue;
      ++hidden;
      // ClearOfPanels gives a point for the camera from which the sign is free, so the same
      // question is asked again from there.
      EXPECT_FALSE(isHidden(sign, ChartView::ClearOfPanels(middle, {sign}))) << x << " " << z;
    }
  EXPECT_GT(hidden, 5);
}

// He would aim at it, and press the button, which is back as soon as the page has closed.
TEST_F(ChartRoad, NoSignTakesThePlaceOfWhatAPageHasSentAway) {
  Open();
  List<Vec3> hidden;
  // Gathered before the page comes, because the panels are sent away with it and their places must
  // still count as taken.
  for (float x = -1.3f; x < 1.3f; x += 0.1f)
    for (float z = -0.7f; z < 0.9f; z += 0.1f)
      if (Vec3 sign = Map().ShipPointVirtual + Vec3{x, 0, z}; ChartView::IsBehindPanel(sign))
        hidden.push_back(sign);
  EXPECT_GT(hidden.Count(), 10);
  M_Event_ResultWin::singletone->ShowTutorialTextWindowMobile({.text = "ok"});
  Frames(30);
  ASSERT_TRUE(Now::Result());
  for (const Vec3& sign : hidden) EXPECT_TRUE(ChartView::IsBehindPanel(sign));
}

TEST_F(ChartRoad, ASignRightBelowTheStateOfHisShipIsSeen) {
  constexpr float gap = 3;
  Open();
  const float top = Screen::InterfaceSize().y;
  int boards = 0;
  for (const KeptClear& panel : World::All<KeptClear>()) {
    const std::optional<Rect> board = panel.Area();
    // The board is known by a point that it covers, 100 from the left and 60 below the top, and
    // not by its name. The count at the end makes sure that exactly one was found.
    if (!board || !board->Contains({100, top - 60})) continue;
    ++boards;
    // The middle of the sign goes half a sign and the gap below the edge of the board, so its own
    // upper edge is 3 units clear.
    const Vec2 below{board->Center().x, board->min.y - ChartView::HalfSign - gap};
    const Ray ray = V_camera::CurCamera->CameraComponent->ScreenToRay(below * Screen::PixelsPerUnit());
    // Follows the ray down to the water, where y is 0. From a height of 10 with a slope of -0.5
    // that is 20 lengths along the ray.
    const Vec3 sign = ray.origin - ray.direction * (ray.origin.y / ray.direction.y);
    EXPECT_FALSE(ChartView::IsBehindPanel(sign));
    // A step of 0.1 toward the board is enough to bring the sign behind it, so the first check was
    // close to the limit.
    EXPECT_TRUE(ChartView::IsBehindPanel(sign + Forward * 0.1f));
  }
  EXPECT_EQ(boards, 1);
}

TEST_F(ChartRoad, HisShipIsSeenWhereTheSeaEnds) {
  Open();
  V_camera& eye = *V_camera::CurCamera;
  for (float zoom : {2.7f, 4.6f})
    for (float x : {-2.15f, 0.0f, 2.15f})
      for (float z = -1; z <= 1; z += 0.2f) {
        Map().ShipPointVirtual = {x, 0, z};
        eye.Zoom = eye.Zoom_targ = zoom;
        // The camera has to follow her by itself. It gets 90 frames to come to rest, within the
        // bounds that it keeps at the edges.
        NewGlobalMap::FallowShip = true;
        Frames(90);
        EXPECT_FALSE(ChartView::IsBehindPanel(Map().ShipPointVirtual)) << x << " " << z << ", " << zoom;
      }
}

TEST_F(ChartRoad, WhatIsSpedUpOnTheChartEndsWithIt) {
  Profile().tutorialFinished = true;
  Open();
  Boosters::ToggleSpeedUp();
  float fast = V_Core::UserSlowMo;
  EXPECT_GT(fast, 1);
  Close();
  Frames(2);
  // The speed belongs to the chart. It falls back to 1 at sea, but the choice is kept and holds
  // again when the chart is opened.
  EXPECT_EQ(V_Core::UserSlowMo, 1);
  Open();
  Frames(2);
  EXPECT_EQ(V_Core::UserSlowMo, fast);
  Boosters::ToggleSpeedUp();
  Close();
  // Pressed at sea, after it was switched off on the chart. The chart must open at the usual
  // speed, so this press does not turn it on there.
  Boosters::ToggleSpeedUp();
  Open();
  Frames(2);
  EXPECT_EQ(V_Core::UserSlowMo, 1);
}

TEST_F(ChartRoad, TimeFliesWhileSheCrawlsWithTornSailsUnlessHeSwitchesItOff) {
  Profile().tutorialFinished = true;
  Open();
  // A fifth of her sails is little enough for time to be sped up without his asking.
  Mine().parus_HP.Set(Mine().Max_HP_parus / 5);
  auto sail = [] {
    Map().ShipGotoCoords(Map().ShipPointVirtual.x + 0.3f, Map().ShipPointVirtual.z);
    Frames(60);
    ASSERT_TRUE(NewGlobalMap::IsSailing());
  };
  sail();
  EXPECT_GT(V_Core::UserSlowMo, 1);
  NewGlobalMap::ClearMapTrack();
  Frames(2);
  EXPECT_EQ(V_Core::UserSlowMo, 1);
  sail();
  // Time flies by itself here, so one press turns it off and not on. It has to stay off while the
  // voyage goes on.
  Boosters::ToggleSpeedUp();
  Frames(10);
  EXPECT_EQ(V_Core::UserSlowMo, 1);
}

TEST_F(ChartRoad, ItIsNeverFarHomeFromADefeat) {
  Profile().tutorialFinished = true;
  Open();
  for (float hands : {1.0f, 0.01f}) {
    SCOPED_TRACE(hands);
    FittedShip::Efective_Parus = hands;
    Mine().parus_HP.Set(Mine().Max_HP_parus / 5);
    const Vec3 ship = Map().ShipPointVirtual;
    // Steers toward the middle of the chart: from x = 1 to 0.5, and from x = -1 to -0.5. So the
    // goal does not fall beyond the edge.
    Map().ShipGotoCoords(ship.x + (ship.x > 0 ? -0.5f : 0.5f), ship.z);
    Frames(30);
    ASSERT_TRUE(NewGlobalMap::IsSailing());
    // She has 600 frames, even with hardly any hands. Not sailing any more could also mean that
    // she gave up, so the distance is checked too: more than 0.4 of the 0.5.
    Frames(600);
    EXPECT_FALSE(NewGlobalMap::IsSailing());
    EXPECT_GT((Map().ShipPointVirtual - ship).Length(), 0.4f);
  }
}

TEST_F(ChartRoad, WhatWasToldOfAPlaceIsGoneWhenHeComesBackFromTheSea) {
  Open();
  Press(World::Find("EPFort_t_fort_gannet")->Position(), 2);
  EXPECT_TRUE(Map().QwestList->IsActive());
  Close();
  Open();
  EXPECT_FALSE(Map().QwestList->IsActive());
}

TEST_F(ChartRoad, AFingerIsToldWhatWaitsThereBeforeTheShipLeaves) {
  Open();
  Vec3 fort =
      V_camera::CurCamera->CameraComponent->WorldToScreen(World::Find("EPFort_t_fort_gannet")->Position());
  auto touch = [](Touch::Phase phase, Vec2 pixel, int frames) {
    InputFeed::Finger(0, phase, pixel);
    Frames(frames);
  };
  // Held for 15 frames, the finger already brings up what is told of the fort, but no voyage is
  // ordered before it is lifted.
  touch(Touch::Phase::Began, {fort.x, fort.y}, 15);
  EXPECT_TRUE(Map().QwestList->IsActive());
  EXPECT_TRUE(NewGlobalMap::MyWay.empty());
  // Sliding 150 pixels away takes back the question, and lifting the finger there orders nothing,
  // neither to the fort nor to the water under it.
  touch(Touch::Phase::Moved, {fort.x + 150, fort.y}, 2);
  EXPECT_FALSE(Map().QwestList->IsActive());
  touch(Touch::Phase::Ended, {fort.x + 150, fort.y}, 2);
  EXPECT_TRUE(NewGlobalMap::MyWay.empty()) << "he has thought better of it";
}

TEST_F(ChartRoad, WhatIsToldOfAPlaceRatherCoversSignsThanItLeavesThePicture) {
  Open();
  Press(World::Find("EPFort_t_fort_gannet")->Position(), 2);
  UiRect& plate = *UiRect::Of(*Map().QwestListText->Owner().Parent());
  const Rect screen{{}, Screen::InterfaceSize()};
  // The shift of 5000 leads far out of the picture, and the whole picture is given as taken. No
  // place is free, so the plate has to cover something and still keep its middle on the screen.
  KeptClear::PlaceOnSide(plate, {{0, 5000}}, {screen});
  EXPECT_TRUE(Screen::SafeArea().Contains(plate.PixelArea().Center()));
}

// Wherever in the picture it lies, and while the button to the sea tells of it, too.
TEST_F(ChartRoad, WhatIsToldOfAPlaceLiesOnNoButtonAndNoCaption) {
  // Taken off on each side before comparing, so that edges which merely touch do not count: a
  // plate of 100 by 40 is judged as 94 by 34.
  constexpr Vec2 rim{3, 3};
  Open();
  const Vec3 place = World::Find("EPFort_t_fort_gannet")->Position();
  Press(place, 2);
  NewGlobalMap::ClearMapTrack();
  // With the ship at the fort, the button to the sea tells of it as well and takes up more room.
  Map().PutShipAt({place.x, place.z});
  const KeptClear& plate = *Map().QwestListText->Owner().GetAbove<KeptClear>();
  int seen = 0;
  for (float east : {-1.4f, -1.0f, -0.6f, 0.0f, 0.6f, 0.8f, 1.0f, 1.2f, 1.4f})
    for (float north : {-1.0f, -0.5f, 0.0f, 0.5f, 1.0f}) {
      // The camera is moved the opposite way, so the fort appears to the east and north of the
      // middle by these amounts.
      V_camera::CurCamera->PanAtOnce(place - Vec3{east, 0, north});
      Map().QwestList->SetActive(true);
      Frames(30);
      // A fort outside the picture has no plate beside it to judge. The count below makes sure
      // that enough of them were inside.
      if (!Rect{{}, Screen::InterfaceSize()}.Contains(ChartView::OnScreen(place))) continue;
      ++seen;
      const Rect told{plate.Area()->min + rim, plate.Area()->size - rim * 2};
      for (const Rect& other : KeptClear::Of(KeptClear::Signs))
        EXPECT_FALSE(other.Overlaps(told))
            << "with the place at " << ChartView::OnScreen(place).x << ", " << ChartView::OnScreen(place).y;
    }
  EXPECT_GT(seen, 20);
}

// Wherever the place lies, and whatever is on offer beside it.
TEST_F(ChartRoad, WhatIsToldOnArrivalLiesOnNothingElse) {
  Open();
  PointOnMap& fort = *World::Find("EPFort_t_fort_gannet")->Get<PointOnMap>();
  const Vec3 place = fort.Owner().Position();
  int seen = 0;
  for (float east : {-1.4f, -1.0f, -0.6f, 0.0f, 0.6f, 1.0f, 1.4f})
    for (float north : {-1.0f, -0.6f, -0.2f, 0.2f, 0.6f}) {
      V_camera::CurCamera->PanAtOnce(place - Vec3{east, 0, north});
      Frames(1);
      PlaceInfo::TellOnArrival(fort);
      Frames(30);
      const KeptClear* bubble = nullptr;
      // The bubble is known by its component. There may be none for a place that lies badly, and
      // that round is left out.
      for (const KeptClear& one : World::All<KeptClear>())
        if (one.Get<Bubble>()) bubble = &one;
      const std::optional<Rect> told = bubble ? bubble->Area() : std::nullopt;
      if (!told) continue;
      ++seen;
      // The bubble is among the things kept clear itself. It has to be left out, or it would
      // overlap with its own area.
      for (const Rect& other : KeptClear::Of(KeptClear::Signs, &bubble->Owner()))
        EXPECT_FALSE(other.Overlaps(*told)) << east << ", " << north;
    }
  EXPECT_GT(seen, 15);
}

TEST_F(ChartRoad, ALongPressAsksAndOrdersNothing) {
  Open();
  Ref<Object> fort = World::Find("EPFort_t_fort_gannet");
  Vec3 openSea = Map().ShipPoint->Position() + Vec3{0.2f, 0, 0};
  const struct {
    const char* what;
    Vec3 place;
    bool isNamed;
  } cases[] = {{"a fort", fort->Position(), true}, {"water", openSea, false}};
  for (const auto& one : cases) {
    SCOPED_TRACE(one.what);
    Press(one.place, 50);
    EXPECT_EQ(UITooltip::IsShown(), one.isNamed);
    EXPECT_TRUE(NewGlobalMap::MyWay.empty());
  }
  Press(fort->Position(), 50);
  // One tap does two things: it closes the bubble and, being on water, orders a voyage there.
  Press(openSea, 2);
  EXPECT_FALSE(UITooltip::IsShown() || NewGlobalMap::MyWay.empty()) << "a tap beside the bubble";

  // Where the ship lies, a short one enters.
  NewGlobalMap::ClearMapTrack();
  Map().PutShipAt(fort->Get<PointOnMap>()->mypos);
  V_camera::CurCamera->PanAtOnce(fort->Position());
  Frames(3);
  // Where she lies, a long press must still only ask, so the target stays shown. The tap that
  // follows enters, and the target is gone.
  Press(fort->Position(), 50);
  EXPECT_TRUE(NewGlobalMap::MapTargetShowed);
  Press(fort->Position(), 2);
  EXPECT_FALSE(NewGlobalMap::MapTargetShowed);
}

TEST_F(ChartRoad, ALongPressNamesATownAndATapOnItSailsThere) {
  Open();
  Ref<Object> town = World::Find("EPTown_t_academy_name");
  ASSERT_TRUE(town);
  PointOnMap& point = *town->Get<PointOnMap>();
  V_camera::CurCamera->PanAtOnce(town->Position() + Vec3{0.1f, 0, 0});
  Frames(2);
  Press(town->Position(), 50);
  EXPECT_TRUE(UITooltip::IsShown() && NewGlobalMap::MyWay.empty());
  // The bubble is taken away first, so that the highlight is judged with nothing asked and the
  // ship still away.
  UITooltip::Hide();
  Frames(2);
  EXPECT_FALSE(point.ClickHighlight->IsActive());
  // She lies 0.05 beside the town, near enough to be in it. After entering she must come out at
  // the town's own place, within 0.002, and not where she lay.
  Map().PutShipAt(point.mypos + Vec2{0.05f, 0});
  Frames(3);
  EXPECT_TRUE(point.ClickHighlight->IsActive() && Mine().InMapTown);
  point.Enter();
  Frames(120);
  EXPECT_FALSE(Now::Map());
  EXPECT_TRUE(PointOnMap::ClickedTown);
  EXPECT_LT(Away(NewGlobalMap::ToMap(Mine().Owner().Position()), town->Position()), 0.002f);
}

TEST_F(ChartRoad, AScriptLeadsToThePlacesForWhichItWaits) {
  Open();
  auto town = [](const char* id) { return Events::NewEventsList()[Events::GetEventIndex(id)]; };
  std::shared_ptr<NewEvent> seen = town("t_quiet_bay"), next = town("Mothers_CAP");
  NewEvent script{.SCR = {{.WAIT = true}}, .ENABLE = 1};
  CMD& step = script.SCR[0];
  // The two lists run side by side: the first town is marked as visited, the second is not. So
  // only the second can be a goal, and the commands that take no town from the list give none.
  step.param_event = {seen, next};
  step.param_bool = {true, false};
  for (auto [type, goals] : {std::pair{CommandTypes::IfVisitOneTown, 1},
                             {CommandTypes::IfVisitSomeTowns, 1},
                             {CommandTypes::IfVisitAnyTown, 0},
                             {CommandTypes::Town, 0}}) {
    step.type = type;
    EXPECT_EQ(GoalsOf(script).Count(), goals) << static_cast<int>(type);
  }
  step.type = CommandTypes::IfVisitSomeTowns;
  Vec3 place = next->SCR[0].visualComponent->Position();
  // The reach of a goal lies between these two: 0.1 beside the town still counts, and 0.13 does
  // not.
  EXPECT_TRUE(GoalsOf(script)[0].Has({place.x + 0.1f, place.z}));
  EXPECT_FALSE(GoalsOf(script)[0].Has({place.x + 0.13f, place.z}));
  // A script that is switched off leads nowhere, though its step still waits.
  script.ENABLE = 0;
  EXPECT_TRUE(GoalsOf(script).empty());
}

TEST_F(ChartRoad, AShipInHarbourIsSeenOnTheWater) {
  Open();
  for (int sea = 0; sea < 4; ++sea) {
    MapLoader::singletone->LOAD_MAP(sea);
    for (const auto& event : Events::NewEventsList()) {
      const CMD& step = event->SCR[0];
      // Only towns of the sea that is loaded have a sign to lie at; the others are passed over.
      if (step.type != CommandTypes::Town || step.param_int[0] != sea || !step.visualComponent) continue;
      Map().PutShipAt(step.visualComponent->Get<PointOnMap>()->mypos);
      Frames(60);
      // The model is what he sees, and it is drawn beside the point where she lies. So its own
      // place is asked for, after 60 frames to get there.
      Vec3 seen = Map().ShipPoint->Child("Model")->Position();
      EXPECT_TRUE(SeaGrid::IsWater(SeaGrid::Of(seen))) << event->ID;
    }
  }
}

// However few frames his machine draws.
TEST_F(ChartRoad, SheComesInToHerBerthWithoutAStepBack) {
  Open();
  std::vector<Vec2> places;
  for (const PointOnMap& place : World::All<PointOnMap>())
    if (!place.IsTown() && !place.IsBattle()) places.push_back(place.mypos);
  int voyages = 0;
  for (Vec2 place : places)
    for (Vec2 side : {Vec2{-0.3f, 0.3f}, {0.4f, -0.2f}, {0.3f, 0.3f}, {-0.4f, 0}, {-0.3f, -0.3f}}) {
      const Vec2 from = place + side;
      // A start on land would test her rescue and not her arrival.
      if (!SeaGrid::IsWater(SeaGrid::Of({from.x, 0, from.y}))) continue;
      Map().PutShipAt(from);
      Frames(30);
      Map().ShipGotoCoords(place.x, place.y);
      auto away = [&] { return Away(Map().ShipPoint->Child("Model")->Position(), {place.x, 0, place.y}); };
      float nearest = 10, back = 0;
      // Rest runs down only while she is not sailing, so she is watched for 40 frames after her
      // arrival too, when she settles in her berth. The 3000 bound a voyage that does not end.
      for (int rest = 40, i = 0; rest > 0 && i < 3000; rest -= !NewGlobalMap::IsSailing(), ++i) {
        Frames(1, 0.33);
        nearest = std::min(nearest, away());
        // Measures how far she has slipped back from her nearest point: at 0.050 and then at
        // 0.054, that is 0.004 and too much. Farther out than 0.3 it is not counted, since a way
        // round land may lead off for a while.
        if (away() < 0.3f) back = std::max(back, away() - nearest);
      }
      EXPECT_LT(back, 0.003f) << place.x << " " << place.y << " from " << side.x << " " << side.y;
      ++voyages;
    }
  EXPECT_GT(voyages, 3);
}

// By stick or keys; and whoever pushes away from his ship doesn't mean the harbour where she lies.
TEST_F(ChartRoad, AClumsyPushStillLeadsToTheSignThatIsMeant) {
  Open();
  std::vector<Vec2> harbours;
  for (const PointOnMap& place : World::All<PointOnMap>())
    if (place.IsTown() && harbours.size() < 4) harbours.push_back(place.mypos);
  for (Vec2 harbour : harbours) {
    Map().PutShipAt(harbour);
    V_camera::CurCamera->PanAtOnce({harbour.x, 0, harbour.y});
    Frames(40);
    Ref<PointOnMap> next;
    auto wayTo = [harbour](const PointOnMap& place) { return (place.mypos - harbour).Length(); };
    // Looks for the nearest place outside the reach of the harbour, since one within it is where
    // she lies already.
    for (PointOnMap& place : World::All<PointOnMap>())
      if (wayTo(place) > PointOnMap::Reach && (!next || wayTo(place) < wayTo(*next))) next = place;
    const Vec3 berth = Map().ShipPoint->Child("Model")->Position();
    // The pushes start from where she is drawn. Beside stands at a right angle to the way: for a
    // way of {1, 0} it is {0, 0.17}.
    const Vec2 ship{berth.x, berth.z}, way = next->mypos - ship, beside{-way.y * 0.17f, way.x * 0.17f};
    // For a way of {1, 0} these are a nudge of 0.06 straight ahead, {0.8, 0.17}, which is short
    // and to one side, and {1.2, -0.17}, which is too far and to the other.
    for (Vec2 pushed : {way / way.Length() * 0.06f, way * 0.8f + beside, way * 1.2f - beside}) {
      const Ref<Object> sign = PlaceInfo::SignReached(ship + pushed, ship);
      EXPECT_EQ(sign ? sign->Get<PointOnMap>() : nullptr, next) << next->Name() << " " << pushed.Length();
    }
    // A nudge toward it doesn't mean the harbour that lies nearer, but aside.
    const Vec2 past = next->mypos - harbour;
    // With the harbour at {0, 0} and the next at {1, 0} she starts from {-0.35, -0.35}. The
    // harbour is 0.49 away but 45 degrees up, the next 1.39 away at about 15 degrees, and the push
    // goes toward the latter.
    const Vec2 from = harbour - (past + Vec2{-past.y, past.x}) * 0.35f, ahead = next->mypos - from;
    const Ref<Object> sign = PlaceInfo::SignReached(from + ahead / ahead.Length() * 0.06f, from);
    EXPECT_EQ(sign ? sign->Get<PointOnMap>() : nullptr, next) << next->Name() << " past a harbour";
  }
}

// She is drawn beside the signs of both, and they lie close together.
TEST_F(ChartRoad, SheLeavesAHarbourTowardTheNextOne) {
  Open();
  std::vector<Vec2> harbours;
  for (const PointOnMap& place : World::All<PointOnMap>())
    if (place.IsTown()) harbours.push_back(place.mypos);
  int voyages = 0;
  for (Vec2 from : harbours)
    for (Vec2 to : harbours) {
      const Vec2 way = to - from;
      if (from == to || way.Length() > 0.6f) continue;
      Map().PutShipAt(from);
      Frames(60);
      Map().ShipGotoCoords(to.x, to.y);
      // Takes a step of the way as 0.032 and leaves out voyages that go round something, for these
      // may rightly lead back. For a distance of 0.5 the limit is 0.575, so 17 steps are judged
      // and 18 are not.
      if (static_cast<float>(NewGlobalMap::MyWay.Count()) * 0.032f > 1.15f * way.Length()) continue;
      float farthest = -10, back = 0;
      for (int i = 0; i < 3000 && NewGlobalMap::IsSailing(); ++i) {
        const Vec3 seen = Map().ShipPoint->Child("Model")->Position();
        // How far she has come along the straight line between the harbours, whatever she strays
        // to the side. Negative means behind the start, hence the low first value of farthest.
        const float ahead = ((seen.x - from.x) * way.x + (seen.z - from.y) * way.y) / way.Length();
        farthest = std::max(farthest, ahead);
        back = std::max(back, farthest - ahead);
        Frames(1, 0.1);
      }
      EXPECT_LT(back, 0.03f) << from.x << " " << from.y << " to " << to.x << " " << to.y;
      ++voyages;
    }
  EXPECT_GT(voyages, 5);
}

// At a quay nobody would come, and before a shore he would not see them.
TEST_F(ChartRoad, WhoeverSeeksAFightFindsRoomForItNearby) {
  Events::SetAsset(EventsDataAsset::Read(Assets::Load<TextFile>(EventsDataAsset::Path)->text));
  Open();
  int fights = 0;
  for (int sea = 0; sea < 4; ++sea) {
    MapLoader::singletone->LOAD_MAP(sea);
    for (const auto& event : Events::NewEventsList())
      for (const CMD& step : event->SCR) {
        const bool isFight = step.type == CommandTypes::Fight || step.type == CommandTypes::PlayerFight ||
                             step.type == CommandTypes::MultiPhaseSeaBattle;
        if (!isFight || !step.visualComponent || step.param_int[0] != sea) continue;
        // Tries the place of the fight itself and 0.09 to each side of it, as he may come from
        // anywhere around.
        for (Vec2 beside : {Vec2{}, {0.09f, 0}, {-0.09f, 0}, {0, 0.09f}, {0, -0.09f}}) {
          const Vec2 ship = Vec2{step.param_flo[0], step.param_flo[1]} + beside;
          if (!SeaGrid::IsWater(SeaGrid::Of({ship.x, 0, ship.y}))) continue;
          Map().PutShipAt(ship);
          // Moves the ship if there is no room where she lies. Both checks are needed: the new
          // place must have room, and it must still count as near the fight.
          Map().FindRoomToFight();
          const Vec3 place = Map().ShipPointVirtual;
          EXPECT_TRUE(NewGlobalMap::HasRoomToFight(place)) << event->ID;
          EXPECT_TRUE(Events::IsNearFight(step, {place.x, place.z})) << event->ID;
          ++fights;
        }
      }
  }
  EXPECT_GT(fights, 50);
}

TEST_F(ChartRoad, NamesThatChangeTheirPlaceNeverStandInOneAnother) {
  Open();
  V_camera& eye = *V_camera::CurCamera;
  // The names fade, so one is taken as seen as soon as its first letter is not fully transparent.
  auto isSeen = [](const MapText& name) {
    return name.Letters[0]->Child("Glyph")->Get<Label>()->color.a > 0;
  };
  auto meet = [](const MapText& one, const MapText& other) {
    for (const Rect& letter : one.Written())
      for (const Rect& next : other.Written())
        if (letter.Overlaps(next)) return true;
    return false;
  };
  int seen = 0;
  for (float zoom : {2.0f, 3.0f, 4.0f})
    for (float x = -1.5f; x <= 1.5f; x += 0.25f) {
      eye.Zoom = eye.Zoom_targ = zoom;
      eye.PanAtOnce({x, 0, -0.3f});
      // Looks at each frame after the jump and not only at the last, because names on their way to
      // a new place may meet for a moment.
      for (int i = 0; i < 40; ++i) {
        Frames(1);
        for (const MapText& one : World::All<MapText>())
          for (const MapText& other : World::All<MapText>()) {
            // Stops at the name itself, so a pair is looked at once: of A, B and C, B is held
            // against A, and C against A and B.
            if (&one == &other) break;
            if (!isSeen(one) || !isSeen(other)) continue;
            ++seen;
            ASSERT_FALSE(meet(one, other))
                << one.LocaCode << " " << other.LocaCode << " " << x << " " << zoom;
          }
      }
    }
  EXPECT_GT(seen, 100);
}

}  // namespace
