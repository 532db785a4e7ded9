#pragma once

#include "engine/scene/ref.h"
#include "engine/scene/signal.h"

class Object;

// The captain on foot, as far as those have to know him who fight him.
struct Hero {
  static inline Ref<Object> figure;  // none while he doesn't fight
  static constexpr float Hale = 100;
  static inline float health = 0;

  static bool IsFighting() { return figure && health > 0; }

  // He is hit: so hard, by a shot or not, and so that he reels.
  static inline Signal<float, bool, bool> Hit;
  // A shot has met a powder barrel.
  static inline Signal<Object&> BarrelHit;
};
