#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/interface/pointer.h"
#include "engine/interface/ui_rect.h"

class Bubble;
class Control;

// Explains a control while a finger rests on it. The release then gives no order.
class PopupInfoMobile : public UiPart, public PressTarget {
 public:
  enum PopupPositions { Top, Bottom, Left, Right };

  // The side of the control on which it speaks; the other one where the screen ends too soon.
  PopupPositions position = Top;
  List<std::string> textLocalizationKeys;  // one for each line
  // Itself and its neighbours: it speaks beside them all, and covers none.
  Ref<UiRect> group;
  // A tap explains it too, until the next press. Not while its button does something else.
  bool byTap = false;

  static void Fields(FieldList& f);
  void OnPointerDown(const Pointer&) override;
  void OnPointerUp(const Pointer&) override { Hide(); }
  void OnPointerClick(const Pointer&) override;
  void OnDisabled() override { Hide(); }

 private:
  bool IsExplainedByTap() const;
  Routine Explain();
  void Hide();

  Ref<Bubble> view;
  Ref<Control> silenced;  // until the finger is gone
};
