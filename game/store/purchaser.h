#pragma once

#include "game/core/singleton.h"

// Buying for real money, and the handing over of what was bought, will live here.
class Purchaser : public SingletonBehaviour<Purchaser> {
 public:
  static inline bool isBuyProcessing = false;

  // Gold that is won is multiplied by it.
  static int BoosterMult() { return 1; }
  // Asks the store what the player owns.
  void CheckPurchases() {}

  static void Fields(FieldList& f);
};
