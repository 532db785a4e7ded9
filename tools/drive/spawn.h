#pragma once

class Words;

// NAME KIND FLAG X Z HEADING. The kind is the id of a class of ships, "tower", or a hull such as "Rank7" for
// the ship of another player. The place is counted from the player's ship. It has no captain, and holds its
// course, unless the line ends in "manned".
void Spawn(Words& words);
