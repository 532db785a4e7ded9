#include "bench/living/career.h"

#include <algorithm>
#include "bench/living/arrival.h"

#include "engine/scene/object.h"
#include "game/catalogue/towar_list_load.h"
#include "game/crew/crew.h"
#include "game/crew/team_managment_new.h"
#include "game/events/events.h"
#include "game/events/fight_offer.h"
#include "game/events/goals.h"
#include "game/events/new_event.h"
#include "game/events/new_event_loader.h"
#include "game/events/prices.h"
#include "game/events/town_task.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/outfit/fitting.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_state.h"
#include "game/shop/free/free_ads_logic.h"
#include "game/store/ads/handbills.h"
#include "game/town/qwest_window.h"
#include "game/town/services_repair.h"
#include "game/town/town_detector.h"
#include "game/world/lct_nav_mesh.h"
#include "game/world/new_global_map.h"

namespace {

using enum CommandTypes;
using KOR_global::SlotType;
using Script = std::shared_ptr<NewEvent>;

constexpr int Hold = SaveDataProfile::Hold;
constexpr float ToDeal = 10;                                         // seconds
constexpr const char *Repairs = "1", *Outfits = "2", *Market = "5";  // as harbours name their services

SaveDataProfile& Profile() { return *SavesManager::Profile(); }
int Purse() { return Profile().piastresAmount; }
int ThisSea() { return Profile().map.currentMapNumber; }
int Aboard(const Tovar& goods) { return Profile().GetSpareTowarCount(goods._SysIndex, Hold); }

// ---- the way

Vec2 Here() {
  Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  return {ship.x, ship.z};
}

Vec2 PlaceOf(const Script& harbour) { return {harbour->SCR[0].param_flo[0], harbour->SCR[0].param_flo[1]}; }

// In seconds, with a captain's first ship.
float TimeBetween(Vec2 from, Vec2 to) {
  constexpr float forCell = 0.75f;
  LctPath way = NewGlobalMap::mesh->GetPath(SeaGrid::Of({from.x, 0, from.y}), SeaGrid::Of({to.x, 0, to.y}));
  float cells = 0;
  for (int leg = 1; leg < way.Length(); ++leg) cells += (way[leg] - way[leg - 1]).Length();
  return cells * forCell;
}

// Those of this sea that let him in.
List<Script> Harbours() {
  List<Script> harbours;
  for (const Script& script : Events::NewEventsList()) {
    const CMD& place = script->SCR[0];
    bool isOnIsland = !place.param_event_ids.empty();  // to which nobody sails
    if (place.type == Town && place.param_int[0] == ThisSea() && !isOnIsland &&
        TownDetector::IsOpenTo(place.param_int[1]))
      harbours.push_back(script);
  }
  return harbours;
}

// ---- his ship

bool IsDamaged() {
  const ShipState& ship = *MyShip();
  return 10 * ship.case_HP < 6 * ship.Max_HP_case || 10 * ship.parus_HP < 6 * ship.Max_HP_parus;
}

const Tovar& Shot() { return *FindTovar(TowarListLoad::singletone->Tovars, "AmmoB02"); }
bool LacksShot() { return Aboard(Shot()) < 200; }

// The next one that is dearer than his own; none when nobody here has any.
const Tovar* BetterShipAt(const CMD& town) {
  const Tovar* better = nullptr;
  int own = ConfigPanel::Singleton->GetMyShipTovar()->_Price;
  for (const Tovar* goods : town.param_tovar)
    if (goods->_Type == SlotType::SHIP && goods->_Price > own && (!better || goods->_Price < better->_Price))
      better = goods;
  return better;
}

bool CanPayForShipAt(const CMD& town) {
  const Tovar* ship = BetterShipAt(town);
  int reserve = ship ? std::max(400, ship->_Price / 12) : 0;  // for cargo and shot
  float offer = static_cast<float>(TownDetector::PricesOf(town)) * 0.01f;
  return ship && Purse() >= Prices::ToBuy(*ship, 1, offer) + reserve;
}

// ---- trade

struct Cargo {
  const Tovar* goods = nullptr;
  int count = 0, gain = 0;
};

// What a boarded ship has brought.
bool IsPrize(const Tovar& goods) {
  return goods._Type == SlotType::SHIP || goods._Type == SlotType::Artefact;
}
bool IsWare(const Tovar& goods) { return goods._Type == SlotType::NONE && goods._Price_SELL > 0; }

// What earns most between these two, for his purse and his hold.
Cargo BestCargo(const Script& from, const Script& to) {
  const CMD &seller = from->SCR[0], &buyer = to->SCR[0];
  Cargo best;
  if (from == to || !seller.param_str.Contains(Market) || !buyer.param_str.Contains(Market)) return best;
  float cheap = static_cast<float>(TownDetector::PricesOf(seller)) * 0.01f;
  float dear = static_cast<float>(TownDetector::PricesOf(buyer)) * 0.01f;
  int room = 98 * ConfigPanel::__TrumExtension - ConfigPanel::__Mass;
  for (const Tovar* goods : seller.param_tovar) {
    if (!IsWare(*goods)) continue;
    int count = std::min(room / goods->_Mass, Purse() / std::max(Prices::ToBuy(*goods, 1, cheap), 1));
    int gain = count * Prices::ToSell(*goods, Prices::SellOffer(*goods, dear), ThisSea()) -
               Prices::ToBuy(*goods, count, cheap);
    if (gain > best.gain) best = {goods, count, gain};
  }
  return best;
}

// ---- tasks

bool IsTask(const NewEvent& script) {
  return script.ENABLE == 1 && script.HAVE_QWEST && SeaOfTask(script.ID) >= 0;
}

int NeededForTasks(const Tovar& goods) {
  int needed = 0;
  for (const Script& script : Events::NewEventsList())
    for (int i = script->EXE; IsTask(*script) && i < script->SCR.Count(); ++i) {
      const CMD& step = script->SCR[i];
      if (step.type == IfHasItem && step.param_int[0] == goods._SysIndex)
        needed = std::max(needed, step.param_int[1]);
    }
  return needed;
}

// A passage to another sea, a fort, an island, or a place that he cannot know of.
bool IsLeftAlone(const NewEvent& script, const Goal& goal) {
  const CMD& step = script.SCR[script.EXE];
  bool isPassage =
      step.type == IfVisitLocationInOpenWorld && step.param_int[2] == static_cast<int>(EventIcons::Passage);
  bool isHidden = step.type == IfVisitArea && !step.param_bool[0];
  bool isIsland = step.type == IfVisitLocationInOpenWorld && step.param_str.empty();  // for its own sake
  return !goal.isOpen || goal.sea != ThisSea() || goal.host->SCR[0].type == Fort || isPassage || isHidden ||
         isIsland;
}

}  // namespace

Career::Career(const WayOfLife& living, int sea, int seed) : captain(seed), living(living) {
  if (sea > 0) ArriveAt(sea, captain);
  captain.leisure = living.leisure;
  captain.boards = living.boards;
  if (!living.fights) return;
  // But nobody whose harbours would soon be closed to him.
  captain.fights = [](const FightOffer& offer) {
    constexpr int frownedUpon = -150;
    return !offer.IsWithFriends() && !IsDamaged() && !LacksShot() &&
           SavesManager::Fractions().fractionToPlayer[offer.Faction()] > frownedUpon;
  };
}

// ---- what next?

void Career::DoNextThing() {
  List<Aim> aims;
  AddShipyards(aims);
  if (aims.empty()) {
    if (living.serves) AddErrands(aims);
    if (living.trades) AddBestVoyage(aims);
    AddHarbours(aims);
  }
  const Aim next =
      *std::ranges::min_element(aims, {}, [](const Aim& aim) { return TimeBetween(Here(), aim.place); });
  float start = captain.seconds;
  if (captain.SailTo(next.place)) next.act();
  if (!next.title.empty()) timeFor[next.title] += captain.seconds - start;
  if (living.reads) ReadHandbill();
}

// The pauses between the gold count by the clock, which goes with him.
void Career::ReadHandbill() {
  constexpr float toRead = 10;
  static const Date start(2030, 5, 1);
  Clock::Set(start + TimeSpan::FromSeconds(captain.seconds));
  FreeAdsLogic& gold = *FreeAdsLogic::Of(Advertising::RewardType::FreeGoldAds);
  if (captain.seconds - lastHandbill < Handbills::Interval || gold.GetFireTime() > Clock::UtcNow()) return;
  captain.Spend(toRead);
  captain.Book("handbills", [&] { gold.Pay(); });
  lastHandbill = captain.seconds;
}

void Career::AddErrands(List<Aim>& aims) {
  constexpr float untilNextTry = 240;
  List<Script> harbours = Harbours();
  for (const Script& script : Events::NewEventsList()) {
    if (script->SCR[0].type == Town || script->SCR[0].type == Fort) continue;
    auto last = tried.find({script->ID, script->EXE});
    if (last != tried.end() && captain.seconds - last->second < untilNextTry) continue;
    List<Goal> goals = GoalsOf(*script);
    auto goal = std::ranges::find_if(goals, [&](const Goal& one) { return !IsLeftAlone(*script, one); });
    if (goal == goals.end()) continue;
    auto harbour = std::ranges::find(harbours, goal->host, &Script::get);
    auto act = [this, script, town = harbour == harbours.end() ? Script() : *harbour] {
      constexpr float untilBraver = 1800;
      float& last = tried[{script->ID, script->EXE}] = captain.seconds;
      int lost = captain.defeats;
      town ? Call(town) : captain.DoWhatWaits(script);
      if (captain.defeats > lost) last += untilBraver;
    };
    if (goal->host->SCR[0].type != Town || harbour != harbours.end())
      aims.push_back({goal->place, act, script->NAME});
  }
}

// Where his cargo is worth most; or where the best voyage begins that he could make now.
void Career::AddBestVoyage(List<Aim>& aims) {
  constexpr float inHarbours = 30;
  if (market) return aims.push_back({PlaceOf(market), [this, to = market] { Call(to); }});
  float best = 0;
  Script start;
  const List<Script> harbours = Harbours();
  for (const Script& from : harbours) {
    float there = TimeBetween(Here(), PlaceOf(from)) + inHarbours;
    for (const Script& to : harbours) {
      int gain = BestCargo(from, to).gain;
      float rate =
          gain <= 0 ? 0 : static_cast<float>(gain) / (there + TimeBetween(PlaceOf(from), PlaceOf(to)));
      if (rate > best) best = rate, start = from;
    }
  }
  if (start) aims.push_back({PlaceOf(start), [this, start] { Call(start); }});
}

// Whoever can pay for a better ship goes to get her.
void Career::AddShipyards(List<Aim>& aims) {
  for (const Script& harbour : Harbours())
    if (CanPayForShipAt(harbour->SCR[0]) && harbour->SCR[0].param_str.Contains(Outfits))
      aims.push_back({PlaceOf(harbour), [this, harbour] { Call(harbour); }});
}

// There is always one, if only to see what is new there.
void Career::AddHarbours(List<Aim>& aims) {
  List<Script> harbours = Harbours();
  for (const Script& harbour : harbours)
    if (HasReasonToCall(harbour)) aims.push_back({PlaceOf(harbour), [this, harbour] { Call(harbour); }});
  if (!aims.empty()) return;
  const Script oldest =
      *std::ranges::min_element(harbours, {}, [this](const Script& one) { return lastCalls[one->ID]; });
  aims.push_back({PlaceOf(oldest), [this, oldest] { Call(oldest); }});
}

bool Career::HasReasonToCall(const Script& harbour) const {
  constexpr float untilNewTasks = 600;
  const CMD& town = harbour->SCR[0];
  auto last = lastCalls.find(harbour->ID);
  bool isNew = last == lastCalls.end() || captain.seconds - last->second > untilNewTasks;
  return (living.serves && isNew) || (IsDamaged() && town.param_str.Contains(Repairs)) ||
         (LacksShot() && town.param_str.Contains(Market) && Purse() > 200);
}

// ---- in a harbour

void Career::Call(const Script& harbour) {
  const CMD& town = harbour->SCR[0];
  captain.Land(harbour);
  lastCalls[harbour->ID] = captain.seconds;
  bool isMarket = harbour == market;
  if (town.param_str.Contains(Market)) SellWares(isMarket);
  if (town.param_str.Contains(Outfits)) SellPrizes();
  if (isMarket) market = nullptr;
  Mend();
  BuyBetterShip(town);
  BuyEquipment(town);
  if (living.serves) TakeTasks();
  BuyWhatTasksNeed(town);
  if (living.trades && !market) LoadCargo(harbour);
}

void Career::Deal(const std::string& source, const std::function<void()>& deal) {
  if (captain.Book(source, deal) != 0) captain.Spend(ToDeal);
}

// What he has found or been given, and his cargo where he wanted to take it.
void Career::SellWares(bool isMarket) {
  constexpr int medicineChest = 6;
  int before = Purse();
  for (const Tovar& goods : TowarListLoad::singletone->Tovars) {
    bool isCargo = market && &goods == cargo;
    int kept = &goods == &Crew::Medicine() ? medicineChest : NeededForTasks(goods);
    if (int count = Aboard(goods) - kept; IsWare(goods) && count > 0 && (isMarket || !isCargo))
      captain.Book(isCargo ? "trade" : "plunder",
                   [&] { ConfigPanel::Singleton->SELL_Selected_Mobile(goods, count, Hold); });
  }
  if (Purse() != before) captain.Spend(ToDeal);
}

void Career::SellPrizes() {
  ConfigPanel& ship = *ConfigPanel::Singleton;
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
    auto stock = [&](const Tovar& goods, int most) {
      int count = std::min(most - Aboard(goods), Purse() / 2 / goods._Price);
      if (Events::InTown_serv_market && count > 0) ship.BUY_TOVAR_MOBILE(goods, count);
    };
    stock(Crew::Medicine(), Crew::Aboard(SlotType::Team_wunded));
    stock(Shot(), fullLocker);
    for (int rank = 1; rank <= Crew::MaxRank; ++rank)
      while (Crew::Aboard(SlotType::Team_wunded, rank) > 0 && Crew::Heal(rank, true)) {
      }
  });
  while (Crew::IsForHire(1) && Team_managment_new::FreeBerths() > 0 && ship.Click_HIRE_BTN(1)) {
  }
}

void Career::BuyBetterShip(const CMD& town) {
  if (!CanPayForShipAt(town) || !town.param_str.Contains(Outfits)) return;
  ConfigPanel& ship = *ConfigPanel::Singleton;
  const Tovar &old = *ship.GetMyShipTovar(), &better = *BetterShipAt(town);
  Deal("ships", [&] {
    ship.BUY_TOVAR_MOBILE(better, 1);
    for (const Ref<EquipSlot_new>& slot : ship.AllSlots_New)
      if (slot->EquipType == SlotType::SHIP) slot->Equip(Profile().FindStack(better._SysIndex, Hold));
    ship.SELL_Selected_Mobile(old, 1, Hold);
  });
  ships.emplace(better._ID, captain.seconds);
  Mend();
}

// Whatever makes his ship better, for a third of what he earns.
void Career::BuyEquipment(const CMD& town) {
  ConfigPanel& ship = *ConfigPanel::Singleton;
  for (const Tovar* goods : town.param_tovar) {
    int price = ConfigPanel::PriceToBuy(*goods, 1);
    bool isAffordable = goods->_Price_TOW.empty() && price <= Purse() &&
                        3 * (price - captain.gold["equipment"]) <= captain.Earned();
    if (!goods->IsEquip() || !isAffordable || !Fitting::PlaceToBetter(*goods)) continue;
    Deal("equipment", [&] {
      ship.BUY_TOVAR_MOBILE(*goods, 1);
      if (Ref<EquipSlot_new> place = Fitting::PlaceToBetter(*goods))
        place->Equip(Profile().FindStack(goods->_SysIndex, Hold));
    });
  }
}

// The captain declines what leads to another sea.
void Career::TakeTasks() {
  constexpr int most = 4;
  for (const TownTask& task : QWEST_window::Tasks()) {
    auto taken =
        std::ranges::count_if(Events::NewEventsList(), [](const Script& one) { return IsTask(*one); });
    if (task.state != TownTask::Offered || taken >= most) continue;
    const Script script = Events::NewEventsList()[Events::GetEventIndex(task.id)];
    QWEST_window::Offer(*script);
    captain.Read();
    List<Goal> goals = GoalsOf(*script);
    bool isElsewhere =
        !goals.empty() && std::ranges::none_of(goals, [](const Goal& one) { return one.sea == ThisSea(); });
    if (isElsewhere) script->ENABLE = 0;
  }
}

void Career::BuyWhatTasksNeed(const CMD& town) {
  for (const Tovar& goods : TowarListLoad::singletone->Tovars) {
    if (goods._Type != SlotType::NONE || goods._Price <= 0) continue;
    int count = NeededForTasks(goods) - Aboard(goods);
    if (count > 0 && TownDetector::Sells(town, goods))
      Deal("goods for tasks", [&] { ConfigPanel::Singleton->BUY_TOVAR_MOBILE(goods, count); });
  }
}

void Career::LoadCargo(const Script& harbour) {
  constexpr int worthTheWay = 50;
  float best = 0;
  Cargo load;
  for (const Script& to : Harbours()) {
    Cargo one = BestCargo(harbour, to);
    float rate = static_cast<float>(one.gain) / (TimeBetween(PlaceOf(harbour), PlaceOf(to)) + 30);
    if (one.gain > worthTheWay && rate > best) best = rate, load = one, market = to;
  }
  if (!market) return;
  cargo = load.goods;
  Deal("trade", [&] { ConfigPanel::Singleton->BUY_TOVAR_MOBILE(*load.goods, load.count); });
}
