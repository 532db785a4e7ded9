#pragma once

#include "engine/scene/component.h"
#include "game/catalogue/slot_type.h"

// A place on the ship for one piece of equipment, a look or an officer. Its picture, and what a touch or a
// drag does to it, will live here.
class EquipSlot_new : public Component {
 public:
  KOR_global::SlotType EquipType = KOR_global::SlotType::NONE;
  // Indices of the profile's equipment: its own, and those of its group. -1 is none.
  int Auto_InedxNumber = 0;
  int MyMainLink = -1, MyPerkLink_1 = -1, MyPerkLink_2 = -1;
  bool Visible = true;
  bool BuyedPerkSlot = true;

  bool IsMainSlot() const { return Auto_InedxNumber == MyMainLink; }
  bool IsPerkSlot() const { return Auto_InedxNumber == MyPerkLink_1 || Auto_InedxNumber == MyPerkLink_2; }

  static void Fields(FieldList& f);
};
