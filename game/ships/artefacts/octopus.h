#pragma once

#include "engine/scene/component.h"

// Eight arms that rise around a ship, hold it for a while, and sink again.
class Octopus : public Component {
 public:
  Ref<Object> AttachTo;  // that ship
  float GoAway = 2;      // seconds until they let go

  static void Fields(FieldList& f);
};
