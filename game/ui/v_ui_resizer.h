#pragma once

// The fitting of the interface to the screen and to the player's choice of size will live here.
class V_UI_Resizer {
 public:
  static void CallFixedUpdate() {}
};
