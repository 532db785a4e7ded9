#pragma once

class Draft;

// What ships carry for show.

// A swallowtail that hangs from the origin and flies along +z, and a staff for it.
void FlagCloth(Draft& model);
// The same on a staff that reaches down to the deck of every hull.
void Ensign(Draft& model);
// Figureheads lean ahead, along -z, from the head of a hull that is 0.33 wide.
void Mermaid(Draft& model);
void SeaDragon(Draft& model);
void Swan(Draft& model);
void Unicorn(Draft& model);
void WhiteBear(Draft& model);
void FeatheredSerpent(Draft& model);
