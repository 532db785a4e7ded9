/*
 * Runs the screen on which goods from the hold go into the ship's slots and out again, by button,
 * click or drag. Each way ends in a change of a slot, and Tell then shows how the ship's numbers
 * have moved. Lists and panels are not rebuilt on the spot: flags gather what has happened, and
 * OnLate first renews the goods, then follows the cursor and then draws what is chosen. The goods
 * chosen in the list and the described slot decide together what the panels tell, with the slot's
 * own contents shown when no goods are told.
 */
#include "game/outfit/ui_equip.h"

#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/interface/toggle.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/fields.h"
#include "game/catalogue/tovar.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/control/v_input.h"
#include "game/events/events.h"
#include "game/events/harbour_terms.h"
#include "game/events/nearest_town.h"
#include "game/loc/v_localization.h"
#include "game/outfit/compare_panel.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/fitting.h"
#include "game/outfit/goods_description.h"
#include "game/outfit/goods_here.h"
#include "game/outfit/goods_lines.h"
#include "game/outfit/goods_list.h"
#include "game/outfit/goods_numbers.h"
#include "game/outfit/predlog_item.h"
#include "game/outfit/ship_numbers.h"
#include "game/trade/ui_hold.h"
#include "game/ui/drag.h"
#include "game/ui/help_content.h"
#include "game/ui/hud/new_ui_aditional.h"

static const ComponentClass<UI_Equip> registered("UI_Equip");

using KOR_global::SlotType;

void UI_Equip::Fields(FieldList& f) {
  f.Content("Slots", &UI_Equip::Slots);
  f.Content("Kinds", &UI_Equip::Kinds);
  f.Content("Kind", &UI_Equip::Kind);
  f.Content("Goods", &UI_Equip::Goods);
  f.Content("Nothing", &UI_Equip::Nothing);
  f.Content("ToMarket", &UI_Equip::ToMarket);
  f.Content("comparePanel", &UI_Equip::comparePanel);
  f.Content("About", &UI_Equip::About);
  f.Content("Plates", &UI_Equip::Plates);
  f.Content("EquipBTN", &UI_Equip::EquipBTN);
  f.Content("UnequipBTN", &UI_Equip::UnequipBTN);
  f.Content("Hindrance", &UI_Equip::Hindrance);
  f.Content("Outcome", &UI_Equip::Outcome);
  f.Content("Hint", &UI_Equip::Hint);
  f.Content("HelpData", &UI_Equip::HelpData);
  f.Content("colorCategorySelected", &UI_Equip::colorCategorySelected);
  f.Content("colorDescribedSlot", &UI_Equip::colorDescribedSlot);
  f.Operation("ShowKind", &UI_Equip::ShowKind);
  f.Operation("OnChosen", &UI_Equip::OnChosen);
  f.Operation("Equip", &UI_Equip::Equip);
  f.Operation("Unequip", &UI_Equip::Unequip);
  f.Operation("ClickMainSlot", &UI_Equip::ClickMainSlot);
  f.Operation("ClickPerkSlot_1", &UI_Equip::ClickPerkSlot_1);
  f.Operation("ClickPerkSlot_2", &UI_Equip::ClickPerkSlot_2);
  f.Operation("ComparePanelToggle", &UI_Equip::ComparePanelToggle);
  f.Operation("GoToMarket", &UI_Equip::GoToMarket);
  f.Operation("DropBeside", &UI_Equip::DropBeside);
  f.Operation("PutDown", &UI_Equip::PutDown);
}

void UI_Equip::OnCreated() {
  singleton = this;
  // The search below a slot can find the slot itself, which must not be counted among the small
  // ones.
  for (const Ref<EquipSlot_new>& slot : Slots)
    for (const Ref<EquipSlot_new>& each : slot->Owner().GetAllBelow<EquipSlot_new>(Among::All))
      if (each != slot) SlotsExtentions.push_back(each);
  InGameEventManager::Subsribe(InGameEvents::OnItemsCountChanged,
                               Hears<&UI_Equip::OnItemsCountChanged>(this));
  V_Localization::LanguageChanged.Add(this, [this] { isOutdated = true; });
}

void UI_Equip::OnDestroyed() {
  InGameEventManager::Unsubsribe(InGameEvents::OnItemsCountChanged,
                                 Hears<&UI_Equip::OnItemsCountChanged>(this));
}

// What would better the ship is chosen already.
void UI_Equip::OnEnabled() {
  ConfigPanel::CurrentHelpDataMobile = HelpData;
  Kinds->ChooseSilently(0);
  kind = SlotType::NONE;
  described = Slots[0];
  // Cleared before the list is opened, because GoodsThatFit filters by the slot that is being
  // fitted before it looks at the kind.
  carried = fitting = framed = {};
  wasAtGoods = false;
  // Ends the message of an earlier visit, which would otherwise keep goods for the slot changed
  // then from being marked as better.
  toldUntil = 0;
  // Makes the first OnLate leave the choice pending, and the frame after it fills the panels.
  isOpening = true;
  Goods->Open(GoodsThatFit());
  auto better = std::ranges::find(Goods->Entries(), true, &GoodsEntry::isBetter);
  bool isThereOne = better != Goods->Entries().end();
  Goods->Choose(isThereOne ? static_cast<int>(better - Goods->Entries().begin()) : -1);
}

// Whoever goes through the slots by keys or pad reads of the one that is framed, and goes on from there to
// what can be done with it.
void UI_Equip::FollowCursor() {
  const UiCursor& cursor = *V_input::singletone->Gamepad_Cursor;
  Ref<Object> under = cursor.IsShown() ? cursor.Under() : nullptr;
  Ref<EquipSlot_new> slot = under ? under->Get<EquipSlot_new>() : nullptr;
  bool isAtGoods = under && under->IsBelow(Goods->Owner()), isElsewhere = under && !slot && !isAtGoods;
  // Goods that he has only read of on his way to the slots are not meant for them.
  bool hasPassed = std::exchange(wasAtGoods, isAtGoods) && slot;
  if (hasPassed && Goods->Chosen() && !Goods->Chosen()->isBetter) Goods->Choose(-1);
  // On its way to the buttons the cursor leaves the framed slot as it is, so that they still act
  // on it. Over the goods, or when the cursor is hidden, there is no slot and the frame is given
  // up.
  if (isElsewhere || slot == framed) return;
  framed = slot;
  if (slot) described = slot;
  OnChosen();
}

const GoodsEntry* UI_Equip::Told() const {
  const GoodsEntry* entry = Goods->Chosen();
  // With a slot framed, the chosen goods are told only if they could go into it now. Otherwise the
  // panels turn to the described slot.
  return entry && (!framed || (MayChange() && Fitting::Fits(*entry->goods, *framed))) ? entry : nullptr;
}

void UI_Equip::OnLate() {
  // Comes before the drawing, so that the panels never show goods that this renewal has just
  // removed.
  if (std::exchange(isOutdated, false)) CheckItems();
  FollowCursor();
  // The frame that opens the screen has enough to do.
  if (!std::exchange(isOpening, false) && std::exchange(hasChosen, false)) ShowChosen();
  const bool isTold = Time::Real() < toldUntil;
  // The message has just run out. The goods are gone through once more in the next frame, since
  // the marks for the changed slot were held back while it stood.
  if (Outcome->Owner().IsActive() && !isTold) isOutdated = true;
  Outcome->Owner().SetActive(isTold);
  Hint->Owner().SetActive(!isTold);
}

// The helm has to show what she carries now.
void UI_Equip::OnDisabled() {
  if (!Owner().IsActive()) NewControlling::singletone->UpdatemainPanel();
}

// ---- what lies in the hold and would fit

// In the order of their kinds.
List<GoodsEntry> UI_Equip::GoodsThatFit() {
  // Besides the list this renews the slots that could be bettered, the flag for other goods and
  // the buttons of the kinds. All of these are reckoned from the whole hold, before the filter
  // below narrows it to one slot or kind.
  List<GoodsEntry> all = GoodsAt(GoodsPlace::Hold);
  std::erase_if(all, [](const GoodsEntry& entry) { return !entry.goods->IsEquip(); });
  improvable.clear();
  hasOthers = false;
  for (GoodsEntry& entry : all) {
    Ref<EquipSlot_new> place = Fitting::PlaceToBetter(*entry.goods);
    // While the outcome for a slot is being told, goods for that slot are not marked. The slot
    // itself still goes among the improvable ones.
    entry.isBetter = place && !IsToldOf(*place);
    if (place) improvable.push_back(place);
    place = Fitting::PlaceFor(*entry.goods);
    // Goods that have a place but no lead over what is in it. Advice speaks of them when nothing
    // would better the ship.
    hasOthers |= place && !LeadOf(*entry.goods, place->GetEquippedTovar());
  }
  auto kindOf = [](const GoodsEntry& entry) { return entry.goods->_Type; };
  // Number 0 stands for all kinds and is left alone. The kind that is open can still be pressed
  // after its last goods have gone.
  for (int i = 1; i < Kind.Count(); ++i) {
    auto each = static_cast<SlotType>(i);
    Kind[i]->interactable = each == kind || std::ranges::count(all, each, kindOf) > 0;
  }
  std::erase_if(all, [this](const GoodsEntry& entry) {
    // A slot that is being fitted goes before the kind, and without either everything stays.
    return fitting ? !fitting->Takes(*entry.goods) : kind != SlotType::NONE && entry.goods->_Type != kind;
  });
  // In the place of what he has just fitted lies what betters her next, and not what he has taken off.
  std::ranges::stable_sort(
      all, {}, [kindOf](const GoodsEntry& entry) { return std::pair(!entry.isBetter, kindOf(entry)); });
  return all;
}

// Nothing is chosen in the place of what has gone.
void UI_Equip::CheckItems() {
  // The goods are kept and not the entry, since the update may replace the entries.
  const Tovar* before = Goods->Chosen() ? Goods->Chosen()->goods : nullptr;
  Goods->Update(GoodsThatFit());
  if (Goods->Chosen() && Goods->Chosen()->goods != before) Goods->Choose(-1);
}

void UI_Equip::ShowKind(int next) {
  kind = static_cast<SlotType>(next);
  // A slot still being fitted would outweigh the kind that was just picked.
  fitting = framed = {};
  Goods->Open(GoodsThatFit());
}

void UI_Equip::GoToMarket() {
  NEW_UI_aditional::singletne->onHoldPointUP(static_cast<int>(GoodsPlace::Market));
  UI_Hold::singletne->ShowGoodsFor(*described);
}

// ---- into the slots, and out of them

bool UI_Equip::IsToldOf(const EquipSlot_new& slot) const {
  return changed == &slot && Time::Real() < toldUntil;
}

// The first slot answers for all of them.
bool UI_Equip::MayChange() const { return Slots[0]->MayChange(); }

Ref<EquipSlot_new> UI_Equip::PlaceFor(const Tovar& goods) const {
  // The slot that is open for comparison goes first, so that the goods land where the numbers were
  // compared.
  Ref<EquipSlot_new> compared = comparePanel->ComparedPlace();
  return compared ? compared : Fitting::PlaceFor(goods, fitting);
}

void UI_Equip::ClickSlot(EquipSlot_new& slot) {
  const GoodsEntry* entry = Goods->Chosen();
  // With fitting goods chosen, the click puts them in. Otherwise it narrows the list to what this
  // slot takes.
  if (entry && MayChange() && Fitting::Fits(*entry->goods, slot)) return Put(entry->index, slot);
  described = fitting = slot;
  kind = slot.EquipType;
  Kinds->ChooseSilently(static_cast<float>(kind));
  Goods->Open(GoodsThatFit());
  // Without chosen goods the panels describe what is in the slot that was clicked.
  Goods->Choose(-1);
}

void UI_Equip::Equip() {
  const GoodsEntry* entry = Goods->Chosen();
  if (Ref<EquipSlot_new> place = entry ? PlaceFor(*entry->goods) : nullptr) Put(entry->index, *place);
}

void UI_Equip::Unequip() {
  ShipNumbers before;
  if (described->Unequip()) Tell(before, *described);
}

void UI_Equip::Put(int stack, EquipSlot_new& slot) {
  // The numbers have to be taken before the slot changes, or there would be nothing to compare
  // with. The same holds for taking off and for exchanging.
  ShipNumbers before;
  if (slot.Equip(stack)) Tell(before, slot);
}

void UI_Equip::Tell(const ShipNumbers& before, EquipSlot_new& slot) {
  constexpr double seconds = 7;
  List<GoodsLine> changes = before.ChangesSince();
  // When no number has moved, the time is zero and the advice stays in place of an empty message.
  toldUntil = changes.empty() ? 0 : Time::Real() + seconds;
  Outcome->Show(changes);
  described = changed = slot;
  isOutdated = true;
  Goods->Choose(-1);
}

// ---- by dragging

void UI_Equip::TakeUp(EquipSlot_new& slot) {
  // While a thing is carried, the slots that could take it are lit instead of those for the chosen
  // goods.
  carried = slot;
  OnChosen();
}

void UI_Equip::PutDown() {
  carried = {};
  OnChosen();
}

void UI_Equip::Drop(Drag& thing, EquipSlot_new& place) {
  Ref<EquipSlot_new> from = thing.Owner().GetAbove<EquipSlot_new>();
  Ref<PredlogItem> cell = thing.Owner().GetAbove<PredlogItem>();
  // A dragged thing comes either out of a slot or out of a cell of the list. With neither above it
  // there are no goods, and the drop does nothing.
  const Tovar* goods = from ? from->GetEquippedTovar() : cell ? cell->GetTovar() : nullptr;
  if (!goods || from == &place || !MayChange()) return;
  bool isTaker = place.Takes(*goods);
  // Keeps an upgrade that is dropped on its own main slot where it is, instead of moving it to the
  // small slot beside it.
  if (from && !isTaker && from->MyMainLink == place.MyMainLink) return;
  // An upgrade that is dropped on a main slot goes into one of the small ones beside it.
  Ref<EquipSlot_new> taker = isTaker ? &place : Fitting::PlaceWithin(place, *goods);
  // What comes out of a slot and finds no place is taken off. What comes from the list simply
  // stays in the hold.
  if (!taker) return from ? DropBeside(thing) : void();
  thing.FlyTo(*UiRect::Of(taker->Owner()));
  if (cell) return Put(cell->MyIndex_Slot, *taker);
  ShipNumbers before;
  if (from->Exchange(*taker)) Tell(before, *taker);
}

void UI_Equip::DropBeside(Ref<Drag> thing) {
  Ref<EquipSlot_new> from = thing->Owner().GetAbove<EquipSlot_new>();
  // Goods from the list already lie in the hold, so dropping them there changes nothing.
  if (!from) return;
  thing->FlyTo(Goods->Rectangle());
  // Unequip works on the described slot, so that has to be this one first.
  described = from;
  Unequip();
}

// ---- what is chosen

static List<const Tovar*> GoodsFor(const EquipSlot_new& slot) {
  List<const Tovar*> fitting;
  for (const Tovar& goods : TowarListLoad::singletone->Tovars)
    if (slot.Takes(goods)) fitting.push_back(&goods);
  return fitting;
}

static bool IsSoldHere(const List<const Tovar*>& anyOf) {
  return std::ranges::any_of(anyOf, [](const Tovar* goods) { return IsOnMarketHere(*goods); });
}

void UI_Equip::ShowChosen() {
  const GoodsEntry* entry = Told();
  const Tovar* fromHold = entry ? entry->goods : nullptr;
  ShowSlots();
  ShowPlates(fromHold);
  // Describe and Advice ask this panel through PlaceFor which slot is compared, so it is brought
  // up to date before them.
  comparePanel->UpdateComparedItem1(fromHold, false, fitting);
  Describe(fromHold ? fromHold : described->GetEquippedTovar(), fromHold);
  bool isEmpty = Goods->Entries().empty();
  Goods->Owner().SetActive(!isEmpty);
  Nothing->SetActive(isEmpty);
  ToMarket->SetActive(Events::InTown_serv_market && IsSoldHere(GoodsFor(*described)));
  Hint->SetText(Advice());
}

void UI_Equip::ShowSlots() const {
  const GoodsEntry* entry = Goods->Chosen();
  const Tovar* offered = carried ? carried->GetEquippedTovar() : entry ? entry->goods : nullptr;
  auto show = [&](EquipSlot_new& slot) {
    bool takes = offered && MayChange() && Fitting::Fits(*offered, slot);
    Ref<Image> frame = slot.Owner().Child("Frame")->Get<Image>();
    frame->color = takes ? colorCategorySelected : colorDescribedSlot;
    // Slots that take the offered goods are framed. The described one gets its own frame only when
    // nothing is offered.
    frame->Owner().SetActive(takes || (!offered && described == &slot));
    slot.Owner().Child("Better")->SetActive(improvable.Contains(&slot) && !IsToldOf(slot));
    slot.Icon()->Get<Drag>()->SetEnabled(slot.GetEquippedTovar() && MayChange());
  };
  for (const Ref<EquipSlot_new>& slot : Slots) show(*slot);
  for (const Ref<EquipSlot_new>& slot : SlotsExtentions) show(*slot);
}

// The slot as it stands among the others, with its two small ones.
void UI_Equip::ShowPlates(const Tovar* fromHold) const {
  const auto& slots = ConfigPanel::Singleton->AllSlots_New;
  for (int i = 0; i < Plates.Count(); ++i) {
    // A main slot is followed in the list by its small ones: with a main link of 3, the plates
    // stand for slots 3, 4 and 5. ClickPlate counts in the same way.
    const EquipSlot_new& slot = *slots[described->MyMainLink + i];
    Image& icon = *Plates[i]->Child("Icon")->Get<Image>();
    icon.SetSprite(fromHold ? ConfigPanel::GetIconTovar(fromHold) : slot.Icon()->GetSprite());
    // Goods from the hold belong to no group of slots yet, so the first plate alone shows them.
    Plates[i]->SetActive(i == 0 || !fromHold);
    Plates[i]->Child("Chosen")->SetActive(!fromHold && described == &slot);
  }
}

// What they weigh and cost is of no interest here.
static List<GoodsLine> NumbersOf(const Tovar& goods) {
  List<GoodsLine> lines;
  // Numbers without a name, those that never carry a plus and those that are zero for these goods
  // are left out.
  for (const GoodsNumber& number : GoodsNumber::All())
    if (*number.name && number.plus != GoodsNumber::Plus::Never && number.value(goods) != 0)
      lines.push_back({V_Localization::GetTextLang(number.name), number.Text(goods)});
  return lines;
}

static std::string WhereSoldFor(const EquipSlot_new& slot) {
  List<const Tovar*> fitting = GoodsFor(slot);
  if (IsSoldHere(fitting)) return V_Localization::GetTextLang("sold_here");
  std::string harbour = NearestTown::That([&](const CMD& town) {
    return std::ranges::any_of(fitting,
                               [&](const Tovar* goods) { return HarbourTerms::Sells(town, *goods); });
  });
  return harbour.empty() ? V_Localization::GetTextLang("sold_nowhere")
                         : FillPlaceholder(V_Localization::GetTextLang("sold_in"), 0, harbour);
}

void UI_Equip::Describe(const Tovar* goods, bool isInHold) const {
  if (goods)
    About->Show(*goods, NumbersOf(*goods));
  else
    About->Tell("slot_free", described->IsPerkSlot()
                                 ? "slot_for_upgrade"
                                 : "slot_for_" + ToText(static_cast<int>(described->EquipType)));
  // This is the key of a text, and an empty one means that nothing hinders. Where no change is
  // allowed it stays empty, and both buttons are hidden all the same.
  std::string hindrance = goods && MayChange() ? WhyNot(*goods, isInHold) : "";
  bool mayMove = MayChange() && hindrance.empty();
  EquipBTN->Owner().SetActive(isInHold && mayMove);
  // Goods told from the hold are the chosen entry, so there is one to ask here.
  const char* plate = isInHold && Goods->Chosen()->isBetter ? "interface/button-green" : "interface/button";
  EquipBTN->Owner().Child("Plate")->Get<Image>()->SetSprite(Assets::Load<Sprite>(plate));
  UnequipBTN->Owner().SetActive(goods && !isInHold && mayMove);
  // Not a hindrance but a hint that the hold has something for this empty slot. It goes before the
  // harbours that sell such goods.
  if (!goods && improvable.Contains(described)) hindrance = "slot_wanted";
  Hindrance->SetText(!hindrance.empty() ? V_Localization::GetTextLang(hindrance)
                     : goods            ? ""
                                        : WhereSoldFor(*described));
}

std::string UI_Equip::WhyNot(const Tovar& goods, bool isInHold) const {
  if (!isInHold || PlaceFor(goods)) return "";
  auto takes = [&goods](const Ref<EquipSlot_new>& slot) { return slot->Visible && slot->Takes(goods); };
  // A visible slot takes such goods, yet no place was found: the slots are at fault in the first
  // case for what they hold, in the second for not being there.
  bool hasSlot = std::ranges::any_of(ConfigPanel::Singleton->AllSlots_New, takes);
  return hasSlot ? "slots_hold_same" : "slots_lacking";
}

std::string UI_Equip::Advice() const {
  const GoodsEntry* entry = Goods->Chosen();
  // Goods that are no betterment get a warning of what they would push out. If their place is
  // empty, the general advice follows.
  Ref<EquipSlot_new> place = entry && !entry->isBetter && MayChange() ? PlaceFor(*entry->goods) : nullptr;
  if (const Tovar* held = place ? place->GetEquippedTovar() : nullptr)
    return FillPlaceholder(V_Localization::GetTextLang("takes_place_of"), 0,
                           V_Localization::GetTextLang(held->_ID));
  if (MayChange())
    return V_Localization::GetTextLang(!improvable.empty() ? "better_aboard"
                                       : hasOthers         ? "others_aboard"
                                                           : "nothing_better");
  std::string reason = V_Localization::GetTextLang(Events::InTown ? "no_refit_here" : "no_refit_at_sea");
  std::string where = NearestTown::WhereToRefit();
  return where.empty() ? reason : reason + "\n" + where;
}

void UI_Equip::ClickMainSlot() { ClickPlate(0); }
void UI_Equip::ClickPerkSlot_1() { ClickPlate(1); }
void UI_Equip::ClickPerkSlot_2() { ClickPlate(2); }

void UI_Equip::ClickPlate(int plate) {
  // While goods from the hold are told, the plate shows them and not a slot, so a click on it does
  // nothing.
  if (!Told()) ClickSlot(*ConfigPanel::Singleton->AllSlots_New[described->MyMainLink + plate]);
}

void UI_Equip::ComparePanelToggle() { comparePanel->ButtonClick(); }
