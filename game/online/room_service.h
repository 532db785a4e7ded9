#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/list.h"

// Brings captains together in rooms, and carries what they tell each other. It knows nothing of the game.
//
// In his room each captain has a number, which the service itself writes on all that he says. The lowest one
// decides what happens to those ships that belong to nobody.
class RoomService {
 public:
  struct Player {
    int number;
    std::string name;  // no other one in the room has the same
  };
  enum class Refusal {
    NoSuchRoom,  // for a visit to any room: none has a free place
    Full,
    OtherVersion,  // there is a room of this name, but its captains have another version of the game
    NotPossible,
  };
  enum class Delivery {
    Certain,  // all of them, in their order
    Latest,   // a late one is worth nothing: it may get lost
  };

  // Is told all of this by Poll alone.
  struct Listener {
    virtual void OnConnected() = 0;
    virtual void OnDisconnected() = 0;  // also when nobody could be reached
    virtual void OnJoinedRoom() = 0;
    virtual void OnLeftRoom() = 0;  // also before OnDisconnected
    virtual void OnJoinRefused(Refusal why) = 0;
    virtual void OnCreateRefused(Refusal why) = 0;
    virtual void OnPlayerCame(const Player& player) = 0;
    // Who comes back within a minute has his number again.
    virtual void OnPlayerLeft(const Player& player) = 0;
    virtual void OnMessage(const Player& from, std::string_view message) = 0;

   protected:
    ~Listener() = default;
  };

  // The one that the game asks. `drive` and tests put theirs in its place before the game scene opens.
  static RoomService& Current();
  static void Use(std::unique_ptr<RoomService> other);

  virtual ~RoomService() = default;

  // Region 0 is whoever can be found: in the own network, at the address that the player has typed, and those
  // that he has named in services.txt; 1 is the first one of these. Only captains with the same version meet.
  // Where one version is the beginning of the other, both play the same game in another way, such as a
  // tournament: they have rooms of their own, of the same names.
  virtual void Connect(int region, const std::string& version, const std::string& playerName) = 0;
  virtual void Disconnect() = 0;
  virtual bool IsConnecting() const = 0;
  virtual bool IsConnected() const = 0;

  virtual void JoinAnyRoom(int playersMax) = 0;
  // Seeks it wherever the service may ask, not only where it is connected.
  virtual void JoinRoom(const std::string& name) = 0;
  // Without a name the service finds one. A visible room is joined by those who look for any. Whoever wants
  // to make one that is there by now comes into it: two friends who begin at once meet.
  virtual void CreateRoom(const std::string& name, bool isVisible, int playersMax) = 0;
  virtual void LeaveRoom() = 0;

  // ---- within a room

  virtual std::string RoomName() const = 0;
  virtual std::string RegionName() const = 0;  // where it is, for the player
  virtual void SetVisible(bool isVisible) = 0;
  virtual int MyNumber() const = 0;
  virtual const std::string& MyName() const = 0;  // with a number behind it, if another one has it too
  virtual const List<Player>& Others() const = 0;
  // To all others. A longer one is not sent, but told in the log.
  static constexpr size_t LongestMessage = 1000;  // bytes
  virtual void Send(std::string_view message, Delivery delivery) = 0;

  // Once a frame, and also while the game stands still.
  virtual void Poll(Listener& listener) = 0;
};
