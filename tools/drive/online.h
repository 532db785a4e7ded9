#pragma once

#include <string>

#include "engine/base/date.h"
#include "engine/data/network.h"

// From now on the game has a network, and in it a server that tells the time of the calendar: by SNTP, in the
// last eight of 48 bytes, in seconds since 1900.
inline void GoOnline() {
  Network::Script("udp://*", [](const NetworkRequest&) {
    constexpr size_t stamp = 40;
    std::string packet(stamp, '\0');
    packet[0] = 0x1C;  // version 3, from a server
    packet[1] = 1;     // with a clock of its own
    auto seconds = (Clock::UtcNow() - Date(1900, 1, 1)).TotalSeconds();
    auto fixed = static_cast<uint64_t>(seconds * 0x1p32);
    for (int shift = 56; shift >= 0; shift -= 8) packet += static_cast<char>(fixed >> shift);
    return NetworkReply{.body = packet};
  });
}
