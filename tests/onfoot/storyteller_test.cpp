/*
 * Brings the captain on foot beside an object that carries a Storyteller and checks when its words
 * are heard and how the view shows the two together. The fixture places them out of earshot of
 * each other; a test then moves one of them and lets frames run, since a change of place or of the
 * captain's flags is noticed only as frames pass. What is heard is told by a static flag, so it
 * speaks for whichever storyteller is heard and not for one in particular.
 */
#include "game/onfoot/islands/storyteller.h"

#include <cmath>

#include "engine/picture/camera.h"
#include "engine/scene/template.h"
#include "game/control/v_camera.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/shoulder_view.h"
#include "tests/ships/fleet_test.h"

namespace {

class Storytellers : public FleetTest {
 protected:
  void SetUp() override {
    FleetTest::SetUp();
    Explore::ExploreMode = true;
    captain = CaptainOnFoot::Come({0, 0, 2}, 0);
    Frames(1);
    Ref<Object> board = Object::Create("Board");
    // Half a unit is too far to hear him, so a test starts in silence and must bring the captain
    // nearer itself.
    board->SetPosition(captain->Owner().Position() + Vec3{0.5f, 0, 0});
    storyteller = board->Add<Storyteller>();
    storyteller->words = {"first", "second"};
    Frames(2);
  }
  void TearDown() override {
    CaptainOnFoot::Leave();
    Explore::ExploreMode = false;
  }
  void Stand(float away) {
    captain->Owner().SetPosition(storyteller->Owner().Position() - Vec3{away, 0, 0});
    Frames(2);
  }

  Ref<CaptainOnFoot> captain;
  Ref<Storyteller> storyteller;
};

}  // namespace

TEST_F(Storytellers, AreHeardToTheEndOfWhatTheyHaveBegun) {
  EXPECT_FALSE(Storyteller::heard);
  Stand(0.1f);
  ASSERT_TRUE(Storyteller::heard);
  EXPECT_EQ(storyteller->Words(), "first");
  // This is farther than the 0.5 at which nothing was heard to begin with, so only a text already
  // begun can explain that he is still heard.
  Stand(0.7f);
  EXPECT_TRUE(Storyteller::heard) << "he has run on";
  Frames(5 * 60);
  EXPECT_FALSE(Storyteller::heard) << "and is not called back";
  Stand(0.1f);
  Frames(4 * 60);
  EXPECT_EQ(storyteller->Words(), "second");
}

TEST_F(Storytellers, AreSilentBeforeADrawnSwordUnlessTheyAreBoards) {
  captain->SetEnabled(false);  // or he sheathes it
  captain->Weapon = true;
  // She stands about seven units from the board, so the captain is never near both storytellers at
  // once.
  Ref<Object> woman = World::Copy(*Assets::Load<Template>("Ashore/fighters/moll"), Pose{{0, 0, 9}, {}});
  woman->Add<Storyteller>()->words = {"hers"};
  Frames(1);
  // He stands exactly where she does, so distance cannot be the reason for her silence.
  captain->Owner().SetPosition(woman->Position());
  Frames(2);
  EXPECT_FALSE(Storyteller::heard);
  Stand(0.1f);
  EXPECT_TRUE(Storyteller::heard);
}

TEST_F(Storytellers, WaitWhileTheCaptainFightsOrOpensAChest) {
  captain->SetEnabled(false);  // or he looks around
  // Pointers to members let one course of checks serve both flags. The flag is cleared first, so
  // the words are heard before it interrupts them.
  for (bool CaptainOnFoot::*trouble : {&CaptainOnFoot::EnemyNear, &CaptainOnFoot::LockForChest}) {
    (*captain).*trouble = false;
    Stand(0.1f);
    ASSERT_TRUE(Storyteller::heard);
    (*captain).*trouble = true;
    Frames(2);
    EXPECT_FALSE(Storyteller::heard);
    (*captain).*trouble = false;
    Frames(2);
    EXPECT_TRUE(Storyteller::heard) << "he reads it afterwards, from its beginning";
    EXPECT_EQ(storyteller->Words(), "first");
  }
}

TEST_F(Storytellers, AreSeenBesideTheCaptainWithoutTurningHim) {
  V_camera::ChangeCamera("CameraEXPLORE");
  ShoulderView::singleton->LookAlong(90);
  const Camera& eye = *ShoulderView::singleton->Get<V_camera>()->CameraComponent;
  // Dividing by depth gives the place across the picture: 0.13 is the tangent of about 7 degrees
  // from the middle.
  auto across = [&](const Object& who) {
    const Vec3 seen = eye.Owner().Rotation().Inverse() * (who.Position() - eye.Owner().Position());
    return seen.x / seen.z;
  };
  const Vec3 place = storyteller->Owner().Position();
  // He looks along x, and the board is shifted along z, to his left or right. At 0 it is straight
  // before him, where his back would cover it.
  for (float aside : {-0.03f, -0.01f, 0.0f, 0.03f}) {
    storyteller->Owner().SetPosition(place + Vec3{0, 0, aside});
    captain->Owner().SetPosition(place - Vec3{0.18f, 0, 0});
    Frames(60);
    ASSERT_TRUE(Storyteller::heard);
    EXPECT_GT(std::abs(across(storyteller->Owner()) - across(captain->Owner())), 0.13f) << aside;
    // The yaw may not leave 90 by more than a degree, so the gap cannot be won by turning the
    // view.
    EXPECT_NEAR(SignedDegrees(ShoulderView::singleton->Yaw() - 90), 0, 1) << aside;
  }
}
