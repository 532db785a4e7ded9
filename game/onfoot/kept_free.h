#pragma once

#include "engine/scene/component.h"

// Nothing grows so near to this object: a chest, a fire, a boat.
struct KeptFree : Component {
  float radius = 0.06f;

  static void Fields(FieldList& f);
};

// Nothing high grows so near to this object, for what stands behind it shall be seen.
struct ClearView : Component {
  float radius = 0.3f;

  static void Fields(FieldList& f);
};

// A bridge. Its posts may hide the captain, but it only goes from before the eye while nobody stands on it.
struct CarriesPeople : Component {};
