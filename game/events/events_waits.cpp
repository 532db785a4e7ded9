// What scripts wait for.

#include <algorithm>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/assets/picture.h"
#include "engine/base/time.h"
#include "engine/scene/later.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/extensions.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/core/whereabouts.h"
#include "game/events/events.h"
#include "game/events/fight_offer.h"
#include "game/events/goals.h"
#include "game/events/landings.h"
#include "game/events/last_sight.h"
#include "game/events/m_event_result_win.h"
#include "game/events/new_event.h"
#include "game/events/pirate_animation.h"
#include "game/events/step_kind.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ships/helm_state.h"
#include "game/ships/ship_state.h"
#include "game/ui/in_front.h"
#include "game/ui/open_screens.h"
#include "game/ui/v_black_screen.h"
#include "game/ui/v_message.h"
#include "game/ui/v_notify.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_content.h"

namespace {

using enum CommandTypes;

bool IsAshore() { return Whereabouts::InHarbour() && !Now::Map(); }

// In a town there is room beside the page, for whoever tells it.
float PageOffset() { return IsAshore() ? -164.0f : 0.0f; }

// In a town whoever tells the story stands on the quay.
void ShowTeller(const NewEvent& eve, const CMD& step) {
  if (!IsAshore() || !PirateAnimation::singletone) return;
  PirateAnimation::singletone->Tell(Events::StoryOf(eve)->ID,
                                    step.param_str.empty() ? "" : step.param_str[0]);
  V_camera::ChangeCamera("CameraNPC");
  SeaContent::DestroySeaContent();
}

void ShowItsPlace(const ScriptTurn& turn) { Events::ShowPlace(*turn.script, turn.step); }

const StepKinds places{
    {.type = Town,
     .needs = {.ints = 3, .floats = 2},
     .await = ShowItsPlace,
     .marker = {.prefix = "EPTown_", .icon = 2}},
    {.type = Fort,
     .needs = {.ints = 2, .floats = 2},
     .await = ShowItsPlace,
     .marker = {.prefix = "EPFort_", .icon = -1}},
    {.type = IfVisitLocationInOpenWorld,
     .needs = {.ints = 3, .floats = 2},
     .await = ShowItsPlace,
     .goals = MarkedPlace,
     .marker = {.prefix = "EPOpenWorld_", .icon = 2, .scale = 1 / NewGlobalMap::SCALE_COORD}},
    {.type = WaitForNextScriptStep,
     .await = [](const ScriptTurn& turn) { turn.script->HideMarkers(turn.index); }},
};

}  // namespace

void Events::ShowPlace(const NewEvent& eve, const CMD& step) {
  bool isOnChart = step.param_int[0] == SavesManager::Profile()->map.currentMapNumber;
  if (isOnChart && step.visualComponent) eve.HideMarkers(static_cast<int>(&step - eve.SCR.data()));
  step.ShowMarker(isOnChart && eve.ShowOnMap);
  Singletone->Refresh_small_icons();
}

// ---- texts and questions

namespace {

using Page = M_Event_ResultWin::TextPage;

// At sea a page would take the rudder out of his hand, or the window that he has opened.
bool IsBusyAtSea() {
  const bool isAtSea = !Now::Map() && !Whereabouts::InHarbour() && !Whereabouts::OnFoot();
  return isAtSea && (NewControlling::singletone->IsRudderHeld() || InFront::Holds(InFront::Orders));
}

// On deck it would hide from him who comes at him.
bool IsBadMoment() { return V_blackScreen::IsClosing() || Whereabouts::OnDeck() || IsBusyAtSea(); }

// Whom he fights has nothing to do with the story, nor with one of its name that has led to it. A fort stays
// where it is, and would keep it waiting.
bool IsInOtherFight(const NewEvent& eve) {
  const Ref<ShipState> enemy = StateOf(HelmState::EnemyInAGR);
  if (!enemy || enemy->IsTower || !Now::Fight()) return false;
  const std::shared_ptr<NewEvent>& sender = enemy->InitedFromHere;
  return !sender || sender->NAME != eve.NAME;
}

// What is asked for while the screen gets dark comes when it is light again, and after a fight. Whoever has
// gone ashore by then hears it afterwards. All that waits is asked for at once, however often it was before.
double looksAt = 0;  // in the game's time
const FreshStart freshLook([] { looksAt = 0; });

void SpeakLater() {
  constexpr float untilLight = 1;
  if (Time::Game() < looksAt) return;
  looksAt = Time::Game() + untilLight;
  Later::After(untilLight, {Events::Singletone, [] {
                              if (!Now::Clear() || IsBadMoment() || Now::Fight()) return SpeakLater();
                              if (!Now::Combat() && !Whereabouts::OnFoot())
                                Events::Singletone->NEW_DisablingEnablingEventsPoint();
                            }});
}

bool MaySpeak(const NewEvent& eve) {
  bool isBusy = Now::Result() || Events::ShowText_Event || LastSight::IsOn();
  if (isBusy || Now::Tournament()) return false;
  bool hasToWait = IsBadMoment() || IsInOtherFight(eve);
  if (hasToWait) SpeakLater();
  return !hasToWait;
}

template <void (*Open)(const CMD& step, Page& page)>
void Speak(const ScriptTurn& turn) {
  if (!MaySpeak(*turn.script)) return;
  Events::ShowText_Event = turn.script;
  Events::ShowText_EXE = turn.index;
  Page page{.offsetX = PageOffset(),
            .AllowDecline = turn.terms.AllowDecline,
            .OverrideTextAccept = std::string(turn.terms.OverrideTextAccept),
            .OverrideTextTitle = std::string(turn.terms.OverrideTextTitle)};
  Open(turn.step, page);
  ShowTeller(*turn.script, turn.step);
}

void Tell(const CMD&, Page& page) {
  page.delaySeconds = 1.5f;
  M_Event_ResultWin::singletone->SHOW_TEXT_WIN(page);
}

// What others have to say first is another story, and lies on top.
void TellAll(const CMD& step, Page& page) {
  std::string title = std::exchange(page.OverrideTextTitle, {});
  std::string before = std::exchange(page.OverrideTextAccept, V_Localization::GetTextLines(step.param_str));
  M_Event_ResultWin::singletone->SHOW_TEXT_WIN(page);
  if (!before.empty()) V_Message::ShowStory(title, before);
}

void TellWhatFits(const CMD& step, Page& page) {
  int way = Events::OpenWay(step);
  page.OverrideTextAccept = step.param_str[way];
  page.moveForward = step.param_bool[way];
  M_Event_ResultWin::singletone->SHOW_TEXT_WIN(page);
}

// Where none of the texts fits the script waits, and goes on where nothing is to be said.
void SpeakIfFits(const ScriptTurn& turn) {
  int way = MaySpeak(*turn.script) ? Events::OpenWay(turn.step) : -1;
  if (way < 0) return;
  if (turn.step.param_str[way].empty())
    turn.script->Answer_FORVARD = true;
  else
    Speak<TellWhatFits>(turn);
}

// What a button does, if it does anything.
V_delegate Answer(const CMD& question, int button) {
  if (!question.param_bool[button]) return {};
  return {Events::Singletone, [button] { Events::Singletone->Choose(button); }};
}

void Ask(const CMD& step, Page& page) {
  const List<std::string>& texts = step.param_str;
  page.OverrideTextAccept = texts[0];
  M_Event_ResultWin::singletone->SHOW_TEXT_WIN_CHOICE(texts[2], texts[4], page, Answer(step, 0),
                                                      Answer(step, 1));
}

void AskBriefly(const CMD& step, Page&) {
  const List<std::string>& texts = step.param_str;
  std::string question = TextFormatting::InInk(V_Localization::GetTextLines({texts[0]}));
  question = TextFormatting::WithWarning(question, FightOffer::CostOfAnswers(step));
  if (texts[6].empty())
    V_Message::ShowMessageChoice(question, texts[2], texts[4], Answer(step, 0), Answer(step, 1));
  else
    V_Message::ShowMessageChoice(question, texts[2], texts[4], texts[6], Answer(step, 0), Answer(step, 1),
                                 Answer(step, 2));
  V_Message::singletone->Entitle(Events::ShowText_Event->NAME);
}

const StepKinds pages{
    {.type = ShowWindow, .needs = {.texts = 1}, .await = Speak<Tell>, .isPage = true},
    {.type = ShowWindowWithMultipleStrings, .await = Speak<TellAll>, .isPage = true},
    {.type = ShowMultiOptionalWindow, .await = SpeakIfFits, .isPage = true},
    {.type = ShowChoiceWinMessage, .needs = {.texts = 5, .flags = 2}, .await = Speak<Ask>, .isPage = true},
    {.type = ShowChoiceWindow, .needs = {.texts = 7, .flags = 3}, .await = Speak<AskBriefly>, .isPage = true},
};

// Where nothing else is told, and nobody comes at him. The rudder has not been in his hand while he answered.
bool HasTimeToRead() {
  bool isTold = Now::Result() || V_Message::singletone->IsOpened();
  bool isBusy = isTold || V_blackScreen::IsClosing() || Whereabouts::OnFoot();
  bool isInFight = Now::Combat() || Events::Singletone->battle || !Events::Singletone->arrivals.empty();
  return !isBusy && !isInFight && !Now::Tournament();
}

// An answer that only leads to a note would close the page without a word. Whoever has asked tells him what
// it says, and he needs no news of it.
void TellWhatFollows(const NewEvent& answer, const CMD& question) {
  auto endsSilence = [](const CMD& step) { return step.IF || step.WAIT || step.type == MakeNoteInJournal; };
  auto note = std::ranges::find_if(answer.SCR, endsSilence);
  bool isNoted = note != answer.SCR.end() && note->type == MakeNoteInJournal && answer.NewQwestInJournal;
  if (!isNoted || !HasTimeToRead()) return;
  M_Event_ResultWin::singletone->SYS_RUN_WIN_as_townVisit(answer.NAME, note->param_str[0], PageOffset());
  ShowTeller(answer, question);
  V_Notify::TakeBack(Assets::Load<Sprite>("icons/quest"));
}

}  // namespace

void Events::Choose(int button) {
  if (!ShowText_Event) return Log::OutError("ShowText_Event == null");
  const std::shared_ptr<NewEvent> asker = ShowText_Event;
  const CMD& question = asker->SCR[ShowText_EXE];
  const std::string& answer = question.param_str[2 * button + 1];
  // The result window does so itself: what lies below closes too, and the ship is seen again.
  if (question.type == ShowChoiceWindow && IsAshore()) OpenScreens::Call_BACK();
  EnableQuest(answer);
  AnswerText(!question.SendsBack(button), IsFreeForFight());
  if (int index = GetEventIndex(answer); index >= 0) TellWhatFollows(*scripts[index], question);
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
  SaveGame();
}
