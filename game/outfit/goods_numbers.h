#pragma once

#include <optional>
#include <span>
#include <string>

#include "engine/base/list.h"

enum class ShipParameters;
struct Tovar;

// A number by which goods differ, such as their speed or their reload time: how it is called, read and
// judged, and what becomes of it on the player's ship. Whatever shows, adds up or compares goods walks
// through this one table.
struct GoodsNumber {
  enum class Plus { WhenAdded, Always, Never };

  const char* name;  // a key; empty for what players never read
  int (*value)(const Tovar&);
  int* ofShip = nullptr;              // what all equipment adds up to; none where that is nobody's business
  std::optional<ShipParameters> row;  // where the ship's own is shown
  const char* unit = "";              // behind the number; a key when it is a word
  int parts = 1;                      // 10 when it counts tenths, 100 for hundredths
  bool moreIsBetter = true;
  Plus plus = Plus::WhenAdded;  // to the ship's own number

  static std::span<const GoodsNumber> All();
  // Whether the first of two values is the better one.
  static constexpr bool IsBetter(float one, float other, bool moreIsBetter) {
    return one != other && (one > other) == moreIsBetter;
  }
  bool IsBetter(int one, int other) const;
  bool IsPrice() const;

  // With a blank before a word.
  std::string Unit() const;
  // As players read it: "+1.5 sec".
  std::string Text(const Tovar& goods, bool withUnit = true) const;
};

// What is told of goods, beside their name and description. What is 0 is left out.
struct GoodsLine {
  std::string name, value;
};
List<GoodsLine> LinesOf(const Tovar& goods);
// The goods that it costs besides gold.
List<GoodsLine> BarterFor(const Tovar& goods);
// Whether these are in the hold, for so many of them.
bool HasBarterFor(const Tovar& goods, int count = 1);
// What is not, and where each of these is sold.
std::string TellOfLacking(const Tovar& goods, int count);

// In how many more ways goods are better than others of their kind than they are worse; what they weigh and
// cost is none of these. None for an artefact beside one that works another wonder: their numbers don't say
// which is the greater one. `other` is none where a slot is still empty.
std::optional<int> LeadOf(const Tovar& goods, const Tovar* other);

// Numbers of such goods are added to those of the ship.
bool IsAddedToShip(const Tovar& goods);
