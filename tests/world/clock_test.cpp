/*
 * Lets game hours pass by calling the clock directly, and checks what they do to date, ship, crew
 * and scripts. The fixture's helpers pass hours and set or count men. Each test puts its starting
 * state into the shared profile first, since one call of the clock may change time, magic and
 * wounded together.
 */
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "game/catalogue/towar_list_load.h"
#include "game/outfit/config_panel.h"
#include "game/session/save_load_utils.h"
#include "game/ships/ship_state.h"
#include "game/world/new_global_map.h"
#include "tests/control/helm_test.h"

// Hours and days pass.

namespace {

using enum KOR_global::SlotType;

class Hours : public HelmTest {
 protected:
  Hours() { NewGlobalMap::MapShowed = true; }

  static void Pass(float hours, bool undisturbed = true) { NewGlobalMap::DayProcAdd(hours, undisturbed); }
  static int Men(KOR_global::SlotType kind) {
    return Profile().GetTowarCountTypeUNIVERSAL(kind, SaveDataProfile::Hold);
  }
  // Puts all men of a kind into rank 3 and none into the other ranks, so that `Men` then returns
  // exactly `count`.
  static void Muster(KOR_global::SlotType kind, int count) {
    for (int rank = 1; rank <= 5; ++rank)
      Stow(TowarListLoad::TeamRank(kind, rank)->_ID.c_str(), rank == 3 ? count : 0);
  }
};

TEST_F(Hours, MakeADayOnTheChart) {
  SaveDataProfile& profile = Profile();
  // 1760 is a leap year, so the day after the 28th is 29 February and not 1 March.
  profile.map = {.year = 1760, .month = 2, .day = 28, .time = 10};
  profile.skills.healAuto = 5;  // the skill never fails
  profile.morale = 50;
  for (KOR_global::SlotType kind : {Team_Parus, Team_Canon, Team_Abordage}) Muster(kind, 5);
  Muster(Team_wunded, 3);
  // Has to come after the crew is mustered and before the two values below are read, as it works
  // them out.
  ConfigPanel::CalculateShipParametrs(true, false);
  int repair = ConfigPanel::__RepairCase, fullPower = ConfigPanel::__ArtefMagicMax;
  // At 5 an hour the missing 50 are back after ten hours; from then on the full value must hold.
  profile.currentArtefactPower = fullPower - 50;
  Mine().case_HP = 150;
  NewControlling::EnemyInAGR = B_Core::MyShip;  // near her when the chart was opened

  for (int passed = 1; passed <= 24; ++passed) {
    SCOPED_TRACE(passed);
    // A different sum each hour shows which state comes back after the restart: 24 means the last
    // one.
    profile.piastresAmount = passed;
    // A quarter is exact in binary, so four of them make a full hour without any rounding.
    for (int quarter = 0; quarter < 4; ++quarter) Pass(0.25f);
    // The clock starts at 10: 14 hours later it is midnight, and 20 hours later six in the
    // morning.
    bool isNextDay = passed >= 14, isMorning = passed >= 20;
    EXPECT_EQ(NewGlobalMap::singletone->Timer->Text(), ToText((10 + passed) % 24) + ":00");
    EXPECT_EQ(NewGlobalMap::singletone->DateOutput->Text(),
              isNextDay ? "29 February 1760" : "28 February 1760");
    // From the morning on, more hands make her stronger.
    if (!isMorning) {
      EXPECT_EQ(Mine().case_HP, 150 + repair * passed);
    }
    EXPECT_EQ(profile.currentArtefactPower, std::min(fullPower - 50 + 5 * passed, fullPower));
    EXPECT_EQ(Helm().TeamPayment->Text(), isNextDay ? "18" : "0");
    // The first of the three wounded is well within the first hour, the second at six the next
    // morning. Healed men move to the other crews, so the total stays 18: 2 + 16, then 1 + 17.
    EXPECT_EQ(Men(Team_wunded), isMorning ? 1 : 2);
    EXPECT_EQ(Men(Team_Parus) + Men(Team_Canon) + Men(Team_Abordage), isMorning ? 17 : 16);
  }

  // Whoever is killed at the end of this frame goes on from here.
  SaveLoadUtils::NoteWhatIsDue();
  Engine::Reset();
  Start();
  EXPECT_EQ(Profile().piastresAmount, 24);
  EXPECT_NEAR(Profile().map.time, 10, 0.01f);
  EXPECT_EQ(Profile().map.day, 29);
}

TEST_F(Hours, PassOnceAtMidnight) {
  // The new day must begin just once, whether midnight is crossed within a step, met exactly,
  // already stood at, or left far behind: 10 + 30 = 40 ends at 16 o'clock, only one day on.
  const struct {
    float from;
    List<float> steps;
    float to;
  } cases[] = {{23.8f, {0.5f}, 0.3f}, {23.5f, {0.5f, 0.25f}, 0.25f}, {24, {0.25f}, 0.25f}, {10, {30}, 16}};
  for (const auto& one : cases) {
    SCOPED_TRACE(one.from);
    Profile().map = {.year = 1760, .month = 12, .day = 31, .time = one.from};
    Profile().currentArtefactPower = 0;
    for (float step : one.steps) Pass(step);
    EXPECT_NEAR(Profile().map.time, one.to, 1e-5f);
    EXPECT_EQ(Profile().map.GetDate(), "1 January 1761");
    // Power grows by 5 for a call that reaches a new hour, not for each hour in it, so even the
    // step of 30 hours gives 5. Starting at 24, a quarter reaches no new hour.
    EXPECT_EQ(Profile().currentArtefactPower, one.from == 24 ? 0 : 5);
  }
}

TEST_F(Hours, BringAHealedManWhereHeIsNeeded) {
  // Four boarders get the man first, however weak the rest is. With five or none he goes to the
  // weaker of sails and guns, but not to one that stands at 0: sails 0.5 and guns 0 send him to
  // the sails.
  const struct {
    int boarders;
    float sails, guns;
    KOR_global::SlotType station;
  } cases[] = {{4, 0.1f, 0.2f, Team_Abordage},
               {5, 0.5f, 0.6f, Team_Parus},
               {0, 0.6f, 0.5f, Team_Canon},
               {0, 0.5f, 0, Team_Parus},
               {0, 0, 0.5f, Team_Canon}};
  Profile().skills.healAuto = 5;
  for (const auto& one : cases) {
    SCOPED_TRACE(&one - cases);
    Muster(Team_wunded, 1);
    Muster(Team_Abordage, one.boarders);
    int men = Men(one.station);
    ConfigPanel::Efective_Parus = one.sails;
    ConfigPanel::Efective_Case = one.guns;
    // Healing falls at six, so the first hour, up to five o'clock, must change nothing.
    Profile().map.time = 4;
    Pass(1);
    EXPECT_EQ(Men(Team_wunded), 1);
    Pass(1);
    EXPECT_EQ(Men(Team_wunded), 0);
    EXPECT_EQ(Men(one.station), men + 1);
  }
}

// ---- scripts

class HoursOfScripts : public Hours {
 protected:
  HoursOfScripts() {
    CMD wait{.type = CommandTypes::WaitHours, .WAIT = true, .param_int = {5}};
    Events::SetAsset({{.ID = "Patience", .SCR = {wait, wait}, .ENABLE = 1},
                      {.ID = "Legend", .IS_LEGEND = true, .SCR = {wait}}});
  }
};

TEST_F(HoursOfScripts, AreLongerAtSea) {
  for (bool isOnMap : {true, false}) {
    SCOPED_TRACE(isOnMap);
    NewGlobalMap::MapShowed = isOnMap;
    Events::ResetEvents();
    for (int hour = 1; hour <= 6; ++hour) {
      Pass(1);
      // The same wait of 5 is over at the sixth pass on the map but at the third at sea, so a pass
      // counts for more there. The second wait must not end within these six passes.
      EXPECT_EQ(Script("Patience").EXE, hour >= (isOnMap ? 6 : 3)) << hour;
      EXPECT_EQ(Script("Legend").ENABLE, 0);
    }
  }
  Events::ResetEvents();
  // Disturbed hours do not count towards a wait, though on the map six undisturbed ones would be
  // enough.
  for (int hour = 0; hour < 6; ++hour) Pass(1, false);
  EXPECT_EQ(Script("Patience").EXE, 0) << "an enemy is in sight";
}

TEST_F(HoursOfScripts, SwitchThemOffAndOnByTheDay) {
  for (const char* id : {"Patience", "Legend"}) {
    Script(id).ENABLE = 1;
    Script(id).DaysTo_Block = 2;
    Script(id).DaysTo_Unblock = 3;
    Script(id).SCR[0].visualComponent = Object::Create("Marker");
  }
  // One entry for each day: on, blocked on the second, unblocked on the third, and still on after
  // the fourth.
  for (int enabled : {1, 0, 1, 1}) {
    Pass(24, false);
    for (const char* id : {"Patience", "Legend"}) EXPECT_EQ(Script(id).ENABLE, enabled);
  }
  // Being switched on again does not bring back the marker of an ordinary script, while a legend's
  // marker is showing at the end.
  EXPECT_FALSE(Script("Patience").SCR[0].visualComponent->IsActive());
  EXPECT_TRUE(Script("Legend").SCR[0].visualComponent->IsActive());
}

}  // namespace
