#pragma once

class Words;

// A captain plays all of the game, for so many minutes, as chance leads him: from the menu to the far seas.
// He reads, presses whatever a window has, sails by his chart to wherever something waits, trades, fights,
// boards and lands, and leaves each of them again.
//
// It is an error when he no longer gets on: a window that no press closes, a black screen that stays, a ship
// aground.
void PlayVoyage(Words& minutes);
