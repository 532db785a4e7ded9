#pragma once

class ShipState;

// What the shipwrights of a town take, and do, for the damage of the captain's ship.
struct ShipRepair {
  // The ship lies in a town that mends, and there is something to mend.
  static bool IsOffered();
  // The points that hull and sails lack.
  static int DamageOf(const ShipState& ship);
  // So much of what one of them lacks, in percent.
  static int Share(int points, int most, float percent);

  // As the settings have it.
  static float GetDifficulty();
  static int PriceOf(int missingPoints, float difficulty, float percent);
  // For so much of the damage, in percent, as the ship is now.
  static int PriceNow(float percent = 100);
  static void Repair(float percent = 100);

  // The captain's ship gets so many points back.
  static void Mend(int hull, int sails);
  // Whatever state it is in.
  static void MakeAsNew();
};
