// What is reported of quests and lessons.

#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "engine/data/json.h"
#include "game/core/analytics.h"
#include "game/events/new_event.h"
#include "game/events/town_task.h"
#include "game/save/saves_manager.h"

namespace {

SaveDataAnalitics& Counters() { return SavesManager::Profile()->analitics; }

// The two lessons of which it is told how long each step took.
struct TimedLesson {
  const char* id;
  const char* event;
  // The play time at which this lesson last reported a step. Each lesson has its own field, so
  // their times don't mix.
  float SaveDataAnalitics::*lastTime;
};
constexpr TimedLesson TimedLessons[] = {
    {"t_quest_1", "Academy_First_Quest", &SaveDataAnalitics::lastTimeOnAcademyQuest1},
    {"t_quest_6", "Academy_Six_Quest", &SaveDataAnalitics::lastTimeOnAcademyQuest6}};

// Null for all quests but the timed ones, which the callers take as a sign to leave the times
// alone.
const TimedLesson* FindTimed(std::string_view id) {
  auto found = std::ranges::find(TimedLessons, id, &TimedLesson::id);
  return found == std::end(TimedLessons) ? nullptr : found;
}

void SendStep(const char* event, std::string_view quest, std::string_view step) {
  Json parameters = PlayReport::Words({{"quest_id", quest}});
  // Without a step the parameter is left out altogether, not sent empty.
  if (!step.empty()) parameters.Set("step_id", step);
  Analytics::SendEvent(event, parameters, true, false, false);
}

void ReportTime(std::string_view quest, std::string_view step) {
  const TimedLesson* lesson = FindTimed(quest);
  if (!lesson) return;
  float& last = Counters().*lesson->lastTime;
  // The exchange yields the old mark and sets the new one in one go. With a mark of 600 and a play
  // time of 780 it reports 3 minutes, and the next step counts from 780.
  float minutes = (Counters().absGameplayTime - std::exchange(last, Counters().absGameplayTime)) / 60;
  Json parameters = PlayReport::Words({{"step_id", step}, {"timer", minutes}});
  Analytics::SendEvent(lesson->event, parameters, true, false, false);
}

}  // namespace

void Analytics::EventQuestStarted(const NewEvent& quest) {
  ++Counters().questsCount;
  SendStep("Quest_Started", quest.ID, {});
  // Sets the mark from which the first step is timed; otherwise that step would be measured from
  // whatever the field held before.
  if (const TimedLesson* lesson = FindTimed(quest.ID))
    Counters().*lesson->lastTime = Counters().absGameplayTime;
}

void Analytics::EventQuestStepComplete(const NewEvent& ev, bool ignoge_enable_flag) {
  // Unless the caller asks to ignore it, only a script whose ENABLE is 1 is reported.
  if (!ignoge_enable_flag && ev.ENABLE != 1) return;
  // Step 0 is never reported, and an EXE past the end is turned away before it is used as an index
  // below.
  if (ev.EXE < 1 || ev.EXE >= ev.SCR.Count()) return;
  auto isPage = [](const CMD& step) { return step.type == CommandTypes::ShowWindow; };
  // The first page only asks whether he wants to.
  long long number = std::count_if(ev.SCR.begin(), ev.SCR.begin() + ev.EXE + 1, isPage) - 1;
  // With pages at steps 0, 2 and 3 and EXE at 3, three pages are counted and the number is 2.
  // Until a second page is reached there is nothing to report.
  if (number < 1) return;
  const CMD& step = ev.SCR[ev.EXE];
  std::string name;
  // Page 2 gets a name that begins with "02_", followed by the page's first text. A step of
  // another kind keeps an empty name, so its Quest_Step_Completed carries no step_id.
  if (isPage(step))
    name = TownTasks::StepId(ev.ID, (number < 10 ? "0" : "") + ToText(number) + "_" + step.param_str[0]);
  SendStep("Quest_Step_Completed", ev.ID, name);
  ReportTime(ev.ID, name);
}

// For steps that the caller names himself: no script is looked at, so neither ENABLE nor the page
// count matters. The timing event gets the step's id just as it was passed in.
void Analytics::EventQuestStepComplete(std::string_view ev_id, std::string_view ev_step_id) {
  SendStep("Quest_Step_Completed", ev_id, TownTasks::StepId(ev_id, ev_step_id));
  ReportTime(ev_id, ev_step_id);
}

void Analytics::EventQuestEnded(const NewEvent& ev) {
  ++Counters().questsDoneCount;
  SendStep("Quest_Completed", ev.ID, {});
}

// Changes no counter: an interrupted quest stays counted as started, and not as done.
void Analytics::EventQuestInterrupted(std::string_view ev_id, std::string_view ev_step_id) {
  SendStep("Quest_Interrupted", ev_id, ev_step_id);
}
