#pragma once

#include "engine/scene/component.h"

// The button that leaves the game before it has begun, when there is nothing to save yet.
class ExitScript : public Component {
 public:
  static void OnButtonExitClick();

  static void Fields(FieldList& f);
};
