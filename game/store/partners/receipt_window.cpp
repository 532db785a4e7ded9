/*
 * Shows a window with one field for an address and keeps the answer in the preferences, along with
 * a mark that the player has been asked. Ask stores the callback and opens the window. Confirm and
 * SendNone both end in Answer, which saves and reports true, while closing the window in another
 * way reports false.
 */
#include "game/store/partners/receipt_window.h"

#include <utility>

#include "engine/base/text.h"
#include "engine/data/preferences.h"
#include "engine/interface/input_field.h"
#include "engine/scene/fields.h"
#include "game/ui/gui_windows_controller.h"

static const ComponentClass<ReceiptWindow, BaseWindow> registered("ReceiptWindow");

static constexpr const char *AddressKey = "email_for_receipts", *AskedKey = "email_for_receipts_first_time";

// Whoever misspells it otherwise hears it from his post.
static bool IsAddress(std::string_view text) {
  size_t at = text.find('@');
  // Something must stand on both sides of the first @: "a@b" passes, "@b" and "a@" do not.
  return at != std::string_view::npos && at > 0 && at + 1 < text.size();
}

void ReceiptWindow::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Content("UI_email_field", &ReceiptWindow::UI_email_field);
  f.Content("UI_email_confirm_btn", &ReceiptWindow::UI_email_confirm_btn);
  f.Operation("OnAddressChanged", &ReceiptWindow::OnAddressChanged);
  f.Operation("Confirm", &ReceiptWindow::Confirm);
  f.Operation("SendNone", &ReceiptWindow::SendNone);
}

// A saved address counts as an answer even where the mark is not set.
bool ReceiptWindow::HasAsked() { return Preferences::GetInt(AskedKey) != 0 || !Address().empty(); }

std::string ReceiptWindow::Address() { return Preferences::GetText(AddressKey); }

void ReceiptWindow::Ask(std::function<void(bool)> next) {
  then = std::move(next);
  GUIWindowsController::Instance->Push(*this, false);  // the shop stays in sight
  Open();
}

void ReceiptWindow::Open() {
  BaseWindow::Open();
  UI_email_field->SetTextSilently(Address());
  UI_email_field->Select();
  // Sets the button to fit the address just put in, before the player types anything.
  OnAddressChanged();
}

void ReceiptWindow::OnAddressChanged() {
  UI_email_confirm_btn->interactable = IsAddress(Trim(UI_email_field->Text()));
}

// Return in the field calls it too, whatever stands there.
void ReceiptWindow::Confirm() {
  if (UI_email_confirm_btn->interactable) Answer(std::string(Trim(UI_email_field->Text())));
}

void ReceiptWindow::Answer(const std::string& address) {
  Preferences::SetText(AddressKey, address);
  Preferences::SetInt(AskedKey, 1);
  Preferences::Save();
  // Taken out before Close, which would otherwise tell the same callback false. This way it is
  // called once, with true, after the window has closed.
  auto next = std::exchange(then, nullptr);
  Close();
  if (next) next(true);
}

void ReceiptWindow::Close() {
  BaseWindow::Close();
  // Emptied before the call, so that the callback may open the window again with a new one.
  if (auto next = std::exchange(then, nullptr)) next(false);
}
