/*
 * Sends UDP packets and knocks on TCP ports over IPv4, and looks for a connected network
 * interface. Each send runs on a detached thread that owns a copy of the request and a share of
 * the answer, so both outlive the caller. Connect serves both kinds of socket; its reply with an
 * empty error means success.
 */
#include <ifaddrs.h>
#include <net/if.h>
#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cmath>
#include <cstring>
#include <thread>

#include "engine/data/network.h"
#include "engine/data/transport.h"

namespace {

class Socket {
 public:
  Socket(int type, float timeOut) : number(socket(AF_INET, type | SOCK_CLOEXEC, 0)) {
    // 2.5 seconds become 2 whole ones and 500000 microseconds; 0 sets no limit.
    double seconds = std::floor(timeOut);
    timeval limit{static_cast<time_t>(seconds), static_cast<suseconds_t>((timeOut - seconds) * 1e6)};
    // The limit for sending holds for connecting too.
    for (int option : {SO_RCVTIMEO, SO_SNDTIMEO})
      setsockopt(number, SOL_SOCKET, option, &limit, sizeof limit);
  }
  ~Socket() { close(number); }
  // A copy would close the same descriptor twice.
  Socket(const Socket&) = delete;

  operator int() const { return number; }

 private:
  int number;
};

NetworkReply Failure() {
  // A receive that runs out of time leaves EAGAIN, a connect EINPROGRESS. Call this right after
  // the failure, before errno changes.
  return {.error = errno == EAGAIN || errno == EINPROGRESS ? "no answer in time" : std::strerror(errno)};
}

// Connected, a socket hears nobody else.
NetworkReply Connect(const Socket& socket, const std::string& address) {
  size_t start = address.find("//") + 2, colon = address.rfind(':');
  std::string host = address.substr(start, colon - start), port = address.substr(colon + 1);
  addrinfo wanted{.ai_family = AF_INET};
  addrinfo* found = nullptr;
  int error = getaddrinfo(host.c_str(), port.c_str(), &wanted, &found);
  if (error != 0) return {.error = gai_strerror(error)};
  std::unique_ptr<addrinfo, void (*)(addrinfo*)> first(found, &freeaddrinfo);
  // For a datagram socket this only fixes the peer; for a stream socket it makes the connection.
  // Only the first address found is tried.
  return connect(socket, first->ai_addr, first->ai_addrlen) == 0 ? NetworkReply() : Failure();
}

NetworkReply Exchange(const NetworkRequest& request) {
  Socket socket(SOCK_DGRAM, request.timeOut);
  if (NetworkReply reply = Connect(socket, request.address); !reply.error.empty()) return reply;
  if (send(socket, request.body.data(), request.body.size(), 0) < 0) return Failure();
  // Larger than any UDP payload over IPv4, so no packet is cut short.
  char packet[65536];
  ssize_t size = recv(socket, packet, sizeof packet, 0);
  if (size < 0) return Failure();
  return {.body = std::string(packet, static_cast<size_t>(size))};
}

}  // namespace

// Nobody joins these threads: looking up a name can take longer than the game has left.

void SendUdp(NetworkRequest request, std::shared_ptr<NetworkAnswer> answer) {
  std::thread([=] { answer->Finish(Exchange(request)); }).detach();
}

void SendKnock(NetworkRequest request, std::shared_ptr<NetworkAnswer> answer) {
  std::thread([=] {
    // The temporary socket lives to the end of this statement and is closed after Finish.
    answer->Finish(Connect(Socket(SOCK_STREAM, request.timeOut), request.address));
  }).detach();
}

bool HasWayOut() {
  ifaddrs* all = nullptr;
  // When the machine does not tell, only trying will.
  if (getifaddrs(&all) != 0) return true;
  bool found = false;
  // Loopback is left out because it runs even on a machine without a network.
  for (const ifaddrs* one = all; one; one = one->ifa_next)
    found |= (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
  freeifaddrs(all);
  return found;
}
