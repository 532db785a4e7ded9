#pragma once

#include <string_view>

// The commands that a script can give; the tables in commands.cpp list them.

// Whether the line says how the game shall start.
bool IsSetup(std::string_view line);
// A GameError says why it cannot be done.
void RunCommand(std::string_view line);
// The game has thrown what the script did not expect.
bool HasThrown();
void ListCommands();
