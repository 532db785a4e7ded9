#pragma once

class Object;

// For what only shows, as a flag's swing: near the camera it is brought up to date in every frame, and
// farther off, where a few degrees are not a pixel, more and more seldom.
class Glance {
 public:
  static constexpr float LongestWait = 0.4f;  // seconds

  // To be asked once a frame.
  bool IsDue(const Object& thing);

 private:
  float wait = 0;
};
