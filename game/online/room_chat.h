#pragma once

#include <array>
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
  void OnCreated() override;
  void OnFrame() override;
  void OnLate() override;

 private:
  void ToggleChatList();
  void Say(const std::string& phrase);
  void SendWritten();
  // What the game says itself is kept by its key, and read in whichever language the captain chooses.
  struct Said {
    std::string name;
    std::string key, who;
    std::string written;

    std::string Words() const;
  };
  void Show(Said next);
  void Write();
  void LeaveRoomBelow();

  std::array<Said, 2> lines;  // the older one first
  float ChatHideTimer = 0;    // real seconds
};
