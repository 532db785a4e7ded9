#pragma once

#include <optional>

#include "engine/scene/component.h"
#include "game/catalogue/slot_type.h"

class Drag;
class Image;
struct Tovar;

// A place on the ship for one piece of equipment, a look or an officer. Its first child is the picture of
// what it holds, the second the cover that locks it; a main slot of equipment has its two sub-slots for
// upgrades behind these.
class EquipSlot_new : public Component {
 public:
  KOR_global::SlotType EquipType = KOR_global::SlotType::NONE;
  // Indices of the profile's equipment: its own, and those of its group. -1 is none.
  int Auto_InedxNumber = 0;
  int MyMainLink = -1, MyPerkLink_1 = -1, MyPerkLink_2 = -1;
  bool Visible = true;  // this ship has it
  bool Enabled = true;  // what it holds counts
  bool BuyedPerkSlot = true;
  bool equipUpgradeToFirstSubSlot =
      true;  // of a main slot: the next upgrade that finds no room replaces that

  // These can be changed anywhere, the others only in a town.
  static bool IsSlotVisualEquipment(KOR_global::SlotType slotType) {
    return KOR_global::IsDecor(slotType) || slotType == KOR_global::SlotType::Fraction;
  }
  bool IsMainSlot() const { return Auto_InedxNumber == MyMainLink; }
  bool IsPerkSlot() const { return Auto_InedxNumber == MyPerkLink_1 || Auto_InedxNumber == MyPerkLink_2; }
  EquipSlot_new& MainSlot() const;
  bool IsOlderUpgrade() const;
  const Tovar* GetEquippedTovar() const;
  const Tovar* CountedTovar() const { return Enabled ? GetEquippedTovar() : nullptr; }

  // ---- what the captain does with it. Nothing moves: the goods stay in their stack, and count as in use.

  // Looks are changed anywhere, unless the ship wears none but her own; all else where a town refits ships.
  bool MayChange() const;
  // By its kind; upgrades belong into the small slots.
  bool Takes(const Tovar& goods) const;
  // Puts one of this stack into it, in the place of what it holds, and computes the ship anew: she may be
  // another one afterwards. False when it does not take that, or when none of the stack is free.
  bool Equip(int stack);
  // A ship, a flag, a paint and a faction can only be replaced. Where no ornament is, there is one that is
  // not seen.
  bool Unequip();
  bool CanUnequip() const { return StackInItsPlace().has_value(); }
  // The two hold each other's goods then. False when these are not of a kind.
  bool Exchange(EquipSlot_new& other);
  // That ornament, of whatever kind.
  static bool IsNoLook(const Tovar& goods);

  // On the equipment screen it is pressed, something is dropped on it, or what it holds is taken up.
  void CompareClick();
  void TakeDropped(Ref<Drag> thing);
  void BeginDrag();

  Ref<Image> Icon() const;
  Ref<Object> LockCover() const;
  void SetVisible(bool Vis);
  // Makes it the main slot of a group. Its sub-slots are of its kind, and take the next two indices.
  void LinkGroup();

  static void Fields(FieldList& f);

 private:
  // What would be in it without what it holds; none when that has to stay.
  std::optional<int> StackInItsPlace() const;
};
