// How a captain on his chart fares in fights that he sails himself. `bench/duel`, `boarding` and `hunt`
// measure such fights.

#include <algorithm>
#include <utility>

#include "bench/living/chart_captain.h"
#include "bench/living/fleet.h"
#include "game/catalogue/tovar.h"
#include "game/core/chance.h"
#include "game/events/event_deep_sea.h"
#include "game/events/fight_counters.h"
#include "game/events/fight_offer.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/ghost_ships_event_controller.h"
#include "game/events/map_ship_ghost.h"
#include "game/events/new_event.h"
#include "game/onfoot/chest_loot.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship.h"
#include "game/ships/ship_params.h"
#include "game/ships/spoils.h"
#include "game/world/point_on_map.h"

namespace {

constexpr float ToFight = 75, ToLetCrewFight = 15, ToBoard = 120;  // seconds

SaveDataProfile& Profile() { return *SavesManager::Profile(); }

}  // namespace

void ChartCaptain::TakeUp(const std::shared_ptr<FightOffer>& offer) {
  if (boards || !offer->MayBeLeftToCrew()) return FightAndBoard(offer->event, offer->step);
  Spend(ToLetCrewFight);
  LeaveToCrew(offer->event, offer->step);
}

void ChartCaptain::FightAndBoard(const std::shared_ptr<NewEvent>& script, int step) {
  constexpr int boardingsWon = 90;  // of a hundred
  Fleet fleet = FleetOf(script->SCR[step]);
  if (!Fight(script, step) || !boards || fleet.empty()) return;
  Spend(ToBoard);
  if (Chance::show.Range(0, 100) >= boardingsWon) return Sink();
  Book("chests", [] {
    ChestLoot::GiveGold();
    ChestLoot::GiveGoods();
  });
  if (const Tovar* prize = Spoils::TrophyOf(*fleet[0])) Spoils::Stow(*prize, 1);
  // She has used the first of hers, as a rule.
  if (const Tovar* artefact = fleet[0]->ArtefactOnBoard[0]) Spoils::Stow(*artefact, 1);
}

bool ChartCaptain::Fight(const std::shared_ptr<NewEvent>& script, int step) {
  Spend(ToFight);
  ShipState& mine = *MyShip();
  int before = mine.case_HP;
  if (!Survive(DrawDamage(FleetOf(script->SCR[step])))) return false;
  int left = std::exchange(mine.case_HP, before);
  LeaveToCrew(script, step);
  mine.case_HP = std::min(mine.case_HP.Get(), left);
  return true;
}

bool ChartCaptain::Survive(float damage) {
  ShipState& mine = *MyShip();
  ++Profile().analitics.battlesStarted;
  int left = mine.case_HP - RoundEven(damage * static_cast<float>(mine.Max_HP_case));
  if (left < 1) return Sink(), false;
  mine.case_HP = left;
  return true;
}

// Those who wait at a place, or come in waves.
bool ChartCaptain::FightAt(const CMD& wish) {
  Fleet fleet;
  if (wish.type == CommandTypes::IfVisitLocationInOpenWorld) fleet = FleetAt(wish.param_str[0]);
  if (wish.type == CommandTypes::MultiPhaseSeaBattle) fleet = FleetOf(*wish.waterMultiPhase);
  if (fleet.empty()) return true;
  Spend(ToFight * static_cast<float>(fleet.Count() - 1) / 2);
  return Fight(ScriptOf(fleet), 0);
}

void ChartCaptain::LeaveToCrew(const std::shared_ptr<NewEvent>& script, int step) {
  int kills = Profile().statistics.kills;
  // Whom a script wants boarded, he boards.
  FightCounters::CountInSender(FightCounters::Deed::Boarding, *script);
  Book("plunder", [&] { EventShipSpawner::AutoFight(*script, step); });
  if (Profile().statistics.kills == kills) ++defeats;
  Read();
}

// What that costs is the game's own rule; he comes back where he has been in a harbour last.
void ChartCaptain::Sink() {
  constexpr float toComeBack = 30;
  ++defeats;
  MyShip()->case_HP = 0;
  Ship::PlayerRespawn();
  B_Core::MyShip->WasDestroyed = false;
  B_Core::HEAL_SHIP(true);
  Spend(toComeBack);
}

// ---- what comes by the calendar

// By how strong the beast is. Whoever has fitted out his ship always wins.
void ChartCaptain::Hunt() {
  struct Chase {
    const char* strength;
    float seconds, damage;
  };
  constexpr Chase chases[] = {{"low", 83, 0.34f}, {"medium", 140, 0.2f}, {"high", 200, 0.19f}};
  const Chase& fight = chases[static_cast<int>(EventDeepSea::singletone->monsterDiff) - 1];
  Spend(fight.seconds);
  if (!Survive(fight.damage)) return Quarry::Here().Rest(true);
  // A beast is known by its class.
  std::string& name = MyShip()->Sys_config;
  std::string own = std::exchange(name, std::string("SYS_") + Quarry::Here().word + "_" + fight.strength);
  Book("the hunt", [] { SeaMonsters::RewardKill(*MyShip()); });
  MyShip()->Sys_config = own;
  Read();
}

// The computer sails her at half of her strength.
void ChartCaptain::Challenge(MapShipGhost& captain) {
  Spend(ToFight);
  if (!Survive(DrawDamage(captain.ship.Max_HP_case / 2))) return;
  GhostShipsEventController::Of(*captain.Get<PointOnMap>()->MyEvent)->Meet(&captain, MyShip());
  Book("other captains", [] { GhostShipsEventController::ProcessGhostShips(*MyShip()); });
  LookAround();
}
