#pragma once

#include <string>

// The land on which the captain goes ashore, and the walls that keep him on its paths. Both follow from
// LandingGround.
void BuildLanding(const std::string& content);
