#pragma once

#include <memory>
#include <string>

#include "game/online/own_relay.h"

// The router of the house. It lets friends from outside reach a port of this machine, if it likes to. It is
// asked on a thread, and has the port back when this object goes.
class HomeRouter {
 public:
  // It is looked for, unless somebody knows already where it describes itself.
  HomeRouter(int port, const std::string& program, const std::string& description = "");
  // Waits until the router has its port back, but not for long.
  ~HomeRouter();
  HomeRouter(const HomeRouter&) = delete;

  void GiveBack();

  OwnRelay::Router Says() const;
  // As those outside see the house; empty while it is unknown.
  std::string Address() const;

 private:
  struct Talk;
  std::shared_ptr<Talk> talk;
};
