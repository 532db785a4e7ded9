#pragma once

#include <string>

#include "engine/base/list.h"

struct SeaSource;

// What the game reads of a sea, in the formats of its files.

// For each cell a number: 0 is water, 1 coast, and 2 mountains and straits. Row 0 comes first, the
// southernmost. Behind them stands where a ship first comes to this sea, and then, by column and row, what
// place stands at a spot for scripts.
std::string GridFile(const SeaSource& sea);
// The coasts' outlines in cells, and the rectangle of the sea.
std::string ContoursFile(const SeaSource& sea);
// The places of all seas.
std::string PlacesFile(const List<SeaSource>& seas);

// The picture, from which shaders draw the chart: 2048 x 1024 pixels, 450 of them to a unit of the map, whose
// origin is in the middle. Red is the distance to the coast, 8 steps to a pixel: 128 is the coast itself, and
// land lies above it. Green is the same with a step to each pixel, for what reaches farther. Blue says how
// mountainous the land is.
std::string PictureFile(const SeaSource& sea);
