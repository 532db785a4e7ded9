/*
 * Keeps a stack of messages behind one window and draws the last of them. The static calls each
 * fill in a Message and hand it to Show, which pushes it, draws it through Open and reports the
 * box to GUIWindowsController. Answer and Close take the last message off again, so whatever lay
 * under it becomes the current one. Entitle, BeginOnSecond and DisableBackButtonOnce change the
 * message on top, so they belong right after the call that showed it.
 */
#include "game/ui/v_message.h"

#include <algorithm>
#include <utility>

#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/help_content.h"
#include "game/ui/in_front.h"
#include "game/ui/mobile_layout_group_size_fitter.h"
#include "game/ui/v_ui_popup_text.h"

static const ComponentClass<V_Message, BaseWindow> registered("V_Message");

static constexpr Color btnColorTextEnabled{1, 0.816f, 0.537f, 1}, btnColorTextDisabled{0.3f, 0.3f, 0.3f, 1};

void V_Message::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Content("Title", &V_Message::Title);
  f.Content("MessageText", &V_Message::MessageText);
  f.Content("Btns", &V_Message::Btns);
  f.Content("Cross", &V_Message::Cross);
  f.Content("yes", &V_Message::yes);
  f.Content("no", &V_Message::no);
  f.Content("risky", &V_Message::risky);
  f.Content("safe", &V_Message::safe);
  f.Content("content", &V_Message::content);
  f.Content("mobSizeFitter", &V_Message::mobSizeFitter);
  f.Content("helpContentTemplate", &V_Message::helpContentTemplate);
  f.Content("MsgPopupTemplate", &V_Message::MsgPopupTemplate);
  f.Operation("Answer", &V_Message::Answer);
  f.Operation("LockerMobileOnClick", &V_Message::LockerMobileOnClick);
}

// ---- what can be shown

void V_Message::ShowMessage(std::string_view MsgText, std::string_view Btn_1, std::string_view Btn_2,
                            std::string_view Btn_3, V_delegate BtnFunc1, V_delegate BtnFunc2,
                            V_delegate BtnFunc3) {
  Show({.text = std::string(MsgText),
        .labels = {std::string(Btn_1), std::string(Btn_2), std::string(Btn_3)},
        .actions = {std::move(BtnFunc1), std::move(BtnFunc2), std::move(BtnFunc3)}});
}

V_Message& V_Message::ShowMessage(std::string_view MsgText, std::string_view Btn_1, std::string_view Btn_2,
                                  V_delegate BtnFunc1, V_delegate BtnFunc2, Ref<Object> extraContent) {
  Show({.text = std::string(MsgText),
        .labels = {std::string(Btn_1), std::string(Btn_2)},
        .actions = {std::move(BtnFunc1), std::move(BtnFunc2)},
        .below = extraContent});
  return *singletone;
}

V_Message& V_Message::ShowMessage(std::string_view MsgText, std::string_view Btn_1, V_delegate BtnFunc1,
                                  Ref<Object> extraContent) {
  Show({.text = std::string(MsgText),
        .labels = {std::string(Btn_1)},
        .actions = {std::move(BtnFunc1)},
        .below = extraContent});
  return *singletone;
}

void V_Message::ShowMessage(std::string_view MsgText, Ref<Object> extraContent) {
  Show({.text = std::string(MsgText), .below = extraContent});
}

void V_Message::ShowMessage(const List<std::string>& MsgTexts, std::string_view Btn_1, V_delegate BtnFunc1) {
  ShowMessage(V_Localization::GetTextLines(MsgTexts), Btn_1, std::move(BtnFunc1));
}

// Both lambdas hold their own copy of the callback and are tied to the owner, so the two buttons
// differ only in the number they pass.
void V_Message::ShowMessage(std::string_view MsgText, std::string_view Btn_1, std::string_view Btn_2,
                            Ref<Living> owner, std::function<void(int)> callback) {
  ShowMessage(MsgText, Btn_1, Btn_2, V_delegate(owner, [callback] { callback(0); }),
              V_delegate(owner, [callback] { callback(1); }));
}

V_Message& V_Message::ShowMessageWithOkButton(std::string_view msgText, std::string_view btnLabel,
                                              V_delegate btnFunc) {
  // With a single label ShowButtons would hide the row and show the cross; keepsButton prevents
  // that. A tap beside the box still answers it, since that depends on the number of labels alone.
  Show({.text = std::string(msgText),
        .labels = {std::string(btnLabel)},
        .actions = {std::move(btnFunc)},
        .keepsButton = true});
  return *singletone;
}

void V_Message::ShowStory(std::string_view title, std::string_view text) {
  // The text is translated here because the formatting works on the finished words, not on the
  // key. The title goes on as a key.
  std::string words = TextFormatting::FormatGameText(V_Localization::GetTextLang(text));
  Show({.title = std::string(title),
        .text = TextFormatting::InInk(words),
        .labels = {"ok"},
        .keepsButton = true,
        .isStory = true});
}

void V_Message::ShowMessageChoice(std::string_view MsgText, std::string_view Btn_1, std::string_view Btn_2,
                                  V_delegate BtnFunc1, V_delegate BtnFunc2) {
  ShowChoice({.text = std::string(MsgText),
              .labels = {std::string(Btn_1), std::string(Btn_2)},
              .actions = {std::move(BtnFunc1), std::move(BtnFunc2)}});
}

void V_Message::ShowMessageChoice(std::string_view MsgText, std::string_view Btn_1, std::string_view Btn_2,
                                  std::string_view Btn_3, V_delegate BtnFunc1, V_delegate BtnFunc2,
                                  V_delegate BtnFunc3) {
  // Three buttons ask for their own size row, which Open passes to mobSizeFitter; two stay with
  // Ordinary.
  ShowChoice({.text = std::string(MsgText),
              .labels = {std::string(Btn_1), std::string(Btn_2), std::string(Btn_3)},
              .actions = {std::move(BtnFunc1), std::move(BtnFunc2), std::move(BtnFunc3)},
              .size = ThreeChoices});
}

void V_Message::ShowChoice(Message message) {
  message.isChoice = true;
  // With nothing to choose the back key is the only way out.
  message.backButtonDisabledOnce = message.HasActions();
  Show(std::move(message));
}

void V_Message::ShowHelpMessage(const HelpContentData& helpContentData) {
  // The page becomes the message's extra content, so Close destroys it. Having such content, it is
  // no notice, and the same page can be stacked twice.
  Ref<Object> page = World::Copy(*singletone->helpContentTemplate);
  page->Get<HelpContentMobile>()->SetData(helpContentData);
  Show({.title = helpContentData.title, .below = page, .size = HelpPage});
}

void V_Message::ShowPopupMessage(std::string_view text, Color textColor, Ref<Object> parent,
                                 Vec3 localPosition) {
  // This goes past the stack: no message is pushed and the box does not open.
  World::Copy(*singletone->MsgPopupTemplate)
      ->Get<V_UI_popup_text>()
      ->Show(text, textColor, parent, localPosition);
}

// ---- the messages that are open

bool V_Message::Message::HasActions() const {
  return std::ranges::any_of(actions, [](const V_delegate& action) { return static_cast<bool>(action); });
}

void V_Message::Show(Message message) {
  V_Message& box = *singletone;
  auto saysTheSame = [&](const Message& open) { return open.IsNotice() && open.text == message.text; };
  // A notice whose words are already open, even far down the stack, is dropped, so a repeated
  // warning needs one tap and not ten. Nothing leaks here, as a notice has no extra content.
  if (message.IsNotice() && std::ranges::any_of(box.messages, saysTheSame)) return;
  if (message.below) message.below->SetParent(box.content->Owner(), Keep::Local);
  // Noted now, while the actions are fresh: OnLate compares it with what is left of them later.
  message.isQuestion = message.HasActions();
  box.messages.push_back(std::move(message));
  box.Open();
  GUIWindowsController::Instance->Push(box, false);
}

void V_Message::Open() {
  const Message& now = messages.back();
  // The extra contents of all open messages share one parent, so those of the covered ones are
  // switched off until their message is on top again.
  for (const Message& message : messages)
    if (message.below) message.below->SetActive(&message == &now);
  ShowTitle(now);
  V_Localization::ChangeLocaHolder(*MessageText, now.text);
  MessageText->Owner().SetActive(!now.text.empty());
  ShowButtons(now);
  mobSizeFitter->CurrentMaxSize = now.size;
  // Back to the top, or the new message would start where the last one had been scrolled to.
  content->SetAnchoredPosition({content->AnchoredPosition().x, 0});
  BaseWindow::Open();
  windowBody->Get<InFront>()->ShowAnew();
}

void V_Message::ShowTitle(const Message& message) {
  Title->Owner().Parent()->SetActive(!message.title.empty());
  V_Localization::ChangeLocaHolder(*Title, message.title);
}

void V_Message::ShowButtons(const Message& message) {
  bool isSeen = message.labels.Count() > 1 || message.keepsButton;
  Cross->SetActive(!isSeen);
  Btns[0]->Owner().Parent()->SetActive(isSeen);
  bool isRisky = message.begins == 1;
  Btns[0]->Owner().Child("Plate")->Get<Image>()->SetSprite(isRisky ? risky : yes);
  Btns[1]->Owner().Child("Plate")->Get<Image>()->SetSprite(isRisky ? safe : no);
  // Example: a choice of three with actions on the first and third gives two ways. Those two
  // buttons are final, and the second is greyed and cannot be pressed. With only one action there
  // is one way, and no button is final.
  auto ways =
      std::ranges::count_if(message.actions, [](const V_delegate& way) { return static_cast<bool>(way); });
  // The buttons are set up even when their row is hidden, because a tap on a notice clicks the
  // first one.
  for (int i = 0; i < Btns.Count(); ++i) {
    Button& button = *Btns[i];
    bool isUsed = i < message.labels.Count();
    button.Owner().SetActive(isUsed);
    if (!isUsed) continue;
    button.cursorBegins = i == message.begins;
    button.interactable = !message.isChoice || message.actions[i];
    button.isFinal = message.isChoice && ways > 1;
    button.isAnswer = !button.isFinal;
    Label& label = *button.Owner().GetBelow<Label>(Among::All);
    V_Localization::ChangeLocaHolder(label, message.labels[i]);
    label.color = button.interactable ? btnColorTextEnabled : btnColorTextDisabled;
  }
}

// The title is stored in the message too, so it is still there when the message comes back from
// under another.
V_Message& V_Message::Entitle(std::string_view title) {
  messages.back().title = title;
  ShowTitle(messages.back());
  return *this;
}

void V_Message::Close() {
  if (messages.empty()) return;
  // The extra content has to go before the pop, which drops the reference to it. The base class
  // closes last, when the earlier message is already the current one.
  World::Destroy(messages.back().below);
  messages.pop_back();
  BaseWindow::Close();
}

// First the box closes: the action may need it for another message.
void V_Message::Answer(int button) {
  if (messages.empty()) return;
  // A copy, because Close removes the message that holds the action.
  V_delegate action = messages.back().actions[button];
  Close();
  action();
}

// Whoever has asked may be gone, as a harbour that the ship has left: then nobody waits for the answer.
void V_Message::OnLate() {
  // Close removes the last message, so a question is given up only while the box is the top
  // window. One that is covered waits its turn.
  bool isOnTop = IsOpened() && GUIWindowsController::Top() == windowBody;
  // A message that never had an action is no question and stays until the player closes it.
  if (isOnTop && messages.back().isQuestion && !messages.back().HasActions()) Close();
}

void V_Message::LockerMobileOnClick() {
  if (messages.empty() || messages.back().isStory || InFront::IsUnread()) return;
  // With two or more labels a tap would have to guess the answer, so it does nothing.
  if (messages.back().labels.Count() < 2) Btns[0]->Click();
}

void V_Message::OnPointerClick(const Pointer& pointer) {
  if (pointer.over == windowBody) LockerMobileOnClick();
}

void V_Message::BeginOnSecond() {
  // The message has already been drawn with the first button as the start, so the buttons are
  // drawn again: the plates change to risky and safe, and the cursor begins on index 1.
  messages.back().begins = 1;
  ShowButtons(messages.back());
}

// The flag belongs to the message and leaves with it; the one below keeps its own setting.
void V_Message::DisableBackButtonOnce() {
  if (!messages.empty()) messages.back().backButtonDisabledOnce = true;
}

bool V_Message::IsBackButtonDisabled() const {
  return !messages.empty() && messages.back().backButtonDisabledOnce;
}
