#pragma once

#include "engine/scene/component.h"

class Reach;

// Lets each foot stand as high as the planks are there. Without it, whoever climbs stairs would have one foot
// in them and the other one in the air.
class Footing : public Component {
 public:
  Ref<Reach> RightStep, LeftStep;
  Ref<Object> body;  // comes down when a foot stands lower

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  void Settle(Reach& foot) const;
};
