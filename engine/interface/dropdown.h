#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/interface/control.h"

class Label;

// One of several texts, chosen from a list that opens over everything else.
//
// The list is an inactive object; `row`, somewhere inside it and inactive too, is copied for each text. A row
// has a Toggle and, on it or below, a Label.
class Dropdown final : public Control {
 public:
  ControlSignal<int> changed;  // bound by `change`

  int Value() const { return value; }
  // Tells when that is another value. Both keep it within the list.
  void SetValue(int next);
  void SetValueSilently(int next);
  const List<std::string>& Options() const { return options; }
  void SetOptions(List<std::string> next);

  bool IsOpen() const { return static_cast<bool>(blocker); }
  void Open();
  void Close();
  // That of the value, in the open list.
  Ref<Object> ChosenRow() const { return rows.empty() ? nullptr : rows[static_cast<size_t>(value)]; }

  static void Fields(FieldList& f);
  void OnEnabled() override { ShowCaption(); }
  void OnDisabled() override;
  void OnFieldsSet() override { SetValueSilently(value); }
  void OnPointerClick(const Pointer&) override;
  void OnKeys() override;

 private:
  void ShowCaption() const;
  void AddRow(int index);
  // Near the lower edge the list lies higher, over the control.
  void KeepOnScreen();
  void Choose(int index);

  List<std::string> options;
  int value = 0;
  Ref<Label> caption;
  Ref<Object> list, row;
  Ref<Object> blocker;  // behind the open list: a tap beside it closes it
  std::vector<Ref<Object>> rows;
  Vec2 usualPosition;  // of the list
};
