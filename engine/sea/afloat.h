#pragma once

#include "engine/scene/component.h"

// Lets its object ride the waves, and sail on if it has a speed; without physics, for what nobody touches:
// ships that pass by, buoys, driftwood. Its bow looks along the object's -z.
class Afloat : public Component {
 public:
  float length = 1.4f, width = 0.36f;  // waves that are much shorter do not move it
  float speed = 0;                     // units a second
  float turn = 0;                      // degrees a second, clockwise

  static void Fields(FieldList& f);
  void OnFrame() override;
};
