#include "engine/scene/object.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/save/save_data_profile.h"

using KOR_global::SlotType;

namespace {

// A main slot, and behind it two for its perks. Only some ships have those that are not visible.
struct Group {
  int main;
  SlotType kind;
  bool visible;
};

struct Single {
  int index;
  SlotType kind;
};

// Profiles store their equipment by these indices.
constexpr Group groups[] = {
    {0, SlotType::Parus, true},      {3, SlotType::Parus, false},     {6, SlotType::Parus, false},
    {9, SlotType::Zoom, true},       {12, SlotType::Case, true},      {15, SlotType::Case, false},
    {18, SlotType::Case, false},     {21, SlotType::Guns, true},      {24, SlotType::Artefact, false},
    {27, SlotType::Artefact, false}, {30, SlotType::Artefact, false}, {33, SlotType::Artefact, false},
    {36, SlotType::Canon, true},     {39, SlotType::Canon, false},    {60, SlotType::Canon, false},
};
constexpr Single singles[] = {
    {42, SlotType::Herb},
    {43, SlotType::Flag},
    {44, SlotType::decor_aura},
    {45, SlotType::Case_color},
    {46, SlotType::decor_water},
    {47, SlotType::decor_bort},
    {48, SlotType::decor_patch},
    {49, SlotType::decor_nose},
    {50, SlotType::Officer_Canon},
    {51, SlotType::Officer_Canon},
    {52, SlotType::Officer_Canon},
    {53, SlotType::Officer_Parus},
    {54, SlotType::Officer_Parus},
    {55, SlotType::Officer_Parus},
    {56, SlotType::Officer_Abordage},
    {57, SlotType::Officer_Abordage},
    {58, SlotType::Officer_Abordage},
    {59, SlotType::SHIP},
    {63, SlotType::Fraction},
};

}  // namespace

void ConfigPanel::MakeSlots() {
  for (int index = 0; index < SaveDataProfile::equippedIndexCount; ++index) {
    Ref<EquipSlot_new> slot = Object::Create("Slot_" + std::to_string(index), Owner())->Add<EquipSlot_new>();
    slot->Auto_InedxNumber = slot->MyMainLink = index;
    AllSlots_New.push_back(slot);
  }
  for (auto [index, kind] : singles) AllSlots_New[index]->EquipType = kind;
  for (auto [main, kind, visible] : groups) {
    for (int index : {main, main + 1, main + 2}) {
      EquipSlot_new& slot = *AllSlots_New[index];
      slot.EquipType = kind;
      slot.Visible = visible;
      slot.MyMainLink = main;
      slot.MyPerkLink_1 = main + 1;
      slot.MyPerkLink_2 = main + 2;
    }
  }
}
