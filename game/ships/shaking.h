#pragma once

// What is felt aboard. The camera through which the player looks trembles with it, and inherits this.
struct Shaking {
  // Adds to its shake, or raises it to this much.
  static void ShakeOnce(float power);
  static void ShakeRegular(float power);
};
