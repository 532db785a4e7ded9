#pragma once

#include "engine/interface/pointer.h"
#include "engine/interface/ui_rect.h"

class Slider;

// Shows a part of something larger, that fingers, the wheel and bars move. What fits does not move, and has
// no bars.
class ScrollView final : public UiPart, public DragTarget, public WheelTarget {
 public:
  bool horizontal = false, vertical = true;  // where it may be moved
  float wheelStep = 60;                      // interface units a notch

  // 0 at the left, 1 at the right.
  void SetHorizontalPosition(float position) { SetPosition(0, position); }
  // 1 at the top, 0 at the end.
  float VerticalPosition() const { return Position(1); }
  void SetVerticalPosition(float position) { SetPosition(1, position); }
  Ref<UiRect> Content() const { return content; }
  // As an arrow key moves it; false when there is nothing more that way.
  bool Push(Vec2 way);
  bool HidesAnything() const;
  bool IsBar(const Object& object) const;
  // Moves something in it, and a little around it, into sight.
  void Reveal(const UiRect& part);

  static void Fields(FieldList& f);
  void OnEnabled() override;
  void OnDisabled() override;
  void OnLate() override;
  bool StartsDrag(const Pointer& pointer) override;
  void OnDragBegin(const Pointer& pointer) override;
  void OnDrag(const Pointer& pointer) override;
  void OnDragEnd(const Pointer&) override { isDragged = false; }
  void OnWheel(float notches) override;

  // For Interface, when the layout is done.
  void ShowBars() const;

 private:
  const UiRect& View() const;
  // Of the content, in the view's own units.
  Rect Area() const { return content->AreaIn(View().Owner()); }
  // How much of the content does not fit.
  float Hidden(int axis) const;
  bool Moves(int axis) const { return axis == 0 ? horizontal : vertical; }
  float Position(int axis) const;
  void SetPosition(int axis, float position);
  void Shift(Vec2 by);
  // What brings the content back to where it belongs.
  float Excess(int axis) const;

  Ref<UiRect> content;
  Ref<UiRect> view;  // that the content is seen through; none: its own rectangle
  Ref<Slider> horizontalBar, verticalBar;
  bool isDragged = false;
  Vec2 grabbed;  // under the finger, from the content's corner
  Vec2 seen;     // where the content's corner was in the last frame
  Vec2 speed;    // after it was let go
};
