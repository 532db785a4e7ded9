#pragma once

#include <string>
#include <string_view>

// "Sails: 2", with the colon as the player's language sets it. Both are already in that language.
std::string NamedValue(std::string_view name, std::string_view value);
