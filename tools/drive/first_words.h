#pragma once

class Words;

// A newcomer plays for so many seconds, and it is printed when he first hears of each thing that the game has
// for him. It is an error when he is told of one within a minute of another one, or of one that he cannot use
// yet. What he finds by himself, as a harbour or a window, may come at any time.
void ListenToFirstWords(Words& seconds);
