// The step of a script that begins a lesson.

#include "game/events/cmd.h"
#include "game/events/step_kind.h"
#include "game/tutorial/abstract_quest.h"

// False where there is no such lesson yet.
static bool Begin(const ScriptTurn& turn) {
  return AbstractQuest::Begin(turn.step.param_str[0], turn.script);
}

static const StepKinds kinds{
    {.type = CommandTypes::CreateQuestTemplate, .needs = {.texts = 1}, .act = Begin}};
