#pragma once

// Gives the interface the size that the player wants it to have.
class V_UI_Resizer {
 public:
  static void CallFixedUpdate();
};
