#pragma once

#include <string>

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "game/online/room_fleet.h"
#include "game/online/room_messages.h"
#include "game/online/room_service.h"

class MapShip;
class Ship;
class Template;

// The ships of a room: tells all others of those that this game drives, and brings theirs onto the player's
// sea and his chart. It sits beside V_Network, which lets it know what goes on.
class RoomShips : public Component {
 public:
  Asset<Template> OtherShipOnMap_Template;
  // Seconds between two descriptions of a ship, and between two poses.
  float SendDataFrequency1 = 1, SendDataFrequency2 = 0.2f;

  // The player is in a room now: all that are there will hear of him at once.
  void OnJoined();
  // Out of the room, whatever the reason.
  void OnLeft();
  // This game has taken a ship over, from a captain who has been silent for too long or has left her.
  void NoteHelmTaken();
  // So much real time has passed in the room.
  void Step(float seconds);
  // Whatever concerns ships.
  void OnMessage(const RoomService::Player& from, const RoomMessage& message);
  void OnPlayerLeft(const RoomService::Player& who);

  // Where all others shall see the player's ship.
  static ShipPlace PlaceOfMine();

  static void Fields(FieldList& f);

 private:
  // What is known of another captain, and what of his is here.
  struct FarCaptain {
    RoomService::Player who;
    ShipDescription looks;
    ShipPlace where;
    float untilLost = 0;  // seconds, if he stays silent
    Ref<Ship> ship;
    Ref<MapShip> marker;
  };
  FarCaptain& Know(const RoomService::Player& who);
  void Take(FarCaptain& captain, const ShipDescription& news);
  void Take(FarCaptain& captain, const ShipPose& news);
  void ShowOnChart(FarCaptain& captain);
  void ShowAtSea(FarCaptain& captain);
  void MakeRoom();
  bool TakeBack(FarCaptain& captain);
  bool Board(FarCaptain& captain);
  void LoseSight(FarCaptain& captain);
  void TellOfShips();
  void ShowFights() const;

  List<FarCaptain> captains;
  RoomFleet fleet;
  float untilDescription = 0, untilPose = 0;
  float atSea = 0;  // seconds since the chart was closed
};
