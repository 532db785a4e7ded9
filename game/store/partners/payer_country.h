#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/data/network.h"

// Finds out once in which country the player's internet address is, for that decides who may sell to him.
class PayerCountry {
 public:
  // Whoever can tell. The next one is only asked when the one before fails.
  explicit PayerCountry(List<std::string> lookups);

  // Two upper-case letters, or none as long as nobody knows.
  const std::string& Code() const { return code; }
  // Once a frame.
  void Poll();

 private:
  void AskNext();

  List<std::string> lookups;
  Network::Answer answer;
  std::string code;
};
