#pragma once

class Ship;

// Who fights when two ships lie side by side: on each of a ship's places for men one, the most experienced
// first.
namespace BoardingCrews {

// With a weary crew come weary men: their health, by the share of the crew's points that is left.
int HealthOfPlayersMen(float crewLeft);
int HealthOfEnemies(float crewLeft);
int HealthOfEnemyCaptain(int healthOfEnemies);

// How many would fight on either side, with their captains.
int PlayersMen(const Ship& ship);
int Enemies(const Ship& ship);
// The captain's men have clearly less health than after a calm week.
bool AreWeary(const Ship& mine);
// The captain's shot has clearly weakened hers.
bool AreShaken(const Ship& enemy);
// Whether her men would most likely beat the player's, with him at their head.
bool WouldBeat(const Ship& mine, const Ship& enemy);
// He may still win, but only if he fights well.
bool MightBeat(const Ship& mine, const Ship& enemy);

// The player's boarders, as far as there is room for them.
void MusterPlayersMen(const Ship& ship);
// All places are taken, and the captain stands at the wheel.
void MusterEnemies(const Ship& ship);

}  // namespace BoardingCrews
