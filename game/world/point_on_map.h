#pragma once

#include "engine/scene/component.h"

// The marker of a town, a fight or a quest on the map, and the ship's arrival at it, will live here.
class PointOnMap : public Component {
 public:
  // The player has entered a town by its marker.
  static inline bool ClickedTown = false;
  static inline bool InMapTown = false;  // his ship stands at one

  Ref<Object> ClickHighlight;  // seen while his ship is here

  // What a tap on it does.
  void Enter() {}

  static void Fields(FieldList& f);
};
