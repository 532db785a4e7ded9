/*
 * Builds the list of tasks that a town's holders have for the captain. TasksOf makes an ID for
 * each number, skips those without a script, lets Judge read the state from the running scripts,
 * and puts what is still on offer through the checks of order and need. The present town and a
 * distant one take the same path and differ only in their Hosts. Nothing is stored: each call
 * works the list out anew from scripts and save.
 */
#include "game/events/town_task.h"

#include <algorithm>

#include "engine/base/text.h"
#include "game/catalogue/tovar.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/events/town_people.h"
#include "game/save/saves_manager.h"

namespace {

using enum TownPeople;

constexpr int MostTasks = 10, GoldAgain = 10;

// What has to be so first: the regard of the faction, or how often the captain's own town has grown.
struct Need {
  // The lowest value that is enough; what is missing below it becomes the task's count.
  int least;
  const char* words = "";
};
constexpr Need Regard[MostTasks] = {
    {-1000},           {-1000},           {0, "ForNeutral"}, {0, "ForNeutral"}, {250, "ForBlago"},
    {250, "ForBlago"}, {500, "ForDover"}, {500, "ForDover"}, {750, "ForAllay"}, {750, "ForAllay"}};
constexpr Need Growth[MostTasks] = {{0},
                                    {0},
                                    {0},
                                    {1, "RequiredLevel1"},
                                    {1, "RequiredLevel1"},
                                    {1, "RequiredLevel1"},
                                    {2, "RequiredLevel2"},
                                    {2, "RequiredLevel2"},
                                    {3, "RequiredLevel3"},
                                    {3, "RequiredLevel3"}};

// Null when no script has this ID; the pointer is borrowed from the list of events.
const NewEvent* Find(const std::string& id) {
  int index = Events::GetEventIndex(id);
  return index < 0 ? nullptr : Events::NewEventsList()[index].get();
}

bool Runs(const NewEvent* script) { return script && script->ENABLE == 1; }

// Those who hold a town.
struct Hosts {
  TownPeople people;
  int faction, sea;
};

Hosts HostsHere() { return {PeopleHere(), FactionHere(), SavesManager::Profile()->map.currentMapNumber}; }

bool IsDoneForTown(const TownTask& task) { return SavesManager::Profile()->town.QuestsDone[task.number - 1]; }

// Lessons build on each other, and so does the story of the captain's own town.
bool MayNextFollow(const TownTask& task, TownPeople people) {
  // In the captain's own town, being taken is not enough: the task before must be done.
  if (people == Own) return IsDoneForTown(task);
  // Find is dereferenced here and in Judge, so the task's script must exist; TasksOf makes sure of
  // it.
  return people != Academy || TownTasks::cheatUnlockAcademyQuests ||
         TownTasks::IsTutorialQuestIsAvailable(*Find(task.id));
}

// Leaves the task Offered when no case fits. The rest script is asked first, so a quest that rests
// counts as Resting even if its own script runs too. A done task of the captain's own town is
// closed only if it has no rest script; otherwise it can come up again.
void Judge(TownTask& task, TownPeople people) {
  const NewEvent* rest = Find(RestOfQuest(task.id));
  if (Runs(rest) && rest->DaysTo_Block > 0)
    task.Stand(TownTask::Resting, "BecomeIn", rest->DaysTo_Block);
  else if (Runs(rest))
    task.Stand(TownTask::Resting, "Taken");
  else if (Runs(Find(task.id)))
    task.Stand(TownTask::Taken, "Taken");
  else if (people == Own && !rest && IsDoneForTown(task))
    task.Stand(TownTask::Done, "task_done");
  else if (people == Academy && TownTasks::IsTutorialQuestIsAvailable(*Find(task.id)))
    task.Stand(TownTask::Passed, "lesson_passed", GoldAgain);
}

void AskWhatIsNeeded(TownTask& task, const Hosts& hosts) {
  // The academy asks for no regard, only for the lessons' order.
  if (hosts.people == Academy) return;
  bool isOwn = hosts.people == Own;
  // With a regard of 180, task 5 needs 250 and is locked with a count of 70. In the captain's own
  // town at level 1, task 7 needs level 2 and is locked with a count of 1.
  const Need& need = (isOwn ? Growth : Regard)[task.number - 1];
  int has = isOwn ? SavesManager::Profile()->town.TownLevel
                  : SavesManager::Fractions().fractionToPlayer[hosts.faction].Get();
  if (has < need.least) task.Stand(TownTask::Locked, need.words, need.least - has);
}

// The sea is the index into FactionTasks, so it must be from 0 to 3 for a faction's task. Sea 2,
// faction 5 and number 3 give "NorthFrac_5_3".
std::string IdOf(int number, const Hosts& hosts) {
  switch (hosts.people) {
    case Own:
      return "DLC_Town_Quest_" + ToText(number);
    case Academy:
      return std::string(TownTasks::QUEST_NAME) + ToText(number);
    default:
      return std::string(FactionTasks[hosts.sea]) + ToText(hosts.faction) + "_" + ToText(number);
  }
}

List<TownTask> TasksOf(const Hosts& hosts) {
  List<TownTask> tasks;
  // Nobody living can help the Returned.
  if (hosts.people == Nobody || hosts.faction == Factions::Returned) return tasks;
  // Once set it stays set, so every later task that is still on offer is locked as well.
  bool isBlocked = false;
  for (int number = 1; number <= MostTasks; ++number) {
    TownTask task{.number = number, .id = IdOf(number, hosts)};
    // Gaps in the numbering are allowed; the task before is then the last one that exists.
    if (!Find(task.id)) continue;
    Judge(task, hosts.people);
    if (task.state == TownTask::Offered) {
      // The first task in the list has none before it and is never blocked. Tasks that Judge has
      // already given another state keep it.
      isBlocked = isBlocked || (!tasks.empty() && !MayNextFollow(tasks.back(), hosts.people));
      // A blocked task names the missing predecessor, not the regard or level that it may lack
      // too.
      isBlocked ? task.Stand(TownTask::Locked, "t_required_prev_quest") : AskWhatIsNeeded(task, hosts);
    }
    tasks.push_back(std::move(task));
  }
  return tasks;
}

}  // namespace

std::string TownTasks::IdOf(int number) { return ::IdOf(number, HostsHere()); }

List<TownTask> TownTasks::Tasks() { return TasksOf(HostsHere()); }

bool TownTasks::HasWorkIn(const NewEvent& town) {
  auto isOffered = [](const TownTask& task) { return task.state == TownTask::Offered; };
  const List<int>& place = town.SCR[0].param_int;
  // The faction is raised to 0 at least, as FactionHere does; the academy's is negative, and its
  // lessons are named without it.
  return std::ranges::any_of(TasksOf({PeopleOf(town), std::max(place[1], 0), place[0]}), isOffered);
}

// Clears what the quest has kept, then enables it at step 0 with neither answer given.
void TownTasks::Offer(NewEvent& quest) {
  Events::ResetEventParams(quest);
  // Where it begins by calling him here, he has come.
  CMD& first = quest.SCR[0];
  if (first.type == CommandTypes::IfVisitOneTown && first.param_event[0].lock() == Events::Town_Event)
    first.param_int_save = 1;
  quest.Answer_FORVARD = quest.Answer_BACK = false;
  quest.ENABLE = 1;
  quest.MoveTo(0);
  Events::Singletone->NEW_DisablingEnablingEventsPoint(&quest, false, true);
}

// The first such step, or null if there is none. It points into the script's own list, so it holds
// only as long as that list is unchanged.
const CMD* TownTasks::GetQuestCMD(const NewEvent& ev) {
  auto found = std::ranges::find(ev.SCR, CommandTypes::CreateQuestTemplate, &CMD::type);
  return found == ev.SCR.end() ? nullptr : &*found;
}

// True once the lesson's step has a saved value of 0 or more, which Judge reads as passed. No
// value, or a negative one, means it is not over yet.
bool TownTasks::IsTutorialQuestIsAvailable(const NewEvent& ev) {
  const CMD* lesson = GetQuestCMD(ev);
  return lesson && lesson->param_int_save && *lesson->param_int_save >= 0;
}

std::optional<PageReward> TownTasks::PayOf(const NewEvent& lesson) {
  constexpr int nothing = -1;
  // This is asked first, so a lesson that hides its first reward still names the ten gold once it
  // is passed.
  if (IsTutorialQuestIsAvailable(lesson)) return PageReward{Tovar::PiastresIndex, GoldAgain};
  const CMD* step = GetQuestCMD(lesson);
  // The first flag hides the reward, and -1 stands for no goods; otherwise the two numbers are the
  // goods and their amount.
  if (!step || step->param_bool[0] || step->param_int[0] == nothing) return {};
  return PageReward{step->param_int[0], step->param_int[1]};
}

std::string TownTasks::StepId(std::string_view quest, std::string_view step) {
  if (!quest.starts_with(QUEST_NAME)) return std::string(step);
  std::string lesson(quest.substr(QUEST_NAME.size()));
  // Numbers of one digit get a zero in front: "t_quest_4" and "05_Turn" give "04_05_Turn", while
  // "t_quest_12" gives "12_05_Turn".
  return (lesson.size() < 2 ? "0" : "") + lesson + "_" + std::string(step);
}

// Writes the 0 that IsTutorialQuestIsAvailable looks for, into every step that starts a lesson.
void TownTasks::CountAsOver(NewEvent& lesson) {
  for (CMD& step : lesson.SCR)
    if (step.type == CommandTypes::CreateQuestTemplate) step.param_int_save = 0;
}
