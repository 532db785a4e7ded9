/*
 * Each frame moves the volume of all tracks one step: the one numbered PlayIt up to the player's
 * music volume, the others down to 0, where they stop. playTrack merely changes that number, so a
 * change of music is a crossfade. PlayClipAt stands apart and needs no instance.
 */
#include "game/core/v_sound_music.h"

#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "engine/sound/source.h"
#include "game/core/v_math.h"
#include "game/save/saves_manager.h"

static const ComponentClass<V_Sound_Music> registered("V_Sound_Music");

namespace {

constexpr float FadePerSecond = 0.15f;

void FadeIn(SoundSource& track) {
  float musicVolume = SavesManager::Instance->Settings().musicVolume;
  // With music turned off no track is started, but one that plays already fades to 0 and runs on
  // silently.
  if (!track.IsPlaying() && musicVolume != 0) {
    track.volume = 0;
    // The listener's volume is the player's setting for sounds.
    track.ignoresListenerVolume = true;
    track.Play();
  }
  V_math::Fade(track.volume, musicVolume, FadePerSecond, false);
}

void FadeOut(SoundSource& track) {
  if (!track.IsPlaying()) return;
  V_math::Fade(track.volume, 0, FadePerSecond, false);
  // Fade ends on exactly 0, so this comparison is met.
  if (track.volume == 0) track.Stop();
}

}  // namespace

void V_Sound_Music::Fields(FieldList& f) {
  f.Content("AllTracks", &V_Sound_Music::AllTracks);
  f.Game("PlayIt", &V_Sound_Music::PlayIt);
  f.Content("StartMusicAfterSeconds", &V_Sound_Music::StartMusicAfterSeconds);
  f.Content("AllowSlowMotionOnMusic", &V_Sound_Music::AllowSlowMotionOnMusic);
  f.Operation("playTrack", &playTrack);
}

void V_Sound_Music::OnCreated() {
  singletone = this;
  if (AllTracks.empty()) SetEnabled(false);
  Owner().SetPosition({0, 0, AllowSlowMotionOnMusic ? 0.4f : 0});
}

void V_Sound_Music::playTrack(int Index) {
  if (singletone) singletone->PlayIt = Index;
}

void V_Sound_Music::OnFrame() {
  // The delay counts down in game time, and the frame that brings it to 0 still plays nothing.
  if (StartMusicAfterSeconds != 0) return V_math::Fade(StartMusicAfterSeconds, 0, 1, false);
  // A number outside the list, such as Silence, wants no track, so all fade out.
  Ref<SoundSource> wanted = PlayIt >= 0 && PlayIt < AllTracks.Count() ? AllTracks[PlayIt] : nullptr;
  for (int i = 0; i < AllTracks.Count(); ++i) {
    const Ref<SoundSource>& track = AllTracks[i];
    // A shared source takes one step, like any other.
    if (AllTracks.IndexOf(track) == i) track == wanted ? FadeIn(*track) : FadeOut(*track);
  }
}

void V_Sound_Music::PlayClipAt(Asset<Sound> clip, const Vec3& pos, float a, float minDst, float maxDst) {
  if (!clip) return;
  Ref<Object> object = Object::Create("s");
  object->SetPosition(pos);
  SoundSource& source = *object->Add<SoundSource>();
  source.sound = clip;
  source.volume = a;
  source.spatialBlend = 0.9f;
  source.minDistance = minDst;
  source.maxDistance = maxDst;
  source.Play();
  // The sound has an object of its own, which is removed once the clip's length has passed.
  World::Destroy(object, clip->length);
}
