#pragma once

#include "engine/scene/component.h"

// The captain who looks at the player while a letter or a task is read will live here.
class PirateAnimation : public Component {
 public:
  static inline Ref<PirateAnimation> singletone;

  void OnCreated() override { singletone = this; }
};
