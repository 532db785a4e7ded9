/*
 * Opens the pause menu, stops and resumes play, and passes the cursor between the window and a
 * camera that turns with the mouse. MM_CallMenu sets UnderMainMenu, which keeps it from opening
 * twice, until MM_ResumeOrPause(false) clears it.
 */
#include "engine/input/input.h"
#include "engine/scene/object.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/v_core.h"
#include "game/core/whereabouts.h"
#include "game/ui/in_front.h"
#include "game/ui/menu/settings_mobile.h"
#include "game/ui/menu/v_menu.h"

namespace {

bool IsMouseLooking() { return V_camera::CurCamera && V_camera::CurCamera->Rot_By_MouseMove_lock_cursor; }

void FreeCursor() {
  V_input::SetCursorLockState();
  V_input::Show_Cursor();
}

// To whoever looks around with the mouse, unless another window needs the cursor too.
void GiveCursorBack() {
  if (!IsMouseLooking() || InFront::Top()) return V_input::SetCursorLockState();
  V_input::Hide_Cursor();
  Input::SetCursorLock(CursorLock::Locked);
}

}  // namespace

void V_Menu::MM_CallMenu() {
  if (UnderMainMenu) return;
  if (IsMouseLooking()) FreeCursor();
  SettingsMobile->ComeUp();
  UnderMainMenu = true;
  V_Core::Singletoon->SaveOnNextFrame();
}

void MenuState::MM_ResumeOrPause(bool isPause) {
  if (!V_Core::Main_Gameplay) return;
  // In company the game runs on behind the menu: Pause stays false even when isPause is true.
  V_Core::Pause = isPause && !Whereabouts::InCompany();
  if (isPause) return;
  UnderMainMenu = false;
  GiveCursorBack();
}
