#pragma once

#include <string_view>

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "game/core/v_delegate.h"
#include "game/ui/base_window.h"

class Label;
class Template;

// The box in which the game tells or asks the player something. There is one: what is shown while it is open
// takes the place of what it said. So far it has two buttons; the third will live here.
class V_Message : public BaseWindow {
 public:
  static inline Ref<V_Message> singletone;

  Ref<Label> Words, Button, SecondButton;
  Ref<Object> No;  // the second button
  Asset<Template> MsgPopupTemplate;

  // Text and button are keys. Without an action the button only closes the box.
  static void ShowMessage(std::string_view MsgText, std::string_view Btn_1, V_delegate BtnFunc1 = {},
                          Ref<Object> extraContent = {});
  static void ShowMessage(std::string_view MsgText, std::string_view Btn_1, std::string_view Btn_2,
                          V_delegate BtnFunc1, V_delegate BtnFunc2);
  // A few words that rise and fade.
  static void ShowPopupMessage(std::string_view text, Color textColor, Ref<Object> parent,
                               Vec3 localPosition);

  // The back key does not close what is shown now.
  void DisableBackButtonOnce() { backButtonDisabledOnce = true; }
  bool IsBackButtonDisabled() const { return backButtonDisabledOnce; }

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
  void Close() override;
  void Hide() override {}  // it stays in sight below other windows

 private:
  void Answer();
  void AnswerSecond();

  V_delegate action, secondAction;
  bool backButtonDisabledOnce = false;
};
