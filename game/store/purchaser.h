#pragma once

#include "game/core/in_game_events.h"
#include "game/core/singleton.h"

// Buying for real money, and the handing over of what was bought, will live here. Double gold runs by the
// real clock, also while the game is closed.
class Purchaser : public SingletonBehaviour<Purchaser> {
 public:
  static inline bool isBuyProcessing = false;

  static bool IsMoneyBoosterActive() { return DoublePiastresTime() > 0; }
  static float DoublePiastresTime();  // seconds that are left of it
  // Gold that is won is multiplied by it.
  static int BoosterMult() { return IsMoneyBoosterActive() ? 2 : 1; }
  // Asks the store what the player owns.
  void CheckPurchases() {}

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  void OnProfileLoaded(InGameEventValue);
};
