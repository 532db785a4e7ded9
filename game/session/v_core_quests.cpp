/*
 * Brings the events of a loaded game to a state from which play can go on. CheckQuestsActivation
 * walks the shared list twice: first it wakes the stories at their saved step and puts the lessons
 * back to their start, then it steps back from waits and marks won fights, judging by the steps
 * that the first pass left. In between it reports a lesson that was broken off; the ghost ships
 * come last.
 */
#include "game/catalogue/towar_list_load.h"
#include "game/core/analytics.h"
#include "game/core/lesson_note.h"
#include "game/core/log.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/events/fight_counters.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"

namespace {

// Long stories, which go on for as long as they have steps left.
constexpr std::string_view Stories[] = {
    "DLC_Land_INTO", "DLC_Land_1", "DLC_Land_2", "DLC_Land_3",         "DLC_Land_4",  "DLC_Land_5",
    "DLC_Land_6",    "DLC_Land_7", "DLC_Land_8", "DLC_Land_9",         "DLC_Land_10", "DLC_Land_11",
    "DLC_Land_12",   "LegPrinc",   "OurTown",    "DLC_Town_VisitTown", "Grim_Reaper"};
// One of them too, unless a battle in it is under way.
constexpr std::string_view Arena = "DLC_Town_Arena";

constexpr std::string_view Lessons[] = {"t_quest_1_rail", "t_quest_1", "t_quest_2", "t_quest_3",
                                        "t_quest_4",      "t_quest_5", "t_quest_6", "t_quest_7",
                                        "t_quest_8",      "t_quest_9", "t_quest_10"};

// Whole IDs are compared, so t_quest_1 does not take in t_quest_10.
template <class Ids>
bool IsAmong(const NewEvent& event, const Ids& ids) {
  return std::ranges::find(ids, event.ID) != std::end(ids);
}

bool HasInId(const NewEvent& event, std::string_view part) {
  return event.ID.find(part) != std::string::npos;
}

void Debug(const std::string& text) { Log::OutDebug(Log::Lvl::CheckQuestsActivation, text); }

// The first event with the battle's name decides. If the list has none, the answer is false and
// the first pass leaves Arena alone.
bool IsArenaFree() {
  for (const auto& event : Events::NewEventsList())
    if (HasInId(*event, "DLC_Town_Arena_battle")) return event->ENABLE == 0;
  return false;
}

void Reactivate(NewEvent& story) {
  if (Events::isDisabledEvents) {
    Debug("quest " + story.ID + " disabled in tutorial.");
    story.ENABLE = 0;
    return;
  }
  // Has to come before the range check: an Arena played to its end, say at EXE 4 of 5 steps, would
  // be turned away there.
  if (story.ID == Arena && story.ENABLE == 0) {
    Debug("need enable quest DLC_Town_Arena... exe: " + story.EXE.ToString());
    story.EXE = 0;
  }
  // The last step counts as the end: with 5 steps, EXE 0 to 3 enables the story and 4 does not. A
  // story turned away keeps its ENABLE.
  if (story.EXE < 0 || story.EXE >= story.SCR.Count() - 1)
    return Debug("quest " + story.ID + " is not enabled. exe: " + story.EXE.ToString());
  Debug("quest " + story.ID + " enabled.");
  story.ENABLE = 1;
}

void Rewind(NewEvent& lesson) {
  // The last lesson lends the captain something to trade.
  if (lesson.ID == "t_quest_10") {
    SaveDataProfile& profile = *SavesManager::Profile();
    int lent = TowarListLoad::singletone->GetTypeByID("t_unique_goods");
    if (int count = profile.GetTowarCountUNIVERSAL(lent, SaveDataProfile::Hold))
      profile.DecTowarUNIVERSAL(lent, count, SaveDataProfile::Hold);
  }
  Debug("quest " + lesson.ID + " disabled.");
  lesson.ENABLE = 0;
  lesson.EXE = 0;
}

// Works from LessonNote, as Rewind has already set EXE to 0. The note is cleared even with
// analytics off, so a later call does not report it.
void ReportInterruptedLesson() {
  std::string lesson = LessonNote::Lesson();
  if (lesson.empty()) return;
  if (!Analytics::isDisabledAnalytics) Analytics::EventQuestInterrupted(lesson, LessonNote::Step());
  LessonNote::Clear();
}

// Whom it waited for is gone with the last session: the two steps that called him run again.
void StepBackIfWaiting(NewEvent& event) {
  int step = event.EXE;
  if (step < 0 || step >= event.SCR.Count() || event.SCR[step].type != CommandTypes::WaitForNextScriptStep)
    return;
  Log::Out("reactivation " + event.NAME + ":" + event.EXE.ToString() + ":" + event.ENABLE.ToString() +
           "   -2");
  // Step 7 becomes 5; step 1 becomes 0, since the first step is the floor.
  event.EXE = std::max(step - 2, 0);
}

// The enemies of a won fight are gone too, and would come again.
void EndWonFight(NewEvent& event) {
  if (FightCounters::IsWon(event)) event.Answer_FORVARD = true;
}

}  // namespace

void V_Core::CheckQuestsActivation() {
  if (!Events::IsLoaded()) return Log::OutError("[Events] Events.Singletone.NewEventsList is not ready");
  bool isArenaFree = IsArenaFree();
  for (const auto& event : Events::NewEventsList()) {
    if (IsAmong(*event, Stories) || (isArenaFree && event->ID == Arena))
      Reactivate(*event);
    else if (IsAmong(*event, Lessons))
      Rewind(*event);
  }
  ReportInterruptedLesson();
  Log::Out(std::string(39, '-'));
  for (const auto& event : Events::NewEventsList()) {
    StepBackIfWaiting(*event);
    EndWonFight(*event);
  }
  GhostShipsTestLaunch(false);
}

void V_Core::GhostShipsTestLaunch(bool onMap) {
  bool isVeteran =
      SavesManager::Profile()->analitics.GetBattleWinCount() > NimbusRemoteSettings::ghotsShipsStartAfterWins;
  for (const auto& event : Events::NewEventsList()) {
    if (!HasInId(*event, "GhostShips")) continue;
    // The wins must exceed the threshold: if it is 10, the 11th win counts. An event that is
    // already on keeps its step.
    if (isVeteran && event->ENABLE != 1) {
      event->EXE = 0;
      event->ENABLE = 1;
    } else if (!isVeteran && !onMap) {
      // With too few wins, an event already begun, say at EXE 3, is on, and one at 0 is off.
      event->ENABLE = event->EXE != 0 ? 1 : 0;
    }
  }
}
