#pragma once

#include <string>
#include <string_view>

// Numbers of keys, as the settings store them: ASCII where a key has a sign, then the blocks below.
namespace Keys {

constexpr int Backspace = 8, Tab = 9, Return = 13, Escape = 27, Space = 32, Delete = 127;
constexpr int Keypad0 = 256, KeypadEnter = 271;
constexpr int Up = 273, Down = 274, Right = 275, Left = 276, Home = 278, End = 279;
constexpr int F1 = 282;
constexpr int RightShift = 303, LeftShift = 304, RightControl = 305, LeftControl = 306, RightAlt = 307, LeftAlt = 308;
constexpr int FirstPadButton = 350;  // those of a pad, for whoever gives one to a key's command
constexpr int Count = 512;

// "W", "Keypad8", "UpArrow"; empty for a number without a key.
std::string Name(int key);
// -1 when no key is called so. Case does not matter.
int FromName(std::string_view name);

}  // namespace Keys
