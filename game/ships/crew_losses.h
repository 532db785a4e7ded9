#pragma once

// What the player's ship suffers, its men suffer too: damage to the hull costs gunners, damage to the sails
// costs sailors. Takes one man of each rank for whom enough of it has added up; the rest waits for the next
// hit.
void PayDamageInMen();
