#pragma once

#include <cstdint>
#include <memory>

#include "game/online/relay_wire.h"
#include "game/online/room_service.h"

struct CaptainCame;
struct CaptainLeft;
struct CaptainSaid;
struct EnterRoom;
struct RoomEntered;
struct RoomRefused;

// Rooms on a relay, over whatever wire leads there. After a cut it asks for the same place again, with the
// key that the relay has given it.
class RelayedRooms : public RoomService, private RelayWire::Listener {
 public:
  explicit RelayedRooms(std::unique_ptr<RelayWire> wire);
  ~RelayedRooms() override;

  void Connect(int region, const std::string& version, const std::string& playerName) override;
  void Disconnect() override;
  bool IsConnecting() const override { return state == State::Connecting; }
  bool IsConnected() const override { return state == State::Connected; }

  void JoinAnyRoom(int playersMax) override;
  void JoinRoom(const std::string& name) override;
  void CreateRoom(const std::string& name, bool isVisible, int playersMax) override;
  void LeaveRoom() override;

  std::string RoomName() const override { return room; }
  std::string RegionName() const override { return wire->RegionName(); }
  void SetVisible(bool isVisible) override;
  int MyNumber() const override { return me.number; }
  const std::string& MyName() const override { return me.name; }
  const List<Player>& Others() const override { return others; }
  void Send(std::string_view message, Delivery delivery) override;

  void Poll(RoomService::Listener& listener) override;

 private:
  enum class State { Off, Connecting, Connected };

  void OnOpened() override;
  void OnClosed() override;
  void OnHeard(std::string_view message) override;

  void On(const RoomEntered& news);
  void On(const RoomRefused& news);
  void On(const CaptainCame& news);
  void On(const CaptainLeft& news);
  void On(const CaptainSaid& news);

  void Request(EnterRoom request);
  void SayWish();
  void Refuse(Refusal why);
  void LoseRoom();
  // Or the end.
  List<Player>::iterator Find(int number);

  std::unique_ptr<RelayWire> wire;
  RoomService::Listener* listener = nullptr;  // the one that polls
  State state = State::Off;
  int region = 0;
  std::string version, captain;

  std::unique_ptr<EnterRoom> wish;  // has no answer yet
  bool isSeeking = false;           // the wire looks for the room of that name
  uint8_t requests = 0;

  bool isInRoom = false;
  std::string room;
  uint64_t key = 0;  // to the place there, also after a cut
  Player me{};
  List<Player> others;

  // For the next Poll to tell.
  bool hasLeft = false, hasDisconnected = false;
};
