#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

// The planks of a ship, for whoever walks on them: how high they lie from the bow to the stern, stairs
// included. Stands on the ship, in whose space it counts.
class Deck : public Component {
 public:
  List<Vec2> planks;  // places along the ship (z), from the bow, with their heights

  float HeightAt(float z) const;

  static void Fields(FieldList& f);
};
