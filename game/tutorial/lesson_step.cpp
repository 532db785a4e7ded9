// The step of a script that begins a lesson.

#include "engine/scene/world.h"
#include "game/events/cmd.h"
#include "game/events/step_kind.h"
#include "game/tutorial/abstract_quest.h"
#include "game/world/recources_factories_manager.h"
#include "game/world/resources_factory.h"

namespace {

// False where there is no such lesson yet.
bool Begin(const ScriptTurn& turn) {
  Ref<ResourcesFactory> lessons = RecourcesFactoriesManager::GetTutorialQuestsFactory();
  Ref<Object> pattern = lessons ? lessons->GetAsset(turn.step.param_str[0], true) : nullptr;
  if (!pattern) return false;
  Ref<Object> begun = World::Copy(*pattern);
  begun->SetActive(true);
  Ref<AbstractQuest> quest = begun->Get<AbstractQuest>();
  quest->SetEvent(turn.script);
  quest->Launch();
  return true;
}

const StepKinds kinds{{.type = CommandTypes::CreateQuestTemplate, .needs = {.texts = 1}, .act = Begin}};

}  // namespace
