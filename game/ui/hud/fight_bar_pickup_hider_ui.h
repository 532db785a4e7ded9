#pragma once

#include "engine/base/list.h"
#include "engine/scene/ref.h"

class Object;

// A screen over the whole sea hides the offers of fights and the loot's button, and shows again what still
// stands by then.
class FightBarPickupHiderUI {
 public:
  static inline List<Ref<Object>>
      fightBars;  // that are hidden; those that are withdrawn meanwhile leave this list
  static inline bool pickupDisabled = false;

  static void Hide();
  static void Show();
};
