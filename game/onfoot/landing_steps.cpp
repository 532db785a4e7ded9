// The steps of scripts that lead ashore.

#include <utility>

#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/events/cmd.h"
#include "game/events/events.h"
#include "game/events/goals.h"
#include "game/events/landings.h"
#include "game/events/new_event.h"
#include "game/events/step_kind.h"
#include "game/onfoot/explore.h"

namespace {

using enum CommandTypes;

// The way there begins when the captain has his hands free. From the chart he first has to come back to the
// place.
void AskForLanding(const ScriptTurn& turn) {
  if (Landings::IsCalled() || Explore::ExploreMode || Now::Tournament()) return;
  Landings::ExploreAnsver = turn.script;
  Landings::ExploreStep = turn.index;
  if (!Now::Map()) return;
  Landings::RestAtPlace(0);
  Landings::Forget();
}

const StepKinds kinds{
    {.type = TreasureLandGameplay, .await = AskForLanding, .isRefusable = true},
    {.type = GoQuestLanding, .await = AskForLanding, .isRefusable = true},
    {.type = GoLandingArena, .await = AskForLanding, .isRefusable = true},
    {.type = IfVisitLandLocation, .goals = IslandOfLanding},
};

}  // namespace

const CMD& Landings::AskingStep() { return ExploreAnsver->SCR[ExploreStep]; }

int Landings::PlaceOf(const NewEvent& script, int step) {
  while (--step >= 0 && script.SCR[step].type != IfVisitLocationInOpenWorld) {
  }
  return step;
}

void Landings::RestAtPlace(int days) {
  int place = PlaceOf(*ExploreAnsver, ExploreStep);
  if (place < 0) return;
  ExploreAnsver->MoveTo(place);
  ExploreAnsver->SCR[place].param_int_save = days;
}

void Landings::Finish(std::string_view text, std::string_view title) {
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
}

int Landings::DaysOfRest(const CMD& place) { return place.Counted(); }

void Landings::CountDay(NewEvent& script) {
  if (script.ENABLE != 1 || script.EXE >= script.SCR.Count()) return;
  CMD& step = script.SCR[script.EXE];
  if (step.type == IfVisitLocationInOpenWorld && step.Counted() > 0) step.param_int_save = step.Counted() - 1;
}
