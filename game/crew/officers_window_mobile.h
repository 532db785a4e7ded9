#pragma once

#include "engine/base/list.h"
#include "game/core/singleton.h"

class EquipSlot_new;

// The officers of one deck, and who of them serves there, will live here.
class OfficersWindowMobile : public SingletonBehaviour<OfficersWindowMobile> {
 public:
  // For the slot that was touched, and the others of its deck.
  void Show(const EquipSlot_new& /*selectedEquipSlot*/, const List<Ref<EquipSlot_new>>& /*allEquipSlots*/) {}
  // What so much experience is worth on a deck that needs `MaxEfficiency`, in percent.
  static int GetEfficiency(int value, int MaxEfficiency);
};
