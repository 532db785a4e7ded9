#include "game/outfit/equip_slot_new.h"

#include "engine/scene/fields.h"

static const ComponentClass<EquipSlot_new> registered("EquipSlot_new");

void EquipSlot_new::Fields(FieldList& f) {
  f.Content("EquipType", &EquipSlot_new::EquipType);
  f.Content("Auto_InedxNumber", &EquipSlot_new::Auto_InedxNumber);
  f.Content("MyMainLink", &EquipSlot_new::MyMainLink);
  f.Content("MyPerkLink_1", &EquipSlot_new::MyPerkLink_1);
  f.Content("MyPerkLink_2", &EquipSlot_new::MyPerkLink_2);
  f.Content("Visible", &EquipSlot_new::Visible);
  f.Game("BuyedPerkSlot", &EquipSlot_new::BuyedPerkSlot);
}
