#pragma once

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

struct Sound;

// Plays a sound from the place of its object. Whether it plays, and how far it has come, runs on the clock:
// the game hears the same without a device.
class SoundSource : public Component {
 public:
  Asset<Sound> sound;
  float volume = 1;
  float pitch = 1;
  bool loop = false;
  bool playAtStart = false;
  // 0 sounds the same everywhere, 1 comes wholly from the object's place.
  float spatialBlend = 0;
  // Full volume up to the first distance, silence from the second on.
  float minDistance = 1, maxDistance = 500;
  bool ignoresListenerVolume = false;

  static void Fields(FieldList& f);

  // From the start; after Pause, from where it was.
  void Play();
  void Pause();
  void Stop();
  bool IsPlaying() const { return playing; }
  // Seconds into the sound.
  float Position() const { return position; }
  // Counts the calls that start it anew, so that a device notices a restart.
  int Starts() const { return starts; }

  // How loud it is for a listener at that place, without the listener's own volume.
  float LoudnessAt(const Vec3& ear) const;

  void OnEnabled() override;
  void OnLate() override;
  void OnDisabled() override;

 private:
  bool playing = false, paused = false;
  float position = 0;
  int starts = 0;
};

// The ear of the scene: the running one that was made last.
class SoundListener : public Component {
 public:
  static void Fields(FieldList& f);

  static Ref<SoundListener> Active();

  // For all sources, but those that ignore it.
  static float volume;
  // Silences everything; the clock goes on.
  static bool paused;
};
