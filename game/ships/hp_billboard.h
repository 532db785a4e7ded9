#pragma once

#include "engine/scene/component.h"

// Turns a bar or a number in the world so that it reads from left to right, wherever the camera looks.
class HP_billboard : public Component {
 public:
  bool Vert = false;  // the bar stands upright; else it lies flat

  static void Fields(FieldList& f);
  void OnFrame() override;
};
