#pragma once

#include <memory>

#include "game/online/own_relay.h"
#include "game/online/relay_wire.h"

// A relay within this process, for tests and for `drive`. Nothing gets lost on the way to it. Nobody answers
// until it is opened, as for a player who has no relay yet.
class PracticeRelay : public OwnRelay {
 public:
  // One for each captain.
  static std::unique_ptr<RelayWire> NewWire();

  bool Open() override;
  void Close() override;
  bool IsOpen() const override;
  int Port() const override;

  void AskRouter() override { router = Router::LetsFriendsIn; }
  Router WhatRouterSays() const override { return router; }
  std::string AddressAtHome() const override { return IsOpen() ? "192.168.1.20" : ""; }
  std::string AddressOutside() const override { return router == Router::LetsFriendsIn ? "203.0.113.7" : ""; }

 private:
  Router router = Router::NotAsked;
};
