#pragma once

#include "engine/scene/component.h"

// The giant of the deep that hunts the player's ship will live here.
class ColossusAttack : public Component {
 public:
  static inline int AttackCount = 0;  // strikes that are still to come

  static void Fields(FieldList& f);
};
