#pragma once

#include <memory>
#include <optional>
#include <string>

#include "game/core/singleton.h"
#include "game/loc/game_language.h"
#include "game/services/push_service.h"

// Subscribes the player to news in his language. Without a service that brings them it stays idle.
class FirebaseMessagingManager : public Singleton<FirebaseMessagingManager> {
 public:
  static constexpr const char* topic = "sale_";  // and the language's name

  static inline std::unique_ptr<PushService> service = std::make_unique<PushService>();

  void ChangeTopic(GameLanguage lang);
  void OnCreated() override;

 private:
  void Init();
  void InitializeFirebase();
  static void OnMessageReceived(const PushMessage& message);

  bool initialized = false;
  std::optional<GameLanguage> subscribed;
};
