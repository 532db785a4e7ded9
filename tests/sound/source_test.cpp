/*
 * Checks that a sound source keeps time, fades with distance and gets its share of the mix.
 * Sources are made on fresh objects and frames are run by hand at 60 a second, so a position
 * depends on the frames that have run. The last test fills the mix with more sources than it may
 * take and looks at which are kept.
 */
#include "engine/sound/source.h"

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/base/time.h"
#include "engine/scene/object.h"
#include "engine/sound/mix.h"
#include "engine/sound/sound.h"

namespace {

class SourceTest : public testing::Test {
 protected:
  // Drops the sources a test has made, so that they cannot play on into the next one.
  ~SourceTest() override { Engine::Reset(); }

  static Ref<SoundSource> Make() {
    Ref<SoundSource> source = Object::Create("source")->Add<SoundSource>();
    source->sound = Assets::Load<Sound>("click");
    return source;
  }
  static void Run(float seconds) {
    for (float time = 0; time < seconds; time += 1 / 60.0f) Engine::RunFrame(1 / 60.0);
  }
};

}  // namespace

TEST_F(SourceTest, PlaysOnTheClockWithoutADevice) {
  Ref<SoundSource> source = Make();
  ASSERT_GT(source->sound->length, 0.05f);
  // Game time stands still from here on, and the sound must run to its end all the same.
  Time::SetScale(0);
  source->Play();
  Run(source->sound->length * 0.5f);
  EXPECT_TRUE(source->IsPlaying());
  source->Pause();
  float position = source->Position();
  Run(1);
  EXPECT_EQ(source->Position(), position);
  // Play after Pause goes on from the kept position and does not start over. Half the length has
  // been played, so one more full length is sure to end it.
  source->Play();
  EXPECT_EQ(source->Position(), position);
  Run(source->sound->length);
  EXPECT_FALSE(source->IsPlaying());
  source->loop = true;
  source->Play();
  Run(1);
  EXPECT_TRUE(source->IsPlaying());
  source->Owner().SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SourceTest, IsHeardUpToItsReach) {
  Ref<SoundSource> source = Make();
  source->spatialBlend = 1;
  source->minDistance = 2;
  source->maxDistance = 10;
  // Full loudness holds up to minDistance, 2 here, then falls and reaches 0 at maxDistance, 10.
  // With spatialBlend at 0 distance no longer counts.
  EXPECT_EQ(source->LoudnessAt({0, 2, 0}), 1);
  EXPECT_LT(source->LoudnessAt({0, 5, 0}), source->LoudnessAt({0, 4, 0}));
  EXPECT_EQ(source->LoudnessAt({0, 0, 10}), 0);
  source->spatialBlend = 0;
  EXPECT_EQ(source->LoudnessAt({0, 0, 100}), 1);
}

TEST_F(SourceTest, AMissingSoundIsSilence) {
  Ref<SoundSource> source = Object::Create("source")->Add<SoundSource>();
  source->sound = Assets::Load<Sound>("no such sound");
  source->Play();
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SourceTest, GunsDrownNeitherTheMusicNorASplash) {
  auto play = [](const char* name, float volume, float spatialBlend) {
    Ref<SoundSource> source = Make();
    source->sound = Assets::Load<Sound>(name);
    source->volume = volume;
    source->spatialBlend = spatialBlend;
    source->Play();
    return source;
  };
  Ref<SoundSource> music = play("music/battle", 0.05f, 0);
  for (const char* gun : {"cannon1", "cannon2", "cannon3", "cannon4"}) play(gun, 1, 1);
  Run(2.5f);
  for (int i = 0; i < 40; ++i) play("blast1", 1, 1);
  Ref<SoundSource> splash = play("splash1", 0.3f, 1);

  std::vector<Heard> heard;
  // Forty blasts alone would fill the six places many times over. The music at volume 0.05 must
  // still come first and the splash at 0.3 must still get the last place. Between them loudness
  // falls from 1 to 0.5, though the guns and blasts were all started at volume 1.
  Mix({}, 6, heard);
  ASSERT_EQ(heard.size(), 6u);
  EXPECT_TRUE(music == heard.front().source);
  EXPECT_TRUE(splash == heard.back().source);
  EXPECT_EQ(heard[1].loudness, 1);
  EXPECT_EQ(heard[4].loudness, 0.5f);
}
