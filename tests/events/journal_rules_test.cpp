/*
 * Builds small scripts by hand and checks what the rules of the journal read out of them: tasks
 * and their notes, pay, seals and the text of legends. No script is run; a test sets the current
 * step and the switch itself, and steps before the current one count as done. The helpers make
 * single steps, Quest joins them into a script, and Told turns the resulting tasks into one
 * string, so that order and grouping are compared at once. The tests of legends load the English
 * texts first, because they compare whole pages with their dates.
 */
#include <gtest/gtest.h>

#include "engine/base/text.h"
#include "game/events/journal_rules.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"

namespace {

using enum CommandTypes;

CMD Note(const char* key) { return {.type = MakeNoteInJournal, .DO = true, .param_str = {key}}; }
CMD Forget() { return {.type = RemoveAnyNoteFromJournal, .DO = true}; }
// The number is the day on which the page was read, written as year, month and day: 17200315 is 15
// March 1720. With 0 it has not been read yet, and -1 keeps it out of the legend.
CMD Page(const char* key, int read) {
  return {.type = ShowWindow, .WAIT = true, .param_str = {key}, .param_journ_save = int_z(read)};
}

JournalRules::Script Quest(const char* id, List<CMD> steps, int at) {
  NewEvent quest{.ID = id, .HAVE_QWEST = true, .SCR = std::move(steps)};
  quest.ENABLE = 1;
  quest.EXE = at;
  return std::make_shared<NewEvent>(quest);
}

// "Frac_2_1: first second; ..."
std::string Told(const List<JournalRules::Script>& scripts) {
  std::string told;
  for (const JournalRules::Task& task : JournalRules::TasksAmong(scripts)) {
    told += (told.empty() ? "" : "; ") + task.Quest().ID + ":";
    for (const std::string& note : task.Notes()) told += " " + note;
  }
  return told;
}

}  // namespace

TEST(JournalRules, AQuestIsATaskWhileItsLastWordIsANote) {
  const List<CMD> steps{Note("a"), Note("b"), Forget(), Note("c"), Page("end", -1)};
  // At 3 the last step done is the one that forgets, so there is no task. At 4 a new note follows
  // it, and the task is back with its older notes too: forgetting closes the task but does not
  // erase them.
  const char* expected[] = {"", "q: a", "q: a b", "", "q: a b c"};
  for (int at = 0; at < 5; ++at) EXPECT_EQ(Told({Quest("q", steps, at)}), expected[at]) << at;

  JournalRules::Script over = Quest("q", steps, 4);
  over->ENABLE = 0;
  EXPECT_EQ(Told({over}), "");
}

TEST(JournalRules, AWayBelongsToItsQuestWhereverTheTableHasIt) {
  // What stands before a slash in the ID names the quest to which a way belongs, at any depth. The
  // notes come out from the quest down to its deepest way, although the list has them in reverse.
  // "qq" has no slash and stays a task of its own.
  JournalRules::Script way = Quest("q/take", {Note("way"), Page("", -1)}, 1),
                       deeper = Quest("q/take/back", {Note("deeper"), Page("", -1)}, 1),
                       quest = Quest("q", {Note("first"), Page("", -1)}, 1),
                       other = Quest("qq", {Note("other"), Page("", -1)}, 1);
  deeper->NewQwestInJournal = true;
  EXPECT_EQ(Told({deeper, way, quest, other}), "q: first way deeper; qq: other");
  // Only the deepest way is marked as new, and that is enough for the whole task.
  EXPECT_TRUE(JournalRules::TasksAmong({deeper, way, quest})[0].IsNew());
  way->ENABLE = deeper->ENABLE = 0;
  EXPECT_EQ(Told({deeper, way, quest, other}), "q: first; qq: other");
}

TEST(JournalRules, ATaskNamesItsPayUntilThatIsPaid) {
  auto gold = [](int count) { return CMD{.type = ChangeItemAmount, .DO = true, .param_int = {-2, count}}; };
  CMD offer = Page("offer", -1);
  offer.param_int = {1};
  const List<CMD> steps{offer,    gold(300),       Note("a"), gold(-50),
                        gold(20), Page("end", -1), gold(300), Note("b")};
  // No pay is named at 0 and 1, one entry from 2 to 6, and none from 7 on, when the 300 at step 6
  // has been handed over. The -50 and the 20 on the way do not count as that payment. The last
  // value is for a script that has run past its end.
  const int expected[] = {0, 0, 1, 1, 1, 1, 1, 0, 0};
  for (int at = 0; at <= steps.Count(); ++at)
    EXPECT_EQ(JournalRules::Task{{Quest("q", steps, at)}}.Pay().Count(), expected[at]) << at;
}

TEST(JournalRules, TheSealIsThatOfTheFactionInItsName) {
  // What counts is the digit behind "Frac_", whatever stands before it. 1 and 9 give no seal, and
  // neither does an ID without a digit there.
  const std::pair<const char*, int> cases[] = {{"Frac_4_1", 4},  {"DLCFrac_7_5", 7}, {"EastFrac_0_1", 0},
                                               {"Frac_1_1", -1}, {"Frac_9_1", -1},   {"Frac_x", -1},
                                               {"Frac_", -1},    {"t_quest_2", -1}};
  for (auto [id, faction] : cases) EXPECT_EQ(JournalRules::FactionOf({.ID = id}), faction) << id;
}

TEST(JournalRules, ALegendIsHeardFromItsFirstPageOnAndTellsTheNewestFirst) {
  V_Localization::LoadLanguages(false);
  V_Localization::SetLang(GameLanguage::English);
  NewEvent legend{
      .ID = "l", .IS_LEGEND = true, .SCR = {Page("One", 0), Page("No legend's page", -1), Page("Two", 0)}};
  legend.ENABLE = 1;
  legend.EXE = 1;
  EXPECT_FALSE(JournalRules::IsHeard(legend));
  legend.SCR[0].param_journ_save = 17200315;
  EXPECT_TRUE(JournalRules::IsHeard(legend));
  // The script stands at the page "Two" and has not passed it, but its date shows that it has been
  // read, so it is told.
  legend.EXE = 2;
  legend.SCR[2].param_journ_save = 17200400;
  EXPECT_EQ(JournalRules::TextOf(legend),
            "<color=#8C7048>30 April 1720:</color>\nTwo\n\n<color=#8C7048>15 March 1720:</color>\nOne\n\n");
  // A legend that has ended remains heard. Put back to its first step it is not, although its
  // pages keep their dates.
  legend.ENABLE = 0;
  EXPECT_TRUE(JournalRules::IsHeard(legend));
  legend.EXE = 0;
  EXPECT_FALSE(JournalRules::IsHeard(legend));
}

// While it waits for the next place, a script stands at the first condition behind the question.
TEST(JournalRules, ALegendTellsTheWayThatWasTakenWhileItWaitsForWhatFollows) {
  V_Localization::LoadLanguages(false);
  V_Localization::SetLang(GameLanguage::English);
  auto way = [](const char* id, int read) {
    return std::make_shared<NewEvent>(NewEvent{.ID = id, .SCR = {Page("Told", read)}});
  };
  JournalRules::Script left = way("l/left", 0), taken = way("l/taken", 17200316);
  CMD question = Page("Asked", 17200316);
  // Behind the question's own text come pairs of a way's ID and the words of its answer. Only
  // l/taken has a page that was read, so "Right" is the answer that gets printed.
  question.param_str = {"Asked", "l/left", "Left", "l/taken", "Right"};
  auto await = [](const JournalRules::Script& script) {
    return CMD{.type = IfEventDisabled, .IF = true, .param_event = {script}};
  };
  // The script waits at step 1, for the way that was not taken, and the page of the other way has
  // to be told all the same. Both pages bear the same date, so their order comes from the course
  // of the story: the way follows the question and therefore stands above it.
  NewEvent legend{
      .ID = "l",
      .IS_LEGEND = true,
      .SCR = {question, await(left), await(taken), {.type = IfVisitArea, .IF = true}, Page("End", 0)}};
  legend.ENABLE = legend.EXE = 1;
  EXPECT_EQ(JournalRules::TextOf(legend),
            "<color=#8C7048>16 March 1720:</color>\nTold\n\n<color=#8C7048>16 March 1720:</color>\n"
            "Asked\n<color=#8C7048>– Right</color>\n\n");
}
