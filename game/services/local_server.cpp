#include "game/services/local_server.h"

#include <cmath>

#include "engine/base/date.h"
#include "game/services/vandrelok_properties.h"

namespace {

const char* YesOrNo(bool isOn) { return isOn ? "true" : "false"; }

bool IsHalloween(const Date& today) {
  int day = today.Month() * 100 + today.Day();
  return 1024 <= day && day <= 1107;
}

// The first new moon from 21 January on begins the Chinese year, and its full moon ends the feast.
bool IsChineseNewYear(const Date& today) {
  constexpr double month = 29.530589;  // from one new moon to the next
  const Date newMoon(2000, 1, 6, 18, 14);
  const double inChina = 8;
  Date earliest(today.Year(), 1, 21);
  double months =
      std::ceil((earliest - newMoon - TimeSpan::FromHours(inChina)).TotalSeconds() / 86400 / month);
  Date first = (newMoon + TimeSpan::FromDays(months * month) + TimeSpan::FromHours(inChina)).Midnight();
  return first - TimeSpan::FromDays(1) <= today && today < first + TimeSpan::FromDays(15);
}

}  // namespace

RemoteAnswer LocalServer::Settings(const Date& today) {
  return {{"rateMe_Reward", "500"},
          {"freeGoldAdsReward", "300"},
          {"freeGoldAdsCooldown", "1200"},
          {"tapjoyOfferCooldown", "3600"},
          {"halloweenIsActive", YesOrNo(IsHalloween(today))},
          {"IsActiveChineseNewYear", YesOrNo(IsChineseNewYear(today))}};
}

// From Thursday to Monday something special goes on at sea, in turn a hunt for beasts and robberies. Whoever
// asks on another day hears of the next time.
RemoteAnswer LocalServer::Constants(const Date& now) {
  constexpr int monday = 1;
  Date end = now.Midnight() + TimeSpan::FromHours(8);
  while (end.DayOfWeek() != monday || end <= now) end += TimeSpan::FromDays(1);
  int week = (end - Date(2000, 1, 3)).Days() / 7;
  auto print = [](const Date& date) { return date.Print(VandrelokProperties::momentPattern); };
  return {{"liveops_event_type", week % 2 == 0 ? "2" : "1"},
          {"liveops_event_start", print(end - TimeSpan::FromDays(4))},
          {"liveops_event_end", print(end)}};
}
