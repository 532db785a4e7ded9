/*
 * Plays stretches of the game to check when a booster is taken, when it works and when it is used
 * up. A tap on the open chart arms a compass or a mark in the profile; the next battle clears that
 * flag and keeps the effect until peace, loot, the chart or a load ends it. A repair kit works at
 * once, or is offered in a message box when the ship is sinking. The helpers drive this through
 * shared static state and let frames pass so that the game can react.
 */
#include "game/boosters/boosters.h"

#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "game/catalogue/tovar.h"
#include "game/control/new_controlling.h"
#include "game/loc/v_loca_holder.h"
#include "game/online/v_network.h"
#include "game/outfit/config_panel.h"
#include "game/services/vandrelok_properties.h"
#include "game/store/ads/handbill_window.h"
#include "game/store/ads/handbills.h"
#include "game/ui/v_message.h"
#include "tests/opened_by_press.h"
#include "tests/ships/fleet_test.h"

using enum BoosterType;

namespace {

class BoostersTest : public FleetTest {
 protected:
  void SetUp() override {
    FleetTest::SetUp();
    locks.isDisabledEnemyFiring = Profile().tutorialFinished = true;
    for (BoosterType type : {GoldenCompass, BlackMark, RepairKit}) Stow(type, 2);
  }

  // A negative count takes goods out again, which is how the tests empty the hold.
  static void Stow(BoosterType type, int count) {
    Profile().ChangeGoods({{Boosters::GetTovar(type)._SysIndex, count, SaveDataProfile::Hold}});
  }
  static SaveDataBoosters& Armed() { return Profile().boosters; }
  // An armed booster still counts as one owned: with two of each the sum is 6, and arming one
  // gives 5 + 1.
  static int CountAll() {
    int count = Armed().compassArmed + Armed().blackMarkArmed;
    for (BoosterType type : {GoldenCompass, BlackMark, RepairKit}) count += Boosters::GetCount(type);
    return count;
  }
  static void Arm() { Armed().compassArmed = Armed().blackMarkArmed = true; }

  // Called after ships have come or gone: with the timers reset, two frames are enough for the
  // fight to begin or end.
  static void LookOut() {
    NewControlling::ResetTimers();
    Frames(2);
  }
  static void MeetFoe() {
    Spawn(105);
    LookOut();
    // A failed ASSERT leaves this helper only; the test that called it goes on.
    ASSERT_TRUE(Now::Fight());
  }
  static void FindPeace(double seconds) {
    ShipState::ClearShips();
    LookOut();
    // Ten frames of 0.1 seconds make one second, so FindPeace(28) runs 280 of them, and
    // FindPeace(0) none beyond those of LookOut.
    Frames(static_cast<int>(seconds * 10), 0.1);
  }
  static void OpenChart() {
    NewGlobalMap::singletone->ShowMap(true, {}, false);
    while (!Now::Map()) Frames(1);
  }

  static V_Message& Box() { return *V_Message::singletone; }
  // None when the tap was obeyed.
  static std::string RefusalOf(BoosterType type) {
    // This is a real tap: if nothing refuses it, a booster has been armed or used, or a handbill
    // opened.
    Boosters::OnBoosterTap(type);
    if (!Box().IsOpened()) return "";
    Box().Close();
    return Box().MessageText->Get<V_locaHolder>()->LocaLink;
  }

  // The ship need not be lost afterwards: the rescue question may hold her up, so the tests look
  // at DEFEATED themselves.
  static void Sink() {
    Mine().DamageShip(9999, 0, 0, ShipDamageType::Plain, false, false);
    Frames(2);
  }
  static void Answer(int button) {
    // The buttons cannot be tapped when the box has just opened, so an answer has to wait.
    Frames(70);
    Box().Btns[button]->Click();
    Frames(2);
  }
};

}  // namespace

TEST_F(BoostersTest, CompassAndMarkWorkInTheNextBattleAndGoWhenItIsOver) {
  // Three tenths more, with halves going to the even neighbour: 5 gives 6.5 and so 6, 15 gives
  // 19.5 and so 20.
  const struct { int gold, withCompass; } purses[] = {{5, 6}, {15, 20}, {25, 32}, {2, 3}, {45, 58}, {0, 0}};
  const struct { int damage, withMark; } hits[] = {{3, 4}, {12, 14}, {2, 2}, {25, 30}};
  auto hasCompass = [] { return Boosters::ApplyCompassToBattleGold(100) == 130; };
  auto hasMark = [] { return Boosters::ApplyBlackMarkToDamage(100) == 120; };
  Arm();
  Frames(2);
  // Armed is not yet working: outside a battle both amounts come back unchanged.
  EXPECT_FALSE(hasCompass() || hasMark());
  MeetFoe();
  for (auto [gold, more] : purses) EXPECT_EQ(Boosters::ApplyCompassToBattleGold(gold), more) << gold;
  for (auto [damage, more] : hits) EXPECT_EQ(Boosters::ApplyBlackMarkToDamage(damage), more) << damage;
  EXPECT_FALSE(Armed().compassArmed || Armed().blackMarkArmed);

  // A lull is no end, however long he reads a story meanwhile, and the loot may take longer.
  FindPeace(28);
  // At time scale 0 these 40 seconds must not count towards the peace. If they did, the 28 seconds
  // before them would grow past the limit and the next foe would start a new battle without
  // boosters.
  V_Core::SetSlowMo(0);
  Frames(400, 0.1);
  V_Core::SetSlowMo(1);
  MeetFoe();
  EXPECT_TRUE(hasCompass() && hasMark());
  // 31 seconds of peace end the battle and the mark with it, but the compass waits for the loot to
  // be collected.
  FindPeace(31);
  EXPECT_TRUE(hasCompass() && !hasMark());
  Boosters::OnBattleLootCollected();
  EXPECT_FALSE(hasCompass());

  Arm();
  MeetFoe();
  // Opening the chart ends both at once, without waiting for peace or loot.
  OpenChart();
  Frames(1);
  EXPECT_FALSE(hasCompass() || hasMark());
}

TEST_F(BoostersTest, TheCompassServesACrewThatFightsAlone) {
  Arm();
  EXPECT_EQ(Boosters::BeginAutoFight(), 1.3f);
  // The first call has used up the compass, so the second gets no bonus; the mark is left for a
  // battle of his own.
  EXPECT_EQ(Boosters::BeginAutoFight(), 1);
  EXPECT_TRUE(Armed().blackMarkArmed);
}

TEST_F(BoostersTest, AnotherGameIsLoadedWithoutThem) {
  for (bool isReset : {false, true}) {
    // Loading replaces the profile, so the flag is set again in each round.
    Profile().tutorialFinished = true;
    Arm();
    MeetFoe();
    V_Core::STRICT_LOAD_INSTANT(false, isReset, false, false);
    Frames(1);
    // 100 + 100: neither booster changes its amount any more.
    EXPECT_EQ(Boosters::ApplyCompassToBattleGold(100) + Boosters::ApplyBlackMarkToDamage(100), 200);
    CloseChart();
  }
  EXPECT_EQ(CountAll(), 0);
}

TEST_F(BoostersTest, OtherPlayersAreMetWithoutThem) {
  Arm();
  V_Network::InRoom = true;
  MeetFoe();
  EXPECT_EQ(Boosters::ApplyCompassToBattleGold(100) + Boosters::ApplyBlackMarkToDamage(100), 200);
  // A battle online does not use them up; they stay armed.
  EXPECT_TRUE(Armed().compassArmed && Armed().blackMarkArmed);
}

TEST_F(BoostersTest, OneThatCannotBeUsedSaysWhyAndStaysAboard) {
  EXPECT_EQ(RefusalOf(GoldenCompass), "booster_only_on_map");
  EXPECT_EQ(RefusalOf(RepairKit), "booster_repair_not_needed");
  MeetFoe();
  EXPECT_EQ(RefusalOf(RepairKit), "booster_not_in_battle");
  FindPeace(0);

  OpenChart();
  for (BoosterType type : {GoldenCompass, BlackMark}) {
    EXPECT_EQ(RefusalOf(type), "");
    EXPECT_TRUE(Boosters::IsActive(type));
    EXPECT_EQ(RefusalOf(type), "booster_already_active");
    EXPECT_EQ(Boosters::GetCount(type), 1);
    // Disarming by hand lets the second of the two be tapped. The hold goes from 2 to 1 to 0, and
    // only then is the refusal that none is aboard.
    Armed() = {};
    EXPECT_EQ(RefusalOf(type), "");
    Armed() = {};
    EXPECT_EQ(RefusalOf(type), "booster_none_aboard");
    EXPECT_FALSE(Boosters::IsActive(type));
  }
  EXPECT_EQ(Boosters::GetCount(RepairKit), 2);
}

TEST_F(BoostersTest, AKitMendsHalfOfWhatTheShipCanHoldAndPutsOutTheFire) {
  int hull = Mine().Max_HP_case, sails = Mine().Max_HP_parus;
  Mine().FireOnShip = true;
  Frames(10);
  // Set after the fire has burnt for ten frames, so that the sums below start from exactly 1.
  Mine().case_HP = 1;
  Mine().parus_HP = sails * 9 / 10;
  EXPECT_EQ(RefusalOf(RepairKit), "");
  EXPECT_EQ(Mine().case_HP, 1 + hull / 2);
  // Nine tenths and a half would be more than the sails can hold, so they stop at their maximum.
  EXPECT_EQ(Mine().parus_HP, sails);
  EXPECT_EQ(Profile().shipCaseHP[Mine().hullIndex()], 1 + hull / 2);
  EXPECT_EQ(Boosters::GetCount(RepairKit), 1);
  Frames(60);
  EXPECT_EQ(Mine().case_HP, 1 + hull / 2) << "a fire would have eaten it again";
}

TEST_F(BoostersTest, ASinkingShipIsSavedOnceInABattle) {
  openedByPress.reset();
  MeetFoe();
  Sink();
  // A second hit while the question is open must neither sink her nor ask again.
  Sink();
  EXPECT_TRUE(Box().IsOpened() && V_Core::Pause);
  EXPECT_FALSE(Interface::FindTap(Box().Btns[1]->Owner())) << "who fires in that moment has not read it";
  Answer(0);
  EXPECT_FALSE(Mine().DEFEATED || Box().IsOpened() || V_Core::Pause);
  EXPECT_GE(Mine().case_HP, Mine().Max_HP_case / 2);
  EXPECT_EQ(Boosters::GetCount(RepairKit), 1);
  // One kit is still aboard, yet she sinks unasked, because this battle has had its rescue.
  Sink();
  EXPECT_TRUE(Mine().DEFEATED && !Box().IsOpened());
}

TEST_F(BoostersTest, ACaptainMayLetHerSink) {
  MeetFoe();
  Sink();
  Answer(1);
  EXPECT_TRUE(Mine().DEFEATED);
  EXPECT_EQ(Boosters::GetCount(RepairKit), 2);
}

TEST_F(BoostersTest, WithoutAKitAHandbillSavesHerWhateverHitsHerMeanwhile) {
  for (bool toItsEnd : {true, false}) {
    SCOPED_TRACE(toItsEnd ? "he reads it" : "he leaves it");
    Restart();
    Stow(RepairKit, -Boosters::GetCount(RepairKit));
    MeetFoe();
    // With neither a kit nor a handbill at hand she would sink without a question.
    Handbills::BringOne();
    Sink();
    Answer(0);
    // Each round lasts 62 frames: eight are enough for the handbill to count as read, two are not.
    // Hits in between decide nothing; closing it does.
    for (int shell = 0; shell < (toItsEnd ? 8 : 2); ++shell) {
      Frames(60);
      Sink();
      EXPECT_FALSE(Mine().DEFEATED);
    }
    HandbillWindow::singleton->Close();
    Frames(5);
    EXPECT_EQ(Mine().DEFEATED, !toItsEnd);
    EXPECT_EQ(Mine().case_HP >= Mine().Max_HP_case / 2, toItsEnd);
  }
}

// The chart is open when he begins to read; what happens then is up to the world.
TEST_F(BoostersTest, OneThatWasReadForIsArmedOrLiesInTheHold) {
  for (bool isStillOfUse : {true, false}) {
    SCOPED_TRACE(isStillOfUse);
    Restart();
    Armed() = {};
    Stow(GoldenCompass, -Boosters::GetCount(GoldenCompass));
    Handbills::BringOne();
    OpenChart();
    EXPECT_EQ(RefusalOf(GoldenCompass), "");
    Frames(400);
    // A compass armed in the meantime leaves no use for the one he read for, so that one goes into
    // the hold and the count is 1 instead of 0.
    if (!isStillOfUse) Armed().compassArmed = true;
    HandbillWindow::singleton->Close();
    Frames(3);
    EXPECT_TRUE(Armed().compassArmed);
    EXPECT_EQ(Boosters::GetCount(GoldenCompass), isStillOfUse ? 0 : 1);
  }
}

TEST_F(BoostersTest, NobodyIsAskedWhereAKitWouldNotHelp) {
  const struct {
    const char* what;
    void (*prepare)();
  } cases[] = {
      {"no kit", [] { Stow(RepairKit, -Boosters::GetCount(RepairKit)); }},
      {"no crew", [] { Mine().team_HP = 0; }},
      {"online", [] { V_Network::InRoom = true; }},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.what);
    Restart();
    Stow(RepairKit, 2);
    MeetFoe();
    // Comes after the battle has begun, so that this one circumstance alone stands in the way of
    // the question.
    one.prepare();
    Sink();
    EXPECT_TRUE(Mine().DEFEATED && !Box().IsOpened());
  }
}

// Whenever the power fails: at once, or when what was asked for has been saved.
TEST_F(BoostersTest, AKilledGameHasNoBoosterMoreThanBefore) {
  // What each act uses up for good. Arming spends nothing, since an armed booster still counts; a
  // battle spends both armed ones.
  const struct {
    const char* what;
    bool areArmed;
    int spent;
    void (*act)();
  } moments[] = {
      {"arming", false, 0,
       [] {
         OpenChart();
         for (BoosterType type : {GoldenCompass, BlackMark}) Boosters::OnBoosterTap(type);
       }},
      {"battle", true, 2, MeetFoe},
      {"repair", false, 1,
       [] {
         Mine().case_HP = 1;
         Boosters::OnBoosterTap(RepairKit);
       }},
      {"question", false, 0,
       [] {
         MeetFoe();
         Sink();
       }},
      {"rescue", false, 1,
       [] {
         MeetFoe();
         Sink();
         Answer(0);
       }},
  };
  for (const auto& [what, areArmed, spent, act] : moments)
    for (int frames : {0, 90}) {
      SCOPED_TRACE(what);
      Armed() = {.compassArmed = areArmed, .blackMarkArmed = areArmed};
      for (BoosterType type : {GoldenCompass, BlackMark, RepairKit}) Stow(type, 1);
      // The state that the killed game falls back to if nothing newer was saved.
      V_Core::GLOBAL_SAVE_FORCE(true, true, true, true);
      int before = CountAll();
      act();
      Frames(frames);
      Engine::Reset();
      Start();
      // Killed at once, the game may return from the older or the newer save, so only a gain is
      // ruled out. After 90 frames the newer one must be there, and the count is exact.
      EXPECT_LE(CountAll(), before);
      if (frames > 0) {
        EXPECT_EQ(CountAll(), before - spent);
      }
    }
}

TEST_F(BoostersTest, TheSpeedUpComesBackUntilItIsSwitchedOff) {
  float fast = VandrelokProperties::speedUpTimeScale;
  Boosters::ToggleSpeedUp();
  EXPECT_EQ(V_Core::UserSlowMo, fast);
  MeetFoe();
  // A battle runs at normal speed but does not forget the choice, which returns with the peace
  // until it is toggled off.
  EXPECT_EQ(V_Core::UserSlowMo, 1);
  FindPeace(0);
  EXPECT_EQ(V_Core::UserSlowMo, fast);
  Boosters::ToggleSpeedUp();
  FindPeace(1);
  EXPECT_EQ(V_Core::UserSlowMo, 1);
}
