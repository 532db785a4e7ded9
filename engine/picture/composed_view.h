#pragma once

#include "engine/scene/component.h"

// Beside the Camera of a picture that was composed for 16:9. On a narrower screen it sees just as much from
// side to side, and more above and below.
class ComposedView : public Component {
 public:
  void OnCreated() override;
  void OnLate() override;

 private:
  float usual = 0;  // field of view
};
