/*
 * Turns fresh scripts into ones that can run: steps are checked for enough parameters, and the ids
 * in them are resolved into the scripts, goods, ships and loot they name. ProcessEvents repeats
 * this over the whole list until a round removes nothing, and only then makes the markers. A fault
 * is handed up as a text, empty for success, and IsSound logs it and rejects the script. The
 * catalogues of ships and goods have to be there before, or their ids count as unknown.
 */
#include "game/events/new_event_loader.h"

#include <unordered_map>

#include "engine/base/text.h"
#include "game/catalogue/towar_list_load.h"
#include "game/catalogue/towar_loot_load.h"
#include "game/core/log.h"
#include "game/events/new_event.h"
#include "game/events/step_kind.h"
#include "game/save/profile_records.h"
#include "game/ships/ship_list_loader.h"

namespace {

using Scripts = New_Event_Loader::Scripts;
using ById = std::unordered_map<std::string_view, std::shared_ptr<NewEvent>>;

using enum CommandTypes;

bool HasAllItNeeds(const CMD& step) {
  const StepKind::Needs& needs = StepKind::Of(step.type).needs;
  return step.param_int.Count() >= needs.ints && step.param_flo.Count() >= needs.floats &&
         step.param_str.Count() >= needs.texts && step.param_bool.Count() >= needs.flags &&
         step.param_event_ids.Count() >= needs.events && step.param_tovar_ids.Count() >= needs.goods;
}

// ---- what steps name

// Empty when all of them are found.
template <class Found, class Find>
std::string LookUp(const List<std::string>& ids, List<Found>& found, Find find) {
  // The same step may be prepared in several rounds, so what an earlier one found has to go.
  found.clear();
  for (const std::string& id : ids) {
    auto one = find(id);
    // An empty id is no fault: it leaves a null in its place, so both lists keep the same indexes.
    if (!one && !id.empty()) return "there is no \"" + id + "\"";
    found.push_back(one);
  }
  return {};
}

const ShipParams* ShipCalled(const std::string& id) {
  return ShipListLoader::SingletoneEnemy ? ShipListLoader::Find(id) : nullptr;
}

const Loot* LootCalled(const std::string& id) {
  return ShipListLoader::SingletoneEnemy
             ? FindLoot(ShipListLoader::SingletoneEnemy->TowarLootLoad->LootList, id)
             : nullptr;
}

const Tovar* GoodsCalled(const std::string& id) {
  return TowarListLoad::singletone ? FindTovar(TowarListLoad::singletone->Tovars, id) : nullptr;
}

std::string LookUpShips(CMD& step) {
  if (step.type == Fight || step.type == IfVisitLocationInOpenWorld)
    if (std::string fault = LookUp(step.param_ship_ids, step.param_ship, ShipCalled); !fault.empty())
      return fault;
  if (step.type == Fight) {
    if (std::string fault = LookUp(step.param_loot_ids, step.param_loot, LootCalled); !fault.empty())
      return fault;
    // The count of this list is taken as the number of ships: with 3 entries, 2 ships found are a
    // fault and 4 are not.
    int ships = step.param_int_extra1.Count();
    if (step.param_ship.Count() < ships || step.param_loot.Count() < ships)
      return "a ship or its loot is missing";
  }
  if (!step.waterMultiPhase) return {};
  for (WaterFightTasks& task : step.waterMultiPhase->tasks) {
    if (task.type != WaterFightTasksType::SpounEnemy) continue;
    task.shipParams = ShipCalled(task.paramString[0]);
    if (!task.shipParams) return "there is no \"" + task.paramString[0] + "\"";
  }
  return {};
}

// Everybody looks up there what a faction thinks of the captain.
void CheckFaction(const NewEvent& script, CMD& step) {
  static const int factions = SaveDataFractions().count;
  // With 5 factions the numbers end at 4, so 5 becomes 0. The script stays, unlike after a fault
  // in Prepare.
  if ((step.type != Town && step.type != Fort) || step.param_int[1] < factions) return;
  Log::OutError("Script " + script.ID + ": there is no faction " + ToText(step.param_int[1]) +
                ", so it is 0");
  step.param_int[1] = 0;
}

// What would end the game in mid-play; empty when nothing does.
std::string Prepare(CMD& step, const ById& scripts) {
  if (!HasAllItNeeds(step)) return "its parameters are too few";
  // Comes after the count check, because the copy overwrites the first two numbers and does not
  // make the list longer.
  if (step.type == ChangeItemAmount && step.param_int_extra1.Count() >= 2)
    std::copy_n(step.param_int_extra1.begin(), 2, step.param_int.begin());
  auto scriptCalled = [&](const std::string& id) {
    auto found = scripts.find(id);
    return found == scripts.end() ? nullptr : found->second;
  };
  std::string fault = LookUp(step.param_event_ids, step.param_event, scriptCalled);
  if (fault.empty()) fault = LookUp(step.param_tovar_ids, step.param_tovar, GoodsCalled);
  return fault.empty() ? LookUpShips(step) : fault;
}

bool IsSound(NewEvent& script, const ById& scripts) {
  for (int i = 0; i < script.SCR.Count(); ++i) {
    if (std::string fault = Prepare(script.SCR[i], scripts); !fault.empty()) {
      Log::OutError("Script " + script.ID + " is left out: step " + ToText(i) + ": " + fault);
      return false;
    }
    CheckFaction(script, script.SCR[i]);
  }
  return true;
}

}  // namespace

void New_Event_Loader::ProcessEvents(Scripts& scripts) {
  // Whoever names one that is left out, has to go too.
  for (int before = -1; before != scripts.Count();) {
    // If A names B, B names C, and C is unsound, the first round drops only C, since the map still
    // holds it for B. The second drops B, the third A, and the fourth finds nothing to drop and
    // ends the loop.
    before = scripts.Count();
    ById byId;
    // The keys are views into the scripts' own IDs; the pointers beside them keep those alive
    // while scripts are erased. Of two with the same ID the first one is found.
    for (const auto& script : scripts) byId.emplace(script->ID, script);
    std::erase_if(scripts, [&](const auto& script) { return !IsSound(*script, byId); });
  }
  MakeMarkers(scripts);
}
