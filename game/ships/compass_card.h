#pragma once

#include "engine/scene/component.h"

// The disc of a ship's compass. It lies in its own x and y, and turns its +y to the north as the +z of its
// housing turns away from there.
class CompassCard : public Component {
 public:
  void OnLate() override;
};
