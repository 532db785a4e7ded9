#pragma once

class Ship;

// Kraken, dragon and serpent of the deep-sea hunt. Each is built as a tower without guns and comes in three
// strengths; the id of its class, or the name of the object that holds it, says which.
namespace SeaMonsters {

bool IsHunted(const Ship& host);
// Pays the player for it, the more the more often he has done it.
void RewardKill(const Ship& host);
// The player has been sunk: if one of them is in the sea, it has won this hunt.
void ConcedeHunt();

}  // namespace SeaMonsters
