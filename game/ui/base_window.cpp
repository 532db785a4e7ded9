/*
 * Switches a window's body and its optional shield together and ties them to the controller's
 * stack. ComeUp and Close change that stack; Open and Hide only change what is seen.
 */
#include "game/ui/base_window.h"

#include "engine/scene/fields.h"
#include "game/ui/gui_windows_controller.h"

static const ComponentClass<BaseWindow> registered("BaseWindow");

void BaseWindow::Fields(FieldList& f) {
  f.Content("backScreenShield", &BaseWindow::backScreenShield).Optional();
  f.Content("windowBody", &BaseWindow::windowBody);
  f.Operation("ComeUp", &BaseWindow::ComeUp);
  f.Operation("Close", &BaseWindow::Close);
}

void BaseWindow::Show(bool on) const {
  if (backScreenShield) backScreenShield->SetActive(on);
  windowBody->SetActive(on);
}

void BaseWindow::ComeUp() {
  // Pushed first, so a derived Open already runs with this window on the stack.
  GUIWindowsController::Instance->Push(*this);
  Open();
}

void BaseWindow::Open() { Show(true); }
void BaseWindow::Hide() { Show(false); }

void BaseWindow::Close() {
  Show(false);
  GUIWindowsController::Instance->Pop();
}

bool BaseWindow::IsOpened() const { return windowBody->IsActive(); }
