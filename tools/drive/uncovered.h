#pragma once

class Words;

// Nothing lies on anything else: on every shape of screen a finger that comes down on a corner of a button
// meets it, and in every language whatever can be read or pressed is seen whole, while all kinds of news come
// down. What waits behind a window does not count. With `list` it only prints what is wrong.
void ExpectUncovered(Words& words);
