#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Image;
class Label;

// The button over the map that makes time pass faster, or at its own pace again. Its laurels light up while
// it is sped up.
class ButtonSpeedUpDown : public Component {
 public:
  static inline Ref<ButtonSpeedUpDown> singletone;

  Ref<Label> textButton;
  Ref<Object> title, percentText;
  Ref<Object> icon, waitAdvIcon;
  Ref<Image> laurelUpRight, laurelUpLeft, laurelDownRight, laurelDownLeft;
  Color darkColor{0.62f, 0.5f, 0.3f, 1};

  // Switches the booster, whatever the number.
  void SetSlowMo_nonstatc(float TargetTimeScale);
  void UpdateText();
  // The icon is grey unless `status` is set.
  void DisableIcon(bool status);
  // Whether an advertisement that pays for it is awaited.
  void UpdateAdvIcon(bool val);

  static void Fields(FieldList& f);
  void OnEnabled() override;
  void OnFirstRun() override;
  void OnDisabled() override;
};
