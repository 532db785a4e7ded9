#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

// A hat that was struck off, or a bone of a skeleton that falls apart: it flies, bounces, topples over, and
// then only gives way to feet.
class BoneFly : public Component {
 public:
  float Floor = 0;  // the height of the ground

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  void Leap();
  void Topple(float share);
  void LieOnGround(float share);
  void GiveWay();

  Vec3 Fly;  // its velocity
  int Bounces = 2;
  float topples = 1;  // for so many seconds more
};
