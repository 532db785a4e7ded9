#pragma once

#include "tools/shipwright/hull.h"

// What shots leave on a ship comes in so many stages, each of which adds to the others.
constexpr int WreckageStages = 6;

// "Side_0" and so on are black holes and broken planks; "Deck_0" and so on scorched boards and debris.
void BuildWreckage(const Hull& hull, Draft& model);
