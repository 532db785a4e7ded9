// From the running event scripts to their saved progress, and back.

#include "game/events/events.h"
#include "game/events/landings.h"
#include "game/events/new_event.h"
#include "game/events/town_task.h"
#include "game/save/save_data_events.h"
#include "game/save/saves_manager.h"
#include "game/session/save_load_utils.h"
#include "game/world/floating_loot.h"

namespace {

int SavedCounter(const std::optional<int_z>& counter) { return counter ? counter->Get() : -1; }

// It stands for whatever the content says of a harbour's prices: old saves have it for all of them. Where a
// script has set just this, 0 is saved, which means the same in play.
constexpr int PricesOfContent = 100;

int SavedPrices(const CMD& harbour) {
  if (!harbour.isPriceSet) return PricesOfContent;
  return harbour.param_int_save == PricesOfContent ? 0 : SavedCounter(harbour.param_int_save);
}

// What the fight before a choice has counted, and what has changed hands on a landing.
template <class Step, class Use>
void ForEachCount(Step& step, Use use) {
  for (auto& way : step.multiChoice)
    for (auto& condition : way.conditions) use(condition.counterForTask);
  if (!step.landTasks) return;
  for (auto& task : step.landTasks->conditions) use(task.counterForTask);
  use(step.landTasks->emptiedChests);
}

SaveDataCommand ProgressOf(const CMD& step) {
  SaveDataCommand saved{SavedCounter(step.param_int_save), SavedCounter(step.param_journ_save)};
  if (step.type == CommandTypes::Town) saved.intP = SavedPrices(step);
  if (!step.param_bool.empty()) saved.boolP = step.param_bool;
  List<int> counts;
  ForEachCount(step, [&](int count) { counts.push_back(count); });
  if (std::ranges::any_of(counts, [](int count) { return count > 0; })) saved.choiceP = counts;
  return saved;
}

// A lesson cannot be taken up in its middle: one that has only just begun is saved as not begun.
bool IsAtStartOfLesson(const NewEvent& event) { return event.EXE == 0 && TownTasks::GetQuestCMD(event); }

// What he has won ashore is not to be done again.
int StepOf(const NewEvent& event) {
  bool isWon = Landings::isWon && Landings::ExploreAnsver.get() == &event;
  return isWon ? Landings::ExploreStep + 1 : event.EXE.Get();
}

SaveDataEvent ProgressOf(const NewEvent& event) {
  // What he has decided there begins when he is back.
  if (Landings::isWon && event.ID == Landings::nextQuest) return {.id = event.ID, .enabled = true};
  // The script's last action may be what asks for this save: then that is done, and so is the script.
  int step = StepOf(event);
  bool isAtEnd = !event.SCR.empty() && step >= event.SCR.Count();
  SaveDataEvent saved{.id = event.ID,
                      .enabled = event.ENABLE == 1 && !isAtEnd && !IsAtStartOfLesson(event),
                      .EXE = isAtEnd ? event.SCR.Count() - 1 : step,
                      .toBlock = event.DaysTo_Block,
                      .toUnblock = event.DaysTo_Unblock,
                      .newQwest = event.NewQwestInJournal,
                      .showOnMap = event.ShowOnMap,
                      .notedAs = event.NotedAs};
  saved.commands.emplace().reserve(event.SCR.size());
  for (const CMD& step : event.SCR) saved.commands->push_back(ProgressOf(step));
  return saved;
}

void Apply(const SaveDataCommand& saved, CMD& step) {
  bool isHarbour = step.type == CommandTypes::Town;
  step.isPriceSet = isHarbour && saved.intP != PricesOfContent;
  if (step.param_int_save && (!isHarbour || step.isPriceSet)) step.param_int_save = saved.intP;
  if (step.param_journ_save) step.param_journ_save = saved.journP;
  int next = 0;
  ForEachCount(step, [&](int& count) {
    if (saved.choiceP && next < saved.choiceP->Count()) count = (*saved.choiceP)[next++];
  });
  // The flags of a choice are a part of its script.
  if (!saved.boolP || step.type == CommandTypes::ShowChoiceWindow) return;
  std::copy_n(saved.boolP->begin(), std::min(saved.boolP->size(), step.param_bool.size()),
              step.param_bool.begin());
}

void Apply(const SaveDataEvent& saved, NewEvent& event) {
  // The script was longer then: whoever was in its midst begins anew.
  bool isCut = saved.EXE >= event.SCR.Count();
  int last = std::max(event.SCR.Count() - 1, 0);
  event.MoveTo(!isCut ? saved.EXE : saved.enabled ? 0 : last);
  event.ENABLE = saved.enabled ? 1 : 0;
  event.NewQwestInJournal = saved.newQwest;
  event.DaysTo_Block = saved.toBlock;
  event.DaysTo_Unblock = saved.toUnblock;
  event.ShowOnMap = saved.showOnMap;
  event.NotedAs = saved.notedAs;
  if (!saved.commands || (isCut && saved.enabled)) return;
  for (int i = 0; i < std::min(saved.commands->Count(), event.SCR.Count()); ++i)
    Apply((*saved.commands)[i], event.SCR[i]);
}

}  // namespace

SaveDataEvents SaveLoadUtils::GetEventsSaveData() {
  SaveDataEvents progress;
  for (const auto& event : Events::NewEventsList()) progress.events.push_back(ProgressOf(*event));
  progress.floatingLoot = FloatingLoot::Now();
  return progress;
}

void SavesManager::ApplyLoadedEvents(const SaveDataEvents& progress) {
  // Those that the save doesn't know would go on with the former game.
  ResetEvents();
  for (const SaveDataEvent& saved : progress.events)
    if (int index = Events::GetEventIndex(saved.id); index >= 0)
      Apply(saved, *Events::NewEventsList()[index]);
  FloatingLoot::Await(progress.floatingLoot);
  Events::Singletone->CheckNewJournalMessage();
}

void SavesManager::ResetEvents() {
  Landings::Forget();
  Events::ResetEvents();
  FloatingLoot::Await({});
}

void SaveLoadUtils::RecountAllCompletedLegends() {
  auto isDone = [](const auto& event) {
    return event->IS_LEGEND && event->ENABLE == 0 && event->EXE >= event->SCR.Count() - 1;
  };
  SavesManager::Statictics().legendsDone =
      static_cast<int>(std::ranges::count_if(Events::NewEventsList(), isDone));
  SavesManager::Profile()->isLegendsFixed = true;
}
