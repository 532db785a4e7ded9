/*
 * Sets the chosen goods beside one candidate out of a list, and shows their numbers and what a
 * change would do for the ship. UpdateComparedItem1 builds the list, ShowNextItem2 steps through
 * it and ButtonClick records the player's wish; all three end in Refresh, which decides whether
 * the panel is open and then draws it. The drawing relies on item1Tovar, item2Tovar and
 * candidates[current] belonging together, so a change to one of them has to go through Refresh.
 * The numbers travel as Line values from Compared to ShowNumbers, which uses them for the rows and
 * then for the effects. Goods are held by plain pointers and are not owned.
 */
#include "game/outfit/compare_panel.h"

#include <algorithm>

#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/catalogue/tovar.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/fitting.h"
#include "game/outfit/goods_here.h"
#include "game/outfit/goods_list.h"
#include "game/outfit/goods_numbers.h"
#include "game/outfit/info_ship_params_mobile.h"
#include "game/outfit/ship_numbers.h"
#include "game/outfit/small_item_image_setup.h"

static const ComponentClass<ComparedGoods> registeredGoods("ComparedGoods");
static const ComponentClass<ComparedNumber> registeredNumber("ComparedNumber");
static const ComponentClass<ComparePanel, UiPart> registered("ComparePanel");

// ---- one of the two

void ComparedGoods::Fields(FieldList& f) {
  f.Content("Picture", &ComparedGoods::Picture).Optional();
  f.Content("Mark", &ComparedGoods::Mark).Optional();
  f.Content("Title", &ComparedGoods::Title);
  f.Content("Word", &ComparedGoods::Word);
}

void ComparedGoods::Show(const Tovar* goods, std::string_view word, Color color) const {
  ConfigPanel::SetIconTovar(goods, Picture, true);
  if (Mark) Mark->DetectSmallImage(goods);
  Title->SetText(V_Localization::GetTextLang(goods ? goods->_ID : "empty_slot"));
  Word->SetText(word);
  Word->color = color;
}

void ComparedNumber::Fields(FieldList& f) {
  f.Content("hasRoomForUnits", &ComparedNumber::hasRoomForUnits);
  f.Content("Name", &ComparedNumber::Name);
  f.Content("One", &ComparedNumber::One);
  f.Content("Other", &ComparedNumber::Other);
  f.Content("OneIsBetter", &ComparedNumber::OneIsBetter);
  f.Content("OtherIsBetter", &ComparedNumber::OtherIsBetter);
}

// ---- the panel

void ComparePanel::Fields(FieldList& f) {
  f.Content("First", &ComparePanel::First);
  f.Content("Second", &ComparePanel::Second);
  f.Content("Next", &ComparePanel::Next);
  f.Content("CompareBtn", &ComparePanel::CompareBtn);
  f.Content("Goods", &ComparePanel::Goods);
  f.Content("SlotSign", &ComparePanel::SlotSign).Optional();
  f.Content("Lines", &ComparePanel::Lines);
  f.Content("row", &ComparePanel::row);
  f.Content("Effects", &ComparePanel::Effects);
  f.Content("better", &ComparePanel::better);
  f.Content("worse", &ComparePanel::worse);
  f.Content("usual", &ComparePanel::usual);
  f.Operation("ButtonClick", &ComparePanel::ButtonClick);
  f.Operation("ShowNextItem2", &ComparePanel::ShowNextItem2);
}

// Both tests must agree, so a small-slot perk is not set beside other goods of its own type.
bool ComparePanel::CanCompare(const Tovar& one, const Tovar& other) {
  return one._Type == other._Type && one.IsSmallSlotPerk() == other.IsSmallSlotPerk();
}

// What it would take the place of comes first, and then what else he uses.
List<ComparePanel::Candidate> ComparePanel::CandidatesFor(const Tovar& goods, bool isAshore,
                                                          Ref<const EquipSlot_new> wanted) {
  List<Candidate> found;
  if (!goods.IsCompareItem()) return found;
  auto add = [&](const Candidate& next) {
    // The first entry for any goods wins. As slots are added before the holds, goods in use keep
    // their slot even if more of them lie in the hold, and several empty slots, all with null
    // goods, make one candidate.
    if (std::ranges::find(found, next.goods, &Candidate::goods) == found.end()) found.push_back(next);
  };
  auto addSlot = [&](const Ref<EquipSlot_new>& slot) {
    // An empty slot is worth comparing with only for goods whose numbers are added to the ship's.
    const Tovar* used = slot->GetEquippedTovar();
    if (used || IsAddedToShip(goods)) add({used, ItemHolder::Equipped, slot});
  };
  if (Ref<EquipSlot_new> place = Fitting::PlaceFor(goods, wanted)) addSlot(place);
  for (const Ref<EquipSlot_new>& slot : ConfigPanel::Singleton->AllSlots_New)
    if (slot->Visible && slot->Enabled && slot->Takes(goods)) addSlot(slot);
  for (auto [place, holder] : {std::pair{GoodsPlace::Hold, ItemHolder::Trum},
                               {GoodsPlace::Market, ItemHolder::Store},
                               {GoodsPlace::Warehouse, ItemHolder::Warehouse}})
    for (const GoodsEntry& entry : GoodsAt(place)) {
      // Goods seen ashore may lie in the hold already. For equipment that is worth telling, so
      // here the goods may be their own candidate; otherwise they are left out.
      bool isWaiting = isAshore && place == GoodsPlace::Hold && goods.IsEquip();
      bool isItself = entry.goods == &goods && !isWaiting;
      if (!isItself && CanCompare(goods, *entry.goods)) add({entry.goods, holder});
    }
  // Whatever waits in the hold and is better than the first comes before it.
  for (auto next = found.begin(); isAshore && next != found.end(); ++next)
    if (next->holder == ItemHolder::Trum && LeadOf(*next->goods, found.front().goods) > 0)
      std::rotate(found.begin(), next, next + 1);
  return found;
}

void ComparePanel::UpdateComparedItem1(const Tovar* goods, bool isAshore, Ref<const EquipSlot_new> wanted) {
  // Copied before the list is replaced, so that a candidate the player has stepped to stays in
  // view if the new list has it too. At index 0 he has not chosen, and the empty Candidate matches
  // nothing: null goods come only with Equipped.
  Candidate before = current > 0 ? candidates[current] : Candidate{};
  item1Tovar = goods;
  candidates = goods ? CandidatesFor(*goods, isAshore, wanted) : List<Candidate>();
  current = std::max(candidates.IndexOf(before), 0);
  Refresh();
}

void ComparePanel::ShowNextItem2() {
  // Without this the remainder below would divide by zero.
  if (candidates.empty()) return;
  current = (current + 1) % candidates.Count();
  Refresh();
}

Ref<EquipSlot_new> ComparePanel::ComparedPlace() const {
  // Refresh opens the panel only when there are candidates, so an open panel means that current is
  // a valid index.
  Ref<EquipSlot_new> slot = Owner().IsActive() ? candidates[current].slot : nullptr;
  if (!slot || !Fitting::Fits(*item1Tovar, *slot)) return {};
  // An artefact is only compared with others while there is a free slot for it.
  bool isForShip = IsAddedToShip(*item1Tovar) || Fitting::PlaceFor(*item1Tovar)->GetEquippedTovar();
  return isForShip ? slot : nullptr;
}

void ComparePanel::ButtonClick() {
  // The first press gives isWanted a value, and from then on it outranks saysMuch for whatever
  // goods are chosen later.
  isWanted = !Owner().IsActive();
  Refresh();
}

void ComparePanel::Refresh() {
  bool canCompare = !candidates.empty();
  // Null has two meanings here: no candidate at all, or a candidate that is an empty slot.
  // canCompare tells them apart.
  item2Tovar = canCompare ? candidates[current].goods : nullptr;
  CompareBtn->SetActive(canCompare);
  // What somebody sells takes nothing from what he has.
  auto saysMuch = [this] {
    // The optional itself is tested, not its number, so a lead of 0 opens the panel too. It is
    // asked only after canCompare, as it reads candidates[current].
    return candidates[current].holder != ItemHolder::Store && item1Tovar->IsEquip() &&
           LeadOf(*item1Tovar, item2Tovar);
  };
  Owner().SetActive(canCompare && (isWanted ? *isWanted : saysMuch()));
  // The signs and the button are also updated when the panel closes, to clear the one and rename
  // the other. Both read IsActive, so they must come after SetActive.
  ShowSigns();
  NameButton();
  if (!Owner().IsActive()) return;
  ShowGoods();
  ShowNumbers();
}

// By what it leads to. Some have only a picture.
void ComparePanel::NameButton() const {
  bool isOpen = Owner().IsActive();
  const Object& plate = *CompareBtn->Child("Plate");
  V_Localization::ChangeLocaHolder(*plate.Child("Text")->Get<Label>(), isOpen ? "describe" : "compare");
  plate.Child("Icon")->Get<Image>()->SetSprite(Assets::Load<Sprite>(isOpen ? "icons/info" : "icons/compare"));
}

void ComparePanel::ShowGoods() const {
  constexpr const char* verdicts[] = {"compare_worse", "compare_equal", "compare_better"};
  // In the order of ItemHolder, whose value is the index: Store is 2 and gives
  // "compare_on_market". A new holder needs its word at the same position.
  constexpr const char* places[] = {"goods_on_ship", "compare_in_use", "compare_on_market", "goods_ashore"};
  const Color colors[] = {worse, usual, better};
  std::optional<int> lead = LeadOf(*item1Tovar, item2Tovar);
  int verdict = lead > 0 ? 2 : lead == 0 ? 1 : 0, place = static_cast<int>(candidates[current].holder);
  // The same goods on both sides: a verdict would say nothing, so the word tells that he has them
  // aboard.
  bool isWaiting = item1Tovar == item2Tovar && candidates[current].holder == ItemHolder::Trum;
  const char* word = isWaiting ? "compare_aboard" : lead ? verdicts[verdict] : "";
  First->Show(item1Tovar, V_Localization::GetTextLang(word), colors[verdict]);
  Second->Show(item2Tovar, item2Tovar ? V_Localization::GetTextLang(places[place]) : "", usual);
  Next->Owner().SetActive(candidates.Count() > 1);
}

// In the list, and on the slot of the second.
void ComparePanel::ShowSigns() const {
  bool isSeen = Owner().IsActive();
  Ref<EquipSlot_new> slot = isSeen ? candidates[current].slot : nullptr;
  // In the list the second gets a sign only if no slot can wear it, and not when it is the first
  // again, or one entry would have both.
  bool isElsewhere = isSeen && !slot && item2Tovar != item1Tovar;
  Goods->ShowSigns(isSeen ? item1Tovar : nullptr, isElsewhere ? item2Tovar : nullptr);
  if (!SlotSign) return;
  SlotSign->SetActive(static_cast<bool>(slot));
  // There is one sign for all slots, and it moves to whichever holds the second.
  if (slot) SlotSign->SetParent(slot->Owner(), Keep::Local);
}

// ---- the numbers

struct ComparePanel::Line {
  const GoodsNumber* number;
  int one, other;
  std::optional<int> ofShip;  // to which they are added

  // What they weigh is none.
  bool IsMerit() const { return number->plus != GoodsNumber::Plus::Never; }
  // How much of a difference it makes.
  float Weight() const {
    // The difference as a share of the ship's own number, or of the greater of the two when there
    // is none: 30 against 20 on a ship with 200 weighs 10 / 200 = 0.05. Equal numbers and those
    // that are no merit weigh nothing.
    if (!IsMerit() || one == other) return 0;
    int whole = std::abs(ofShip.value_or(std::max(std::abs(one), std::abs(other))));
    // The ship's number for distance leaves out the ball's own range, and a share of it alone
    // would look too great.
    if (number->row == ShipParameters::Distance) whole += InfoShipParamsMobile::RangeOfBall;
    // A ship that has 0 of something gives nothing to divide by, so any change of it counts as
    // much as a fifth.
    constexpr float ofWhatSheLacks = 0.2f;
    return whole == 0 ? ofWhatSheLacks
                      : static_cast<float>(std::abs(one - other)) / static_cast<float>(whole);
  }
  // What only one of them has is all alike: then the greater number is told first.
  std::pair<float, int> Rank() const {
    // Pairs compare by weight first, and by size only when the weights are equal. Size is counted
    // in whole units: 250 with 10 parts is 25.
    return {Weight(), std::max(std::abs(one), std::abs(other)) / number->parts};
  }
};

// What the captain pays stands on the button beside it.
List<ComparePanel::Line> ComparePanel::Compared() const {
  bool isAdded = IsAddedToShip(*item1Tovar);
  List<Line> lines;
  for (const GoodsNumber& number : GoodsNumber::All()) {
    // An empty slot counts as 0, so the first is compared with having nothing.
    int one = number.value(*item1Tovar), other = item2Tovar ? number.value(*item2Tovar) : 0;
    Line line{&number, one, other};
    // A merit is told as soon as either has it, even if both are equal. Other numbers are told
    // only when they differ and there are second goods to differ from.
    bool isTold = line.IsMerit() ? one != 0 || other != 0 : one != other && item2Tovar;
    if (!*number.name || number.IsPrice() || !isTold) continue;
    // Where ofShip stays empty, Weight measures the two against each other and ShowEffect shows
    // their own numbers.
    if (isAdded && (number.ofShip || number.row)) line.ofShip = ShipNumbers::Of(number);
    lines.push_back(line);
  }
  return lines;
}

// What makes the least difference is left out when there is no room for all.
void ComparePanel::ShowNumbers() {
  auto makeRow = [this] { rows.push_back(World::Copy(*row, Lines->Owner())->Get<ComparedNumber>()); };
  // One row has to exist before the room can be measured by its height. Rows are kept for later
  // goods, and those not needed are hidden.
  if (rows.empty()) makeRow();
  // Only whole rows count: a height of 300 with rows of 40 has room for 7, and of ten lines the
  // three with the lowest rank go.
  int room = static_cast<int>(Lines->Height() / UiRect::Of(rows[0]->Owner())->Height());
  List<Line> lines = Compared();
  while (lines.Count() > room) lines.erase(std::ranges::min_element(lines, {}, &Line::Rank));
  while (rows.Count() < lines.Count()) makeRow();
  for (int i = 0; i < rows.Count(); ++i) {
    rows[i]->Owner().SetActive(i < lines.Count());
    if (i < lines.Count()) ShowNumber(lines[i], *rows[i]);
  }

  // What goes into a free slot takes nothing away.
  if (candidates[current].slot && !ComparedPlace()) lines.clear();
  // Sorted only now that the rows are filled: they keep the order of GoodsNumber::All(), while the
  // effects begin with the greatest change.
  std::ranges::stable_sort(lines, std::greater(), &Line::Rank);
  for (int i = 0; i < Effects.Count(); ++i) {
    // Lines without weight sort to the end, so the labels left over are hidden along with those
    // beyond the list.
    bool isSeen = i < lines.Count() && lines[i].Weight() > 0;
    Effects[i]->Owner().SetActive(isSeen);
    if (isSeen) ShowEffect(lines[i], *Effects[i]);
  }
}

static std::string TextOf(const GoodsNumber& number, const Tovar* goods, bool withUnit = true) {
  // Zero is shown as a dash, the same as no goods at all.
  return goods && number.value(*goods) != 0 ? number.Text(*goods, withUnit) : "–";
}

// What only one of them has is measured against nothing.
void ComparePanel::ShowNumber(const Line& line, const ComparedNumber& where) const {
  const GoodsNumber& number = *line.number;
  auto show = [&](const Tovar* goods, int value, int rival, Label& label, Object& arrow) {
    // A zero is not praised for beating a harm; the harm is marked instead. Where more is better,
    // -5 against 0 is coloured worse and the 0 stays usual, without an arrow. With 5 against 3 the
    // 5 is better, and the 3 stays usual because its rival is not 0.
    bool isBetter = value != 0 && number.IsBetter(value, rival);
    bool isHarm = rival == 0 && line.IsMerit() && number.IsBetter(rival, value);
    label.SetText(TextOf(number, goods, where.hasRoomForUnits));
    label.color = isBetter ? better : isHarm ? worse : usual;
    arrow.SetActive(isBetter);
  };
  where.Name->SetText(V_Localization::GetTextLang(number.name));
  show(item1Tovar, line.one, line.other, *where.One, *where.OneIsBetter);
  show(item2Tovar, line.other, line.one, *where.Other, *where.OtherIsBetter);
}

// From what he has now to what he would have: of the whole ship, if she uses the second.
void ComparePanel::ShowEffect(const Line& line, Label& where) const {
  const GoodsNumber& number = *line.number;
  std::string before = TextOf(number, item2Tovar), after = TextOf(number, item1Tovar);
  // Only what is in use is part of the ship's number and can be taken out of it: 200 with 30 in
  // place of 20 reads 200 → 210. For an empty slot the second is 0. Otherwise the goods' own
  // numbers stay.
  if (line.ofShip && candidates[current].holder == ItemHolder::Equipped) {
    before = ShipNumbers::Text(number, *line.ofShip);
    after = ShipNumbers::Text(number, *line.ofShip + line.one - line.other);
  }
  where.SetText(V_Localization::GetTextLang(number.name) + "  " + before + " → " + after);
  where.color = number.IsBetter(line.one, line.other) ? better : worse;
}
