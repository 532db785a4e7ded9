/*
 * Turns the different ways in which the game describes a fight into one list of ships, and that
 * list into the part of the captain's hull that it costs. ScriptOf goes the other way and makes a
 * list into a script, so that foes at a place or in waves can be fought like any others. The lists
 * point to ship parameters that they don't own. Squadrons and luck are drawn, so a second call may
 * answer differently.
 */
#include "bench/living/fleet.h"

#include <algorithm>

#include "engine/assets/asset.h"
#include "game/core/chance.h"
#include "game/events/fights/squadron.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_state.h"
#include "game/world/location_file.h"
#include "game/world/map_loader.h"

Fleet FleetOf(const WaterMultiPhase& battle) {
  Fleet fleet;
  // All waves end up in one list: tasks for two and for three ships give five entries.
  for (const WaterFightTasks& task : battle.tasks)
    if (task.shipParams && !task.paramBool[0])
      for (int i = 0; i < task.paramInt[0]; ++i) fleet.push_back(task.shipParams);
  return fleet;
}

Fleet FleetAt(const std::string& place) {
  Fleet fleet;
  const LocationFile file = LocationFile::Read(Assets::Load<TextFile>("Locations/" + place)->text);
  // A spawner counts as one ship, like a ship that lies there.
  for (const LocationFile::Thing& thing : file.things)
    if (LocationFile::IsShip(thing.kind) || LocationFile::IsSpawner(thing.kind))
      fleet.push_back(ShipListLoader::Find(thing.word.empty() ? "SYS_fort_tow" : thing.word));
  return fleet;
}

Fleet FleetOf(const CMD& fight) {
  using namespace Squadron;
  Fleet fleet;
  // The number beside a ship merely switches her on: 3 still adds her once.
  for (int i = 0; i < fight.param_int_extra1.Count(); ++i)
    if (fight.param_int_extra1[i] > 0) fleet.push_back(fight.param_ship[i]);
  // Ships named by the step rule out a drawn squadron. One is drawn below for the captain as he is
  // now, with his faction and present hull, and his allies are left out.
  if (!fleet.empty()) return fleet;
  const ShipState& mine = *MyShip();
  Player player{.faction = mine.FracIndex, .hull = mine.case_HP, .maxHull = mine.Max_HP_case};
  bool isInNewWorld = SavesManager::Profile()->map.currentMapNumber == static_cast<int>(MapTypes::NewWorld);
  for (const Group& group : GroupsOf(Terms::Of(fight), Meeting::LeftToCrew, player, DrawShare()))
    if (!group.IsAlly())
      for (const Member& one : Muster(ShipListLoader::SingletoneEnemy->ShipParams, group,
                                      DrawPools(isInNewWorld ? Pool::NewWorld : Pool::Ordinary)))
        fleet.push_back(one.params);
  return fleet;
}

// ---- as `bench/duel` shows it: the flagship of a squadron of strength 100 has a third of his hull points,
// and takes a tenth of them; one of 250 beats him every fifth time. Ships seldom come at once.

static float ShareOf(int hull) {
  constexpr float ofEqual = 0.9f;
  // At least 1, so that a ship without hull points doesn't divide by zero.
  float most = static_cast<float>(std::max(MyShip()->Max_HP_case.Get(), 1));
  float strength = static_cast<float>(hull) / most;
  return ofEqual * strength * strength;
}

static float DrawLuck() {
  constexpr float least = 0.3f, most = 2.1f;
  return Chance::show.Range(least, most);
}

float DrawDamage(const Fleet& fleet) {
  float damage = 0;
  // Squared ship by ship: two with a third of his hull points come to 0.2, while a single one with
  // two thirds comes to 0.4. Luck is then drawn once for the whole fleet, which makes 0.06 to 0.42
  // of the 0.2.
  for (const ShipParams* ship : fleet) damage += ShareOf(ship->Base_MaxHP_Case);
  return damage * DrawLuck();
}

float DrawDamage(int hull) { return ShareOf(hull) * DrawLuck(); }

std::shared_ptr<NewEvent> ScriptOf(const Fleet& fleet) {
  CMD fight{.type = CommandTypes::Fight, .WAIT = true, .param_int = {0, 0, 100, 0, -1}};
  // The 1 makes FleetOf give back just these ships. From an empty fleet it would draw a squadron
  // instead, so FightAt returns before it gets here.
  for (const ShipParams* ship : fleet) {
    fight.param_int_extra1.push_back(1);
    fight.param_ship.push_back(ship);
    fight.param_loot.push_back(ship->ShipLoot);
  }
  return std::make_shared<NewEvent>(NewEvent{.SCR = {fight}, .ENABLE = 1});
}
