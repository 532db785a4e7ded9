/*
 * Checks two results of calls to Analytics: the counters kept in the player's profile, and the
 * reports handed to a listener. A test plays a few events, then reads Counters() or the text that
 * a Listener has gathered, one report to a line. A Listener hears from the moment it is
 * constructed, and needs no further call. The isDisabledAnalytics lock silences both results, so
 * some tests raise it halfway to show what must not be counted or told.
 */
#include "game/core/analytics.h"

#include "engine/base/text.h"
#include "engine/data/json.h"
#include "game/events/new_event.h"
#include "game/ships/ship_state.h"
#include "tests/game_test.h"

// What is counted of the player whoever listens, and what listeners hear.

namespace {

class Listener : public ReportListener {
 public:
  void Hear(const PlayReport& report) override {
    heard += std::string(report.to) + " " + std::string(report.name);
    // Null parameters are left out with their space, so a report without any reads as just "A
    // af_purchase_novalue".
    if (!report.parameters.IsNull()) heard += " " + report.parameters.Print();
    heard += "\n";
    // Holds for the latest report alone, since each one overwrites it.
    hasCaptain = !report.captain.IsNull();
  }
  // Empties the text as it returns it, so the next check sees nothing but later reports.
  std::string Take() { return std::exchange(heard, ""); }

  bool hasCaptain = false;

 private:
  std::string heard;
};

class AnalyticsTest : public GameTest {
 protected:
  AnalyticsTest() {
    atSea = true;
    Start();
  }
  static SaveDataAnalitics& Counters() { return Profile().analitics; }
  // A battle is a change from false to true and back. DEFEATED is set between the two calls, so
  // the loss has to be noticed by the second, and it is cleared so that the next fight begins
  // unbeaten.
  static void Fight(bool isWon) {
    Analytics::CheckForGoingBattle(true);
    MyShip()->DEFEATED = !isWon;
    Analytics::CheckForGoingBattle(false);
    MyShip()->DEFEATED = false;
  }
};

}  // namespace

TEST_F(AnalyticsTest, BattlesQuestsAndArtefactsCountThoughNobodyListens) {
  Fight(true);
  Fight(false);
  locks.isDisabledAnalytics = true;
  // Under the lock neither this defeat nor the artefact below counts, hence 2 battles, 1 loss and
  // 1 artefact at the end.
  Fight(false);
  Analytics::IncArtefacts("Art01");
  locks.isDisabledAnalytics = false;
  Analytics::IncArtefacts("Art01");
  NewEvent quest;
  Analytics::EventQuestStarted(quest);
  Analytics::EventQuestEnded(quest);
  EXPECT_EQ(Counters().battlesStarted, 2);
  EXPECT_EQ(Counters().battlesLost, 1);
  EXPECT_EQ(Counters().artefactsCount, 1);
  EXPECT_EQ(std::pair(Counters().questsCount, Counters().questsDoneCount), std::pair(1, 1));

  Analytics::EventProgressReset();
  EXPECT_EQ(Counters().battlesStarted, 0);
  // The reset clears the battles but must leave a trace of itself.
  EXPECT_EQ(Counters().resetsMade, 1);
}

// A week of play leaves no room in these numbers for a single frame.
TEST_F(AnalyticsTest, TimeIsCountedForYearsAndInPausesOnlyAsTimeInTheGame) {
  // Half of this is 8388608 seconds, where neighbouring floats lie a whole second apart. A frame
  // of 1/60 added straight to such a number would be rounded away.
  constexpr float Years = 1 << 24;
  Counters().absGameplayTime = Years / 2;
  Counters().mainGameplayTime = Years / 2;
  Frames(120);
  V_Core::Pause = true;
  Frames(120);
  // Both halves of 2 seconds count here, and just the unpaused one below. The tolerance of 1 is
  // the step between floats of this size.
  EXPECT_NEAR(Counters().absGameplayTime, Years / 2 + 4, 1);
  EXPECT_NEAR(Counters().mainGameplayTime, Years / 2 + 2, 1);
}

TEST_F(AnalyticsTest, DealsOfOneVisitAreToldTogether) {
  Listener listener;
  // From here deals are held back and summed by direction and name: 100 + 250 earned become one
  // report of 350, and the 7 spent stay apart under the same name.
  Analytics::UseTransactionBuffer();
  Analytics::EventPiastrIn("Sell_Canon", 100);
  Analytics::EventPiastrOut("Sell_Canon", 7);
  Analytics::EventPiastrIn("Sell_Canon", 250);
  EXPECT_EQ(listener.Take(), "");
  Analytics::PushTransactionList();
  EXPECT_EQ(listener.Take(),
            "DEF Gold_Spend {\"target\":\"Sell_Canon\",\"sum\":\"7\"}\n"
            "DEF Gold_Earned {\"source\":\"Sell_Canon\",\"sum\":\"350\"}\n");
  EXPECT_TRUE(listener.hasCaptain);
  // Pushing the list also ends the buffering, so this deal is told at once.
  Analytics::EventPiastrIn("AutoFight", 3);
  EXPECT_EQ(listener.Take(), "DEF Gold_Earned {\"source\":\"AutoFight\",\"sum\":\"3\"}\n");
  // What a lesson lends him is not his.
  locks.isDisabledAnalytics = true;
  Analytics::EventPiastrIn("AutoFight", 3);
  Analytics::EventScrollSpend("Skills", 3);
  Analytics::EventScrollSpend("Skills", 0);
  Analytics::EventShipOverload(1, 2);
  EXPECT_EQ(listener.Take(), "");
}

TEST_F(AnalyticsTest, ALessonsStepHasItsNumberAndHowLongItTook) {
  NewEvent lesson;
  lesson.ID = "t_quest_1";
  for (auto type : {CommandTypes::ShowWindow, CommandTypes::ShowWindow, CommandTypes::MakeNoteInJournal}) {
    lesson.SCR.push_back({});
    lesson.SCR.back().type = type;
    lesson.SCR.back().param_str = {"page"};
  }
  lesson.ENABLE = 1;
  // Ninety seconds ago, which the report gives as 1.5 minutes. Step 0 is silent and must leave
  // this mark alone, or step 1 would report 0.0.
  Counters().lastTimeOnAcademyQuest1 = Counters().absGameplayTime - 90;
  Listener listener;
  struct {
    int step;
    const char* heard;
  } cases[] = {{0, ""},
               {1,
                "DEF Quest_Step_Completed {\"quest_id\":\"t_quest_1\",\"step_id\":\"01_01_page\"}\n"
                "DEF Academy_First_Quest {\"step_id\":\"01_01_page\",\"timer\":1.5}\n"},
               {2,
                "DEF Quest_Step_Completed {\"quest_id\":\"t_quest_1\"}\n"
                "DEF Academy_First_Quest {\"step_id\":\"\",\"timer\":0.0}\n"}};
  for (auto [step, heard] : cases) {
    lesson.MoveTo(step);
    Analytics::EventQuestStepComplete(lesson);
    EXPECT_EQ(listener.Take(), heard) << step;
  }
  // The first number of a step comes from the end of the quest's ID, here 10. This ID begins like
  // t_quest_1 but must not be taken for the first quest, so no Academy_First_Quest follows.
  Analytics::EventQuestStepComplete("t_quest_10", "02_ItemBought");
  EXPECT_EQ(listener.Take(),
            "DEF Quest_Step_Completed {\"quest_id\":\"t_quest_10\",\"step_id\":\"10_02_ItemBought\"}\n");
}

TEST_F(AnalyticsTest, AnOverloadedShipIsToldOnce) {
  Listener listener;
  // 11 is over the limit of 10 and is told, 12 is more of the same and is not. A weight of exactly
  // 10 is no overload, so it ends the first one and the last 11 is told again.
  for (float weight : {9.f, 11.f, 12.f, 10.f, 11.f}) Analytics::EventShipOverload(10, weight);
  EXPECT_EQ(listener.Take(),
            "DEF Ship_Overloaded {\"max_weight\":10.0,\"weight\":11.0}\n"
            "DEF Ship_Overloaded {\"max_weight\":10.0,\"weight\":11.0}\n");
}

TEST_F(AnalyticsTest, APurchaseCountsOnceItHasACurrency) {
  Listener listener;
  Analytics::EventMakePurchase({.productId = "gold", .price = 4.991});
  EXPECT_EQ(listener.Take(), "");
  Analytics::EventMakePurchase({"gold", "order 7", "EUR", 4.991});
  EXPECT_EQ(Counters().timesPurchased, 1);
  // The sum and the first report round 4.991 to 4.99, while af_revenue keeps the full price.
  EXPECT_EQ(Counters().purchaseSum, 4.99f);
  std::string heard = listener.Take();
  EXPECT_NE(heard.find("E purchase {\"purchase_id\":\"gold\",\"price\":4.99,\"currency\":\"EUR\"}\n"),
            std::string::npos);
  EXPECT_NE(heard.find("\"af_revenue\":\"4.991\"}\nA af_purchase_novalue\n"), std::string::npos);
}
