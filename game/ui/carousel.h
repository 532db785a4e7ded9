#pragma once

#include "engine/base/list.h"
#include "engine/interface/control_signal.h"
#include "engine/interface/pointer.h"
#include "engine/interface/ui_rect.h"

class UiCursor;

// A row of cards, one of which stands in the middle. It is swiped, or turned by the wheel; a card at whose
// edge somebody taps comes to the middle, and so does the one on which the cursor of keys and pad lies.
class Carousel : public UiPart, public DragTarget, public WheelTarget {
 public:
  ControlSignal<int> changed;  // bound by `change`: another card stands there

  // Lays out the cards that are switched on, and shows this one at once.
  void Begin(int index);
  void ScrollTo(int index);

  // Whether a tap on this card is meant for what it offers. One beside the middle only comes there, and right
  // after a swipe nobody means a tap. It may be one of several that are swiped together.
  bool IsMeant(const Object& card);

  static void Fields(FieldList& f);
  void OnLate() override;
  void OnDragBegin(const Pointer& pointer) override;
  void OnDrag(const Pointer& pointer) override;
  void OnDragEnd(const Pointer& pointer) override;
  void OnWheel(float notches) override;

 private:
  // Of the card that it is, or lies on; beyond the last one when there is none.
  int IndexOf(const Object& part) const;
  float Way(const Pointer& pointer) const;
  // Of the container, on a wide screen as well as on a tall one.
  float Scale() const;
  // From one card to the next.
  float Step() const;
  float PlaceOf(int index) const { return step * static_cast<float>(index); }
  // Puts them beside each other, and the current one into the middle.
  void Arrange();
  void SetScrollX(float x);
  void FollowCursor();

  Ref<UiRect> container;   // of the cards
  float elementWidth = 0;  // from one to the next, at least
  float cardWidth = 0;     // of the widest card; 0 lets them grow as they like

  List<Ref<UiRect>> cards;
  int currentIndex = 0;
  float step = 0;
  float OffsetX = 0;  // of the container
  float grabbedAt = 0;
  bool isDragged = false;
  double swipedAt = 0;  // real time
  Ref<UiCursor> cursor;
  Ref<Object> underCursor;
};
