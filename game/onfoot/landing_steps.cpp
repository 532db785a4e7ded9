// The steps of scripts that lead ashore.

#include <utility>

#include "engine/base/text.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/events/cmd.h"
#include "game/events/events.h"
#include "game/events/goals.h"
#include "game/events/landings.h"
#include "game/events/new_event.h"
#include "game/events/step_kind.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/islands/terrian_initer_det.h"

namespace {

using enum CommandTypes;

// The way there begins when the captain has his hands free. From the chart he first has to come back to the
// place.
void AskForLanding(const ScriptTurn& turn) {
  if (Landings::IsCalled() || Explore::ExploreMode || Now::Tournament()) return;
  Landings::ExploreAnsver = turn.script;
  Landings::ExploreStep = turn.index;
  // On the chart the request is taken back at once, and the script returns to its place without
  // days of rest. CallOff reads the script and the step, so both have to be set before.
  if (Now::Map()) Landings::CallOff();
}

// He may walk there already.
void LookForPlace(const ScriptTurn&) {
  if (TerrianIniterDet::current) TerrianIniterDet::current->LookForTasks();
}

const StepKinds kinds{
    {.type = TreasureLandGameplay, .await = AskForLanding, .isRefusable = true},
    {.type = GoQuestLanding, .await = AskForLanding, .isRefusable = true},
    {.type = GoLandingArena, .await = AskForLanding, .isRefusable = true},
    {.type = IfVisitLandLocation, .await = LookForPlace, .goals = IslandOfLanding},
};

}  // namespace

// Needs a pending request: after Forget there is no script, and the step is -1.
const CMD& Landings::AskingStep() { return ExploreAnsver->SCR[ExploreStep]; }

void Landings::RestAtPlace(int days) {
  int place = PlaceOf(*ExploreAnsver, ExploreStep);
  // Without a place to go back to, the script stays at the step where it is.
  if (place < 0) return;
  ExploreAnsver->MoveTo(place);
  ExploreAnsver->SCR[place].param_int_save = days;
}

void Landings::CallOff() {
  RestAtPlace(0);
  Forget();
}

void Landings::Finish(std::string_view text, std::string_view title) {
  // Forget clears the script, the step and nextQuest, so script and follower are copied first, and
  // the step is used before that call. RestAtPlace moves the script to its place to clear the days
  // of rest there, and MoveTo then brings it back to the step that asked.
  std::shared_ptr<NewEvent> script = ExploreAnsver;
  std::string follower = nextQuest;
  RestAtPlace(0);
  script->MoveTo(ExploreStep);
  Forget();
  script->Answer_FORVARD = true;
  Events::Singletone->NEW_DisablingEnablingEventsPoint(script.get(), false, false, text, title);
  Events::Singletone->EnableQuest(follower);
  SaveGame();
}

void Landings::Forget() {
  ExploreAnsver = nullptr;
  ExploreStep = -1;
  nextQuest.clear();
  isWon = false;
}

std::string Landings::WhyToWait(const CMD& place) {
  return FillPlaceholder(V_Localization::GetTextLang("landing_rests"), 0, ToText(DaysOfRest(place)));
}
