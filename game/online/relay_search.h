#pragma once

#include <enet/enet.h>

#include <memory>
#include <optional>
#include <string>

#include "engine/base/list.h"
#include "relay/talk.h"

// Hails all relays that this player may ask, and picks one: on this machine, at the address that he has
// typed, in his own network, or of services.txt, in this order. No frame waits for an answer.
class RelaySearch {
 public:
  struct Relay {
    ENetAddress address;
    uint32_t pass;
    Welcome welcome;
    int rank;  // the lower, the better
    std::string region;
  };

  // Region 0 is all of them; the others are those of services.txt.
  RelaySearch(int region, const std::string& version, const std::string& room);
  ~RelaySearch();
  RelaySearch(const RelaySearch&) = delete;

  // Once a frame, until it is over.
  void Poll();
  bool IsOver() const { return isOver; }

  // Either may be nothing. The first in that order:
  std::optional<Relay> First() const;
  // The one that has the room, or, without a name, any that he could see. A full one counts more than one
  // that has never heard of it.
  std::optional<Relay> WithRoom() const;

 private:
  struct Place;

  void Add(int rank, const std::string& address, const std::string& region);
  void HailAll();
  void Hear();
  void Note(const ENetAddress& from, const HailAnswer& answer);
  bool HasAnswered(int rank) const;

  std::string hail;
  uint64_t number;
  ENetSocket socket;
  List<std::shared_ptr<Place>> places;  // besides the own network
  bool asksHouse = false;
  List<Relay> found;
  double start;
  int hails = 0;
  bool isOver = false;
};
