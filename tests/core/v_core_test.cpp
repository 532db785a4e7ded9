/*
 * Checks the frame factor, the session time and slow motion of V_Core, and then how it repairs
 * quests when a game is loaded. The quest tests describe each script as it was saved and as it
 * should be afterwards; Expect installs them as the asset of Events, runs GLOBAL_LOAD and compares
 * both states.
 */
#include "game/core/v_core.h"

#include "engine/base/time.h"
#include "engine/data/preferences.h"
#include "game/catalogue/towar_list_load.h"
#include "tests/game_test.h"

namespace {

using Core = GameTest;

TEST_F(Core, TheFrameFactorHasLimitsAndTheSessionHasNone) {
  Start();
  float before = V_Core::SessionTime();
  // A frame of 0.2 s is cut to a factor of 0.05 and an empty one raised to 0.001, while the
  // session time grows by the full 0.2.
  Frames(1, 0.2);
  EXPECT_EQ(V_Core::TF, 0.05f);
  Frames(1, 0);
  EXPECT_EQ(V_Core::TF, 0.001f);
  EXPECT_FLOAT_EQ(V_Core::SessionTime(), before + 0.2f);
}

TEST_F(Core, TimeStopsAtOnceAndGathersSpeedSlowly) {
  atSea = true;
  Start();
  V_Core::SetSlowMo(2);
  // The scale climbs by 0.0125 a frame: 40 frames take it from 1 to 1.5, and 45 more would pass 2,
  // where it stops.
  Frames(40);
  EXPECT_NEAR(Time::Scale(), 1.5f, 0.01f);
  Frames(45);
  EXPECT_EQ(Time::Scale(), 2);

  V_Core::ToggleSlowMo();
  Frames(1);
  // Read one frame after the stop, so that only time counted while standing still could change it.
  TimeSpan played = Settings().timeInGame;
  Frames(30);
  EXPECT_EQ(Time::Scale(), 0);
  EXPECT_EQ(Settings().timeInGame, played);

  V_Core::DisableTimeScale();
  Frames(1);
  EXPECT_NEAR(Time::Scale(), 0.0125f, 0.001f);
  Frames(85);
  Time::SetScale(0.5f);
  Frames(5);
  EXPECT_EQ(Time::Scale(), 0.5f) << "what others set stays";
}

// ---- quests after a load

struct Repair {
  const char* id;
  int enabled, step;  // as saved
  int enabledAfter, stepAfter;
  // The step that waits for the next one, or -1 if the script has none.
  int waitsAt = -1;
};

class QuestRepairs : public GameTest {
 protected:
  // Every script has eight steps.
  void Expect(std::initializer_list<Repair> repairs) {
    List<NewEvent> events;
    for (const Repair& repair : repairs) {
      events.push_back({.ID = repair.id, .SCR = List<CMD>(8), .ENABLE = repair.enabled, .EXE = repair.step});
      if (repair.waitsAt >= 0) events.back().SCR[repair.waitsAt].type = CommandTypes::WaitForNextScriptStep;
    }
    Events::SetAsset(events);
    V_Core::GLOBAL_LOAD(false, false, false, true);
    for (const Repair& repair : repairs) {
      EXPECT_EQ(Script(repair.id).ENABLE, repair.enabledAfter) << repair.id;
      EXPECT_EQ(Script(repair.id).EXE, repair.stepAfter) << repair.id;
    }
  }

  QuestRepairs() { Start(); }
};

TEST_F(QuestRepairs, StoriesGoOnLessonsBeginAnewAndWaitsStepBack) {
  // Step 7 is the last of eight, so a land story there is finished and stays off, while one at
  // step 6 is switched on again. A script saved on a waiting step goes back two, from 5 to 3, but
  // not below 0.
  Expect({
      {"DLC_Land_1", 0, 6, 1, 6},
      {"DLC_Land_2", 0, 7, 0, 7},
      {"LegPrinc", 0, -1, 0, -1},
      {"t_quest_3", 1, 4, 0, 0},
      {"Ordinary", 0, 2, 0, 2},
      {"Waits", 1, 5, 1, 3, 5},
      {"WaitsEarly", 1, 1, 1, 0, 1},
  });
  Events::isDisabledEvents = true;
  Expect({{"DLC_Land_1", 1, 2, 0, 2}});
}

TEST_F(QuestRepairs, TheArenaOpensUnlessABattleIsUnderWay) {
  // A finished arena starts anew only if its battle script exists and is off; in the last case
  // there is no such script, and nothing changes.
  Expect({{"DLC_Town_Arena", 0, 7, 1, 0}, {"DLC_Town_Arena_battle1", 0, 0, 0, 0}});
  Expect({{"DLC_Town_Arena", 0, 7, 0, 7}, {"DLC_Town_Arena_battle1", 1, 0, 1, 0}});
  Expect({{"DLC_Town_Arena", 0, 7, 0, 7}});
}

TEST_F(QuestRepairs, GhostShipsComeAfterTheTenthWin) {
  // 12 started less 1 lost and 1 escaped makes 10 wins, which is not yet enough. One more battle
  // makes 11, and GhostShips1 is switched on from step 0.
  Profile().analitics.battlesStarted = 12;
  Profile().analitics.battlesLost = 1;
  Profile().statistics.timesEscaped = 1;
  Expect({{"GhostShips1", 1, 0, 0, 0}, {"GhostShips2", 0, 3, 1, 3}});
  ++Profile().analitics.battlesStarted;
  Expect({{"GhostShips1", 0, 3, 1, 0}, {"GhostShips2", 1, 3, 1, 3}});
}

TEST_F(QuestRepairs, AnInterruptedLessonTakesBackWhatItLent) {
  // Stands for goods lent by the lesson that the preference names; loading must take back all four
  // and clear the name.
  Profile().AddTovarUNIVERSAL(TowarListLoad::singletone->GetTypeByID("t_unique_goods"), 4, 0, false, false);
  Preferences::SetText("_current_academy_quest", "t_quest_10");
  Expect({{"t_quest_10", 1, 2, 0, 0}});
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL("t_unique_goods", 0), 0);
  EXPECT_EQ(Preferences::GetText("_current_academy_quest"), "");
}

}  // namespace
