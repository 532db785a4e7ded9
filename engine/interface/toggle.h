#pragma once

#include "engine/interface/control.h"

class ToggleGroup;

// A control that is on or off.
class Toggle final : public Control {
 public:
  ControlSignal<bool> changed;  // bound by `change`
  float value = 0;              // what it stands for in its group

  bool IsOn() const { return on; }
  // Tells when that is another value. The last one that is on in its group may be kept on (see ToggleGroup).
  void SetOn(bool next);
  void SetOnSilently(bool next);
  Ref<ToggleGroup> Group() const { return group; }
  void SetGroup(Ref<ToggleGroup> next) { group = next; }

  bool LooksOn() const override { return on; }

  static void Fields(FieldList& f);
  void OnEnabled() override { ShowMark(); }
  void OnFieldsSet() override { ShowMark(); }
  void OnPointerClick(const Pointer&) override;

 private:
  void ShowMark() const;

  bool on = false;
  Ref<ToggleGroup> group;
  Ref<Object> mark, offMark;  // active while it is on, and while it is off
};

// Of the toggles that name this group, one is on, shown or not.
class ToggleGroup final : public Component {
 public:
  ControlSignal<float> changed;  // bound by `change`: the value of the one that is on now
  bool allowNone = false;

  bool IsAnyOn() const;
  // The one whose value comes nearest.
  void ChooseSilently(float value);

  static void Fields(FieldList& f);

 private:
  friend class Toggle;

  bool Holds(const Toggle& toggle) const;
  void TurnOthersOff(const Toggle& chosen) const;
};
