#include "game/ui/v_message.h"

#include <utility>

#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/loc/v_localization.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/v_ui_popup_text.h"

static const ComponentClass<V_Message, BaseWindow> registered("V_Message");

void V_Message::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Content("Words", &V_Message::Words);
  f.Content("Button", &V_Message::Button);
  f.Content("SecondButton", &V_Message::SecondButton);
  f.Content("No", &V_Message::No);
  f.Content("MsgPopupTemplate", &V_Message::MsgPopupTemplate);
  f.Operation("Answer", &V_Message::Answer);
  f.Operation("AnswerSecond", &V_Message::AnswerSecond);
}

void V_Message::ShowMessage(std::string_view MsgText, std::string_view Btn_1, V_delegate BtnFunc1,
                            Ref<Object>) {
  V_Message& box = *singletone;
  if (!box.IsOpened()) {
    box.Open();
    GUIWindowsController::Instance->Push(box, false);
  }
  box.No->SetActive(false);
  V_Localization::ChangeLocaHolder(*box.Words, MsgText);
  V_Localization::ChangeLocaHolder(*box.Button, Btn_1);
  box.action = std::move(BtnFunc1);
}

void V_Message::ShowMessage(std::string_view MsgText, std::string_view Btn_1, std::string_view Btn_2,
                            V_delegate BtnFunc1, V_delegate BtnFunc2) {
  ShowMessage(MsgText, Btn_1, std::move(BtnFunc1));
  singletone->No->SetActive(true);
  V_Localization::ChangeLocaHolder(*singletone->SecondButton, Btn_2);
  singletone->secondAction = std::move(BtnFunc2);
}

void V_Message::ShowPopupMessage(std::string_view text, Color textColor, Ref<Object> parent,
                                 Vec3 localPosition) {
  World::Copy(*singletone->MsgPopupTemplate)
      ->Get<V_UI_popup_text>()
      ->Show(text, textColor, parent, localPosition);
}

void V_Message::Close() {
  backButtonDisabledOnce = false;
  BaseWindow::Close();
}

// First the box closes: the action may need it for another message.
void V_Message::Answer() {
  V_delegate chosen = std::exchange(action, {});
  Close();
  chosen();
}

void V_Message::AnswerSecond() {
  action = std::exchange(secondAction, {});
  Answer();
}
