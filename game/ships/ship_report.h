#pragma once

#include <optional>
#include <string>
#include <string_view>

class ShipState;

// What a spyglass has found out about a ship so far. It is taken in every frame, and put into words only when
// it is another one.
struct ShipReport {
  struct Parts {
    int sails = 0, crew = 0, hull = 0;

    bool operator==(const Parts&) const = default;
  };

  bool knowsColours = false;
  std::optional<int> faction;  // of one that flies a flag
  std::optional<Parts> points, defences;
  std::optional<int> guns, precision;
  bool showsArtefacts = false, showsGoods = false;
  bool knowsWeakAreas = false;

  // By how long she has been watched. `scanParams` has a '1' for each thing that the glass can tell, and
  // `scanSpeed` is the tenths of revelation from one to the next.
  static ShipReport Of(const ShipState& ship, std::string_view scanParams, int scanSpeed);
  static std::string NameOf(const ShipState& ship);
  // Of one that flies a flag.
  static std::optional<int> FactionOf(const ShipState& ship);
  // In the player's language, under her name.
  std::string Text(const ShipState& ship) const;

  bool operator==(const ShipReport&) const = default;
};
