// The steps of scripts that lead ashore.

#include <utility>

#include "game/core/now.h"
#include "game/events/cmd.h"
#include "game/events/goals.h"
#include "game/events/new_event.h"
#include "game/events/step_kind.h"
#include "game/onfoot/explore.h"

namespace {

using enum CommandTypes;

// Sent back at once when the captain cannot land now. Else the way there begins when he has his hands free.
template <std::shared_ptr<NewEvent>& Asked>
void AskForLanding(const ScriptTurn& turn) {
  bool hasJustLeft = std::exchange(Explore::PlayerExitFromLocation, false);
  if (Now::Map() || hasJustLeft)
    turn.script->Answer_BACK = true;
  else if (!Explore::ExploreMode && !Now::Tournament())
    Asked = turn.script;
}

const StepKinds kinds{
    {.type = TreasureLandGameplay, .await = AskForLanding<Explore::ExploreAnsver>, .isRefusable = true},
    {.type = GoQuestLanding, .await = AskForLanding<Explore::QuestExploreAnsver>, .isRefusable = true},
    {.type = GoLandingArena, .await = AskForLanding<Explore::ArenaAnsver>, .isRefusable = true},
    {.type = IfVisitLandLocation, .goals = IslandOfLanding},
};

}  // namespace
