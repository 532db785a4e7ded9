#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Reach;

// Lets each foot stand as high as the planks are there. Without it, whoever climbs stairs would have one foot
// in them and the other one in the air. Whoever has fallen lies along them, and beside a wall, not in it.
class Footing : public Component {
 public:
  Ref<Reach> RightStep, LeftStep;
  Ref<Object> body;  // comes down when a foot stands lower
  Ref<Object> Hips;

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  void Settle(Reach& foot) const;
  float SlopeAlong(const Vec3& way) const;
  Vec3 WayFromWalls(const Vec3& head) const;

  Vec3 aside;  // so far from where he has fallen
};
