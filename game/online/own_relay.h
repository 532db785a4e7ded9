#pragma once

#include <memory>
#include <string>

#include "engine/base/list.h"

// A relay on the player's own machine, for when no other one answers. It runs until the game ends. Friends in
// the same house find it by themselves; all others type its address once, and the home router has to let them
// in.
class OwnRelay {
 public:
  // `drive` and tests put theirs in its place before the game scene opens.
  static OwnRelay& Current();
  static void Use(std::unique_ptr<OwnRelay> other);

  virtual ~OwnRelay() = default;

  // False when it cannot be started; the log says why. RoomService::Connect finds it from now on.
  virtual bool Open() = 0;
  virtual void Close() = 0;
  virtual bool IsOpen() const = 0;
  virtual int Port() const = 0;  // the one that the home router has to open, for UDP

  // Only if the player agrees. The answer comes within some seconds, and Close gives the port back.
  virtual void AskRouter() = 0;
  enum class Router {
    NotAsked,
    Asked,
    LetsFriendsIn,
    Refuses,   // the player can open the port himself, in its settings
    IsNoHelp,  // another router stands before it, the provider's: friends from outside need a relay elsewhere
  };
  virtual Router WhatRouterSays() const = 0;

  // What friends type: those in the same network, if they don't find it by themselves, and those outside.
  // Empty while it is unknown.
  virtual std::string AddressAtHome() const = 0;
  virtual std::string AddressOutside() const = 0;
};

// The relays that this player may ask.
namespace Relays {

// An address is a name or number of a machine, with ":" and a port behind it if that is another one than
// usual.
bool IsAddress(std::string_view text);

// What the player has typed last, or empty. He may type spaces around it.
std::string TypedAddress();
void TypeAddress(std::string_view address);

// Those of services.txt, in its order: the first is region 1. A line there is
//
//   relay  relay.example.org  Europe
struct Region {
  std::string address, name;
};
List<Region> Regions();

}  // namespace Relays
