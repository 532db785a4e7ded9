#include "game/outfit/fitting.h"

#include <limits>
#include <utility>

#include "game/catalogue/tovar.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/goods_numbers.h"

namespace {

// An upgrade of nothing betters nothing.
bool IsIdle(const EquipSlot_new& slot) { return slot.IsPerkSlot() && !slot.MainSlot().GetEquippedTovar(); }

int WorthOf(const EquipSlot_new& slot) {
  if (const Tovar* held = slot.GetEquippedTovar()) return held->_Price;
  return IsIdle(slot) ? std::numeric_limits<int>::max() : -1;
}

}  // namespace

bool Fitting::Fits(const Tovar& goods, const EquipSlot_new& slot) {
  return slot.Visible && slot.Enabled && slot.Takes(goods) && slot.GetEquippedTovar() != &goods;
}

Ref<EquipSlot_new> Fitting::PlaceFor(const Tovar& goods, Ref<const EquipSlot_new> main) {
  Ref<EquipSlot_new> best;
  auto order = [](const EquipSlot_new& slot) {
    bool isYounger = slot.GetEquippedTovar() && !slot.IsOlderUpgrade();
    return std::pair(WorthOf(slot), isYounger);
  };
  for (const Ref<EquipSlot_new>& slot : ConfigPanel::Singleton->AllSlots_New) {
    if (!Fits(goods, *slot) || (main && slot->MyMainLink != main->MyMainLink)) continue;
    if (!best || order(*slot) < order(*best)) best = slot;
  }
  return best;
}

Ref<EquipSlot_new> Fitting::PlaceToBetter(const Tovar& goods) {
  Ref<EquipSlot_new> place = PlaceFor(goods);
  bool isBetter = place && !IsIdle(*place) && LeadOf(goods, place->GetEquippedTovar()) > 0;
  return isBetter ? place : nullptr;
}
