#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

// Requests to other machines. They run beside the game, several at once; a routine waits for the answer:
//
//   auto answer = Network::Get({.address = "https://example.org/prices"});
//   while (!answer->IsDone()) co_await NextFrame();
//   if (answer->Reply().error.empty()) ReadPrices(answer->Reply().body);

struct NetworkRequest {
  std::string address;               // http or https
  std::string body;                  // texts and bytes alike
  std::vector<std::string> headers;  // "Content-Type: application/json"
  float timeOut = 0;                 // seconds until the whole answer is there; 0 for no limit
  size_t maxSize = 64 << 20;         // of the answer's body
  bool mayBeSentOn = true;           // follows a server that names another address
};

struct NetworkReply {
  int status = 0;
  std::string body;
  // Why the connection failed or ended too early; empty when the server has answered, with whatever status.
  std::string error;
};

class NetworkAnswer {
 public:
  bool IsDone() const;
  // Once it is done.
  const NetworkReply& Reply() const;
  // Holds up the frame until it is done, for so many real seconds at most; false when it is not done then. A
  // script takes no time to tell which of the two it would be.
  bool WaitFor(float seconds) const;

  // For those who answer. Nothing is seen before this time of the frame's clock has passed.
  void Finish(NetworkReply answer, double time = -1);

 private:
  NetworkReply reply;
  mutable double dueTime = -1;
  std::atomic<bool> isFinished = false;
  mutable std::mutex mutex;
  mutable std::condition_variable finished;
};

namespace Network {

using Answer = std::shared_ptr<const NetworkAnswer>;

// A request goes on even if nobody keeps its answer.
Answer Get(NetworkRequest request);
Answer Post(NetworkRequest request);
// One packet there, one back. Either may get lost, so there is always a limit of time.
Answer AskUdp(const std::string& host, int port, std::string packet, float timeOut);
// Opens a TCP connection and closes it again: without an error, somebody is there.
Answer Knock(const std::string& host, int port, float timeOut);

// Whether the machine is in any network at all; that one may still lead nowhere.
bool IsPluggedIn();

// ---- without a desktop, and so in tests and in `drive`, nothing leaves the machine: a script answers.

// From now on this is the answer of all addresses that fit; "*" fits any text, a packet's address is
// "udp://host:port" and a knock's "tcp://host:port". What fits nothing cannot be reached.
void Script(std::string pattern, NetworkReply reply, float seconds = 0);
void Script(std::string pattern, std::function<NetworkReply(const NetworkRequest&)> reply, float seconds = 0);
void ScriptPluggedIn(bool pluggedIn);
// What was sent, the first one first.
const std::vector<NetworkRequest>& Sent();
void Reset();

}  // namespace Network
