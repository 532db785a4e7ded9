#pragma once

#include "engine/scene/component.h"

// The marker of a town, a fight or a quest on the map, and the ship's arrival at it, will live here.
class PointOnMap : public Component {
 public:
  // The player has entered a town by its marker.
  static inline bool ClickedTown = false;

  static void Fields(FieldList& f);
};
