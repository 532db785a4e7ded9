/*
 * Checks when the captain's pistol goes off, whom it hits, how it is loaded and chosen, and how
 * the view over his shoulder helps him. The fixture puts him on a plain with the first pistol in
 * hand and one foe before him. The tests then press and release the orders as a player would, let
 * frames pass and read the health of the units. A shot that hits takes 25 of 100, so 75 means one
 * hit and 100 none.
 */
#include <cmath>

#include "engine/app/screen.h"
#include "engine/input/input.h"
#include "engine/picture/camera.h"
#include "engine/picture/mesh_renderer.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/v_camera.h"
#include "game/core/v_core.h"
#include "game/onfoot/captain_choice.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/captains_pistol.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/hero_orders.h"
#include "game/onfoot/shoulder_view.h"
#include "game/onfoot/skeleton.h"
#include "game/ships/fitted_ship.h"
#include "game/ui/v_message.h"
#include "tests/ships/fleet_test.h"

namespace {

// The captain on a plain, with a foe who stands still before him.
class Pistol : public FleetTest {
 protected:
  void SetUp() override {
    FleetTest::SetUp();
    Explore::ExploreMode = true;
    FittedShip::__AbordReload = 0;
    captain = CaptainOnFoot::Come(Beside(5, 0), 0);
    // The view over the shoulder is made current before it is turned, and the foe is placed
    // straight in the direction it then looks.
    V_camera::ChangeCamera("CameraEXPLORE");
    ShoulderView::singleton->LookAlong(0);
    foe = Put(0.05f, 0.4f);
    pistol = captain->Get<CaptainsPistol>();
    pistol->SelectPistol(&pistol->PistolsData[0]);
    Seconds(4);  // he draws his sword
  }
  void TearDown() override {
    CaptainOnFoot::Leave();
    Explore::ExploreMode = false;
  }

  // Places are given from where the captain stands: x to the side, z ahead.
  static Ref<Skeleton> Put(float x, float z) {
    Ref<Skeleton> unit =
        World::Copy(*Assets::Load<Template>("People/crew-1"), Pose{Beside(5 + x, z), {}})->Get<Skeleton>();
    unit->HP = 100;
    // Switched off, he neither walks nor strikes, so only the captain's doings change the scene.
    // He is entered in the list of units by hand.
    unit->SetEnabled(false);
    Explore::AllEnemOrAllay.push_back(unit);
    return unit;
  }
  // Counts 60 frames to the second and drops the rest: 0.05 seconds are 3 frames.
  static void Seconds(float seconds) { Frames(static_cast<int>(seconds * 60)); }
  static void HoldTrigger(float seconds) {
    HeroOrders::UIBTN_SignalShoot = true;
    Seconds(seconds);
    HeroOrders::UIBTN_SignalShoot = false;
  }

  Ref<CaptainOnFoot> captain;
  Ref<CaptainsPistol> pistol;
  Ref<Skeleton> foe;
};

}  // namespace

TEST_F(Pistol, AShortTapTakesAimAndHits) {
  // After 3 frames the trigger is already free, yet he goes on aiming and the shot follows within
  // the next half second.
  HoldTrigger(0.05f);
  EXPECT_TRUE(captain->AIM);
  EXPECT_EQ(foe->HP, 100);
  Seconds(0.5f);
  EXPECT_FALSE(captain->AIM);
  EXPECT_EQ(foe->HP, 75);
}

TEST_F(Pistol, IsFiredByABlowWhileHeGoesOnAiming) {
  HeroOrders::UIBTN_SignalShoot = true;
  Seconds(1);
  EXPECT_EQ(foe->HP, 100);
  HeroOrders::UIBTN_SignalAttakc = HeroOrders::holdsStrike = true;
  Frames(2);
  HeroOrders::UIBTN_SignalAttakc = HeroOrders::holdsStrike = false;
  Seconds(0.2f);
  EXPECT_EQ(foe->HP, 75);
  // The blow was spent on the shot and did not also start a stroke of the sword.
  EXPECT_EQ(captain->Attack, 0);
  HeroOrders::UIBTN_SignalShoot = false;
}

TEST_F(Pistol, IsNotFiredByWhoeverLetsGoWhileHeReads) {
  HeroOrders::UIBTN_SignalShoot = true;
  Seconds(1);
  EXPECT_TRUE(captain->AIM);
  V_Message::ShowMessage("ok", "ok");
  Seconds(0.2f);
  // The trigger is let go while the message is open, so the release must not count as a shot once
  // it closes. Reload still at 1 shows that the pistol is loaded.
  HeroOrders::UIBTN_SignalShoot = false;
  V_Message::singletone->Close();
  Seconds(1);
  EXPECT_EQ(pistol->Reload, 1);
}

// He would hit the wall.
TEST_F(Pistol, IsNotAimedAtWhomNobodySees) {
  Ref<Object> wall = Object::Create("Wall");
  // The straight line to the foe passes x = 5.025 at this depth, and the wall covers 5.02 to 5.06.
  // The line to the other one passes at about 5.07, just beside it.
  wall->SetPosition(Beside(5.04f, 0.2f));
  wall->Add<BoxCollider>()->SetSize({0.04f, 0.2f, 0.02f});
  Ref<Skeleton> other = Put(0.12f, 0.35f);
  HoldTrigger(0.5f);
  Seconds(0.2f);
  EXPECT_EQ(foe->HP, 100);
  EXPECT_EQ(other->HP, 75);
}

TEST_F(Pistol, IsAimedAtTheOneBeforeHimRatherThanAtWhoeverStandsFarBehind) {
  // He stands about 16 degrees off the line of view and the foe only 7, so distance has to
  // outweigh direction.
  Ref<Skeleton> near = Put(0.035f, 0.12f);
  HoldTrigger(0.5f);
  Seconds(0.2f);
  EXPECT_EQ(near->HP, 75);
  EXPECT_EQ(foe->HP, 100);
}

TEST_F(Pistol, IsAimedAtABarrelBeforeHimUnlessAFoeIsNearer) {
  // The barrel stands at 0.4. A foe at 0.7 leaves it the nearest target, while one at 0.15 comes
  // before it.
  const struct {
    float x, z;
    bool isBlownUp;
  } cases[] = {{0.08f, 0.7f, true}, {0.035f, 0.15f, false}};
  for (const auto& [x, z, isBlownUp] : cases) {
    foe->Owner().SetPosition(Beside(5 + x, z));
    Ref<Object> barrel =
        World::Copy(*Assets::Load<Template>("Ashore/powder-barrel"), Pose{Beside(5.05f, 0.4f), {}});
    // Loaded by hand, since the case before may have spent the shot.
    pistol->Reload = 1;
    pistol->NeedReload = false;
    HoldTrigger(0.5f);
    Seconds(0.7f);
    EXPECT_EQ(!barrel, isBlownUp) << z;
    World::DestroyNow(barrel);
  }
}

TEST_F(Pistol, IsAimedAtWhomAFingerHasChosen) {
  Ref<Skeleton> other = Put(0.15f, 0.35f);
  Vec3 seen = Camera::Main()->WorldToScreen(other->Owner().Position() + Up * 0.03f);
  // Each phase gets a frame of its own, so the two together are read as a tap and not as a touch
  // that never was.
  for (Touch::Phase phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
    InputFeed::Finger(1, phase, {seen.x, seen.y});
    Frames(1);
  }
  Seconds(1);
  HoldTrigger(0.5f);
  Seconds(0.2f);
  EXPECT_EQ(other->HP, 75);
}

TEST_F(Pistol, HasToBeLoadedWhenAllShotsAreGone) {
  for (const PistolData& kind : pistol->PistolsData) {
    pistol->SelectPistol(&kind);
    for (int shot = 1; shot <= kind.shoots; ++shot) {
      EXPECT_TRUE(pistol->IsReady()) << kind.id << shot;
      HoldTrigger(0.5f);
      Seconds(0.6f);
    }
    EXPECT_TRUE(pistol->NeedReload) << kind.id;
    // 0.6 seconds have passed since the last release. With a reload of 5 the looks come at 4.6 and
    // 5.6 seconds, one on either side of the time it takes.
    Seconds(static_cast<float>(kind.reload) - 1);
    EXPECT_TRUE(pistol->NeedReload) << kind.id;
    Seconds(1);
    EXPECT_TRUE(pistol->IsReady()) << kind.id;
  }
}

TEST_F(Pistol, DoesNotGoOffWhenHeIsHit) {
  HeroOrders::UIBTN_SignalShoot = true;
  Seconds(0.5f);
  // The hit comes while he aims, so the release that follows must find no aim to fire from, and
  // the shot is kept.
  Hero::Hit.Raise(10, false, true);
  HeroOrders::UIBTN_SignalShoot = false;
  Seconds(1);
  EXPECT_EQ(foe->HP, 100);
  EXPECT_TRUE(pistol->IsReady());
}

// Nobody has to turn the view in order to see who strikes him.
TEST_F(Pistol, TheViewTurnsToAFoeBehindHim) {
  Ref<Skeleton> other = Put(0.02f, -0.08f);
  // Set by hand, for a unit that is switched off looks for no target itself.
  other->NearestTargArg = captain->Owner();
  Seconds(2);
  EXPECT_TRUE(Camera::Main()->HasInView(other->Owner().Position() + Up * 0.03f, 0));
  EXPECT_EQ(other->Owner().GetBelow<MeshRenderer>()->opacity, 1) << "nor is he in the way";
}

// Before he aims, for his pistol is not loaded yet, and while he does.
TEST_F(Pistol, TheViewLeavesNoBarrelForAFoeWhomHeSees) {
  // The foe is to his left and near, the barrel to his right and farther off, so a view that
  // turned to the foe would leave the barrel.
  foe->Owner().SetPosition(Beside(4.93f, 0.12f));
  foe->NearestTargArg = captain->Owner();
  const Ref<Object> barrel =
      World::Copy(*Assets::Load<Template>("Ashore/powder-barrel"), Pose{Beside(5.05f, 0.4f), {}});
  pistol->NeedReload = true;
  pistol->Reload = 0;
  ShoulderView::singleton->Get<V_camera>()->Rot_Z += 1;  // by hand
  // How far the barrel is from the middle of the screen, as a share of its width: 0 is the middle
  // and 0.5 the edge. The limit of 0.08 is 80 points on a screen 1000 wide.
  auto offBarrel = [&] {
    const Vec3 seen = Camera::Main()->WorldToScreen(barrel->Position());
    return std::abs(seen.x / static_cast<float>(Screen::Size().x) - 0.5f);
  };
  Seconds(4);
  EXPECT_LT(offBarrel(), 0.08f);
  HeroOrders::UIBTN_SignalShoot = true;
  Seconds(3);
  EXPECT_LT(offBarrel(), 0.08f);
  HeroOrders::UIBTN_SignalShoot = false;
  World::DestroyNow(barrel);
}

TEST_F(Pistol, WhoeverComesIntoSightIsThereInTheSameFrame) {
  ShoulderView& view = *ShoulderView::singleton;
  const MeshRenderer& body = *foe->Owner().GetBelow<MeshRenderer>();
  float yaw = view.Yaw();
  view.LookAlong(yaw + 180);
  // Long enough for the foe to be dropped from sight before the view swings back. The single frame
  // after that leaves no time to fade in.
  Frames(30);
  view.LookAlong(yaw);
  Frames(1);
  EXPECT_EQ(body.opacity, 1);
}

// Time stands still for as long as he is asked, whatever else closes meanwhile.
TEST_F(Pistol, IsChosenOnceAmongThoseInTheHold) {
  CaptainChoice::Ask();
  EXPECT_FALSE(CaptainChoice::singleton->IsOpened());
  // SetUp had selected the first pistol, so null shows that asking with none in the hold takes it
  // away.
  EXPECT_EQ(pistol->Selected(), nullptr);

  auto buy = [&](const char* id) {
    Profile().AddTovarUNIVERSAL(TowarListLoad::singletone->GetTypeByID(id), 1, 0, true, false);
    CaptainChoice::Ask();
  };
  auto stackOf = [](const char* id) {
    return Profile().FindStack(TowarListLoad::singletone->GetTypeByID(id), SaveDataProfile::Hold);
  };
  buy("Guns01");
  EXPECT_FALSE(CaptainChoice::singleton->IsOpened()) << "there is nothing to choose";
  EXPECT_EQ(pistol->Selected(), &pistol->PistolsData[0]);
  // With a second pistol there is a choice, and time stops until SelectPistol is called.
  buy("Guns03");
  EXPECT_TRUE(V_Core::Pause);
  CaptainChoice::singleton->SelectPistol(&pistol->PistolsData[2]);
  EXPECT_FALSE(V_Core::Pause);
  // It is his until he fits another one.
  buy("Guns02");
  EXPECT_FALSE(CaptainChoice::singleton->IsOpened());
  EXPECT_EQ(pistol->Selected(), &pistol->PistolsData[2]);
  // The slot is found by what is fitted in it. Putting another stack there counts as a new choice,
  // which Ask takes over without a question.
  int fitted = Profile().allSlotsEqIndx.IndexOf(stackOf("Guns01"));
  for (const char* id : {"Guns02", "Guns01"}) {
    Profile().allSlotsEqIndx[fitted] = stackOf(id);
    CaptainChoice::Ask();
    EXPECT_EQ(pistol->Selected()->id, id);
  }
}
