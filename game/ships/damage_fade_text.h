#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Label;

// A number that stands in the world over somebody who was hit. It rises, fades and is gone.
class DamageFadeText : public Component {
 public:
  float SpeedMoveUp = 0;  // units a second
  float FadeSpeed = 1;    // alpha a second

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  void Fit();

  Ref<Label> MyText;
  Vec3 size;
};
