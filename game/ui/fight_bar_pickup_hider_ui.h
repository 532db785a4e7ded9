#pragma once

// A screen over the whole sea hides the loot's button until it is closed. Where the chart lies below it, the
// offers of fights go with their panel.
class FightBarPickupHiderUI {
 public:
  static inline bool pickupDisabled = false;

  static void Hide();
  static void Show() { pickupDisabled = false; }
};
