#pragma once

// What the captain finds in a chest, on deck and ashore.
namespace ChestLoot {

void GiveGold();
// What lies below it: on a merchant there may be silk, too, and on some islands it is a key.
void GiveGoods();

}  // namespace ChestLoot
