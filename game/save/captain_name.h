#pragma once

#include <string>
#include <string_view>

// What a captain may call himself. His name is written into texts, where some signs stand for colours and
// numbers.
namespace CaptainName {

inline constexpr int Longest = 24;

// What is left of it without such signs.
std::string Clean(std::string_view name);
inline bool IsClean(std::string_view name) { return Clean(name) == name; }

}  // namespace CaptainName
