#pragma once

class Words;

// Those of a file take the place of the game's own.
void TakeScripts(Words& words);
// Closes the pages that are open, and those that follow, unread. Questions stay.
void AcceptPages();
// Takes the player's ship to that harbour, which then lets her in or not; without a name, out of it.
void VisitTown(Words& words);
// What is known of a script. With "begin" or "offer" behind its id it begins first.
void PrintScript(Words& words);
