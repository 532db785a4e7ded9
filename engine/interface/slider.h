#pragma once

#include "engine/interface/control.h"

class Image;

// Towards which side a value grows.
enum class Growth { Right, Left, Up, Down };

// A value that is pulled along a line: a setting, an amount, the bar beside a list. Many are never touched
// and only show how much of something is left.
class Slider final : public Control, public DragTarget {
 public:
  ControlSignal<float> changed;  // bound by `change`

  float Value() const { return value; }
  // Tells when that is another value. Both keep it within the range, and whole when it has to be.
  void SetValue(float next);
  void SetValueSilently(float next);
  float Min() const { return min; }
  float Max() const { return max; }
  void SetRange(float lowest, float highest);
  // As an arrow key moves it: whole numbers one by one, and faster while it is held. False when its line does
  // not lie that way.
  bool Push(Vec2 way, bool isHeld);
  // The value as a share of the range.
  float Share() const { return max > min ? (value - min) / (max - min) : 0; }
  // What the handle takes up of the line, as on a scroll bar.
  void SetHandleSize(float share);

  static void Fields(FieldList& f);
  void OnEnabled() override { Show(); }
  void OnFieldsSet() override { SetValueSilently(value); }
  void OnPointerDown(const Pointer& pointer) override;
  bool StartsDrag(const Pointer&) override { return MayBeUsed(); }
  // The slider looks pressed as long as it is pulled.
  void OnDragBegin(const Pointer& pointer) override { Control::OnPointerDown(pointer); }
  void OnDragEnd(const Pointer& pointer) override { Control::OnPointerUp(pointer); }
  void OnDrag(const Pointer& pointer) override;

 private:
  void Show() const;
  // Where the pointer is on the line, 0 to 1 in the way the value grows.
  float ShareAt(const Pointer& pointer) const;

  float min = 0, max = 1, value = 0;
  bool whole = false;
  Growth growth = Growth::Right;
  Ref<Image> fill;     // shows the share by its fill
  Ref<UiRect> handle;  // moves within its parent
  float handleSize = 0;
  float grabbed = 0;  // from the middle of the handle to the finger
};
