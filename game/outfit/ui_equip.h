#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "game/catalogue/slot_type.h"
#include "game/core/in_game_events.h"

class Button;
class ComparePanel;
class Drag;
class EquipSlot_new;
class GoodsDescription;
class GoodsLines;
class GoodsList;
class HelpContentData;
class Label;
class ShipNumbers;
class Toggle;
class ToggleGroup;
struct GoodsEntry;
struct Tovar;

// The screen on which the ship is fitted out: her slots, and beside them what lies in the hold and would fit.
// Either goods of the hold are chosen, and the slots that take them shine, or a slot is. Where no town refits
// ships it is only there to look at.
class UI_Equip : public Component {
 public:
  static inline Ref<UI_Equip> singleton;

  // Lessons take them by their places: first three for sails and three for cannons. Of each, the second list
  // has the two small ones.
  List<Ref<EquipSlot_new>> Slots, SlotsExtentions;

  // A slot takes the chosen goods, or shows what it holds and what would fit there.
  void ClickSlot(EquipSlot_new& slot);
  // Goods of the hold, or of another slot.
  void Drop(Drag& thing, EquipSlot_new& place);
  // What a slot has held is taken off.
  void DropBeside(Ref<Drag> thing);
  void TakeUp(EquipSlot_new& slot);

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override;
  void OnLate() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  void OnItemsCountChanged(InGameEventValue) { isOutdated = true; }
  void OnChosen() { hasChosen = true; }

  // ---- what the buttons do
  void ShowKind(int next);
  void Equip();
  void Unequip();
  void ClickMainSlot();
  void ClickPerkSlot_1();
  void ClickPerkSlot_2();
  void ClickPlate(int plate);
  void ComparePanelToggle();
  void GoToMarket();
  void PutDown();

  bool MayChange() const;
  // Where these goods of the hold would go.
  Ref<EquipSlot_new> PlaceFor(const Tovar& goods) const;
  void Put(int stack, EquipSlot_new& slot);
  // What has become of the ship since then.
  void Tell(const ShipNumbers& before, EquipSlot_new& slot);
  // What the last change there has done is still told: beside numbers that have fallen, an arrow would say
  // the contrary.
  bool IsToldOf(const EquipSlot_new& slot) const;

  // ---- what is shown
  List<GoodsEntry> GoodsThatFit();
  void CheckItems();
  void FollowCursor();
  // The chosen goods, but while another slot is framed that does not take them.
  const GoodsEntry* Told() const;
  void ShowChosen();
  void ShowSlots() const;
  void ShowPlates(const Tovar* fromHold) const;
  void Describe(const Tovar* goods, bool isInHold) const;
  // Keys.
  std::string WhyNot(const Tovar& goods, bool isInHold) const;
  std::string Advice() const;

  Ref<ToggleGroup> Kinds;
  List<Ref<Toggle>> Kind;
  Ref<GoodsList> Goods;
  Ref<Object> Nothing, ToMarket;  // where the list is empty
  Ref<ComparePanel> comparePanel;
  Ref<GoodsDescription> About;
  List<Ref<Object>> Plates;  // the chosen slot, and its two small ones
  Ref<Button> EquipBTN, UnequipBTN;
  Ref<Label> Hindrance;     // in their place: why neither can be done
  Ref<GoodsLines> Outcome;  // of the last change, for some seconds; else there is
  Ref<Label> Hint;
  Ref<HelpContentData> HelpData;
  // Around slots that take the chosen goods, and around the chosen slot.
  Color colorCategorySelected, colorDescribedSlot;

  KOR_global::SlotType kind = KOR_global::SlotType::NONE;  // that is listed; all of them
  Ref<EquipSlot_new> fitting;                              // only what fits there is listed
  Ref<EquipSlot_new> described, carried;
  Ref<EquipSlot_new> changed;           // of which the outcome tells
  Ref<EquipSlot_new> framed;            // by keys or pad, until they are at the goods again
  bool wasAtGoods = false;              // a frame ago
  List<Ref<EquipSlot_new>> improvable;  // by what lies in the hold
  bool hasOthers = false;               // there, neither better nor worse: artefacts
  bool isOutdated = false;              // goods have come or gone,
  bool hasChosen = false;               // or others are chosen
  bool isOpening = false;
  double toldUntil = 0;  // in real time
};
