/*
 * Answers what the captain can know of the trade in harbours he has visited, from their scripts
 * and his stores. Where picks the visited harbours that pass a test, and the lists and the search
 * for a buyer build on it. Nothing is kept between calls, so each answer follows the present
 * state.
 */
#include "game/events/known_harbours.h"

#include "game/catalogue/towar_list_load.h"
#include "game/events/events.h"
#include "game/events/gold_rush_event.h"
#include "game/events/harbour_terms.h"
#include "game/events/new_event.h"
#include "game/events/prices.h"
#include "game/save/saves_manager.h"

namespace {

using KOR_global::SlotType;
using Harbour = std::shared_ptr<const NewEvent>;

int StoredAt(const NewEvent& harbour, const Tovar& goods) {
  return SavesManager::Profile()->GetTowarCountUNIVERSAL(goods._SysIndex, harbour.SaveIndex);
}

bool HasMarket(const NewEvent& harbour) { return harbour.SCR[0].param_str.Contains("5"); }

bool IsMan(const Tovar& goods) {
  // The range rests on the order of SlotType: a type put between these two counts as a man and
  // vanishes from Wares.
  return (goods._Type >= SlotType::Team_Canon && goods._Type <= SlotType::Team_wunded) ||
         KOR_global::IsOfficer(goods._Type);
}

int PaysFor(const NewEvent& harbour, const Tovar& goods) {
  if (!HasMarket(harbour)) return 0;
  const CMD& town = harbour.SCR[0];
  float offer = Prices::SellOffer(goods, HarbourTerms::OfferOf(town));
  // The shortage raises or lowers the offer before ToSell makes the final price of it.
  if (GoldRushEvent::IsDeficitIn(town, goods)) offer *= GoldRushEvent::DeficitSellMultiplier;
  return Prices::ToSell(goods, offer, town.param_int[0]);
}

KnownHarbours::Dealings DealingsOf(const Harbour& harbour, const Tovar& goods) {
  const CMD& town = harbour->SCR[0];
  KnownHarbours::Dealings dealings{
      .harbour = harbour, .pays = PaysFor(*harbour, goods), .stored = StoredAt(*harbour, goods)};
  if (HarbourTerms::Sells(town, goods)) dealings.price = Prices::ToBuy(goods, 1, HarbourTerms::OfferOf(town));
  return dealings;
}

template <class Fits>
List<Harbour> Where(Fits fits) {
  List<Harbour> found;
  // Has is asked first, so a test may read SCR[0] without checking that it exists.
  for (const auto& script : Events::NewEventsList())
    if (KnownHarbours::Has(*script) && fits(*script)) found.push_back(script);
  return found;
}

}  // namespace

bool KnownHarbours::Has(const NewEvent& harbour) {
  // The order matters: SCR[0] is read only once the list is known not to be empty. A visit is
  // recorded as goods, I_was_Here, stored under the harbour's own index.
  return harbour.ENABLE == 1 && !harbour.SCR.empty() && harbour.SCR[0].type == CommandTypes::Town &&
         StoredAt(harbour, *TowarListLoad::I_was_Here) > 0;
}

bool KnownHarbours::IsOnThisSea(const NewEvent& harbour) {
  return harbour.SCR[0].param_int[0] == SavesManager::Profile()->map.currentMapNumber;
}

List<Harbour> KnownHarbours::Of(int faction) {
  return Where([faction](const NewEvent& harbour) { return harbour.SCR[0].param_int[1] == faction; });
}

List<const Tovar*> KnownHarbours::Wares() {
  List<const Tovar*> wares;
  for (const Harbour& harbour : Where(HasMarket))
    for (const Tovar* goods : HarbourTerms::SalesOf(harbour->SCR[0]))
      if (!IsMan(*goods) && !wares.Contains(goods)) wares.push_back(goods);
  return wares;
}

List<KnownHarbours::Dealings> KnownHarbours::With(const Tovar& goods) {
  List<Dealings> all;
  for (const Harbour& harbour : Where([](const NewEvent&) { return true; })) {
    Dealings dealings = DealingsOf(harbour, goods);
    // One of the three is enough; a harbour that neither sells, buys nor stores the goods is left
    // out.
    if (dealings.price || dealings.pays > 0 || dealings.stored > 0) all.push_back(dealings);
  }
  return all;
}

std::optional<KnownHarbours::Dealings> KnownHarbours::BestBuyer(const Tovar& goods) {
  auto isInReach = [](const NewEvent& harbour) {
    const CMD& town = harbour.SCR[0];
    bool isOnIsland = !town.param_event_ids.empty();  // to which nobody sails
    return IsOnThisSea(harbour) && !isOnIsland && HarbourTerms::IsOpenTo(town.param_int[1]) &&
           &harbour != Events::Town_Event.get();
  };
  // Only a higher price replaces the best, beginning from 0: of 40, 55, 55 the first 55 stays, and
  // harbours that pay nothing never count. Price and stored are not filled in here.
  std::optional<Dealings> best;
  for (const Harbour& harbour : Where(isInReach))
    if (int pays = PaysFor(*harbour, goods); pays > (best ? best->pays : 0))
      best = Dealings{.harbour = harbour, .pays = pays};
  return best;
}
