/*
 * Follows reports from Track, which puts them into a queue backed by a file, through Commit, which
 * sends them, to HearAnswer, which drops them once the server has confirmed them. Queues made one
 * after another on the same file stand for starts of the game. Scripted replies and a real local
 * server play the other side.
 */
#include "game/services/mvdsdk_analytics.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <thread>

#include "engine/app/application.h"
#include "engine/app/engine.h"
#include "engine/base/date.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/temporary_folder.h"
#include "tests/data/server.h"

namespace {

using Queue = MVDSDK::Analytics;
using enum Queue::EventType;

class ReportsOnTheirWay : public testing::Test {
 protected:
  ~ReportsOnTheirWay() override { Engine::Reset(); }

  // As after a start of the game.
  Queue NewQueue(const std::string& address) const {
    return Queue(address, folder.Path() + "waiting",
                 {.gameID = "brisvel", .gameType = Queue::GameType::full});
  }
  static Queue::Event Numbered(int number) { return {custom, ToText(number), {}}; }
  template <class Condition>
  static void WaitUntil(Condition isSo) {
    // Gives up after 1000 * 5 ms, about 5 seconds, without failing. The expectations that follow
    // decide.
    for (int i = 0; i < 1000 && !isSo(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }

  TemporaryFolder folder;
};

}  // namespace

TEST_F(ReportsOnTheirWay, ABatchIsOneListThatBeginsWithTheGame) {
  Clock::Set(*Date::Parse("2030-05-01T12:00"));
  std::string body;
  Network::Script("https://reports.example", [&](const NetworkRequest& request) {
    body = request.body;
    return NetworkReply{.status = 200, .body = "0"};
  });
  Queue queue = NewQueue("https://reports.example");
  // Parameters without a name are numbered in their own order, so the named one between them does
  // not count: slot1, source, slot2.
  queue.Track({custom, "Gold_Earned", {{"", "a"}, {"source", "a \"rich\" uncle"}, {"", "b"}}});
  queue.Track({iap_ok, "", {}});
  queue.Commit();
  Engine::RunFrame(1);
  queue.HearAnswer();
  EXPECT_EQ(queue.DataCount(), 0);
  EXPECT_EQ(body,
            R"([{"game_id": "brisvel","game_type": "full","prov_id": "","port_id": "","user_id": "",)"
            R"("device_id": "","channel": "","phone_sys_id": "","version": "","vdsdk_version": "2.3.0",)"
            R"("lang": "","referrer": ""}, )"
            R"({"time": "2030-05-01 12:00:00", "type": "Gold_Earned", "slot1": "a", )"
            R"("source": "a \"rich\" uncle", "slot2": "b"}, )"
            R"({"time": "2030-05-01 12:00:00", "type": "iap_ok"}])");
}

TEST_F(ReportsOnTheirWay, NothingIsLostToABadServerNorToTheEndOfTheGame) {
  Application::JoinDesktop();
  std::string answer;
  std::atomic<int> asked = 0;
  Server server([&](const std::string&) { return ++asked, answer; });
  // No answer, one cut short of its promised length, a wrong status with the right body, and the
  // right status with a foreign body. None of them confirms a batch.
  const char* bad[] = {"", "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n0",
                       "HTTP/1.1 404 Not Found\r\n\r\n0",
                       "HTTP/1.1 200 OK\r\n\r\nPlease log in to the hotel"};
  for (int i = 0; i < std::ssize(bad); ++i) {
    answer = bad[i];
    Queue queue = NewQueue(server.Address("/"));
    queue.Track(Numbered(i));
    queue.Commit();
    WaitUntil([&] { return asked > i; });
    // Nothing is expected to change, so there is no condition to wait for. These turns give the
    // queue time to take in the bad answer.
    for (int frame = 0; frame < 10; ++frame) {
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
      queue.HearAnswer();
    }
    // Each round adds one report and finds those of the earlier rounds in the file, hence i + 1.
    EXPECT_EQ(queue.DataCount(), i + 1) << bad[i];
  }
  answer = "HTTP/1.1 200 OK\r\n\r\n0";
  Queue queue = NewQueue(server.Address("/"));
  queue.Commit();
  // Tracked after Commit, so it is not in the batch of four under way. The confirmation may take
  // away those four and must leave this one, in the file too.
  queue.Track(Numbered(9));
  WaitUntil([&] { return queue.HearAnswer(), queue.DataCount() < 5; });
  EXPECT_EQ(queue.DataCount(), 1) << "what came while the others were on their way has not been sent";
  EXPECT_EQ(NewQueue("").DataCount(), 1);
}

TEST_F(ReportsOnTheirWay, OnlyTheNewestWaitAndNoneThatIsCutOff) {
  Queue queue = NewQueue("");
  for (int i = 0; i < 2500; ++i) queue.Track(Numbered(i));
  EXPECT_EQ(queue.DataCount(), 1000);
  // The beginning of a report without its end, as if the game had stopped while writing. The next
  // queue must pass over it and still read the 1000 whole ones.
  Files::Append(folder.Path() + "waiting", "{\"time\": \"2030-05-01");
  Network::Script("*", {.status = 500});
  Queue next = NewQueue("https://reports.example");
  EXPECT_EQ(next.DataCount(), 1000);
  next.Commit();
  const std::string& body = Network::Sent().at(0).body;
  // Of 0 to 2499 the last 1000 remain, so 1500 is the oldest that is sent.
  EXPECT_EQ(body.find("\"1499\""), std::string::npos);
  EXPECT_NE(body.find("\"1500\""), std::string::npos);
  EXPECT_TRUE(body.ends_with("\"type\": \"2499\"}]"));
}
