#pragma once

// The rules of sailing: how hard a ship is pushed, and how hard its rudder turns it. Angles are in degrees.
namespace Sailing {

// What a ship can do, whether its class says so or the player's outfit.
struct Rig {
  float thrust = 0;     // under full sail, with the wind at 1
  float manoeuvre = 0;  // of the rudder
  float opening = 0;    // the share of its canvas that is set or furled in a second
};

// How it is sailed at the moment.
struct Trim {
  float sails = 0;   // set, from 0 to 1
  float rudder = 0;  // from -1, to the left, to 1
  float wind = 1;    // a WindFactor
};

// What has happened to it.
struct Plight {
  bool isTorn = false, isInRags = false;  // the ship's canvas
  bool hasWeakRudder = false;
  bool isHeld = false;    // by an octopus
  bool isDriven = false;  // by the artefact of speed
};

// What a crew of this efficiency makes of the ship's speed, and of how fast she sets sail.
constexpr float SpeedWith(float efficiency) { return efficiency * 0.3f + 0.7f; }
constexpr float OpeningWith(float efficiency) { return efficiency * 0.95f + 0.05f; }

// Accelerations, for each second of the frame: toward the bow, and clockwise.
struct Drive {
  float push = 0, turn = 0;
};

// A wind of angle w blows toward (sin w, cos w), and a ship of heading h sails toward (-sin h, -cos h): so
// this is 0 with the wind dead ahead, and 1 with the wind astern.
float Fairness(float wind, float heading);
// From 0.6 against the wind to 1.1 before it.
float WindFactor(float fairness);
Drive DriveOf(const Rig& rig, const Trim& trim, const Plight& plight);

}  // namespace Sailing
