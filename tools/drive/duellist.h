#pragma once

#include <optional>

#include "tools/drive/quartermaster.h"

class Ship;

// The nearest heading on which nothing lies close before her bow.
float ClearHeading(const Ship& ship, float wanted);

// How the test captain fights: like a decent player, not a perfect one. He comes up to the nearest enemy,
// turns the side to her that takes the least turning, holds her in its lane, and fires when his aim is nearly
// full. He keeps off what he sees ahead, steers out of the circles of strikes, thinks twice a second, and
// lets a ship go that has given up. He does not mind the wind, turn his guns or change his ammunition.
class Duellist {
 public:
  struct Skill {
    float pause = 0.5f;  // seconds between two thoughts
    float astray = 0;    // he steers wrong by up to so many degrees
    bool shortensSail = true, waitsForAim = true;
    float holdsOn = 0;  // seconds for which he forgets to let the rudder go
    float sails = 1;    // if he does not shorten them
  };
  // As players are who have just learned it: he fires as soon as the button glows.
  static constexpr Skill Clumsy{
      .pause = 1.7f, .astray = 25, .shortensSail = false, .waitsForAim = false, .holdsOn = 0, .sails = 1};
  // Who never learns it: he holds one arrow until he has turned too far, and now and then it is the wrong
  // one.
  static constexpr Skill Heavy{.pause = 1.5f,
                               .astray = 0,
                               .shortensSail = false,
                               .waitsForAim = false,
                               .holdsOn = 2.5f,
                               .sails = 0.5f};

  Duellist() = default;
  explicit Duellist(const Skill& skill) : skill(skill) {}

  // Before each frame. None when he is beaten, or when nobody is left to fight.
  std::optional<Intent> Fight();

 private:
  void Think(const Ship& mine, const Ship& enemy);
  void HoldRudder(const Ship& mine);

  Skill skill;
  Intent intent;
  int untilNextThought = 0;  // frames
  float course = 0;          // degrees
  float rudder = 0;          // as he holds it: 1 to the right, -1 to the left
  float tooLong = 0;         // seconds
};
