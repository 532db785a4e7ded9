/*
 * Turns the numbers of keys into names and back. Name is the only source: FromName has no table of
 * its own but tries the numbers through Name, so a new entry works in both directions.
 */
#include "engine/input/keys.h"

#include "engine/base/text.h"

namespace {

struct Named {
  int key;
  const char* name;
};

constexpr Named named[] = {
    {8, "Backspace"},      {9, "Tab"},
    {12, "Clear"},         {13, "Return"},
    {19, "Pause"},         {27, "Escape"},
    {32, "Space"},         {39, "Quote"},
    {44, "Comma"},         {45, "Minus"},
    {46, "Period"},        {47, "Slash"},
    {59, "Semicolon"},     {61, "Equals"},
    {91, "LeftBracket"},   {92, "Backslash"},
    {93, "RightBracket"},  {96, "BackQuote"},
    {127, "Delete"},       {266, "KeypadPeriod"},
    {267, "KeypadDivide"}, {268, "KeypadMultiply"},
    {269, "KeypadMinus"},  {270, "KeypadPlus"},
    {271, "KeypadEnter"},  {272, "KeypadEquals"},
    {273, "UpArrow"},      {274, "DownArrow"},
    {275, "RightArrow"},   {276, "LeftArrow"},
    {277, "Insert"},       {278, "Home"},
    {279, "End"},          {280, "PageUp"},
    {281, "PageDown"},     {300, "Numlock"},
    {301, "CapsLock"},     {302, "ScrollLock"},
    {303, "RightShift"},   {304, "LeftShift"},
    {305, "RightControl"}, {306, "LeftControl"},
    {307, "RightAlt"},     {308, "LeftAlt"},
    {311, "LeftSuper"},    {312, "RightSuper"},
    {316, "Print"},        {319, "Menu"},
};

// Keys that are counted through.
struct Block {
  int first, last;
  const char* name;
  int from;
};

// The number in a name is the place within the block plus `from`: 282 gives F1 and 296 F15, while
// 371, which is button 21 of a pad, gives Pad21.
constexpr Block blocks[] = {
    {256, 265, "Keypad", 0}, {282, 296, "F", 1}, {323, 329, "Mouse", 0}, {350, 428, "Pad", 0}};

}  // namespace

std::string Keys::Name(int key) {
  // Letters are stored as small ASCII but named by their capitals: 119 gives W.
  if (key >= 'a' && key <= 'z') return std::string(1, static_cast<char>(key - 'a' + 'A'));
  if (key >= '0' && key <= '9') return std::string(1, static_cast<char>(key));
  for (const Named& one : named)
    if (one.key == key) return one.name;
  for (const Block& block : blocks)
    if (key >= block.first && key <= block.last) return block.name + ToText(key - block.first + block.from);
  return "";
}

int Keys::FromName(std::string_view name) {
  std::string wanted = ToLower(name);
  // Other ways to name the arrows: "up" and "arrowup" both become "uparrow", which is 273.
  for (const char* side : {"up", "down", "left", "right"})
    if (wanted == side || wanted == std::string("arrow") + side) wanted = std::string(side) + "arrow";
  // The lowest number with that name wins. Numbers without a name are passed over.
  for (int key = 0; key < Count; ++key)
    if (std::string known = Name(key); !known.empty() && ToLower(known) == wanted) return key;
  return -1;
}
