#pragma once

#include "game/core/singleton.h"
#include "game/loc/game_language.h"

// News that reach the player while the game is closed. The subscription to those in his language will live
// here.
class FirebaseMessagingManager : public Singleton<FirebaseMessagingManager> {
 public:
  void ChangeTopic(GameLanguage) {}
};
