#pragma once

#include <string>

#include "engine/base/date.h"
#include "engine/base/list.h"

struct Reminder;

// Reminders that the player's desktop shows while the game is out of sight or gone, if he has allowed them in
// the settings. A small program, `brisvel-remind`, waits for their times, and ends with the last one.
class LocalNotification {
 public:
  static bool IsAllowed();
  static void Allow(bool on);

  // After so long a time. Nothing is shown before HandOver.
  static void SendNotification(TimeSpan delay, std::string title, std::string message);
  static void HandOver();
  static void CancelAllNotification();

  static const List<Reminder>& Planned();
};
