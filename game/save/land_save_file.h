#pragma once

#include <string>
#include <string_view>

#include "engine/base/error.h"
#include "engine/base/list.h"
#include "engine/base/text.h"

// What the captain has seen and done on one of the islands that he can explore: a record for each place, in
// the order in which the island has them.
struct LandSaveFile {
  struct Place {
    bool RevealedOnMap = false;  // he knows that there is something
    bool VisitedMark = false;    // he has been there
    int OpenedChestsHere = 0, OpenedCagesHere = 0, KilledEnemiesHere = 0;

    bool operator==(const Place&) const = default;
  };
  List<Place> places;

  static constexpr int LandCount = 3;
  static constexpr size_t LargestSize = 1 << 16;
  // "land1.save" for the first island; an error for one that does not exist.
  static std::string Name(int MapIndex) {
    if (MapIndex < 0 || MapIndex >= LandCount) ThrowIndexOutOfRange(MapIndex, LandCount);
    return "land" + ToText(MapIndex + 1) + ".save";
  }

  std::string Write() const;
  // As many places as can be read, from the first one on. What is wrong with the rest is a line in the log.
  static LandSaveFile Read(std::string_view text);
};
