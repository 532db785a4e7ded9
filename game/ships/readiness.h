#pragma once

#include <string>

// What the player's ship lacks for a fight.
namespace Readiness {

// Balls of all kinds in the hold.
int Shot();
// Enough for a broadside: without it hardly anybody can be boarded.
bool HasChainShot();
// They would not last for a fight.
bool IsShortOfShot();
// Half of the work at the guns is left undone, as men have fallen, are wounded or were never there.
bool IsShortOfGunners();
// What is most urgent, as a key of the texts; none while nothing is.
std::string Warning();

}  // namespace Readiness
