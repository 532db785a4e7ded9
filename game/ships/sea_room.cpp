#include "game/ships/sea_room.h"

#include "engine/physics/body.h"
#include "engine/physics/query.h"
#include "game/ships/ship_state.h"

float WaterToward(const ShipState& ship, float offBow, float most) {
  Vec3 way = Quat::Yaw(ship.Ship_RotationCurr360 + offBow) * -Forward;
  Physics::Hit hit = Physics::CastRay({ship.Owner().Position(), way}, most, Physics::RayLayers, ship.Owner());
  return hit && !hit.object->Get<Body>() ? hit.distance : most;
}

// Where she lies aground she has no way on, and still has to turn.
float RoomToTurnAway(const ShipState& ship) {
  constexpr float seconds = 8, atRest = 1.5f;
  return atRest + ship.rigidBody->velocity.Length() * seconds;
}
