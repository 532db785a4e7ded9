#pragma once

#include <string_view>

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Label;

// A few words that rise and fade, and then are gone. They go by the game's time, and stand still in a pause.
class V_UI_popup_text : public Component {
 public:
  static constexpr float DefaultDuration = 2;  // seconds
  static constexpr float DefaultSpeed = 100;   // units a second

  // The text is shown as it stands.
  void Show(std::string_view text, Color textColor, Ref<Object> parent, Vec3 localPosition);

  void OnCreated() override;
  void OnFrame() override;

 private:
  Ref<Label> textControl;
  float usualX = 0;
  float startAlpha = 1;
  float elapsed = 0;
};
