#pragma once

#include <functional>
#include <string>

#include "game/ui/base_window.h"

class Button;
class InputField;

// Asks for the address to which receipts go: before the first payment, and whenever the player wants it in
// the settings.
class ReceiptWindow : public BaseWindow {
 public:
  static inline Ref<ReceiptWindow> singletone;

  static bool HasAsked();
  // Empty for who wants no receipts.
  static std::string Address();

  // `then` hears whether he has answered, or left the window without.
  void Ask(std::function<void(bool hasAnswered)> then);

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
  void Open() override;
  void Close() override;

 private:
  void OnAddressChanged();
  void Confirm();
  void SendNone() { Answer(""); }
  void Answer(const std::string& address);

  Ref<InputField> UI_email_field;
  Ref<Button> UI_email_confirm_btn;
  std::function<void(bool)> then;
};
