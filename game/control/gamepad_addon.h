#pragma once

// The pad's way through menus and windows will live here.
class GamepadAddon {
 public:
  // Its cursor walks the panels of a town: two of the artefacts' buttons have other work then.
  static bool WalksCentralPanel() { return false; }
};
