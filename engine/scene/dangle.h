#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

// Lets a bone hang loosely, like a plait or the tail of a coat: it stays behind when its wearer moves, and
// swings until it rests again.
class Dangle : public Component {
 public:
  Ref<Object> bone;
  Vec3 tip{0, -0.01f, 0};  // where its end is, seen from the bone
  Ref<Object> knee, foot;  // of the leg below it, which lifts it
  float stiff = 0;         // this share of each swing it resists
  bool isHeavy = false;    // hangs straight down from a hook, however its wearer leans

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;

 private:
  void Swing(const Vec3& rest);
  void LieOn(const Vec3& limb, Vec3& way) const;

  Quat atRest;
  Vec3 end, speed;  // in the world
  Vec3 before;      // where it would have rested a frame ago
};
