#pragma once

#include <optional>

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Reach;

// Lets each foot stand as high as the planks are there. Without it, whoever climbs stairs would have one foot
// in them and the other one in the air. Whoever has fallen lies along them, and in no wall, rail or higher
// deck.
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
  float WayToRoom(const Vec3& way) const;

  std::optional<float> room;  // so far along himself he finds it, once he lies
};
