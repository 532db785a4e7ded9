/*
 * Raises the counters kept inside script steps when a ship is sunk or boarded or a fort falls, and
 * reads them back to tell whether a fight has been won. A deed goes two ways: to the running
 * scripts that ask for a faction's losses, and to the script that sent the ship, which asks about
 * its last fight. Both look from the script's current step, EXE, so they must run before the
 * script moves on. Battles in waves keep separate statistics. Forget clears what belongs to one
 * fight, while longer tallies stay.
 */
#include "game/events/fight_counters.h"

#include <algorithm>

#include "engine/base/text.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/journal_rules.h"
#include "game/events/new_event.h"
#include "game/ships/prize.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_state.h"

namespace FightCounters {
namespace {

using enum CommandTypes;

constexpr int AnyFaction = -1;

// The steps and conditions that ask for a deed.
struct Askers {
  CommandTypes ever = None, inLastFight = None;
  TaskTypes anyShip = TaskTypes::Null, specialShip = TaskTypes::Null;
};

// A siege has only the lasting kind of step; its other askers keep their None and Null defaults.
Askers AskersOf(Deed deed) {
  using Task = TaskTypes;
  if (deed == Deed::Siege) return {.ever = IfDestroyedForts};
  if (deed == Deed::Boarding)
    return {IfDoneBoardings, IfBoardedInPreviousFight, Task::IfBoardedInPreviousFight,
            Task::IfBoardedSpecialShipInPreviousFight};
  return {IfDoneEnemyDestructions, IfEnemyDestroyedInPreviousFight, Task::IfDestroyedInPreviousFight,
          Task::IfDestroyedSpecialShipInPreviousFight};
}

// None beyond the ends of the script.
CMD* StepAt(NewEvent& event, int index) {
  return index >= 0 && index < event.SCR.Count() ? &event.SCR[index] : nullptr;
}

// Null gives false, so loops that walk over conditions also end at the end of the script, even
// when their last index lies one past it.
bool IsCondition(const CMD* step) { return step && !step->DO && !step->WAIT; }

// The first step that a script has not passed yet.
int PastWait(NewEvent& event) {
  const CMD* current = StepAt(event, event.EXE);
  // A script waiting at step 4 has its conditions from 5 on; one that stands at a condition in
  // step 4 is still asking there, so 4 itself is kept.
  return event.EXE.Get() + (current && current->WAIT ? 1 : 0);
}

void LogCount(const CMD& step) {
  if (!Log::needDebugLogged(Log::Lvl::std)) return;
  std::string count = step.param_int_save->ToString();
  auto of = [&](int at) { return at < step.param_int.Count() ? " of " + ToText(step.param_int[at]) : ""; };
  if (step.type == IfEnemyDestroyedInPreviousFight) Log::OutDebug("ThisQwest kill = " + count);
  if (step.type == IfBoardedInPreviousFight) Log::OutDebug("ThisQwest Abord = " + count + of(0));
  if (step.type == IfDoneBoardings) Log::OutDebug("Qwest Abord = " + count + of(1));
}

void Raise(CMD& step) {
  // A step without a saved counter can't be raised and is left as it is.
  if (!step.param_int_save) return;
  step.param_int_save = *step.param_int_save + 1;
  LogCount(step);
}

// Unlike CountAhead this doesn't stop at the first match: one ship counts in each option that asks
// for it, since the options are alternatives. Without a `shipID` no condition on a special ship
// matches.
void RaiseChoices(CMD& step, Deed deed, std::optional<std::string_view> shipID) {
  Askers askers = AskersOf(deed);
  for (OptionsForTask& option : step.multiChoice)
    for (TaskCondition& condition : option.conditions)
      if (condition.type == askers.anyShip ||
          (condition.type == askers.specialShip && condition.valueName == shipID))
        ++condition.counterForTask;
}

// In the first step that asks for it, of the conditions from `first` to `last`.
void CountAhead(NewEvent& event, int first, int last, Deed deed, int faction,
                const NewEvent* place = nullptr) {
  for (int i = first; i <= last && IsCondition(StepAt(event, i)); ++i) {
    CMD& step = event.SCR[i];
    if (step.type != AskersOf(deed).ever || step.param_int.empty()) continue;
    // A step with a param_event counts only when its event is the `place` handed in; a step
    // without one counts wherever the deed was done.
    if (!step.param_event.empty() && step.param_event[0].lock().get() != place) continue;
    // Returning here keeps one ship from counting twice. If two steps in a row each ask for ships
    // of faction 3, only the first is raised.
    if (step.param_int[0] == AnyFaction || step.param_int[0] == faction) return Raise(step);
  }
}

// For the script of a fight that the captain has lost, what still sinks after him does not count.
void CountFor(const ShipState& ship, Deed deed) {
  // This comes before the exits below, so ships without a sender, towers and whatever sinks after
  // a defeat still count for the scripts that ask by faction.
  CountEverywhere(deed, ship.ParamsLink->Fraction);
  const std::shared_ptr<NewEvent>& sender = ship.InitedFromHere;
  if (!sender || ship.IsTower || Now::Defeated()) return;
  CountInSender(deed, *sender, ship.ParamsLink->ID);
  // He has found again whom he had let go.
  if (Events::FightBarEventCurrent || !IsWon(*sender) || sender->SCR[sender->EXE].type != Fight) return;
  Events::FightBarEventCurrent = sender;
  Events::RequestEscape = 2;
}

// ---- what has been counted

bool IsDeed(const TaskCondition& condition) {
  using Task = TaskTypes;
  return condition.type == Task::IfDestroyedInPreviousFight ||
         condition.type == Task::IfBoardedInPreviousFight ||
         condition.type == Task::IfDestroyedSpecialShipInPreviousFight ||
         condition.type == Task::IfBoardedSpecialShipInPreviousFight;
}

bool IsDone(const OptionsForTask& way) {
  // all_of is true for an empty list, so an option without conditions is ruled out first. A
  // valueCount of 0 still asks for one ship, or the option would be done before a shot is fired.
  return !way.conditions.empty() && std::ranges::all_of(way.conditions, [](const TaskCondition& condition) {
    return IsDeed(condition) && condition.counterForTask >= std::max(condition.valueCount, 1);
  });
}

// None when the condition asks for something else than the last fight.
std::optional<bool> IsDone(const CMD& step) {
  int count = step.param_int_save ? step.param_int_save->Get() : 0;
  switch (step.type) {
    case IfEnemyDestroyedInPreviousFight:
    case IfBoardedInPreviousFight:
      return count >= std::max(step.param_int[0], 1);
    case IfSpecialShipBoarded:
      return count > 0;
    case MultiChice:
      return std::ranges::any_of(step.multiChoice, [](const OptionsForTask& way) { return IsDone(way); });
    default:
      return {};
  }
}

}  // namespace

std::optional<int> PlaceOfFoes(const CMD& step) {
  constexpr int place = 2;
  // The place is the third number of the step, and steps with fewer numbers have none.
  bool hasPlace = step.type == IfDoneEnemyDestructions && step.param_int.Count() > place;
  return hasPlace ? std::optional(step.param_int[place]) : std::nullopt;
}

// Totals such as IfDoneBoardings, or IfDoneEnemyDestructions without a place, are kept, since they
// run over many fights. With a place they belong to one fight and start again.
void Forget(NewEvent& sender) {
  for (CMD& step : sender.SCR) {
    bool isOfFight = step.type == IfEnemyDestroyedInPreviousFight || step.type == IfBoardedInPreviousFight ||
                     step.type == IfSpecialShipBoarded || PlaceOfFoes(step);
    if (isOfFight && step.param_int_save) step.param_int_save = 0;
    for (OptionsForTask& way : step.multiChoice)
      for (TaskCondition& condition : way.conditions) condition.counterForTask = 0;
  }
}

void CountDefeat() {
  for (const std::shared_ptr<NewEvent>& event : Events::NewEventsList()) Forget(*event);
}

// Reads the unbroken row of last-fight conditions behind the waiting step; all must be met, and
// there must be at least one. With 2 sunk of 2 asked, then a special ship not yet boarded, it is
// false; with 2 of 2 and then an ordinary step, it is true.
bool IsWon(const NewEvent& sender) {
  int fight = sender.EXE;
  if (sender.ENABLE != 1 || fight >= sender.SCR.Count() || !sender.SCR[fight].WAIT) return false;
  bool isWon = false;
  for (int i = fight + 1; i < sender.SCR.Count(); ++i) {
    std::optional<bool> isDone = IsDone(sender.SCR[i]);
    if (!isDone) break;
    if (!*isDone) return false;
    isWon = true;
  }
  return isWon;
}

// Starts behind a waiting step, so a script that waits for a fight counts it for the conditions it
// will reach next.
void CountEverywhere(Deed deed, int faction, const NewEvent* place) {
  for (const std::shared_ptr<NewEvent>& event : Events::NewEventsList())
    if (event->ENABLE == 1 && !Events::Rests(*event))
      CountAhead(*event, PastWait(*event), event->SCR.Count(), deed, faction, place);
}

void CountEverywhereUnsailed(Deed deed, int faction, const NewEvent& fighting) {
  for (const std::shared_ptr<NewEvent>& event : Events::NewEventsList()) {
    // The search starts at EXE without PastWait, so a waiting step ends it at once. For the script
    // that offered the fight first and last are the same, which leaves just that step.
    int last = event.get() == &fighting ? event->EXE.Get() : event->SCR.Count();
    if (event->ENABLE == 1) CountAhead(*event, event->EXE, last, deed, faction);
  }
}

// Looks at exactly one step, the one behind EXE; conditions further on are not raised. A step that
// asks for a special ship is raised only by boarding, not by sinking her.
void CountInSender(Deed deed, NewEvent& sender, std::optional<std::string_view> shipID) {
  CMD* next = StepAt(sender, sender.EXE.Get() + 1);
  if (sender.ENABLE != 1 || !next) return;
  bool namesShip = !next->param_str.empty() && next->param_str[0] == shipID;
  if (next->type == AskersOf(deed).inLastFight) Raise(*next);
  if (next->type == MultiChice) RaiseChoices(*next, deed, shipID);
  if (next->type == IfSpecialShipBoarded && deed == Deed::Boarding && namesShip) Raise(*next);
}

// Walks on to the first step that counts sunk ships and raises that alone. If the step behind the
// current one is a choice, its options are raised instead, and as no ship is named only those for
// any ship count.
void CountListedInSender(NewEvent& sender) {
  if (sender.ENABLE != 1) return;
  CMD* next = StepAt(sender, sender.EXE.Get() + 1);
  for (int i = PastWait(sender); IsCondition(StepAt(sender, i)); ++i) {
    if (sender.SCR[i].type == IfEnemyDestroyedInPreviousFight) return Raise(sender.SCR[i]);
    if (next && next->type == MultiChice) return RaiseChoices(*next, Deed::Destruction, {});
  }
}

void CountInWaves(NewEvent* event, WaterFightCondiotonType what) {
  // Callers may pass null, and a script that stands at some other step is left alone.
  CMD* step = event ? StepAt(*event, event->EXE) : nullptr;
  if (step && step->type == MultiPhaseSeaBattle && step->waterMultiPhase)
    ++step->waterMultiPhase->statistics[what];
}

// The wave statistics are raised outside CountFor, so its early exits for towers and after a
// defeat don't hold for them. A lost friend raises both numbers: ShipsDestroid counts either side.
void CountDestroyed(const ShipState& ship) {
  CountFor(ship, Deed::Destruction);
  NewEvent* sender = ship.InitedFromHere.get();
  if (!sender || sender->ENABLE != 1) return;
  CountInWaves(sender, WaterFightCondiotonType::ShipsDestroid);
  if (!ship.IsEnemy()) CountInWaves(sender, WaterFightCondiotonType::FriendsLost);
}

void CountBoarded(const ShipState& ship) { CountFor(ship, Deed::Boarding); }

void CountOrderToFire() {
  if (Events::Singletone) CountInWaves(Events::Singletone->battle.get(), WaterFightCondiotonType::ShotsMade);
}

}  // namespace FightCounters

bool Prize::IsWanted(const ShipState& ship) {
  NewEvent* sender = ship.InitedFromHere.get();
  // Once the fight is won no further ship is wanted, even if she would fit the condition.
  if (!sender || !JournalRules::HasToBoard(*sender) || FightCounters::IsWon(*sender)) return false;
  const CMD* next = FightCounters::StepAt(*sender, sender->EXE.Get() + 1);
  bool namesShip = next && next->type == CommandTypes::IfSpecialShipBoarded && !next->param_str.empty();
  // When the next step names no ship, any ship that this script sent will do.
  return !namesShip || next->param_str[0] == ship.ParamsLink->ID;
}

bool Prize::IsMarked(const ShipState& ship) {
  const NewEvent* sender = ship.InitedFromHere.get();
  // A script that asks for boarding decides by IsWanted, which can change during the fight; for
  // other ships the fixed IsQwest flag decides. Either way a ship that is no enemy stays unmarked.
  bool isSought = sender && JournalRules::HasToBoard(*sender) ? IsWanted(ship) : ship.IsQwest;
  return isSought && ship.IsEnemy();
}
