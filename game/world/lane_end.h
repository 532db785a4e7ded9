#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

// Where people of a harbour come from and go to: lanes join these places, and begin at the quay.
class LaneEnd : public Component {
 public:
  Vec2 place;  // x and z from its object
  bool isQuay = false;
  // It is paved: so wide and deep, around this place, whose height is that of the ground below the stones.
  Vec2 paved;
  Vec3 around;

  static void Fields(FieldList& f);
};
