#pragma once

// Sixty frames a second on any screen. Where pictures come slower, several frames share one; a long gap
// becomes one long frame.
class Pace {
 public:
  struct Due {
    int frames;      // 0: too early
    double seconds;  // of each
  };

  // `now` in seconds, from any start.
  explicit Pace(double now) : done(now) {}

  Due Take(double now);
  // When the next frame is due.
  double Next() const;

 private:
  double done;  // up to here frames have run
};
