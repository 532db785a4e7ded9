#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/data/network.h"

// Finds out in which country the player's internet address is, for that decides who may sell to him.
class PayerCountry {
 public:
  // Whoever can tell. The next one is only asked when the one before fails, and all again after a while.
  explicit PayerCountry(List<std::string> lookups) : lookups(std::move(lookups)) {}

  // Two upper-case letters, or none as long as nobody knows.
  const std::string& Code() const { return code; }
  // Once a frame.
  void Poll();

 private:
  void Take(const NetworkReply& reply);

  List<std::string> lookups;
  int current = 0;      // of them
  double nextLook = 0;  // real time
  Network::Answer answer;
  std::string code;
};
