#pragma once

class ShipState;
struct Vec3;

// How far the water reaches from a ship in one direction, in degrees from her bow: left is below 0. No
// farther than `most`. What floats is no land.
float WaterToward(const ShipState& ship, float offBow, float most);
// Whether land lies between her and a place that is so wide.
bool IsBehindLand(const ShipState& ship, const Vec3& place, float radius);
// The course nearest to her bow with so much water before her, or with the most that there is: in degrees
// from her bow.
float CourseToOpenWater(const ShipState& ship, float room);
// Whether land leaves her the way when she turns by so many degrees, hard over, and then sails on so far.
bool IsWayClear(const ShipState& ship, float turn, float room);
// By how many degrees she has to turn to one side, hard over, until a wide stretch of water lies open before
// her; `Blocked` when land is in the way. Before that she may go `onward`.
constexpr float Blocked = 190;
float TurnToOpenWater(const ShipState& ship, float side, float room, float onward = 0);
// How near land may come ahead before she has to turn away. Hard over, she needs half of that.
float RoomToTurnAway(const ShipState& ship);
// The course nearest to this one that leads past all land for so far, in degrees from her bow. Of two alike,
// the one on the side of `before`, by which she has gone around it so far.
float CoursePastLand(const ShipState& ship, float offBow, float sight, float before);
// Whether she sails on with a place astern, and doesn't turn toward it. Once she does, it ends when that is
// nearly abeam: whoever turns has to see where his bow points.
bool LeavesAstern(const ShipState& ship, const Vec3& place, bool wasLeaving);
// The rudder leads clearly away from that place.
bool TurnsAwayFrom(const ShipState& ship, const Vec3& place);
// So far it may be over while she goes straight on.
constexpr float SteadyRudder = 0.3f;
// To either side, or nearly so.
bool IsHardOver(const ShipState& ship);
