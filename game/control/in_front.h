#pragma once

#include "game/control/gamepad_addon.h"

// What can lie in front of the sea. One table says of each what it holds back while it is open, and what the
// pad's cursor walks there. Whoever takes orders, turns the camera, zooms or would open the pause menu asks.
class InFront {
 public:
  enum Held : unsigned {
    Orders = 1,  // by keys, pad or a tap on the sea
    Camera = 2,  // a finger or keys turn it
    Zoom = 4,
    Time = 8,  // it has stopped the game already, and would be in the way of the pause menu
  };

  static bool Holds(Held what);
  // What the cursor walks on the topmost that has anything to walk.
  static GamepadAddon::FocusList Focus();
};
