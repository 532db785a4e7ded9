// What a relay spends on 250 full rooms, in each of which four captains sail four ships each, and what that
// sends through everybody's line.

#include <enet/enet.h>
#include <sys/resource.h>

#include <chrono>
#include <cstdio>
#include <memory>
#include <thread>

#include "engine/app/background_program.h"
#include "game/online/room_messages.h"
#include "relay/talk.h"

namespace {

constexpr int Rooms = 250, CaptainsInRoom = 4, Ships = 4;
constexpr int Captains = Rooms * CaptainsInRoom;
// Must divide Captains evenly: 1000 / 25 gives 40 houses. It is no multiple of the four in a room,
// so some rooms span two houses: captain 24, the last of the first house, shares room 6 with
// captains 25 to 27 of the next.
constexpr int InHouse = 25;  // captains that share an address, and so a socket here
constexpr int FramesPerSecond = 60, Seconds = 20;
constexpr uint16_t Port = 24817;  // leaves the usual one to those who play

// 127.0.1.1 and so on: all of them are this machine.
ENetAddress AddressOf(int house) {
  // The added 1 keeps the last byte of house 0 from being zero. Port 0 lets the system pick a free
  // one.
  return {ENET_HOST_TO_NET_32(0x7F000100u + static_cast<unsigned>(house) + 1), 0};
}
const ENetAddress RelayIsAt{ENET_HOST_TO_NET_32(INADDR_LOOPBACK), Port};

// The pass from the latest answer, 0 while there is none. It is global because ENet takes the
// intercept as a plain function pointer, so the lambda that fills it can capture nothing.
uint32_t lastPass = 0;

// Some captains, each with a line of his own to the relay.
class House {
 public:
  explicit House(int number) : firstCaptain(number * InHouse) {
    ENetAddress address = AddressOf(number);
    host.reset(enet_host_create(&address, InHouse, 2, 0, 0));
    // ENet offers each datagram here before it parses it: 1 means that it was an answer to a hail
    // and is used up, 0 leaves it to ENet.
    host->intercept = [](ENetHost* host, ENetEvent*) {
      auto hailed = ReadHailed({reinterpret_cast<const char*>(host->receivedData), host->receivedDataLength});
      if (hailed) lastPass = std::get<HailAnswer>(*hailed).pass;
      return hailed ? 1 : 0;
    };
    std::string hail = Write(Hail{1, "bench", ""});
    ENetBuffer buffer{hail.data(), hail.size()};
    // Hails again after each wait of 20 ms, since a datagram can get lost and the relay may still
    // be starting. Setting 0 first keeps a house from going on with the pass of the one before.
    for (lastPass = 0; lastPass == 0;) {
      enet_socket_send(host->socket, &RelayIsAt, &buffer, 1);
      enet_host_service(host.get(), nullptr, 20);
    }
    for (int i = 0; i < InHouse; ++i) enet_host_connect(host.get(), &RelayIsAt, 2, lastPass);
  }

  void Sail(int frame) {
    // 7 has no factor in common with 60, so the shift spreads the captains over all frames of a
    // second: captain 0 sends poses in frame 0, captain 1 in frame 5, as 5 + 7 = 12.
    for (int i = 0; i < InHouse; ++i)
      if (inRoom[i]) Tell(i, frame + (firstCaptain + i) * 7);
    ENetEvent event;
    while (enet_host_service(host.get(), &event, 0) > 0) {
      // ENet keeps the peers in one array, so the distance from its start is the captain's number
      // within the house.
      auto captain = static_cast<int>(event.peer - host->peers);
      if (event.type == ENET_EVENT_TYPE_CONNECT) Enter(captain);
      if (event.type == ENET_EVENT_TYPE_DISCONNECT) inRoom[captain] = false;
      if (event.type != ENET_EVENT_TYPE_RECEIVE) continue;
      FromRelay told =
          ReadFromRelay({reinterpret_cast<const char*>(event.packet->data), event.packet->dataLength});
      if (std::get_if<RoomEntered>(&told)) inRoom[captain] = true;
      if (std::get_if<CaptainSaid>(&told)) ++heard;
      enet_packet_destroy(event.packet);
    }
    enet_host_flush(host.get());
  }

  int InRooms() const { return static_cast<int>(std::count(inRoom, inRoom + InHouse, true)); }
  // With what IP and UDP put around each packet.
  double Sent() const { return host->totalSentData + 28.0 * host->totalSentPackets; }
  // An IPv4 header takes 20 bytes and a UDP header 8; ENet's totals count only what is inside.
  double Received() const { return host->totalReceivedData + 28.0 * host->totalReceivedPackets; }

  long heard = 0;

 private:
  // ENet orders each channel by itself, so what is sent unreliably on channel 1 never waits for a
  // resend on channel 0. The packet gets its own copy of the bytes, which may therefore be local.
  void Say(int captain, const FromGame& message, RoomService::Delivery delivery) {
    std::string bytes = Write(message);
    bool isCertain = delivery == RoomService::Delivery::Certain;
    enet_peer_send(&host->peers[captain], isCertain ? 0 : 1,
                   enet_packet_create(bytes.data(), bytes.size(), isCertain ? ENET_PACKET_FLAG_RELIABLE : 0));
  }

  // Captains whose overall numbers give the same quotient name the same room: 24 to 27 all ask for
  // "Room 6". Nobody counts as inside until Sail reads RoomEntered.
  void Enter(int captain) {
    EnterRoom wish{.way = EnterRoom::Way::NewRoom,
                   .room = "Room " + std::to_string((firstCaptain + captain) / CaptainsInRoom),
                   .playersMax = CaptainsInRoom,
                   .version = "bench",
                   .captain = "Captain"};
    Say(captain, wish, RoomService::Delivery::Certain);
  }

  // Takes a frame already shifted for this captain. Each ship sends five poses and one description
  // a second, so a captain sends 4 * 6 = 24 messages and should hear 3 * 24 = 72 from the others.
  void Tell(int captain, int frame) {
    auto tell = [&](const RoomMessage& message) {
      std::string text = RoomMessages::Write(message);
      // The colons pick the message type Say, which the method of the same name hides here.
      Say(captain, ::Say{text}, RoomMessages::DeliveryOf(message));
    };
    for (int ship = 0; ship < Ships; ++ship) {
      if (frame % (FramesPerSecond / 5) == 0) tell(ShipPose{.UniqueID = captain * Ships + ship});
      if (frame % FramesPerSecond == 0) tell(ShipDescription{.UniqueID = captain * Ships + ship});
    }
  }

  int firstCaptain;
  std::unique_ptr<ENetHost, void (*)(ENetHost*)> host{nullptr, &enet_host_destroy};
  bool inRoom[InHouse] = {};
};

// RUSAGE_CHILDREN covers only children that have ended and been waited for, so the relay must be
// ended before this is called. It adds user and kernel time over their whole run.
double CpuOfEnded() {
  rusage usage;
  getrusage(RUSAGE_CHILDREN, &usage);
  auto seconds = [](const timeval& time) {
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_usec) * 1e-6;
  };
  return seconds(usage.ru_utime) + seconds(usage.ru_stime);
}

}  // namespace

int main() {
  BackgroundProgram relay;
  relay.Start("../relay", {"--with-game", "--at", "127.0.0.1:" + std::to_string(Port)});
  std::vector<std::unique_ptr<House>> houses;
  for (int i = 0; i < Captains / InHouse; ++i) houses.push_back(std::make_unique<House>(i));

  auto sum = [&](auto value) {
    double all = 0;
    for (const auto& house : houses) all += value(*house);
    return all;
  };
  auto inRooms = [&] { return sum([](const House& house) { return house.InRooms(); }); };
  auto next = std::chrono::steady_clock::now();
  int frame = 0;
  auto sail = [&] {
    for (const auto& house : houses) house->Sail(frame);
    ++frame;
    // Deadlines follow from each other and not from the present time, so a late frame is made up
    // for by shorter sleeps afterwards.
    next += std::chrono::microseconds(1'000'000 / FramesPerSecond);
    std::this_thread::sleep_until(next);
  };
  while (inRooms() < Captains) sail();

  auto sent = [&] { return sum([](const House& house) { return house.Sent(); }); };
  auto received = [&] { return sum([](const House& house) { return house.Received(); }); };
  auto heard = [&] { return sum([](const House& house) { return house.heard; }); };
  // Taken once all rooms are full, so that the differences below leave out the traffic of
  // connecting and entering.
  double sentBefore = sent(), receivedBefore = received(), heardBefore = heard();
  auto start = std::chrono::steady_clock::now();
  for (int i = 0; i < Seconds * FramesPerSecond; ++i) sail();
  double time = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  double up = (sent() - sentBefore) / time / Captains, down = (received() - receivedBefore) / time / Captains;
  double messages = (heard() - heardBefore) / time / Captains;
  double stayed = inRooms();
  relay.End();
  std::printf(
      "relay: %.0f %% of a core for %.0f captains in %d rooms; each of them %.1f kB/s up, %.1f kB/s down, "
      "%.0f of %d messages a second\n",
      CpuOfEnded() / time * 100, stayed, Rooms, up / 1000, down / 1000, messages,
      (CaptainsInRoom - 1) * Ships * 6);
}
