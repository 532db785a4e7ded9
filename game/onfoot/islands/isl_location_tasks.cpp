// What scripts want from the captain at a place of an island.

#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/cage_opening.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/islands/camp_data.h"
#include "game/onfoot/islands/isl_location.h"
#include "game/onfoot/islands/terrian_initer_det.h"
#include "game/onfoot/skeleton.h"
#include "game/onfoot/totem.h"

static bool WaitsAt(const NewEvent& script, int place) {
  if (script.ENABLE != 1 || script.EXE >= script.SCR.Count()) return false;
  const CMD& step = script.SCR[script.EXE];
  return step.type == CommandTypes::IfVisitLandLocation && step.param_int[0] == place;
}

// The last note, without its emphasis.
static std::string ErrandOf(const NewEvent& script) {
  std::string note = script.NAME;
  for (int i = 0; i < script.EXE; ++i)
    if (script.SCR[i].type == CommandTypes::MakeNoteInJournal) note = script.SCR[i].param_str[0];
  return ReplaceAll(ReplaceAll(V_Localization::GetTextLang(note), "{", ""), "}", "");
}

void IslLocation::LookForTask() {
  if (LandQwestID < 0) return;
  const auto& scripts = Events::NewEventsList();
  auto waiting =
      std::ranges::find_if(scripts, [this](const auto& script) { return WaitsAt(*script, LandQwestID); });
  ProcIt = waiting == scripts.end() ? nullptr : *waiting;
  if (!ProcIt) return;
  errand = ErrandOf(*ProcIt);
  PrepareForTask();
}

// Once for each task, whose script remembers it: else whoever walks off and comes back could empty the same
// chests for ever.
void IslLocation::PrepareForTask() {
  CMD& task = ProcIt->SCR[ProcIt->EXE];
  if (task.Counted() > 0) return;
  task.param_int_save = 1;
  constexpr int refilled = 2;
  OpenedChestsHere = std::max(OpenedChestsHere - refilled, 0);
  OpenedCagesHere = KilledEnemiesHere = 0;
  if (IsLoaded()) TerrianIniterDet::current->Renew(*this);
  savedEnemies.reset();
}

std::string IslLocation::StillToDo() const {
  constexpr float inSight = 2;
  if (!loadedLocation || away > inSight) return errand;
  const CampData& camp = *loadedLocation;
  auto isAlive = [](const Ref<Skeleton>& enemy) { return enemy && enemy->IsAlive(); };
  auto isClosed = [](const Ref<CageOpening>& cage) { return !cage->IsOpened(); };
  if (std::ranges::any_of(enemies, isAlive)) return "island_task_fight";
  if (std::ranges::any_of(camp.AllCages, isClosed)) return "island_task_cage";
  if (camp.totem) return camp.totem->EnabledByQwest ? "" : "island_task_totem";
  // What he has come for may be in the only chest, but not in one of several.
  return camp.AllChests.Count() == 1 && camp.AllChests[0]->IsFull() ? "island_task_chest" : "";
}

void IslLocation::FinishTask() {
  std::shared_ptr<NewEvent> script = std::exchange(ProcIt, nullptr);
  script->Answer_FORVARD = true;
  Events::Singletone->NEW_DisablingEnablingEventsPoint(script.get(), true);
}
