// How scripts go on from step to step, begin and end.

#include <algorithm>
#include <utility>

#include "game/core/analytics.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/core/v_core.h"
#include "game/core/whereabouts.h"
#include "game/events/events.h"
#include "game/events/landings.h"
#include "game/events/micro_event.h"
#include "game/events/new_event.h"
#include "game/events/our_town.h"
#include "game/events/step_kind.h"
#include "game/events/town_offer.h"
#include "game/save/saves_manager.h"
#include "game/ui/v_message.h"
#include "game/world/point_on_map.h"

namespace {

using enum CommandTypes;

// Scripts may lead in a circle without ever waiting: so many steps are taken at once, and so many times may
// one let others go on that let others go on.
constexpr int MostSteps = 1001, MostNested = 32;

class Nesting {
 public:
  Nesting() { ++depth; }
  ~Nesting() {
    if (--depth == 0) isTold = false;
  }
  Nesting(const Nesting&) = delete;
  Nesting& operator=(const Nesting&) = delete;

  static inline int depth = 0;
  static inline bool isCircle = false;  // all that led here end now
  static inline bool isTold = false;
};

void TellOfCircle(const NewEvent& eve) { V_Message::ShowMessage("INFINITY BREAKED in" + eve.NAME, "OK"); }

bool IsMessageOpen() { return V_Message::singletone && V_Message::singletone->IsOpened(); }

// Whoever is ashore, about to land, on foot, reading or in a battle is not called to one.
bool CanFight() {
  bool isAshore = Now::Town() && !PointOnMap::ClickedTown;
  bool isLeftAlone = !Now::Map() && (isAshore || Events::LockFightInOpenWorld > 0.1f);
  bool isBusy =
      IsMessageOpen() || Whereabouts::OnFoot() || Landings::IsCalled() || Events::Singletone->battle;
  return !isLeftAlone && !isBusy && !Now::Tournament();
}

// The stories to which it leads are on the map when it is.
void PassOnPlaceOnMap(const NewEvent& eve) {
  for (int i = eve.EXE; i < eve.SCR.Count(); ++i)
    for (const std::weak_ptr<NewEvent>& named : eve.SCR[i].param_event)
      if (auto story = named.lock(); story && (story->HAVE_QWEST || story->IS_LEGEND))
        story->ShowOnMap = eve.ShowOnMap;
}

// In a tournament no marker leads into a fight.
void HideWaysToFights(const NewEvent& eve) {
  for (int i = eve.EXE; i < eve.SCR.Count() - 1; ++i) {
    CommandTypes type = eve.SCR[i].type, next = eve.SCR[i + 1].type;
    bool isPlace = type == IfVisitLocationInOpenWorld && i < eve.SCR.Count() - 2;
    if ((isPlace || type == Fight || type == PlayerFight) && next != LoadMap && next != Town && next != Fort)
      eve.SCR[i].ShowMarker(false);
  }
}

// ---- the end

bool CountsDeeds(CommandTypes type) {
  return type == IfEnemyDestroyedInPreviousFight || type == IfBoardedInPreviousFight ||
         type == IfDoneBoardings || type == IfDoneEnemyDestructions || type == IfDestroyedForts;
}

void ForgetCounts(NewEvent& eve, bool keepsDeeds) {
  for (CMD& step : eve.SCR) {
    bool isKept = step.type == Town || step.type == Fort || (keepsDeeds && CountsDeeds(step.type));
    if (!isKept && step.param_int_save && *step.param_int_save != -1) step.param_int_save = 0;
    if (step.type == IfVisitSomeTowns) std::ranges::fill(step.param_bool, Flag(false));
    for (OptionsForTask& way : step.multiChoice)
      for (TaskCondition& condition : way.conditions) condition.counterForTask = 0;
    if (!step.landTasks) continue;
    step.landTasks->emptiedChests = 0;
    for (LandTaskCondition& task : step.landTasks->conditions) task.counterForTask = 0;
  }
}

void CountAsDone(const NewEvent& eve) {
  SaveDataStatistics& statistics = SavesManager::Statictics();
  if (eve.IS_LEGEND) {
    statistics.legendsDone = CappedSum(statistics.legendsDone, 1);
    return;
  }
  if (Events::ShowText_Event && Events::ShowText_Event->ID == eve.ID) Events::ShowText_Event = nullptr;
  // What stands below a choice is a script of its own, and done when the whole quest is.
  bool isPart = eve.ID.find('/') != std::string::npos;
  if (!eve.HAVE_QWEST || isPart) return;
  statistics.questsDone = CappedSum(statistics.questsDone, 1);
  Analytics::EventQuestEnded(eve);
  OurTown::CheckQuest(eve.ID);
}

// The script stays at its last step.
void Finish(NewEvent& eve) {
  const CMD& last = eve.SCR[eve.EXE];
  eve.ENABLE = 0;
  CountAsDone(eve);
  eve.HideMarkers();
  ForgetCounts(eve, last.IF && !last.WAIT);
  Events::Singletone->MarkAsRead(eve);
  if (last.WAIT) SaveGame();
}

// The step at which it stands is done. False when that was the last one.
bool GoOn(NewEvent& eve) {
  bool isLast = eve.EXE >= eve.SCR.Count() - 1;
  isLast ? Finish(eve) : eve.MoveTo(eve.EXE + 1);
  return !isLast;
}

}  // namespace

// ---- from step to step

void Events::NoteWay() {
  const List<std::shared_ptr<NewEvent>> all = scripts;
  for (const std::shared_ptr<NewEvent>& script : all) {
    if (script->ENABLE != 1 || script->EXE >= script->SCR.Count()) continue;
    const CMD& step = script->SCR[script->EXE];
    if (step.type == IfVisitArea && StepKind::Of(IfVisitArea).holds(*script, step))
      NEW_DisablingEnablingEventsPoint(script.get());
  }
}

void Events::NEW_DisablingEnablingEventsPoint(const NewEvent* Focus, bool CanExecuteFight, bool AllowDecline,
                                              std::string_view OverrideTextAccept,
                                              std::string_view OverrideTextTitle) {
  Nesting nesting;
  if (Nesting::depth == 1) DoneOneFightPerCheck = false;
  // A window that has gone unanswered will be opened again.
  if (!Focus && Nesting::depth == 1 && !Now::Result() && !IsMessageOpen()) ShowText_Event = nullptr;

  // Scripts may load another game, and themselves with it.
  const List<std::shared_ptr<NewEvent>> all = scripts;
  bool isReading = Now::Result() && Focus != ShowText_Event.get();
  if (!Now::Defeated() && !isReading) {
    if (!Focus) TownOffer::task = TownOffer::visit = {};
    ScriptTerms terms{CanExecuteFight && CanFight(), AllowDecline, OverrideTextAccept, OverrideTextTitle};
    for (const std::shared_ptr<NewEvent>& eve : all)
      if ((!Focus || eve.get() == Focus) && eve->ENABLE == 1 && !Rests(*eve)) Run(eve, terms);
  }
  if (!Now::Tournament()) return;
  for (const std::shared_ptr<NewEvent>& eve : all)
    if (eve->ENABLE == 1) HideWaysToFights(*eve);
}

void Events::Run(const std::shared_ptr<NewEvent>& eve, const ScriptTerms& terms) {
  if (Nesting::depth == 1) Nesting::isCircle = false;
  if (Nesting::depth > MostNested) {
    Nesting::isCircle = true;
    if (!std::exchange(Nesting::isTold, true)) TellOfCircle(*eve);
  }
  if (V_Core::DEV_MODE && eve->SET_EXE != -1) eve->MoveTo(std::exchange(eve->SET_EXE, -1));
  PassOnPlaceOnMap(*eve);
  for (int steps = 0; !Nesting::isCircle && eve->EXE < eve->SCR.Count() && RunStep(eve, terms);)
    if (++steps == MostSteps) return TellOfCircle(*eve);
}

bool Events::RunStep(const std::shared_ptr<NewEvent>& eve, const ScriptTerms& terms) {
  int ex = eve->EXE;
  CMD& step = eve->SCR[ex];
  // What a page has promised goes when the steps right behind it have paid.
  bool pays = step.type == ChangeItemAmount || step.type == ChangeItemAmountForWarehouse;
  if (eve->pageRewards && !pays && ex != eve->pageRewards->step) eve->pageRewards.reset();
  ScriptTurn turn{eve, ex, step, terms};
  if (step.WAIT) return Wait(turn);
  if (step.IF) return Ask(turn);
  // A step that is nothing of these never ends.
  return !step.DO || RunAction(turn);
}

bool Events::Wait(const ScriptTurn& turn) {
  NewEvent& eve = *turn.script;
  bool forward = std::exchange(eve.Answer_FORVARD, false), back = std::exchange(eve.Answer_BACK, false);
  if (forward) {
    eve.HideMarkers(turn.index + 1);
    return GoOn(eve);
  }
  if (!back) {
    if (auto await = StepKind::Of(turn.step.type).await) await(turn);
    // The step may have found nothing to wait for.
    return eve.Answer_FORVARD;
  }
  turn.step.ShowMarker(false);
  if (!Back_TO_First_IF(eve, turn.index)) eve.MoveTo(std::max(turn.index - 1, 0));
  return true;
}

bool Events::Ask(const ScriptTurn& turn) {
  NewEvent& eve = *turn.script;
  const StepKind& kind = StepKind::Of(turn.step.type);
  turn.step.PassThisIF = !kind.holds || kind.holds(eve, turn.step);
  if (!turn.step.PassThisIF) {
    if (kind.await) kind.await(turn);
    // It may have sent the script back to what it waits for.
    if (eve.EXE != turn.index) return true;
    Back_TO_First_IF(eve, turn.index);
    return false;
  }
  if (kind.holds && kind.act) kind.act(turn);
  // The way that it has chosen may have led here again.
  return eve.EXE == turn.index ? GoOn(eve) : eve.ENABLE == 1;
}

// What it does may let scripts go on, this one too: they find the step done, or would do it again. It may
// also send this one elsewhere.
bool Events::RunAction(const ScriptTurn& turn) {
  NewEvent& eve = *turn.script;
  auto act = StepKind::Of(turn.step.type).act;
  eve.EXE = turn.index + 1;
  if (!act || !act(turn) || Nesting::isCircle) {
    eve.EXE = eve.debug_EXE;
    return false;
  }
  bool isElsewhere = eve.debug_EXE != turn.index || eve.EXE != turn.index + 1;
  if (isElsewhere) return eve.ENABLE == 1;
  eve.EXE = turn.index;
  return GoOn(eve);
}

// What has taken its time is done for good, and so is a place where he has been.
bool Events::StillHolds(const NewEvent& eve, int exe) {
  bool holds = true;
  for (int i = exe - 1; i >= 0 && eve.SCR[i].IF; --i) {
    const CMD& step = eve.SCR[i];
    if (step.WAIT) return true;  // they have judged another fight
    const StepKind& kind = StepKind::Of(step.type);
    bool isAsked = kind.holds && !kind.takesTime && !kind.goals;
    holds &= !isAsked || kind.holds(eve, step);
  }
  return holds;
}

bool Events::Back_TO_First_IF(NewEvent& eve, int exe) {
  int first = exe;
  while (first > 0 && eve.SCR[first - 1].IF) {
    CMD& step = eve.SCR[--first];
    if (step.type == WaitHours || step.type == IfVisitAnyTown) step.param_int_save = 0;
  }
  if (first == exe) return false;
  eve.MoveTo(first);
  eve.SCR[first].ShowMarker(eve.ShowOnMap);
  return true;
}

// ---- the beginning

void Events::EnableQuest(std::string_view nextQuest, int days) {
  int index = GetEventIndex(nextQuest);
  if (index < 0) return;
  const std::shared_ptr<NewEvent> eve = scripts[index];
  eve->ENABLE = 1;
  eve->MoveTo(0);
  eve->DaysTo_Block = days;
  // What follows from an answer is hidden with its story.
  if (StoryOf(*eve) == eve) eve->ShowOnMap = true;
  // To a step at which it was stopped.
  eve->Answer_FORVARD = eve->Answer_BACK = false;
  eve->HideMarkers();
  eve->NotedAs = 0;
  // Before its first note, which is news.
  MarkAsRead(*eve);
  NEW_DisablingEnablingEventsPoint(eve.get(), IsFreeForFight());
  if (eve->SaveIndex == -1) ForgetCounts(*eve, false);
}

void Events::Complete(NewEvent& eve) {
  if (eve.ENABLE != 1) return;
  eve.MoveTo(eve.SCR.Count() - 1);
  Finish(eve);
}

void Events::ResetEventParams(NewEvent& eve) {
  eve.HideMarkers();
  eve.ShowOnMap = true;
  eve.NotedAs = 0;
  ForgetCounts(eve, false);
}

bool Events::IsFreeForFight() {
  return !Now::Combat() && !Now::Result() && (!MicroEvent::ANY_MICRO_EVENT || Now::Map());
}

void Events::HideCurrentExeVisual() {
  for (const std::shared_ptr<NewEvent>& eve : scripts)
    if (eve->ENABLE == 1 && eve->EXE < eve->SCR.Count()) eve->SCR[eve->EXE].ShowMarker(false);
}

// ---- the journal's news

void Events::MarkAsRead(NewEvent& eve) {
  if (!std::exchange(eve.NewQwestInJournal, false)) return;
  CheckNewJournalMessage();
}

void Events::CheckNewJournalMessage() {
  auto hasNews = [this](bool ofLegend) {
    return std::ranges::any_of(scripts, [ofLegend](const auto& eve) {
      return eve->ENABLE == 1 && eve->NewQwestInJournal && eve->IS_LEGEND == ofLegend;
    });
  };
  bool hasTask = hasNews(false), hasLegend = hasNews(true);
  const std::pair<Ref<Object>, bool> marks[] = {{NewTask_main_btn, hasTask || hasLegend},
                                                {NewTask_journ_btn, hasTask},
                                                {NewLegend_journ_btn, hasLegend}};
  for (const auto& [mark, isSeen] : marks)
    if (mark) mark->SetActive(isSeen);
}
