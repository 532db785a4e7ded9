#pragma once

class Words;

// Whatever is to be read on the screen can be read, in all languages: on a phone of six inches no capitals
// are lower than 1.2 mm, no two texts touch, none is cut off or half covered, and nothing lies on a panel
// that is kept clear. With `list` it only prints what is wrong.
void ExpectLegible(Words& words);
