/*
 * Works out from the scripts what the journal says of quests and legends. How far a script has
 * run, its EXE, decides which steps count, and notes, promises and read pages are looked up among
 * those. TasksAmong joins each quest with the scripts that branch off from it, by their IDs, and
 * the methods of Task go through these parts in order. Legends aren't joined beforehand: TextOf
 * follows their branches itself.
 */
#include "game/events/journal_rules.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/base/text.h"
#include "game/core/extensions.h"
#include "game/events/fight_offer.h"
#include "game/events/goals.h"
#include "game/events/landings.h"
#include "game/events/new_event.h"
#include "game/events/page_rewards.h"
#include "game/events/town_task.h"
#include "game/loc/v_localization.h"
#include "game/save/profile_records.h"
#include "game/save/saves_manager.h"

namespace JournalRules {

using enum CommandTypes;

namespace {

// The step at EXE itself isn't behind yet: EXE 3 gives steps 0 to 2. A value past the end gives
// the whole script.
auto StepsBehind(const NewEvent& event) {
  return event.SCR | std::views::take(std::min(event.EXE.Get(), event.SCR.Count()));
}

// The last word counts: a script may take its notes back, and write new ones.
bool HasNotes(const Task& task) {
  bool hasNotes = false;
  for (const Script& part : task.parts)
    for (const CMD& step : StepsBehind(*part))
      if (step.type == MakeNoteInJournal || step.type == RemoveAnyNoteFromJournal)
        hasNotes = step.type == MakeNoteInJournal;
  return hasNotes;
}

}  // namespace

// ---- tasks

bool Task::IsNew() const {
  return std::ranges::any_of(parts, &NewEvent::NewQwestInJournal, &Script::operator*);
}

List<std::string> Task::Notes() const {
  List<std::string> notes;
  for (const Script& part : parts) {
    for (const CMD& step : StepsBehind(*part))
      if (step.type == MakeNoteInJournal) notes.push_back(step.param_str[0]);
    // The one before tells what to get.
    if (LostGoods(*part) && notes.Count() > 1) notes.pop_back();
  }
  return notes;
}

const CMD* Task::RestingPlace() const {
  // Only the step at which a part now stands can hold him up, and a part that has run to its end
  // has none.
  for (const Script& part : parts)
    if (part->EXE < part->SCR.Count() && Landings::DaysOfRest(part->SCR[part->EXE]) > 0)
      return &part->SCR[part->EXE];
  return nullptr;
}

const CMD* Task::NextFight() const {
  const NewEvent& part = *parts.back();
  for (const CMD& step : part.SCR | std::views::drop(std::max(part.EXE.Get(), 0))) {
    if (FightOffer::HasFoes(step)) return &step;
    // Conditions are passed over, but a step that does something comes before any later fight, so
    // the search ends there.
    if (!step.IF) break;
  }
  return nullptr;
}

bool Task::IsTooHard() const {
  constexpr int hardest = 3;  // skulls
  const CMD* fight = NextFight();
  return fight && FightOffer::DangerOf(*fight) >= hardest;
}

List<const CMD*> Task::Pay() const {
  List<const CMD*> promised;
  for (const Script& part : parts) {
    bool isPromise = false;
    // Changes of items directly behind a promising window are what it promises; any other step
    // ends that run. If a window promises items 5 and 7, and item 5 changes later without such a
    // window, 5 counts as paid, whatever the amount, and 7 remains. The list goes on from part to
    // part, as a branch may pay what the quest has promised.
    for (const CMD& step : StepsBehind(*part)) {
      if (step.type != ChangeItemAmount)
        isPromise = step.type == ShowWindow && IsPromise(step);
      else if (isPromise)
        promised.push_back(&step);
      else
        std::erase_if(promised, [&](const CMD* pay) { return pay->param_int == step.param_int; });
    }
  }
  return promised;
}

bool Task::IsFarAway() const {
  List<Goal> goals = GoalsOfStory(Quest());
  return !goals.empty() && goals[0].sea != SavesManager::Profile()->map.currentMapNumber;
}

static std::string lastHeardOf;  // the id of a part
static const FreshStart fresh([] { lastHeardOf.clear(); });

void HearOf(const NewEvent& part) { lastHeardOf = part.ID; }

List<Task>::const_iterator NewestAmong(const List<Task>& tasks) {
  auto isLast = [](const Task& task) {
    // The news may have come from a branch, so every part is compared and not just the quest.
    return task.IsNew() && std::ranges::find(task.parts, lastHeardOf, &NewEvent::ID) != task.parts.end();
  };
  auto isWinnable = [](const Task& task) { return task.IsNew() && !task.IsTooHard(); };
  // The task last heard of goes first even if its fight is too hard; only the second search looks
  // at that.
  auto next = std::ranges::find_if(tasks, isLast);
  if (next == tasks.end()) next = std::ranges::find_if(tasks, isWinnable);
  return next == tasks.end() ? std::ranges::find_if(tasks, &Task::IsNew) : next;
}

List<Task> TasksAmong(const List<Script>& scripts) {
  List<Task> tasks;
  List<Script> ways;
  for (const Script& script : scripts) {
    if (!script->HAVE_QWEST || script->ENABLE != 1) continue;
    // A slash marks a branch: both a/b and a/b/c belong to the quest a.
    bool isWay = script->ID.find('/') != std::string::npos;
    isWay ? ways.push_back(script) : tasks.push_back({{script}});
  }
  // One that branches off from another has a longer name.
  std::ranges::stable_sort(ways, {}, [](const Script& way) { return way->ID.size(); });
  for (const Script& way : ways)
    for (Task& task : tasks)
      if (way->ID.starts_with(task.Quest().ID + "/")) task.parts.push_back(way);
  // Only now, with the branches joined, is it known whether a note stands, for a branch may write
  // one or take it back.
  std::erase_if(tasks, [](const Task& task) { return !HasNotes(task); });
  return tasks;
}

// Behind a fight stands how it has to be won.
bool HasToBoard(const NewEvent& quest) {
  using enum CommandTypes;
  constexpr CommandTypes fights[] = {Fight, IfEnemyDestroyedInPreviousFight};
  constexpr CommandTypes boardings[] = {IfBoardedInPreviousFight, IfDoneBoardings, IfSpecialShipBoarded};
  auto isOneOf = [](const auto& kinds, const CMD& step) {
    return std::ranges::find(kinds, step.type) != std::end(kinds);
  };
  // With Fight at step 4 and IfBoardedInPreviousFight at step 5, the answer is yes from EXE 4, and
  // also from 5, when the fight itself is behind.
  int next = std::max(quest.EXE.Get(), 0);
  while (next < quest.SCR.Count() && isOneOf(fights, quest.SCR[next])) ++next;
  return next < quest.SCR.Count() && isOneOf(boardings, quest.SCR[next]);
}

bool IsFree(const List<Script>& scripts) {
  List<Task> tasks = TasksAmong(scripts);
  // Having no tasks at all counts as free too.
  return std::ranges::all_of(tasks, [](const Task& task) { return task.RestingPlace() != nullptr; });
}

int FactionOf(const NewEvent& quest) {
  constexpr int returned = 1, last = 8;  // the first ones have no harbours
  for (std::string_view prefix : FactionTasks) {
    if (!quest.ID.starts_with(prefix) || quest.ID.size() == prefix.size()) continue;
    // One character behind the prefix names the faction: 3 gives faction 3. For 1, 9 or a letter
    // the search goes on with the next prefix, and may end at -1.
    int faction = quest.ID[prefix.size()] - '0';
    if (faction >= 0 && faction <= last && faction != returned) return faction;
  }
  return -1;
}

// ---- legends

namespace {

bool IsRead(const CMD& step) {
  bool isPage = step.type == ShowWindow || step.type == ShowChoiceWindow || step.type == ShowChoiceWinMessage;
  // The field holds the day of reading as one number, so zero means that the page hasn't been
  // read.
  return isPage && step.param_journ_save && *step.param_journ_save > 0;
}

// What stands behind a question is a script of its own, and belongs to the legend too.
const NewEvent* WayAt(const CMD& step, const NewEvent& legend) {
  if (step.type != IfEventDisabled || step.param_event.empty()) return nullptr;
  const NewEvent* way = step.param_event[0].lock().get();
  return way && way->ID.starts_with(legend.ID + "/") ? way : nullptr;
}

// While it waits, a script stands at the first of the conditions that shall hold together. Ways that he has
// come by may be among them.
auto StepsReached(const NewEvent& legend) {
  // With EXE 4 and conditions at 4 and 5, steps 0 to 6 are given. TextOf leaves out a page at step
  // 6 as long as it bears no date.
  int last = legend.EXE;
  while (last < legend.SCR.Count() && legend.SCR[last].IF) ++last;
  return legend.SCR | std::views::take(last + 1);
}

// What he has said to this question. Behind each way it names the answer that leads there.
std::string AnswerTo(const CMD& question, const NewEvent* way) {
  if (!way) return {};
  // The key of the answer stands right behind the way's ID. If the ID isn't found, or is the last
  // entry, there is no answer to tell.
  auto answer = std::ranges::find(question.param_str, way->ID);
  if (question.param_str.end() - answer < 2) return {};
  return "\n<color=#8C7048>– " + V_Localization::GetTextLang(*(answer + 1)) + "</color>";
}

std::string DateOf(const CMD& page) {
  // Year, month and day are packed into one number: 17200300 gives year 1720, month 3 and day 0,
  // which is written as 30. A month of 0 becomes 1.
  int date = *page.param_journ_save, month = std::max(date / 100 % 100, 1), day = date % 100;
  return WriteDate("journal_date", day == 0 ? 30 : day, month, date / 10000);
}

}  // namespace

bool IsHeard(const NewEvent& legend) {
  if (!legend.IS_LEGEND) return false;
  // A disabled legend counts only if it stands at its last step. One that was disabled earlier
  // isn't heard, even with pages read.
  if (legend.ENABLE == 0) return legend.EXE == legend.SCR.Count() - 1;
  return std::ranges::any_of(StepsBehind(legend), IsRead);
}

std::string TextOf(const NewEvent& legend) {
  std::string text;
  const NewEvent* taken = nullptr;
  // Going backwards, a way is met before the question that led to it, so it waits in taken until
  // that question is written. The calls for ways within ways come to an end, because the ID of
  // each way is longer than that of its legend.
  for (const CMD& step : StepsReached(legend) | std::views::reverse) {
    const NewEvent* way = WayAt(step, legend);
    if (std::string told = way ? TextOf(*way) : ""; !told.empty()) {
      text += told;
      taken = way;
    }
    if (!IsRead(step)) continue;
    // The exchange empties taken, or an older question would be asked for the same way again.
    text += "<color=#8C7048>" + DateOf(step) + "</color>\n" +
            TextFormatting::InInk(V_Localization::GetTextLines({step.param_str[0]})) +
            AnswerTo(step, std::exchange(taken, nullptr)) + "\n\n";
  }
  return text;
}

}  // namespace JournalRules
