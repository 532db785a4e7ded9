#pragma once

// What the captain finds in a chest on deck.
namespace ChestLoot {

void GiveGold();
// What lies below it. On a merchant there may be silk, too.
void GiveGoods();

}  // namespace ChestLoot
