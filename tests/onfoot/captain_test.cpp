/*
 * Plays the captain on foot through simulated keys, mouse, fingers and pad, lets frames pass, and
 * judges him by where he stands, what he does and who has lost health. A test puts foes near him
 * with PutFoe, has Draw bring out his sword where he is to fight, then gives input and looks at
 * the outcome after a fixed number of frames. Input stays down until it is let go, so the order of
 * presses and frames is part of what is tested. Hero, Explore and locks are shared state, which is
 * why several tests set or restore a switch around a step.
 */
#include <utility>

#include "engine/assets/asset.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/interface.h"
#include "engine/physics/collider.h"
#include "engine/scene/template.h"
#include "game/core/locks.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/hero_orders.h"
#include "game/onfoot/skeleton.h"
#include "game/onfoot/underfoot.h"
#include "tests/control/helm_test.h"

namespace {

// He stands on nothing, which holds him well enough.
class CaptainTest : public HelmTest {
 protected:
  CaptainTest() {
    Explore::ExploreMode = true;
    captain = &CaptainOnFoot::Come({40, 1, 40}, 0);
    Frames(2);
  }
  ~CaptainTest() override { CaptainOnFoot::Leave(); }

  // A foe who only stands there, so far ahead and to the right.
  Skeleton& PutFoe(float ahead, float aside = 0) {
    // Ahead runs along z and aside along x, whichever way he faces, so the words hold while he
    // looks along yaw 0. With him at {40, 1, 40}, PutFoe(0.4f) gives {40, 1, 40.4}, turned by 180
    // degrees to face him.
    Pose place{captain->Owner().Position() + Vec3{aside, 0, ahead}, Quat::Yaw(180)};
    Skeleton& foe = *World::Copy(*Assets::Load<Template>("People/crew-1"), place)->Get<Skeleton>();
    foe.DontMove = true;
    foe.CanUseBlock = false;
    foe.Shoot = 0;
    // Tests measure harm against this 1000, so it has to change together with them.
    foe.HP = 1000;
    Explore::AllEnemOrAllay.push_back(foe);
    // This is the component and not the list's entry, so a test may hold several foes while the
    // list grows.
    return foe;
  }
  void Draw() {
    // Drawing takes time, hence the frames. A failed ASSERT returns from Draw, while the test that
    // called it goes on.
    captain->EnemyNear = true;
    Frames(90);
    ASSERT_TRUE(captain->Weapon && captain->AreHandsFree());
  }
  float WayIn(int frames) {
    // Time passes in here, and the result is the straight line from start to end, so a detour
    // counts for less than he ran.
    Vec3 from = captain->Owner().Position();
    Frames(frames);
    return (captain->Owner().Position() - from).Length();
  }

  // Points to whoever Come returned last; a test that calls Come again must store the new address.
  CaptainOnFoot* captain;
};

// One way to play him. True presses and false lets go, and plain function pointers mean that the
// lambdas can't capture anything.
struct Hands {
  const char* name;
  void (*walk)(bool down);
  void (*strike)(bool down);
  void (*block)(bool down);
};

Vec2 PlaceOf(const char* control) {
  TapPlace place = Interface::FindTap(*World::Find(control));
  // A failure names what covers the control, and the pixel is returned all the same, so the test
  // goes on with it.
  EXPECT_TRUE(place) << place.obstacle;
  return place.pixel;
}

void Thumb(int finger, Vec2 place, bool down) {
  InputFeed::Finger(finger, down ? Touch::Phase::Began : Touch::Phase::Ended, place);
}

}  // namespace

TEST_F(CaptainTest, AStickThatIsPushedHalfWayLetsHimWalk) {
  float way = 0;
  for (float push : {-0.45f, -1.0f}) {
    InputFeed::PadAxis(Pad::LeftY, push);
    Frames(4);
    // WayIn runs first, then exchange stores its result and hands back the one before. The first,
    // lighter push thus has to beat 0.002 alone, and the full push has to beat one and a half
    // times the way of the lighter one.
    const float before = std::exchange(way, WayIn(6));
    EXPECT_GT(way, 1.5f * before + 0.002f) << push;
  }
}

TEST_F(CaptainTest, NobodyLetsGoOfWhatMovesHimInOrderToStrikeOrBlock) {
  const Hands hands[] = {
      {"keys", [](bool down) { InputFeed::Key('w', down); }, [](bool down) { InputFeed::Key('e', down); },
       [](bool down) { InputFeed::Key(Keys::LeftControl, down); }},
      {"mouse", [](bool down) { InputFeed::Key('w', down); },
       [](bool down) { InputFeed::MouseButton(0, down); },
       [](bool down) { InputFeed::MouseButton(1, down); }},
      {"fingers",
       [](bool down) {
         // Touching down is not enough: the slide of 130 pixels makes him walk. Finger 0 then
         // stays down while finger 1 strikes or blocks.
         Thumb(0, {200, 200}, down);
         if (down) InputFeed::Finger(0, Touch::Phase::Moved, {200, 330});
       },
       [](bool down) { Thumb(1, PlaceOf("UI_hit"), down); },
       [](bool down) { Thumb(1, PlaceOf("UI_block"), down); }},
      // Last, because at sea the same button opens the chart.
      {"pad", [](bool down) { InputFeed::PadAxis(Pad::LeftY, down ? -1.0f : 0.0f); },
       [](bool down) { InputFeed::PadButton(Pad::RightTrigger, down); },
       [](bool down) { InputFeed::PadButton(Pad::RightShoulder, down); }},
  };
  PutFoe(0.4f);
  Draw();
  for (const Hands& with : hands) {
    SCOPED_TRACE(with.name);
    // The name is compared as a std::string, since two char pointers would be compared by address.
    Input::SetCursorLock(with.name == std::string("mouse") ? CursorLock::Locked : CursorLock::Free);
    with.walk(true);
    Frames(4);
    EXPECT_GT(WayIn(6), 0.015f);
    // Walking is still held here and until the end of the pass, so each way measured below shows
    // whether the other hand has interrupted it.
    with.strike(true);
    Frames(6);
    with.strike(false);
    EXPECT_GT(captain->Attack, 0);
    Frames(60);
    EXPECT_EQ(captain->Attack, 0);
    EXPECT_GT(WayIn(6), 0.015f);
    constexpr int blow = 36;  // frames
    int blows = 0;
    with.strike(true);
    // Counts the frames in which Attack rises from zero, not those in which he is striking. In 4 *
    // 36 = 144 frames there is room for four blows, and three are enough.
    for (int frame = 0; frame < 4 * blow; ++frame) {
      bool wasStriking = captain->Attack > 0;
      Frames(1);
      blows += !wasStriking && captain->Attack > 0;
    }
    with.strike(false);
    EXPECT_GE(blows, 3) << "he strikes for as long as it is held";
    // The last blow must be over before the block is tried.
    Frames(2 * blow);
    with.block(true);
    Frames(4);
    EXPECT_TRUE(captain->Block);
    // Blocking holds him in place although walking is still pressed, and letting go of the block
    // must set him off again without a new press.
    EXPECT_LT(WayIn(6), 0.002f);
    with.block(false);
    Frames(4);
    EXPECT_GT(WayIn(6), 0.015f);
    with.walk(false);
    Frames(4);
    EXPECT_LT(WayIn(6), 0.002f);
    // The next hands start from the same place, at the same distance from the foe.
    captain->Owner().SetPosition({40, 1, 40});
  }
}

TEST_F(CaptainTest, ABlowTurnsToWhoeverIsInReachAndHitsHimOnce) {
  Skeleton &beside = PutFoe(0, 0.06f), &away = PutFoe(-0.3f);
  Draw();
  for (int blow = 1; blow <= 5; ++blow) {
    // Both are put back before each blow, as a blow may move them, and the foe must again be 0.06
    // to his right.
    captain->Owner().SetPosition({40, 1, 40});
    beside.Owner().SetPosition({40.06f, 1, 40});
    float before = beside.HP;
    Press('e');
    Frames(60);
    EXPECT_LT(beside.HP, before) << blow;
    // A loss of 35 or more would mean that one blow had hit more than once.
    EXPECT_GT(beside.HP, before - 35) << blow;
  }
  // The foe lies along x, which is yaw 90. SignedDegrees keeps the difference small across the
  // full turn, so 359 would count as -1.
  EXPECT_NEAR(SignedDegrees(captain->SmoothRot - 90), 0, 10);
  EXPECT_EQ(captain->Rot, 0) << "his view stays calm";
  EXPECT_EQ(away.HP, 1000);

  beside.Owner().SetPosition({39, 1, 40});
  // The blows have left him facing along x, so this foe is before him, but at 0.14 and not 0.06.
  // The other one is moved a whole unit off, or he would be the nearer.
  away.Owner().SetPosition(captain->Owner().Position() + Vec3{0.14f, 0, 0.03f});
  Press('e');
  Frames(60);
  EXPECT_LT(away.HP, 1000) << "he steps up to whoever is before him";
}

// On level ground, on the steps between two terraces, and with a wall between them.
TEST_F(CaptainTest, WhoeverCanStrikeHimCanBeStruckFromThere) {
  constexpr float steps = 1.25f, level = 40;
  PutFoe(0.4f);
  Draw();
  int strikes = 0;
  for (float z : {level, steps})
    for (float away : {0.035f, 0.05f, 0.065f, 0.075f, 0.1f})
      for (float yaw : {0.0f, 75.0f, 180.0f})
        for (bool hasWall : {false, true}) {
          Vec3 here = Underfoot::On({40, 0, z}), way = Quat::Yaw(yaw) * Forward;
          SCOPED_TRACE(testing::Message() << away << " away, at " << yaw << (hasWall ? " behind a wall" : "")
                                          << (z == steps ? " on steps" : ""));
          captain->Owner().SetPosition(here);
          // Splits the way into the z and x that PutFoe expects, so the foe lands at here + way *
          // away. At 0.1 away and yaw 75 that is about 0.026 ahead and 0.097 aside.
          Skeleton& foe = PutFoe(way.z * away, way.x * away);
          foe.Owner().SetRotation(Quat::Yaw(yaw + 180));
          Ref<Object> wall = Object::Create("Wall");
          // The wall stands halfway and, turned by the same yaw, lies across the line between
          // them. Without a collider the object stops nobody.
          wall->SetPosition(here + way * (away / 2));
          wall->SetRotation(Quat::Yaw(yaw));
          if (hasWall) wall->Add<BoxCollider>()->SetSize({0.2f, 4, 0.006f});
          Frames(2);

          Hero::health = Hero::Hale;
          foe.NearestTargArg = captain->Owner();
          // Starts the foe's blow by hand, so the test needn't wait until he chooses to strike.
          foe.Attack = 1;
          Frames(40);
          bool isStruck = Hero::health < Hero::Hale;
          // The foe is switched off before the captain's turn, so that no second blow of his
          // disturbs it. Both then go back to their places, in case the first exchange has moved
          // them.
          foe.SetEnabled(false);
          Frames(90);
          captain->Owner().SetPosition(here);
          foe.Owner().SetPosition(Underfoot::On(here + way * away));
          Press('e');
          Frames(60);
          // Behind a wall neither blow may land. In the open, the captain must hit if the foe did,
          // but he may also hit from where the foe could not.
          EXPECT_TRUE(hasWall ? !isStruck && foe.HP == 1000 : !isStruck || foe.HP < 1000);
          strikes += isStruck;
          World::DestroyNow(Ref<Object>(foe.Owner()));
          World::DestroyNow(wall);
        }
  // Of the 60 cases 30 have no wall, and more than 12 of these must let the foe strike; otherwise
  // the check above could pass with nobody struck.
  EXPECT_GT(strikes, 12);
}

// Blow after blow would make him reel for good.
TEST_F(CaptainTest, AThrongLetsHimStrikeBack) {
  PutFoe(0.4f);
  Draw();
  for (float yaw : {-60.0f, 0.0f, 60.0f, 120.0f}) {
    Vec3 place = Quat::Yaw(yaw) * Forward * 0.055f;
    PutFoe(place.z, place.x).NearestTargArg = captain->Owner();
  }
  constexpr int seconds = 20;
  for (int i = 0; i < seconds * 4; ++i) {
    // Health is filled up before each of the 80 presses, so that he is tried for striking back and
    // not for surviving.
    Hero::health = Hero::Hale;
    Press('e');
    Frames(13);
  }
  float harm = 0;
  for (const Ref<Skeleton>& foe : Explore::AllEnemOrAllay) harm += 1000 - foe->HP;
  EXPECT_GT(harm, 600);
}

TEST_F(CaptainTest, ABlockStopsBladesButNoBalls) {
  PutFoe(0.4f);
  Draw();
  InputFeed::Key(Keys::LeftControl, true);
  Frames(3);
  // The second argument tells a ball from a blade. The same 30 may cost him 2 at most as a blade,
  // but must cost the full 30 as a ball, with the block still held.
  Hero::Hit.Raise(30, false, true);
  EXPECT_GE(Hero::health, Hero::Hale - 2);
  EXPECT_GT(captain->BlockAction, 0);
  Frames(90);
  Hero::Hit.Raise(30, true, true);
  EXPECT_LE(Hero::health, Hero::Hale - 30);
}

TEST_F(CaptainTest, WhoOnlyTapsHisShieldAndIsStruckIsToldToHoldIt) {
  PutFoe(0.4f);
  Draw();
  // Strikes him with a blade for 10 and looks for the hint two frames later. It is called four
  // times, and what he did with the shield before each call makes the difference.
  auto isToldOnceStruck = [] {
    Hero::Hit.Raise(10, false, true);
    Frames(2);
    return !!World::Find("BlockHint");
  };
  EXPECT_FALSE(isToldOnceStruck()) << "he has not tried";
  InputFeed::Key(Keys::LeftControl, true);
  Frames(3);
  EXPECT_FALSE(isToldOnceStruck());
  InputFeed::Key(Keys::LeftControl, false);
  Frames(3);
  EXPECT_FALSE(isToldOnceStruck()) << "he has just held it";
  Press(Keys::LeftControl);
  Frames(30);
  EXPECT_TRUE(isToldOnceStruck());
}

// The first blow may be a crab's.
TEST_F(CaptainTest, WhoHasNeverHeldHisShieldIsToldBeforeTheFirstBlow) {
  Skeleton& foe = PutFoe(0.4f);
  Draw();
  Frames(60);
  EXPECT_FALSE(World::Find("BlockHint"));
  // At 0.4 and without a target the foe brought up no hint. Now he is at 0.15 and after the
  // captain, and the hint must come though no hit has been raised.
  foe.Owner().SetPosition(captain->Owner().Position() + Forward * 0.15f);
  foe.NearestTargArg = captain->Owner();
  Frames(3);
  EXPECT_TRUE(World::Find("BlockHint"));
  InputFeed::Key(Keys::LeftControl, true);
  Frames(60);
  EXPECT_FALSE(World::Find("BlockHint"));
  InputFeed::Key(Keys::LeftControl, false);
}

TEST_F(CaptainTest, HeRunsAroundATrunkThatStandsInHisWay) {
  Ref<Object> obstacle = Object::Create("Obstacle");
  obstacle->SetPosition({40, 1, 40.2f});
  float ahead = 0;
  // Each run starts 0.2 before the obstacle. A result above zero means he got past it, below zero
  // that he is still on the near side.
  auto run = [&] {
    captain->Owner().SetPosition({40, 1, 40});
    InputFeed::Key('w', true);
    Frames(240);
    InputFeed::Key('w', false);
    Frames(2);
    ahead = captain->Owner().Position().z - obstacle->Position().z;
  };
  Ref<CapsuleCollider> trunk = obstacle->Add<CapsuleCollider>();
  for (float radius : {0.012f, 0.04f, 0.08f}) {
    trunk->SetSize(radius, 4);
    run();
    EXPECT_GT(ahead, 0.1f) << radius;
  }
  World::DestroyNow(Ref<Component>(trunk));
  // This replaces the trunk on the same object: a wall one unit wide, which he must not get past.
  obstacle->Add<BoxCollider>()->SetSize({1, 4, 0.05f});
  run();
  EXPECT_LT(ahead, 0);
  EXPECT_NEAR(captain->Owner().Position().x, 40, 0.05f) << "he doesn't wander along a wall";
}

TEST_F(CaptainTest, HeRunsAroundACrabAndNotThroughItsLegs) {
  const Pose place{{40, 1, 40.3f}, {}};
  Skeleton& crab = *World::Copy(*Assets::Load<Template>("People/crab"), place)->Get<Skeleton>();
  // Switched off, the crab stays where it was put, so distances can be taken from place.
  crab.SetEnabled(false);
  Explore::AllEnemOrAllay.push_back(crab);
  float nearest = 1;
  InputFeed::Key('w', true);
  for (int frame = 0; frame < 180; ++frame) {
    Frames(1);
    // Taken in each frame, since the end position alone wouldn't show that he had run through it.
    // That he ends beyond 40.4 rules out that he merely stopped in front.
    nearest = std::min(nearest, (captain->Owner().Position() - place.position).Length());
  }
  InputFeed::Key('w', false);
  EXPECT_GT(nearest, Skeleton::LegsOfCrab);
  EXPECT_GT(captain->Owner().Position().z, 40.4f);
}

TEST_F(CaptainTest, WhoeverBendsOverAChestDrawsNoSword) {
  PutFoe(0.4f);
  captain->LockForChest = true;
  Frames(90);
  EXPECT_FALSE(captain->Weapon);
  captain->LockForChest = false;
  Draw();
}

// Whoever comes to it from behind runs towards the eye, and may still be steered when it opens.
TEST_F(CaptainTest, HeBendsOverAChestAndNotAwayFromIt) {
  const Vec3 place = captain->Owner().Position();
  for (char way : {'w', 'a', 's', 'd'}) {
    SCOPED_TRACE(way);
    captain->Owner().SetPosition(place);
    InputFeed::Key(way, true);
    Frames(30);
    Vec3 here = captain->Owner().Position();
    // The chest appears where he stands while the key is still down.
    Ref<Object> chest = World::Copy(*Assets::Load<Template>("Ashore/chest"), Pose{here, {}});
    Frames(60);
    EXPECT_TRUE(captain->LockForChest);
    Vec3 toChest = (chest->Position() - captain->Owner().Position()).Normalized();
    // 0.95 allows him to look about 18 degrees past the chest.
    EXPECT_GT(Dot(captain->PersonagueSubRot->ForwardAxis(), toChest), 0.95f);
    InputFeed::Key(way, false);
    Frames(400);
    EXPECT_FALSE(captain->LockForChest);
    World::DestroyNow(chest);
  }
}

TEST_F(CaptainTest, OnAnIslandHeStaysArmedForNobodyWhomHeLeavesBehind) {
  // The same 0.6 is tried behind him and before him: behind, the foe must be forgotten, and before
  // him he must count. At 0.2 he counts from behind, too.
  Skeleton& foe = PutFoe(-0.6f);
  foe.NearestTargArg = Hero::figure;
  Explore::AbordageMode = false;
  Explore::Singletone->FREE_EXPLORE = true;
  Frames(90);
  EXPECT_FALSE(captain->EnemyNear);
  foe.Owner().SetPosition(captain->Owner().Position() - Forward * 0.2f);
  Frames(90);
  EXPECT_TRUE(captain->EnemyNear) << "he is upon him";
  foe.Owner().SetPosition(captain->Owner().Position() + Forward * 0.6f);
  Frames(90);
  EXPECT_TRUE(captain->EnemyNear) << "he comes to meet him";
  Explore::Singletone->FREE_EXPLORE = false;
}

TEST_F(CaptainTest, WhoeverFallsDoesNothingMoreAndTheNextOneIsHale) {
  PutFoe(0.4f);
  Draw();
  // Either lock by itself must ward off a hit that kills him further down, once both are open.
  locks.isLockedMyCaptainHP = true;
  Hero::Hit.Raise(500, false, true);
  EXPECT_EQ(Hero::health, Hero::Hale);
  locks = {};
  captain->LockForChest = true;
  Hero::Hit.Raise(500, false, true);
  EXPECT_EQ(Hero::health, Hero::Hale);
  captain->LockForChest = false;

  Hero::Hit.Raise(500, false, true);
  EXPECT_TRUE(CaptainOnFoot::PlayerDied());
  InputFeed::Key('w', true);
  Frames(3);
  EXPECT_LT(WayIn(30), 0.001f);
  // The key 'w' has been down since before he fell, so the new captain must run off without
  // another press.
  captain = &CaptainOnFoot::Come({40, 1, 40}, 0);
  EXPECT_TRUE(Hero::IsFighting());
  EXPECT_GT(WayIn(10), 0.015f);
}

TEST_F(CaptainTest, ThoseWhoTakeTurnsStrikeWhereHeSeesThem) {
  // Both stand equally far off, so the side on which they stand must decide who gets the single
  // turn.
  Skeleton &before = PutFoe(0.055f), &behind = PutFoe(-0.055f);
  before.NearestTargArg = behind.NearestTargArg = Hero::figure;
  Explore::strikersAtOnce = 1;
  for (int blow = 0; blow < 10; ++blow) {
    for (int frame = 0; frame < 600 && before.Attack == 0 && behind.Attack == 0; ++frame) Frames(1);
    EXPECT_GT(before.Attack, 0);
    EXPECT_EQ(behind.Attack, 0);
    // Ends the turn by hand, and the next one is open to both again. Ten turns in a row must go to
    // the foe in front.
    before.Attack = behind.Attack = 0;
  }
  World::DestroyNow(Ref<Object>(before.Owner()));
  for (int frame = 0; frame < 600 && behind.Attack == 0; ++frame) Frames(1);
  EXPECT_GT(behind.Attack, 0) << "nobody else is there";
  // The limit is static and would otherwise stay at one for whatever runs next.
  Explore::strikersAtOnce = Explore::Everybody;
}
