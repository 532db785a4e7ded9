/*
 * Runs a particle system through frames of a sixtieth of a second and checks how many particles
 * live and where they end. The fixture's system emits nothing by itself, so a test switches on
 * just the rate, burst or forces it measures. Resetting the engine after each test keeps its
 * objects from reaching the next one.
 */
#include "engine/picture/particles.h"

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/base/random.h"
#include "engine/base/time.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"

namespace {

class ParticlesTest : public testing::Test {
 protected:
  ParticlesTest() {
    system = Object::Create("smoke")->Add<ParticleSystem>();
    system->rate = 0;
    // Both ends are equal, so a particle lives exactly one second and the counts do not hang on
    // chance.
    system->life = {1, 1};
    system->speed = {0, 0};
  }
  ~ParticlesTest() override { Engine::Reset(); }

  static void Seconds(double seconds) {
    // Rounding keeps a product that falls just below a whole number from losing a frame; 0.55
    // seconds are 33 frames.
    for (int i = 0; i < RoundEven(static_cast<float>(seconds * 60)); ++i) Engine::RunFrame(1 / 60.0);
  }

  Ref<ParticleSystem> system;
};

}  // namespace

TEST_F(ParticlesTest, AShortOnePlaysUntilItsLastParticleIsGone) {
  system->StopAlone();
  system->loops = false;
  system->duration = 0.5f;
  system->burst = 3;
  system->rate = 10;
  system->Play();
  EXPECT_EQ(system->LivingCount(), 3);
  Seconds(0.55);
  // Three from the burst and 10 * 0.5 from the rate; none of them is a second old yet.
  EXPECT_EQ(system->LivingCount(), 8);
  EXPECT_TRUE(system->IsPlaying());
  Seconds(1.1);
  EXPECT_FALSE(system->IsPlaying());
}

TEST_F(ParticlesTest, ADelayedBurstComesOnceWhenItsTimeIsUp) {
  system->StopAlone();
  system->rate = 0;
  system->burst = 3;
  system->delay = 0.5f;
  system->Play();
  Seconds(0.4);
  EXPECT_EQ(system->LivingCount(), 0);
  Seconds(0.4);
  EXPECT_EQ(system->LivingCount(), 3);
}

TEST_F(ParticlesTest, StoppedOnesLeaveTheLivingAloneAndGameTimeAlsoHoldsThem) {
  system->Emit(2);
  system->Stop();
  Seconds(0.5);
  EXPECT_EQ(system->LivingCount(), 2);
  Time::SetScale(0);
  Seconds(5);
  EXPECT_EQ(system->LivingCount(), 2);
  Time::SetScale(1);
  // The other one has half a second left and goes.
  system->Living()[0].left = 40;
  Seconds(1);
  EXPECT_EQ(system->LivingCount(), 1);
}

TEST_F(ParticlesTest, TheyStayBehindOrComeAlong) {
  system->Emit(1);
  Ref<ParticleSystem> own = Object::Create("aura")->Add<ParticleSystem>();
  own->shape = ParticleShape::Point;
  own->rate = 0;
  own->speed = {0, 0};
  own->inWorld = false;
  own->Emit(1);
  system->Owner().SetPosition({10, 0, 0});
  own->Owner().SetPosition({10, 0, 0});
  Seconds(0.1);
  EXPECT_LT(system->WorldBounds().center.x, 1);
  EXPECT_NEAR(own->WorldBounds().center.x, 10, 0.01f);
}

TEST_F(ParticlesTest, TheyComeAsFarWhetherOrNotSomebodyLooks) {
  system->speed = {2, 2};
  system->gravity = 1;
  system->wind = {1, 0, 0};
  for (float drag : {0.0f, 3.0f}) {
    system->drag = drag;
    Vec3 ends[2];
    for (bool looks : {false, true}) {
      system->Clear();
      system->Emit(1);
      // Both runs start from the same place and speed, whatever Emit chose.
      system->Living()[0].position = {};
      system->Living()[0].velocity = {0, 2, 1};
      for (int frame = 0; frame < 50; ++frame) {
        Seconds(1 / 60.0);
        if (looks) system->WorldBounds();
      }
      ends[looks] = system->Living()[0].position;
    }
    // Two particles that never moved would also agree, so this one must have got somewhere.
    EXPECT_GT(ends[0].z, 0.3f);
    EXPECT_LT((ends[0] - ends[1]).Length(), 1e-4f) << drag;
  }
}

TEST_F(ParticlesTest, TheyDoNotDisturbTheChancesOfTheGame) {
  uint64_t before = Random::History();
  system->Emit(50);
  Seconds(0.1);
  EXPECT_EQ(Random::History(), before);
}
