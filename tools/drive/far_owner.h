#pragma once

#include <deque>

#include "engine/base/random.h"
#include "engine/base/time.h"
#include "game/ships/ship.h"

// A player at the other end of a poor line. He sails a ship that is not seen here, and tells its mirror where
// it is.
struct FarOwner {
  Vec3 place;
  float heading = 0;
  float speed = 0, turn = 0;  // units and degrees a second

  float period = 0.2f;   // seconds between two poses
  float loss = 0.2f;     // the share of them that never arrives
  float latest = 0.15f;  // the others take up to so many seconds, and keep their order

  // Once a frame.
  void Sail(Ship& mirror) {
    heading += turn * Time::Frame();
    place -= Quat::Yaw(heading) * Forward * (speed * Time::Frame());
    if (Time::Game() >= nextPose) Send();
    for (; !line.empty() && line.front().arrival <= Time::Game(); line.pop_front())
      mirror.ReceivePose(line.front().place, line.front().heading);
  }

  struct Letter {
    double arrival;
    Vec3 place;
    float heading;
  };
  std::deque<Letter> line;
  double nextPose = Time::Game();
  static inline Random chance{"a poor line"};

  void Send() {
    nextPose += period;
    if (chance.Range(0.0f, 1.0f) <= loss) return;
    line.push_back({Time::Game() + chance.Range(0.0f, latest), place, WrapDegrees(heading)});
  }
};
