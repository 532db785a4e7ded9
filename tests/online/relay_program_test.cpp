// The program `relay`, and games that reach it by real sockets, on this machine alone.

#include <enet/enet.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cstdio>
#include <fstream>
#include <iterator>
#include <thread>

#include "engine/app/application.h"
#include "engine/app/background_program.h"
#include "engine/base/time.h"
#include "engine/data/files.h"
#include "game/online/enet_wire.h"
#include "tests/data/port.h"
#include "tests/online/captain.h"

namespace {

// Starts the relay on its own port and returns once the port is listed as in use, or after some
// ten seconds. The port and address are declared before the program and are ready when the
// constructor's body starts it.
class RunningRelay {
 public:
  RunningRelay() {
    program.Start("relay", {"--with-game", "--at", address});
    for (int time = 0; time < 1000 && !Listens(); ++time)
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  ~RunningRelay() { End(); }

  // A test may end the relay early, and the destructor does it again, so BackgroundProgram::End
  // must bear a second call.
  void End() { program.End(); }

  const int port = Port(SOCK_DGRAM).Number();
  const std::string address = "127.0.0.1:" + ToText(port);

 private:
  bool Listens() const {
    char entry[16];
    // Linux lists ports there as four capital hex digits: 24000 is sought as ":5DC0 0".
    std::snprintf(entry, sizeof entry, ":%04X 0", port);
    std::ifstream sockets("/proc/net/udp");
    return std::string(std::istreambuf_iterator(sockets), {}).find(entry) != std::string::npos;
  }

  BackgroundProgram program;
};

class RelayProgram : public testing::Test {
 protected:
  // Runs when the member relay is already up, and before a test makes its friends. Regions count
  // the lines of this file from 1.
  RelayProgram() { Files::Write(services, "relay " + relay.address + " Harbour\n"); }
  ~RelayProgram() override { Files::Delete(services); }

  // All that he hears until this is among it, or for ten seconds.
  static std::string Until(const std::string& news, Captain& captain) {
    std::string heard;
    constexpr int frame = 10;
    // The news is sought anywhere in the text, so "connected" is also found in "disconnected".
    // Tests compare the whole answer to tell them apart.
    for (int time = 0; time < 10'000 && heard.find(news) == std::string::npos; time += frame) {
      std::this_thread::sleep_for(std::chrono::milliseconds(frame));
      // No game loop runs here, so the frame clock is moved by hand, in seconds: 0.01 for the 10
      // ms just slept.
      FrameClock::BeginFrame(frame * 1e-3);
      if (std::string more = captain.Hear(); !more.empty()) heard += (heard.empty() ? "" : ", ") + more;
    }
    return heard;
  }

  const std::string services = Application::DataFolder() + "services.txt";
  RunningRelay relay;
};

struct Friend final : Captain {
  explicit Friend(const std::string& name, int region = 1)
      : Captain(name, "7", std::make_unique<EnetWire>(), region) {}
};

}  // namespace

TEST_F(RelayProgram, BringsCaptainsTogetherAndBackAfterACut) {
  Friend ann("Ann"), bob("Bob");
  EXPECT_EQ(Until("connected", ann), "connected");
  EXPECT_EQ(Until("connected", bob), "connected");
  EXPECT_EQ(ann.rooms.RegionName(), "Harbour");
  ann.Create("Sunny Bay");
  EXPECT_EQ(Until("in", ann), "in Sunny Bay as 1");
  bob.Join("Sunny Bay");
  EXPECT_EQ(Until("in", bob), "in Sunny Bay as 2");
  EXPECT_EQ(Until("Bob", ann), "+Bob");
  for (auto delivery : {RoomService::Delivery::Certain, RoomService::Delivery::Latest}) {
    bob.rooms.Send("ahoy", delivery);
    bob.Hear();
    EXPECT_EQ(Until("ahoy", ann), "2: ahoy");
  }

  // Bob says too much at once.
  std::string much(RoomService::LongestMessage, 'x');
  // Nothing is polled between these sends, so forty messages of the greatest length pile up at
  // once, and the relay is expected to drop the line.
  for (int i = 0; i < 40; ++i) bob.rooms.Send(much, RoomService::Delivery::Certain);
  EXPECT_EQ(Until("disconnected", bob), "out, disconnected");
  // Only the end is compared, because some of Bob's long messages may reach Ann before he is gone.
  EXPECT_TRUE(Until("-Bob", ann).ends_with("-Bob"));
  bob.rooms.Connect(1, "7", "Bob");
  Until("connected", bob);
  bob.rooms.JoinAnyRoom(4);
  // The number 2 was freed when Bob was cut off, so he gets it again.
  EXPECT_EQ(Until("in", bob), "in Sunny Bay as 2");

  EXPECT_EQ(Until("Bob", ann), "+Bob");

  relay.End();
  EXPECT_EQ(Until("disconnected", ann), "out, disconnected");
  ann.rooms.Connect(1, "7", "Ann");
  EXPECT_EQ(Until("connected", ann), "disconnected") << "nobody answers";
}

// Else it would send to whomever a liar names.
TEST_F(RelayProgram, DoesNotAnswerWhoeverOpensALineWithoutAPass) {
  Friend ann("Ann");
  Until("connected", ann);
  ENetHost* stranger = enet_host_create(nullptr, 1, 2, 0, 0);
  // ENet wants the host in network byte order but the port in the machine's own.
  ENetAddress address{ENET_HOST_TO_NET_32(INADDR_LOOPBACK), static_cast<uint16_t>(relay.port)};
  enet_host_connect(stranger, &address, 2, 12345);
  ENetEvent event;
  EXPECT_EQ(enet_host_service(stranger, &event, 700), 0);
  // Not one byte may come back, not even a refusal. Ann's connection before this shows that the
  // relay was up, so the silence is its choice.
  EXPECT_EQ(stranger->totalReceivedData, 0u);
  enet_host_destroy(stranger);
}

// ENet would keep room for all the other pieces.
TEST_F(RelayProgram, CutsOffWhoeverSendsAPieceOfALongMessage) {
  auto wire = std::make_unique<EnetWire>();
  // The captain takes over the wire below; this reference stays good as long as he lives, and lets
  // the test speak past RelayedRooms.
  EnetWire& line = *wire;
  Friend ann("Ann");
  Captain bob("Bob", "7", std::move(wire), 1);
  Until("connected", ann);
  Until("connected", bob);
  ann.Create("Sunny Bay");
  Until("in", ann);
  bob.Join("Sunny Bay");
  Until("in", bob);
  // 3000 bytes are more than ENet puts in one packet, so it sends them in pieces.
  line.Say(std::string(3000, 'x'), RoomService::Delivery::Certain);
  EXPECT_EQ(Until("disconnected", bob), "out, disconnected");
  EXPECT_EQ(Until("-Bob", ann), "+Bob, -Bob");
}

TEST_F(RelayProgram, NamedRoomsAreSoughtOnAllRelays) {
  RunningRelay farRelay;
  Files::Write(services, "relay " + relay.address + " Harbour\nrelay " + farRelay.address + " Far Harbour\n");
  Friend ann("Ann", 0), bob("Bob", 2);
  Until("connected", ann);
  Until("connected", bob);
  EXPECT_EQ(ann.rooms.RegionName(), "Harbour");
  ann.Create("Elsewhere");
  Until("in", ann);
  bob.Create("Sunny Bay");
  EXPECT_EQ(Until("in", bob), "in Sunny Bay as 1");
  // The room is on the other relay, so Ann must be moved there; the region name checked below
  // shows that she was.
  ann.Join("Sunny Bay");
  EXPECT_EQ(Until("in", ann), "in Sunny Bay as 2");
  EXPECT_EQ(ann.rooms.RegionName(), "Far Harbour");
}

TEST_F(RelayProgram, GivesOneAddressSoManyLinesOnly) {
  List<std::unique_ptr<Friend>> friends;
  for (int i = 0; i < 33; ++i) friends.push_back(std::make_unique<Friend>("Ann"));
  auto connected = [&] {
    return std::count_if(friends.begin(), friends.end(),
                         [](const auto& one) { return one->rooms.IsConnected(); });
  };
  int most = 32;
  // The last one gets half a second more.
  for (int time = 0, more = 0; time < 1000 && more < 50; ++time) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    FrameClock::BeginFrame(0.01);
    for (auto& one : friends) one->Hear();
    // Adds 0 or 1 each round, so fifty rounds of 10 ms with the full number end the wait. With >=,
    // a 33rd line also counts, and the check after the loop then fails.
    more += connected() >= most;
  }
  EXPECT_EQ(connected(), most);
}
