#pragma once

#include "engine/base/date.h"
#include "engine/base/list.h"
#include "game/core/singleton.h"

// Decides of what the captain is reminded while the game is closed: the sea, the next gold rushes, and a gift
// that waits for him. Nobody is reminded who hasn't asked for it in the settings, and nobody at night.
class LocalNotificationsManager : public Singleton<LocalNotificationsManager> {
 public:
  static constexpr int minHour = 10, maxHour = 21;  // of the day, both included
  static constexpr int notificationIfRewardAlreadyAvailableSec = 3600;

  // Whether he has played for long enough to be called back.
  static bool IsTimeForNotifications();
  // At night, the next morning at ten and the same minute.
  static Date CorrectDateTime(Date local);

  void ClearNotifications();
  void TryToSetupNotifications();

  void SetupReturnToGameNotification();
  void SetupGoldRushNotifications(const List<Date>& startsUtc);
  // When the next gift may be taken, and whether it is a ship.
  void SetupDailyRewardNotification(const Date& nextUtc, bool isShip);
};
