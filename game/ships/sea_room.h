#pragma once

class ShipState;

// How far the water reaches from a ship in one direction, in degrees from her bow: left is below 0. No
// farther than `most`. What floats is no land.
float WaterToward(const ShipState& ship, float offBow, float most);
// Whether land leaves her the way when she turns by so many degrees, hard over, and then sails on so far.
bool IsWayClear(const ShipState& ship, float turn, float room);
// How near land may come ahead before she has to turn away. Hard over, she needs half of that.
float RoomToTurnAway(const ShipState& ship);
// The course nearest to this one that leads past all land for so far, in degrees from her bow. Of two alike,
// the one on the side of `before`, by which she has gone around it so far.
float CoursePastLand(const ShipState& ship, float offBow, float sight, float before);
