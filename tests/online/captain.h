/*
 * Drives a RelayedRooms and turns each callback into a few words, so that a test can compare a
 * whole step with one string. Connecting in the constructor, joining and creating all end in Hear,
 * which empties the record, polls with this object as listener and returns what the callbacks
 * noted. Where news takes time, as over real sockets, a step may return too early, and Hear must
 * be called again.
 */
#pragma once

#include <memory>
#include <string>

#include "engine/base/text.h"
#include "game/online/practice_relay.h"
#include "game/online/relayed_rooms.h"
#include "relay/talk.h"

// Writes down what he hears, a word or two for each event.
class Captain : RoomService::Listener {
 public:
  explicit Captain(const std::string& name, const std::string& version = "7",
                   std::unique_ptr<RelayWire> wire = PracticeRelay::NewWire(), int region = 0)
      : rooms(std::move(wire)) {
    rooms.Connect(region, version, name);
    Hear();
  }
  virtual ~Captain() = default;

  std::string Hear() {
    heard.clear();
    rooms.Poll(*this);
    return heard;
  }
  std::string Join(const std::string& room) {
    rooms.JoinRoom(room);
    return Hear();
  }
  std::string Create(const std::string& room, int playersMax = 4, bool isVisible = false) {
    rooms.CreateRoom(room, isVisible, playersMax);
    return Hear();
  }
  std::string JoinAny() {
    rooms.JoinAnyRoom(4);
    return Hear();
  }

  RelayedRooms rooms;

 private:
  void Note(const std::string& what) { heard += (heard.empty() ? "" : ", ") + what; }
  static std::string NameOf(RoomService::Refusal why) {
    // Indexed by the value of the refusal itself, so the words must keep the order of
    // RoomService::Refusal, and a new reason needs its word here, or the index runs past the end.
    constexpr const char* names[] = {"no such room", "full", "other version", "not possible"};
    return names[static_cast<int>(why)];
  }

  void OnConnected() override { Note("connected"); }
  void OnDisconnected() override { Note("disconnected"); }
  void OnJoinedRoom() override { Note("in " + rooms.RoomName() + " as " + ToText(rooms.MyNumber())); }
  void OnLeftRoom() override { Note("out"); }
  void OnJoinRefused(RoomService::Refusal why) override { Note(NameOf(why)); }
  void OnCreateRefused(RoomService::Refusal why) override { Note("not made: " + NameOf(why)); }
  void OnPlayerCame(const RoomService::Player& player) override { Note("+" + player.name); }
  void OnPlayerLeft(const RoomService::Player& player) override { Note("-" + player.name); }
  void OnMessage(const RoomService::Player& from, std::string_view message) override {
    Note(ToText(from.number) + ": " + std::string(message));
  }

  std::string heard;
};
