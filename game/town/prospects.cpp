/*
 * Looks through harbours, tasks and wares for what the captain could do next, and puts places into
 * words. Work, NextShip and BetterEquipment all start from Harbours, which keeps to the present
 * sea and to towns that are open to him. The two searches for wares share the loop in Best and
 * differ only in the test they hand to it. NearestTask goes through the journal's tasks instead,
 * and WhereIs and WhyThere describe a goal that is already chosen.
 */
#include "game/town/prospects.h"

#include <algorithm>
#include <limits>

#include "engine/base/text.h"
#include "game/catalogue/towar_list_load.h"
#include "game/events/events.h"
#include "game/events/harbour_terms.h"
#include "game/events/journal_rules.h"
#include "game/events/new_event.h"
#include "game/events/prices.h"
#include "game/events/town_task.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/fitting.h"
#include "game/outfit/goods_numbers.h"
#include "game/save/saves_manager.h"
#include "game/world/new_global_map.h"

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
    float offer = HarbourTerms::OfferOf(town);
    for (const Tovar* goods : town.param_tovar) {
      Ware ware{goods, Prices::ToBuy(*goods, 1, offer), harbour};
      // The test also gets the best ware so far, which is empty until one has passed, so it must
      // allow for that. Both callers compare strictly, so of two equal wares the one met first
      // stays.
      if (isBetter(ware, best)) best = ware;
    }
  }
  return best;
}

// Whoever has to give up room or guns for her has paid for another ship, not for a better one.
bool IsClearlyBetter(const Tovar& ship, const Tovar& own) {
  bool hasMoreShots = ship._CanonsShootCount > own._CanonsShootCount,
       hasMoreSlots = ship._SlotCanon > own._SlotCanon;
  // The hull must be stronger, and shots or slots must grow while neither shrinks. With 8 slots
  // against 6 but 10 shots against 12, a ship is turned down.
  return ship._CaseHP > own._CaseHP && (hasMoreShots || hasMoreSlots) &&
         ship._CanonsShootCount >= own._CanonsShootCount && ship._SlotCanon >= own._SlotCanon &&
         ship._TrumExtension >= own._TrumExtension;
}

}  // namespace

List<Goal> Prospects::Work() {
  List<Goal> harbours = Harbours();
  std::erase_if(harbours, [](const Goal& harbour) { return !TownTasks::HasWorkIn(*harbour.host); });
  return harbours;
}

std::optional<Prospects::Errand> Prospects::NearestTask() {
  // These are added to the distance, so they put a task behind others only while distances stay
  // smaller than they are. A task that is too hard and 3 away counts as 103, and loses to one 20
  // away on another sea, which counts as 30.
  constexpr float beyondThisSea = 10, beyondHisStrength = 100;
  std::optional<Errand> nearest;
  float least = std::numeric_limits<float>::max();
  Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  for (const JournalRules::Task& task : JournalRules::TasksAmong(Events::NewEventsList())) {
    List<Goal> goals = GoalsOfStory(task.Quest());
    if (goals.empty() || task.RestingPlace()) continue;
    float way = (goals[0].place - Vec2{ship.x, ship.z}).Length();
    if (goals[0].sea != SavesManager::Profile()->map.currentMapNumber) way += beyondThisSea;
    // The additions only make the way longer, so a task that is already too far can be dropped
    // before its strength is judged.
    if (way >= least) continue;
    const bool isTooHard = task.IsTooHard();
    if (isTooHard) way += beyondHisStrength;
    if (way >= least) continue;
    least = way;
    nearest = Errand{task.parts.front(), goals[0], isTooHard};
  }
  return nearest;
}

std::string Prospects::WhereIs(const Goal& goal) {
  if (goal.sea != SavesManager::Profile()->map.currentMapNumber)
    return V_Localization::GetTextLang("mapname_" + ToText(goal.sea));
  List<Goal> towns = PlacesWhere(
      [&](const CMD& place) { return place.type == CommandTypes::Town && place.param_int[0] == goal.sea; });
  auto way = [&](const Goal& town) { return (town.place - goal.place).Length(); };
  auto nearest = std::ranges::min_element(towns, {}, way);
  // Without a town on this sea there is no name to give, and the text stays empty.
  if (nearest == towns.end()) return {};
  std::string name = V_Localization::GetTextLang(nearest->host->NAME);
  return nearest->host == goal.host ? name
                                    : FillPlaceholder(V_Localization::GetTextLang("mate_near"), 0, name);
}

std::string Prospects::WhyThere(const Goal& goal) {
  if (goal.goods < 0) return WhereIs(goal);
  return V_Localization::GetTextLang(TowarListLoad::singletone->Tovars[goal.goods]._ID) + " · " +
         FillPlaceholder(V_Localization::GetTextLang("sold_in"), 0, WhereIs(goal));
}

std::optional<Ware> Prospects::NextShip() {
  const Tovar* own = ConfigPanel::Singleton->GetMyShipTovar();
  if (!own) return {};
  return Best([own](const Ware& ware, const std::optional<Ware>& best) {
    bool isNext = ware.goods->_Type == Tovar::SlotType::SHIP && IsClearlyBetter(*ware.goods, *own);
    // Compares the price in the catalogue and not the one in the harbour, so a town's terms don't
    // change which ship is chosen.
    return isNext && (!best || ware.goods->_Price < best->goods->_Price);
  });
}

std::optional<Ware> Prospects::BetterEquipment() {
  int gold = SavesManager::Profile()->piastresAmount;
  return Best([gold](const Ware& ware, const std::optional<Ware>& best) {
    // The dearest ware that he can pay for counts as the best: with 500 gold and wares at 300, 450
    // and 600, it is the one at 450. Barter and fitting are looked at only for a ware that would
    // win on price.
    return ware.goods->IsEquip() && ware.price <= gold && (!best || ware.price > best->price) &&
           HasBarterFor(*ware.goods) && Fitting::PlaceToBetter(*ware.goods);
  });
}
