#pragma once

#include "engine/scene/component.h"

// Lifts the fog of the map around its object. At sea the ship lifts it as far as the first one does.
class FogOfWarInfluence : public Component {
 public:
  float ViewDistance = 10;  // the width of what it opens, in pixels of the fog
  bool Suspended = false;

  static void Fields(FieldList& f);
};
