#pragma once

#include "engine/base/list.h"

struct FloatingGoods;

// The chests and barrels around the ship belong to the saved game: whoever has won them and closes it finds
// them floating there again.
namespace FloatingLoot {

// What floats now, for the save.
List<FloatingGoods> Now();
// This is what a loaded game has. It comes to the sea with the ship.
void Await(const List<FloatingGoods>& loaded);
void PutBack();

}  // namespace FloatingLoot
