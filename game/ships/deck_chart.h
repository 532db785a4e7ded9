#pragma once

class Ship;

// The chart on the deck of the player's ship shows the current sea.
void ShowSeaOnDeck(const Ship& ship);
