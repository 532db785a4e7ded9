#pragma once

#include "game/services/vds_client.h"

// Captains whom no server has told of. Each sails a ship of the catalogue that is fitted out as well as the
// player's own: the first one is weaker than his, the second her equal, the third stronger, and so on.
namespace OtherCaptains {

VDSClient::Captains Make(int count);

}  // namespace OtherCaptains
