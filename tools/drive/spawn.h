#pragma once

class Words;

// NAME KIND FLAG X Z HEADING. The kind is the id of a class of ships or monsters, "tower", or a hull such as "Rank7" for
// the ship of another player. The place is counted from the player's ship. It has no captain, and holds its
// course, unless the line ends in "manned".
void Spawn(Words& words);
// STRENGTH FACTION, and a second faction if there is one: a script's fight begins at sea. With "map" behind
// these it is as if accepted on the map, with "auto" it is left to the crew.
void SendSquadron(Words& words);
