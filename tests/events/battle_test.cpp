// Battles in waves, in the words of scripts.

#include "engine/data/files.h"
#include "engine/interface/control.h"
#include "game/events/fight_counters.h"
#include "game/events/landings.h"
#include "game/ships/held_fire.h"
#include "game/ships/ship_state.h"
#include "game/ui/open_screens.h"
#include "game/ui/v_message.h"
#include "tests/control/helm_test.h"
#include "tools/make_scripts/scripts.h"

namespace {

// Each test writes a course of battle steps into a small script, sails to its place and lets
// frames pass. What happened is read from the ships that belong to the script and from the step
// the script has reached.
class Battle : public HelmTest {
 protected:
  // Behind it, the captain is paid.
  void Begin(const std::string& course) {
    // The course goes below the battle line, so its lines need four spaces, and those inside a
    // branch six. Heir is there to be started by a battle, Raid to send ships of its own.
    std::string file = data.Path() + "scripts";
    Files::Replace(file,
                   "Fray title=Rum at-once\n  battle at=lamp_reef\n" + course +
                       "  pay gold 50\n  follow-lesson\n" +
                       "Heir title=Rum\n  follow-lesson\nRaid title=Rum\n  fight pirates at=lamp_reef\n");
    List<NewEvent> read;
    for (const SourceScript& script : ReadScripts(file)) read.push_back(script.event.Copy());
    Events::SetAsset(std::move(read));
    // The battle is the first step and holds its place on the map. The player's ship is put right
    // there, or the battle would not begin.
    const CMD& step = Script("Fray").SCR[0];
    NewGlobalMap::singletone->PutShipAt({step.param_flo[0], step.param_flo[1]});
    NewGlobalMap::singletone->PrepareOFFSET();
    Events::Singletone->NEW_DisablingEnablingEventsPoint();
    Frames(3);
  }

  static bool IsOn() { return Events::Singletone->battle != nullptr; }
  // The battle is step 0 and the pay step 1, so at 2 both are done. The lesson behind them keeps
  // the script standing there.
  static bool IsPaid() { return Script("Fray").EXE == 2; }
  static List<Ref<ShipState>> Fleet() {
    List<Ref<ShipState>> fleet;
    // Ships still afloat that this script has sent, friends as well as enemies.
    for (const Ref<ShipState>& ship : AllShips())
      if (ship && ship->InitedFromHere.get() == &Script("Fray") && !ship->DEFEATED) fleet.push_back(ship);
    return fleet;
  }
  static void SinkAll() {
    for (const Ref<ShipState>& ship : Fleet())
      ship->DamageShip(9999, 0, 0, ShipDamageType::Plain, false, true);
    Frames(5);
  }
  // Counts a shot without firing a gun.
  static void Fire() {
    FightCounters::CountInWaves(Events::Singletone->battle.get(), WaterFightCondiotonType::ShotsMade);
  }
  // Another script sends its ships as soon as it may.
  static bool IsRaided() {
    // Lifts the lock on fights first, so that a running battle alone can keep the raid away. Raid
    // stays enabled afterwards.
    Script("Raid").ENABLE = 1;
    Events::LockFightInOpenWorld = 0;
    Events::Singletone->NEW_DisablingEnablingEventsPoint(nullptr, true);
    return !Events::Singletone->arrivals.empty();
  }
  // Twenty frames for each second, so two seconds are 40 frames.
  static void Seconds(int seconds) { Frames(seconds * 20, 1 / 20.0); }
};

TEST_F(Battle, EachWaveWaitsForTheOneBeforeAndTheLastOnePays) {
  Begin(
      "    enemy Brig 2\n    friend Cutter\n    until-beaten\n    wait 2\n    enemy SYS_kraken_child\n    "
      "until-beaten\n");
  // Two brigs and the friendly cutter. The kraken belongs to the next wave.
  ASSERT_EQ(Fleet().Count(), 3);
  int enemies = 0;
  for (const Ref<ShipState>& ship : Fleet()) {
    enemies += ship->IsEnemy();
    EXPECT_NEAR((ship->Owner().Position() - Mine().Owner().Position()).Length(), 23, 1);
  }
  EXPECT_EQ(enemies, 2);
  Seconds(2);
  EXPECT_EQ(Fleet().Count(), 3) << "they are too far to fight, but in sight";
  EXPECT_FALSE(IsRaided()) << "one fight at a time";

  SinkAll();
  Seconds(1);
  EXPECT_TRUE(Fleet().empty());
  // The beaten wave is followed by a wait of two seconds. After one of them the sea is empty, yet
  // the battle has to go on.
  EXPECT_TRUE(Events::Singletone->AwaitsNextWave()) << "no time to leave";
  Seconds(2);
  ASSERT_EQ(Fleet().Count(), 1);
  EXPECT_EQ(Fleet()[0]->Sys_config, "SYS_kraken_child");
  EXPECT_FALSE(IsPaid());
  SinkAll();
  // The raid is let in now, which shows that the end of the battle made room for the next fight.
  EXPECT_TRUE(IsPaid() && !IsOn() && IsRaided());
}

TEST_F(Battle, IsBrokenOffByTheMapAndBeginsAnewWhenHeComesBack) {
  Begin("    wait 1\n    enemy Brig\n    until-beaten\n");
  Seconds(2);
  ASSERT_EQ(Fleet().Count(), 1);
  NewGlobalMap::singletone->ShowMap(true, {}, false);
  while (!Now::Map()) Frames(1);
  Frames(1);
  // The open map ends the battle, but the script stays at step 0, so nothing is paid and it can
  // begin again.
  EXPECT_FALSE(IsOn());
  EXPECT_EQ(Script("Fray").EXE, 0);
  CloseChart();
  Events::Singletone->NEW_DisablingEnablingEventsPoint();
  Frames(3);
  // The course starts over with its wait, and the brig of the first attempt no longer counts.
  EXPECT_TRUE(IsOn() && Fleet().empty());
  Seconds(2);
  EXPECT_EQ(Fleet().Count(), 1);
}

TEST_F(Battle, IsLeftForTheChartOnlyByWhoeverSaysSo) {
  Begin("    enemy Brig\n    until-beaten\n");
  const V_Message& question = *V_Message::singletone;
  // Button 1 stays and button 0 leaves for the map. Staying comes first, since after leaving there
  // would be no battle to ask about.
  for (int answer : {1, 0}) {
    OpenScreens::Call_Exit();
    EXPECT_TRUE(question.IsOpened() && !NewGlobalMap::MapTargetShowed);
    Frames(2);
    question.Btns[answer]->Click();
    Frames(2);
    EXPECT_EQ(NewGlobalMap::MapTargetShowed, answer == 0);
  }
}

TEST_F(Battle, GoesOnAsTheCaptainHasFought) {
  // Each row gives a condition and the deed that fulfils it. Behind the condition comes a wait of
  // one second, and then another way that opens after 60.
  const struct {
    const char* way;
    void (*act)();
  } rows[] = {
      {"when sunk 1", SinkAll},
      {"when fired", Fire},
      {"when seconds 10", SinkAll},  // nobody waits on an empty sea
      {"when quiet and seconds 2", [] { Seconds(3); }},
      {"when seconds 2\n      wait 1\n    when seconds 90", [] { Seconds(4); }},
  };
  for (const auto& row : rows) {
    SCOPED_TRACE(row.way);
    Begin(std::string("    enemy Brig\n    ") + row.way +
          "\n      wait 1\n    when seconds 60\n      clear\n");
    // Before the deed no condition may be fulfilled, so the battle is still on after one second.
    Seconds(1);
    EXPECT_TRUE(IsOn() && !IsPaid());
    row.act();
    // Enough for the wait of one second but far from the 60 of the other way, so the pay shows
    // that the row's own way was taken.
    Seconds(2);
    EXPECT_TRUE(IsPaid() && !IsOn());
    // Or they would still be near when the next one begins.
    for (const Ref<ShipState>& ship : Fleet()) World::DestroyNow(ship->Owner());
  }
}

TEST_F(Battle, ItsShipsComeFromBothSidesAndMayChangeThem) {
  Begin(
      "    friend Brig\n    enemy Cutter astern\n    wait 1\n    make-enemies\n    when lost 1\n      "
      "clear\n    when sunk 2\n");
  ASSERT_EQ(Fleet().Count(), 2);
  Vec3 mine = Mine().Owner().Position();
  // Seen from the player's ship the two lie in opposite directions, which makes the product
  // negative.
  EXPECT_LT(Dot(Fleet()[0]->Owner().Position() - mine, Fleet()[1]->Owner().Position() - mine), 0);
  EXPECT_FALSE(Fleet()[0]->IsEnemy());
  Seconds(2);
  EXPECT_TRUE(Fleet()[0]->IsEnemy() && Fleet()[1]->IsEnemy());
  // Both are enemies by now, so they count as two sunk and not as one lost. The friend has changed
  // sides in the count as well.
  SinkAll();
  EXPECT_TRUE(IsPaid());

  Begin("    friend Brig\n    enemy Cutter\n    when lost 1\n");
  auto sink = [](bool isEnemy) {
    for (const Ref<ShipState>& ship : Fleet())
      if (ship->IsEnemy() == isEnemy) ship->DamageShip(9999, 0, 0, ShipDamageType::Plain, false, true);
    Frames(5);
  };
  // An enemy sunk is no loss. Only the friend below fulfils the condition.
  sink(true);
  EXPECT_FALSE(IsPaid());
  sink(false);
  EXPECT_TRUE(IsPaid());
}

TEST_F(Battle, StartsWhatItsWayNamesAndEndsWithoutATask) {
  Begin("    when quiet starts=Heir\n      wait 1\n");
  Seconds(2);
  // Taking the way enables the script it names, while the battle itself may still go on.
  EXPECT_EQ(Script("Heir").ENABLE, 1);

  Begin("    wait 1\n");
  // The course has a single step, so there is none with this number. The battle ends, but without
  // pay.
  Script("Fray").SCR[0].waterMultiPhase->stepNumber = 7;
  Frames(2);
  EXPECT_FALSE(IsOn() || IsPaid());
}

TEST_F(Battle, DoesNotBeginForWhoeverIsAboutToLand) {
  Begin("    wait 1\n");
  // Begin has already started the battle, so it is taken away to see whether the next pass starts
  // it again.
  Events::Singletone->battle = nullptr;
  // The landing comes first, as a battle once begun would still be there in the second round.
  for (bool isLanding : {true, false}) {
    Landings::ExploreAnsver = isLanding ? std::make_shared<NewEvent>() : nullptr;
    Events::Singletone->NEW_DisablingEnablingEventsPoint();
    EXPECT_NE(IsOn(), isLanding);
  }
}

TEST_F(Battle, StandsStillWhileTheCaptainReads) {
  Begin("    say Legend_tomorrow_lamp\n");
  ASSERT_TRUE(V_Message::singletone->IsOpened());
  // The course has nothing but the message, so without the pause the battle would be over after
  // these frames.
  Frames(10);
  EXPECT_FALSE(IsPaid());
  V_Message::singletone->Close();
  Frames(5);
  EXPECT_TRUE(IsPaid());
}

// The first of two ways to the same heir: sink both brigs. The tests below add the second.
constexpr const char* UntilSunk = "    enemy Brig 2\n    when sunk 2 starts=Heir\n      wait 1\n";

TEST_F(Battle, WantsNobodyBeatenTooSoonWhereHeIsToBeatThemLater) {
  // Both ways lead to Heir, but the second wants the ships beaten after five seconds. Until then
  // their defeat is held back, and afterwards it is free.
  Begin(std::string(UntilSunk) + "    when seconds 5 starts=Heir\n      until-beaten\n");
  EXPECT_TRUE(IsVictoryHeld());
  Seconds(6);
  EXPECT_FALSE(IsVictoryHeld());
}

TEST_F(Battle, MayBeWonAtOnceByWhoeverOnlyHasToHoldOut) {
  // Here the second way clears the sea instead of asking for a victory, so there is nothing to
  // hold back.
  Begin(std::string(UntilSunk) + "    when seconds 5 starts=Heir\n      clear\n");
  ASSERT_TRUE(IsOn());
  EXPECT_FALSE(IsVictoryHeld());
}

}  // namespace
