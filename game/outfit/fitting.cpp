#include "game/outfit/fitting.h"

#include <limits>
#include <utility>

#include "game/catalogue/tovar.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"

namespace {

// What costs more than this is better than what the slot holds.
int WorthOf(const EquipSlot_new& slot) {
  if (const Tovar* held = slot.GetEquippedTovar()) return held->_Price;
  // An upgrade of nothing betters nothing.
  bool isIdle = slot.IsPerkSlot() && !slot.MainSlot().GetEquippedTovar();
  return isIdle ? std::numeric_limits<int>::max() : -1;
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
  return place && goods._Price > WorthOf(*place) ? place : nullptr;
}
