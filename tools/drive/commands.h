#pragma once

#include <climits>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string_view>

// The commands that a script can give; the tables in commands.cpp list them.

// What whoever starts the program wants otherwise than the script.
struct Wishes {
  std::optional<uint64_t> seed;  // instead of each that the script names
  int pictures = INT_MAX;        // the most that are drawn after each start of the game
};
inline Wishes wishes;

// None is in an empty line, nor behind a #.
bool HasCommand(std::string_view line);
// Whether the line says how the game shall start.
bool IsSetup(std::string_view line);
// A GameError says why it cannot be done.
void RunCommand(std::string_view line);
// False when one of them cannot be done just now, as a player would find too. Those behind it are left out.
bool TryCommand(std::initializer_list<std::string_view> lines);
inline bool TryCommand(std::string_view line) { return TryCommand({line}); }
// The game has thrown what the script did not expect.
bool HasThrown();
void ListCommands();
