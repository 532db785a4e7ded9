/*
 * Keeps one ENet line to a relay, and does its work when polled. Open merely starts a search; Poll
 * advances it, and once it is over Choose takes a relay and begins to connect. The line counts as
 * open from the connect event on, and until then Say drops its messages. A line that is already
 * open stays in use while a new search runs.
 */
#include "game/online/enet_wire.h"

#include <enet/enet.h>

#include <utility>

#include "engine/base/log.h"
#include "game/online/relay_search.h"

namespace {

using Packet = std::unique_ptr<ENetPacket, void (*)(ENetPacket*)>;

}  // namespace

EnetWire::EnetWire() = default;

EnetWire::~EnetWire() {
  // The peer belongs to the host, so it has to be told before the host is destroyed.
  if (!host) return;
  if (relay) enet_peer_disconnect_now(relay, 0);
  enet_host_destroy(host);
}

void EnetWire::Open(int region, const std::string& version, const std::string& room) {
  // With a line already open, the choice goes by how the relays welcome us, even if no room is
  // named.
  seeksRoom = isOpen || !room.empty();
  search = std::make_unique<RelaySearch>(region, version, room);
}

void EnetWire::Close() {
  search.reset();
  isOpen = false;
  // What is queued still goes out first. `relay` is empty at once, so Poll skips the remaining
  // events of that peer, while the host lives on to finish the goodbye.
  if (relay) enet_peer_disconnect_later(std::exchange(relay, nullptr), 0);
}

void EnetWire::Choose(Listener& listener) {
  std::optional<RelaySearch::Relay> found = seeksRoom ? search->WithRoom() : search->First();
  search.reset();
  bool isHere = found && isOpen && found->address.host == relay->address.host &&
                found->address.port == relay->address.port;
  // The open line is kept if the search led back to it, found nobody, or found no relay with the
  // room. The listener hears that it is open, without a new connection.
  if (isOpen && (isHere || !found || found->welcome == Welcome::NoSuchRoom)) return listener.OnOpened();

  Close();
  if (!found) return listener.OnClosed();
  constexpr size_t lines = 4;  // to this relay, and to those that have not heard yet that we have gone
  if (!host) {
    host = enet_host_create(nullptr, lines, RelayChannel::Count, 0, 0);
    if (!host) {
      EngineLog::Warning("There is no socket for a relay");
      return listener.OnClosed();
    }
    // Nobody opens lines to us.
    host->duplicatePeers = 0;
  }
  relay = enet_host_connect(host, &found->address, RelayChannel::Count, found->pass);
  if (!relay) return listener.OnClosed();
  region = found->region;
  // Milliseconds. Who hears nothing for so long is cut off.
  enet_peer_timeout(relay, 0, 4000, 8000);
}

void EnetWire::Say(std::string_view message, RoomService::Delivery delivery) {
  if (!isOpen) return;
  bool isCertain = delivery == RoomService::Delivery::Certain;
  Packet packet(enet_packet_create(message.data(), message.size(), isCertain ? ENET_PACKET_FLAG_RELIABLE : 0),
                &enet_packet_destroy);
  // Once queued, the packet belongs to ENet. If sending fails, `packet` still owns it and destroys
  // it.
  if (enet_peer_send(relay, isCertain ? RelayChannel::Certain : RelayChannel::Latest, packet.get()) == 0)
    packet.release();
}

void EnetWire::Poll(Listener& listener) {
  if (search) {
    search->Poll();
    if (search->IsOver()) Choose(listener);
  }
  if (!host) return;
  ENetEvent event;
  while (enet_host_service(host, &event, 0) > 0) {
    // Connect and disconnect events carry no packet; the pointer is null then, and nothing is
    // destroyed.
    Packet packet(event.packet, &enet_packet_destroy);
    if (event.peer != relay) continue;
    if (event.type == ENET_EVENT_TYPE_CONNECT) {
      isOpen = true;
      // ENet would leave out poses while a line gets slower. These are too few to be the reason.
      enet_peer_throttle_configure(relay, ENET_PEER_PACKET_THROTTLE_INTERVAL,
                                   ENET_PEER_PACKET_THROTTLE_ACCELERATION, 0);
      listener.OnOpened();
    } else if (event.type == ENET_EVENT_TYPE_DISCONNECT) {
      // ENet has already reset this peer, so Close and the destructor must not disconnect it
      // again.
      relay = nullptr;
      isOpen = false;
      search.reset();
      listener.OnClosed();
    } else {
      listener.OnHeard({reinterpret_cast<const char*>(packet->data), packet->dataLength});
    }
  }
}
