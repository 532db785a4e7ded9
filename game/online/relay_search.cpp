/*
 * Finds relays by hailing them with datagrams and collecting the answers. The constructor gathers
 * the places to ask, and threads look up the names among them. Poll has to be called again and
 * again: it hails, reads what has come into `found`, and sets `isOver` when there is nobody left
 * to wait for or the time is up. After that First picks by rank alone, WithRoom by the welcome and
 * then by rank.
 */
#include "game/online/relay_search.h"

#include <algorithm>
#include <atomic>
#include <random>
#include <thread>

#include "engine/app/application.h"
#include "engine/base/time.h"
#include "game/loc/v_localization.h"
#include "game/online/own_network.h"
#include "game/online/own_relay.h"
#include "relay/address.h"

namespace {

// Seconds.
constexpr double BetweenHails = 0.25;
// Nobody knows how many relays the house has, so its answers get a fixed time.
constexpr double LongestInHouse = 0.5;
constexpr double Longest = 1.5;

// The lower, the better. Regions count on from FirstRegion: the third in the list has rank 3 + 2 =
// 5.
enum Rank { ThisMachine, TypedAddress, OwnHouse, FirstRegion };

const uint32_t Loopback = ENET_HOST_TO_NET_32(INADDR_LOOPBACK);

bool IsSame(const ENetAddress& a, const ENetAddress& b) { return a.host == b.host && a.port == b.port; }

}  // namespace

// Shared with the thread that looks up its name, so it may outlive the search. The thread writes
// `address` before it sets `state`; others read the host only once that is Known.
struct RelaySearch::Place {
  int rank;
  std::string region;
  std::string machine;
  ENetAddress address{};
  enum State { Unknown, Known, Lost };
  std::atomic<State> state{Unknown};  // of the address

  void LookUp() { state = enet_address_set_host(&address, machine.c_str()) == 0 ? Known : Lost; }
};

RelaySearch::RelaySearch(int region, const std::string& version, const std::string& room)
    : number(std::random_device()()),
      socket(enet_socket_create(ENET_SOCKET_TYPE_DATAGRAM)),
      start(Time::Real()) {
  // Written once and sent again with each round. The random number tells answers to this search
  // from those to another.
  hail = Write(Hail{number, version, room});
  enet_socket_set_option(socket, ENET_SOCKOPT_NONBLOCK, 1);
  enet_socket_set_option(socket, ENET_SOCKOPT_BROADCAST, 1);

  List<Relays::Region> regions = Relays::Regions();
  // Regions are counted from 1. A valid choice asks that relay alone; 0 or a number beyond the
  // list asks all of them, with the typed address and, on a desktop, the house.
  if (region > 0 && region <= regions.Count()) {
    Add(FirstRegion, regions[region - 1].address, regions[region - 1].name);
    return;
  }
  asksHouse = Application::IsOnDesktop();
  if (std::string typed = Relays::TypedAddress(); !typed.empty()) Add(TypedAddress, typed, typed);
  for (int i = 0; i < regions.Count(); ++i) Add(FirstRegion + i, regions[i].address, regions[i].name);
}

RelaySearch::~RelaySearch() { enet_socket_destroy(socket); }

void RelaySearch::Add(int rank, const std::string& text, const std::string& region) {
  std::optional<RelayAddress> address = RelayAddress::Parse(text);
  // Text that can't be read as an address is left out, and the search goes on with the others.
  if (!address) return;
  auto place = std::make_shared<Place>();
  place->rank = rank;
  place->region = region;
  place->machine = address->machine;
  place->address.port = address->port;
  places.push_back(place);
  // To look up a name may take seconds. Nobody waits for this thread.
  if (enet_address_set_host_ip(&place->address, place->machine.c_str()) == 0)
    place->state = Place::Known;
  else
    std::thread([place] { place->LookUp(); }).detach();
}

void RelaySearch::Poll() {
  if (isOver) return;
  double passed = Time::Real() - start;
  // Rounds are due at 0, 0.25, 0.5 seconds and so on. If the first Poll after round one comes at
  // 0.6, it sends one round and the next Poll another; the fourth waits until 0.75.
  if (passed >= hails * BetweenHails) {
    HailAll();
    ++hails;
  }
  Hear();
  bool waits = asksHouse && passed < LongestInHouse;
  // A name still being looked up is waited for as well; one that can't be found is not.
  for (const auto& place : places) waits |= place->state != Place::Lost && !HasAnswered(place->rank);
  isOver = !waits || passed > Longest;
}

bool RelaySearch::HasAnswered(int rank) const {
  // A rank is enough, since no two places have the same one.
  return std::any_of(found.begin(), found.end(), [=](const Relay& relay) { return relay.rank == rank; });
}

void RelaySearch::HailAll() {
  auto send = [this](const ENetAddress& address) {
    ENetBuffer buffer{hail.data(), hail.size()};
    enet_socket_send(socket, &address, &buffer, 1);
  };
  for (const auto& place : places)
    if (place->state == Place::Known && !HasAnswered(place->rank)) send(place->address);
  if (!asksHouse) return;
  // ToEverybody leaves out loopback, so a relay on this machine is hailed separately.
  send({Loopback, RelayPort});
  for (uint32_t network : OwnNetwork::ToEverybody()) send({network, RelayPort});
}

void RelaySearch::Hear() {
  char bytes[256];
  ENetBuffer buffer{bytes, sizeof bytes};
  ENetAddress from;
  // The socket doesn't block: 0 means that nothing is waiting, less than 0 an error, and both end
  // the loop.
  for (int size; (size = enet_socket_receive(socket, &from, &buffer, 1)) > 0;) {
    std::optional<Hailed> hailed = ReadHailed({bytes, static_cast<size_t>(size)});
    auto* answer = hailed ? std::get_if<HailAnswer>(&*hailed) : nullptr;
    if (answer && answer->number == number) Note(from, *answer);
  }
}

void RelaySearch::Note(const ENetAddress& from, const HailAnswer& answer) {
  auto isFrom = [&](const auto& one) { return IsSame(one.address, from); };
  // Hails are repeated, so answers may be too; the first from each address counts.
  if (std::any_of(found.begin(), found.end(), isFrom)) return;
  auto place = std::find_if(places.begin(), places.end(),
                            [&](const auto& one) { return one->state == Place::Known && isFrom(*one); });
  // Whoever is not among the known places must have heard the hail in the house, or on this
  // machine.
  Relay relay{from, answer.pass, answer.welcome, OwnHouse, ""};
  if (place != places.end()) {
    relay.rank = (*place)->rank;
    relay.region = (*place)->region;
  } else {
    if (from.host == Loopback) relay.rank = ThisMachine;
    relay.region = V_Localization::GetTextLang("network_at_home");
  }
  found.push_back(relay);
}

template <class Order>
static std::optional<RelaySearch::Relay> Least(const List<RelaySearch::Relay>& relays, Order order) {
  auto best = std::min_element(relays.begin(), relays.end(),
                               [&](const auto& a, const auto& b) { return order(a) < order(b); });
  // Nobody has answered.
  if (best == relays.end()) return {};
  return *best;
}

std::optional<RelaySearch::Relay> RelaySearch::First() const {
  // Goes by rank even if the relay's welcome is a refusal.
  return Least(found, [](const Relay& relay) { return relay.rank; });
}

std::optional<RelaySearch::Relay> RelaySearch::WithRoom() const {
  return Least(found, [](const Relay& relay) {
    // NoSuchRoom is put last by giving it 255. So a relay of rank 5 with a lower welcome wins over
    // one of rank 0 without the room, and rank decides between equal welcomes.
    return std::pair(relay.welcome == Welcome::NoSuchRoom ? Welcome{UINT8_MAX} : relay.welcome, relay.rank);
  });
}
