/*
 * Asks the system for the IPv4 networks of this machine. One walk over the running interfaces,
 * without loopback, serves both queries: the broadcast addresses, and the machine's own address if
 * the route outwards doesn't tell it.
 */
#include "game/online/own_network.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>
#include <unistd.h>

#include <memory>

namespace {

uint32_t NumberOf(const sockaddr* address) {
  return reinterpret_cast<const sockaddr_in*>(address)->sin_addr.s_addr;
}

template <class Use>
void ForEachNetwork(Use use) {
  ifaddrs* first = nullptr;
  // Nothing is visited then, and the callers end with an empty result.
  if (getifaddrs(&first) != 0) return;
  // Frees the whole list at the end, so `use` must copy what it wants to keep.
  std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> all(first, &freeifaddrs);
  for (const ifaddrs* one = first; one; one = one->ifa_next)
    if (one->ifa_addr && one->ifa_addr->sa_family == AF_INET && (one->ifa_flags & IFF_RUNNING) &&
        !(one->ifa_flags & IFF_LOOPBACK))
      use(*one);
}

// By which one the way out leads. Nothing is sent for that.
uint32_t AddressOnWayOut() {
  int way = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
  sockaddr_in somewhere{.sin_family = AF_INET, .sin_port = htons(9)};
  inet_pton(AF_INET, "192.0.2.1", &somewhere.sin_addr);
  sockaddr_in mine{};
  socklen_t size = sizeof mine;
  // Connecting a datagram socket merely fixes its route and its local address, which is then read
  // back. If there is no socket or no route, the result is 0.
  bool isKnown = connect(way, reinterpret_cast<sockaddr*>(&somewhere), sizeof somewhere) == 0 &&
                 getsockname(way, reinterpret_cast<sockaddr*>(&mine), &size) == 0;
  close(way);
  return isKnown ? mine.sin_addr.s_addr : 0;
}

}  // namespace

List<uint32_t> OwnNetwork::ToEverybody() {
  List<uint32_t> addresses;
  ForEachNetwork([&](const ifaddrs& one) {
    // The same field holds the other end of a point-to-point line, so the flag has to be asked
    // first.
    if ((one.ifa_flags & IFF_BROADCAST) && one.ifa_broadaddr)
      addresses.push_back(NumberOf(one.ifa_broadaddr));
  });
  return addresses;
}

std::string OwnNetwork::MyAddress() {
  uint32_t address = AddressOnWayOut();
  ForEachNetwork([&](const ifaddrs& one) {
    // Only the first network fills the gap; later ones find an address there.
    if (address == 0) address = NumberOf(one.ifa_addr);
  });
  char text[INET_ADDRSTRLEN];
  return address == 0 ? "" : inet_ntop(AF_INET, &address, text, sizeof text);
}
