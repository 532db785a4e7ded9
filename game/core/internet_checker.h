#pragma once

#include <functional>
#include <string>

#include "game/core/singleton.h"

// Finds out whether the internet can be reached, before the player is sent to a purchase or an advertisement.
// A ping would need special rights, so it knocks at a port of a well-known server.
class InternetChecker : public SingletonBehaviour<InternetChecker> {
 public:
  static constexpr float timeoutSec = 10;

  std::string ip;
  int port = 443;

  // Answers at once when the device has no network at all, else within `timeoutSec` of real time; but only
  // while the one who asked is still there.
  void Check(Ref<Living> asker, std::function<void(bool)> onCheckComplete);

  static void Fields(FieldList& f);

 private:
  Routine Probe(Ref<Living> asker, std::function<void(bool)> onCheckComplete);
};
