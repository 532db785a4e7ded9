#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>
#include <string_view>

#include "engine/base/error.h"
#include "engine/base/text.h"

// A port of this machine, on which a server of the test listens.
class Port {
 public:
  // Without a wanted number the machine chooses one.
  explicit Port(int type, int wanted = 0) : number(socket(AF_INET, type, 0)) {
    int yes = 1;
    if (wanted != 0) setsockopt(number, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    address.sin_port = htons(static_cast<uint16_t>(wanted));
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    if (bind(number, reinterpret_cast<sockaddr*>(&address), size) != 0)
      throw IoError("port " + ToText(wanted) + " is taken");
    getsockname(number, reinterpret_cast<sockaddr*>(&address), &size);
  }
  ~Port() { close(number); }

  int Socket() const { return number; }
  int Number() const { return ntohs(address.sin_port); }

  // Waits for a packet and gives it back, after it has sent `answer` to where it came from.
  std::string AnswerPacket(std::string_view answer) const {
    char packet[100];
    sockaddr_in from;
    socklen_t size = sizeof from;
    ssize_t count = recvfrom(number, packet, sizeof packet, 0, reinterpret_cast<sockaddr*>(&from), &size);
    sendto(number, answer.data(), answer.size(), 0, reinterpret_cast<sockaddr*>(&from), size);
    return {packet, static_cast<size_t>(count)};
  }

 private:
  int number;
  sockaddr_in address{};
};
