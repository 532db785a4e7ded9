#pragma once

#include <memory>
#include <string_view>

#include "game/control/commands.h"

// What the test captain gives his commands with: the keyboard, the pad, or the mouse on the buttons of the
// screen. They press what a player would; a GameError says why something cannot be pressed.
class Hands {
 public:
  // "keys", "pad" or "buttons".
  static std::unique_ptr<Hands> Called(std::string_view name);

  virtual ~Hands() = default;
  virtual void Put(Command command, bool down) = 0;
  // Presses the button that a window offers first.
  virtual void Confirm(bool down) = 0;
};
