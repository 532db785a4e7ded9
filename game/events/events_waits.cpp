// What scripts wait for.

#include <utility>

#include "game/control/v_camera.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/events/m_event_result_win.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/explore.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ui/hud/pirate_animation.h"
#include "game/ui/v_message.h"

namespace {

using enum CommandTypes;

bool IsOnIsland() { return Explore::Singletone->FREE_EXPLORE; }
bool IsAshore() { return Now::Town() && !Now::Map(); }

// In a town whoever tells the story stands on the quay.
void ShowTeller(const NewEvent& eve) {
  if (IsOnIsland() || !IsAshore() || !PirateAnimation::singletone) return;
  PirateAnimation::singletone->Tell(Events::StoryOf(eve)->ID);
  V_camera::ChangeCamera("CameraNPC");
  Explore::DestroySeaContent();
}

// Sent back at once when the captain cannot land now. Else the way there begins when he has his hands free.
void AskForLanding(const std::shared_ptr<NewEvent>& eve, std::shared_ptr<NewEvent>& asked) {
  bool hasJustLeft = std::exchange(Explore::PlayerExitFromLocation, false);
  if (Now::Map() || hasJustLeft)
    eve->Answer_BACK = true;
  else if (!Explore::ExploreMode && !Now::Tournament())
    asked = eve;
}

}  // namespace

void Events::CheckWait(const std::shared_ptr<NewEvent>& eve, int ex, const Terms& terms) {
  switch (eve->SCR[ex].type) {
    case ShowWindow:
    case ShowChoiceWindow:
    case ShowWindowWithMultipleStrings:
    case ShowMultiOptionalWindow:
    case ShowChoiceWinMessage:
      return Speak(eve, ex, terms);
    case TreasureLandGameplay:
      return AskForLanding(eve, Explore::ExploreAnsver);
    case GoQuestLanding:
      return AskForLanding(eve, Explore::QuestExploreAnsver);
    case GoLandingArena:
      return AskForLanding(eve, Explore::ArenaAnsver);
    case Town:
    case Fort:
    case IfVisitLocationInOpenWorld:
      return ShowPlace(*eve, ex);
    case WaitForNextScriptStep:
      return eve->HideMarkers(ex);
    case CommandTypes::Fight:
      return AwaitFight(eve, ex, terms);
    case MultiPhaseSeaBattle:
      return CallToBattle(eve, ex);
    case PlayerFight:
      return AwaitDuel(eve, ex, terms);
    case GhostPlayerFight:
      return AwaitGhost(eve, terms);
    default:
      return;
  }
}

void Events::ShowPlace(const NewEvent& eve, int ex) {
  const CMD& step = eve.SCR[ex];
  bool isOnChart = step.param_int[0] == SavesManager::Profile()->map.currentMapNumber;
  if (isOnChart && step.visualComponent) eve.HideMarkers(ex);
  step.ShowMarker(isOnChart && eve.ShowOnMap);
  Singletone->Refresh_small_icons();
}

// ---- texts and questions

void Events::Speak(const std::shared_ptr<NewEvent>& eve, int ex, const Terms& terms) {
  if (Now::Result() || ShowText_Event || isDisabledEvents || Now::Tournament()) return;
  const CMD& step = eve->SCR[ex];
  const List<std::string>& texts = step.param_str;
  M_Event_ResultWin& window = *M_Event_ResultWin::singletone;
  M_Event_ResultWin::TextPage page{.offsetX = IsAshore() ? -164.0f : 0.0f,
                                   .AllowDecline = terms.AllowDecline,
                                   .OverrideTextAccept = std::string(terms.OverrideTextAccept),
                                   .OverrideTextTitle = std::string(terms.OverrideTextTitle)};
  if (step.type == ShowMultiOptionalWindow) {
    int way = CheckMultChoice(*eve, ex);
    if (way < 0) return;
    page.OverrideTextAccept = texts[way];
    page.moveForward = step.param_bool[way];
    if (page.OverrideTextAccept.empty()) {
      eve->Answer_FORVARD = true;
      return;
    }
  }

  ShowText_Event = eve;
  ShowText_EXE = ex;
  // What a button does, if it does anything.
  auto answer = [&](int button) {
    return step.param_bool[button] ? V_delegate(this, [this, button] { Choose(button); }) : V_delegate();
  };
  switch (step.type) {
    case ShowWindow:
      if (IsOnIsland()) page.offsetX = 0;
      page.delaySeconds = 1.5f;
      window.SHOW_TEXT_WIN(page);
      break;
    case ShowWindowWithMultipleStrings:
      page.OverrideTextAccept += V_Localization::GetTextLines(texts);
      window.SHOW_TEXT_WIN(page);
      break;
    case ShowMultiOptionalWindow:
      window.SHOW_TEXT_WIN(page);
      break;
    case ShowChoiceWinMessage:
      page.OverrideTextAccept = texts[0];
      window.SHOW_TEXT_WIN_CHOICE(texts[2], texts[4], page, answer(0), answer(1));
      break;
    default:
      if (texts[6].empty())
        V_Message::ShowMessageChoice(texts[0], texts[2], texts[4], answer(0), answer(1));
      else
        V_Message::ShowMessageChoice(texts[0], texts[2], texts[4], texts[6], answer(0), answer(1), answer(2));
  }
  ShowTeller(*eve);
}

void Events::Choose(int button) {
  if (!ShowText_Event) return Log::OutError("ShowText_Event == null");
  const CMD& question = ShowText_Event->SCR[ShowText_EXE];
  // The result window does so itself: what lies below closes too, and the ship is seen again.
  if (question.type == ShowChoiceWindow && IsAshore()) ConfigPanel::Singleton->Call_BACK();
  EnableQuest(question.param_str[2 * button + 1]);
  AnswerText(true, IsFreeForFight());
}

// The journal tells of a legend's pages by the days on which they were read, and has them as news until the
// legend ends: there he finds where it goes on.
static void WriteDown(const NewEvent& eve, CMD& page) {
  if (!page.param_journ_save || *page.param_journ_save == -1) return;
  const SaveDataMap& calendar = SavesManager::Profile()->map;
  page.param_journ_save = calendar.year * 10000 + calendar.month * 100 + calendar.day.Get();
  Events::StoryOf(eve)->NewQwestInJournal = true;
  Events::Singletone->CheckNewJournalMessage();
}

void Events::AnswerText(bool forward, bool CanExecuteFight) {
  const std::shared_ptr<NewEvent> eve = ShowText_Event;
  if (!eve) return;  // the way that was chosen has loaded another game
  if (forward) WriteDown(*eve, eve->SCR[ShowText_EXE]);
  eve->Answer_FORVARD = forward;
  eve->Answer_BACK = !forward;
  NEW_DisablingEnablingEventsPoint(eve.get(), CanExecuteFight);
  ShowText_Event = nullptr;
  if (!forward) return;
  NEW_DisablingEnablingEventsPoint(nullptr, CanExecuteFight);
  Refresh_small_icons();
  V_Core::GLOBAL_SAVE(true, true, true, true);
}
