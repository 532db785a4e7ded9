/*
 * Sends requests to small servers on this machine and, in the last test, to scripted answers
 * without any network. A request returns at once with an answer object; the test waits until it is
 * done and then looks at status, body and error. The tests with real sockets join the desktop
 * first, while the scripted one moves the frame clock by hand. A shared flag holds back one of the
 * server's replies, so that a test can decide when it comes.
 */
#include "engine/data/network.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/app/application.h"
#include "engine/app/engine.h"
#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "tests/data/server.h"

namespace {

// Atomic because the server's threads read it while the test's thread changes it.
std::atomic<bool> isHolding;

// By the path; "/held" only when it is let go.
std::string Reply(const std::string& request) {
  // The first line of a request is like "GET /held HTTP/1.1", so the second word is the path.
  std::string path = Split(request, ' ')[1];
  while (path == "/held" && isHolding) std::this_thread::sleep_for(std::chrono::milliseconds(5));
  // Promises 100 bytes, sends 4 and hangs up.
  if (path == "/cut") return "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf";
  if (path == "/moved") return "HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd\r\n\r\n";
  if (path == "/none") return "HTTP/1.1 404 Not Found\r\n\r\nno such page";
  // The request itself is the body, so a test can see what was sent. No length is given, and the
  // body ends where the connection closes.
  return "HTTP/1.1 200 OK\r\n\r\n" + request;
}

class NetworkTest : public testing::Test {
 protected:
  NetworkTest() { isHolding = true; }
  ~NetworkTest() override {
    // A thread of the server may still be waiting in Reply for this, as the server does not join
    // the threads that serve its clients.
    isHolding = false;
    Engine::Reset();
  }

  static NetworkReply Wait(const Network::Answer& answer) {
    // Waits at most 1000 times 5 ms, about five seconds. If the answer is still not there, Reply
    // throws and the test fails instead of hanging.
    for (int i = 0; i < 1000 && !answer->IsDone(); ++i)
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    return answer->Reply();
  }
};

}  // namespace

TEST_F(NetworkTest, TheAnswerOfAServerIsNoFailureWhateverItsStatus) {
  Application::JoinDesktop();
  Server server(Reply);
  auto held = Network::Get({.address = server.Address("/held")});
  auto none = Network::Get({.address = server.Address("/none")});
  // Asking for the reply before it is done is a mistake of the caller, and is thrown instead of
  // being given as an error text.
  EXPECT_THROW(held->Reply(), GameError);
  EXPECT_EQ(Wait(none).status, 404);
  EXPECT_EQ(none->Reply().body, "no such page");
  EXPECT_EQ(none->Reply().error, "");
  EXPECT_FALSE(held->IsDone()) << "requests run side by side";
  isHolding = false;
  EXPECT_EQ(Wait(held).status, 200);
  EXPECT_TRUE(held->Reply().body.starts_with("GET /held HTTP/1.1\r\n"));
  // Not sent on, the request ends with the 302 itself. The failure of the same address when it is
  // followed is among the cases further down.
  auto moved = Network::Get({.address = server.Address("/moved"), .mayBeSentOn = false});
  EXPECT_EQ(Wait(moved).status, 302);
}

TEST_F(NetworkTest, BytesAndHeadersArriveAsTheyAre) {
  Application::JoinDesktop();
  Server server(Reply);
  // Zero bytes, line ends and an ampersand would be harmed by any treatment as text or as a form.
  // The size makes the body arrive in many pieces.
  std::string body = std::string("\0\xFF\r\n&", 5) + std::string(100000, 'x') + "end";
  NetworkRequest request{
      .address = server.Address("/"), .body = body, .headers = {"Content-Type: application/json"}};
  std::string echo = Wait(Network::Post(request)).body;
  EXPECT_TRUE(echo.starts_with("POST / HTTP/1.1\r\n"));
  EXPECT_NE(echo.find("\r\nContent-Type: application/json\r\n"), std::string::npos);
  // The blank line that ends the head is part of the comparison, so nothing may be put before the
  // body or behind it.
  EXPECT_TRUE(echo.ends_with("\r\n\r\n" + body));
}

TEST_F(NetworkTest, FailedConnectionsSayWhy) {
  Application::JoinDesktop();
  Server server(Reply);
  // Bound but not listening: connections are refused, and the number cannot go to another program
  // meanwhile.
  Port closed(SOCK_STREAM);
  // Each request fails for another reason. The page of "/none" has 12 bytes where 5 are allowed,
  // and "/moved" leads to a file address, which is refused just as when it is asked for directly.
  // The texts are parts of the full messages.
  struct {
    NetworkRequest request;
    const char* error;
  } cases[] = {{{.address = "http://127.0.0.1:" + ToText(closed.Number())}, "Failed to connect"},
               {{.address = server.Address("/held"), .timeOut = 0.1f}, "timed out"},
               {{.address = server.Address("/none"), .maxSize = 5}, "too large"},
               {{.address = server.Address("/cut")}, "bytes remaining"},
               {{.address = server.Address("/moved")}, "not supported"},
               {{.address = "file:///etc/passwd"}, "not supported"},
               {{.address = ""}, "URL"}};
  for (auto& c : cases) {
    NetworkReply reply = Wait(Network::Get(c.request));
    EXPECT_NE(reply.error.find(c.error), std::string::npos) << c.request.address << ": " << reply.error;
  }
}

TEST_F(NetworkTest, APacketIsAnsweredOrTimeRunsOut) {
  Application::JoinDesktop();
  Port port(SOCK_DGRAM), silent(SOCK_DGRAM);
  // AnswerPacket blocks until a packet comes, so it needs a thread of its own. Both texts carry
  // their lengths because they contain zero bytes.
  std::thread server([&] { EXPECT_EQ(port.AnswerPacket({"\0\2", 2}), std::string("\x1B\0\1", 3)); });
  auto answer = Network::AskUdp("127.0.0.1", port.Number(), std::string("\x1B\0\1", 3), 5);
  EXPECT_EQ(Wait(answer).body, std::string("\0\2", 2));
  EXPECT_EQ(answer->Reply().error, "");
  // The thread uses the port, so it has to end before the port goes.
  server.join();
  EXPECT_EQ(Wait(Network::AskUdp("127.0.0.1", silent.Number(), "x", 0.05f)).error, "no answer in time");
}

TEST_F(NetworkTest, AKnockTellsWhetherSomebodyListens) {
  Application::JoinDesktop();
  Port open(SOCK_STREAM), closed(SOCK_STREAM);
  // The system completes the connection by itself, so nobody has to accept it.
  listen(open.Socket(), 1);
  EXPECT_EQ(Wait(Network::Knock("127.0.0.1", open.Number(), 5)).error, "");
  EXPECT_NE(Wait(Network::Knock("127.0.0.1", closed.Number(), 5)).error, "");
}

TEST_F(NetworkTest, AScriptAnswersInTheFramesTime) {
  Network::Script("https://*.example/*", {.status = 200, .body = "any"});
  // The address with "sandbox" fits the pattern above as well, yet this script answers it. The
  // last number delays the answer by two seconds of frame time.
  Network::Script("https://pay.example/new?*", {.status = 500}, 2);
  Network::Script("udp://time.example:123",
                  [](const NetworkRequest& request) { return NetworkReply{.body = request.body + "!"}; });
  auto any = Network::Get({.address = "https://pay.example/"});
  auto late = Network::Post({.address = "https://pay.example/new?sandbox=true"});
  auto tooLate = Network::Post({.address = "https://pay.example/new?", .timeOut = 1});
  auto nobody = Network::Get({.address = "https://example.org"});
  auto packet = Network::AskUdp("time.example", 123, "now", 1);
  EXPECT_FALSE(any->IsDone()) << "never within the call";

  // The clock stands at 0.5, then 1.5, then 2.5 seconds. The request that allows one second has
  // failed at 1.5, and the answer delayed by two is there at 2.5.
  FrameClock::BeginFrame(0.5);
  EXPECT_EQ(any->Reply().body, "any");
  EXPECT_EQ(packet->Reply().body, "now!");
  EXPECT_NE(nobody->Reply().error, "");
  EXPECT_FALSE(tooLate->IsDone());
  FrameClock::BeginFrame(1);
  EXPECT_NE(tooLate->Reply().error, "");
  EXPECT_FALSE(late->IsDone());
  FrameClock::BeginFrame(1);
  EXPECT_EQ(late->Reply().status, 500);
  // Sent requests are kept in the order of the calls, so the second one is the first Post.
  EXPECT_EQ(Network::Sent().at(1).address, "https://pay.example/new?sandbox=true");
}
