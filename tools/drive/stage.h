#pragma once

class Words;

// Commands that bring something before the camera which play alone would take long to.

// NAME X Y Z: an effect or a pickup, so far from the player's ship, by the call that the game uses for it.
void PutEffect(Words& words);
// NAME X Z HEADING: one of the places that the sea has, as if the ship had come there.
void BuildPlace(Words& words);
// SHIP AMMUNITION COUNT: so many balls hit it at once. They are the player's, unless the ship is his.
void Hit(Words& words);
// SHIP ARTEFACT: it gets this one in its first slot, and uses it at once, against the player.
void UseArtefact(Words& words);
// ICON plain|red|green|banner TEXT
void RaiseToast(Words& words);
// TITLE PICTURE TEXT PICTURE TEXT: a page of information, as lessons and events show it.
void ShowPage(Words& words);
// MOVE 0.2 0.7: each row of people on foot stands in even steps of it, from one of these seconds to the
// other.
void StrikePoses(Words& words);
