// Harbours without tasks, or whose tasks send the captain away from the sea on which he lives.

#include <set>

#include "engine/base/text.h"
#include "engine/content/mistakes.h"
#include "game/events/step_kind.h"
#include "game/events/town_people.h"
#include "game/events/town_task.h"
#include "game/world/sea_places.h"
#include "tools/check_scripts/check_scripts.h"

namespace {

using enum CommandTypes;

// To which the captain has to sail for this step.
class Seas {
 public:
  // If a name is given twice, the sea of its first place stays.
  Seas() {
    for (const SeaPlace& place : SeaPlace::All()) ofPlaces.emplace(place.name, place.sea);
  }

  // Collects the seas of all named places, and for some kinds of steps the one given as a number.
  // Ids that are no places add nothing, so a step that leads nowhere gives an empty set.
  std::set<int> Of(const CMD& step) const {
    std::set<int> seas;
    for (const std::string& id : step.param_event_ids)
      if (auto place = ofPlaces.find(id); place != ofPlaces.end()) seas.insert(place->second);
    constexpr CommandTypes withSea[] = {IfVisitArea, Fight, MultiPhaseSeaBattle, IfVisitLocationInOpenWorld};
    if (std::ranges::find(withSea, step.type) != std::end(withSea)) seas.insert(step.param_int[0]);
    return seas;
  }

 private:
  std::map<std::string, int> ofPlaces;
};

struct Work {
  int tasks = 0, abroad = 0;
};

}  // namespace

// Works in three rounds: it notes every task, marks those with a step on another sea, and counts
// them for each harbour. The first round has to be complete before the second, as a way may stand
// in the list before its task.
void CheckWork(const List<SourceScript>& scripts) {
  const Seas seas;
  // By the task's id.
  std::map<std::string, bool> leadsAway;
  // Ids with a slash are left out, so that a task with three ways counts once.
  for (const SourceScript& script : scripts)
    if (const std::string& id = script.event.ID; script.event.HAVE_QWEST && SeaOfTask(id) >= 0)
      if (id.find('/') == std::string::npos) leadsAway[id] = false;
  // What stands below a choice belongs to it.
  for (const SourceScript& script : scripts)
    if (auto task = leadsAway.find(script.event.ID.substr(0, script.event.ID.find('/')));
        task != leadsAway.end())
      for (const CMD& step : script.event.SCR)
        for (int sea : seas.Of(step)) task->second |= sea != SeaOfTask(task->first);
  for (const SourceScript& harbour : scripts) {
    const CMD& town = harbour.event.SCR[0];
    if (town.type != Town || !town.param_event_ids.empty()) continue;
    int sea = town.param_int[0], faction = town.param_int[1];
    if (faction < 0 || faction == Factions::Returned) continue;
    // The underscore at the end keeps faction 1 from matching ids of a faction 12.
    std::string name = std::string(FactionTasks[sea]) + ToText(faction) + "_";
    Work work;
    for (const auto& [id, isAbroad] : leadsAway)
      if (id.starts_with(name)) ++work.tasks, work.abroad += isAbroad;
    if (work.tasks == 0)
      Mistakes::Report(harbour.id.Place(), "",
                       harbour.event.ID + " has no task for anybody: write a " + name + "1");
    // Up to a third may lead away: 1 of 3 passes, 1 of 2 is told. Without tasks 0 > 0 is false, so
    // such a harbour gets only the mistake above.
    if (3 * work.abroad > work.tasks)
      Mistakes::Report(harbour.id.Place(), "",
                       ToText(work.abroad) + " of " + ToText(work.tasks) + " tasks that " + harbour.event.ID +
                           " offers lead to another sea: write more " + name + "1, 2 and so on that do not");
  }
}
