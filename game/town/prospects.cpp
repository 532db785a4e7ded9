#include "game/town/prospects.h"

#include "game/catalogue/towar_list_load.h"
#include "game/events/harbour_terms.h"
#include "game/events/new_event.h"
#include "game/events/prices.h"
#include "game/events/town_task.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/fitting.h"
#include "game/save/saves_manager.h"

namespace {

using Prospects::Ware;

// To towns within islands no ship comes.
List<Goal> Harbours() {
  int sea = SavesManager::Profile()->map.currentMapNumber;
  return PlacesWhere([sea](const CMD& place) {
    return place.type == CommandTypes::Town && place.param_event.empty() && place.param_int[0] == sea &&
           HarbourTerms::IsOpenTo(place.param_int[1]);
  });
}

// Of all that these harbours sell beyond what every town has.
template <class IsBetter>
std::optional<Ware> Best(IsBetter isBetter) {
  std::optional<Ware> best;
  for (const Goal& harbour : Harbours()) {
    const CMD& town = harbour.host->SCR[0];
    float offer = static_cast<float>(HarbourTerms::PricesOf(town)) * 0.01f;
    for (const Tovar* goods : town.param_tovar) {
      Ware ware{goods, Prices::ToBuy(*goods, 1, offer), harbour};
      if (isBetter(ware, best)) best = ware;
    }
  }
  return best;
}

}  // namespace

List<Goal> Prospects::Work() {
  List<Goal> harbours = Harbours();
  std::erase_if(harbours, [](const Goal& harbour) { return !TownTasks::HasWorkIn(*harbour.host); });
  return harbours;
}

std::optional<Ware> Prospects::NextShip() {
  const Tovar* own = ConfigPanel::Singleton->GetMyShipTovar();
  if (!own) return {};
  return Best([own](const Ware& ware, const std::optional<Ware>& best) {
    bool isLarger = ware.goods->_Type == Tovar::SlotType::SHIP && ware.goods->_Price > own->_Price;
    return isLarger && (!best || ware.goods->_Price < best->goods->_Price);
  });
}

std::optional<Ware> Prospects::BetterEquipment() {
  int gold = SavesManager::Profile()->piastresAmount;
  return Best([gold](const Ware& ware, const std::optional<Ware>& best) {
    return ware.goods->IsEquip() && ware.price <= gold && (!best || ware.price > best->price) &&
           Fitting::PlaceToBetter(*ware.goods);
  });
}
