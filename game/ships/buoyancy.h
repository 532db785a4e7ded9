#pragma once

#include "engine/scene/component.h"

// Keeps a body afloat: a spring under each point of a grid pushes it toward the surface of the sea.
class Buoyancy : public Component {
 public:
  bool correction_enabled = false;  // it never tilts by more than 45 degrees
  bool sink = false;

  void Sink(bool isActive) { sink = isActive; }
};
