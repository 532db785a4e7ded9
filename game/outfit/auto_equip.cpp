/*
 * Finds a free slot for goods and records the choice by writing the stack's index into
 * allSlotsEqIndx, which runs parallel to ConfigPanel's AllSlots_New. Both entry points share one
 * search, so an officer counts as idle only if Fit could seat him. Fit changes the profile;
 * IdleOfficer only reads it.
 */
#include "game/outfit/auto_equip.h"

#include "game/catalogue/towar_list_load.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/save/save_data_profile.h"

namespace {

// Looks two indices to either side, cut off at the ends: with ten slots, slot 1 checks 0 to 3.
bool IsEquippedNear(const SaveDataProfile& profile, int slot, int stack) {
  int last = std::min(slot + 2, ConfigPanel::Singleton->AllSlots_New.Count() - 1);
  for (int near = std::max(slot - 2, 0); near <= last; ++near)
    if (profile.allSlotsEqIndx[near] == stack) return true;
  return false;
}

// -1 when there is none.
int FindFreeSlot(const SaveDataProfile& profile, const Tovar& goods, int stack) {
  const auto& slots = ConfigPanel::Singleton->AllSlots_New;
  for (int i = 0; i < slots.Count(); ++i) {
    if (slots[i]->EquipType != goods._Type || !slots[i]->Visible || profile.allSlotsEqIndx[i] >= 0) continue;
    // Officers take the first free slot of their type. Other goods need a main slot, and the same
    // stack must not be in use close by.
    if (goods.IsOfficer() || (slots[i]->IsMainSlot() && !IsEquippedNear(profile, i, stack))) return i;
  }
  return -1;
}

}  // namespace

bool AutoEquip::Fit(SaveDataProfile& profile, int stack) {
  const Tovar& goods = TowarListLoad::singletone->Tovars[profile.itemProduct[stack]];
  if (goods.IsSmallSlotPerk() && !goods.IsOfficer()) return false;
  int slot = FindFreeSlot(profile, goods, stack);
  if (slot != -1) profile.allSlotsEqIndx[slot] = stack;
  // Cannonballs count for the ship's numbers even when they found no slot.
  if (slot != -1 || goods._Type == KOR_global::SlotType::Canonballs)
    ConfigPanel::CalculateShipParametrs(goods.IsOfficer(), false);
  return slot != -1;
}

const Tovar* AutoEquip::IdleOfficer() {
  const SaveDataProfile& profile = ConfigPanel::Profile();
  for (int stack = 0, count = profile.StackCount(); stack < count; ++stack) {
    // A negative product has to be skipped here, since it is the index into Tovars below.
    if (profile.itemCount[stack] <= 0 || profile.itemProduct[stack] < 0 ||
        profile.itemWhere[stack] != SaveDataProfile::Hold)
      continue;
    const Tovar& goods = TowarListLoad::singletone->Tovars[profile.itemProduct[stack]];
    bool isIdle = goods.IsOfficer() && !profile.allSlotsEqIndx.Contains(stack);
    if (isIdle && FindFreeSlot(profile, goods, stack) >= 0) return &goods;
  }
  return nullptr;
}
