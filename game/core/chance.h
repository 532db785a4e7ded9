#pragma once

#include "engine/base/random.h"

// The subjects of chance: Chance::loot.Range(1, 4). Each has luck of its own, so that nothing new changes how
// everything else goes. What fits none of them gets a stream here.
namespace Chance {

inline constinit Random encounters("encounters");  // who is met, how he is armed, and from where he comes
inline constinit Random land("land");              // how a landing is laid out, and what grows there
inline constinit Random captains("captains");      // what the computer's captains choose to do, and when
inline constinit Random gunnery("gunnery");        // hits and misses, and what they set on fire
inline constinit Random monsters("monsters");      // where and when the beasts strike
inline constinit Random identities("identities");  // by which the games of a room know a ship
inline constinit Random crew("crew");              // who wins on deck, and who lives
inline constinit Random loot("loot");              // what a victory brings
inline constinit Random stories("stories");        // which way a script takes
inline constinit Random markets("markets");        // which harbour runs short of what
inline constinit Random weather("weather");        // storms and the pushes of the sea
inline constinit Random payments("payments");      // what questions to a payment server are called
inline constinit Random servers("servers");        // who gets which numbers to try, and which captains
inline constinit Random music("music");            // which piece is played in a duel ashore
// All that is only seen and heard. Nothing that counts may follow from it.
inline constinit Random show("show");

}  // namespace Chance
