/*
 * Works out what a captain needs to choose a harbour: which are open, how long the way is, which
 * cargo pays and which ship he could buy. It reads the running game, so answers about cargo and
 * ships hold until the purse, the hold or the sea changes. A harbour is a script whose first step
 * is its town, and most methods take place, sea, services and wares from that step without
 * checking it. BestCargo builds on MostOf for the count and PaysFor for the price.
 */
#include "bench/living/harbours.h"

#include <algorithm>

#include "game/catalogue/tovar.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/events/prices.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/town/town_detector.h"
#include "game/world/lct_nav_mesh.h"
#include "game/world/new_global_map.h"

namespace {

using KOR_global::SlotType;

int Purse() { return SavesManager::Profile()->piastresAmount; }
int ThisSea() { return SavesManager::Profile()->map.currentMapNumber; }
// From a percentage to a factor: 120 becomes 1.2.
float OfferOf(const CMD& town) { return static_cast<float>(TownDetector::PricesOf(town)) * 0.01f; }

}  // namespace

int Harbours::SeaOf(const Script& harbour) { return harbour->SCR[0].param_int[0]; }

List<Harbours::Script> Harbours::Here() { return On(ThisSea()); }

List<Harbours::Script> Harbours::On(int sea) {
  List<Script> harbours;
  for (const Script& script : Events::NewEventsList()) {
    const CMD& place = script->SCR[0];
    bool isOnIsland = !place.param_event_ids.empty();  // to which nobody sails
    if (place.type == CommandTypes::Town && place.param_int[0] == sea && !isOnIsland &&
        TownDetector::IsOpenTo(place.param_int[1]))
      harbours.push_back(script);
  }
  return harbours;
}

bool Harbours::Offers(const Script& harbour, const char* service) {
  return harbour->SCR[0].param_str.Contains(service);
}

Vec2 Harbours::PlaceOf(const Script& harbour) {
  return {harbour->SCR[0].param_flo[0], harbour->SCR[0].param_flo[1]};
}

Vec2 Harbours::PlaceOfShip() {
  // The chart lies flat in the world, so its second coordinate is the ship's z. TimeBetween puts
  // it back there.
  Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  return {ship.x, ship.z};
}

float Harbours::TimeBetween(Vec2 from, Vec2 to) {
  constexpr float forCell = 0.75f;
  LctPath way = NewGlobalMap::mesh->GetPath(SeaGrid::Of({from.x, 0, from.y}), SeaGrid::Of({to.x, 0, to.y}));
  float cells = 0;
  // By the length of the legs, not their number: one from (0, 0) to (3, 4) is 5 cells and takes
  // 3.75 seconds. A path of fewer than two points takes none.
  for (int leg = 1; leg < way.Length(); ++leg) cells += (way[leg] - way[leg - 1]).Length();
  return cells * forCell;
}

float Harbours::TimeOfVoyage(const Script& from, const Script& to) {
  constexpr float throughPassage = 90;
  // Another sea costs the same from wherever he starts; no path is sought.
  return SeaOf(from) == SeaOf(to) ? TimeBetween(PlaceOf(from), PlaceOf(to)) : throughPassage;
}

// ---- wares

bool Harbours::IsWare(const Tovar& goods) { return goods._Type == SlotType::NONE && goods._Price_SELL > 0; }

int Harbours::PaysFor(const Tovar& goods, const Script& harbour) {
  // Nothing can be sold without a market, and 0 keeps such a harbour from looking like a buyer.
  if (!Offers(harbour, Market)) return 0;
  return Prices::ToSell(goods, Prices::SellOffer(goods, OfferOf(harbour->SCR[0])), SeaOf(harbour));
}

int Harbours::MostOf(const Tovar& goods, float offer) {
  int room = 98 * ConfigPanel::__TrumExtension - ConfigPanel::__Mass;
  // Twice the purse leaves room for offers down to half the price; the loop then comes down to
  // what he can pay. With room for 19, a purse of 300 and a price of 40 it starts at 15 and, if
  // each really costs 40, ends at 7. An overfull hold gives 0. Mass and price both divide, so
  // neither may be 0.
  int count = std::max(std::min(room / goods._Mass, 2 * Purse() / goods._Price), 0);
  while (count > 0 && Prices::ToBuy(goods, count, offer) > Purse()) --count;  // one alone is rounded
  return count;
}

Harbours::Cargo Harbours::BestCargo(const Script& from, const Script& to) {
  constexpr int worthTheWay = 50;
  const CMD& seller = from->SCR[0];
  Cargo best;
  if (from == to || !Offers(from, Market) || !Offers(to, Market)) return best;
  float cheap = OfferOf(seller);
  for (const Tovar* goods : seller.param_tovar) {
    if (!IsWare(*goods)) continue;
    int count = MostOf(*goods, cheap);
    int gain = count * PaysFor(*goods, to) - Prices::ToBuy(*goods, count, cheap);
    // A gain of exactly 50 isn't worth it. Ten pieces bought for 300 and sold at 38 gain 80, and
    // the next ware has to beat that; an equal one doesn't replace the first.
    if (gain > std::max(best.gain, worthTheWay)) best = {goods, count, gain};
  }
  return best;
}

// ---- ships

const Tovar* Harbours::BetterShipAt(const CMD& town) {
  const Tovar* better = nullptr;
  int own = ConfigPanel::Singleton->GetMyShipTovar()->_Price;
  // The cheapest of those dearer than his own: with one of 2000, and 1500, 3000 and 5000 on offer,
  // it is the one of 3000. Null if there is none.
  for (const Tovar* goods : town.param_tovar)
    if (goods->_Type == SlotType::SHIP && goods->_Price > own && (!better || goods->_Price < better->_Price))
      better = goods;
  return better;
}

bool Harbours::CanPayForShipAt(const CMD& town) {
  const Tovar* ship = BetterShipAt(town);
  // Silk is another matter.
  if (!ship || !ship->_Price_TOW.empty()) return false;
  // From a price of 4800 the twelfth counts: 12000 asks for 1000 more, 3000 for the least of 400.
  // It goes by the list price, while the cost follows the town's offer.
  int reserve = std::max(400, ship->_Price / 12);  // for cargo and shot
  return Purse() >= Prices::ToBuy(*ship, 1, OfferOf(town)) + reserve;
}
