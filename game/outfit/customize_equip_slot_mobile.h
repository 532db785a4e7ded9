#pragma once

#include "engine/scene/component.h"

class Drag;
class EquipSlot_new;

// What the ship wears of one kind. What is dragged here is put on.
class CustomizeEquipSlotMobile : public Component {
 public:
  EquipSlot_new& Slot() const;
  // `isChosen`: the captain is looking at this kind.
  void Refresh(bool isChosen) const;

  static void Fields(FieldList& f);
  void CustomizeSlotOnClick();
  void AcceptDrop(Ref<Drag> thing);

 private:
  Ref<Object> highlightImage, takeOff;
};
