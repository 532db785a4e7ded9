#pragma once

#include "tools/shipwright/draft.h"

// A pole of so many heads with a crest, as one of the peoples of the four seas carves it. Each head is 0.05
// high and 0.06 wide, and looks along +z.
Part TotemPole(int sea, int heads);
