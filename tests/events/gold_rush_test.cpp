/*
 * Sets the clock to the hours of the gold rush and checks when it runs, which harbour and goods it
 * picks, what it pays and how its chests are handed out. Tick brings the rush up to date with the
 * clock, so it follows each change of time before anything is read. Sales in the chosen harbour
 * add up and open chest stages, which wait in the profile until the captain accepts them in the
 * result window.
 */
#include "game/events/gold_rush_event.h"

#include "game/events/known_harbours.h"
#include "game/events/m_event_result_win.h"
#include "game/world/fog_of_war_system.h"
#include "tests/town/town_test.h"

namespace {

// Of a captain who knows all harbours of his sea.
class GoldRush : public TownTest {
 protected:
  GoldRush() {
    Profile().tutorialFinished = true;
    // Every bit of the map is set, so no harbour is hidden from the choice of the rush.
    FogOfWarSystem::Instance->LoadPersistentData(std::string(2 * 256 * 256, '\xFF'));
    Clock::Set(Date(2030, 5, 2, 3));
  }

  static SaveDataGoldRush& Rush() { return Profile().goldRush; }
  static void LieAt(const std::shared_ptr<NewEvent>& town) { TownDetector::SysEnterTown(town, 0); }
  // Coffee, sugar or whatever a test needs.
  static void Want(const char* goods) {
    // The tick comes first, since it begins the rush of this hour and picks goods of its own; only
    // then can they be replaced.
    GoldRushEvent::Tick();
    Rush().goodId = goods;
  }
  static bool Sell(std::string_view goods, int count) {
    return ConfigPanel::Singleton->SELL_Selected_Mobile(Goods(goods), count, SaveDataProfile::Hold);
  }
};

TEST_F(GoldRush, BeginsInTheFirstMinutesOfItsHoursAndEndsWithThem) {
  const struct {
    Date time;
    int minutes;  // that it lasts, or 0
  } cases[] = {{{2030, 5, 2, 6}, 10},
               {{2030, 5, 2, 9, 7}, 3},
               {{2030, 5, 2, 12, 12}, 0},
               {{2030, 5, 1, 21}, 10}};  // the clock was put back
  for (const auto& [time, minutes] : cases) {
    Clock::Set(time);
    GoldRushEvent::Tick();
    EXPECT_EQ(GoldRushEvent::IsActive(), minutes > 0) << time.Print();
    // Within a rush this is the time to its end, otherwise to the next start: at 12:12 nothing
    // runs, and 2 hours 48 minutes are left until 15:00.
    TimeSpan left = minutes ? TimeSpan::FromMinutes(minutes) : Date(2030, 5, 2, 15) - time;
    EXPECT_EQ(GoldRushEvent::TimeLeft(), left) << time.Print();
  }
  EXPECT_EQ(GoldRushEvent::UpcomingStartsUtc(TimeSpan::FromHours(24)).Count(), 8);
}

TEST_F(GoldRush, ComesWhereTheCaptainCanSell) {
  SetReputation(-600);
  LieAt(Harbour("t_highkeel"));
  // Steps of three hours hit the start of a rush each time, a hundred in all, so that a choice
  // that is rarely wrong has many chances to show.
  for (int hour = 0; hour < 300; hour += 3) {
    Clock::Set(Date(2030, 6, 1) + TimeSpan::FromHours(hour));
    GoldRushEvent::Tick();
    ASSERT_TRUE(GoldRushEvent::IsActive());
    const NewEvent& town = *GoldRushEvent::TownEvent();
    const CMD& place = town.SCR[0];
    EXPECT_TRUE(place.param_str.Contains("5") && TownDetector::IsOpenTo(place.param_int[1])) << town.ID;
    EXPECT_EQ(place.param_int[0], 0) << "a sea that he has never seen";
    EXPECT_NE(town.ID, "t_highkeel") << "he need not go there";
    // Goods that no harbour sells could not be brought to the rush at all.
    auto sells = [](const auto& one) { return TownDetector::Sells(one->SCR[0], *GoldRushEvent::Good()); };
    EXPECT_TRUE(std::ranges::any_of(Events::NewEventsList(), sells)) << Rush().goodId << " for " << town.ID;
  }
}

TEST_F(GoldRush, TellsWhenItBeginsAlsoWhileItWaitsForHimToLeave) {
  auto open = [](bool isOpen) {
    for (const auto& script : Events::NewEventsList())
      if (script != Harbour("t_highkeel")) script->ENABLE = isOpen;
  };
  LieAt(Harbour("t_highkeel"));
  // With all other harbours off, the tick finds no place but the one he lies in, and so it tries
  // again in a minute.
  open(false);
  Clock::Set(Date(2030, 5, 2, 6));
  GoldRushEvent::Tick();
  open(true);
  EXPECT_EQ(GoldRushEvent::TimeLeft(), TimeSpan::FromMinutes(1));
  Events::InTown = false;
  Clock::Set(Date(2030, 5, 2, 6, 1));
  GoldRushEvent::Tick();
  EXPECT_TRUE(GoldRushEvent::IsActive());
}

TEST_F(GoldRush, PaysTwiceUntilTheLastChestIsWon) {
  Want("Goods06");
  std::shared_ptr<NewEvent> town = GoldRushEvent::TownEvent();
  const Tovar& sugar = Goods("Goods06");
  // Set before he enters, because the harbour's list of wares is made on entering. The rush takes
  // the sugar off it, or he could buy and sell on the spot.
  town->SCR[0].param_tovar = {&sugar};
  LieAt(town);
  EXPECT_FALSE(Events::InTown_sale_list.Contains(&sugar));
  int price = ConfigPanel::PriceToSell(sugar);
  EXPECT_EQ(KnownHarbours::With(sugar)[0].pays, price);

  Stow("Goods06", 200);
  Stow("Goods01", 200);
  Sell("Goods01", 200);
  EXPECT_EQ(GoldRushEvent::Sold(), 0);
  Sell("Goods06", 70);
  EXPECT_EQ(GoldRushEvent::PendingStages(), (List<int>{0, 1}));
  Sell("Goods06", 80);
  // 70 and 80 make 150 sold, which reaches the last chest and ends the double price. The tolerance
  // of 0.5 leaves room for rounding.
  EXPECT_EQ(GoldRushEvent::PendingStages(), (List<int>{0, 1, 2, 3}));
  EXPECT_NEAR(ConfigPanel::PriceToSell(sugar), price / 2.0, 0.5);
  EXPECT_TRUE(Events::InTown_sale_list.Contains(&sugar)) << "he need not leave to buy it again";
}

TEST_F(GoldRush, ChestsArePaidOnce) {
  Want("Goods06");
  Rush().pendingRewardStages = {20, 22, 22};  // of two rushes
  int gold = Gold(), scrolls = Profile().GetTowarCountUNIVERSAL("Xp_point", SaveDataProfile::Hold);
  Frames(60);
  ASSERT_TRUE(M_Event_ResultWin::singletone->MySelf->IsActive());
  EXPECT_EQ(Gold(), gold) << "paid before he has seen it";
  // The first restart comes before he accepts and must keep the chests; the second comes after and
  // must not bring them back.
  Restart();
  Frames(60);
  M_Event_ResultWin::singletone->AcceptBtnAct();
  Restart();
  Frames(60);
  EXPECT_FALSE(M_Event_ResultWin::singletone->MySelf->IsActive());
  EXPECT_EQ(Gold(), gold + 4000);
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL("Xp_point", SaveDataProfile::Hold), scrolls + 5);
}

}  // namespace
