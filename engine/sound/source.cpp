/*
 * Keeps the state of sound sources by the clock alone. Play, Pause and Stop set it, OnLate moves
 * the position on and wraps or stops it at the sound's end, and whoever makes it heard reads
 * position, loudness and the count of starts. Volume and pause of the listener are static, one
 * value for all.
 */
#include "engine/sound/source.h"

#include <cmath>

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"

static const ComponentClass<SoundSource> source("SoundSource");
static const ComponentClass<SoundListener> listener("SoundListener");

float SoundListener::volume = 1;
bool SoundListener::paused = false;

void SoundSource::Fields(FieldList& f) {
  f.Content("sound", &SoundSource::sound).Optional();
  f.Content("volume", &SoundSource::volume);
  f.Content("pitch", &SoundSource::pitch);
  f.Content("loop", &SoundSource::loop);
  f.Content("playAtStart", &SoundSource::playAtStart);
  f.Content("spatialBlend", &SoundSource::spatialBlend);
  f.Content("minDistance", &SoundSource::minDistance);
  f.Content("maxDistance", &SoundSource::maxDistance);
  f.Content("ignoresListenerVolume", &SoundSource::ignoresListenerVolume);
  f.Computed("playing", &SoundSource::IsPlaying);
  f.Operation("Play", &SoundSource::Play);
  f.Operation("Pause", &SoundSource::Pause);
  f.Operation("Stop", &SoundSource::Stop);
}

void SoundSource::Play() {
  if (!sound || !IsRunning()) return;
  // Play on a source that is still playing also starts it over and counts.
  if (!paused) {
    position = 0;
    ++starts;
  }
  playing = true;
  paused = false;
}

void SoundSource::Pause() {
  paused = playing;
  playing = false;
}

void SoundSource::Stop() {
  playing = paused = false;
  position = 0;
}

float SoundSource::LoudnessAt(const Vec3& ear) const {
  float distance = (Owner().Position() - ear).Length();
  if (distance <= minDistance) return volume;
  // Evenly to nothing at the end of its reach: the ear is the camera, and even what is fought next to the
  // player is some way off.
  float reach = 1 - Clamp01((distance - minDistance) / std::max(maxDistance - minDistance, 1e-4f));
  // With distances 10 and 110, an ear 60 away has a reach of 0.5; at a blend of 0.5 that gives
  // 0.75 of the volume.
  return volume * Lerp(1.0f, reach, spatialBlend);
}

void SoundSource::OnEnabled() {
  if (playAtStart) Play();
}

void SoundSource::OnLate() {
  if (!playing) return;
  // Sound runs in real time, also while the game is paused.
  position += Time::RealFrame() * pitch;
  // The sound can be taken away while it plays.
  if (!sound) return Stop();
  if (position < sound->length) return;
  // The remainder keeps what ran over: 3.1 seconds into a loop of 3 become 0.1. A length of 0 must
  // not get here, as fmod would give no number.
  if (loop && sound->length > 0)
    position = std::fmod(position, sound->length);
  else
    Stop();
}

void SoundSource::OnDisabled() { Stop(); }

void SoundListener::Fields(FieldList& f) {
  f.Shared("volume", &SoundListener::volume);
  f.Shared("paused", &SoundListener::paused);
}

Ref<SoundListener> SoundListener::Active() {
  Ref<SoundListener> active;
  for (SoundListener& one : World::All<SoundListener>())
    if (one.IsRunning()) active = one;
  return active;
}
