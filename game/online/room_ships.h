#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/online/room_messages.h"
#include "game/online/room_service.h"

class MapShip;
class Ship;
class Template;

// The ships of the captains in a room: tells all others of the player's own, and brings theirs onto his sea
// and his chart. It sits beside V_Network, which lets it know what goes on.
class RoomShips : public Component {
 public:
  Asset<Template> OtherShipOnMap_Template;
  // Seconds between two descriptions of a ship, and between two poses.
  float SendDataFrequency1 = 1, SendDataFrequency2 = 0.2f;

  // The player is in a room now: all that is there will hear of him at once.
  void OnJoined();
  // Out of the room, whatever the reason.
  void OnLeft();
  // So much real time has passed in the room.
  void Step(float seconds);
  // Whatever concerns ships.
  void OnMessage(const RoomService::Player& from, const RoomMessage& message);
  void OnPlayerLeft(const RoomService::Player& who);

  static void Fields(FieldList& f);

 private:
  // What is here of another captain. He may be at sea, on his chart, or too far away for both.
  struct FarCaptain {
    int number = 0;
    std::string name;
    int UniqueID = 0;  // of his ship
    Ref<Ship> ship;
    Ref<MapShip> marker;
  };
  FarCaptain& Know(const RoomService::Player& player, int UniqueID);
  void Take(FarCaptain& captain, const ShipDescription& ship);
  void Take(FarCaptain& captain, const ShipPose& pose);
  void ShowOnChart(FarCaptain& captain, const ShipDescription& ship, int fraction);

  List<FarCaptain> captains;
  float untilDescription = 0, untilPose = 0;
};
