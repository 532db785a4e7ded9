#pragma once

#include <set>
#include <string>
#include <string_view>

// What the checks of the game's tables have in common.
namespace TableMistakes {

constexpr const char* NamedButMissing = "the game names this, and it is not there";

void Report(const char* table, std::string_view object, const std::string& what);

using Keys = std::set<std::string>;  // in lower case
// Of all texts that there are.
Keys TextKeys();
void ExpectText(const Keys& keys, const char* table, const std::string& id, const std::string& key);

}  // namespace TableMistakes
