#pragma once

#include <optional>

#include "tools/drive/quartermaster.h"

// How the test captain fights: like a decent player, not a perfect one. He comes up to the nearest enemy,
// turns the side to her that takes the least turning, holds her in its lane, and fires when his aim is nearly
// full. He keeps off what he sees ahead, steers out of the circles of strikes, thinks twice a second, and
// lets a ship go that has given up. He does not mind the wind, turn his guns or change his ammunition.
class Duellist {
 public:
  // Before each frame. None when he is beaten, or when nobody is left to fight.
  std::optional<Intent> Fight();

 private:
  Intent intent;
  int untilNextThought = 0;  // frames
};
