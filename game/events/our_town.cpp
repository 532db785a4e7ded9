/*
 * Tells whether the ship lies at the captain's own town, and marks that town's quests as done in
 * the profile.
 */
#include "game/events/our_town.h"

#include "engine/base/text.h"
#include "game/core/log.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"

bool OurTown::InOurTown() { return Events::Town_Event && Events::Town_Event->ID == Id; }

void OurTown::CheckQuest(std::string_view questID) {
  if (!questID.starts_with(Quest)) return;
  std::optional<int> number = ParseInt(questID.substr(Quest.size()));
  if (!number) return;
  List<bool>& done = SavesManager::Profile()->town.QuestsDone;
  // Quests count from 1: DLC_Town_Quest_3 sets entry 2, and number 0 is refused.
  if (*number < 1 || *number > done.Count())
    return Log::OutError("The own town has no room for " + std::string(questID));
  done[*number - 1] = true;
}
