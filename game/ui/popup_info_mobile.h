#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/interface/pointer.h"
#include "engine/interface/ui_rect.h"

class Control;

// Explains a control while a finger rests on it. The release then gives no order.
class PopupInfoMobile : public UiPart, public PressTarget {
 public:
  enum PopupPositions { Top, Bottom, Left, Right };

  // The side of the control on which it speaks; the other one where the screen ends too soon.
  PopupPositions position = Top;
  List<std::string> textLocalizationKeys;  // one for each line

  static void Fields(FieldList& f);
  void OnPointerDown(const Pointer&) override;
  void OnPointerUp(const Pointer&) override { Hide(); }
  void OnDisabled() override { Hide(); }

 private:
  Routine Explain();
  // Where the middle of the bubble belongs.
  Vec2 PlaceFor(Vec2 size) const;
  void Hide();

  Ref<Object> view;       // the bubble
  Ref<Control> silenced;  // until the finger is gone
};
