#pragma once

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/catalogue/slot_type.h"

class CustomizeEquipSlotMobile;
class CustomizeItemMobile;
class DealButton;
class EquipSlot_new;
class Label;
class ShowpieceRow;
struct Showpiece;
struct Tovar;

// The view of the shipyard in which the captain paints and adorns his ship. She wears at once whatever he
// touches, and takes it off when he leaves without it.
class ConfigCustomizeLooks : public Component {
 public:
  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

  // A tile has been touched, is chosen now, or was pressed.
  void Preview(Ref<CustomizeItemMobile> tile);
  void ShowChosen(Ref<CustomizeItemMobile> tile);
  void PutOn(Ref<CustomizeItemMobile> tile);
  // For the buttons beside the ship.
  void PutOnChosen();
  void TakeOff();
  void Buy();
  // For a handbill.
  void RewardVideoOnClick();
  // The first press leads to what else she could wear there, the next one takes off what she has.
  void PressSlot(EquipSlot_new& slot);

 private:
  using SlotType = KOR_global::SlotType;

  EquipSlot_new& SlotOf(SlotType wanted) const;
  List<Showpiece> Pieces() const;
  void Refresh();
  void LetOwnedBeDragged() const;
  void Offer(const Ref<CustomizeItemMobile>& tile) const;
  void BuyAndWear(const Tovar& goods);
  void Wear(const Tovar& goods);

  List<Ref<CustomizeEquipSlotMobile>>
      customizeEquipSlots;  // in the order in which the tiles have their kinds
  Ref<ShowpieceRow> Row;
  // Of what is chosen: its kind, its name, what it is for, and where it is.
  Ref<Label> Kind, Name, Words, State;
  Ref<DealButton> BuyIt;
  Ref<Object> ReadForIt, PutOnIt, TakeOffIt;
  Color good, bad;
  SlotType kind = SlotType::Flag;  // at which he looks
};
