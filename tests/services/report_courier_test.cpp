/*
 * Starts the game with a small file that names who is to hear of the player, then checks what
 * reaches a local file and the network. Begin must write that file before Start, as the game reads
 * it when starting. SentTo joins the bodies sent to one address.
 */
#include "engine/data/files.h"
#include "engine/data/network.h"
#include "game/core/analytics.h"
#include "game/services/services.h"
#include "tests/game_test.h"

namespace {

class ReportCourierTest : public GameTest {
 protected:
  ReportCourierTest() { atSea = true; }

  void Begin(const std::string& services) {
    Files::Write(data.Path() + Services::File, services);
    Start();
    Frames(1);
  }
  // What was sent there, without the question for the time.
  static std::string SentTo(const std::string& address) {
    std::string sent;
    for (const NetworkRequest& request : Network::Sent())
      if (request.address == address) sent += request.body;
    return sent;
  }
};

}  // namespace

TEST_F(ReportCourierTest, WhomThePlayerNamesHearsOfHim) {
  Network::Script("https://reports.example", {.status = 200, .body = "0"});
  Begin("reports-file told.txt\nreports https://reports.example\n");
  Analytics::EventJournalFirstTap();
  std::string told = Files::Read(data.Path() + "told.txt");
  EXPECT_NE(told.find(" DEF First_Open_Book {\"battles_auto_count\":0,"), std::string::npos) << told;
  EXPECT_EQ(SentTo("https://reports.example"), "");
  // The report is in the local file at once, but it goes out over the network when the game is
  // paused.
  Application::SetPaused(true);
  Frames(2);
  EXPECT_NE(SentTo("https://reports.example").find("\"type\": \"First_Open_Book\""), std::string::npos);
}

TEST_F(ReportCourierTest, WhatIsToldAtTheEndIsNotToldAgain) {
  std::string sent;
  Begin("reports https://reports.example\n");
  for (int start = 0; start < 2; ++start) {
    Network::Script(
        "https://reports.example",
        [&](const NetworkRequest& request) {
          sent += request.body;
          return NetworkReply{.status = 200, .body = "0"};
        },
        0.5f);
    // Tapped in the first round alone, while sent gathers the bodies of both. A second find would
    // mean that the report was kept after it had been delivered.
    if (start == 0) Analytics::EventJournalFirstTap();
    Restart();
  }
  size_t told = sent.find("First_Open_Book");
  EXPECT_NE(told, std::string::npos);
  EXPECT_EQ(sent.find("First_Open_Book", told + 1), std::string::npos);
}

TEST_F(ReportCourierTest, NobodyElseDoes) {
  // Written like the accepted line, but with http and another host, and nobody is made to listen.
  Begin("reports http://elsewhere.example\n");
  EXPECT_FALSE(Analytics::IsHeard());
}
