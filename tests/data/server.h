#pragma once

#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <string>
#include <thread>

#include "engine/base/text.h"
#include "tests/data/port.h"

// Sits on a port of this machine, and sends back what the function makes of each request, as it is: good or
// bad.
class Server {
 public:
  using Answer = std::function<std::string(const std::string& request)>;

  // Without a number the machine chooses one.
  explicit Server(Answer answer, int number = 0) : port(SOCK_STREAM, number), answer(std::move(answer)) {
    listen(port.Socket(), 16);
    thread = std::thread([this] {
      for (int client; (client = accept(port.Socket(), nullptr, nullptr)) >= 0;)
        std::thread([client, answer = this->answer] { Serve(client, answer); }).detach();
    });
  }
  ~Server() {
    shutdown(port.Socket(), SHUT_RDWR);
    thread.join();
  }

  std::string Address(const std::string& path) const {
    return "http://127.0.0.1:" + ToText(port.Number()) + path;
  }

 private:
  static void Serve(int client, const Answer& answer) {
    std::string request;
    char buffer[4096];
    while (!IsWhole(request)) {
      ssize_t count = recv(client, buffer, sizeof buffer, 0);
      if (count <= 0) break;
      request.append(buffer, static_cast<size_t>(count));
    }
    std::string text = answer(request);
    send(client, text.data(), text.size(), MSG_NOSIGNAL);
    close(client);
  }

  // The head can arrive long before the body.
  static bool IsWhole(const std::string& request) {
    size_t head = request.find("\r\n\r\n");
    if (head == std::string::npos) return false;
    constexpr std::string_view name = "Content-Length: ";
    size_t at = request.find(name);
    if (at == std::string::npos || at > head) return true;
    return request.size() - head - 4 >= std::stoul(request.substr(at + name.size()));
  }

  Port port;
  Answer answer;
  std::thread thread;
};
