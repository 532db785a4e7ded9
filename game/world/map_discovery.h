#pragma once

#include <map>
#include <optional>

#include "game/world/fog_mask.h"

// Tells whether the captain knows a place, on whichever sea. What he has seen of a sea is read once: make a
// new one of these for each round of questions.
class MapDiscovery {
 public:
  // Only when all around it is known too. A sea of which nothing can be read counts as known.
  bool IsDiscovered(int map, float x, float z);

 private:
  struct Sea {
    std::optional<FogMask> mask;  // none where he has never been
    bool isUnreadable = false;
  };

  static Sea Look(int map);

  std::map<int, Sea> seas;
};
