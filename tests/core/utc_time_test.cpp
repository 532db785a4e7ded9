/*
 * Checks how the game learns the true time from a time server and what it goes by when none
 * answers properly. Script lays a packet ready in the simulated network, to arrive after some
 * seconds, while UseServerOfThisMachine sends the clock to a real UDP socket held by the test. The
 * device's clock is set eleven days ahead of TrueTime, so each result shows which source it came
 * from.
 */
#include "game/core/utc_time.h"

#include <dlfcn.h>
#include <netdb.h>

#include <chrono>
#include <thread>

#include "engine/app/application.h"
#include "engine/base/time.h"
#include "engine/data/network.h"
#include "engine/scene/object.h"
#include "tests/core/frames_test.h"
#include "tests/data/port.h"

using namespace std::chrono_literals;

namespace {

constexpr const char* SlowHost = "slow.invalid";
// Atomic, because the look-up that reads and counts here runs beside the test's own thread.
std::atomic<bool> nameServerHangs = false;
std::atomic<int> slowLookUps = 0;

const Date DeviceTime(2030, 5, 1, 12), TrueTime(2030, 4, 20, 8);

// Builds an NTP answer of 48 bytes, with the version and mode in the first, the stratum in the
// second and the sending time in the last eight, highest byte first. Seconds count from 1900 and
// the shift keeps their lower 32 bits: 2040 is 4417977600, which is sent as 123010304, and the
// clock has to recognise the wrap.
std::string Packet(const Date& time, uint32_t fraction = 0, char mode = 4, char stratum = 2) {
  auto seconds = static_cast<uint64_t>((time - Date(1900, 1, 1)).TotalSeconds());
  std::string packet(48, '\0');
  packet[0] = static_cast<char>(0x18 | mode);
  packet[1] = stratum;
  for (size_t i = 0; i < 8; ++i)
    packet[40 + i] = static_cast<char>((seconds << 32 | fraction) >> (56 - 8 * i));
  return packet;
}

class UTCTimeTest : public FramesTest {
 protected:
  UTCTimeTest() {
    Clock::Set(DeviceTime);
    clock->host = "time.example";
  }

  static void Script(const Date& time, float seconds) {
    Network::Script("udp://time.example:123", {.body = Packet(time)}, seconds);
  }
  void UseServerOfThisMachine(const char* host) {
    Application::JoinDesktop();
    clock->host = host;
    clock->port = server.Number();
  }

  Ref<UTCTime> clock = Object::Create("Clock")->Add<UTCTime>();
  Port server{SOCK_DGRAM};
};

}  // namespace

// Takes the place of the system's in the whole test program, and is slow for one name alone.
extern "C" int getaddrinfo(const char* host, const char* port, const addrinfo* wanted, addrinfo** found) {
  if (host && std::string_view(host) == SlowHost) {
    ++slowLookUps;
    while (nameServerHangs) std::this_thread::sleep_for(5ms);
    host = "127.0.0.1";
  }
  // RTLD_NEXT finds the system's function behind this one; a plain call by name would end up here
  // again.
  return reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"))(host, port, wanted, found);
}

TEST_F(UTCTimeTest, OnlyAServerThatKnowsTheTimeIsBelieved) {
  UseServerOfThisMachine("127.0.0.1");
  const Date nextEra(2040, 1, 1);
  // The accepted rows come first and the third ends on TrueTime, because a refused answer must
  // leave GetTime at what was learned before. Mode 3 is a client's, stratum 0 a refusal and 16 a
  // server that is not synchronised. The largest fraction must stay at 0.999 and not round up to
  // the next second.
  struct {
    const char* name;
    std::string answer;
    std::optional<Date> time;
  } cases[] = {{"the last fraction", Packet(TrueTime, 0xFFFFFFFF), TrueTime + TimeSpan::FromSeconds(0.999)},
               {"after 2036", Packet(nextEra), nextEra},
               {"with a signature behind it", Packet(TrueTime) + std::string(20, 's'), TrueTime},
               {"a refusal", Packet(nextEra, 0, 4, 0)},
               {"a server without a clock", Packet(nextEra, 0, 4, 16)},
               {"another client", Packet(nextEra, 0, 3)},
               {"no stamp", Packet(Date(1900, 1, 1))},
               {"cut off", Packet(nextEra).substr(0, 47)},
               {"garbage", std::string(48, '\xFF')}};
  for (auto& c : cases) {
    // Also checks the question: a first byte for version 3 and client mode, then 47 zeros. The
    // thread is joined at the end of each round, so the answers of two rows cannot mix.
    std::jthread answering([&] { EXPECT_EQ(server.AnswerPacket(c.answer), "\x1B" + std::string(47, '\0')); });
    // Starts as the opposite of what is expected, so that a flag left untouched fails the test.
    UTCTime::timeFromNetwork = !c.time;
    EXPECT_EQ(UTCTime::CurrentUTCTime().Print("yyyy-MM-dd HH:mm:ss"),
              c.time.value_or(DeviceTime).Print("yyyy-MM-dd HH:mm:ss"))
        << c.name;
    EXPECT_EQ(UTCTime::timeFromNetwork, c.time.has_value()) << c.name;
    EXPECT_NEAR((UTCTime::GetTime() - c.time.value_or(TrueTime)).TotalMilliseconds(), 0, 0.1) << c.name;
  }
}

TEST_F(UTCTimeTest, ASilentServerLeavesTheDevicesClock) {
  UseServerOfThisMachine("127.0.0.1");
  UTCTime::timeFromNetwork = true;
  EXPECT_EQ(UTCTime::CurrentUTCTime(), DeviceTime);
  EXPECT_FALSE(UTCTime::timeFromNetwork);
}

TEST_F(UTCTimeTest, ANameServerThatHangsHoldsUpNoFrameAndItsLateAnswerCounts) {
  UseServerOfThisMachine(SlowHost);
  slowLookUps = 0;
  nameServerHangs = true;
  // Waiting for the name would never end; waiting a second each time would take five minutes.
  auto start = std::chrono::steady_clock::now();
  for (int minute = 0; minute < 150; ++minute) {
    // Just over a minute passes each time, so every round is due to ask again; still, only one
    // look-up may be started while the first hangs.
    Engine::RunFrame(61);
    UTCTime::Refresh();
  }
  EXPECT_LT(std::chrono::steady_clock::now() - start, 100s);
  EXPECT_EQ(UTCTime::CurrentUTCTime(), Clock::UtcNow());
  EXPECT_EQ(slowLookUps, 1);

  nameServerHangs = false;
  server.AnswerPacket(Packet(TrueTime));
  // The late answer is taken up in a frame, so frames must go on; the loop allows about ten
  // seconds for it.
  for (int i = 0; i < 2000 && !UTCTime::timeFromNetwork; ++i) {
    std::this_thread::sleep_for(5ms);
    Frames(1);
  }
  EXPECT_NEAR((UTCTime::GetTime() - TrueTime).TotalSeconds(), 0, 0.001);
}

TEST_F(UTCTimeTest, AsksEveryRealMinuteUntilItKnows) {
  // With the scale at 0 game time stands still, so the minute has to be counted in real time. The
  // second request goes out at 60 s and is answered; at 259 s the clock is 199 s past TrueTime.
  Time::SetScale(0);
  Seconds(59);
  EXPECT_EQ(Network::Sent().size(), 1u);
  EXPECT_EQ(UTCTime::GetTime(), Clock::UtcNow());
  Script(TrueTime, 0.1f);
  Seconds(200);
  EXPECT_EQ(Network::Sent().size(), 2u);
  EXPECT_NEAR((UTCTime::GetTime() - TrueTime).TotalSeconds(), 199, 0.5);
}

TEST_F(UTCTimeTest, AClockThatWasMovedIsFoundOut) {
  Script(TrueTime, 0.5f);
  EXPECT_EQ(UTCTime::CurrentUTCTime(), TrueTime);
  Clock::Set(DeviceTime + TimeSpan::FromHours(1));
  // At first the time follows the moved clock. Within the next second the jump is noticed and the
  // server asked again; its answer takes 0.5 s, which leaves about 0.5 s to have passed since
  // TrueTime.
  EXPECT_EQ(UTCTime::GetTime(), TrueTime + TimeSpan::FromHours(1));
  Seconds(1);
  EXPECT_NEAR((UTCTime::GetTime() - TrueTime).TotalSeconds(), 0.5, 0.1);

  // Unlike the 0.5 s above, 1.5 s is longer than CurrentUTCTime waits, so it falls back on the
  // device's clock.
  Script(TrueTime, 1.5f);
  EXPECT_EQ(UTCTime::CurrentUTCTime(), Clock::UtcNow());
  EXPECT_FALSE(UTCTime::timeFromNetwork);
}
