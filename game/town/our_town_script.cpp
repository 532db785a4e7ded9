#include "game/town/our_town_script.h"

#include "engine/base/text.h"
#include "engine/scene/type.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"

static const ComponentClass<OurTownScript> registered("OurTownScript");

bool OurTownScript::InOurTown() { return Events::Town_Event && Events::Town_Event->ID == "OurTown"; }

void OurTownScript::CheckQuest(std::string_view questID) {
  constexpr std::string_view ours = "DLC_Town_Quest_";
  if (!questID.starts_with(ours)) return;
  auto number = ParseInt(questID.substr(ours.size()));
  List<bool>& done = SavesManager::Profile()->town.QuestsDone;
  if (number && *number >= 1 && *number <= done.Count()) done[*number - 1] = true;
}
