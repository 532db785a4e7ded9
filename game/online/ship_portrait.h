#pragma once

#include "engine/scene/object.h"
#include "game/online/room_messages.h"

class Ship;
class ShipState;

// How the ships of this game are told to the others of a room, and how theirs are made here.
namespace ShipPortrait {

// ---- places. All have another origin of their world.

// From where another game's ship comes in sight, and from where she is lost again.
inline constexpr float InSight = 40, OutOfSight = 40.6f;

int PresentSea();
Vec3 AtSea(const ShipPlace& where);
ShipPlace PlaceOf(const ShipState& ship);
// From the player's ship.
float DistanceTo(const ShipPlace& where);
// Not on his chart, ashore or in a lesson: only then are there ships around him.
bool IsAtSea();
// Whether the two games can see the same water.
bool IsOnMySea(const ShipPlace& where);

// ---- what is told. The player's own ship has another looks and armour than her object says.

ShipDescription Describe(const Ship& ship);
ShipPose PoseOf(const Ship& ship);

// ---- what is made of it. `side` is the faction for which she fights, as the player sees it.

// None when there is no such hull, as the log tells.
Ref<Ship> Launch(const ShipDescription& news, int side);
void Dress(Ship& ship, const ShipDescription& news, int side);
void Move(Ship& ship, const ShipPose& news);

}  // namespace ShipPortrait
