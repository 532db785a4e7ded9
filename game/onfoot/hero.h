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

  // He reels or parries. Nobody begins another blow at him meanwhile, so that he gets to answer it.
  static inline bool isStaggered = false;

  // He is hit: so hard, by a shot or not, and so that he reels.
  static inline Signal<float, bool, bool> Hit;
  // The same by what has a name of its own, which he reads if that fells him: the key of a text.
  static void HitBy(const char* what, float harm, bool isShot, bool reels) {
    struckBy = what;
    Hit.Raise(harm, isShot, reels);
  }
  static inline const char* struckBy = "felled_blade";
  static inline double blastedAt = -100;  // by a ball on deck, in the game's time
  // A shot has met a powder barrel.
  static inline Signal<Object&> BarrelHit;
};
