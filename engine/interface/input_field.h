#pragma once

#include <string>
#include <string_view>

#include "engine/input/key_repeat.h"
#include "engine/interface/control.h"

class Label;

// A line of text that the player writes. A touch selects it; then keys are letters, until Return or a touch
// elsewhere.
class InputField final : public Control {
 public:
  ControlSignal<std::string> changed;    // bound by `change`
  ControlSignal<std::string> submitted;  // by Return; bound by `submit`
  int limit = 0;                         // characters; 0 is no limit

  const std::string& Text() const { return text; }
  // Tells when that is another text. Both keep to the limit, and to one line.
  void SetText(const std::string& next);
  void SetTextSilently(const std::string& next);
  // In characters, from the start.
  int Caret() const { return caret; }
  void SetCaret(int place);

  static void Fields(FieldList& f);
  void OnEnabled() override { Show(); }
  void OnFieldsSet() override { SetTextSilently(text); }
  void OnSelected() override;
  void OnDeselected() override { Show(); }
  void OnPointerDown(const Pointer& pointer) override;
  void OnKeys() override;
  bool TakesText() const override { return true; }

 private:
  void Show() const;
  // From the start of the text, in interface units.
  float WidthOf(int characters) const;
  float TextStart() const;
  void Insert(std::string_view typed);
  void Erase(int from);
  // Went down, or has been held long enough to count again.
  bool Strikes(int key);

  std::string text;
  int caret = 0;
  Ref<Label> label;
  Ref<Object> placeholder;  // shown while there is no text
  Ref<UiRect> caretMark;    // stands in the label
  KeyRepeat repeat;
};
