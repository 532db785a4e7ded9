#pragma once

class Ship;
struct Broadside;
struct Tovar;

// How well a ship aims at another, and when that is worth a volley.
namespace Aim {

// In percent, with the course of both, their distance and the weather. `factor` is what the aim so far leaves
// of it.
float PrecisionOn(const Ship& ship, const Ship& target, int band, float factor);

// How far her broadsides carry; 0 while she has no lanes.
float ReachOf(const Ship& ship);

// Whether she has the other one before her guns, on either side.
bool IsOn(const Ship& ship, const Ship& other);

// Degrees from her bow, left below 0: whoever lies right ahead or astern can be shown either side,
bool IsInLine(float bearing);
// and all others the one on which they lie, by the shorter turn.
bool BearsByLeftTurn(float bearing);

// Chain and grapeshot do not, not even by fire: they are made for sails and men.
bool SinksShips(const Tovar& shot);
// The least that a volley leaves of her hull.
int HullAfterVolley(const Ship& target, const Tovar* shot);

// ---- the player's guns, on whoever lies before them. Without anybody there they do nothing.

// The percent of the balls that would hit now. Ring and button show it.
int HitChance(const Broadside& side);
// So many would hit that it is her end.
bool IsLastVolley(const Broadside& side);
// The aim is nearly as good as it gets here: waiting longer hardly helps.
bool IsRingClosed(const Broadside& side);
// It is her end, or the ring is closed, and the chance is worth a reload. Never against a prize that it would
// cost him.
bool IsWorthVolley(const Broadside& side);

}  // namespace Aim
