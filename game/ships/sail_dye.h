#pragma once

class Ship;

// The cloth has the number of its goods, and the colour that these have in the hold.
void DyeSails(const Ship& ship, int cloth);
