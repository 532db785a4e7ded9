/*
 * Checks the band of marks that shows in which direction ships, winds, loot and events lie. The
 * tests launch ships or drop things round the player, turn the camera and read the x of a mark's
 * anchored position. A degree is 1.7 units on the band, with 0 straight ahead. Marks settle over
 * some frames, so a test has to let time pass between a turn and a look.
 */
#include "game/ui/hud/compass.h"

#include "engine/interface/graphic.h"
#include "engine/picture/sprite_renderer.h"
#include "game/core/locks.h"
#include "game/core/v_math.h"
#include "game/ships/pick_up.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_state.h"
#include "game/world/new_global_map.h"
#include "tests/control/helm_test.h"

namespace {

class Bearings : public HelmTest {
 protected:
  Bearings() {
    locks.isDisabledEnemyFiring = true;
    Frames(3);
  }

  static Compass& Band() { return *Compass::Instance; }
  static float Place(const UiRect& mark) { return mark.AnchoredPosition().x; }
  // Place is on the water, so its z goes into SpounY.
  static Ref<ShipState> Launch(const Vec3& place, int flag) {
    Ref<ShipState> ship = StateOf(
        B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::FindLast("Brig"),
                                         {.Flag = flag, .SpounX = place.x, .SpounY = place.z, .isAI = true}));
    ship->hasCaptain = false;
    return ship;
  }
  static void LookTo(float yaw) {
    V_camera::CurCamera->Rot_Z = yaw;
    // Long enough for the marks to come to rest after a large turn.
    Frames(150);
  }
  static int CountShown(const List<Ref<UiRect>>& marks) {
    return static_cast<int>(
        std::ranges::count_if(marks, [](const auto& mark) { return mark->Owner().IsActive(); }));
  }
};

}  // namespace

TEST_F(Bearings, AnEnemyStandsWhereThePictureShowsHim) {
  Ref<ShipState> foe = Launch({9, 0, 4}, 105);
  for (float yaw : {66.0f, 40.0f, 90.0f, 350.0f, 250.0f}) {
    LookTo(yaw);
    Vec3 seen = V_math::WorldToScreenPos(foe->Owner().Position());
    float shown = Place(*Band().Enemy[0]);
    // Behind the camera the place on the screen says nothing, so the mark need only be more than
    // 90 degrees, or 153 units, away. Before it, half the screen is 29.3 degrees wide: a seen.x of
    // 0.25 gives an angle of about 15.7 degrees and a mark near 27.
    if (seen.z < 0)
      EXPECT_GT(std::fabs(shown), 90 * 1.7f) << yaw;
    else
      EXPECT_NEAR(shown, std::atan(seen.x * 2 * std::tan(29.3f * DegToRad)) * RadToDeg * 1.7f, 5) << yaw;
  }
}

TEST_F(Bearings, AMarkBehindHimKeepsItsSideWhileHeHardlyTurns) {
  Launch({9, 0, 4}, 0);
  // The ship bears about 66 degrees. At 254 she is some 172 to the right, near 292 on the band. At
  // 238 the shorter way is 172 to the left, but the mark stays on the right. At 200 she is 134 to
  // the left, and it has to change over.
  LookTo(254);
  EXPECT_GT(Place(*Band().Allay[0]), 280);
  LookTo(238);
  EXPECT_GT(Place(*Band().Allay[0]), 280);
  LookTo(200);
  EXPECT_LT(Place(*Band().Allay[0]), -150);
}

TEST_F(Bearings, TheWindsTurnAgainstThePlayer) {
  LookTo(90);
  EXPECT_NEAR(Place(*Band().E), 0, 1);
  EXPECT_NEAR(Place(*Band().N), -153, 1);
  EXPECT_NEAR(Place(*Band().S), 153, 1);
  // West is 180 degrees off, 306 units to either side, so only its size is checked.
  EXPECT_NEAR(std::fabs(Place(*Band().W)), 306, 1);
}

TEST_F(Bearings, ShowsEachShipThatStillSailsByItsSide) {
  Ref<ShipState> foe = Launch({9, 0, 4}, 105), friendly = Launch({-9, 0, 4}, 0);
  // With the foe these are twelve enemies for ten marks.
  for (int i = 0; i < 11; ++i) Launch({static_cast<float>(i) - 5, 0, 14}, 105);
  friendly->FracIndex = Mine().FracIndex + 50;
  Frames(2);
  EXPECT_EQ(CountShown(Band().Enemy), 10) << "the others find no room";
  EXPECT_EQ(CountShown(Band().Allay), 1);

  // Must come before the friend changes sides below, or he would be struck out with the others.
  // The list can hold empty entries, hence the first test.
  for (const Ref<ShipState>& ship : AllShips())
    if (ship && ship != foe && ship->IsEnemy()) ship->DEFEATED = true;
  // At 50 above his own he was a friend; one more makes him an enemy. He and the foe are the two
  // that remain.
  friendly->FracIndex = Mine().FracIndex + 51;
  Frames(1);
  EXPECT_EQ(CountShown(Band().Enemy), 2);
  EXPECT_EQ(CountShown(Band().Allay), 0);
}

TEST_F(Bearings, AMarkLeavesRoomForThatOfANearerShip) {
  // Exactly twice as far as the next one and in the same direction, so both marks want the same
  // place. The farther one has to move and shrink, though it was launched first.
  Launch({-18, 0, 8}, 105);
  Launch({-9, 0, 4}, 105);
  Launch({9, 0, 14}, 0);
  Frames(2);
  const UiRect &far = *Band().Enemy[0], &near = *Band().Enemy[1], &aside = *Band().Allay[0];
  EXPECT_NEAR(Place(far), Place(near), 15);
  EXPECT_LT(far.AnchoredPosition().y, near.AnchoredPosition().y);
  EXPECT_LT(far.Owner().LocalScale().x, 0.5f);
  EXPECT_EQ(aside.AnchoredPosition().y, near.AnchoredPosition().y);
}

TEST_F(Bearings, LeadsToTheNearestLootOnceNobodyIsFought) {
  auto drop = [](float x, bool isHidden) {
    B_Core::MySelf->Put_PickUp({x, 0, 0}, -1, 20, isHidden, {});
    return PickUp::lst_go.back();
  };
  auto isShown = [] {
    Frames(40);
    return Band().Loot->Owner().IsActive();
  };
  // Hidden loot is nearer than all that follows and still must not be shown.
  drop(5, true);
  EXPECT_FALSE(isShown());
  drop(-25, false);
  drop(12, false);
  // Looking along positive x, where the loot at 12 lies. The other, at -25, would put the mark far
  // from 0.
  LookTo(90);
  EXPECT_TRUE(isShown());
  EXPECT_NEAR(Place(*Band().Loot), 0, 10);
  Launch({9, 0, 4}, 105);
  EXPECT_FALSE(isShown());
}

TEST_F(Bearings, LeadsToTheNearestEventsOfTheMap) {
  scripts = {{.ID = "Quest", .SCR = List<CMD>(7)}, {.ID = "Resting", .SCR = List<CMD>(1)}};
  Restart();
  Frames(5);
  Vec3 here = NewGlobalMap::singletone->ShipPoint->Position();
  NewGlobalMap::OFFSET = here * NewGlobalMap::SCALE_COORD;
  auto mark = [&](CMD& step, const Vec3& aside) {
    step.visualComponent = Object::Create("Mark");
    step.visualComponent->SetPosition(here + aside);
    step.visualComponent->Add<SpriteRenderer>()->sprite = Assets::Load<Sprite>("icons/quest");
  };
  for (int i = 0; i < 6; ++i) {
    const float number = static_cast<float>(i);
    // Later steps lie nearer: step 0 at 0.06 and step 5 at 0.01. The turn of 40 degrees for each
    // is 0 at step 1, which therefore lies straight to the right. Step 6 gets no mark at all.
    mark(Script("Quest").SCR[i], Quat::AxisAngle(Up, 40 * (number - 1)) * Right * (0.06f - number * 0.01f));
  }
  // Right where the ship is, so it would be the first of all if its event were enabled.
  mark(Script("Resting").SCR[0], {});
  Script("Quest").ENABLE = 1;
  Script("Resting").ENABLE = 0;
  // The nearest is switched off. Steps 4, 3, 2 and 1 fill the four places in this order, and step
  // 0 is left over as the farthest.
  Script("Quest").SCR[5].visualComponent->SetActive(false);
  Band().CheckNearestPoints();
  LookTo(90);

  ASSERT_EQ(Band().NearestmapPoints.Count(), 4);
  EXPECT_EQ(Band().NearestmapPoints[0].point, Script("Quest").SCR[4].visualComponent);
  EXPECT_EQ(Band().NearestmapPoints[3].point, Script("Quest").SCR[1].visualComponent);
  EXPECT_EQ(Band().TownsPoints[3]->Get<Image>()->GetSprite(), Assets::Load<Sprite>("icons/quest"));
  EXPECT_NEAR(Place(*Band().TownsPoints[3]), 0, 30);

  // The point vanishes while the band still lists it. The next frame must cope with that and hide
  // its mark.
  World::DestroyNow(Band().NearestmapPoints[3].point);
  Frames(1);
  EXPECT_EQ(CountShown(Band().TownsPoints), 3);
}
