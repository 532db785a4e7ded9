#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/interface/pointer.h"
#include "game/core/v_delegate.h"
#include "game/ui/base_window.h"

class Button;
class HelpContentData;
class Label;
class MobileLayoutGroupSizeFitter;
class Template;
class UiRect;
struct Sprite;

// The box in which the game tells or asks the player something. There is one. What is shown while it is open
// lies over what it said before: once that is answered, the earlier message is there again.
//
// Texts and buttons are keys. A button without an action only closes the box. A message with one button is a
// notice: it shows none, and a tap beside it, or its cross, does what the button would.
class V_Message : public BaseWindow, public PressTarget {
 public:
  static inline Ref<V_Message> singletone;

  Ref<Label> Title, MessageText;
  List<Ref<Button>> Btns;     // first, second, third
  Ref<Object> Cross;          // for what has no button
  Asset<Sprite> yes, no;      // their plates
  Asset<Sprite> risky, safe;  // the same, where the first button cannot be undone
  Ref<UiRect> content;        // what scrolls: the text, and whatever stands below it
  Ref<MobileLayoutGroupSizeFitter> mobSizeFitter;
  Asset<Template> helpContentTemplate, MsgPopupTemplate;

  static void ShowMessage(std::string_view MsgText, std::string_view Btn_1, std::string_view Btn_2,
                          std::string_view Btn_3, V_delegate BtnFunc1 = {}, V_delegate BtnFunc2 = {},
                          V_delegate BtnFunc3 = {});
  // What is handed in as extra content stands below the text, and is destroyed with the message.
  static V_Message& ShowMessage(std::string_view MsgText, std::string_view Btn_1, std::string_view Btn_2,
                                V_delegate BtnFunc1 = {}, V_delegate BtnFunc2 = {},
                                Ref<Object> extraContent = {});
  static V_Message& ShowMessage(std::string_view MsgText, std::string_view Btn_1, V_delegate BtnFunc1 = {},
                                Ref<Object> extraContent = {});
  static void ShowMessage(std::string_view MsgText, Ref<Object> extraContent = {});
  // Several texts, one below the other.
  static void ShowMessage(const List<std::string>& MsgTexts, std::string_view Btn_1,
                          V_delegate BtnFunc1 = {});
  // Tells the callback which button it was: 0 or 1.
  static void ShowMessage(std::string_view MsgText, std::string_view Btn_1, std::string_view Btn_2,
                          Ref<Living> owner, std::function<void(int)> callback);
  // A notice that keeps its button.
  static V_Message& ShowMessageWithOkButton(std::string_view msgText, std::string_view btnLabel,
                                            V_delegate btnFunc = {});
  // What a story tells in the midst of a fight, under its title. Both are keys.
  static void ShowStory(std::string_view title, std::string_view text);
  // Has to be answered, and what has no action cannot be chosen.
  static void ShowMessageChoice(std::string_view MsgText, std::string_view Btn_1, std::string_view Btn_2,
                                V_delegate BtnFunc1, V_delegate BtnFunc2);
  static void ShowMessageChoice(std::string_view MsgText, std::string_view Btn_1, std::string_view Btn_2,
                                std::string_view Btn_3, V_delegate BtnFunc1, V_delegate BtnFunc2,
                                V_delegate BtnFunc3);
  static void ShowHelpMessage(const HelpContentData& helpContentData);
  // A few words that rise and fade.
  static void ShowPopupMessage(std::string_view text, Color textColor, Ref<Object> parent,
                               Vec3 localPosition);

  // What is shown now is headed by its subject, or by whoever asks. The title is a key.
  V_Message& Entitle(std::string_view title);
  // What the first button does cannot be undone: it is a red one, and keys and pad begin on the second.
  void BeginOnSecond();
  // The back key does not close what is shown now.
  void DisableBackButtonOnce();
  bool IsBackButtonDisabled() const;
  // Like a tap beside the box: it answers a notice, and no question.
  void LockerMobileOnClick();

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
  void OnPointerClick(const Pointer& pointer) override;
  void Open() override;
  void Close() override;
  void Hide() override {}  // the message stays in sight below other windows
  void OnLate() override;

 private:
  enum SizeRow { Ordinary, HelpPage, ThreeChoices };

  struct Message {
    std::string title, text;
    List<std::string> labels;  // of its buttons
    Array<V_delegate, 3> actions;
    Ref<Object> below;  // extra content, or a help page
    SizeRow size = Ordinary;
    int begins = 0;           // the button on which keys and pad begin
    bool isQuestion = false;  // somebody waits for the answer
    bool isChoice = false;
    bool keepsButton = false;
    bool isStory = false;  // no tap beside the box closes it
    bool backButtonDisabledOnce = false;

    bool HasActions() const;
    bool IsNotice() const { return labels.Count() < 2 && !HasActions() && !below; }
  };

  static void Show(Message message);
  static void ShowChoice(Message message);
  void ShowTitle(const Message& message);
  void ShowButtons(const Message& message);
  void Answer(int button);

  List<Message> messages;  // the last one is seen
};
