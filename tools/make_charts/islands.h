#pragma once

#include <vector>

#include "game/world/land.h"

struct SeaSource;

// The islands of models/lands.txt that lie in this sea with their own shore.
std::vector<Land> IslandsOf(const SeaSource& sea);

// How high they are at a place of the map; below 0 at sea.
float HeightOf(const std::vector<Land>& islands, Vec2 onMap);
