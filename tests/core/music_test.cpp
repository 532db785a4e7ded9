/*
 * Checks the fading of music tracks and the short sounds placed in the world. Each test builds the
 * saves, which hold the volume setting, and a copy of the music template. Then it lets time pass
 * and reads the volumes of the tracks.
 */
#include "engine/base/time.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "engine/sound/source.h"
#include "game/core/v_sound_music.h"
#include "game/save/saves_manager.h"
#include "tests/core/frames_test.h"

namespace {

// Places in AllTracks, which are also the numbers that playTrack takes.
constexpr int Battle = 0, Map = 2, Town = 7, OpenSea = 4;

class MusicTest : public FramesTest {
 protected:
  MusicTest() {
    Object::Create("Saves")->Add<SavesManager>();
    World::Copy(*Assets::Load<Template>("music"));
  }

  static float& Setting() { return SavesManager::Instance->Settings().musicVolume; }
  static SoundSource& Track(int number) { return *V_Sound_Music::singletone->AllTracks[number]; }
};

}  // namespace

TEST_F(MusicTest, OneTrackFadesIntoTheNextByGameTime) {
  Setting() = 0.6f;
  V_Sound_Music::playTrack(Town);
  // A first track waits 3 seconds and then rises for 4, so at 5 seconds it stands at half of 0.6.
  Seconds(2.9);
  EXPECT_FALSE(Track(Town).IsPlaying());
  Seconds(2.1);
  EXPECT_NEAR(Track(Town).volume, 0.3, 0.01);
  EXPECT_TRUE(Track(Town).ignoresListenerVolume);
  Seconds(3);
  EXPECT_EQ(Track(Town).volume, 0.6f);

  V_Sound_Music::playTrack(Battle);
  Seconds(1);
  Time::SetScale(0);
  Seconds(5);
  // One second of four has passed: Town fell by a quarter of 0.6 and Battle rose by as much. The 5
  // seconds at scale 0 change nothing.
  EXPECT_NEAR(Track(Town).volume, 0.45, 0.01);
  EXPECT_NEAR(Track(Battle).volume, 0.15, 0.01);

  Time::SetScale(1);
  V_Sound_Music::playTrack(V_Sound_Music::Silence);
  // At 0.15 a second Battle is gone after 1 second, while Town needs 3 to come down from 0.45.
  Seconds(2);
  EXPECT_TRUE(Track(Town).IsPlaying());
  EXPECT_FALSE(Track(Battle).IsPlaying());
  Seconds(1.1);
  EXPECT_FALSE(Track(Town).IsPlaying());
}

TEST_F(MusicTest, NothingStartsWithoutVolumeAndASharedPiecePlaysOn) {
  Setting() = 0;
  V_Sound_Music::playTrack(Map);
  Seconds(4);
  EXPECT_FALSE(Track(Map).IsPlaying());
  Setting() = 1;
  Seconds(1);
  V_Sound_Music::playTrack(OpenSea);
  Seconds(1);
  EXPECT_NEAR(Track(OpenSea).volume, 0.3, 0.01);
  // The move from Map to OpenSea must not start the piece a second time.
  EXPECT_EQ(Track(OpenSea).Starts(), 1);
}

TEST_F(MusicTest, AShortSoundComesFromItsPlaceAndClearsUp) {
  Asset<Sound> bell = Assets::Load<Sound>("bell");
  // No sound, so no object is made for it.
  V_Sound_Music::PlayClipAt({}, {}, 1, 1, 2);
  EXPECT_FALSE(World::Find("s"));
  V_Sound_Music::PlayClipAt(bell, {10, 0, 0}, 0.5f, 2, 20);
  Ref<SoundSource> source = World::Find("s")->Get<SoundSource>();
  EXPECT_TRUE(source->IsPlaying());
  EXPECT_EQ(source->LoudnessAt({9, 0, 0}), 0.5f);
  // Loudness is full within 2 and falls with distance up to 20, then stays: 60 away it is 0.5 * 2
  // / 20 = 0.05.
  EXPECT_NEAR(source->LoudnessAt({-50, 0, 0}), 0.05, 1e-4);

  Seconds(bell->length - 0.1);
  Time::SetScale(0);
  Seconds(1);
  // The last 0.1 seconds are of game time, so a pause keeps the source alive.
  EXPECT_TRUE(source);
  Time::SetScale(1);
  Seconds(0.2);
  EXPECT_FALSE(source);
}
