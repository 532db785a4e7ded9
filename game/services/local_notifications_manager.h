#pragma once

#include "game/core/singleton.h"

// Reminders that call the captain back to the sea. Their planning will live here.
class LocalNotificationsManager : public Singleton<LocalNotificationsManager> {
 public:
  void ClearNotifications() {}
  void TryToSetupNotifications() {}
};
