#pragma once

class Words;

// The next treasure landing is of this kind, by its name or number. A second number says what stands above
// its gate.
void WantLanding(Words& words);
// ISLAND NUMBER: the ship lies before this landing of an island of the New World, with her bow to it.
void LieBeforeIsland(Words& words);
// The same, and the captain steps ashore.
void LandOnIsland(Words& words);
