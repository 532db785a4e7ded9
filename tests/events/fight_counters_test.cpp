/*
 * Spells a script called Quest as a row of letters, reports kills, boardings and defeats to the
 * fight counters, and reads the outcome back as a row of digits. Step builds each command, Load
 * makes the script the loaded one, and Counts reads the counters from it. The counters sit in the
 * script itself, so a case that must begin at zero loads it again first.
 */
#include "game/events/fight_counters.h"

#include "tests/game_test.h"

namespace {

using namespace FightCounters;
using enum CommandTypes;

// A script has a letter for each step: Do, Wait, an Idle condition; kills of Any faction, of faction 5 or 6;
// Boardings; kills in the Last fight, boardings in it (l), of a Special ship; a Choice.
class Counters : public GameTest {
 protected:
  void SetUp() override { Start(); }

  static CMD Step(char letter) {
    // The letter A keeps -1, which stands for any faction; a digit replaces it, so '5' gives 5 and
    // counts only kills of that faction.
    CMD step{.WAIT = letter == 'W', .DO = letter == 'D', .param_int = {-1, 1}, .param_int_save = 0};
    if (std::isdigit(letter)) step.param_int[0] = letter - '0';
    if (std::isdigit(letter) || letter == 'A') step.type = IfDoneEnemyDestructions;
    if (letter == 'B') step.type = IfDoneBoardings;
    if (letter == 'L') step.type = IfEnemyDestroyedInPreviousFight;
    if (letter == 'l') step.type = IfBoardedInPreviousFight;
    if (letter == 'S') step.type = IfSpecialShipBoarded;
    if (letter == 'C') step.type = MultiChice;
    step.param_str = {"Brig"};
    for (int kind : {10, 11, 12, 13}) step.multiChoice.push_back({{{static_cast<TaskTypes>(kind), "Brig"}}});
    return step;
  }
  static NewEvent& Load(std::string_view letters, int enabled = 1) {
    NewEvent event{.ID = "Quest", .ENABLE = enabled};
    for (char letter : letters) event.SCR.push_back(Step(letter));
    Events::SetAsset({event});
    return Script("Quest");
  }
  // By step; a choice shows its conditions: any ship sunk, boarded, the special one boarded, sunk.
  static std::string Counts() {
    std::string counts;
    for (const CMD& step : Script("Quest").SCR) {
      // One digit for each step, but four for a choice: "WC" after a sunk Brig reads 0 for the
      // Wait and then 1001.
      if (step.type != MultiChice) counts += step.param_int_save->ToString();
      for (const OptionsForTask& option : step.multiChoice)
        if (step.type == MultiChice) counts += std::to_string(option.conditions[0].counterForTask);
    }
    return counts;
  }
};

TEST_F(Counters, AKillCountsOnceInTheConditionsThatAScriptStandsBefore) {
  struct Case {
    const char *script, *sailed, *unsailed, *unsailedItsOwn;
  };
  NewEvent stranger;
  // In "I6B5A" a kill of faction 5 passes the idle condition, the 6 and the boarding, counts at
  // the 5 and goes no further, hence 00010. A Do ends the search, and so does a Wait, except that
  // the sailed count may pass one in the first place.
  for (Case c : {Case{"AA", "10", "10", "10"},
                 {"I6B5A", "00010", "00010", "00000"},
                 {"WIA", "001", "000", "000"},
                 {"DA", "00", "00", "00"},
                 {"IWA", "000", "000", "000"},
                 {"W", "0", "0", "0"}}) {
    SCOPED_TRACE(c.script);
    Load(c.script);
    CountEverywhere(Deed::Destruction, 5);
    EXPECT_EQ(Counts(), c.sailed);
    Load(c.script);
    CountEverywhereUnsailed(Deed::Destruction, 5, stranger);
    EXPECT_EQ(Counts(), c.unsailed);
    // Loaded once more, so that the counters are zero and the script is itself the one that sent
    // him.
    CountEverywhereUnsailed(Deed::Destruction, 5, Load(c.script));
    EXPECT_EQ(Counts(), c.unsailedItsOwn);
  }
}

TEST_F(Counters, TheSenderCountsInItsNextStep) {
  struct Case {
    const char* script;
    Deed deed;
    std::optional<std::string_view> ship;
    const char* counts;
  };
  // Only the step right after the Wait is looked at, so the idle one in "WIL" keeps the kill from
  // L. With no ship named, a boarding still counts for any ship but not for the special one.
  for (Case c : {Case{"WL", Deed::Destruction, "Brig", "01"},
                 {"WIL", Deed::Destruction, "Brig", "000"},
                 {"Wl", Deed::Destruction, "Brig", "00"},
                 {"Wl", Deed::Boarding, "Brig", "01"},
                 {"WS", Deed::Boarding, "Brig", "01"},
                 {"WS", Deed::Boarding, "Cutter", "00"},
                 {"WS", Deed::Destruction, "Brig", "00"},
                 {"WC", Deed::Destruction, "Brig", "01001"},
                 {"WC", Deed::Boarding, "Brig", "00110"},
                 {"WC", Deed::Boarding, {}, "00100"},
                 {"W", Deed::Destruction, "Brig", "0"}}) {
    CountInSender(c.deed, Load(c.script), c.ship);
    EXPECT_EQ(Counts(), c.counts) << c.script;
  }
}

TEST_F(Counters, AListedShipCountsFurtherOn) {
  // Here idle conditions are passed, and the first step that can count takes the ship: in "WCL"
  // the choice gets it and L stays at 0.
  for (auto [script, counts] : {std::pair{"WILL", "0010"}, {"WCL", "010000"}, {"WIDL", "0000"}}) {
    CountListedInSender(Load(script));
    EXPECT_EQ(Counts(), counts) << script;
  }
}

TEST_F(Counters, OnlyWhatCountsForEverOutlivesALostFight) {
  NewEvent& event = Load("WLA");
  CountInSender(Deed::Destruction, event);
  CountEverywhere(Deed::Destruction, 5);
  EXPECT_EQ(Counts(), "011");
  EXPECT_TRUE(IsWon(event));
  // Defeat clears the L that was won in this fight, while the A keeps its kill.
  CountDefeat();
  EXPECT_EQ(Counts(), "001");
}

TEST_F(Counters, AScriptThatIsOffCountsNothing) {
  NewEvent& event = Load("WLA", 0);
  CountEverywhere(Deed::Destruction, 5);
  CountInSender(Deed::Destruction, event);
  CountListedInSender(event);
  EXPECT_EQ(Counts(), "000");
}

}  // namespace
