#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/online/room_messages.h"
#include "game/online/room_service.h"

class InputField;
class Label;

// The talk of a room: its latest two lines, which fade from sight soon, a line to write in, and phrases for
// whoever has his hands full. Each captain reads a phrase in his own language.
class RoomChat : public Component {
 public:
  static inline Ref<RoomChat> singletone;

  Ref<Object> NewChatBG;
  List<Ref<Label>> ChatName, ChatWords;  // of each line, the older one first
  Ref<Object> UI_chat_list;              // the phrases, and the line to write in
  Ref<InputField> NewChatInput;

  // The captain speaks, to all others of his room.
  void NewSay(const ChatLine& line);
  // Somebody of the room speaks.
  void NewChat(const std::string& name, const ChatLine& line);
  // The game tells this captain what goes on there. Where the text has a {0}, that is `who`.
  void Tell(std::string_view key, std::string_view who = {});

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
  void OnFrame() override;

 private:
  void ToggleChatList();
  void Say(const std::string& phrase);
  void SendWritten();
  void Show(std::string_view name, std::string_view words);
  void Write(int line, std::string_view name, std::string_view words);
  void FindPlace();

  float ChatHideTimer = 0;  // real seconds
};
