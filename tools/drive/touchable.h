#pragma once

class Words;

// On every shape of screen a finger that comes down on a button meets it, wherever it is seen: nothing else
// lies over one of its corners. What waits behind a window has none that can be touched. With `list` it only
// prints what is wrong.
void ExpectTouchable(Words& words);
