/*
 * Sends one UDP packet over IPv4 and waits for one packet back. SendUdp starts a detached thread
 * with its own copy of the request; there Exchange looks up the host, talks through a Socket that
 * closes itself, and returns a body or an error, which Finish passes to the waiting side.
 */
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
  Socket() : number(socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0)) {}
  ~Socket() { close(number); }
  Socket(const Socket&) = delete;

  operator int() const { return number; }

 private:
  int number;
};

NetworkReply Exchange(const NetworkRequest& request) {
  std::string host = request.address.substr(std::strlen("udp://"));
  // Taken before host is cut: "host:7000" gives "7000" here and then shrinks to "host".
  std::string port = host.substr(host.rfind(':') + 1);
  host.resize(host.rfind(':'));
  addrinfo wanted{.ai_family = AF_INET, .ai_socktype = SOCK_DGRAM};
  addrinfo* found = nullptr;
  int error = getaddrinfo(host.c_str(), port.c_str(), &wanted, &found);
  if (error != 0) return {.error = gai_strerror(error)};
  std::unique_ptr<addrinfo, void (*)(addrinfo*)> address(found, &freeaddrinfo);

  Socket socket;
  double seconds = std::floor(request.timeOut);
  timeval timeOut{static_cast<time_t>(seconds), static_cast<suseconds_t>((request.timeOut - seconds) * 1e6)};
  char packet[65536];
  // Stays -1 when a step below fails; the chain stops there, so errno still tells of that step.
  ssize_t size = -1;
  // Connected, it hears nobody else.
  if (connect(socket, address->ai_addr, address->ai_addrlen) == 0 &&
      setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &timeOut, sizeof timeOut) == 0 &&
      send(socket, request.body.data(), request.body.size(), 0) >= 0)
    size = recv(socket, packet, sizeof packet, 0);
  if (size < 0) return {.error = errno == EAGAIN ? "no answer in time" : std::strerror(errno)};
  // A packet of 0 bytes is a valid answer with an empty body.
  return {.body = std::string(packet, static_cast<size_t>(size))};
}

}  // namespace

void SendUdp(NetworkRequest request, std::shared_ptr<NetworkAnswer> answer) {
  // Nobody waits for this thread: looking up a name can take longer than the game has left.
  std::thread([=] { answer->Finish(Exchange(request)); }).detach();
}
