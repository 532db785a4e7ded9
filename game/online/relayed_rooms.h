#pragma once

#include <cstdint>
#include <memory>

#include "game/online/relay_wire.h"
#include "game/online/room_service.h"

struct EnterRequest;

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

  void Ask(EnterRequest request);
  void Forget();

  std::unique_ptr<RelayWire> wire;
  RoomService::Listener* listener = nullptr;  // while it polls
  State state = State::Off;
  int region = 0;
  std::string version, captain;

  std::unique_ptr<EnterRequest> wish;  // not answered yet
  bool isSeeking = false;              // the wire looks for its room
  uint8_t lastRequest = 0;
  uint64_t key = 0;  // to the place in `room`, also after a cut
  std::string room;
  bool isInRoom = false, hasLeft = false;
  Player me;
  List<Player> others;
};
