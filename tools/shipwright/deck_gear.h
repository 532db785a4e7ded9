#pragma once

#include "tools/shipwright/hull.h"

// What is the same on every deck, since men are of one size. The templates Ships/parts/helm, deck-gun and
// chart put it together.
namespace DeckGear {

constexpr float GunFromRail = 0.03f;

// The wheel's post and the compass's housing, with +z toward the bow. From afar the wheel is a part of it.
Part Helm(Grain grain);
// Of iron, ringed with brass.
void AddBarrel(Part& part, Vec3 breech, Vec3 muzzle);
// On its carriage, aimed along +x.
Part Gun(Grain grain);
// A pile of balls.
Part Shot();
// Around its flame, and half as high as it is without its cap.
Part Lantern(float size, Color cap);

// All that moves, each in its own frame.
void Build(Draft& model);

}  // namespace DeckGear
