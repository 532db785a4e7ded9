#pragma once

#include "engine/base/math.h"

class CardTexture;

// How deep the water is before the coasts around an eye, for the sea's shader: it shines green there, and
// breaks.
namespace Shoals {

// Of the ground that shines through.
inline Color sand{0.93f, 0.84f, 0.62f, 1};

// One picture for all of the sea: it is repeated every so many units, and holds what lies around the eye.
constexpr float Period = 128;
// A full channel is `Highest` above the sea, an empty one `Deepest`.
constexpr float Highest = 0.1f, Deepest = -1;

// Brings the picture up to date, and says whether there is land in it.
bool AreNear(const Vec3& eye);
// Whether ground shines through anywhere in this part of the sea.
bool AreIn(const Rect& part);
const CardTexture& Picture();

}  // namespace Shoals
