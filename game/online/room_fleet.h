#pragma once

#include "engine/base/list.h"
#include "engine/scene/ref.h"
#include "game/online/room_messages.h"
#include "game/online/room_service.h"

class Ship;

// The computer's ships of a room, each of which is driven by one game. Whoever has her here and misses her
// driver takes the helm; and where two have it, one gives way: so they need no words about it.
class RoomFleet {
 public:
  // Brings one onto the sea that this captain has described. None when there is no such hull, as the log
  // tells, or when he has too many here.
  Ref<Ship> Admit(const RoomService::Player& from, const ShipDescription& news, int side);

  // How a ship looks and fares that this game drives, and who of them has fallen.
  void Describe() const;
  void TellPoses() const;
  void TellFates();

  // `isFriend`: whoever says it fights on the player's side.
  void Hear(const RoomService::Player& from, const ShipDescription& news, bool isFriend);
  void Hear(const RoomService::Player& from, const ShipPose& news);
  void Hear(const RoomService::Player& from, const ShipFate& news);
  void Hear(const TowerState& news);

  // He has gone, or looks at his chart: all that he has driven needs a new driver.
  void Miss(const RoomService::Player& who);
  // The player has left the room, and has all ships for himself. Those who are still there know better.
  void GoAlone();
  // A captain's own ship is afloat again, whatever has become of her.
  void Raise(int UniqueID);

 private:
  struct Guest {
    int captain;
    Ref<Ship> ship;
  };
  const ShipFate* FateOf(int UniqueID) const;
  void Remember(const ShipFate& fate);

  List<Guest> guests;    // all that others have brought, whoever drives them now
  List<ShipFate> fates;  // the latest ones
};
