/*
 * Gathers what the player can look at for the given kinds of slot, and tells where goods are sold
 * and for how much. A collection is filled in three passes, from the profile, from the town's
 * sales and from the whole catalogue, and then sorted. The last pass asks for the price elsewhere
 * to decide whether a ship is shown. That price and the words about sellers rest on the same
 * search for harbours, so they agree on who sells.
 */
#include "game/outfit/showroom.h"

#include <algorithm>
#include <tuple>

#include "engine/base/culture.h"
#include "engine/base/text.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/extensions.h"
#include "game/events/events.h"
#include "game/events/goals.h"
#include "game/events/harbour_terms.h"
#include "game/events/known_harbours.h"
#include "game/events/new_event.h"
#include "game/events/prices.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/goods_here.h"
#include "game/save/save_data_profile.h"
#include "game/store/ads/advertising.h"

namespace {

using KOR_global::SlotType;
using enum CustomizeItemMobile::States;

// Lives for one call of Of. It refers to the kinds, the town, the profile and the catalogue
// without copying them, so they have to outlast it.
class Collection {
 public:
  Collection(std::span<const SlotType> kinds, const TownState& town) : kinds(kinds), town(town) {}

  void AddOwned();
  void AddForSale();
  void AddElsewhere();
  List<Showpiece> Sorted();

 private:
  bool IsWanted(const Tovar& goods) const {
    return std::ranges::find(kinds, goods._Type) != kinds.end() && !EquipSlot_new::IsNoLook(goods);
  }
  // Goods are told apart by their address, which works as long as the pieces point into the
  // catalogue.
  bool IsListed(const Tovar& goods) const {
    return std::ranges::any_of(pieces, [&](const Showpiece& piece) { return piece.goods.Tovar_ == &goods; });
  }
  bool IsForReading(const Tovar& goods) const;

  std::span<const SlotType> kinds;
  const TownState& town;
  const SaveDataProfile& profile = ConfigPanel::Profile();
  const List<Tovar>& catalogue = TowarListLoad::singletone->Tovars;
  List<Showpiece> pieces;
};

bool Collection::IsForReading(const Tovar& goods) const {
  // One more of these goods must also find its place in the hold, or the reward could not be
  // handed over.
  return goods._CanBeRewarded && Advertising::CanAskFor(Advertising::RewardType::DecorInShop) &&
         profile.CanChangeGoods(List<GoodsChange>{{goods._SysIndex, 1, SaveDataProfile::Hold}});
}

// Of several alike one may be in use while the others are for sale.
void Collection::AddOwned() {
  for (int stack = 0, stacks = profile.StackCount(); stack < stacks; ++stack) {
    int count = profile.itemCount[stack];
    // A negative product marks a stack without goods and must not reach the catalogue as an index.
    if (profile.itemProduct[stack] < 0 || count < 1 || profile.itemWhere[stack] != SaveDataProfile::Hold)
      continue;
    const Tovar& goods = catalogue[profile.itemProduct[stack]];
    if (!IsWanted(goods)) continue;
    bool isInUse = profile.allSlotsEqIndx.Contains(stack);
    if (isInUse) pieces.push_back({{&goods, stack}, Equipped});
    // The flag counts as one: a stack of 3 with one in use gives a piece in use and another with 2
    // to spare, and a single one in use leaves no second piece.
    int spare = count - isInUse;
    if (spare > 0)
      pieces.push_back(
          {{&goods, stack}, town.isIn && goods.CanGetRidOf() ? CanSellOrEquip : CanEquip, spare});
  }
}

void Collection::AddForSale() {
  // At sea nothing is for sale, and the pass over the catalogue then adds ships alone.
  if (!town.isIn) return;
  for (const Tovar* goods : town.sales)
    if (IsWanted(*goods) && goods->_Price > 0 && !profile.Owns(goods->_SysIndex))
      pieces.push_back({{goods}, IsForReading(*goods) ? CanRewarded : CanBuy});
}

// What comes and goes with the seasons is not promised, nor are ships that come only as prizes.
void Collection::AddElsewhere() {
  for (const Tovar& goods : catalogue) {
    // Relies on the two passes before it: what they have listed is not shown a second time as out
    // of reach.
    if (!IsWanted(goods) || goods._Price < 1 || IsListed(goods)) continue;
    const bool isShip = goods._Type == SlotType::SHIP;
    // A ship needs a harbour that asks a price for it. Looks are listed without such a search, but
    // only while the ship lies in a town.
    if (isShip && Showroom::PriceElsewhere(goods) > 0) pieces.push_back({{&goods}, Locked});
    if (!isShip && town.isIn && !goods._AlwaysInStockSet) pieces.push_back({{&goods}, NotAvailableAtPort});
  }
}

int Rank(CustomizeItemMobile::States state) {
  // The place in this order is the rank, from 0 for what is in use to 6 for what is locked. A
  // state missing here would get 7 and come last.
  constexpr CustomizeItemMobile::States order[] = {Equipped,    CanEquip,           CanSellOrEquip, CanBuy,
                                                   CanRewarded, NotAvailableAtPort, Locked};
  return static_cast<int>(std::ranges::find(order, state) - order);
}

// Ships of the same state go by their price.
List<Showpiece> Collection::Sorted() {
  // Compared from left to right: the kind's place in the given order, the rank, the price of a
  // ship, and last the index, which settles what is still equal. Looks have 0 for a price and so
  // go by their index.
  auto place = [this](const Showpiece& piece) {
    const Tovar& goods = *piece.goods.Tovar_;
    return std::tuple(std::ranges::find(kinds, goods._Type) - kinds.begin(), Rank(piece.state),
                      goods._Type == SlotType::SHIP ? goods._Price.Get() : 0, goods._SysIndex);
  };
  std::ranges::stable_sort(pieces, {}, place);
  // The list is moved out and the collection is left without it, so this has to be the last call.
  return std::move(pieces);
}

}  // namespace

List<Showpiece> Showroom::Of(std::span<const SlotType> kinds, const TownState& town) {
  Collection collection(kinds, town);
  collection.AddOwned();
  collection.AddForSale();
  collection.AddElsewhere();
  return collection.Sorted();
}

// In the harbours of this sea that the captain has seen; or else in the nearest one that lets him in, and on
// another sea only if there is none on this.
static List<const NewEvent*> SellersOf(const Tovar& goods) {
  // The pointers do not own the harbours and hold only as long as the event list keeps its
  // scripts.
  List<const NewEvent*> sellers;
  for (const std::shared_ptr<NewEvent>& script : Events::NewEventsList())
    if (KnownHarbours::Has(*script) && KnownHarbours::IsOnThisSea(*script) &&
        script->SCR[0].param_tovar.Contains(&goods))
      sellers.push_back(script.get());
  if (!sellers.empty()) return sellers;
  List<Goal> towns = PlacesWhere([&goods](const CMD& town) {
    return HarbourTerms::Sells(town, goods) && HarbourTerms::IsOpenTo(town.param_int[1]);
  });
  if (towns.empty()) return sellers;
  // The first town on this sea is taken for the nearest, so the order in which the places come
  // matters. Without one on this sea the first of all is taken.
  auto nearest =
      std::ranges::find_if(towns, [](const Goal& town) { return KnownHarbours::IsOnThisSea(*town.host); });
  sellers.push_back((nearest != towns.end() ? *nearest : towns[0]).host);
  return sellers;
}

static int PriceIn(const NewEvent& harbour, const Tovar& goods) {
  return Prices::ToBuy(goods, 1, HarbourTerms::OfferOf(harbour.SCR[0]));
}

int Showroom::PriceElsewhere(const Tovar& goods) {
  // Zero stands for no price yet, so the first one asked is taken as it is. Of 900, 700 and 800,
  // 700 remains.
  int price = 0;
  for (const NewEvent* harbour : SellersOf(goods))
    if (int asked = PriceIn(*harbour, goods); price == 0 || asked < price) price = asked;
  return price;
}

std::string Showroom::WhereSold(const Tovar& goods) {
  if (IsOnMarketHere(goods)) return V_Localization::GetTextLang("sold_here");
  std::string harbours;
  // Behind a harbour's name stand in brackets its sea, when that is another one, and for a ship
  // the price. Looks that are sold on this sea get the bare name.
  for (const NewEvent* harbour : SellersOf(goods)) {
    std::string more;
    if (!KnownHarbours::IsOnThisSea(*harbour))
      more = V_Localization::GetTextLang("mapname_" + ToText(harbour->SCR[0].param_int[0]));
    // A ship is worth saving for.
    if (goods._Type == SlotType::SHIP)
      Culture::device.AddToList(more, Int32Extensions::ToStringWithThousands(PriceIn(*harbour, goods)));
    std::string name = V_Localization::GetTextLang(harbour->NAME);
    Culture::device.AddToList(harbours, more.empty() ? name : name + " (" + more + ")");
  }
  return harbours.empty() ? V_Localization::GetTextLang("not_available_port")
                          : FillPlaceholder(V_Localization::GetTextLang("sold_in"), 0, harbours);
}
