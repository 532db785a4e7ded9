/*
 * Splits an address into machine and port, and gives nothing when either is unfit.
 */
#include "relay/address.h"

#include <algorithm>

#include "engine/base/text.h"

std::optional<RelayAddress> RelayAddress::Parse(std::string_view text) {
  text = Trim(text);
  RelayAddress address;
  // Without a colon, the port stays RelayPort.
  if (size_t colon = text.rfind(':'); colon != std::string_view::npos) {
    std::optional<int> port = ParseInt(text.substr(colon + 1));
    if (!port || *port < 1 || *port > UINT16_MAX) return {};
    address.port = static_cast<uint16_t>(*port);
    text = text.substr(0, colon);
  }
  auto belongsInName = [](char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '.';
  };
  constexpr size_t longest = 253;
  // In "a:b:80" only the last colon is cut off, so "a:b" is refused here, as is the empty name of
  // ":80".
  if (text.empty() || text.size() > longest || !std::all_of(text.begin(), text.end(), belongsInName))
    return {};
  address.machine = text;
  return address;
}
