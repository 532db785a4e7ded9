#pragma once

// For whoever has changed the game: it is saved as it stands at the end of this frame. V_Core knows the other
// ways to save.
void SaveGame();

// Before another sea takes the place of this one: the next save has this one too.
void NoteSea();
