/*
 * Works out when the captain is to be reminded and queues the texts with LocalNotification.
 * TryToSetupNotifications is the way in: it reads the profile, lets each kind of reminder add its
 * own, and hands the lot over at the end. The call back to the game and the gift are moved out of
 * the night, while a gold rush at night is left out.
 */
#include "game/session/local_notifications_manager.h"

#include "engine/base/text.h"
#include "game/core/log.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/utc_time.h"
#include "game/events/daily_reward_controller.h"
#include "game/events/gold_rush_event.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/services/local_notification.h"

static const ComponentClass<LocalNotificationsManager> registered("LocalNotificationsManager");

namespace {

constexpr int MostGoldRushes = 4;

void Send(TimeSpan delay, std::string_view title, std::string_view text) {
  LocalNotification::SendNotification(delay, V_Localization::GetTextLang(title),
                                      V_Localization::GetTextLang(text));
}

// Not before the morning.
TimeSpan AwakeDelay(TimeSpan delay) {
  // One reading of the clock serves both the sum and the difference, so a delay that ends by day
  // comes back unchanged.
  Date now = Clock::Now();
  return LocalNotificationsManager::CorrectDateTime(now + delay) - now;
}

}  // namespace

bool LocalNotificationsManager::IsTimeForNotifications() {
  return SavesManager::Profile()->analitics.mainGameplayTime >= NimbusRemoteSettings::notificationEdgeSec;
}

// At 23:20 it adds 24 + 10 - 23 = 11 hours, at 3:20 it adds 10 - 3 = 7; both give 10:20. 21:59
// still counts as day, since only the hour is compared.
Date LocalNotificationsManager::CorrectDateTime(Date local) {
  int hour = local.Hour();
  if (hour >= minHour && hour <= maxHour) return local;
  return local + TimeSpan::FromHours((hour < minHour ? 0 : 24) + minHour - hour);
}

void LocalNotificationsManager::ClearNotifications() { LocalNotification::CancelAllNotification(); }

void LocalNotificationsManager::TryToSetupNotifications() {
  // The profile is read from here on.
  if (!SavesManager::isProfileLoaded) return;
  if (IsTimeForNotifications()) SetupReturnToGameNotification();
  const SaveDataProfile& profile = *SavesManager::Profile();
  if (profile.tutorialFinished) {
    SetupGoldRushNotifications(GoldRushEvent::UpcomingStartsUtc(TimeSpan::FromHours(24)));
    if (DailyRewardController::IsAnyRewardsLeft()) {
      bool isShip = DailyRewardController::IsNextRewardHasShip(profile.numberOfDailyRewardsReceived);
      SetupDailyRewardNotification(profile.nextDailyRewardTime, isShip);
    }
  }
  LocalNotification::HandOver();
}

void LocalNotificationsManager::SetupReturnToGameNotification() {
  TimeSpan delay = TimeSpan::FromSeconds(NimbusRemoteSettings::notificationDelaySec);
  Send(AwakeDelay(delay), "PushNotificationTitle", "PushNotificationMessage");
}

// A rush begins when it begins: at night nobody hears of it.
void LocalNotificationsManager::SetupGoldRushNotifications(const List<Date>& startsUtc) {
  Date now = UTCTime::GetTime();
  int sent = 0;
  for (const Date& start : startsUtc) {
    Date local = start.ToLocal();
    // A start that the correction would move lies in the night. Such starts do not count towards
    // the limit.
    if (sent == MostGoldRushes || CorrectDateTime(local) != local) continue;
    // The texts take turns: 1, 2, 1, 2.
    std::string which = ToText(sent++ % 2 + 1);
    Send(start - now, "gr_push_title_" + which, "gr_push_text_" + which);
  }
}

void LocalNotificationsManager::SetupDailyRewardNotification(const Date& nextUtc, bool isShip) {
  Date now = UTCTime::GetTime();
  // A gift that is already waiting is announced an hour from now, or in the morning if that falls
  // in the night.
  TimeSpan delay =
      now <= nextUtc ? nextUtc - now : TimeSpan::FromSeconds(notificationIfRewardAlreadyAvailableSec);
  delay = AwakeDelay(delay);
  Log::OutDebug(Log::Lvl::Notification,
                "the gift's reminder comes in " + ToText(delay.TotalSeconds()) + " s");
  Send(delay, "PushNotificationTitle",
       isShip ? "PushShipRewardNotificationMessage" : "PushRewardNotificationMessage");
}
