#pragma once

#include <string>

#include "game/ui/base_window.h"

class Button;
class InputField;

// The window in which the captain gives his name.
class V_profile : public BaseWindow {
 public:
  static inline Ref<V_profile> singletone;
  static inline std::string SENDPlayerName = "-";

  Ref<InputField> PlayerName;
  Ref<Button> Confirm;

  // Others see the captain's name without bad words.
  static void SendName();

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
  void Open() override;

 private:
  void OnPlayerNameChanged();
  void OnConfirmClick();
};
