#pragma once

#include <vector>

#include "engine/scene/component.h"

class ParticleSystem;

// Clears an effect away: its object is destroyed when the wait is over and the last particle on it or below
// it is gone. What is no particle, or begins late, needs a wait that is long enough.
class AutoDestroyPFX : public Component {
 public:
  float waitSecond = 0.5f;

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  std::vector<Ref<ParticleSystem>> systems;
};
