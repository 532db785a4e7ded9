#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

// The captain on his deck. He shifts his weight and looks about, now and then.
class PirateOnShip : public Component {
 public:
  Ref<Object> Case, Head;  // his body and his head; the spine of each is its z

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  void ChangeMind();

  // In degrees: where body and head are turning to, and where they are.
  Vec3 caseRotation, headRotation;
  Vec3 _caseRotation, _headRotation;
  float ChangerBehav = 0;
};
