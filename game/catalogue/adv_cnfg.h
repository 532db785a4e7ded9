#pragma once

#include <algorithm>

// The constants by which the game is balanced.
class AdvCnfg {
 public:
  // Gold for the first and the second place of a perk.
  static constexpr int OpenSlotPrc1 = 80, OpenSlotPrc2 = 450;
  // Gold for each missing point of hull or sails at a shipyard.
  static constexpr float MulPriceRepair = 0.18f;
  // Chance that a man who falls on deck is dead, not wounded; the surgeon's skill lowers it.
  static constexpr int PercentKill = 50;
  // From a range stat to world units.
  static constexpr float DistanceEtalon = 1;
  // The map's clock while the ship sails.
  static constexpr float Time_Speed = 12, MapSpeed_K = 0.12f;
  // Reputation with a ship's faction that sinking it costs, and what comes on top among friends.
  static constexpr int frac_points = 7, frac_points_allay = 7;
  // Worse reputation than this closes a town, unless the captain pays.
  static constexpr int Frac_town_access = -500, PortEnterPrice = 500;
  // The Kingdom's bank keeps no more gold than this for a captain.
  static constexpr int HighestDeposit = 15'000;

  // Percent below which a man who is lost at sea is dead, by the level of the surgeon's skill.
  static constexpr int GetDeathThreshold(int healChanceLevel) {
    constexpr int byLevel[] = {50, 45, 40, 30, 20};
    return byLevel[std::clamp(healChanceLevel, 0, 4)];
  }
};
