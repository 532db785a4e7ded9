#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "relay/talk.h"

// Where a relay is: the name or number of a machine, and behind a ":" its port, if that is another one than
// usual.
struct RelayAddress {
  std::string machine;
  uint16_t port = RelayPort;

  static std::optional<RelayAddress> Parse(std::string_view text);
};
