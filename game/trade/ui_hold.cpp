/*
 * Lists the goods of one place, the hold, the warehouse or the market as WindowType says, and
 * deals with the chosen pile. Opening fills the list and chooses a pile; ShowChosen describes it
 * and picks an amount, and SetAmount redraws what can be done with that many. News of gold, prices
 * or language only marks the window as outdated, and OnLate rebuilds it once. A press asks
 * DealsNow what is possible here, may put a question first, and the deal checks again when the
 * answer comes, as things may have changed meanwhile.
 */
#include "game/trade/ui_hold.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <tuple>
#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/interface/toggle.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/fields.h"
#include "game/catalogue/items_table.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/v_input.h"
#include "game/core/extensions.h"
#include "game/core/whereabouts.h"
#include "game/events/events.h"
#include "game/events/goals.h"
#include "game/events/gold_rush_event.h"
#include "game/events/nearest_town.h"
#include "game/events/new_event.h"
#include "game/loc/named_value.h"
#include "game/loc/v_localization.h"
#include "game/outfit/compare_panel.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/deal_button.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/fitting.h"
#include "game/outfit/goods_description.h"
#include "game/outfit/goods_here.h"
#include "game/outfit/goods_lines.h"
#include "game/outfit/goods_list.h"
#include "game/outfit/goods_numbers.h"
#include "game/outfit/large_sum.h"
#include "game/outfit/price_here.h"
#include "game/save/profile_news.h"
#include "game/save/save_data_profile.h"
#include "game/trade/provisions.h"
#include "game/ui/help_content.h"
#include "game/ui/v_message.h"

static const ComponentClass<UI_Hold> registered("UI_Hold");

namespace {

using KOR_global::SlotType;

// Button 0 of Trum_Categories; button i stands for category i + 1.
constexpr int AllGoods = 1;
// How long presses are swallowed after something else has come under the finger or the cursor.
// Rests() starts it anew.
constexpr double Rest = 0.8;  // real seconds

// WindowType must hold a value of GoodsPlace; OnEnabled also picks the title by it.
GoodsPlace Place() { return static_cast<GoodsPlace>(UI_Hold::WindowType); }
// In a market these are the stacks of the hold: what he already carries, not what is for sale.
int PlaceOfStacks() {
  return Place() == GoodsPlace::Warehouse ? Events::InTown_SAVEINDEX : SaveDataProfile::Hold;
}
const SaveDataProfile& Profile() { return ConfigPanel::Singleton->Profile(); }

// Factions are sold, and then lie with the ship's looks.
bool IsShown(const GoodsEntry& entry) {
  // Holds for the list of all goods alone; the other shelves take whatever their kinds name.
  return entry.goods->_Type <= SlotType::Canonballs ||
         (Place() == GoodsPlace::Market && entry.goods->_Type == SlotType::Fraction);
}

List<GoodsEntry> InCategory(int category, const List<GoodsEntry>& goods) {
  List<GoodsEntry> found;
  if (category == AllGoods) std::ranges::copy_if(goods, std::back_inserter(found), IsShown);
  // Several kinds may share a shelf, and then follow one another in the order of the table. None
  // may stand on the shelf of all goods, or its piles would be listed twice.
  for (const ItemsTable::GoodsKind& kind : ItemsTable::Kinds)
    if (kind.shelf == category)
      std::ranges::copy_if(goods, std::back_inserter(found),
                           [&](const GoodsEntry& entry) { return entry.goods->_Type == kind.value; });
  return found;
}

// Where goods find a place on his ship: what he buys is fitted at once if it has a free slot.
std::string PlaceToFit(const Tovar& goods) {
  if (Place() == GoodsPlace::Warehouse || !goods.IsEquip()) return {};
  const bool isBought = Place() == GoodsPlace::Market;
  // For small perks no slot is looked up, so none is promised as free. Bought ones still go on to
  // the advice where to refit.
  Ref<EquipSlot_new> place = goods.IsSmallSlotPerk() ? nullptr : Fitting::PlaceFor(goods);
  if (isBought && place && !place->GetEquippedTovar())
    return V_Localization::GetTextLang("goods_fitted_in") + ": " + V_Localization::GetTextLang("slot_free");
  // What he buys is always worth the advice; what lies in the hold only if it would better a slot.
  // Where he can refit in this town, none is given.
  bool isWanted = isBought || Fitting::PlaceToBetter(goods);
  return isWanted && !Events::InTown_serv_reconfig ? NearestTown::WhereToRefit() : "";
}

// How many he has, and what all of them bring and weigh. What he buys may be in use at once.
List<GoodsLine> LinesHere(const Tovar& goods) {
  List<GoodsLine> lines;
  auto tell = [&lines](const char* name, long long number) {
    lines.push_back(
        {V_Localization::GetTextLang(name), Int32Extensions::ToStringWithThousands(CappedInt(number))});
  };
  // Or he would sell what somebody awaits. A market rather wants him to buy: it speaks for this sea alone.
  const int sea = Profile().map.currentMapNumber;
  const std::optional<int> boughtOn = Place() == GoodsPlace::Market ? std::optional(sea) : std::nullopt;
  if (Asked asked = AskedByTask(goods._SysIndex, boughtOn); asked.task)
    lines.push_back({FillPlaceholder(V_Localization::GetTextLang("chart_task"), 0,
                                     V_Localization::GetTextLang(asked.task->NAME)),
                     ToText(asked.count)});
  bool isAshore = Place() == GoodsPlace::Warehouse;
  // Spare pieces only. Who owns two cannons and has both fitted has a count of 0 and owned at 2,
  // and is told that they are in use.
  long long count = Profile().GetSpareTowarCount(goods._SysIndex, PlaceOfStacks());
  int owned = Profile().GetTowarCountUNIVERSAL(goods._SysIndex, PlaceOfStacks());
  if (count == 0 && owned > 0)
    tell("compare_in_use", owned);
  else
    tell(isAshore ? "goods_ashore" : "goods_on_ship", count);
  const int next = Place() == GoodsPlace::Market
                       ? Profile().GetSpareTowarCount(goods._SysIndex, Events::InTown_SAVEINDEX)
                       : 0;
  if (next > 0) tell("goods_ashore", next);
  // For none or one there is no sum to tell; the lines so far stay.
  if (count < 2) return lines;
  if (DealsFor(goods, GoodsPlace::Hold, Events::townState).sell)
    tell("goods_bring", count * ConfigPanel::PriceToSell(goods));
  // _Mass is in hundredths: 12 pieces of 250 make 3000, told as 30.
  lines.push_back({V_Localization::GetTextLang("goods_weigh"),
                   TextFormatting::Decimal(ToText(static_cast<double>(count * goods._Mass) / 100))});
  return lines;
}

int LackedByTask(const Tovar& goods) {
  // With 20 asked and 5 in the hold it is 15. More aboard than asked makes it negative, so callers
  // clamp it or compare it with an amount above 0. What lies in the warehouse does not count.
  return AskedByTask(goods._SysIndex, Profile().map.currentMapNumber).count -
         Profile().GetSpareTowarCount(goods._SysIndex, SaveDataProfile::Hold);
}

// Of a task for which too few would be left, when so far there are enough.
std::string PromiseBroken(const Tovar& goods, int sold) {
  const Asked asked = AskedByTask(goods._SysIndex);
  const int count = Profile().GetSpareTowarCount(goods._SysIndex, PlaceOfStacks());
  // With 20 asked and 25 here, selling 5 leaves enough and gives no text, while selling 6 leaves
  // 19 and names the task. Who has only 18 is short already, and is not warned.
  if (!asked.task || count < asked.count || count - sold >= asked.count) return {};
  return FillPlaceholder(V_Localization::GetTextLang("chart_task"), 0,
                         V_Localization::GetTextLang(asked.task->NAME)) +
         " (" + ToText(asked.count) + ")\n";
}

// Where goods that lie in his hold, and that he does not use yet, would better his ship.
Ref<EquipSlot_new> PlaceForBought(const Tovar& goods) {
  // This one test decides whether the button to equip is shown, whether fitting is offered after a
  // purchase, and whether Equip() does anything. Null means no in all three.
  bool isWaiting = Place() != GoodsPlace::Warehouse && Events::InTown_serv_reconfig && goods.IsEquip() &&
                   Profile().GetSpareTowarCount(goods._SysIndex, SaveDataProfile::Hold) > 0;
  return isWaiting ? Fitting::PlaceToBetter(goods) : nullptr;
}

bool Overloads(const Tovar& goods, int count) {
  // The load is in hundredths and the room in whole units. With room for 50, a load of 4900 takes
  // two pieces of 50 and makes exactly 5000, which still fits; a third is too much. 1LL keeps
  // large piles from overflowing.
  return ConfigPanel::__Mass + 1LL * goods._Mass * count > 100LL * ConfigPanel::__TrumExtension;
}

// Few want another one of what they have, unless it would better one more slot.
bool IsOneTooMany(const Tovar& goods) {
  // One that waits unused in the hold is reason enough. If all he owns are in use, another is too
  // many only when no slot would gain by it.
  bool isWaiting = Profile().GetSpareTowarCount(goods._SysIndex, SaveDataProfile::Hold) > 0;
  return goods.IsEquip() && Profile().Owns(goods._SysIndex) && (isWaiting || !Fitting::PlaceToBetter(goods));
}

std::string WhyOneTooMany(const Tovar& goods) {
  // To be asked only after IsOneTooMany said yes: without a waiting piece it takes for granted
  // that no slot would gain.
  const int waiting = Profile().GetSpareTowarCount(goods._SysIndex, SaveDataProfile::Hold);
  return (waiting > 0 ? NamedValue(V_Localization::GetTextLang("goods_on_ship"), ToText(waiting))
                      : V_Localization::GetTextLang("goods_no_slot")) +
         "\n";
}

// Wares come back as gold, and he buys them without ado: only what he would lose by that counts.
bool IsAskedAbout(const Tovar& goods, int count) {
  int price = ConfigPanel::PriceToBuy(goods, count);
  bool isKept = goods.IsEquip() || goods._Type == SlotType::Fraction;
  // Ten wares at 100 that sell again at 80 cost 1000 but lose him 200, and only the 200 is weighed
  // against his gold. Equipment and factions count in full.
  int spent = isKept ? price : price - count * ConfigPanel::PriceToSell(goods);
  // Without the gold or the barter there is no question, and SellOne goes straight on to Buy().
  return Profile().IsEnoughPiastres(price, false) && HasBarterFor(goods, count) &&
         (IsOneTooMany(goods) || IsLargeSum(spent, Profile().piastresAmount));
}

// What he has only to sell it, and not to eat, to use or to give it away. All of it goes at once.
bool IsMereLoot(const Tovar& goods) {
  // All of these must hold, since ShowChosen proposes nearly the whole pile of such goods at once;
  // whatever fails one of them starts at a single piece.
  return Place() == GoodsPlace::Hold && goods._Type == SlotType::NONE && !goods._AlwaysInStock &&
         goods._ID != TowarListLoad::ID_Silk && DealsFor(goods, Place(), Events::townState).sell;
}

// Of goods for sale: what he can pay for and stow. The buttons offer more than that.
int MostOf(const GoodsEntry& entry) {
  if (Place() != GoodsPlace::Market) return entry.count;
  // Goes down one by one until the amount can be both paid and stowed: of 50 on offer, gold for 12
  // gives 12. It stops at 1 even if that one is too dear or too heavy, so that the counter has a
  // value to stand on.
  int most = entry.count;
  auto isTooMuch = [&] {
    return Overloads(*entry.goods, most) ||
           !Profile().IsEnoughPiastres(ConfigPanel::PriceToBuy(*entry.goods, most), false);
  };
  while (most > 1 && isTooMuch()) --most;
  return most;
}

}  // namespace

void UI_Hold::Fields(FieldList& f) {
  f.Shared("WindowType", &UI_Hold::WindowType);
  f.Content("ItemList", &UI_Hold::ItemList);
  f.Content("Trum_Categories", &UI_Hold::Trum_Categories);
  f.Content("SellOneBTN", &UI_Hold::SellOneBTN);
  f.Content("SellTenBTN", &UI_Hold::SellTenBTN);
  f.Content("AmountLeftBTN", &UI_Hold::AmountLeftBTN);
  f.Content("AmountCenterBTN", &UI_Hold::AmountCenterBTN);
  f.Content("AmountRightBTN", &UI_Hold::AmountRightBTN);
  f.Content("Title", &UI_Hold::Title);
  f.Content("Nothing", &UI_Hold::Nothing);
  f.Content("Drawing", &UI_Hold::Drawing);
  f.Content("Categories", &UI_Hold::Categories);
  f.Content("Goods", &UI_Hold::Goods);
  f.Content("SellWindow", &UI_Hold::SellWindow);
  f.Content("Choices", &UI_Hold::Choices);
  f.Content("Description", &UI_Hold::Description);
  f.Content("Comparison", &UI_Hold::Comparison);
  f.Content("Price", &UI_Hold::Price);
  f.Content("Here", &UI_Hold::Here);
  f.Content("Counter", &UI_Hold::Counter);
  f.Content("EquipBoughtBTN", &UI_Hold::EquipBoughtBTN);
  f.Content("FittedIn", &UI_Hold::FittedIn);
  f.Content("Barter", &UI_Hold::Barter);
  f.Content("CapacityTXT", &UI_Hold::CapacityTXT);
  f.Content("CapacitySlider", &UI_Hold::CapacitySlider);
  f.Content("enough", &UI_Hold::enough);
  f.Content("lacking", &UI_Hold::lacking);
  f.Content("ShopHelpData", &UI_Hold::ShopHelpData);
  f.Operation("SelectCategory", &UI_Hold::SelectCategory);
  f.Operation("SelectAmount", &UI_Hold::SelectAmount);
  f.Operation("SetAmount", &UI_Hold::SetAmount);
  f.Operation("SellOne", &UI_Hold::SellOne);
  f.Operation("SellTen", &UI_Hold::SellTen);
  f.Operation("Equip", &UI_Hold::Equip);
  f.Operation("ShowChosen", &UI_Hold::ShowChosen);
}

void UI_Hold::OnCreated() {
  singletne = this;
  InGameEventManager::Subsribe(InGameEvents::OnItemsCountChanged, Hears<&UI_Hold::OnItemsCountChanged>(this));
  ProfileNews::GoldCounted.Add(this, [this](int) { isOutdated = true; });
  GoldRushEvent::Changed.Add(this, [this] { OnPricesChanged(); });
  V_Localization::LanguageChanged.Add(this, [this] { isOutdated = true; });
}

void UI_Hold::OnDestroyed() {
  InGameEventManager::Unsubsribe(InGameEvents::OnItemsCountChanged,
                                 Hears<&UI_Hold::OnItemsCountChanged>(this));
}

// A hand that is about to sell would get half of what it has just been shown.
void UI_Hold::OnPricesChanged() {
  isOutdated = true;
  // exchange gives the state before, and isRush is the new one by the time it is read. So only the
  // end of a rush starts the wait, not its beginning or a change in its course.
  if (std::exchange(isRush, GoldRushEvent::IsActive()) && !isRush) restsUntil = Time::Real() + Rest;
}

void UI_Hold::OnEnabled() {
  constexpr const char* titles[] = {"conf_title_5", "conf_title_6", "conf_title_4"};
  // Taken anew at each opening, or a rush that ended while the window was closed would count as
  // ending now.
  isRush = GoldRushEvent::IsActive();
  ConfigPanel::PushBackActionMobile(Owner(), {this, [this] { CloseHold(); }});
  V_Localization::ChangeLocaHolder(*Title, titles[WindowType]);
  V_Localization::ChangeLocaHolder(*Nothing,
                                   Place() == GoodsPlace::Warehouse ? "warehouse_empty" : "nothing_here");
  // The help of the screen behind is kept, and OnDisabled puts it back.
  helpBefore = std::exchange(ConfigPanel::CurrentHelpDataMobile,
                             Place() == GoodsPlace::Market ? ShopHelpData : nullptr);
  // Place and count are set before SelectCategory opens the list with them.
  Goods->place = Place();
  Goods->showsCount = Place() != GoodsPlace::Market;
  Categories->ChooseSilently(AllGoods);
  // Makes the first pile count as newly chosen, even if it is the one he looked at last time, so
  // its amount is worked out afresh.
  described = nullptr;
  // Filled once at opening, and before SelectCategory, which already chooses by it. Goods stay in
  // it after he has bought enough; ShowChosen then clamps their lack to 1.
  shortOf.clear();
  for (const GoodsEntry& entry : GoodsAt(Place()))
    if (Place() == GoodsPlace::Market && Provisions::Lacking(*entry.goods) > 0)
      shortOf.push_back(entry.goods);
  SelectCategory(AllGoods);
}

void UI_Hold::OnDisabled() { ConfigPanel::CurrentHelpDataMobile = helpBefore; }
void UI_Hold::CloseHold() { Owner().SetActive(false); }

void UI_Hold::OnLate() {
  // However many things changed since the last frame, the list is rebuilt once, and his choice is
  // kept where it can be.
  if (isOutdated) ShowGoods(false);
  // Dimmed for as long as Rests() swallows presses.
  Choices->alpha = Time::Real() < restsUntil ? 0.8f : 1;
}

// ---- the list

void UI_Hold::SelectCategory(int next) {
  category = next;
  ShowGoods(true);
}

// An empty shelf would look like an empty market.
void UI_Hold::ShowGoodsFor(const EquipSlot_new& slot) {
  // The shelf is chosen silently, and SelectCategory then fills the list in one go. It must be
  // filled before the search below, which looks through what is shown.
  int listedIn = ItemsTable::KindOf(slot.EquipType).shelf;
  if (InCategory(listedIn, GoodsAt(Place())).empty()) listedIn = AllGoods;
  Categories->ChooseSilently(static_cast<float>(listedIn));
  SelectCategory(listedIn);
  const List<GoodsEntry>& shown = Goods->Entries();
  auto fits = [&slot](const GoodsEntry& entry) { return slot.Takes(*entry.goods); };
  // If the slot takes nothing of what is shown, the choice made by SelectCategory stays.
  auto first = std::ranges::find_if(shown, fits);
  if (first != shown.end()) Goods->Choose(static_cast<int>(first - shown.begin()));
}

// A finger that sells one pile after the other finds the next where it has just seen it.
static List<GoodsEntry> InTheirPlaces(const List<GoodsEntry>& before, const List<GoodsEntry>& now) {
  // A pile is the same if goods and index agree. Its count is left out, so a pile that has shrunk
  // still keeps its place.
  auto find = [](const List<GoodsEntry>& among, const GoodsEntry& entry) {
    return std::ranges::find_if(among, [&entry](const GoodsEntry& other) {
      return other.goods == entry.goods && other.index == entry.index;
    });
  };
  List<GoodsEntry> all;
  for (const GoodsEntry& entry : before) {
    auto still = find(now, entry);
    // An empty entry holds the place of a pile that is gone, and so it does at the next update
    // too. From A, B, C with B sold out and D new comes A, a gap, C, D.
    all.push_back(still == now.end() ? GoodsEntry() : *still);
  }
  for (const GoodsEntry& entry : now)
    if (find(before, entry) == before.end()) all.push_back(entry);
  return all;
}

void UI_Hold::ShowGoods(bool fromTheTop) {
  isOutdated = false;
  List<GoodsEntry> all = GoodsAt(Place()), shown = InCategory(category, all);
  // Starts at 1, as the button for all goods stays usable even when there are none. The others are
  // tested against the full list, not against the open shelf.
  for (int i = 1; i < Trum_Categories.Count(); ++i)
    Trum_Categories[i]->interactable = !InCategory(i + 1, all).empty();
  constexpr int few = 6;
  Nothing->Owner().SetActive(shown.empty());
  Drawing->SetActive(!shown.empty() && shown.Count() <= few);
  // Who has nothing to take or to leave here would take the ship's load for that of this place.
  CapacitySlider->Owner().SetActive(!shown.empty());
  ShowLoad();
  if (fromTheTop) {
    Goods->Open(std::move(shown));
    return Place() == GoodsPlace::Market ? ChooseWhatLacks() : ChooseWhatSells();
  }
  // Goods->Update may lead to ShowChosen, which changes described. Comparing the two afterwards
  // tells whether his goods are still the chosen ones.
  const Tovar* before = described;
  // With a finger or a mouse the piles keep their places and leave gaps; otherwise the list closes
  // up.
  if (Input::WasLastPointing()) shown = InTheirPlaces(Goods->Entries(), shown);
  Goods->Update(std::move(shown));
  if (described == before) return;
  // A finger that sells what has run out is still there. Whoever has a frame to follow goes on with what has
  // come into its place, but does nothing with it in haste.
  if (Input::WasLastPointing()) return Goods->Choose(-1);
  // Only after a sale. If his pile vanished in another way, such as being stowed or fitted, the
  // choice stays on what has come into its place.
  if (before == soldLast && Goods->Chosen()) GoOnToWhatSells();
  // Has to follow every choice made above, since ShowChosen clears it for newly chosen goods.
  // SellOne asks before it sells equipment while this is set.
  isNeighbour = true;
  restsUntil = Time::Real() + Rest;
  if (Ref<Object> chosen = CursorWays::Beginning(Goods->ItemList->Owner()))
    V_input::singletone->Gamepad_Cursor->LeadTo(chosen);
}

// Whoever sells one after the other would put his shot ashore by the next press, or throw it away.
void UI_Hold::GoOnToWhatSells() const {
  const List<GoodsEntry>& shown = Goods->Entries();
  auto byWay = [here = Goods->Chosen()](const GoodsEntry& entry) {
    const bool isSold = DealsFor(*entry.goods, Place(), Events::townState).sell;
    // The least wins: first what can be sold, then what stands at or after the present place, then
    // the nearest. Standing at 3 with 2, 5 and 6 for sale, he goes to 5; with 2 alone, back to 2.
    // If nothing sells, he stays.
    return std::tuple(!isSold, &entry < here, std::abs(&entry - here));
  };
  Goods->Choose(static_cast<int>(std::ranges::min_element(shown, {}, byWay) - shown.begin()));
}

// What is sold stands where it stood last time, whatever he needs.
void UI_Hold::ChooseWhatLacks() const {
  // Takes the first in the order of the list. If he lacks nothing, the choice is left as
  // Goods->Open made it.
  const List<GoodsEntry>& shown = Goods->Entries();
  auto first =
      std::ranges::find_if(shown, [this](const GoodsEntry& entry) { return shortOf.Contains(entry.goods); });
  if (first != shown.end()) Goods->Choose(static_cast<int>(first - shown.begin()));
}

// Whoever opens his hold in a market looks for that, and for wares before his spare sails. Nothing is offered
// to be thrown away there.
void UI_Hold::ChooseWhatSells() const {
  if (Place() != GoodsPlace::Hold || !Events::InTown_serv_market) return;
  auto isSold = [](const GoodsEntry& entry) {
    return DealsFor(*entry.goods, GoodsPlace::Hold, Events::townState).sell;
  };
  // Searched for first; equipment is taken only if no ware can be sold.
  auto isWare = [&](const GoodsEntry& entry) { return !entry.goods->IsEquip() && isSold(entry); };
  const List<GoodsEntry>& shown = Goods->Entries();
  auto first = std::ranges::find_if(shown, isWare);
  if (first == shown.end()) first = std::ranges::find_if(shown, isSold);
  Goods->Choose(static_cast<int>(first - shown.begin()));
}

void UI_Hold::ShowLoad() const {
  // Rounds up, so that the smallest excess shows: with room for 50, a load of 5000 reads 50 and
  // one of 5001 reads 51, and the number changes colour just when the ship is overloaded.
  int load = (ConfigPanel::__Mass + 99) / 100, room = ConfigPanel::__TrumExtension;
  CapacityTXT->SetText(ToText(load) + " / " + ToText(room));
  CapacityTXT->color = load > room ? lacking : enough;
  CapacitySlider->SetRange(0, static_cast<float>(room));
  CapacitySlider->SetValueSilently(static_cast<float>(load));
}

// ---- the chosen goods

void UI_Hold::ShowChosen() {
  const GoodsEntry* entry = Goods->Chosen();
  Comparison->UpdateComparedItem1(entry ? entry->goods : nullptr, Place() != GoodsPlace::Hold);
  SellWindow->SetActive(entry);
  if (!entry) return void(described = nullptr);
  // Goods that were shown last are no new choice, as after a sale that left some: amount and
  // isNeighbour stay, and a wait that is running starts again.
  bool isOther = std::exchange(described, entry->goods) != entry->goods;
  // Who takes the neighbour in a hurry has not read it yet.
  if (isOther)
    isNeighbour = false;
  else
    Rests();
  const int most = MostOf(*entry);
  // The amount lasts from sale to sale until the pile is too small for it. Selling tens out of 35
  // leaves 5, and 10 no longer fits, so it falls back to 1, or to the rest for mere loot.
  const bool isNew = isOther || amount > most;
  // What the ship needs for a fight goes before what a task asks for, and both before loot. Of 40
  // pieces of loot with 15 asked for by a task, 25 are proposed. The clamps need most to be at
  // least 1.
  int kept = isNew ? 1 : amount;
  if (isOther && shortOf.Contains(entry->goods))
    kept = std::clamp(Provisions::Lacking(*entry->goods), 1, most);
  else if (isOther && entry->isAsked)
    kept = std::clamp(LackedByTask(*entry->goods), 1, most);
  else if (isNew && IsMereLoot(*entry->goods))
    kept = std::max(most - AskedByTask(entry->goods->_SysIndex).count, 1);
  Description->Show(*entry->goods);
  Price->Show(*entry->goods, Place());
  Here->Show(LinesHere(*entry->goods));
  // The range comes first, as SetAmount then puts the counter on a value within it.
  Counter->SetRange(1, static_cast<float>(most));
  SetAmount(kept);
}

void UI_Hold::SelectAmount(int button) {
  // Not held to what MostOf found: he may choose 50 with room for 12, and SellOne then warns of
  // the overload.
  constexpr int amounts[] = {1, 10, 50};
  SetAmount(amounts[std::clamp(button, 0, 2)]);
}

void UI_Hold::SetAmount(int next) {
  // A pile must be chosen by now, as ShowDeals reads it without asking. Amounts are changed here
  // alone, so counter, prices and buttons follow together.
  amount = next;
  Counter->SetValueSilently(static_cast<float>(amount));
  ShowDeals();
}

void UI_Hold::ShowDeals() const {
  const GoodsEntry& entry = *Goods->Chosen();
  const Tovar& goods = *entry.goods;
  Deals deals = DealsNow();
  ShowBarter(goods, deals.buy);
  // Set before the words and the amounts, as both look at whether this button is active: the words
  // give way to it, and the line of amounts gets shorter.
  EquipBoughtBTN->SetActive(static_cast<bool>(PlaceForBought(goods)));
  FittedIn->SetText(EquipBoughtBTN->IsActive() ? "" : PlaceToFit(goods));
  // These words take the whole line, and such goods are dealt with one by one then.
  ShowAmounts(deals == Deals() || !FittedIn->Text().empty() ? 1 : entry.count);

  int weight = goods._Mass * amount;
  bool isStowed = !Overloads(goods, amount);
  // Throwing away is what remains if he can neither sell nor buy; either of these replaces the
  // whole deal, with its weight and its risk. If not even this is allowed, the button is hidden
  // further down.
  DealButton::Deal deal{.name = "throw_away", .count = amount, .weight = -weight, .isWaste = true};
  if (deals.sell)
    deal = {
        .name = "sell", .count = amount, .gold = CappedInt(1LL * ConfigPanel::PriceToSell(goods) * amount)};
  if (deals.buy)
    deal = {.name = "buy",
            .count = amount,
            .gold = -ConfigPanel::PriceToBuy(goods, amount),
            .weight = weight,
            .isStowed = isStowed,
            .hasBarter = HasBarterFor(goods, amount)};
  SellOneBTN->Owner().SetActive(deals.buy || deals.sell || deals.throwAway);
  SellOneBTN->isRisky = deal.isWaste;
  SellOneBTN->Get<DealButton>()->Show(deal);
  // In spite of its name this button moves goods between ship and warehouse, and moves the chosen
  // amount, not ten.
  SellTenBTN->Owner().SetActive(deals.toShip || deals.toWarehouse);
  SellTenBTN->Get<DealButton>()->Show(
      deals.toShip
          ? DealButton::Deal{.name = "to_ship", .count = amount, .weight = weight, .isStowed = isStowed}
          : DealButton::Deal{.name = "to_warehouse", .count = amount, .weight = -weight});
}

void UI_Hold::ShowAmounts(int most) const {
  constexpr float besideButton = -192;
  UiRect& line = *UiRect::Of(*Counter->Owner().Parent());
  // The right edge draws in by 192 to leave room for the button to equip, and goes back to 0
  // without it.
  line.SetOffsets(line.OffsetMin(), {EquipBoughtBTN->IsActive() ? besideButton : 0, line.OffsetMax().y});
  const std::pair<const Ref<Button>&, int> buttons[] = {
      {AmountLeftBTN, 1}, {AmountCenterBTN, 10}, {AmountRightBTN, 50}};
  for (const auto& [button, count] : buttons) {
    // Below 10 pieces no button shows, not even the one for 1. From 10 to 49 there are those for 1
    // and 10, and from 50 on all three.
    button->Owner().SetActive(most >= std::max(count, 10));
    button->Owner().Child("Chosen")->SetActive(count == amount);
  }
  // The pile may be large and the slider still useless, when he can pay for or stow only one: its
  // maximum comes from MostOf.
  Counter->Owner().SetActive(most > 1 && Counter->Max() > 1);
}

void UI_Hold::ShowBarter(const Tovar& goods, bool isBought) const {
  for (int i = 0; i < Barter.Count(); ++i) {
    Barter[i]->SetActive(isBought && i < goods._Price_TOW.Count());
    if (!Barter[i]->IsActive()) continue;
    const Tovar* given = goods._Price_TOW[i];
    // For the whole amount: 2 for each piece and 5 pieces make 10. Only what lies in the hold
    // counts as paid, not what is in the warehouse.
    int count = goods._Price_TOW_cnt[i] * amount;
    bool isAboard = given && Profile().GetSpareTowarCount(given->_SysIndex, SaveDataProfile::Hold) >= count;
    ConfigPanel::SetIconTovar(given, Barter[i]->Child("Icon")->Get<Image>(), true);
    Label& number = *Barter[i]->Child("Count")->Get<Label>();
    number.SetText(ToText(count));
    number.color = isAboard ? enough : lacking;
  }
}

// ---- deals

Deals UI_Hold::DealsNow() const {
  // A closed window or no choice gives empty deals. So a late answer to a question does nothing,
  // and whoever finds a deal here may use Goods->Chosen() without a test.
  const GoodsEntry* entry = Owner().IsActiveInHierarchy() ? Goods->Chosen() : nullptr;
  return entry ? DealsFor(*entry->goods, Place(), Events::townState) : Deals();
}

bool UI_Hold::Rests() {
  // Asking has an effect: a press during the wait prolongs it. With the wait ending at 10.8, a
  // press at 10.5 moves the end to 11.3, so hasty pressing does not get through until the hand
  // pauses.
  if (Time::Real() >= restsUntil) return false;
  restsUntil = Time::Real() + Rest;
  return true;
}

void UI_Hold::SellOne() {
  Deals deals = DealsNow();
  // Where nothing can be done, the wait is not prolonged either.
  if (deals == Deals() || Rests()) return;
  const Tovar& goods = *Goods->Chosen()->goods;
  const std::string promise = deals.sell ? PromiseBroken(goods, amount) : "";
  // Two reasons to ask: equipment that slid under the cursor without being chosen, or a task that
  // would be left short. Anything else is sold at once.
  if (deals.sell && ((isNeighbour && goods.IsEquip()) || !promise.empty())) {
    std::string price =
        Int32Extensions::ToStringWithThousands(CappedInt(1LL * ConfigPanel::PriceToSell(goods) * amount));
    std::string question = FillPlaceholder(V_Localization::GetTextLang("goods_ask_sell"), 0, price);
    V_Message::ShowMessage(promise + question, "sell", "cancel", {this, [this] { Sell(); }})
        .Entitle(goods._ID);
  } else if (deals.sell) {
    Sell();
  } else if (deals.throwAway) {
    V_Message::ShowMessage("warn_overboard", "throw_away", "cancel", {this, [this] { ThrowAway(); }})
        .Entitle(goods._ID)
        .BeginOnSecond();
  } else if (deals.buy && Overloads(goods, amount)) {
    // Comes before the question about the price and stands for both: after a yes, Buy() asks
    // nothing about the gold.
    V_Message::ShowMessage("warn_buy_overload", "buy", "cancel", {this, [this] { Buy(); }})
        .Entitle(goods._ID)
        .BeginOnSecond();
  } else if (deals.buy && IsAskedAbout(goods, amount)) {
    std::string price = Int32Extensions::ToStringWithThousands(ConfigPanel::PriceToBuy(goods, amount));
    std::string question = FillPlaceholder(V_Localization::GetTextLang("goods_ask_buy"), 0, price);
    V_Message::ShowMessage((IsOneTooMany(goods) ? WhyOneTooMany(goods) : "") + question, "buy", "cancel",
                           {this, [this] { Buy(); }})
        .Entitle(goods._ID)
        .BeginOnSecond();
  } else {
    Buy();
  }
}

void UI_Hold::Sell() {
  // The question may have been open for a while, and the pile or the market may be gone; DealsNow
  // is asked again, as in Buy and ThrowAway.
  if (!DealsNow().sell) return;
  // Kept for ShowGoods, which goes on to the next pile for sale only if the one that vanished is
  // this one.
  soldLast = Goods->Chosen()->goods;
  ConfigPanel::Singleton->SELL_Selected_Mobile(*soldLast, amount, PlaceOfStacks());
}

void UI_Hold::Buy() {
  if (!DealsNow().buy) return;
  const Tovar& goods = *Goods->Chosen()->goods;
  // Worked out before the purchase, which lowers both lacks. Who lacked 50 and bought 50 would
  // otherwise no longer match.
  bool isAllHeLacks = amount == Provisions::Lacking(goods) || amount == LackedByTask(goods);
  bool isBought = ConfigPanel::Singleton->BUY_TOVAR_MOBILE(goods, amount);
  // One press too many buys one, and not as many again.
  if (isBought && isAllHeLacks) SetAmount(1);
  if (isBought) OfferToFit(goods);
}

// What has found no free slot lies in the hold, and does nothing there.
void UI_Hold::OfferToFit(const Tovar& goods) {
  Ref<EquipSlot_new> place = PlaceForBought(goods);
  // No place means that it was fitted already, betters nothing or cannot be fitted here. In a
  // lesson the question is left out.
  if (!place || Whereabouts::InLesson()) return;
  std::string question = V_Localization::GetTextLang("goods_ask_fit");
  // Names what would have to give way; for an empty slot the question stands alone.
  if (const Tovar* used = place->GetEquippedTovar())
    question += "\n" + NamedValue(V_Localization::GetTextLang("compare_in_use"),
                                  V_Localization::GetTextLang(used->_ID));
  V_Message::ShowMessage(question, "equip", "goods_fit_later", {this, [this] { Equip(); }})
      .Entitle(goods._ID);
}

void UI_Hold::ThrowAway() {
  if (DealsNow().throwAway) ConfigPanel::Singleton->Click_Throw_Away(*Goods->Chosen()->goods, amount);
}

void UI_Hold::Equip() {
  const GoodsEntry* entry = Goods->Chosen();
  // Looks at the pile chosen now, even when it answers the question put after a purchase.
  Ref<EquipSlot_new> place = entry ? PlaceForBought(*entry->goods) : nullptr;
  if (!place) return;
  // If he has compared it with a certain slot, that one wins over the place proposed. It is no way
  // round the test before: goods that better nothing have been turned away already.
  if (Ref<EquipSlot_new> compared = Comparison->ComparedPlace()) place = compared;
  int goods = entry->goods->_SysIndex;
  // Fits one piece out of a stack in the hold. If the slot refuses it, nothing has changed, so
  // there is neither a wait nor an event.
  if (!place->Equip(Profile().FindStack(goods, SaveDataProfile::Hold))) return;
  // The next press would fall on the button that buys another one.
  restsUntil = Time::Real() + Rest;
  // Fitting changes what is spare, so all who count goods are told, the trade screen among them.
  InGameEventManager::SendEvent(InGameEvents::OnItemsCountChanged, goods);
}

void UI_Hold::SellTen() {
  if (Rests()) return;
  // Asked once for both directions, so that a move to the ship cannot open the way back within the
  // same press.
  Deals deals = DealsNow();
  if (deals.toShip) ConfigPanel::Singleton->Click_To_TRUM(*Goods->Chosen()->goods, amount);
  if (deals.toWarehouse) ConfigPanel::Singleton->Click_To_STORAGE(*Goods->Chosen()->goods, amount);
}
