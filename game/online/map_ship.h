#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

// Another player's marker on the map. Its flag, and its way from one report to the next, will live here.
class MapShip : public Component {
 public:
  bool OwnerOnMap = false;  // he looks at his map; else he is at sea
  Vec3 OSM_MustBeHere;      // where he was last reported, on the map

  static void Fields(FieldList& f);
};
