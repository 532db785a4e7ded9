#pragma once

#include "engine/scene/component.h"

// When advertisements are shown, and what the player gets for watching one, will live here.
class Advertising : public Component {
 public:
  static inline Ref<Advertising> singleton;
  static inline bool isADPlaying = false;

  bool isAdShown = false;  // one with a reward has begun, and has not ended yet

  // Whether a purchase is so recent that the player is left in peace. The time is in milliseconds since 1900.
  bool CheckUpdatePurchaserTimer(double /*timeNow*/) { return false; }

  static void Fields(FieldList& f);
  void OnCreated() override { singleton = this; }
};
