#pragma once

#include <string_view>

#include "engine/base/math.h"
#include "engine/scene/ref.h"

class Ship;
class ShipState;

// Kraken, dragon, serpent and crab. Each is built as a tower without guns, its host, which only the beast
// itself moves.
namespace SeaMonsters {

bool IsMonster(std::string_view classId);
// The monster is about to be spawned: it is made and read beforehand.
void Expect(std::string_view classId);
// Gives its host; none for a class that is no monster's.
Ref<Ship> Spawn(std::string_view classId, const Vec3& place);
// All of them.
void LeaveSea();

// The deep-sea hunt is for all but the crab, in three strengths; the id of the class, or the name of the
// object that holds the host, says which.
bool IsHunted(const ShipState& host);
// Pays the player for it, the more the more often he has done it.
void RewardKill(const ShipState& host);
// The player has been sunk: if one of them is in the sea, it has won this hunt.
void ConcedeHunt();

}  // namespace SeaMonsters
