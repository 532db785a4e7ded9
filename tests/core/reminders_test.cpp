#include "engine/data/files.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/services/firebase_messaging_manager.h"
#include "game/services/local_notification.h"
#include "game/services/reminder_list.h"
#include "game/session/local_notifications_manager.h"
#include "tests/game_test.h"

namespace {

class Reminders : public GameTest {
 protected:
  void Begin(bool allowed) {
    atSea = true;
    Start();
    LocalNotification::Allow(allowed);
    // Exactly at the edge is the least play time that counts; the first test later takes 1 off and
    // gets no reminders.
    Profile().analitics.mainGameplayTime = NimbusRemoteSettings::notificationEdgeSec;
  }
  static void SetPaused(bool paused) {
    Application::SetPaused(paused);
    Frames(1);
  }
  static LocalNotificationsManager& Manager() { return *LocalNotificationsManager::Instance(); }
  // Day, time and the first word of each.
  static std::string Planned() {
    std::string all;
    for (const Reminder& reminder : LocalNotification::Planned())
      all += reminder.time.Print("dd HH:mm ") + reminder.text.substr(0, reminder.text.find(' ')) + "; ";
    return all;
  }
  // A missing file reads as empty, so "" covers both no file and a file without content.
  std::string Written() const {
    std::string path = data.Path() + "reminders.txt";
    return Files::Exists(path) ? Files::Read(path) : "";
  }
};

// Answers at once that the service is available, notes each subscription in `heard` as +topic or
// -topic, and keeps the listener in `tell`, so that a test can deliver a message itself.
class TownCrier : public PushService {
 public:
  void CheckDependencies(std::function<void(Status)> answer) override { answer(Status::Available); }
  void Listen(std::function<void(const PushMessage&)> onMessage) override { tell = onMessage; }
  void Subscribe(const std::string& topic) override { heard += "+" + topic + " "; }
  void Unsubscribe(const std::string& topic) override { heard += "-" + topic + " "; }

  std::string heard;
  std::function<void(const PushMessage&)> tell;
};

}  // namespace

TEST_F(Reminders, OnlyWhoAskedForThemIsCalledBack) {
  Begin(false);
  SetPaused(true);
  EXPECT_EQ(Planned(), "");
  EXPECT_EQ(Written(), "");

  SetPaused(false);
  LocalNotification::Allow(true);
  SetPaused(true);
  EXPECT_EQ(Planned(), "01 14:00 The; ");
  EXPECT_EQ(ReminderList::Print(ReminderList::Parse(Written())), Written());
  EXPECT_TRUE(Written().starts_with("2030-05-01T14:00:00")) << Written();

  SetPaused(false);
  EXPECT_EQ(Written(), "");
  Profile().analitics.mainGameplayTime -= 1;
  SetPaused(true);
  EXPECT_EQ(Written(), "") << "a newcomer";
}

TEST_F(Reminders, AGameThatStartsAgainEmptiesTheList) {
  Begin(true);
  Close();
  EXPECT_NE(Written(), "");
  Start();
  EXPECT_EQ(Written(), "");
}

TEST_F(Reminders, NobodyIsWokenAtNight) {
  // The hour moves to 10 and the minutes stay: 00:05 becomes 10:05, and 23:40 on 31 May becomes
  // 10:40 on 1 June. 21:59 and 10:00 lie just outside the night.
  std::pair<Date, Date> cases[] = {{{2030, 5, 1, 21, 59}, {2030, 5, 1, 21, 59}},
                                   {{2030, 5, 31, 23, 40}, {2030, 6, 1, 10, 40}},
                                   {{2030, 5, 1, 0, 5}, {2030, 5, 1, 10, 5}},
                                   {{2030, 5, 1, 9, 59}, {2030, 5, 1, 10, 59}},
                                   {{2030, 5, 1, 10}, {2030, 5, 1, 10}}};
  for (auto [planned, shown] : cases)
    EXPECT_EQ(LocalNotificationsManager::CorrectDateTime(planned), shown) << planned.Print();

  Begin(true);
  Manager().SetupDailyRewardNotification(Date(2030, 5, 2, 3, 15), true);  // while he sleeps
  Manager().SetupDailyRewardNotification(Date(2030, 4, 30), false);       // it waits already
  List<Date> rushes;
  // Hours past 24 fall on 2 May: 25 is 01:00 and 35 is 11:00. The rushes at 22:00 and 01:00 are
  // dropped, not moved to the morning, and after 11:00 on 2 May none is planned.
  for (int hour : {13, 16, 19, 22, 25, 35, 36, 37})
    rushes.push_back(Date(2030, 5, 1) + TimeSpan::FromHours(hour));
  Manager().SetupGoldRushNotifications(rushes);
  EXPECT_EQ(Planned(), "02 10:15 A; 01 13:00 A; 01 13:00 A; 01 16:00 Bring; 01 19:00 A; 02 11:00 Bring; ");
}

TEST_F(Reminders, NewsComeInTheLanguageOfTheGame) {
  FirebaseMessagingManager::service = std::make_unique<TownCrier>();
  TownCrier& crier = static_cast<TownCrier&>(*FirebaseMessagingManager::service);
  Begin(true);
  using enum GameLanguage;
  // The first choice only subscribes, a change leaves the old topic first, and the repeated
  // Russian adds nothing.
  for (GameLanguage language : {English, Russian, Russian})
    FirebaseMessagingManager::Instance()->ChangeTopic(language);
  EXPECT_EQ(crier.heard, "+sale_English -sale_English +sale_Russian ");
  crier.tell({"", "A sale"});
  EXPECT_EQ(LocalNotification::Planned()[0].title, Application::Name());
  // The service is static and outlives the test, so a plain one replaces it. This destroys the
  // TownCrier, and `crier` must not be used afterwards.
  FirebaseMessagingManager::service = std::make_unique<PushService>();
}
