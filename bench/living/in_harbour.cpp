// What a captain does in a harbour.

#include <algorithm>

#include "bench/living/career.h"
#include "bench/living/harbours.h"
#include "game/catalogue/towar_list_load.h"
#include "game/crew/crew.h"
#include "game/crew/team_managment_new.h"
#include "game/events/events.h"
#include "game/events/goals.h"
#include "game/events/gold_rush_event.h"
#include "game/events/new_event.h"
#include "game/events/town_task.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/fitting.h"
#include "game/save/saves_manager.h"
#include "game/town/qwest_window.h"
#include "game/town/services_repair.h"
#include "game/town/town_detector.h"

namespace {

using enum CommandTypes;
using namespace Harbours;
using KOR_global::SlotType;

constexpr int Hold = SaveDataProfile::Hold;
constexpr float ToDeal = 10;  // seconds

SaveDataProfile& Profile() { return *SavesManager::Profile(); }
int Purse() { return Profile().piastresAmount; }
int ThisSea() { return Profile().map.currentMapNumber; }
int Aboard(const Tovar& goods) { return Profile().GetSpareTowarCount(goods._SysIndex, Hold); }
const Tovar& Shot() { return *FindTovar(TowarListLoad::singletone->Tovars, "AmmoB02"); }

// What a boarded ship has brought.
bool IsPrize(const Tovar& goods) {
  return goods._Type == SlotType::SHIP || goods._Type == SlotType::Artefact;
}

// A script whose ID belongs to no sea (SeaOfTask below 0) doesn't count. NeededForTasks and the
// limit in TakeTasks both go by this, so a script that is disabled here drops out of both.
bool IsTask(const NewEvent& script) {
  return script.ENABLE == 1 && script.HAVE_QWEST && SeaOfTask(script.ID) >= 0;
}

// Steps before EXE are left out. Of several demands the greatest counts, not their sum: tasks that
// ask for 5 and for 8 of the same goods give 8.
int NeededForTasks(const Tovar& goods) {
  int needed = 0;
  for (const auto& script : Events::NewEventsList())
    for (int i = script->EXE; IsTask(*script) && i < script->SCR.Count(); ++i) {
      const CMD& step = script->SCR[i];
      if (step.type == IfHasItem && step.param_int[0] == goods._SysIndex)
        needed = std::max(needed, step.param_int[1]);
    }
  return needed;
}

// The hull must already lie in the hold, for it is looked up there. A new one therefore has to be
// bought before this is called.
void MoveTo(const Tovar& hull) {
  for (const Ref<EquipSlot_new>& slot : ConfigPanel::Singleton->AllSlots_New)
    if (slot->EquipType == SlotType::SHIP) slot->Equip(Profile().FindStack(hull._SysIndex, Hold));
}

}  // namespace

// Selling comes first, so that its gold can pay for repairs, ship, equipment and goods for tasks.
// Cargo is loaded last, with what these leave of purse and hold.
void Career::Call(const Script& harbour) {
  const CMD& town = harbour->SCR[0];
  captain.Land(harbour);
  lastCalls[harbour->ID] = captain.seconds;
  bool isMarket = harbour == market;
  if (Offers(harbour, Market)) SellWares(isMarket);
  if (Offers(harbour, Outfits)) SellPrizes();
  // Not before SellWares, which tells cargo from plunder by it, and not after the last line, which
  // loads nothing while a market is set.
  if (isMarket) market = nullptr;
  Mend();
  BuyBetterShip(town);
  BuyEquipment(town);
  if (living.serves) TakeTasks();
  BuyWhatTasksNeed(town);
  if (living.trades && !market) isForRush ? LoadForRush() : LoadCargo(harbour);
}

// A deal for which Book returns 0 takes no time, so callers may try one without knowing whether
// anything will come of it.
void Career::Deal(const std::string& source, const std::function<void()>& deal) {
  if (captain.Book(source, deal) != 0) captain.Spend(ToDeal);
}

// What he has found or been given, and his cargo where he wanted to take it.
void Career::SellWares(bool isMarket) {
  constexpr int medicineChest = 6;
  int before = Purse();
  for (const Tovar& goods : TowarListLoad::singletone->Tovars) {
    // Cargo on its way to a market stays aboard in other harbours. Without a market the same goods
    // count as plunder and are sold anywhere.
    bool isCargo = market && &goods == cargo;
    // Medicine has its own reserve instead of what tasks ask for. With 10 aboard and a task that
    // needs 4 of other goods, 6 are sold; with fewer aboard than are kept, the count falls below 0
    // and nothing is.
    int kept = &goods == &Crew::Medicine() ? medicineChest : NeededForTasks(goods);
    if (int count = Aboard(goods) - kept; IsWare(goods) && count > 0 && (isMarket || !isCargo))
      captain.Book(isCargo ? voyage : "plunder",
                   [&] { ConfigPanel::Singleton->SELL_Selected_Mobile(goods, count, Hold); });
  }
  // One wait for all wares together. That is why the loop calls Book itself and not Deal, which
  // would spend the time again for each kind.
  if (Purse() != before) captain.Spend(ToDeal);
}

void Career::SellPrizes() {
  ConfigPanel& ship = *ConfigPanel::Singleton;
  const Tovar* best = ship.GetMyShipTovar();
  // Must come before the sale below, or the best prize would be sold with the others. At an equal
  // price he keeps the ship he has.
  for (const Tovar& goods : TowarListLoad::singletone->Tovars)
    if (goods._Type == SlotType::SHIP && Aboard(goods) > 0 && goods._Price > best->_Price) best = &goods;
  if (best != ship.GetMyShipTovar()) {
    MoveTo(*best);
    // An entry that exists stays as it is, so the first time he took such a ship is the one that
    // counts.
    ships.emplace(best->_ID + " as a prize", captain.seconds);
  }
  for (const Tovar& goods : TowarListLoad::singletone->Tovars)
    if (int count = IsPrize(goods) ? Aboard(goods) : 0; count > 0)
      Deal("prizes", [&] { ship.SELL_Selected_Mobile(goods, count, Hold); });
}

// The ship, the wounded, the empty berths and the shot.
void Career::Mend() {
  constexpr int fullLocker = 600;
  ConfigPanel& ship = *ConfigPanel::Singleton;
  Deal("repairs", [] { Services_Repair::Repair(); });
  Deal("shot and medicine", [&] {
    // Fills up to the given number, but for no more than half the purse at a time. With 1000 in
    // the purse, a price of 3 and 500 of 600 aboard, he could pay for 166 and buys the missing
    // 100.
    auto stock = [&](const Tovar& goods, int most) {
      int count = std::min(most - Aboard(goods), Purse() / 2 / goods._Price);
      if (Events::InTown_serv_market && count > 0) ship.BUY_TOVAR_MOBILE(goods, count);
    };
    // Medicine goes before shot, which gets at most half of what is then left, and before the
    // healing below.
    stock(Crew::Medicine(), Crew::Aboard(SlotType::Team_wunded));
    stock(Shot(), fullLocker);
    // Heal does its work in the loop's condition; the first time it returns false, the next rank
    // has its turn.
    for (int rank = 1; rank <= Crew::MaxRank; ++rank)
      while (Crew::Aboard(SlotType::Team_wunded, rank) > 0 && Crew::Heal(rank, true)) {
      }
  });
  // The hiring too happens in the condition, last of all, so that a failed click ends the loop
  // instead of repeating it.
  while (Crew::IsForHire(1) && Team_managment_new::FreeBerths() > 0 && ship.Click_HIRE_BTN(1)) {
  }
}

void Career::BuyBetterShip(const CMD& town) {
  // BetterShipAt may return none, so it is dereferenced only after this check.
  if (!CanPayForShipAt(town) || !town.param_str.Contains(Outfits)) return;
  ConfigPanel& ship = *ConfigPanel::Singleton;
  // Taken before the deal, because after MoveTo his ship is the new one and the old could no
  // longer be asked for.
  const Tovar &old = *ship.GetMyShipTovar(), &better = *BetterShipAt(town);
  Deal("ships", [&] {
    ship.BUY_TOVAR_MOBILE(better, 1);
    MoveTo(better);
    ship.SELL_Selected_Mobile(old, 1, Hold);
  });
  ships.emplace(better._ID, captain.seconds);
  // Call has mended the old ship already; this is for the new one, with her own berths to fill.
  Mend();
}

// Whatever makes his ship better, for a third of what he earns.
void Career::BuyEquipment(const CMD& town) {
  ConfigPanel& ship = *ConfigPanel::Singleton;
  for (const Tovar* goods : town.param_tovar) {
    int price = ConfigPanel::PriceToBuy(*goods, 1);
    // What he has spent on equipment stands in the books as a negative sum, so subtracting it adds
    // it to the price. With 200 spent, something for 100 needs 3 * 300 = 900 earned.
    bool isAffordable = goods->_Price_TOW.empty() && price <= Purse() &&
                        3 * (price - captain.gold["equipment"]) <= captain.Earned();
    if (!goods->IsEquip() || !isAffordable || !Fitting::PlaceToBetter(*goods)) continue;
    Deal("equipment", [&] {
      ship.BUY_TOVAR_MOBILE(*goods, 1);
      // Asked again, since the purchase lies between the check and this use; without a place the
      // goods stay in the hold.
      if (Ref<EquipSlot_new> place = Fitting::PlaceToBetter(*goods))
        place->Equip(Profile().FindStack(goods->_SysIndex, Hold));
    });
  }
}

// The captain declines lessons, and what leads to another sea.
void Career::TakeTasks() {
  constexpr int most = 4;
  for (const TownTask& task : QWEST_window::Tasks()) {
    // Counted anew for each task, because every one he accepts changes the number.
    auto taken =
        std::ranges::count_if(Events::NewEventsList(), [](const Script& one) { return IsTask(*one); });
    bool isLesson = task.id.starts_with(TownTasks::QUEST_NAME);
    if (task.state != TownTask::Offered || taken >= most || isLesson) continue;
    const Script script = Events::NewEventsList()[Events::GetEventIndex(task.id)];
    QWEST_window::Offer(*script);
    captain.Read();
    List<Goal> goals = GoalsOf(*script);
    // Goals can be read only from the script he was offered, so he spends the time of reading on
    // declined tasks too. A script without goals is kept.
    bool isElsewhere =
        !goals.empty() && std::ranges::none_of(goals, [](const Goal& one) { return one.sea == ThisSea(); });
    if (isElsewhere) script->ENABLE = 0;
  }
}

void Career::BuyWhatTasksNeed(const CMD& town) {
  for (const Tovar& goods : TowarListLoad::singletone->Tovars) {
    if (goods._Type != SlotType::NONE || goods._Price <= 0) continue;
    // What is aboard counts: with 8 needed and 3 there, he buys 5.
    int count = NeededForTasks(goods) - Aboard(goods);
    if (count > 0 && TownDetector::Sells(town, goods))
      Deal("goods for tasks", [&] { ConfigPanel::Singleton->BUY_TOVAR_MOBILE(goods, count); });
  }
}

// Expects market to be null. It is set together with the load, so a market after the loop means
// that there are goods to load.
void Career::LoadCargo(const Script& harbour) {
  float best = 0;
  Cargo load;
  for (const Script& to : Buyers()) {
    Cargo one = BestCargo(harbour, to);
    // The 30 added to the voyage keeps short hops from winning by their small divisor. A gain of
    // 600 in 90 seconds gives 5, one of 200 in 20 seconds gives 4; without it the second would win
    // with 10 against 6.7.
    float rate = static_cast<float>(one.gain) / (TimeOfVoyage(harbour, to) + 30);
    if (rate > best) best = rate, load = one, market = to;
  }
  if (!market) return;
  Load(*load.goods, load.count, "trade");
}

void Career::LoadForRush() {
  const Tovar& wanted = *GoldRushEvent::Good();
  market = GoldRushEvent::TownEvent();
  Load(wanted, MostOf(wanted, Events::InTown_serv_OFFER), "gold rush");
}

// SellWares later knows the cargo by this address and books its sale under the same purpose, so
// that cost and return meet in one sum.
void Career::Load(const Tovar& goods, int count, const std::string& purpose) {
  cargo = &goods;
  voyage = purpose;
  Deal(voyage, [&] { ConfigPanel::Singleton->BUY_TOVAR_MOBILE(goods, count); });
}
