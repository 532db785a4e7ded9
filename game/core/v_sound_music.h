#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class SoundSource;
struct Sound;

// The music of the game scene: the track that is wanted fades in, all others fade out. And the way to play a
// short sound somewhere, which clears up after itself.
class V_Sound_Music : public Component {
 public:
  static constexpr int Silence = -1;

  static inline Ref<V_Sound_Music> singletone;

  // By number. Several numbers may share a source: between those the piece plays on.
  List<Ref<SoundSource>> AllTracks;
  int PlayIt = Silence;
  float StartMusicAfterSeconds = 3;
  bool AllowSlowMotionOnMusic = false;

  static void playTrack(int Index);
  // With volume `a`, in full up to `minDst` from the listener, and hardly at all beyond `maxDst`.
  static void PlayClipAt(Asset<Sound> clip, const Vec3& pos, float a, float minDst, float maxDst);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;
};
