#pragma once

#include "engine/scene/ref.h"

class Ship;

// Whether that is an enemy who counts for this ship, and less than `within` away, squared. The nearest one is
// found by Ship::FindNearesShip.
bool IsEnemyWithin(const Ship& ship, const Ref<Ship>& other, float within, bool AlsoSearchTowersAndForts,
                   bool IgnoreOctopused, bool SearchEscaped);
