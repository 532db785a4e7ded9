/*
 * Checks which enemies the helm lists, which of them the camera is linked to, and when that link
 * passes on, is dropped or comes back. Ships are launched around the player's, LookOut() makes the
 * helm take notice of them, and then frames are counted, sixty to a second. Shown() and UnderEye()
 * read the three entries of the list. The opponent is a separate thing from the link and can
 * remain while the camera is free.
 */
#include "engine/interface/graphic.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_params.h"
#include "tests/control/helm_test.h"

namespace {

using Ships = std::vector<Ref<ShipState>>;

class Focus : public HelmTest {
 protected:
  // The long waits need ships that nobody shoots at meanwhile.
  Focus() { locks.isDisabledEnemyFiring = true; }

  // Counts along the world's Forward and not the bow of the player's ship. A negative distance
  // puts her on the opposite side.
  static Ref<ShipState> Launch(float ahead, int flag = 105) {
    Vec3 place = Mine().Owner().Position() + Forward * ahead;
    Ref<ShipState> ship = StateOf(
        B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::FindLast("Brig"),
                                         {.Flag = flag, .SpounX = place.x, .SpounY = place.z, .isAI = true}));
    ship->hasCaptain = false;
    return ship;
  }
  // Resetting the timers spares the wait for the next search, which then has three frames to show
  // its result.
  static void LookOut() {
    Frames(1);
    NewControlling::ResetTimers();
    Frames(3);
  }
  static Ships Shown() {
    Ships ships;
    for (int entry = 0; entry < 3; ++entry)
      if (Helm().CamAlign[entry]->IsActiveInHierarchy()) ships.push_back(StateOf(Helm().CamShipLink[entry]));
    return ships;
  }
  // Also checks at each call that only the linked entry bears the eye. Null means that no entry is
  // linked.
  static Ref<ShipState> UnderEye() {
    for (int entry = 0; entry < 3; ++entry)
      EXPECT_EQ(Helm().CamAlignEye[entry]->IsActive(), entry == NewControlling::LinkIt);
    return NewControlling::LinkIt < 0 ? nullptr : StateOf(Helm().CamShipLink[NewControlling::LinkIt]);
  }
};

TEST_F(Focus, BeginsWithTheNearestAndKeepsItsOrderWhenOthersJoin) {
  Launch(-4, 0);
  Ref<ShipState> far = Launch(15), near = Launch(9);
  LookOut();
  EXPECT_EQ(Shown(), (Ships{near, far}));
  EXPECT_EQ(UnderEye(), near);

  // The third is nearest of all and still goes to the end, as places are kept. The fourth finds no
  // room until one gives up.
  Ref<ShipState> third = Launch(5), fourth = Launch(-9);
  third->CaseIndex = 16;  // the greatest hull counts like any other
  LookOut();
  EXPECT_EQ(Shown(), (Ships{near, far, third}));
  far->ESC_SURREND = true;
  LookOut();
  EXPECT_EQ(Shown(), (Ships{near, third, fourth}));
  EXPECT_EQ(Helm().enemiesCount, 4);
}

TEST_F(Focus, TheEyeAndTheBarGoWithTheirShip) {
  Ref<ShipState> first = Launch(6), second = Launch(10), third = Launch(14);
  LookOut();
  Helm().LinkToIt(1);
  second->case_HP = second->Max_HP_case * 3 / 4;
  first->DEFEATED = true;
  Frames(1);
  // Entry 0 falls free and the second moves up from entry 1, so the link and the bar must both
  // move with her.
  EXPECT_EQ(Shown(), (Ships{second, third}));
  EXPECT_EQ(UnderEye(), second);
  EXPECT_EQ(Helm().CamAlignHP[0]->fill, 0.75f);
}

TEST_F(Focus, TheCameraStaysOnTheBeatenForAWhileAndGoesOnToTheNextUnlessThePlayerHasTakenIt) {
  Ref<ShipState> first = Launch(6), second = Launch(10), third = Launch(14);
  Launch(18);
  LookOut();
  first->DEFEATED = true;
  // The beaten one has left the list but stays in view for 90 frames, and has been left by 125.
  // Surrender, below, passes the view on at once.
  Frames(90);
  EXPECT_EQ(Helm().InView(), first);
  EXPECT_FALSE(UnderEye());
  Frames(35);
  EXPECT_EQ(UnderEye(), second);
  second->ESC_SURREND = true;
  Frames(1);
  EXPECT_EQ(UnderEye(), third);

  // Once the player has let go, the view ends with the beaten ship, although a fourth is still
  // afloat.
  Helm().LinkToIt(-1);
  third->DEFEATED = true;
  Frames(1);
  EXPECT_FALSE(Helm().InView());
}

TEST_F(Focus, WhoeverLooksAwayIsSoonBroughtBackToHerWhomHeFights) {
  Ref<ShipState> near = Launch(6);
  Launch(10);
  LookOut();
  Helm().LinkToIt(-1);
  // After 2.5 seconds the camera is still his, after 3.5 it is linked again.
  Frames(150);
  EXPECT_FALSE(UnderEye());
  EXPECT_EQ(StateOf(HelmState::Opponent), near);
  Frames(60);
  EXPECT_EQ(UnderEye(), near);
}

TEST_F(Focus, WhoeverTurnsToAnotherEnemyMeansHer) {
  Ref<ShipState> near = Launch(6), other = Launch(-8);
  LookOut();
  EXPECT_EQ(UnderEye(), near);
  Helm().LinkToIt(-1);
  for (int frame = 0; frame < 220; ++frame) {
    // He looks at her for 150 frames and then leaves the camera alone, so the link must come from
    // where he has looked.
    if (frame < 150) V_camera::LookAtTarget(other->Owner().Position());
    Frames(1);
  }
  EXPECT_EQ(UnderEye(), other);
  EXPECT_EQ(StateOf(HelmState::Opponent), other);
  other->Owner().SetPosition(Mine().Owner().Position() - Right * 30);
  Frames(60 * 9);
  EXPECT_EQ(UnderEye(), near) << "he had only looked, and she has left";
}

TEST_F(Focus, WhoeverRunsFromHerSeesHisWayUnlessHeLooksBackHimself) {
  Ref<ShipState> hunter = Launch(8);
  LookOut();
  EXPECT_EQ(UnderEye(), hunter);
  Mine().Ship_TargetSpeed = 1;
  // Sets her place anew in each frame, as both ships would drift apart otherwise. A negative
  // distance is astern.
  auto sailWithHer = [&](float ahead, int seconds, float aside = 0) {
    for (int frame = 0; frame < 60 * seconds; ++frame) {
      hunter->Owner().SetPosition(Mine().Owner().ToWorld({aside, 0, -ahead}));
      hunter->Owner().SetRotation(Mine().Owner().Rotation());
      Frames(1);
    }
  };
  Helm().LinkToIt(0);  // which is no look back yet
  sailWithHer(-8, 10);
  EXPECT_FALSE(UnderEye());
  EXPECT_EQ(StateOf(HelmState::Opponent), hunter);
  // Chosen while she is astern, the link counts as his own look back and outlasts the seven
  // seconds.
  Helm().LinkToIt(0);
  sailWithHer(-8, 7);
  EXPECT_EQ(UnderEye(), hunter);

  Helm().LinkToIt(-1);
  sailWithHer(-8, 7);
  EXPECT_FALSE(UnderEye());
  sailWithHer(8, 1);
  EXPECT_EQ(UnderEye(), hunter) << "she lies before his guns again";

  sailWithHer(-8, 10);
  EXPECT_FALSE(UnderEye());
  // 4.4 aside and 2.2 astern is about 27 degrees abaft the beam.
  sailWithHer(-2.2f, 1, 4.4f);
  EXPECT_EQ(UnderEye(), hunter) << "they bear on her abaft the beam, too";
}

TEST_F(Focus, WhoeverIsMetAsternIsSeenOnceHeHasTurnedToHer) {
  Mine().Ship_TargetSpeed = 1;
  auto toShip = [](const Vec3& place) { return Mine().Owner().ToWorld(place); };
  Ref<ShipState> enemy = Launch(12);
  enemy->Owner().SetPosition(toShip({0, 0, 12}));
  LookOut();
  EXPECT_EQ(UnderEye(), nullptr);
  enemy->Owner().SetPosition(toShip({12, 0, 0}));
  Frames(3);
  EXPECT_EQ(UnderEye(), enemy);
}

TEST_F(Focus, GoesWithTheFightAndComesWithTheNext) {
  Ref<ShipState> near = Launch(6);
  Launch(35);
  LookOut();
  near->DEFEATED = true;
  Frames(1);
  EXPECT_FALSE(UnderEye()) << "the other one is too far away";
  LookOut();
  EXPECT_EQ(Shown(), Ships{});
  Frames(180);

  SeaMonsters::Spawn("SYS_kraken", Mine().Owner().Position() + Right * 8);
  LookOut();
  LookOut();
  // LinkIt serves as an index below and must not be -1.
  ASSERT_TRUE(UnderEye());
  EXPECT_EQ(Helm().CamAlignIcon[NewControlling::LinkIt]->GetSprite(), Helm().AutoFocusIcons.monsterIcon);
}

}  // namespace
