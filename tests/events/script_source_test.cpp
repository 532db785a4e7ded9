// From the words in which people write scripts to the steps that the game runs.

#include <set>

#include "engine/base/text.h"
#include "engine/content/mistakes.h"
#include "engine/data/files.h"
#include "engine/data/temporary_folder.h"
#include "game/catalogue/tovar.h"
#include "game/events/events_data_asset.h"
#include "game/events/step_kind.h"
#include "game/save/sea_pay.h"
#include "tests/catalogue/tables_test.h"
#include "tools/check_scripts/check_scripts.h"

namespace {

// Tests the way from script text to the steps of the game. The helpers write a text to a file in a
// temporary folder, read it back with ReadScripts and pick events out of the result. The first
// tests then look at the steps, their values and the ids of the scripts; later ones look at the
// mistakes, which either stop the reading or are gathered by the checks that run on scripts
// already read. The last test sends scripts through the table and back. Most tests go through a
// list of rows, so a new case is usually one more row.
class ScriptSource : public testing::Test {
 protected:
  List<SourceScript> Read(const std::string& text) {
    // The file bears the same name for each text, so a second Read replaces the first. Expected
    // mistakes are built from this path, folder.Path() + "s:", and must change with it.
    Files::Replace(folder.Path() + "s", text);
    return ReadScripts(folder.Path() + "s");
  }
  // Of those that the text has; a title stands for all of them.
  List<SourceScript> ReadLines(const std::string& lines, const std::string& head = "at-once") {
    return Read("Gin title=Rum " + head + "\n" + lines);
  }
  // The kinds of the script's steps: a letter says whether it asks, does or waits.
  static std::string KindsOf(const NewEvent& event) {
    std::string kinds;
    // Letters come in the order w, i, d, with the number of the type behind them. A step of type
    // 77 with both WAIT and IF set gives "wi77"; a blank parts it from the step before.
    for (const CMD& step : event.SCR)
      kinds += (kinds.empty() ? "" : " ") + std::string(step.WAIT ? "w" : "") + (step.IF ? "i" : "") +
               (step.DO ? "d" : "") + ToText(static_cast<int>(step.type));
    return kinds;
  }
  // One text can give several scripts, so tests look for an id where the position is not certain.
  // The result points into the list: keep the list while it is used, or copy the event.
  static const NewEvent& Find(const List<SourceScript>& scripts, const std::string& id) {
    for (const SourceScript& script : scripts)
      if (script.event.ID == id) return script.event;
    // A missing script ends the test with its id in the message, since a reference cannot say
    // "none".
    throw GameError("there is no script " + id);
  }

  // The test framework builds a new fixture for each test, so no test reads a file that another
  // one wrote.
  TemporaryFolder folder;
};

TEST_F(ScriptSource, LinesBecomeStepsAndTheToolAddsWhatPeopleForget) {
  struct Case {
    const char *lines, *kinds;
  };
  // Stands in for PAGE in the rows below, so that they stay short and still name a key that the
  // reader accepts.
  const char* page = "Legend_tomorrow_lamp";
  // The first row names Case because the type of the list is deduced from it; the others can then
  // be bare braces. A row can be followed by comparing it with its neighbours: "fight pirates"
  // alone gives w77, while sunk=2 makes it wi77 and adds the step i7.
  for (const Case& c : {
           Case{"  wait 2 days\n  morale 5", "i1 d362"},
           // Beside a condition, hours are a wait of their own.
           {"  has Rum 5\n  wait 12 hours\n  morale 5", "i19 w1 d362"},
           {"  hour 20-4", "i350"},
           // The letter waits for the rum, and the second place for the first one.
           {"  visit Mothers_CAP\n  has Rum 5\n  hour 20-4\n  morale 5", "i19 i350 i36 d362"},
           {"  reach lamp_reef\n  has Rum 5\n  visit Mothers_CAP\n  morale 5", "i41 i19 d11 i36 d362"},
           {"  fight pirates sunk=2\n  reach lamp_reef", "wi77 i7 d11 i41"},
           {"  visit kingdom\n  visit cheap\n  morale 5", "i47 i49 d362"},
           {"  fight pirates sunk=2", "wi77 i7"},
           {"  fight pirates boarded=Brig", "wi77 i356"},
           {"  fight pirates\n  again", "w77 d303"},
           // Who comes every so often comes only on his own sea.
           {"  every 9 hours\n  hour 20-4\n  fight pirates\n  again", "i1 i350 i41 w77 d303"},
           {"  every 9 hours\n  fight pirates at=lamp_reef\n  again", "i1 w77 d303"},
           {"  offer PAGE gold 300 Rum 5\n  note PAGE\n  visit Mothers_CAP\n  tell PAGE\n  pay gold 300",
            "w9 d11 d11 d38 i36 w9 d11"},
           {"  ask PAGE\n    answer Rum\n      morale 5\n    answer Wine\n  morale 5", "w364 i20 d362"},
           {"  ask briefly PAGE\n    answer Rum\n    answer Wine locked\n  morale 5", "w352 d362"},
           {"  when has gold 5\n    morale 5\n  otherwise\n    morale 1\n  morale 2",
            "i350 d11 i20 i20 d362"},
       })
    EXPECT_EQ(KindsOf(Find(ReadLines(ReplaceAll(c.lines, "PAGE", page)), "Gin")), c.kinds) << c.lines;

  // The list that ReadLines returns is gone after this statement, so the event is copied out of
  // it.
  NewEvent hours = ReadLines("  has Rum 5\n  wait 12 hours")[0].event.Copy();
  // Step 0 is the question for rum, so the wait is step 1. Its 12 hours are stored as 11: the
  // first hour beyond 11 is the twelfth.
  EXPECT_EQ(hours.SCR[1].param_int[0], 11) << "it is answered by the first hour beyond";
}

// The chart warns of those whom he will anger there, and says where something can be seen.
TEST_F(ScriptSource, StepsKnowWhatStandsAtTheirPlaces) {
  // The first two are values expected in param_int_extra1; isSeen is a position in param_bool.
  constexpr int pirates = 0, returned = 1, isSeen = 2;
  // A foe is listed once for each time he stands there: two pirates give {0, 0}, not {0}. A place
  // without foes must give an empty list.
  const std::pair<const char*, List<int>> places[] = {{"singing_arch", {}},
                                                      {"false_light", {pirates}},
                                                      {"smoking_ambush", {pirates, pirates}},
                                                      {"larder", {}},
                                                      {"frozen_watch", {returned, returned}}};
  for (const auto& [place, foes] : places)
    EXPECT_EQ(ReadLines("  find " + std::string(place) + " at=arch_waters")[0].event.SCR[0].param_int_extra1,
              foes)
        << place;
  // The mark depends on the place, and "unseen" takes it away: lamp_reef has it, lamp_reef with
  // that word does not, and arch_waters has none to begin with.
  EXPECT_TRUE(ReadLines("  reach lamp_reef")[0].event.SCR[0].param_bool[isSeen]);
  for (const char* other : {"  reach arch_waters", "  reach unseen lamp_reef"})
    EXPECT_FALSE(ReadLines(other)[0].event.SCR[0].param_bool[isSeen]) << other;
}

// Or a page would promise what the next one does not pay.
TEST_F(ScriptSource, AllGoldOfAFarSeaGrowsAlike) {
  // Gold is named four times, in an offer, a condition, a taking and a payment. The payment stands
  // behind a sail-to, which shows that changing the sea on the way does not change the sum.
  List<SourceScript> scripts = ReadLines(
      "  offer Legend_tomorrow_lamp gold 375\n  has gold 375\n  take gold 375\n"
      "  ask Legend_tomorrow_lamp\n    answer Rum\n      sail-to calm-waters\n      pay gold 375\n    answer "
      "Wine\n",
      "quest sea=new-world");
  int sum = SeaPay::InRoundSum(375, 3);
  // Without this the test would also pass if the sum stayed at 375 everywhere.
  EXPECT_GT(sum, 375);
  List<int> sums;
  // Goes through all scripts that came of the text, not just Gin. Steps without numbers are passed
  // over before their first number is read, and so are those whose amount of gold is 0. The sign
  // is dropped, so gold taken and gold paid can be compared.
  for (const SourceScript& script : scripts)
    for (const CMD& step : script.event.SCR)
      if (!step.param_int.empty() && step.param_int[0] == Tovar::PiastresIndex && step.param_int[1] != 0)
        sums.push_back(std::abs(step.param_int[1]));
  // The length counts too: a fifth sum, or one that is missing, fails as well as a differing one.
  EXPECT_EQ(sums, (List<int>{sum, sum, sum, sum}));
}

TEST_F(ScriptSource, AWayKeepsItsIdWhenOthersComeBeforeIt) {
  // The newer way is put in front of the old one, which moves the old one from position 0 to
  // position 1 in the list. Its id is made of the words of its condition, not of its position, and
  // so stays the same.
  const std::string old = "  when has gold 5\n    morale 5\n", newer = "  when has Rum 5\n    morale 1\n";
  EXPECT_EQ(ReadLines(old)[0].event.ID, "Gin/when-has-gold-5");
  EXPECT_EQ(ReadLines(newer + old)[1].event.ID, "Gin/when-has-gold-5");
}

TEST_F(ScriptSource, AQuestRestsByTheIdThatItsTownAsksFor) {
  // The id of the rest is not simply the quest's id with an ending: DLCFrac_7_3 becomes
  // Drac_7_3_culldown, and DLC_Town_Quest_2 ends in "cooldown" instead of "culldown". These
  // spellings must match letter for letter.
  for (auto [quest, rest] : {std::pair{"Frac_2_1", "Frac_2_1_culldown"},
                             {"DLCFrac_7_3", "Drac_7_3_culldown"},
                             {"EastFrac_7_3", "EastFrac_7_3_culldown"},
                             {"DLC_Town_Quest_2", "DLC_Town_Quest_2_cooldown"}}) {
    List<SourceScript> scripts = Read(std::string(quest) + " quest rest=3 title=Rum\n  wait 1 hour");
    // The quest's last step names the script of the rest and carries the 3 of rest=3. It is a
    // reference into scripts, which therefore has a name of its own here.
    const CMD& last = Find(scripts, quest).SCR.back();
    EXPECT_EQ(last.param_str[0], rest);
    EXPECT_EQ(last.param_int[0], 3);
    // The rest is a script by itself, with a single step that waits and neither asks nor does
    // anything.
    EXPECT_EQ(KindsOf(Find(scripts, rest)), "w0");
  }
}

TEST_F(ScriptSource, ABattleFindsBackToItsCourseFromEachBranch) {
  // Copied, because the list that Find looks into ends with this statement.
  const NewEvent event = Find(ReadLines("  battle at=lamp_reef\n"
                                        "    when sunk 3\n"
                                        "      wait 5\n"
                                        "    otherwise\n"
                                        "      enemy Brig 2\n"
                                        "    clear\n"),
                              "Gin");
  const List<WaterFightTasks>& tasks = event.SCR[0].waterMultiPhase->tasks;
  // Task 0 is the choice between "when" and "otherwise", and each of its options holds the index
  // of the task with which that branch begins.
  for (const WaterFightOption& way : tasks[0].options) {
    int at = way.nextStep;
    // Follows the indices until the branch meets the "clear" that stands below both. A task with
    // options goes on by them rather than by its own nextStep, so the first option is taken there.
    while (tasks[at].type != WaterFightTasksType::ClearField)
      at = tasks[at].options.empty() ? tasks[at].nextStep : tasks[at].options[0].nextStep;
    // Behind "clear" nothing is left to do, so the next task must be the end of the battle,
    // whichever branch was taken.
    EXPECT_EQ(tasks[tasks[at].nextStep].type, WaterFightTasksType::End);
  }
}

TEST_F(ScriptSource, ThereIsAWordForEachKindOfSteps) {
  std::set<CommandTypes> written;
  // The scripts that ReadScripts finds without a path are counted together with one small text, so
  // the kind behind "finish" is covered even if none of those scripts uses that word.
  for (const List<SourceScript>& scripts : {ReadScripts(), ReadLines("  finish")})
    for (const SourceScript& script : scripts)
      for (const CMD& step : script.event.SCR) written.insert(step.type);
  // Looks in one direction: a row of StepKind without a script fails, but a written type without a
  // row is not reported here.
  for (const auto& [type, kind] : StepKind::All())
    EXPECT_TRUE(written.contains(type)) << "CommandTypes " << static_cast<int>(type)
                                        << " has a row of StepKinds, and no script uses it: write a word for "
                                           "it in tools/make_scripts, and try it in a script";
}

TEST_F(ScriptSource, ASlipIsToldWithItsPlaceAndWithWhatWouldBeRight) {
  struct Case {
    const char *lines, *mistake;
  };
  // Places are line:column, both counted from 1. In "  visit Mother_CAP" the harbour follows two
  // blanks, five letters and a blank, so it is at 2:9. A word that is missing is reported just
  // behind the end of the line, as 2:8 for "  visit".
  for (const Case& c : {
           Case{"  vist Mothers_CAP", "2:3: nothing is written with \"vist\" here. Did you mean visit?"},
           {"  visit Mother_CAP", "2:9: \"Mother_CAP\" is no harbour or fort. Did you mean Mothers_CAP?"},
           {"  visit", "2:8: a harbour is missing; it is written: visit HARBOUR"},
           {"  tell Legend_tomorow_lamp",
            "2:8: \"Legend_tomorow_lamp\" is no key of source/texts/Qwest or Legends. Did"},
           {"  morale 5\nrest=3", "3:7: an id is missing; it is written: ID quest"},
           {"  has Rum many", "2:11: \"many\" is too much here; it is written: has gold 300"},
           {"  fight pirates sunk=0", "2:22: the least is 1"},
           {"  wait 3 hours\n    again", "3:5: nothing can stand below \"wait\""},
           {"  wait 3 hours\n   again", "3:4: nothing can stand below \"wait\""},
           {"    wait 3 hours\n  again", "3:3: this line begins between two others"},
           {"  morale 5\n  pay one-of gold 5", "3:3: the captain picks on a page"},
           {"  reach b", "2:9: \"b\" is no harbour, fort or spot of the charts."},
           {"  find reef_with_lamp at=lamp_reef", "2:8: nobody can stop at reef_with_lamp"},
           {"  ask Legend_tomorrow_lamp", "2:3: two or three answers stand below a question"},
           {"  otherwise\n    morale 5", "2:3: \"otherwise\" stands behind a \"when\""},
           {"  reach tea_waters\n  pay gold 5", "1:1: this begins on another sea"},
           {"  reach lamp_reef\n  treasure-hunt", "3:3: a landing belongs to a place"},
           {"  morale 5\nt_reedmouth\n  harbour repair\n    market Rum", "5:5: this harbour has no market"},
       }) {
    // Remains if nothing is thrown, so a text that is accepted by mistake fails the comparison
    // below and says why.
    std::string said = "no mistake";
    try {
      ReadLines(c.lines);
    } catch (const FormatError& error) {
      said = error.what();
    }
    // Only the beginning is compared, so a row may leave out the rest of a long message.
    EXPECT_TRUE(said.starts_with(folder.Path() + "s:" + c.mistake)) << said;
  }
}

TEST_F(ScriptSource, TheCheckFindsWhatWouldGoWrongInPlay) {
  struct Case {
    // The head holds the words behind the title; an empty one leaves the script without a start.
    // An empty mistake means that the check must find nothing.
    const char *head, *lines, *mistake;
  };
  // Rows without a mistake mark the limits of a rule: "again" is reported where no time passes,
  // but not in the row that waits an hour first. An offer of 300 is not met by a payment of 3000,
  // although the one number begins with the other.
  for (const Case& c : {
           Case{"", "  wait 3 hours", "1:1: nothing starts this script"},
           {"at-once", "  has gold 5\n  morale 5\n  again",
            "1:1: this script comes back to its beginning without"},
           {"at-once", "  offer PAGE gold 300 Rum 1\n  wait 1 hour\n  pay gold 300",
            "2:3: no later line pays"},
           {"at-once", "  offer PAGE gold 300\n  wait 1 hour\n  pay gold 3000", "2:3: no later line pays"},
           {"at-once", "  pay gold 5\n  fight pirates hours=12", "2:3: the next line can be refused"},
           {"at-once", "  morale 5\n  tell\n    PAGE back when has gold 5\n    nothing otherwise",
            "3:3: who is sent back here reads the same again"},
           {"at-once", "  ask PAGE\n    answer Rum\n    answer Wine",
            "2:3: a script cannot end with a question"},
           {"at-once", "  wait 1 hour\n  tell\n    PAGE back when has gold 5\n    nothing otherwise\n  again",
            ""},
           {"quest at-once", "  note PAGE\n  visit Mothers_CAP\n  tell PAGE\n  sink 2 pirates\n  tell PAGE",
            "5:3: the journal still tells what is done"},
           {"quest at-once",
            "  note PAGE\n  ask PAGE\n    answer Rum\n      reach lamp_reef\n    answer Wine\n  tell PAGE",
            "5:7: the journal still tells what is done"},
           {"quest at-once",
            "  visit Mothers_CAP\n  tell PAGE\n  note PAGE\n  has Rum 3\n  reach lamp_reef\n  visit "
            "t_saltwharf\n  tell PAGE",
            ""},
       }) {
    List<SourceScript> scripts = ReadLines(ReplaceAll(c.lines, "PAGE", "Legend_tomorrow_lamp"), c.head);
    // The texts are well formed, so reading them throws nothing; what the check finds is gathered
    // as lines instead of ending the test.
    std::vector<std::string> lines = Mistakes::Gather([&] { CheckScripts(scripts); });
    std::string expected = *c.mistake ? folder.Path() + "s:" + c.mistake : "";
    // Exactly one mistake is allowed, so a row also fails if its text breaks a second rule. The
    // test stops here at the first wrong count.
    ASSERT_EQ(lines.size(), expected.empty() ? 0u : 1u) << c.lines;
    EXPECT_TRUE(lines.empty() || lines[0].starts_with(expected)) << lines[0];
  }
}

TEST_F(ScriptSource, TheCheckFindsQuestsThatNoHarbourOffers) {
  List<SourceScript> scripts = Read(
      "Frac_4_1 quest rest=3 title=Rum\n  wait 1 hour\nFrac_4_2 quest title=Rum\n  wait 1 hour\n"
      "Frac_4_7 quest title=Rum\n  wait 1 hour\nFrac_9_1 quest title=Rum\n  wait 1 hour");
  std::vector<std::string> lines = Mistakes::Gather([&] { CheckScripts(scripts); });
  ASSERT_EQ(lines.size(), 2u);
  EXPECT_TRUE(lines[0].ends_with("5:1: no harbour offers this before there is a Frac_4_6")) << lines[0];
  EXPECT_TRUE(lines[1].find("7:1: no harbour offers this: behind Frac_") != std::string::npos) << lines[1];
}

TEST_F(ScriptSource, TheCheckFindsMarketsThatWouldMakeACaptainRich) {
  struct Case {
    const char *text, *mistake;
  };
  // Prices can come from the harbour or from a step of a script, and the mistake stands where the
  // price was set: 2:3 for the first, 5:3 for the second. Goods07 passes at 70 and is reported at
  // 60. With two prices in one script, the later and higher one is blamed, at 6:3.
  for (const Case& c : {
           Case{"t_reedmouth\n  harbour prices=70\n    market Goods07 Goods01", ""},
           {"t_reedmouth\n  harbour prices=60\n    market Goods07",
            "s:2:3: at 60 % t_reedmouth pays more for Goods07"},
           {"t_reedmouth\n  harbour\n    market Goods07\nGin title=Rum at-once\n  prices t_reedmouth 60",
            "s:5:3: at 60 % t_reedmouth pays more for Goods07"},
           {"t_reedmouth\n  harbour prices=90\n    market Goods01\nGin title=Rum at-once\n"
            "  prices t_reedmouth 75\n  prices t_reedmouth 140",
            "s:6:3: at 140 % t_reedmouth pays more for Goods01 than it costs there at 75 %"},
           {"t_first_landing\n  harbour\n    market Jade", ""},
           {"t_reedmouth\n  harbour prices=75\n    market Jade",
            "s:2:3: at 75 % t_reedmouth pays more for Jade"},
           // The passages are short: what a far market sells cheaply must not be worth a voyage home and
           // back.
           {"t_reedmouth\n  harbour\n    market Jade",
            "1: markets sell this: a voyage earns 45 gold with each"},
           {"t_reedmouth\n  harbour\n    market Amber",
            "1: markets sell this: a voyage earns 18.5 gold with each"},
           {"t_reedmouth\n  harbour\n    market Flag_10", "1: markets sell this: it needs a price"},
       }) {
    List<SourceScript> scripts = Read(c.text);
    std::vector<std::string> lines = Mistakes::Gather([&] { CheckMarkets(scripts); });
    // One market can earn several mistakes, so it is not their number that is compared but whether
    // there are any.
    EXPECT_EQ(lines.empty(), !*c.mistake) << c.text;
    auto isIt = [&](const std::string& line) { return line.find(c.mistake) != std::string::npos; };
    // It is enough that one of the lines contains the expected words. For an empty list the first
    // half is already true, and lines[0] is not touched.
    EXPECT_TRUE(lines.empty() || std::ranges::any_of(lines, isIt)) << lines[0];
  }
}

TEST_F(ScriptSource, TheCheckFindsLandingsThatWouldHoldTheCaptain) {
  struct Case {
    const char *tasks, *mistake;
  };
  for (const Case& c : {
           Case{"    when has gold 5\n      go-to Fireside\n    otherwise\n      enemy crab at=Lookout", ""},
           {"    heal\n    go-to Firesite", "s:5:5: LOCATION_LAND_camp has no Firesite"},
           {"    when has gold 5\n      heal", "s:4:5: whoever fits none of these ways"},
       }) {
    List<SourceScript> scripts =
        ReadLines(std::string("  find signal_beach at=hat_waters\n  landing LOCATION_LAND_camp\n") + c.tasks);
    std::vector<std::string> lines = Mistakes::Gather([&] { CheckLandings(scripts); });
    ASSERT_EQ(lines.size(), *c.mistake ? 1u : 0u) << c.tasks;
    EXPECT_TRUE(lines.empty() || lines[0].find(c.mistake) != std::string::npos) << lines[0];
  }
}

TEST_F(ScriptSource, TheTableKeepsAllThatScriptsSay) {
  std::string table = TableOf(ReadLines(
      "  battle at=lamp_reef\n    when sunk 3\n      enemy Brig 2\n  when has gold 5\n    morale 5\n"
      "  fight pirates at=lamp_reef\n    enemy Brig no-repair\n  find singing_arch at=arch_waters\n  landing "
      "Cave cannons"));
  List<NewEvent> events = EventsDataAsset::Read(table);
  // Reading and writing again must give the same text to the letter. That alone would not show a
  // value that never reached the table, so single values are looked at below.
  EXPECT_EQ(EventsDataAsset::Write(events), table);
  auto gin = std::ranges::find(events, "Gin", &NewEvent::ID);
  // Must come before gin is used, since the end of the list holds no event.
  ASSERT_NE(gin, events.end());
  // Task 0 is the choice, so the ship of its branch is in task 1.
  EXPECT_EQ(gin->SCR[0].waterMultiPhase->tasks[1].paramString[0], "Brig");
  EXPECT_EQ(gin->SCR.back().param_bool, (List<bool>{true, false}));
}

}  // namespace
