#pragma once

class Ship;
struct Broadside;

// How well a ship aims at another, and when that is worth a volley.
namespace Aim {

// In percent, with the course of both, their distance and the weather. `factor` is what the aim so far leaves
// of it.
float PrecisionOn(const Ship& ship, const Ship& target, int band, float factor);

// How far her broadsides carry; 0 while she has no lanes.
float ReachOf(const Ship& ship);
// Any hit may be the last.
bool IsNearlyBeaten(const Ship& enemy);
// For the player's guns: the aim is nearly as good as it gets, or any hit will do.
bool IsWorthVolley(const Broadside& side);

}  // namespace Aim
