#pragma once

#include "engine/scene/component.h"
#include "engine/scene/signal.h"
#include "game/core/in_game_events.h"
#include "game/save/achievement.h"
#include "game/services/saved_games.h"

// The rules by which achievements are won, and their way into the player's account and out of it. Their
// window and their banner stand on higher floors.
class V_Achieves : public Component {
 public:
  static inline Ref<V_Achieves> singletone;
  // Here, and on no other device.
  static inline Signal<Achievement> Won;

  // How far its counter has to come.
  static int Requirement(Achievement ach);
  // -1 while there is no profile.
  static int GetAchValue(Achievement ach);
  static bool IsAchUnlocked(Achievement ach);
  // Saves the game. False when it was won before. `unlockInClient` tells the account; with `syncAch` it was
  // won on another device, and needs no banner.
  static bool UnlockAchieve(Achievement ach, bool unlockInClient, bool syncAch);

  void OnCreated() override;
  void OnFrame() override;

 private:
  void OnProfileLoaded(InGameEventValue) { achievementsLoaded = false; }
  static void ProcessLoadedAchievements(const SavedGames::Notes& notes);

  bool achievementsLoaded = true;  // since the profile was
};
