#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/input/key_repeat.h"
#include "engine/interface/control.h"

class InputField;
class Label;

// Letters for whoever plays by pad: as soon as a field waits for a text, they come up below it. Stick or
// cross walk over them, and four buttons write, wipe out, change to the next sheet of signs, and sign off.
// Whoever reaches for the keyboard writes on there.
class LetterBoard final : public Control {
 public:
  Ref<Object> Board;
  List<Ref<Label>> Signs;
  Ref<Label> Written;
  Ref<UiRect> Mark;  // lies around the sign that would be written

  static void Fields(FieldList& f);
  void OnLate() override;
  void OnKeys() override;
  void OnDeselected() override;
  bool TakesText() const override { return true; }

 private:
  static constexpr int Columns = 12;

  void Open(Ref<InputField> next);
  void Turn(int next);
  void Walk();
  void Write(const std::string& text);
  void End(bool submits);
  void ShowMark() const;

  Ref<InputField> field;
  int sheet = 0, place = 0;
  bool wasPushed = false;
  KeyRepeat stepping, wiping;
};
