#pragma once

#include <optional>

#include "engine/interface/by_press.h"

// What a GameTest opens the player has pressed for. A test that takes this away sees windows come by
// themselves.
inline std::optional<ByPress> openedByPress;
