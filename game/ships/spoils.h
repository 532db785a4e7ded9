#pragma once

#include <string_view>

class ShipState;
struct Loot;
struct ShipParams;
struct Tovar;

// What the player has of a beaten ship or tower, whether he has sailed the fight or left it to his crew.
namespace Spoils {

// How much there is in a row of the table, if there is anything.
int DrawCount(const Loot& loot, int row);
// Of so many, those with which his ship would still sail.
int WhatShipCarries(const Tovar& goods, int count);
// Whether she would with all of them.
bool HasRoomFor(const Tovar& goods, int count);
// As many as find room: how many that were. A toast tells of them, and another one of those that are left.
int Stow(const Tovar& goods, int count, float toastSeconds = 5);
// Straight into purse or hold, with a toast. `goods` is as a table names it; `source` is for the analytics.
void Pay(int goods, int count, std::string_view source, float goldFactor = 1);
// What a beaten ship carries is left floating around it, once.
void Drop(ShipState& ship);
// What a tower holds comes aboard at once.
void Plunder(const ShipState& tower);
// The artefacts that a boarded ship has used come along with her, as far as there is room.
void TakeArtefacts(const ShipState& prize);
// The goods that a boarded ship becomes when the player keeps her; none for a hull that nobody can own.
const Tovar* TrophyOf(const ShipParams& ship);
// Whoever boards such a ship can keep her.
bool MayBeTrophy(const Tovar& ship);

// For his statistics, and the crew's morale.
void CountKill();
// The victim's people think less of him and his own more, unless they are the same.
void ChangeReputation(int victimsFaction, bool isCountryman);

}  // namespace Spoils
