#pragma once

#include <string_view>

#include "engine/assets/asset.h"
#include "engine/interface/ui_rect.h"
#include "game/core/v_delegate.h"

class Bubble;
class Image;
class Label;
struct Sprite;

// Explains a control, on the screen where that stands, until the player taps anywhere. There is one at a
// time.
class UITooltip : public UiPart {
 public:
  // The text is shown as it stands. A tap on the bubble itself also does what `onClick` says.
  static Ref<UITooltip> Show(Ref<UiRect> target, std::string_view text, Asset<Sprite> iconSprite = {},
                             std::string_view count = {}, V_delegate onClick = {});
  static void Hide();
  // It stays whatever is touched beside it, until it is hidden.
  void LetTouchesThrough() const;
  static bool IsShown() { return instance && instance->IsRunning(); }

  static void Fields(FieldList& f);

 private:
  void Setup(std::string_view text, Asset<Sprite> iconSprite, std::string_view count) const;
  void OnBodyClick();

  static inline Ref<UITooltip> instance;

  Ref<UiRect> blocker;  // takes the taps beside it
  Ref<Bubble> body;
  Ref<Label> message;
  Ref<Object> iconBlock;
  Ref<Image> icon;
  Ref<Label> iconCount;
  V_delegate onClick;
};
