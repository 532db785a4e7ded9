#pragma once

// Under which a faction's forts fight: they fire at every captain but their own, and at him too once they
// hate him.
int FactionOfFort(int faction);
