/*
 * Begins a lesson from its template, holds the game in its grip while it runs, and gives
 * everything back when it ends. The static running names the one lesson under way, and most entry
 * points compare themselves with it before they act. A wish to leave only raises a flag, which
 * OnLate turns into a question; a yes leads through Leave and the way back to EndQuest. What a
 * lesson locks is kept in the global locks, in the list of disabled buttons and in the held
 * camera, and FreeAll undoes them together.
 */
#include "game/tutorial/abstract_quest.h"

#include <utility>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/interface/by_press.h"
#include "engine/interface/control.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "game/boosters/booster_menu.h"
#include "game/control/v_camera.h"
#include "game/core/analytics.h"
#include "game/core/lesson_note.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/whereabouts.h"
#include "game/events/events.h"
#include "game/events/m_event_result_win.h"
#include "game/events/new_event.h"
#include "game/events/town_task.h"
#include "game/outfit/config_panel.h"
#include "game/town/task_letter.h"
#include "game/ui/fight_bar_pickup_hider_ui.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/highlight_interface.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/in_front.h"
#include "game/ui/introductions.h"
#include "game/ui/open_screens.h"
#include "game/ui/task_explanation_window.h"
#include "game/ui/task_window.h"
#include "game/ui/v_black_screen.h"
#include "game/ui/v_message.h"
#include "game/world/recources_factories_manager.h"
#include "game/world/resources_factory.h"

static const ComponentClass<AbstractQuest> registered("AbstractQuest");

// The note stays for a moment when the game was closed in the midst of one.
bool Whereabouts::InLesson() { return AbstractQuest::Running() || !LessonNote::Lesson().empty(); }

// ---- its beginning

bool AbstractQuest::Begin(const std::string& name, std::shared_ptr<NewEvent> script) {
  // While a lesson runs the template is not even looked up, so a second one fails just as an
  // unknown name does.
  Ref<ResourcesFactory> lessons = RecourcesFactoriesManager::GetTutorialQuestsFactory();
  Ref<Object> pattern = lessons && !running ? lessons->GetAsset(name, true) : nullptr;
  if (!pattern) return false;
  Ref<Object> begun = World::Copy(*pattern);
  begun->SetActive(true);
  begun->Get<AbstractQuest>()->BeginFor(std::move(script));
  return true;
}

// The order matters: running and the script are set first, because pages, notes and locks rely on
// them. The captain is kept before Launch, which may already change him, and the way out is open
// before the lesson can lock anything.
void AbstractQuest::BeginFor(std::shared_ptr<NewEvent> script) {
  running = this;
  Introductions::Meet(Topic::Lessons);
  SetEvent(std::move(script));
  // The window from which he has taken it would open again.
  M_Event_ResultWin::singletone->OnAcceptAction = {};
  OpenScreens::Call_BACK_All();
  KeepCaptain();
  OpenWayOut();
  Launch();
}

void AbstractQuest::SetEvent(std::shared_ptr<NewEvent> script) {
  Events::scriptOfLesson = currentEvent = std::move(script);
}

const CMD* AbstractQuest::GetQuestCMD() const {
  return currentEvent ? TownTasks::GetQuestCMD(*currentEvent) : nullptr;
}

// A window has its cross where the way out is else, and at the left news comes in.
static void PlaceWayOut() {
  constexpr float fromTop = -5, fromRight = -4, besideNews = 210;
  UiRect& skip = *UiRect::Of(*HudPanels::Instance->skipTutBtn);
  // The side serves as anchor, pivot and sign of the offset alike: under a window it is 0, and the
  // button lies 210 from the left edge; else it is 1, and it lies 4 inside the right one. The
  // pivot also remembers the last choice, so nothing is moved while the side stays the same.
  float side = InFront::Covers(InFront::Ways) ? 0 : 1;
  if (skip.Place().pivot.x == side) return;
  skip.SetAnchors({side, 1}, {side, 1});
  skip.SetPivot({side, 1});
  skip.SetAnchoredPosition({side == 0 ? besideNews : fromRight, fromTop});
}

// An open message halts the lesson. A wish to leave waits in isAsked until the black screen has
// cleared, and QuestLogic goes on until then; in the frame of the question it is left out.
void AbstractQuest::OnLate() {
  PlaceWayOut();
  if (running != this || V_Message::singletone->IsOpened()) return;
  if (isAsked && V_blackScreen::IsClear()) return Ask();
  if (!isLeaving) QuestLogic();
}

// There may be no next frame: what is on its last page is saved with the game.
void AbstractQuest::OnPause(bool paused) {
  if (paused && isLearned && Now::Result()) Leave();
}

// ---- the way out

void AbstractQuest::OpenWayOut() {
  // Both this and the skip button only call AskToLeave, so neither can break into the midst of a
  // frame's logic.
  GUIWindowsController::wayOut = {this, [this] { AskToLeave(); }};
  InGameEventManager::Subsribe(InGameEvents::OnResetProgress, Hears<&AbstractQuest::OnResetProgress>(this));
  InGameEventManager::Subsribe(InGameEvents::OnProfileLoaded, Hears<&AbstractQuest::OnProfileLoaded>(this));
  Object& skip = *HudPanels::Instance->skipTutBtn;
  skip.Get<Button>()->clicked.Add(this, [this] { AskToLeave(); });
  skip.SetActive(true);
}

// Mirrors OpenWayOut one for one: what is added there needs its counterpart here, for the object
// is destroyed soon after.
void AbstractQuest::CloseWayOut() {
  GUIWindowsController::wayOut = {};
  InGameEventManager::Unsubsribe(InGameEvents::OnResetProgress, Hears<&AbstractQuest::OnResetProgress>(this));
  InGameEventManager::Unsubsribe(InGameEvents::OnProfileLoaded, Hears<&AbstractQuest::OnProfileLoaded>(this));
  Object& skip = *HudPanels::Instance->skipTutBtn;
  skip.Get<Button>()->clicked.Remove(this);
  skip.SetActive(false);
}

// Nobody who has learned it all is kept from his pay.
void AbstractQuest::AskToLeave() { isAsked = !isLearned || Now::Result(); }

void AbstractQuest::Ask() {
  // Lowered before the check below, so that a press during the way back is dropped and not asked
  // again in each frame.
  isAsked = false;
  if (isLeaving) return;
  ByPress byPress;  // a moment ago
  V_Message& question = V_Message::ShowMessage("ExitTutor", "yes", "no", {this, [this] { Leave(); }});
  question.BeginOnSecond();
  if (currentEvent) question.Entitle(currentEvent->NAME);
}

void AbstractQuest::Leave() {
  // Nothing is left to skip.
  if (isLearned) return M_Event_ResultWin::singletone->AcceptBtnAct();
  // Raised before anything else happens: from here on QuestLogic rests, pages no longer call back,
  // and a second call does nothing.
  if (std::exchange(isLeaving, true)) return;
  StopRoutines();
  ReturnToQuay([this] {
    // The report has to come before EndQuest, which clears the note that holds the step.
    if (currentEvent) Analytics::EventQuestInterrupted(currentEvent->ID, LessonNote::Step());
    EndQuest();
    // The scripts that have rested meanwhile go on.
    ConfigPanel::Singleton->InTownRefreshQwests = 0;
  });
}

// The type is that of the lesson itself, so the log tells which one failed. It returns to its
// caller, who must stop there on his own.
void AbstractQuest::GiveUp(const std::string& whatIsMissing) {
  EngineLog::Error(std::string(Type().Name()) + ": " + whatIsMissing);
  Leave();
}

// ---- its end

// Another game takes the place of the one in which it has begun.
void AbstractQuest::OnProfileLoaded(InGameEventValue) {
  // The kept captain is dropped first, so that EndQuest has nobody to put back into the game just
  // loaded.
  if (std::exchange(before, nullptr)) EndQuest();
}

// With running emptied at once, an event that leads back here while the captain is restored finds
// nothing to do. He is put back before FreeAll lifts the lock on saving, so no save can catch the
// borrowed one.
void AbstractQuest::EndQuest() {
  if (running != this) return;
  running = {};
  ClearAway();
  RewindScript();
  PutCaptainBack();
  FreeAll();
  // Until this line Whereabouts::InLesson still says yes if a step was noted, although running is
  // already empty.
  LessonNote::Clear();
  World::Destroy(Ref<Object>(Owner()));
}

// With the whole scene.
void AbstractQuest::OnDestroyed() {
  // After EndQuest there is nothing left to do. Otherwise only the globals are reset, since the
  // panels that FreeAll touches may be going as well.
  if (running != this) return;
  locks = {};
  Events::scriptOfLesson = nullptr;
}

// Resets everything without asking what was locked, so it also suits a lesson that ends before it
// has locked anything.
void AbstractQuest::FreeAll() {
  locks = {};
  Events::scriptOfLesson = nullptr;
  CloseWayOut();
  FreeButtons();
  StopPointing();
  HideAllUI(false);
  SetCameraTurning(true);
  V_Core::DisableTimeScale();
  ConfigPanel::Singleton->SetSpecialProfile({});
}

// ---- what is locked

Locks AbstractQuest::EverythingBut(const List<bool Locks::*>& free) {
  // With only isDisabledShipSails in free, that one stays false and the other seventeen become
  // true. A lock that is not in this list keeps its default, whatever free says, so a new one has
  // to be entered here.
  Locks all;
  for (bool Locks::*lock :
       {&Locks::isDisabledShipRotation, &Locks::isDisabledShipSails, &Locks::isDisabledPointToSwim,
        &Locks::isDisabledShooting, &Locks::isDisabledArtefact, &Locks::isDisabledSpyGlass,
        &Locks::isDisabledJournalCall, &Locks::isDisabledMapMovement, &Locks::isDisabledBackButton,
        &Locks::isDisableFirstPersonMode, &Locks::isDisabledWindChanging, &Locks::isDisabledRainAndWind,
        &Locks::isDisabledTornado, &Locks::isDisabledOpenWorldResourcesLoading, &Locks::isDisabledAnalytics,
        &Locks::isDisabledHintHP, &Locks::isDisabledHintMorale, &Locks::isDisabledEnemyShipSpawning})
    all.*lock = !free.Contains(lock);
  return all;
}

// Each call replaces the one before; locks do not add up. The fixed ones are set after the copy,
// so that wanted cannot change them.
void AbstractQuest::Lock(const Locks& wanted) {
  locks = wanted;
  locks.isDisabledSave = locks.isDisabledEvents = locks.isLockedIntestitialAdsInTutorial = true;
  // Friends of a room do not see him, and need not keep his pace.
  locks.isIgnoreDisableSpeedUpInRoom = true;
  // In its place the player is asked whether he wants to leave.
  locks.isDisabledMenuSettings = false;
}

void AbstractQuest::SetInteractibleButton(const Ref<Button>& button, bool on) {
  if (!button) return;
  // Only a button that could be pressed until now is noted. One that the game itself had disabled
  // is therefore not enabled by FreeButtons, and locking twice notes it once.
  if (!on && button->interactable) locked.push_back(button);
  button->interactable = on;
}

void AbstractQuest::FreeButtons() {
  // The list is emptied as it is read, and a control that has gone since is passed over.
  for (const Ref<Control>& control : std::exchange(locked, {}))
    if (control) control->interactable = true;
}

void AbstractQuest::SetActiveAllButtons(bool on) {
  for (const Ref<Button>& button : {btnShip_As_Slot(),
                                    btnXP_captain(),
                                    btnQuest(),
                                    btnArtef(),
                                    btnTeam(),
                                    btnEquip(),
                                    btnTrum(),
                                    btnFractionChange(),
                                    btnSwitchToMap(),
                                    btnSwitchToWorld(),
                                    btnJournal(),
                                    btnSpeedUP(),
                                    btnSails(),
                                    btnCamAlign(),
                                    btnZoom(),
                                    btnShoot(),
                                    btnChooseAmmunition(),
                                    btnArtefact0(),
                                    btnBack(),
                                    btnBackMobile(),
                                    btnPause(),
                                    btnHelpMobile()})
    SetInteractibleButton(button, on);
  const HudPanels& hud = *HudPanels::Instance;
  // Buttons met a second time below these panels do no harm, for they are no longer interactable
  // and are not noted again.
  for (const Ref<Object>& panel : {hud.WayToHold, hud.UI_town, hud.UI_conf})
    for (const Ref<Button>& button : panel->GetAllBelow<Button>(Among::All))
      SetInteractibleButton(button, on);
}

void AbstractQuest::SetActiveAllQuestButtons(bool on) {
  // Only buttons that sit within a letter count as tasks; the others of the window stay as they
  // are.
  for (const Ref<Button>& task : HudPanels::Instance->UI_conf_qwest->GetAllBelow<Button>(Among::All))
    if (task->Owner().GetAbove<TaskLetter>()) SetInteractibleButton(task, on);
}

// Here true takes things away, while for the buttons above it gives them back.
void AbstractQuest::HideAllUI(bool on) {
  NEW_UI_aditional& hud = *NEW_UI_aditional::singletne;
  hud.hideFight = hud.hideFight_Controll = hud.hideInfoBar = hud.hideConf = hud.hideFracChange = on;
  hud.hideJournal = hud.hideSwitchToMap = hud.hidePickUp = on;
  on ? FightBarPickupHiderUI::Hide() : FightBarPickupHiderUI::Show();
}

void AbstractQuest::StopPointing() {
  const HudPanels& hud = *HudPanels::Instance;
  hud.highlightInterface->Set(false);
  hud.taskWindow->SetCurrentTask("");
  hud.taskExplanationWindow->DisableExplanation();
  if (BoosterMenu::TutorialFocus) BoosterMenu::SetTutorialFocus(false);
}

void AbstractQuest::Explain(const std::string& seen) {
  HudPanels::Instance->taskExplanationWindow->SetExplanation(seen, Now::Zoom());
}

void AbstractQuest::SetCameraTurning(bool on) {
  // The camera is remembered because another may be current by the time it is freed. If none was
  // ever held, freeing does nothing.
  if (!on) heldCamera = V_camera::CurCamera;
  if (heldCamera) heldCamera->Rot_By_LMB_or_Finger = heldCamera->Rot_By_RMB_or_TwoFingers = on;
}

// ---- its pages and its script

void AbstractQuest::ShowInformationWindow(InformationPage page, std::function<void()> then) {
  // The default title of a page counts as none, so a page left as it was made gets the name of the
  // script, if there is one.
  bool hasTitle = !page.title.empty() && page.title != InformationPage().title;
  if (!hasTitle && currentEvent) page.title = currentEvent->NAME;
  // A page may be closed when the lesson is over or on its way back; then the next step must not
  // begin.
  page.callback = {this, [this, then = std::move(then)] {
                     if (running == this && !isLeaving) then();
                   }};
  M_Event_ResultWin::singletone->ShowTutorialTextWindowMobile(page);
}

void AbstractQuest::NoteStep(int number, std::string_view name) const {
  // Step 7 named Fire becomes "07_Fire" and step 12 "12_Fire", so up to 99 the text sorts in the
  // order of the steps.
  NoteStep((number < 10 ? "0" : "") + ToText(number) + "_" + std::string(name));
}

// Needs a script, whose ID goes into both the report and the note; a lesson begun without one must
// not call it.
void AbstractQuest::NoteStep(std::string_view step) const {
  Analytics::EventQuestStepComplete(currentEvent->ID, step);
  LessonNote::Write(currentEvent->ID, TownTasks::StepId(currentEvent->ID, step));
}

void AbstractQuest::DisableEvent() {
  RewindScript();
  Analytics::EventQuestEnded(*currentEvent);
}

// May run twice, as it does when DisableEvent comes before EndQuest: the second time finds the
// script already at its start.
void AbstractQuest::RewindScript() {
  if (!currentEvent) return;
  currentEvent->ENABLE = 0;
  currentEvent->MoveTo(0);
  Events::Singletone->MarkAsRead(*currentEvent);
}
