#pragma once

#include <string>

#include "engine/scene/component.h"

// The building of an island, a fort or a town from its text will live here.
class Location_Load : public Component {
 public:
  // The class of the ship or tower that is being placed, which takes it and leaves this empty.
  static inline std::string ReconfigCreatures;

  static void Fields(FieldList& f);
};
