#pragma once

class ShipState;

// What harms ships without being one.
struct Peril {
  // How the player is told of it: the keys of its name and of some advice, and a picture.
  const char *name, *advice, *icon;

  static const Peril Sea, Waterspout, Mine, Rocks;

  void Harm(ShipState& ship, int hull, int sails, int crew, bool refresh) const;

  // The one that has harmed the player's ship of late, else the sea itself.
  static const Peril& Last();
  // Whether she was lost to such perils: they took most of what was left, whoever fired at her as well.
  static bool AreToBlame();
};
