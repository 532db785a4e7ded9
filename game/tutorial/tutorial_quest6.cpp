// The academy's sixth lesson: those who hold a town have work, and do the captain a favour. Pirates patch his
// ship for nothing.

#include "engine/interface/control.h"
#include "engine/scene/object.h"
#include "game/core/in_game_events.h"
#include "game/ships/ship_state.h"
#include "game/town/qwest_window.h"
#include "game/tutorial/lesson_course.h"
#include "game/tutorial/town_screen.h"

class TutorialQuest6 : public LessonCourse {
 private:
  List<Task> Tasks() override;
  void ClearAway() override;
  void HarmHull();
  void OnPerkClicked(InGameEventValue) { isPatched = true; }

  // Set by the click on the favour and not by the state of the hull, so a repair made in another
  // way does not end the task.
  bool isPatched = false;
};
static const ComponentClass<TutorialQuest6, LessonCourse> registered("TutorialQuest6");

void TutorialQuest6::HarmHull() {
  constexpr int percentLeft = 45;
  ShipState& ship = *MyShip();
  // Multiplied first, then divided: 200 points give 200 * 45 / 100 = 90. In whole numbers 45 / 100
  // alone would be 0 and leave no hull.
  ship.case_HP = ship.Max_HP_case * percentLeft / 100;
  ship.RefreshShipDamageView();
  // The first task harms the hull as it begins, so the lesson is already listening when the task
  // of the favour waits for the click.
  InGameEventManager::Subsribe(InGameEvents::OnFracPiratePerkClicked,
                               Hears<&TutorialQuest6::OnPerkClicked>(this));
}

void TutorialQuest6::ClearAway() {
  // The counterpart of the subscription in HarmHull, with the same event and handler; otherwise
  // the event would keep a handler bound to a lesson that is over.
  InGameEventManager::Unsubsribe(InGameEvents::OnFracPiratePerkClicked,
                                 Hears<&TutorialQuest6::OnPerkClicked>(this));
}

static Ref<Object> ToFavour() {
  // Found by its path in the window, so the first favour in the list must be the one that raises
  // the awaited event.
  return QWEST_window::singletone->Owner().Child("Window/Content/Favour/Favours/Favour_0");
}

List<LessonCourse::Task> TutorialQuest6::Tasks() {
  return {
      {.page = "t_quest_6_shipdamage", .begin = [this] { HarmHull(); }},
      {.states = "02_HighlightQuestButton",
       .page = "t_quest_6_repair",
       .words = "t_quest_6_open",
       .in = &TownScreen::Tasks},
      {.states = "03_HilightPerkButton 04_GiveRevard",
       .words = "t_quest_6_favour",
       .in = &TownScreen::Tasks,
       .next = ToFavour,
       .until = [this] { return isPatched; },
       .rest = ToLook},
  };
}
