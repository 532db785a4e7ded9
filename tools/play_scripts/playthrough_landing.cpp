// The captain goes ashore, and does what he is told there.

#include "engine/app/engine.h"
#include "engine/interface/control.h"
#include "engine/scene/world.h"
#include "game/events/events.h"
#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/captain_choice.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/skeleton.h"
#include "game/ui/v_message.h"
#include "tools/play_scripts/playthrough.h"

using enum LandTaskTypes;

namespace {

// None while he is on his way there or back.
int TaskOf(const CMD& landing) {
  // Counted() serves as the index of the task under way: of three tasks, 2 is the last, and 3
  // gives -1, just as before he is ashore.
  bool isAshore = Landings::IsCalled() && Explore::Singletone->exploreLogic && Hero::figure;
  return isAshore && landing.Counted() < landing.landTasks->conditions.Count() ? landing.Counted() : -1;
}

void FellAll() {
  // The loop walks a copy, so the game may change its own list while fighters fall. Each blow is
  // worth exactly the HP that is left.
  for (const Ref<Skeleton>& fighter : List(Explore::AllEnemOrAllay))
    if (fighter && fighter->IsAlive() && !fighter->Allay)
      fighter->DamageIt(fighter->HP, true, false, {}, false);
}

}  // namespace

void Playthrough::PlayErrand(const Script& script) {
  constexpr int patience = 600;  // frames, for one task or the way there
  int at = script->EXE, task = -1, since = 0;
  const CMD& landing = script->SCR[at];
  GoOn(script);
  if (!Landings::IsCalled()) return Tell(*script, at, "this leads nobody ashore");
  while (Landings::IsCalled()) {
    int now = TaskOf(landing);
    bool isPause = now >= 0 && landing.landTasks->conditions[now].type == WaitTime;
    // The way there counts as well, since its -1 stays the same from frame to frame. A new task or
    // a WaitTime sets the count back to 0, so 600 means ten seconds of the game without progress.
    since = now == task && !isPause ? since + 1 : 0;
    task = now;
    if (since == patience) {
      Tell(*script, at, "the landing sticks here", task);
      Landings::Forget();
      Explore::Singletone->LeaveLand();
      return;
    }
    if (task >= 0) DoTask(*script, at, task);
    Act([] { Engine::RunFrame(1 / 60.0); });
  }
}

void Playthrough::DoTask(const NewEvent& script, int step, int number) {
  const LandTaskCondition& task = script.SCR[step].landTasks->conditions[number];
  Place place{script.ID, PlaceOfTask(step, number)};
  Explore& explore = *Explore::Singletone;
  V_Message& message = *V_Message::singletone;
  // This runs again in each frame of a task, so wounds do not add up from one frame to the next.
  Hero::health = Hero::Hale;
  CaptainChoice::Dismiss();
  // An open message goes first, and the task has its turn in a later frame. A question has to stay
  // open, since its button is the answer.
  if (message.IsOpened() && task.type != ShowMultiChoiceWindow) return message.Close();
  switch (task.type) {
    case ShowMessage:
      read.insert(task.valueName);
      return;
    case ShowMultiChoiceWindow:
      // The task comes back frame after frame, but is decided once. Otherwise each frame would
      // count as one more choice.
      if (!decided.contains(place)) decided[place] = ChooseAnswer(place, task.stringParams, task.boolParams);
      // It gives him time to read.
      if (message.IsOpened()) message.Btns[decided[place]]->Click();
      return;
    case BranchingToDifOptions:
      return ChooseWay(place, task.options);
    case VisitPoint:
      return Hero::figure->SetPosition(explore.exploreLogic->Goal()->Position());
    case DefeatEnemies:
      return FellAll();
    case End:
      return explore.LeaveLand();
    default:
      return;
  }
}
