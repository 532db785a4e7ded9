#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

// A place on a blade that hurts whom it crosses, while its object is switched on.
class DamagePoint : public Component {
 public:
  bool MySword = true;  // the captain's: it hurts his foes, and any other one hurts him

  static void Fields(FieldList& f);
  void OnEnabled() override;
  void OnStep() override;

 private:
  void Meet(Object& thing) const;

  Vec3 WasPos;  // a step ago
};
