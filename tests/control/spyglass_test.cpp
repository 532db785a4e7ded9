/*
 * Puts ships at measured offsets from the player's own, raises the spyglass through the helm and
 * reads back the card, the ships' revelation values and the camera. The first test asks ShipReport
 * directly with a chosen revelation, while later ones let frames pass so that the view itself
 * raises it. Settings for the scan are static and have to be in place before the glass goes up. A
 * ship may be launched before or after that, and the card follows within a few frames.
 */
#include "engine/input/keys.h"
#include "engine/interface/graphic.h"
#include "engine/scene/template.h"
#include "game/catalogue/loot.h"
#include "game/outfit/config_panel.h"
#include "game/ships/sea_marker.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_params.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/hud/zoom_info.h"
#include "game/ui/v_notify.h"
#include "tests/control/helm_test.h"

namespace {

class Spyglass : public HelmTest {
 protected:
  Spyglass() { NewControlling::isDisabledAutoFocus = locks.isDisabledEnemyFiring = true; }

  // The offset runs along the world's axes, whatever way the player's ship is heading. The frame
  // before the return lets the new ship be updated once.
  static ShipState& Launch(const char* id, float x, float z, int flag = 105) {
    Vec3 place = Mine().Owner().Position() + Vec3{x, 0, z};
    Ref<ShipState> ship = StateOf(B_Core::MySelf->InitShipAsPlayer(
        *ShipListLoader::FindLast(id), {.Flag = flag, .SpounX = place.x, .SpounY = place.z, .isAI = true}));
    ship->hasCaptain = false;
    Frames(1);
    return *ship;
  }
  // Towards +z.
  static void Raise(const char* tells) {
    // What the glass can tell and the direction of the view are set before the button acts,
    // because raising it may already turn the view to a ship.
    ConfigPanel::__ScanPARAMS = tells;
    ConfigPanel::__ScanSpeed = 10;
    V_camera::CurCamera->Rot_Z = 0;
    Helm().Zoom_Btn_Act();
    Frames(2);
  }
  static Zoom_Info& Info() { return *World::First<Zoom_Info>(); }
  // Counts by the hierarchy, so a picture that is switched on under a hidden card does not count.
  static int Shown(const List<Ref<Image>>& row) {
    return static_cast<int>(std::ranges::count_if(
        row, [](const Ref<Image>& image) { return image->Owner().IsActiveInHierarchy(); }));
  }
};

TEST_F(Spyglass, TellsOneMoreThingAtEachStageAndSkipsWhatItCannot) {
  ShipState& brig = Launch("Brig", 0, 25);
  // Crew strength below zero has to be told as 0.
  brig.team_HP = -5;
  brig.DefenceCase = 1, brig.DefenceParus = 2, brig.DefenceTeam = 3;
  const std::string head = "Brig\nThe Kingdom", points = "\nSails: 240\nCrew strength: 0\nHull: 260",
                    defences = "\nHull defence: 1\nSail defence: 2\nCrew defence: 3";
  // A kind that is not told takes up no stage. With "010001" the head comes at 1, the defences
  // already at 2 and the goods at 3, whereas "111111" needs 3 for the defences and has no goods
  // even at 5.1. Weak areas hang on the revelation alone: unknown at 3.9, known at 4.1 with no
  // digit set. The string "1" shows that missing digits count as 0.
  const struct {
    const char* tells;
    float revelation;
    std::string text;
    bool artefacts, goods, weakAreas;
  } cases[] = {
      {"111111", 0.9f, "Brig"},
      {"111111", 1.1f, head},
      {"111111", 2.1f, head + "\n" + points},
      {"111111", 3.9f, head + "\n" + points + defences},
      {"111111", 5.1f, head + "\n" + points + defences + "\nBroadside: 12\nPrecision: 52", true, false, true},
      {"010001", 3.1f, head + "\n" + defences, false, true},
      {"000100", 2.1f, head + "\n\nPrecision: 52"},
      {"000000", 4.1f, head, false, false, true},
      {"1", 9, head + "\n" + points, false, false, true},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.tells + std::to_string(c.revelation));
    brig.ZoomInfoRevelation = c.revelation;
    ShipReport report = ShipReport::Of(brig, c.tells, 10);
    EXPECT_EQ(report.Text(brig), c.text);
    EXPECT_EQ(report.showsArtefacts, c.artefacts);
    EXPECT_EQ(report.showsGoods, c.goods);
    EXPECT_EQ(report.knowsWeakAreas, c.weakAreas);
  }

  // The revelation is still 9 from the last case. A tower has no lines for sails or crew, neither
  // points nor defence, and the index 500 yields no name of a country.
  brig.IsTower = true;
  brig.FracIndex = 500;
  EXPECT_EQ(ShipReport::Of(brig, "110000", 10).Text(brig), "Brig\n\nHull: 260\nHull defence: 1");
  brig.IsTower = false;
}

TEST_F(Spyglass, ReadsTheFirstShipBetweenTheHairsAndNoneBehindTheCaptain) {
  // Launch order matters here: the Cutter at 30 comes before the Brig at 22 and is the one read,
  // although it is farther away. The ship at (3, 25) is about 7 degrees off and so outside the
  // hairs.
  ShipState &behind = Launch("Brig", 0, -25), &aside = Launch("Brig", 3, 25);
  ShipState &first = Launch("Cutter", 0, 30), &second = Launch("Brig", 0, 22);
  Raise("110000");
  Frames(80);
  // Past 4 the weak areas are known, which is why the sign on the marker is expected just below.
  EXPECT_NEAR(first.ZoomInfoRevelation, 4.3f, 0.1f);
  EXPECT_EQ(behind.ZoomInfoRevelation + aside.ZoomInfoRevelation + second.ZoomInfoRevelation, 0);
  EXPECT_TRUE(first.Spoted_weak_areas);
  EXPECT_TRUE(first.MyMarker->Get<SeaMarker>()->WeakSign->IsActive());

  // The text has to follow the ship while she is watched, not stay as it was when first read.
  first.case_HP = 33;
  Frames(1);
  EXPECT_NE(Info().InfoText->Text().find("Hull: 33"), std::string::npos);
  V_camera::CurCamera->Rot_Z = 90;
  Frames(30);
  EXPECT_FALSE(Info().Card->IsActive());
}

TEST_F(Spyglass, NamesABoatUntilAShipIsThere) {
  const Vec3 ahead = Mine().Owner().Position() + Forward * 5;
  Ref<Object> boat = World::Copy(*Assets::Load<Template>("LocationsTemplates/fishing-boat"), Pose{ahead});
  Raise("110000");
  EXPECT_EQ(Info().InfoText->Text(), "Fishing boat");
  EXPECT_TRUE(Info().Card->IsActive());
  // The ship is six times as far away as the boat and still takes over the card.
  Launch("Brig", 0, 30);
  Frames(2);
  EXPECT_EQ(Info().InfoText->Text().find("Brig"), 0u);
  World::DestroyNow(boat);
}

TEST_F(Spyglass, IsRaisedAtTheShipBeforeTheCaptain) {
  Launch("Brig", 5, 25);  // 11 degrees aside
  // Both ships are 25.5 away, so only the angle can decide: atan(5/25) is 11.3 degrees, atan(25/5)
  // is 78.7.
  Launch("Brig", 25, 5);
  Raise("110000");
  EXPECT_NEAR(V_camera::CurCamera->Rot_Z, 11.3f, 0.5f);
}

TEST_F(Spyglass, ShowsNothingOfOneShipsCargoWithTheNext) {
  // Both ships point at this one table and differ only in their LootSolver flags, seven of them
  // true for the rich ship and two for the poor one. It has to live as long as frames read their
  // cargo.
  Loot table{.TowarIndex = {Loot::GoldChest, Loot::PiastresChest, 28, 40, 41, 42, 2, 80}};
  ShipState &rich = Launch("Titanic", 0, 30), &poor = Launch("Cutter", 0, 22);
  rich.LootLink = poor.LootLink = &table;
  rich.LootSolver = {true, true, false, true, true, true, true, true};
  poor.LootSolver = {true, false, true};
  // A revelation of 9 is past the stages needed, so the cargo shows as soon as the glass is up.
  rich.ZoomInfoRevelation = poor.ZoomInfoRevelation = 9;
  Raise("000011");
  EXPECT_EQ(Shown(Info().ArtefOutput), 1);
  EXPECT_EQ(Shown(Info().GoodsOutput), 5);
  EXPECT_EQ(Info().GoodsOutput[0]->GetSprite(), V_Notify::singletone->Piastr_Icon);

  // The poor ship is next between the hairs. Four of the five goods pictures and the artefact have
  // to be put out again, or she would seem to carry them.
  World::DestroyNow(Ref<Object>(rich.Owner()));
  Frames(1);
  EXPECT_EQ(Shown(Info().ArtefOutput), 0);
  EXPECT_EQ(Shown(Info().GoodsOutput), 1);
}

TEST_F(Spyglass, GoesDownOnALaterClickAndLeavesTheViewWhereItLooked) {
  Settings().cameraFollow = true;
  Raise("000000");
  // A click this soon after raising must leave the glass up. The same click 30 frames later takes
  // it down.
  Click({640, 400});
  ASSERT_TRUE(NewControlling::zoom);
  V_camera::CurCamera->Rot_Z = 70;
  // The camera is set to follow the ship, so this turn of 40 degrees would show in the view if
  // lowering the glass brought it back behind her.
  Mine().Owner().SetRotation(Quat::Yaw(Mine().Ship_RotationCurr360 + 40));
  Frames(30);
  Click({640, 400});
  Frames(2);
  EXPECT_FALSE(NewControlling::zoom);
  EXPECT_EQ(V_camera::CurCamera->Owner().Name(), V_camera::SeaCamera);
  EXPECT_NEAR(V_camera::CurCamera->Rot_Z, 70, 1);
}

TEST_F(Spyglass, StaysDownWhileItIsLockedOrTheCameraIsFree) {
  NewControlling::isDisabledSpyGlass = true;
  Helm().Zoom_Btn_Act();
  EXPECT_FALSE(NewControlling::zoom);
  // Unlocked again, so that the second refusal can only come from the free camera.
  NewControlling::isDisabledSpyGlass = false;
  V_camera::ToggleFreeCamera();
  Helm().Zoom_Btn_Act();
  EXPECT_FALSE(NewControlling::zoom);
}

}  // namespace

TEST_F(Spyglass, AndTheFreeCameraOutlastTheJournalButNotWhatElseIsToBeSeen) {
  for (const char* view : {"V_Camera_Zoom", "FreeCamera"}) {
    SCOPED_TRACE(view);
    bool isGlass = view == V_camera::SpyglassCamera;
    isGlass ? Helm().Zoom_Btn_Act() : V_camera::ToggleFreeCamera();
    NEW_UI_aditional::singletne->Call_Journal();
    // Closing the journal has to bring back the view it was opened from, and zoom has to agree
    // with it.
    Press(Keys::Escape);
    EXPECT_EQ(V_camera::CurCamera->Owner().Name(), view);
    EXPECT_EQ(NewControlling::zoom, isGlass);

    // Somebody on the quay has a story to tell.
    V_camera::ChangeCamera("CameraNPC");
    EXPECT_EQ(V_camera::CurCamera->Owner().Name(), "CameraNPC");
    // Another camera ends both modes. Otherwise the helm would believe the glass is still up while
    // the view is on the quay.
    EXPECT_FALSE(NewControlling::zoom || V_camera::FreeCameraMode);
    V_camera::ChangeCamera(V_camera::SeaCamera);
  }
}
