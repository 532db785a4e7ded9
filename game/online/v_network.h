#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/online/room_service.h"
#include "game/ships/room_calls.h"

// Play with other captains: how one comes into a room with them, and stays there until he leaves. The window
// for it is a RoomPanel, RoomChat is the talk, and RoomShips their ships.
class V_Network : public Component, public RoomCalls, private RoomService::Listener {
 public:
  static inline Ref<V_Network> singletone;
  static inline bool InRoom = false;
  static inline bool TournamentMode = false;       // nothing is saved, and no event sends ships
  static inline bool TournamentSpectator = false;  // watches without a ship

  // In this run of the game.
  static inline List<std::string> reciverNames;
  // Whoever has met ten has an achievement.
  static void Meet(const std::string& captain);

  std::string GameVersion;
  int Room_Players_MaxTournament = 0;  // in other rooms NimbusRemoteSettings says how many have room
  float ReconectrFrequencySec = 0;     // between two attempts to find somebody who has rooms

  // What the captain has asked for last. It is asked again after a lost connection.
  enum class UserCommands { None, JoinRandomGame, CreateGame };

  void BTN_JoinRandomGme();
  // Names of rooms have at least 4 characters.
  void JoinOrCreate(const std::string& name);
  static bool IsRoomName(std::string_view name);
  // Also when he is only on his way into one.
  void LeaveRoom();
  // The same room again, for a captain who plays in another way now.
  void EnterAnew();

  bool IsSeeking() const { return userCommand != UserCommands::None && !InRoom; }
  // Some attempts have found nobody; more may follow.
  bool IsUnanswered() const { return isUnanswered; }
  // Why he has not come into the room: a text's key, or empty.
  const std::string& Trouble() const { return trouble; }
  // Empty when any will do.
  const std::string& WantedRoom() const { return room; }
  // Of the game as he plays it. Only captains with the same one meet.
  std::string Version() const;
  // Whoever names a room decides who else may come.
  bool HasMadeRoom() const { return userCommand == UserCommands::CreateGame && IsMasterClient(); }

  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
  void OnFrame() override;

 private:
  void OnConnected() override;
  void OnDisconnected() override;
  void OnJoinedRoom() override;
  void OnLeftRoom() override;
  void OnJoinRefused(RoomService::Refusal why) override;
  void OnCreateRefused(RoomService::Refusal why) override;
  void OnPlayerCame(const RoomService::Player& player) override;
  void OnPlayerLeft(const RoomService::Player& player) override;
  void OnMessage(const RoomService::Player& from, std::string_view message) override;

  void Want(UserCommands command, const char* mode);
  void Ask();
  // Asks once more for what nobody has answered.
  void CheckConnection();
  int RoomSize() const;
  bool HasName();
  void TakePart(float seconds);
  void JoinAtStart(float seconds);
  void ConnectPhoton(float seconds);
  void RestWhenIdle(float seconds);
  void Refuse(RoomService::Refusal why);
  void ComeOut();
  void ReportSession();

  UserCommands userCommand = UserCommands::None;
  std::string room;               // the one that he has named
  int Reconnect_Probes = 0;       // attempts left
  float untilAttempt = 0;         // seconds, as those that follow
  float idleDisconnectTimer = 0;  // connected, and wanting no room
  float TimeToConnect = 2;        // into any room, for whoever has set that
  bool isTrying = false, isUnanswered = false;
  bool isAskedForName = false, isAtChart = false;
  std::string trouble;

  std::string onlineJoinMode, onlineSessionMode;  // as they are reported
  double onlineSessionStart = 0;
};
