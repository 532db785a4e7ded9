#pragma once

#include "engine/scene/component.h"

// A floating mine. Its watch for ships, its blast and its expiry will live here; until then it is harmless.
class MineOnWaves : public Component {
 public:
  float ItPower = 1;      // damage is multiplied by it
  bool Immortal = false;  // it never expires
  Ref<Object> MyMine;     // the ship that laid it

  static void Fields(FieldList& f);
};
