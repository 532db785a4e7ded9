#pragma once

#include <string>

#include "engine/scene/component.h"

// The window in which the captain gives his name will live here.
class V_profile : public Component {
 public:
  // As other players see it: without bad words.
  static inline std::string SENDPlayerName = "-";

  static void Fields(FieldList& f);
};
