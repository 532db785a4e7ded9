#pragma once

struct ShipParams;

// Somebody is about to spawn a ship of this class: its hull is made and read beforehand.
void ExpectShip(const ShipParams& params);
