#pragma once

#include "engine/scene/component.h"

class ParticleSystem;
class SoundSource;

// An effect that plays for a while when it is asked to, now and then with its sound.
class V_FX : public Component {
 public:
  bool PlayOnAwake = false;
  float PlayOnAwake_Sec = 1;
  int FxPercentWithSound = 100;
  bool DeleteWhenNoParticles = false;

  void PlayFX(float Sec);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnLate() override;

 private:
  float seconds = 0;
  Ref<ParticleSystem> particles;
  Ref<SoundSource> mySFX;
  bool SndLoop = false;
};
