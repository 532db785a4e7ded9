#pragma once

#include "engine/interface/ui_rect.h"

// A frame that speaks of something, and points at it with its tail. It stands on one side of that, or on the
// other one where its parent ends too soon, and is always seen whole.
class Bubble final : public UiPart {
 public:
  Ref<UiRect> target;
  Vec2 side{0, 1};    // of the target
  float slide = 0;    // along that side: at -1 and 1 as far as the tail still points at the target
  float gap = 14;     // to the target
  float margin = 12;  // to the edges of the parent

  // Grows out of the target.
  void Speak(UiRect& of, Vec2 onSide);
  // What it would cover on that side, or on the other one if it has to go there, from the lower left corner
  // of its parent.
  Rect AreaOn(Vec2 way, float slid = 0) const;
  // Shrinks back, and is gone.
  void Leave();

  static void Fields(FieldList& f);
  void OnLate() override { Settle(); }

 private:
  // Both from the middle of the parent.
  Vec2 PlaceOn(Vec2 way, float slid) const;
  Vec2 Reach() const;
  Vec2 OrOtherSide(Vec2 way) const;
  void Settle();
  void PutTail(Vec2 way, Vec2 toTarget);

  Ref<UiRect> tail;  // drawn pointing down, and hung up by the middle of its upper edge
};
