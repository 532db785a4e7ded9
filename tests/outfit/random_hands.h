#pragma once

#include <map>
#include <string>

#include "engine/base/random.h"
#include "tests/outfit/outfit_test.h"

// A captain in a large town who presses and drags whatever comes under his finger, while goods come and go
// and his ship becomes another one. For tests of whole screens: ten thousand steps, and after each all is
// sound.
class RandomHands : public OutfitTest {
 protected:
  RandomHands();

  // Presses something below `window`, or drags something of it to another place. Meanwhile his ship may
  // become another one.
  static void Touch(const Object& window);
  // Buys, sells or stows something, or changes the ship.
  static void Trade();
  static void ChangeShip();
  // Each slot holds what it takes, of goods that are aboard, and one of them holds a ship.
  static void ExpectSound();
  // How many he has of each kind of goods, wherever they lie. Men come and go with the ships.
  static std::map<std::string, int> Belongings();

  static inline Random chance{"random hands"};

 private:
  static void Carry(const Object& window);
};
