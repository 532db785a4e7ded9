#pragma once

#include <string>
#include <string_view>

#include "game/online/room_service.h"

// Carries messages between this game and a relay.
class RelayWire {
 public:
  // Is told all of this by Poll alone.
  struct Listener {
    virtual void OnOpened() = 0;
    virtual void OnClosed() = 0;  // also when no relay has answered
    virtual void OnHeard(std::string_view message) = 0;

   protected:
    ~Listener() = default;
  };

  virtual ~RelayWire() = default;

  // Leads to a relay. One that is open already leads to where that room is, or, without a name, to any that
  // others may enter; it stays when there is none. OnOpened or OnClosed follows in any case, for the last
  // call alone.
  virtual void Open(int region, const std::string& version, const std::string& room) = 0;
  // What was said before still arrives. OnClosed does not follow.
  virtual void Close() = 0;
  virtual void Say(std::string_view message, RoomService::Delivery delivery) = 0;
  virtual void Poll(Listener& listener) = 0;

  virtual std::string RegionName() const = 0;
};
