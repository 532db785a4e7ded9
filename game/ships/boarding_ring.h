#pragma once

#include "engine/scene/ref.h"

class Object;
class Ship;

// Whoever lies helpless can be boarded from two places, and a ring shows the nearer one.
namespace BoardingRing {

bool IsShown(const Ship& ship);
// From the other ship to the nearer place, squared.
float WayTo(const Ship& ship, const Ship& from);
// That beside the player's nearest enemy, when one is shown.
Ref<Object> OfNearestEnemy();
// Whoever sails up to the ring wants the enemy whole: his guns spare her.
bool IsAboutToBoard(const Ship& ship, const Ship& enemy);

}  // namespace BoardingRing
