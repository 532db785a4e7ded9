#pragma once

#include <cstdint>
#include <string>

#include "engine/base/list.h"

// The network that this machine shares with others in the house. Addresses are as they travel, highest byte
// first.
namespace OwnNetwork {

// Each reaches all machines of one of its networks.
List<uint32_t> ToEverybody();
// Of this machine, as others there see it; empty when it is alone.
std::string MyAddress();

}  // namespace OwnNetwork
