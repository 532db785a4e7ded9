#pragma once

#include <memory>

#include "game/online/relay_wire.h"

struct _ENetHost;
struct _ENetPeer;
class RelaySearch;

// The way through the network to a relay. Nothing is sent before it is opened, and no frame waits.
class EnetWire : public RelayWire {
 public:
  EnetWire();
  ~EnetWire() override;

  void Open(int region, const std::string& version, const std::string& room) override;
  void Close() override;
  void Say(std::string_view message, RoomService::Delivery delivery) override;
  void Poll(Listener& listener) override;
  std::string RegionName() const override { return region; }

 private:
  void Choose(Listener& listener);

  _ENetHost* host = nullptr;
  _ENetPeer* relay = nullptr;  // the one that we speak to, or try to
  bool isOpen = false;
  std::string region;

  std::unique_ptr<RelaySearch> search;
  bool seeksRoom = false;
};
