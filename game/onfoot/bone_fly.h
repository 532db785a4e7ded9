#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

// A hat that was struck off, or a bone of a skeleton that falls apart: it flies, bounces, and lies still.
class BoneFly : public Component {
 public:
  float Floor = 0;  // the height of the ground

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  Vec3 Fly;  // its velocity
  int Bounces = 2;
};
