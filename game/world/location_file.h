#pragma once

#include <string>

#include "engine/base/list.h"
#include "engine/base/math.h"

// A place at sea as the game reads it. `make_places` writes these texts from content/source/places.
struct LocationFile {
  // What stands there by these numbers is more than a copy of its template.
  enum Kind { Character = 53, Colossus = 78, Loot = 82 };
  static bool IsShip(int kind) {
    return kind == 55 || kind == 87 || kind == 88 || (kind >= 58 && kind <= 65);
  }
  // Trifles on the water, of which a simpler picture shows fewer.
  static bool IsTrifle(int kind) { return kind == 32 || kind == 33 || kind == 56 || kind == 57; }
  static bool CallsColossus(int kind) { return kind >= Colossus && kind <= 80; }
  static bool IsSpawner(int kind) { return kind == 100 || kind == 101; }
  // One more word follows: the class of a ship, or what is hidden there.
  static bool HasWord(int kind) {
    return kind == 55 || kind == 87 || kind == 88 || kind == Loot || IsSpawner(kind);
  }

  // In the list of things: a number that stands for none.
  static constexpr const char* NoThing = "none";

  struct Thing {
    int kind = 0;
    Vec3 position, euler, scale{1, 1, 1};
    std::string word;
  };

  Vec3 shipPlace;  // where the player's ship comes to lie
  float shipYaw = 0;
  // Met once more, the place is another size, and turned by up to so many degrees.
  float leastSize = 1, greatestSize = 1, turn = 0;
  List<Thing> things;

  // A FormatError for a text that is cut off, or has a word where a number belongs.
  static LocationFile Read(const std::string& text);
  std::string Print() const;
};
