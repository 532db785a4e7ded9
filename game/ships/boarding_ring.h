#pragma once

#include <functional>

#include "engine/scene/ref.h"

class Object;
class Ship;
class ShipState;
struct Vec3;

// Whoever lies helpless can be boarded from two places, and a ring shows the nearer one.
namespace BoardingRing {

bool IsShown(const Ship& ship);
// From the other ship to the nearer place, squared.
float WayTo(const Ship& ship, const Ship& from);
// None when she has none just now.
Ref<Object> Of(const Ship& ship);
// Of all enemies' rings the one to which it is nearest, and nearer than `within`, by this measure or from a
// place.
Ref<Object> Nearest(const std::function<float(const Object& ring)>& wayTo, float within);
Ref<Object> NearestTo(const Vec3& place, float within = 1000);
// One deck is enough for a fight: after that the others have no ring, unless a story wants them boarded, or
// the captain has no shot left to end it, or lies adrift himself.
void NoteBoarding();
void NoteFightIsOver();
bool IsLeftToGuns(const Ship& ship);
// With grapeshot loaded he is not done with her men until they are weakened, and boards her only if he says
// so.
bool IsCrewThinned(const Ship& enemy);
// Whoever is bound for her ring wants her whole: his guns spare her.
bool IsAboutToBoard(const Ship& enemy);
// Near the ring the men throw grapples, or she would sail round and round it.
float HowFarMenThrow(const ShipState& ship);
// Whoever has run past is still bound for it this much farther away, and hauled there once his sails are in.
constexpr float WayBack = 6;
void Haul(const ShipState& ship, const Object& ring);
// Straight there, whatever her way was. The last bit goes gently, so that she stays.
void Tow(const ShipState& ship, const Vec3& way);

}  // namespace BoardingRing
