/*
 * Finds the slot for a piece of equipment by ranking the slots that it fits. PlaceFor and
 * PlaceWithin share BestPlace and differ in which slots they ask. PlaceToBetter takes the result
 * of PlaceFor and drops it when the slot is idle or the goods have no lead over what it holds.
 */
#include "game/outfit/fitting.h"

#include <tuple>

#include "game/catalogue/tovar.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/goods_numbers.h"

namespace {

// What strengthens an artefact does nothing without one. Other upgrades are the ship's own.
bool IsIdle(const EquipSlot_new& slot) {
  bool isForArtefact = slot.IsPerkSlot() && slot.EquipType == KOR_global::SlotType::Artefact;
  return isForArtefact && !slot.MainSlot().GetEquippedTovar();
}

template <class Asked>
Ref<EquipSlot_new> BestPlace(const Tovar& goods, Ref<const EquipSlot_new> wanted, Asked isAsked) {
  // Tuples compare from left to right, and false comes before true. A free slot therefore beats
  // the wanted one if that is in use; of two in use, holding goods at 300 and 500, the 300 gives
  // way unless the other is wanted.
  auto order = [wanted](const EquipSlot_new& slot) {
    const Tovar* held = slot.GetEquippedTovar();
    return std::tuple(IsIdle(slot), held != nullptr, wanted != &slot, held ? held->_Price.Get() : 0,
                      held && !slot.IsOlderUpgrade());
  };
  Ref<EquipSlot_new> best;
  // The comparison is strict, so of equals the earlier slot in AllSlots_New stays.
  for (const Ref<EquipSlot_new>& slot : ConfigPanel::Singleton->AllSlots_New)
    if (isAsked(*slot) && Fitting::Fits(goods, *slot) && (!best || order(*slot) < order(*best))) best = slot;
  return best;
}

}  // namespace

bool Fitting::Fits(const Tovar& goods, const EquipSlot_new& slot) {
  return slot.Visible && slot.Enabled && slot.Takes(goods) && slot.GetEquippedTovar() != &goods;
}

Ref<EquipSlot_new> Fitting::PlaceFor(const Tovar& goods, Ref<const EquipSlot_new> wanted) {
  return BestPlace(goods, wanted, [](const EquipSlot_new&) { return true; });
}

Ref<EquipSlot_new> Fitting::PlaceWithin(const EquipSlot_new& main, const Tovar& goods) {
  return BestPlace(goods, {},
                   [&main](const EquipSlot_new& slot) { return slot.MyMainLink == main.MyMainLink; });
}

Ref<EquipSlot_new> Fitting::PlaceToBetter(const Tovar& goods) {
  Ref<EquipSlot_new> place = PlaceFor(goods);
  bool isBetter = place && !IsIdle(*place) && LeadOf(goods, place->GetEquippedTovar()) > 0;
  return isBetter ? place : nullptr;
}
