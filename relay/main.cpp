// The program that lets captains meet, alone on a machine or started by a game. It tells how many there are,
// and nothing else.

#include <enet/enet.h>
#include <signal.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstring>
#include <iostream>
#include <random>
#include <thread>

#include "engine/base/text.h"
#include "relay/address.h"
#include "relay/passes.h"
#include "relay/relay.h"

namespace {

constexpr const char* Help = R"(relay [OPTION...]

Lets captains of Brisvel meet. Its port has to be open for UDP.

  --at ADDRESS:PORT  listens there alone, instead of everywhere on port 24816
  --captains NUMBER  has places for so many, instead of 4000
  --with-game        ends with the program that has started it
)";

struct Options {
  std::optional<RelayAddress> at;
  int captains = 4000;
  bool endsWithGame = false;
};

volatile sig_atomic_t isOver = false;

double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

uint64_t Draw() {
  static std::random_device device;
  return static_cast<uint64_t>(device()) << 32 | device();
}

// Whether it brings a part of a longer message. ENet keeps room for all parts as soon as it sees one, and no
// message of ours is so long.
bool HoldsPieces(std::string_view packet) {
  ENetProtocolHeader header;
  if (packet.size() < sizeof header) return false;
  std::memcpy(&header, packet.data(), sizeof header);
  bool hasTime = ENET_NET_TO_HOST_16(header.peerID) & ENET_PROTOCOL_HEADER_FLAG_SENT_TIME;
  packet.remove_prefix(hasTime ? sizeof header : offsetof(ENetProtocolHeader, sentTime));

  while (!packet.empty()) {
    auto command = static_cast<enet_uint8>(packet[0] & ENET_PROTOCOL_COMMAND_MASK);
    size_t size = enet_protocol_command_size(command);
    if (size == 0 || size > packet.size()) return false;
    switch (command) {
      case ENET_PROTOCOL_COMMAND_SEND_FRAGMENT:
      case ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE_FRAGMENT:
        return true;
      case ENET_PROTOCOL_COMMAND_SEND_RELIABLE:
      case ENET_PROTOCOL_COMMAND_SEND_UNRELIABLE:
      case ENET_PROTOCOL_COMMAND_SEND_UNSEQUENCED: {
        // Its last number tells how much follows it.
        enet_uint16 length;
        std::memcpy(&length, packet.data() + size - sizeof length, sizeof length);
        size += ENET_NET_TO_HOST_16(length);
      }
    }
    packet.remove_prefix(std::min(size, packet.size()));
  }
  return false;
}

// The relay's rules, and the sockets for them.
class Station : Relay::Lines {
 public:
  explicit Station(const Options& options);
  ~Station();
  Station(const Station&) = delete;

  bool IsOpen() const { return host; }
  void Serve();

 private:
  // Friends in one house have the same address, and so have many phones of one provider.
  static constexpr size_t LinesFromOneAddress = 32;

  void Send(const std::vector<int>& lines, std::string_view message, bool isCertain) override;
  void Cut(int line) override { enet_peer_disconnect_now(&host->peers[line], 0); }

  void OnEvent(const ENetEvent& event);
  void TellNews();
  // Sees what arrives before ENet does. 1 when that shall not see it at all.
  int Intercept();
  bool MayOpenLine() const;
  void CutSender();
  void AnswerHail(const Hail& hail);

  ENetHost* host = nullptr;
  Relay relay{*this, &Draw};
  Passes passes{Draw(), Draw()};
  size_t mostCaptains = 0;
  double nextNews = Now();
};

Station* station = nullptr;

Station::Station(const Options& options) {
  ENetAddress address{ENET_HOST_ANY, RelayPort};
  if (options.at) {
    address.port = options.at->port;
    if (enet_address_set_host(&address, options.at->machine.c_str()) != 0) return;
  }
  host = enet_host_create(&address, static_cast<size_t>(options.captains), RelayChannel::Count, 0, 0);
  if (!host) return;
  host->duplicatePeers = LinesFromOneAddress;
  // A little more than the rules allow, so that they see it.
  host->maximumPacketSize = 2 * RelayLimits::Message;
  host->maximumWaitingData = 2 * RelayLimits::PerSecond;
  // What arrives while the machine is busy waits there. The system gives as much of it as it likes to.
  for (ENetSocketOption buffer : {ENET_SOCKOPT_RCVBUF, ENET_SOCKOPT_SNDBUF})
    enet_socket_set_option(host->socket, buffer, 4 << 20);
  station = this;
  host->intercept = [](ENetHost*, ENetEvent*) { return station->Intercept(); };
}

Station::~Station() {
  if (!host) return;
  for (size_t line = 0; line < host->peerCount; ++line) enet_peer_disconnect_now(&host->peers[line], 0);
  enet_host_destroy(host);
}

void Station::Serve() {
  // Sleeps until somebody speaks, and then a moment longer: what comes together is passed on together.
  constexpr int longestSleep = 100;  // milliseconds: ENet repeats what got lost
  constexpr auto moment = std::chrono::milliseconds(5);
  enet_uint32 condition = ENET_SOCKET_WAIT_RECEIVE | ENET_SOCKET_WAIT_INTERRUPT;
  enet_socket_wait(host->socket, &condition, longestSleep);
  if (condition & ENET_SOCKET_WAIT_RECEIVE) std::this_thread::sleep_for(moment);

  ENetEvent event;
  while (enet_host_service(host, &event, 0) > 0) OnEvent(event);
  relay.OnTime(Now());
  enet_host_flush(host);
  TellNews();
}

// Once an hour, for whoever wonders whether the machine is still large enough.
void Station::TellNews() {
  constexpr double hour = 3600;
  mostCaptains = std::max(mostCaptains, host->connectedPeers);
  if (Now() < nextNews) return;
  if (mostCaptains > 0) std::cout << "Captains in the last hour: " << mostCaptains << " at once" << std::endl;
  mostCaptains = 0;
  nextNews = Now() + hour;
}

void Station::OnEvent(const ENetEvent& event) {
  int line = static_cast<int>(event.peer - host->peers);
  switch (event.type) {
    case ENET_EVENT_TYPE_CONNECT:
      // Who hears nothing for so long is gone.
      enet_peer_timeout(event.peer, 0, 5000, 15000);
      return relay.OnOpened(line, Now());
    case ENET_EVENT_TYPE_DISCONNECT:
      return relay.OnClosed(line, Now());
    case ENET_EVENT_TYPE_RECEIVE: {
      std::unique_ptr<ENetPacket, void (*)(ENetPacket*)> packet(event.packet, &enet_packet_destroy);
      std::string_view message(reinterpret_cast<const char*>(packet->data), packet->dataLength);
      return relay.OnHeard(line, message, event.channelID == RelayChannel::Certain, Now());
    }
    case ENET_EVENT_TYPE_NONE:
      return;
  }
}

void Station::Send(const std::vector<int>& lines, std::string_view message, bool isCertain) {
  ENetPacket* packet =
      enet_packet_create(message.data(), message.size(), isCertain ? ENET_PACKET_FLAG_RELIABLE : 0);
  for (int line : lines)
    enet_peer_send(&host->peers[line], isCertain ? RelayChannel::Certain : RelayChannel::Latest, packet);
  if (packet->referenceCount == 0) enet_packet_destroy(packet);
}

int Station::Intercept() {
  std::string_view bytes(reinterpret_cast<const char*>(host->receivedData), host->receivedDataLength);
  if (std::optional<Hailed> hailed = ReadHailed(bytes)) {
    if (auto* hail = std::get_if<Hail>(&*hailed)) AnswerHail(*hail);
    return 1;
  }
  if (HoldsPieces(bytes)) {
    CutSender();
    return 1;
  }
  return MayOpenLine() ? 0 : 1;
}

void Station::CutSender() {
  ENetProtocolHeader header;
  std::memcpy(&header, host->receivedData, sizeof header);
  size_t line = ENET_NET_TO_HOST_16(header.peerID) & ENET_PROTOCOL_MAXIMUM_PEER_ID;
  if (line >= host->peerCount) return;
  const ENetAddress &known = host->peers[line].address, &sender = host->receivedAddress;
  if (host->peers[line].state != ENET_PEER_STATE_CONNECTED || known.host != sender.host ||
      known.port != sender.port)
    return;
  relay.OnClosed(static_cast<int>(line), Now());
  Cut(static_cast<int>(line));
}

// ENet answers whoever wants a line several times. So he has to show first that he is where he says.
bool Station::MayOpenLine() const {
  ENetProtocolHeader header;
  if (host->receivedDataLength < sizeof header) return false;
  std::memcpy(&header, host->receivedData, sizeof header);
  int peer = ENET_NET_TO_HOST_16(header.peerID);
  if ((peer & ENET_PROTOCOL_MAXIMUM_PEER_ID) != ENET_PROTOCOL_MAXIMUM_PEER_ID) return true;

  ENetProtocolConnect wish;
  if (!(peer & ENET_PROTOCOL_HEADER_FLAG_SENT_TIME) ||
      host->receivedDataLength != sizeof header + sizeof wish)
    return false;
  std::memcpy(&wish, host->receivedData + sizeof header, sizeof wish);
  return passes.IsGood(ENET_NET_TO_HOST_32(wish.data), host->receivedAddress.host, Now());
}

void Station::AnswerHail(const Hail& hail) {
  std::string answer = Write(HailAnswer{hail.number, passes.For(host->receivedAddress.host, Now()),
                                        relay.WelcomeTo(hail.room, hail.version)});
  if (answer.size() > host->receivedDataLength) return;
  ENetBuffer buffer{answer.data(), answer.size()};
  enet_socket_send(host->socket, &host->receivedAddress, &buffer, 1);
}

std::optional<Options> ReadOptions(int count, char** words) {
  Options options;
  for (int i = 1; i < count; ++i) {
    std::string_view word = words[i], value = i + 1 < count ? words[i + 1] : "";
    if (word == "--with-game") {
      options.endsWithGame = true;
      continue;
    }
    ++i;
    if (word == "--at") {
      options.at = RelayAddress::Parse(value);
      if (!options.at) return {};
    } else if (word == "--captains") {
      options.captains = ParseInt(value).value_or(0);
      if (options.captains < 1 || options.captains >= ENET_PROTOCOL_MAXIMUM_PEER_ID) return {};
    } else {
      return {};
    }
  }
  return options;
}

}  // namespace

int main(int count, char** words) {
  std::optional<Options> options = ReadOptions(count, words);
  if (!options) {
    std::cerr << Help;
    return 2;
  }
  pid_t game = getppid();
  for (int ending : {SIGTERM, SIGINT, SIGHUP})
    if (signal(ending, [](int) { isOver = true; }) == SIG_IGN) signal(ending, SIG_IGN);

  Station station(*options);
  if (!station.IsOpen()) {
    std::cerr << "The relay cannot listen there. Perhaps another one does already." << std::endl;
    return 1;
  }
  std::cout << "Captains can meet here." << std::endl;
  while (!isOver && !(options->endsWithGame && getppid() != game)) station.Serve();
}
