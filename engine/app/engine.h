#pragma once

// One frame after the other. The order inside a frame is the same with and without a window.
class Engine {
 public:
  // Everything but the picture. The real time since the last frame is given, not measured.
  static void RunFrame(double realSeconds);
  // Ends all scenes, and puts every shared value, the clock, the input and the physics back to their start.
  static void Reset();
};
