#include "game/ui/gui_windows_controller.h"

#include "engine/app/application.h"
#include "engine/input/input.h"
#include "engine/input/pad.h"
#include "engine/interface/by_press.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/interface.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/fields.h"
#include "game/boosters/booster_menu.h"
#include "game/control/new_controlling.h"
#include "game/control/v_input.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/events/m_event_result_win.h"
#include "game/onfoot/explore.h"
#include "game/outfit/config_panel.h"
#include "game/ui/base_window.h"
#include "game/ui/busy_hands.h"
#include "game/ui/in_front.h"
#include "game/ui/menu/settings_mobile.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/ui_tooltip.h"
#include "game/ui/v_message.h"
#include "game/ui/wait_locker.h"

static const ComponentClass<GUIWindowsController> registered("GUIWindowsController");

// That button closes what a story tells, and answers none of its questions.
static bool IsScreenOpen() {
  bool isOpen = ConfigPanel::Singleton && ConfigPanel::Singleton->AnyBackButtonsActive();
  bool isAsking = Now::Result() && M_Event_ResultWin::singletone->HasButtons();
  return (isOpen && !isAsking) || BoosterMenu::IsExpanded();
}

void GUIWindowsController::Fields(FieldList& f) {
  f.Shared("isDisabledBackButton", &isDisabledBackButton);
  f.Shared("isDisabledMenuSettings", &isDisabledMenuSettings);
  f.Content("onBackKeyPressed", &GUIWindowsController::onBackKeyPressed, &BoundCalls::calls).Optional();
  f.Operation("CloseAndPop", &GUIWindowsController::CloseAndPop);
  f.Operation("AskToLeave", &GUIWindowsController::AskToLeave);
}

void GUIWindowsController::HoldGame(bool on) {
  V_Menu::MM_ResumeOrPause(on);
  V_Menu::singletone->UserMainUI->interactable = !on;
}

Ref<Object> GUIWindowsController::Top() {
  return IsAnyOpen() ? Instance->windows.back()->windowBody : nullptr;
}

void GUIWindowsController::Push(BaseWindow& window, bool hidePrevious) {
  if (windows.empty())
    HoldGame(true);
  else if (hidePrevious)
    windows.back()->Hide();
  windows.push_back(window);
}

void GUIWindowsController::Pop() {
  if (windows.empty()) return;
  windows.pop_back();
  if (windows.empty())
    HoldGame(false);
  else
    windows.back()->Open();
}

void GUIWindowsController::CloseAndPop() {
  if (!windows.empty()) return windows.back()->Close();
  if (BoosterMenu::IsExpanded()) return BoosterMenu::instance->Toggle();
  bool isHandled = false;
  ConfigPanel::Singleton->Call_BACK(isHandled);
  if (isHandled) return;
  if (Now::Zoom()) return NewControlling::SetZoom(false);
  V_Core::Main_Gameplay ? onBackKeyPressed.Raise() : AskToLeave();
}

void GUIWindowsController::AskToLeave() {
  // Over the sea it also says how he gets back there, if he has only meant to close the menu.
  std::string question = V_Core::Main_Gameplay ? Explore::Farewell() : "exit_menu";
  // The game is saved on the way out.
  V_Message::ShowMessage(question, "yes", "no", {this, Application::Close})
      .Entitle("leave_game")
      .BeginOnSecond();
}

bool GUIWindowsController::IsPauseMenuOnTop() const {
  return V_Core::Main_Gameplay && IsAnyOpen() && windows.back() == V_Menu::singletone->SettingsMobile;
}

void GUIWindowsController::TogglePauseMenu() {
  if (IsPauseMenuOnTop()) return windows.back()->Close();
  if (IsAnyOpen() || !V_Core::Main_Gameplay) return;
  isDisabledBackButton ? wayOut() : onBackKeyPressed.Raise();
}

// What stops the game, and what is read, can always be closed.
bool GUIWindowsController::IsLocked() { return isDisabledBackButton && !IsAnyOpen() && !Now::Result(); }

bool GUIWindowsController::ClosesSomething() {
  return !IsLocked() && (IsAnyOpen() || IsScreenOpen() || Now::Result());
}

// A press too many for the page before does not answer this one either.
static bool IsPageNew() {
  Ref<InFront> top = InFront::Top();
  bool isPage = top && &top->Owner() == M_Event_ResultWin::singletone->MySelf.Get();
  return isPage && V_input::singletone->Gamepad_Cursor->IsDeaf();
}

void GUIWindowsController::OnFrame() {
  BusyHands::Watch();
  // A field that is being filled in, or an open list, takes the key for itself.
  if (Interface::Listener() || WaitLocker::Instance->IsShown() || InFront::IsUnread() || IsPageNew()) return;
  ByPress byPress;
  if (Input::PadWentDown(Pad::Start)) return TogglePauseMenu();
  if (!(IsAnyOpen() || IsScreenOpen() ? Input::Cancels() : Input::GoesBack())) return;
  if (UITooltip::IsShown()) return UITooltip::Hide();
  if (IsPauseMenuOnTop()) return Input::GoesBack() ? AskToLeave() : TogglePauseMenu();
  // The pad has two buttons for it: one of them leaves a window at once.
  if (!Input::GoesBack() && V_input::singletone->Gamepad_Cursor->StepBack()) return;
  if (IsLocked()) return wayOut();
  const V_Message& message = *V_Message::singletone;
  if (!message.IsOpened() || !message.IsBackButtonDisabled()) CloseAndPop();
}
