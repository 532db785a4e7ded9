/*
 * Puts effects, pickups, a mine, lights and wind into a running sea scene, and checks that they
 * appear, act and go away. Nearly everything is put at one fixed place, and CountHere then counts
 * the parts of a given type around it. Other parts of the scene stay out of the count as long as
 * they keep away from that place. Time is run on between the checks, since most of the rules
 * concern how long something lasts.
 */
#include "engine/picture/light.h"
#include "engine/picture/particles.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/template.h"
#include "engine/sea/sea.h"
#include "engine/sound/sound.h"
#include "engine/sound/source.h"
#include "game/ships/auto_destroy_pfx.h"
#include "game/ships/b_core.h"
#include "game/ships/hazards/mine_on_waves.h"
#include "game/ships/pick_up.h"
#include "game/ships/ship_state.h"
#include "game/ships/v_light.h"
#include "game/ships/wind_direction.h"
#include "tests/game_test.h"

namespace {

constexpr Vec3 Here{3, 0.2f, 4};

class Effects : public GameTest {
 protected:
  void SetUp() override {
    atSea = true;
    Start();
    Frames(2);
  }

  static B_Core& Core() { return *B_Core::MySelf; }
  // Ten frames of a tenth of a second each, coarser than a real frame but quick for the long
  // waits.
  static void Seconds(int seconds) { Frames(seconds * 10, 0.1); }
  template <class T>
  static int CountHere() {
    int count = 0;
    for (T& part : World::All<T>()) {
      // Height is ignored, so a part that rises or rides the waves still counts while it is within
      // half a unit.
      Vec3 away = part.Owner().Position() - Here;
      count += Vec2{away.x, away.z}.Length() < 0.5f;
    }
    return count;
  }
};

}  // namespace

TEST_F(Effects, EachIsSeenAndThenLeavesNothingBehind) {
  for (auto put : {&B_Core::PutFlash, &B_Core::PutSinkin, &B_Core::PutSinkinFast, &B_Core::PutEpicBoom,
                   &B_Core::PutEpicBoomSmall, &B_Core::PutMiddleBoom, &B_Core::PutSmallHit,
                   &B_Core::PutCollision, &B_Core::PutCatchCanonball})
    (Core().*put)(Here);
  Core().PutSmallWaterSplash(Here, true);
  Core().PutEpicWaterSplash(Here, 1);
  Core().PutShieldHit(Here);
  Core().PutFlamethrower(Here);
  EXPECT_EQ(CountHere<AutoDestroyPFX>(), 8);  // the small ones are bursts, and end by themselves
  // Thirteen effects were put, nine in the loop and four by themselves, but only eleven sources
  // are heard.
  EXPECT_EQ(CountHere<SoundSource>(), 11);

  Seconds(3);
  EXPECT_TRUE(World::Find("boom-epic(Clone)")) << "its smoke is still in the air";
  // By now 31 seconds have passed, which even the longest effect must not outlast.
  Seconds(28);
  EXPECT_EQ(CountHere<Renderer>() + CountHere<AutoDestroyPFX>() + CountHere<SoundSource>(), 0);
}

TEST_F(Effects, CollisionsAndTheCrewAreHeardOnlyNowAndThen) {
  auto heard = [] {
    // Sources from earlier rounds may still be there, so only the new ones are counted.
    int before = CountHere<SoundSource>();
    for (int i = 0; i < 2; ++i) {
      Core().PutCollision(Here);
      Core().PutTeamScreem(Here);
    }
    return CountHere<SoundSource>() - before;
  };
  // The first round gives one sound of each kind, although each is asked for twice. Nothing new is
  // heard at 2 seconds, one at 4 and one at 6. So one kind waits between 2 and 4 seconds, and the
  // other between 4 and 6.
  EXPECT_EQ(heard(), 2);
  Seconds(2);
  EXPECT_EQ(heard(), 0);
  Seconds(2);
  EXPECT_EQ(heard(), 1);
  Seconds(2);
  EXPECT_EQ(heard(), 1);
}

TEST_F(Effects, LootRidesTheWavesAndIsListedWhileItLives) {
  Ref<Object> location = Object::Create("location");
  location->SetPosition({50, 0, 0});
  Core().Put_PickUp(Here, -2, 7, false, {});
  // Both calls pass false for the location. The second pickup still counts as the location's, with
  // this switch on and a parent given.
  B_Core::LocaLoad = true;
  Core().Put_PickUp(Here, 12, 3, false, location);
  Seconds(1);
  ASSERT_EQ(PickUp::list().Count(), 2);
  Ref<Object> gold = PickUp::list()[0], goods = PickUp::list()[1];

  EXPECT_EQ(gold->Name(), "chest(Clone)");
  EXPECT_EQ(gold->Get<PickUp>()->Count, 7);
  EXPECT_EQ(gold->GetAllBelow<ParticleSystem>().size(), 3u);
  EXPECT_FALSE(gold->Get<PickUp>()->spawnedFromLocation);
  EXPECT_NEAR(gold->Child("Float")->Position().y, World::First<Sea>()->Height(Here.x, Here.z), 0.02f);

  // The parent stands at x 50, so this also shows that the place is taken as a world position and
  // not relative to the parent.
  EXPECT_EQ(goods->Position(), Here);
  EXPECT_EQ(goods->Get<PickUp>()->Type, 12);
  EXPECT_EQ(goods->GetAllBelow<ParticleSystem>().size(), 1u);
  EXPECT_TRUE(goods->Get<PickUp>()->spawnedFromLocation);
  goods->Get<PickUp>()->DestroyParticleSystems();
  Frames(1);
  EXPECT_TRUE(goods->Get<PickUp>()->MeshesEnabled());

  // The goods hang below the location and must leave the list with it, while the gold stays.
  World::DestroyNow(location);
  EXPECT_EQ(PickUp::list(), (List<Ref<Object>>{gold}));
}

TEST_F(Effects, AMineKnowsWhoLaidIt) {
  Core().PutMine(Here, B_Core::MyShip, 2.5f);
  Seconds(3);
  // The owner and the power have to be on the mine itself, still unchanged after three seconds
  // afloat.
  EXPECT_EQ(World::First<MineOnWaves>()->MyMine.Get(), &MyShip()->Owner());
  EXPECT_EQ(World::First<MineOnWaves>()->ItPower, 2.5f);
}

TEST_F(Effects, AFourthFlashTakesTheLatestLightAndAllGoOut) {
  // The ranges serve as labels. There are three lights, so the flash of range 4 replaces that of
  // range 3 and leaves 1 and 2 alone.
  for (float range : {1.0f, 2.0f, 3.0f, 4.0f}) {
    V_light::PutLight(Here, range, 12, V_light::colorCanonFire);
    Frames(1);
  }
  EXPECT_EQ(V_light::PointLight[0]->range, 1);
  EXPECT_EQ(V_light::PointLight[1]->range, 2);
  EXPECT_EQ(V_light::PointLight[2]->range, 4);
  Frames(15);
  for (const Ref<Light>& light : V_light::PointLight) EXPECT_FALSE(light->IsEnabled());
}

TEST_F(Effects, WindStreaksDriftToLeewardAlsoAfterTheyWereSwitchedOff) {
  Ref<Object> wind = World::Copy(*Assets::Load<Template>("effects/wind"));
  auto seen = [&] {
    std::vector<Ref<SpriteRenderer>> streaks = wind->GetAllBelow<SpriteRenderer>();
    // A streak with no alpha is still in the scene but cannot be seen, so it is dropped here.
    std::erase_if(streaks, [](const Ref<SpriteRenderer>& streak) { return streak->color.a == 0; });
    return streaks;
  };
  for (int round = 0; round < 2; ++round) {
    Frames(20);
    ASSERT_EQ(seen().size(), 1u);
    Object& streak = seen()[0]->Owner();
    float before = streak.Position().z;
    Frames(20);
    EXPECT_LT(streak.Position().z, before);

    // Switching off has to hide the streak at once. The second round then shows that a new one
    // appears and drifts as before.
    wind->Get<WindDirection>()->SetEnabled(false);
    EXPECT_TRUE(seen().empty());
    wind->Get<WindDirection>()->SetEnabled(true);
  }
}
