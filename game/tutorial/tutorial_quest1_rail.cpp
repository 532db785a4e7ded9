/*
 * Leads a new captain to the quest button first and, once the task panel is open, to the button of
 * its first task letter. QuestLogic picks the button and PointAt locks the others and sets the
 * highlight. The field pointedAt ties the passes together, so that locks and highlight are set up
 * only when the target changes. A touch on the letter's button rewinds the script and ends the
 * quest.
 */
#include "game/tutorial/tutorial_quest1_rail.h"

#include "engine/interface/control.h"
#include "engine/scene/object.h"
#include "game/town/task_letter.h"
#include "game/ui/highlight_interface.h"
#include "game/ui/hud/new_ui_aditional.h"

static const ComponentClass<TutorialQuest1_rail, AbstractQuest> registered("TutorialQuest1_rail");

void TutorialQuest1_rail::Launch() {
  Lock({.isDisabledShipRotation = true,
        .isDisabledShipSails = true,
        .isDisabledPointToSwim = true,
        .isDisabledBackButton = true,
        .isDisabledHintHP = true,
        .isDisabledHintMorale = true});
  NEW_UI_aditional::singletne->hideFight_Controll = true;
}

void TutorialQuest1_rail::QuestLogic() {
  const Object& tasks = *HudPanels::Instance->UI_conf_qwest;
  if (!tasks.IsActive()) return void(PointAt(*btnQuest()));
  Ref<TaskLetter> first = tasks.GetBelow<TaskLetter>();
  if (!first) return GiveUp("the academy has no lesson");
  // True comes back only when the letter's button has just become the target, so the handler below
  // is not added again on each pass.
  if (!PointAt(*first->Get<Button>())) return;
  // At the first touch: what the letter has to say needs a free captain.
  pointedAt->held.Add(this, [this](bool) {
    RewindScript();
    EndQuest();
  });
}

bool TutorialQuest1_rail::PointAt(Button& next) {
  if (pointedAt == &next) {
    // Letters that are drawn anew are locked in a lesson.
    SetInteractibleButton(next, true);
    return false;
  }
  pointedAt = next;
  SetActiveAllButtons(false);
  SetActiveAllQuestButtons(false);
  SetInteractibleButton(next, true);
  constexpr float withItsName = 1.35f;
  HudPanels::Instance->highlightInterface->Set(true, next.Owner(), true, withItsName);
  return true;
}
