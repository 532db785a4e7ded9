#pragma once

#include <string_view>

#include "engine/assets/asset.h"
#include "engine/interface/ui_rect.h"
#include "game/core/v_delegate.h"

class Bubble;
class Image;
class Label;
struct Sprite;

// Explains a control, on the screen where that stands, until the next press of a finger, a key or the pad.
// That press does its own work as well; only going back does nothing else. There is one at a time.
class UITooltip : public UiPart {
 public:
  // The text is shown as it stands. A tap on the bubble itself also does what `onClick` says.
  static Ref<UITooltip> Show(Ref<UiRect> target, std::string_view text, Asset<Sprite> iconSprite = {},
                             std::string_view count = {}, V_delegate onClick = {});
  static void Hide();
  static bool IsShown() { return instance && instance->IsRunning(); }

  static void Fields(FieldList& f);
  void OnFrame() override;
  void OnLate() override;

 private:
  void Setup(std::string_view text, Asset<Sprite> iconSprite, std::string_view count) const;
  bool IsPressedBeside() const;
  void OnBodyClick();

  static inline Ref<UITooltip> instance;

  Ref<Bubble> body;
  Ref<Label> message;
  Ref<Object> iconBlock;
  Ref<Image> icon;
  Ref<Label> iconCount;
  V_delegate onClick;
};
