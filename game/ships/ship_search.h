#pragma once

#include "engine/scene/ref.h"

class Ship;
class ShipState;

// Whether that is an enemy who counts for this ship, and less than `within` away, squared. The nearest one is
// found by Ship::FindNearesShip.
bool IsEnemyWithin(const Ship& ship, const Ref<Ship>& other, float within, bool AlsoSearchTowersAndForts,
                   bool IgnoreOctopused, bool SearchEscaped);

// The player has hit this beast, or a tower of this one's fort. One that he only sails past has nothing to do
// with his fight.
bool IsOfAttackedFort(const ShipState& towerOrBeast);
// The nearest such tower or beast that still stands, less than `within` away from him, squared: he may come
// back to it.
Ref<Ship> AttackedTower(float within);
