#include "game/online/room_chat.h"

#include <algorithm>
#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/interface/graphic.h"
#include "engine/interface/input_field.h"
#include "engine/interface/layout.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/fields.h"
#include "game/loc/v_localization.h"
#include "game/online/v_network.h"
#include "game/ui/kept_clear.h"

static const ComponentClass<RoomChat> registered("RoomChat");

static constexpr float TimeToRead = 5;  // at least

// Nobody makes others read any other text of the game.
static bool IsPhrase(std::string_view key) { return key.starts_with("phrase_") || key == "allay_info"; }

void RoomChat::Fields(FieldList& f) {
  f.Content("NewChatBG", &RoomChat::NewChatBG);
  f.Content("ChatName", &RoomChat::ChatName);
  f.Content("ChatWords", &RoomChat::ChatWords);
  f.Content("UI_chat_list", &RoomChat::UI_chat_list);
  f.Content("NewChatInput", &RoomChat::NewChatInput);
  f.Operation("ToggleChatList", &RoomChat::ToggleChatList);
  f.Operation("Say", &RoomChat::Say);
  f.Operation("SendWritten", &RoomChat::SendWritten);
}

void RoomChat::OnCreated() {
  singletone = this;
  V_Localization::LanguageChanged.Add(this, [this] { Write(); });
}

// ---- what this captain says

void RoomChat::NewSay(const ChatLine& line) {
  if (!V_Network::InRoom) return;
  RoomService& rooms = RoomService::Current();
  rooms.Send(RoomMessages::Write(line), RoomMessages::DeliveryOf(line));
  NewChat(rooms.MyName(), line);
}

// Whoever opens it by a key wants to write. Beside it the last words can be read again.
void RoomChat::ToggleChatList() {
  UI_chat_list->SetActive(!UI_chat_list->IsActive());
  if (!UI_chat_list->IsActive()) return;
  if (Input::LastDevice() == InputDevice::KeysAndMouse) NewChatInput->Select();
  if (ChatWords[1]->Text().empty()) return;
  ChatHideTimer = std::max(ChatHideTimer, TimeToRead);
  NewChatBG->SetActive(true);
  LeaveRoomBelow();
}

void RoomChat::Say(const std::string& phrase) {
  UI_chat_list->SetActive(false);
  NewSay({.text = phrase, .isKey = true});
}

void RoomChat::SendWritten() {
  std::string text(Trim(NewChatInput->Text()));
  NewChatInput->SetText("");
  UI_chat_list->SetActive(false);
  if (!text.empty()) NewSay({.text = V_Localization::AntiBlackword(text)});
}

// ---- what is read

void RoomChat::NewChat(const std::string& name, const ChatLine& line) {
  if (line.isKey && !IsPhrase(line.text)) return;
  Said next{.name = V_Localization::AntiBlackword(name)};
  if (line.isKey)
    next.key = line.text;
  else
    next.written = V_Localization::AntiBlackword(line.text);
  Show(std::move(next));
}

void RoomChat::Tell(std::string_view key, std::string_view who) {
  Show({.key = std::string(key), .who = std::string(who)});
}

std::string RoomChat::Said::Words() const {
  return key.empty() ? written : FillPlaceholder(V_Localization::GetTextLang(key), 0, who);
}

void RoomChat::Show(Said next) {
  constexpr float charactersPerSecond = 20;
  ChatHideTimer = std::max(TimeToRead, static_cast<float>(TextLength(next.Words())) / charactersPerSecond);
  lines = {std::move(lines[1]), std::move(next)};
  Write();
  NewChatBG->SetActive(true);
  LeaveRoomBelow();
}

void RoomChat::Write() {
  for (int line = 0; line < ChatName.Count(); ++line) {
    const std::string& name = lines[static_cast<size_t>(line)].name;
    std::string words = lines[static_cast<size_t>(line)].Words();
    ChatName[line]->SetText(name);
    ChatName[line]->Owner().SetActive(!name.empty());
    // The words take what the name leaves them.
    ChatName[line]->Get<LayoutElement>()->SetMin({ChatName[line]->PreferredWidth(), -1});
    ChatWords[line]->SetText(words);
    ChatWords[line]->Owner().Parent()->SetActive(!words.empty());
  }
}

// In a fight the mate speaks below them, and after it there is the loot. Where two long lines would not find
// room, only the new one is seen.
void RoomChat::LeaveRoomBelow() {
  constexpr float room = 86;
  if (UiRect::Of(*NewChatBG)->Height() > room) ChatWords[0]->Owner().Parent()->SetActive(false);
}

// Over the chart the flag has its place.
void RoomChat::OnLate() {
  constexpr Vec2 home{0, -236};
  if (NewChatBG->IsActive()) KeptClear::PlaceBeside(*UiRect::Of(*NewChatBG), home);
}

void RoomChat::OnFrame() {
  if (ChatHideTimer <= 0 || UI_chat_list->IsActive()) return;
  ChatHideTimer -= Time::RealFrame();
  if (ChatHideTimer <= 0) NewChatBG->SetActive(false);
}
