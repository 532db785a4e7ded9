/*
 * Runs scripts in the text form of their source and checks what each line asks, does or waits for.
 * Read takes the text, Begin starts one script and lets all go on, and the tests then follow the
 * step in EXE and the captain's profile. A line that holds is passed at once, so most scripts end
 * in follow-lesson, which keeps them standing where they can be examined. Later tests follow whole
 * stories through pages, questions, landings, fights, a change of sea and restarts. In the tables,
 * rows share one game, and what an earlier row has changed is still there for the next.
 */
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "game/control/new_controlling.h"
#include "game/core/now.h"
#include "game/core/utc_time.h"
#include "game/events/event_news.h"
#include "game/events/fight_counters.h"
#include "game/events/goals.h"
#include "game/events/m_event_result_win.h"
#include "game/events/town_offer.h"
#include "game/onfoot/explore.h"
#include "game/save/save_data_events.h"
#include "game/session/save_load_utils.h"
#include "game/ships/b_core.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_state.h"
#include "game/town/town_detector.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/open_screens.h"
#include "game/ui/v_message.h"
#include "game/world/new_global_map.h"
#include "tests/events/scripts_test.h"

// What scripts ask, do and wait for, in the words of their source.

namespace {

// These must agree with the names used in the scripts: Kingdom is the fraction behind "kingdom",
// and MothersCap is the place under which the stores of Mothers_CAP are kept, passed where the
// hold would be.
constexpr int Pirates = 0, Kingdom = 5, MothersCap = 501;

class RunningScripts : public ScriptsTest {
 protected:
  // Seven o'clock on the 26th of October lies outside the hours, months and days that the scripts
  // ask for, so those conditions do not hold from the start. October does begin a quarter, but its
  // first seven days are over.
  RunningScripts() { Profile().map = {.year = 1760, .month = 10, .day = 26, .time = 7}; }

  static void GoOn() { Events::Singletone->NEW_DisablingEnablingEventsPoint(); }

  // For a restart: it reads the game's own again.
  static List<NewEvent> CopiesOfAll() {
    List<NewEvent> copies;
    for (const auto& script : Events::NewEventsList()) copies.push_back(script->Copy());
    return copies;
  }
  // Those with these lines, each of which then waits for ever: Case0, Case1 and so on.
  template <class Row, size_t Count>
  void ReadLines(const Row (&rows)[Count]) {
    // Other starts at once and stands still, so that rows can await, stop or start it.
    std::string text = "Other title=Rum at-once\n  follow-lesson\n";
    // Further lines of a row are indented along with its first, so they stay inside the same
    // script. "note PAGE\nforget-notes" thus becomes two steps of one case, with the wait behind
    // them.
    for (size_t i = 0; i < Count; ++i)
      text += Case(i) + " title=Rum\n  " + ReplaceAll(rows[i].line, "\n", "\n  ") + "\n  follow-lesson\n";
    Read(text);
  }
  static std::string Case(size_t i) { return "Case" + ToText(static_cast<int>(i)); }
  // Lets all scripts go on, not just this one. What it returns is the script in the running list,
  // so its fields show each later change.
  static NewEvent& Begin(const std::string& id) {
    Script(id).ENABLE = 1;
    GoOn();
    return Script(id);
  }

  static int Held(std::string_view id, int where = SaveDataProfile::Hold) {
    return Profile().GetTowarCountUNIVERSAL(id, where);
  }
  static void Store(const char* id, int count, int where) {
    Profile().AddTovarUNIVERSAL(TowarListLoad::singletone->GetTypeByID(id), count, where, false, false);
  }
  static void SailTo(Vec2 place) { NewGlobalMap::singletone->PutShipAt(place); }
  // Takes the first step that asks for an area, in whichever script it is. It needs a script with
  // such a step to have been read, and gives the origin if there is none.
  static Vec2 Reef() {
    for (const auto& script : Events::NewEventsList())
      for (const CMD& step : script->SCR)
        if (step.type == CommandTypes::IfVisitArea) return {step.param_vec3[0].x, step.param_vec3[0].y};
    return {};
  }
  // Enters the town through its own script, then lets the others notice the visit.
  static void Land(const char* town) {
    TownDetector::SysEnterTown(Events::NewEventsList()[Events::GetEventIndex(town)], 0);
    GoOn();
  }
  static void Sink(int count) {
    while (count-- > 0) FightCounters::CountEverywhere(FightCounters::Deed::Destruction, Pirates);
  }
  // Adds up the hands of all three stations in the hold; the wounded are not among them.
  static int Men() {
    using enum KOR_global::SlotType;
    int sum = 0;
    for (KOR_global::SlotType station : {Team_Abordage, Team_Parus, Team_Canon})
      sum += Profile().GetTowarCountTypeUNIVERSAL(station, SaveDataProfile::Hold);
    return sum;
  }
};

// Each line has to wait while its condition does not hold, with EXE at 0, and pass as soon as it
// does, with EXE at 1. Both halves matter: a condition that held from the start would prove
// nothing.
TEST_F(RunningScripts, AskWhatHoldsOnlyThen) {
  const struct {
    const char* line;
    // Makes the condition of its row hold. Rows build on each other: 15 of rum are left from one
    // row, so the row that asks for 30 of rum and wine together only stows 15 of wine.
    void (*comeTrue)();
  } rows[] = {
      {"hour 8-17", [] { Profile().map.time = 8; }},
      {"hour 20-4", [] { Profile().map.time = 20; }},
      {"month 5-9", [] { Profile().map.month = 5; }},
      {"quarter-day 1-7", [] { Profile().map.month = 4, Profile().map.day = 7; }},
      {"wait 3 hours", [] { NewGlobalMap::ProcessQuests(false), NewGlobalMap::ProcessQuests(false); }},
      {"has gold 900", [] { Profile().piastresAmount = 900; }},
      {"has Rum 15", [] { Stow("Rum", 15); }},
      {"has 30 of Rum Wine", [] { Stow("Wine", 15); }},
      {"stored Mothers_CAP Rum 5", [] { Store("Rum", 5, MothersCap); }},
      {"equipped Zoom03", [] { Stow("Zoom03", 1); }},
      {"regard kingdom at-least 250", [] { Profile().fractions.fractionToPlayer[Kingdom] = 250; }},
      {"done sunk 3 boarded 1",
       [] { Profile().statistics.kills = 3, Profile().statistics.abordagesTotal = 1; }},
      {"skill gunner 2", [] { Profile().skills.shootDistance = 2; }},
      {"hull-below 50", [] { Mine().case_HP = Mine().Max_HP_case / 2; }},
      {"sink 2 pirates", [] { Sink(2); }},
      {"await Other", [] { Script("Other").ENABLE = 0; }},
      {"ghosts-rest", [] { Profile().lastTimeGhostShipsGenerate -= TimeSpan::FromHours(6); }},
      {"leave lamp_reef", [] { SailTo({}); }},
      {"reach lamp_reef stay=2", [] { SailTo(Reef()), GoOn(); }},
      {"visit kingdom", [] { Land("Mothers_CAP"); }},
      {"visit cheap", [] { Script("Mothers_CAP").SCR[0].param_int_save = 80, Land("Mothers_CAP"); }},
      {"visit Mothers_CAP", [] { Land("Mothers_CAP"), TownOffer::task(); }},
      {"visit any t_saltwharf Mothers_CAP", [] { Land("Mothers_CAP"), TownOffer::task(); }},
      {"visit 2\n  t_saltwharf PAGE\n  Mothers_CAP PAGE\n  t_quiet_bay PAGE",
       [] {
         // Two towns are asked for, and three landings are made, one of them a second call at the
         // same town.
         for (const char* town : {"t_saltwharf", "t_saltwharf", "Mothers_CAP"})
           Land(town), TownOffer::visit();
       }},
  };
  ReadLines(rows);
  // Without this the ghosts might have rested long enough already. The row that asks for it moves
  // the time back by six hours.
  Profile().lastTimeGhostShipsGenerate = UTCTime::GetTime();
  for (size_t i = 0; i < std::size(rows); ++i) {
    SCOPED_TRACE(rows[i].line);
    // She has to be at the reef when this script begins, or she would have left it from the start.
    if (rows[i].line == std::string("leave lamp_reef")) SailTo(Reef());
    NewEvent& script = Begin(Case(i));
    EXPECT_EQ(script.EXE, 0);
    rows[i].comeTrue();
    GoOn();
    EXPECT_EQ(script.EXE, 1);
    // Otherwise she would still lie in the town of one row when the next begins.
    Events::LeaveTown();
  }
}

// The steps are 0 for the note, 1 for the hull, 2 for the place and 3 for the wait at the end, so
// EXE at 3 means that she has been found.
TEST_F(RunningScripts, FindAHoledShipInDistressUntilSheIsWhole) {
  Read("Gin title=Rum\n  note PAGE\n  hull-below 50\n  reach lamp_reef\n  follow-lesson\n");
  const Vec2 reef = Reef();
  NewEvent& script = Begin("Gin");
  // Puts her hull right while she is away from the reef and lets the scripts see it there, then
  // brings her in.
  auto comeWith = [&](int percent) {
    SailTo({});
    Mine().case_HP = Mine().Max_HP_case * percent / 100;
    GoOn();
    SailTo(reef);
    GoOn();
    return script.EXE == 3;
  };
  EXPECT_FALSE(comeWith(80));
  // The game can tell that it is her sound hull that keeps the story waiting here.
  EXPECT_TRUE(IsTooSoundHere());
  SailTo({});
  // Holed below 50 once, she counts as in distress even when she comes in at 80.
  Mine().case_HP = Mine().Max_HP_case * 40 / 100;
  GoOn();
  EXPECT_TRUE(comeWith(80)) << "his men have mended her on the way";
  // Back at the hull step. Coming in whole ends her distress, so the same 80 that was enough
  // before no longer is.
  script.MoveTo(1);
  EXPECT_FALSE(comeWith(100));
  EXPECT_FALSE(comeWith(80)) << "a harbour has mended her";
}

TEST_F(RunningScripts, DoWhatTheySay) {
  // The measure is taken after the line has run and compared with after. Two rows look up their
  // own script by number, as Case(16) and Case(17), so a row put in above them shifts those
  // numbers.
  const struct {
    const char* line;
    int (*measure)();
    int after;
  } rows[] = {
      {"pay gold 50", [] { return Profile().piastresAmount.Get(); }, 750},
      {"take gold 5000", [] { return Profile().piastresAmount.Get(); }, 0},
      {"pay Rum 5", [] { return Held("Rum"); }, 10},
      {"take Rum 99", [] { return Held("Rum"); }, 0},
      {"store Mothers_CAP Rum 5", [] { return Held("Rum", MothersCap); }, 5},
      {"favour kingdom 25", [] { return Profile().fractions.fractionToPlayer[Kingdom].Get(); }, 25},
      {"morale 10", [] { return RoundEven(Helm().CurrentMorale()); }, 160},
      {"morale -100", [] { return RoundEven(Helm().CurrentMorale()); }, 60},
      {"morale 90", [] { return RoundEven(Helm().CurrentMorale()); }, 100},
      {"lose-crew 4", Men, 12},
      {"lose-crew all", Men, 0},
      {"lose-wounded 9", [] { return Held("TW_2"); }, 0},
      {"prices Mothers_CAP 80", [] { return Script("Mothers_CAP").SCR[0].param_int_save->Get(); }, 80},
      {"stop Mothers_CAP", [] { return Script("Mothers_CAP").SCR[0].param_int_save->Get(); }, 80},
      {"stop Other days=3", [] { return Script("Other").DaysTo_Unblock.Get(); }, 3},
      {"start-one Other days=5", [] { return Script("Other").DaysTo_Block.Get(); }, 5},
      {"note PAGE", [] { return Script(Case(16)).NewQwestInJournal ? 1 : 0; }, 1},
      {"note PAGE\nforget-notes", [] { return Script(Case(17)).NewQwestInJournal ? 1 : 0; }, 0},
      {"tell\n  PAGE when has gold 9999\n  nothing otherwise", [] { return Now::Result() ? 1 : 0; }, 0},
      {"achieve boarding 1", [] { return Profile().achievements.achievementValues[7].Get(); }, 1},
  };
  ReadLines(rows);
  // Above 100 on purpose: 10 more leaves 160 as it is, 100 less gives 60, and 90 more would be 150
  // but stops at 100.
  Profile().morale = 160;
  Profile().fractions.fractionToPlayer[Kingdom] = 0;
  Stow("Rum", 5);
  Stow("TW_2", 5);
  // Emptied first, so that Men counts only the other hands. The next line then fills up to exactly
  // 16, and losing 4 leaves 12.
  Stow("TA_2", 0);
  Stow("TA_2", 16 - Men());
  for (size_t i = 0; i < std::size(rows); ++i) {
    SCOPED_TRACE(rows[i].line);
    Begin(Case(i));
    // Taking more than there is stops at 0: 5000 gold from 750, or 99 of rum from 10.
    EXPECT_EQ(rows[i].measure(), rows[i].after);
    // The line has not only done its work but also let the script go on to the wait behind it.
    EXPECT_EQ(Script(Case(i)).SCR[Script(Case(i)).EXE].type, CommandTypes::WaitForNextScriptStep);
  }
}

// So much porcelain would not let her sail, so it is kept for him until he comes to a harbour. The
// script does not wait for that: the 50 gold behind it are paid at once, 700 becoming 750.
TEST_F(RunningScripts, LeaveInAHarbourWhatWouldKeepHisShipFromSailing) {
  Read("Find title=Rum\n  pay Porcelain 900\n  pay gold 50\n  follow-lesson\n");
  Begin("Find");
  EXPECT_EQ(Held("Porcelain"), 0);
  EXPECT_EQ(Profile().piastresAmount, 750) << "the story goes on";
  Land("Mothers_CAP");
  EXPECT_EQ(Held("Porcelain"), 900);
}

TEST_F(RunningScripts, AreNewsWhenTheyBeginWithANote) {
  Read("Sub title=Rum quest\n  note PAGE\n  wait 9 hours\n");
  Events::Singletone->EnableQuest("Sub", 0);
  EXPECT_TRUE(Script("Sub").NewQwestInJournal);
}

// A way named with as= runs as a script of its own, here Sub/Way. When the days of Sub are over,
// that one must stop as well, or it would run on without its story.
TEST_F(RunningScripts, EndWithTheWaysThatWereChosenInThemWhenTheirDaysAreOver) {
  Read(
      "Sub title=Rum quest\n  when has gold 1 as=Way\n    wait 9 hours\n  otherwise as=Other\n    wait 8 "
      "hours\n");
  Begin("Sub");
  ASSERT_EQ(Script("Sub/Way").ENABLE, 1);
  Script("Sub").DaysTo_Block = 1;
  // Half an hour before midnight, so that one hour more brings the change of day on which the days
  // are counted.
  Profile().map.time = 23.5f;
  NewGlobalMap::DayProcAdd(1, false);
  EXPECT_EQ(Script("Sub").ENABLE, 0);
  EXPECT_EQ(Script("Sub/Way").ENABLE, 0);
}

// Each voyage must happen once and pay once, although all scripts go on again when the new sea is
// there.
TEST_F(RunningScripts, ComeToAnotherSeaOnce) {
  Read(
      "Out title=Rum\n  sail-to new-world\n  pay gold 50\n  follow-lesson\n"
      "Home title=Rum\n  sail-to calm-waters\n  pay gold 50\n  follow-lesson\n");
  const Ref<Object>& harbour = Script("Mothers_CAP").SCR[0].visualComponent;
  Begin("Out");
  // The voyage has been asked for but not made yet, so the harbours of the old sea are still
  // there.
  EXPECT_TRUE(harbour->IsActive());
  // Waits for the chart to open on the other sea, at most 600 frames, so that a voyage that fails
  // ends the test and does not hang it.
  for (int frame = 0; frame < 600 && !Now::Map(); ++frame) Frames(1);
  EXPECT_FALSE(harbour->IsActive());
  EXPECT_EQ(Profile().map.currentMapNumber, 3);
  EXPECT_EQ(Profile().piastresAmount, 750);

  // What is asked for behind a black screen happens at once, and lets all scripts go on.
  while (!Now::Clear()) Frames(1);
  // Begins the second voyage while the screen is black. The loop before it waits until the first
  // one has cleared completely.
  V_blackScreen::CallBlackScreen({V_blackScreen::singletone, [] { Begin("Home"); }});
  for (int frame = 0; frame < 200; ++frame) Frames(1);
  EXPECT_EQ(Profile().map.currentMapNumber, 0);
  // 50 for each voyage on top of the 700: had one been paid twice, it would be more.
  EXPECT_EQ(Profile().piastresAmount, 800);
  EXPECT_FALSE(V_Message::singletone->IsOpened());
}

TEST_F(RunningScripts, BeginAnewWhereConditionsBeganAndEndAfterTheLastStep) {
  Read(
      "Both title=Rum legend\n  has gold 300\n  sink 2\n  wait 5 hours\n"
      "Town title=Rum\n  morale 5\n  stop Mothers_CAP\n");
  NewEvent& both = Begin("Both");
  Sink(2);
  // The ships are sunk but the gold is gone, so the conditions no longer hold together. The script
  // must go back to the first of them and not rest on the one that once held.
  Profile().piastresAmount = 0;
  GoOn();
  EXPECT_EQ(both.EXE, 0) << "he was rich enough when the ships had not been sunk yet";
  Profile().piastresAmount = 300;
  GoOn();
  // Once he is rich again both conditions pass in one go, since the sunken ships have stayed
  // counted.
  EXPECT_EQ(both.EXE, 2);
  for (int hour = 0; hour < 3; ++hour) NewGlobalMap::ProcessQuests(true);
  EXPECT_EQ(both.ENABLE, 0);
  // The count of sunken ships is cleared at the end, so that the story would start from nothing if
  // it were told again.
  EXPECT_EQ(both.SCR[1].param_int_save->Get(), 0);
  EXPECT_EQ(Profile().statistics.legendsDone, 1);
}

TEST_F(RunningScripts, ShowTheirPlacesAgainWhenTheyBeginAnew) {
  Read("Tour title=Rum quest\n  reach lamp_reef\n  again\n");
  NewEvent& tour = Begin("Tour");
  // As if the captain had hidden its places on the chart. Both ways of beginning anew, by again
  // and by EnableQuest, must show them once more.
  tour.ShowOnMap = false;
  SailTo(Reef());
  Frames(1);
  GoOn();
  EXPECT_TRUE(tour.ShowOnMap);
  tour.ShowOnMap = false;
  Events::Singletone->EnableQuest("Tour");
  EXPECT_TRUE(tour.ShowOnMap);
}

TEST_F(RunningScripts, GoFromOnePlaceToTheNext) {
  Read("Tour title=Rum\n  reach lamp_reef\n  reach sunken_bottle\n  pay gold 50\n  follow-lesson\n");
  // Sails to the places in the order of the steps. The gold is checked before each one, so the
  // payment must not come before the last has been reached.
  for (const CMD& step : Begin("Tour").SCR) {
    if (step.type != CommandTypes::IfVisitArea) continue;
    EXPECT_EQ(Profile().piastresAmount, 700);
    SailTo({step.param_vec3[0].x, step.param_vec3[0].y});
    GoOn();
  }
  EXPECT_EQ(Profile().piastresAmount, 750);
}

TEST_F(RunningScripts, AwaitNoHourOnceTheShipHasComeToTheirPlace) {
  Read("Tour title=Rum\n  reach lamp_reef\n  pay gold 50\n  follow-lesson\n");
  Begin("Tour");
  // NoteWay is what notices her way between the hours. Away from the reef it must change nothing.
  Events::Singletone->NoteWay();
  EXPECT_EQ(Profile().piastresAmount, 700);
  SailTo(Reef());
  // GoOn is not called after she has sailed, so the payment can only come from here.
  Events::Singletone->NoteWay();
  EXPECT_EQ(Profile().piastresAmount, 750);
}

// Scripts that lead back to themselves without waiting would go round for ever. The run must break
// off and name the title, and the other scripts must still be able to go on.
TEST_F(RunningScripts, ThatGoInACircleStopAndAreNamed) {
  struct {
    const char *scripts, *first;
  } const cases[] = {
      {"Wheel title=Rum\n  morale 1\n  again\n", "Wheel"},
      {"Ping title=Rum\n  start Pong\nPong title=Rum\n  start Ping\n", "Ping"},
      {"Ways title=Rum\n  start Ways\n", "Ways"},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.first);
    Read(std::string(one.scripts) + "Zeal title=Rum at-once\n  pay gold 50\n  follow-lesson\n");
    Begin(one.first);
    EXPECT_EQ(V_Message::singletone->MessageText->Text(), "INFINITY BREAKED inRum");
    V_Message::singletone->Close();
    EXPECT_FALSE(V_Message::singletone->IsOpened()) << "it is told once";
    // Stops the circle, so that the next run can reach Zeal, which has nothing to do with it.
    Script(one.first).ENABLE = 0;
    GoOn();
    EXPECT_EQ(Script("Zeal").EXE, 1);
  }
}

// ---- texts and questions

TEST_F(RunningScripts, WaitForWhatTheyHaveAskedFor) {
  const struct {
    const char* line;
    // Tells whether the page, question or landing has been called for. It must be false before the
    // script begins and true afterwards, while the script stays at its step.
    bool (*hasAsked)();
  } rows[] = {
      {"tell PAGE", [] { return Events::ShowText_Event != nullptr; }},
      {"tell PAGE PAGE", [] { return Events::ShowText_Event != nullptr; }},
      {"ask briefly PAGE\n  answer Rum\n  answer Wine", [] { return V_Message::singletone->IsOpened(); }},
      {"arena PAGE Rum Wine", Landings::IsCalled},
  };
  ReadLines(rows);
  for (size_t i = 0; i < std::size(rows); ++i) {
    SCOPED_TRACE(rows[i].line);
    EXPECT_FALSE(rows[i].hasAsked());
    EXPECT_EQ(Begin(Case(i)).EXE, 0);
    EXPECT_TRUE(rows[i].hasAsked());
    // Switched off before its window is answered, so that the script does not go on. The calls
    // after it clear away whatever this row has opened, or the next would seem to have asked
    // already.
    Script(Case(i)).ENABLE = 0;
    Landings::Forget();
    if (Now::Result()) M_Event_ResultWin::singletone->AcceptBtnAct();
    if (V_Message::singletone->IsOpened()) V_Message::singletone->Close();
  }
}

// She was sunk. Whether the next one comes at once or after some hours, that is no victory.
TEST_F(RunningScripts, TellThatAFightWasNotAsAsked) {
  std::string missed;
  // Keeps the last line told. It is cleared again right before WatchFight, so that only what that
  // call says is examined.
  EventNews::TaskMissed.Add(Events::Singletone, [&](const std::string& line) { missed = line; });
  for (std::string wait : {"", "  every 30 hours passed=30\n"}) {
    Read("Gin title=Rum quest at-once\n" + wait +
         "  fight pirates hours=24 boarded=1\n  tell PAGE\n  pay gold 50\n");
    Begin("Gin");
    // Set by hand, as no ships are sent in this test: the fight now belongs to Gin.
    Events::FightBarEventCurrent = Events::NewEventsList()[Events::GetEventIndex("Gin")];
    Events::RequestEscape = 2;
    missed.clear();
    Events::Singletone->WatchFight();
    EXPECT_FALSE(missed.empty()) << wait;
  }
}

// A landing that is broken off leads back to the place, and so does the answer marked back. Only a
// finished landing brings the page and its payment.
TEST_F(RunningScripts, LeadAshoreFromAPlaceToWhichWhoeverLeavesComesBack) {
  Read(
      "Isle title=Rum quest at-once\n  note PAGE\n  find singing_arch at=arch_waters\n  ask PAGE\n    answer "
      "Rum\n"
      "    answer Wine back\n  treasure-hunt\n  tell PAGE\n  pay gold 50\n  follow-lesson\n");
  // The numbers are steps of the script, counted from the note at 0.
  enum { Place = 1, Question, Landing, Page };
  NewEvent& isle = Begin("Isle");
  // Stands in for the ship reaching the place, by telling the script that this step has been
  // answered.
  auto come = [&] {
    isle.Answer_FORVARD = true;
    GoOn();
    ASSERT_EQ(isle.EXE, Question);
  };
  ASSERT_EQ(isle.EXE, Place);
  come();
  M_Event_ResultWin::singletone->DeclineBtnAct();
  EXPECT_EQ(isle.EXE, Place);
  EXPECT_FALSE(Now::Result());

  come();
  M_Event_ResultWin::singletone->AcceptBtnAct();
  EXPECT_EQ(isle.EXE, Landing);
  ASSERT_TRUE(Landings::IsCalled());
  // The place is to rest for two days. Forgetting the landing then sends the script back there,
  // but the place is not shown as a goal until both days have been counted.
  Landings::RestAtPlace(2);
  Landings::Forget();
  EXPECT_EQ(isle.EXE, Place);
  EXPECT_FALSE(GoalsOf(isle)[0].isOpen) << "nobody is sent there while it rests";
  for (int day = 0; day < 2; ++day) Landings::CountDay(isle);
  EXPECT_TRUE(GoalsOf(isle)[0].isOpen);

  come();
  M_Event_ResultWin::singletone->AcceptBtnAct();
  // Rest is set this time too, but a landing that is finished goes on to its page and does not go
  // back.
  Landings::RestAtPlace(2);
  Landings::Finish("Rum", "Wine");
  EXPECT_EQ(isle.EXE, Page);
  M_Event_ResultWin::singletone->AcceptBtnAct();
  EXPECT_EQ(Profile().piastresAmount, 750);
}

TEST_F(RunningScripts, AskAgainUntilAQuestionIsAnswered) {
  Read(
      "Duel title=Rum\n  ask briefly PAGE\n    answer Rum\n      pay gold 50\n    answer Wine\n  tell "
      "PAGE\n");
  NewEvent& duel = Begin("Duel");
  // Closed without an answer. The script still stands at its question and must ask it again when
  // it next goes on.
  V_Message::singletone->Close();
  GoOn();
  ASSERT_TRUE(V_Message::singletone->IsOpened());
  V_Message::singletone->Btns[0]->Click();
  EXPECT_EQ(Profile().piastresAmount, 750);
  EXPECT_EQ(duel.SCR[duel.EXE].type, CommandTypes::ShowWindow);
  // The page that is due now is the one at the script's present step, so the question before it
  // does not hold it back.
  EXPECT_EQ(Events::ShowText_EXE, duel.EXE) << "it may speak again at once";
}

TEST_F(RunningScripts, StandStillWhileHeIsBeatenOrReads) {
  Read(
      "Tale title=Rum\n  tell PAGE\n  pay gold 1\n  follow-lesson\n"
      "Gift title=Rum at-once\n  pay gold 50\n  follow-lesson\n");
  // While his own ship is beaten no script moves, not even one that only has to pay.
  Mine().DEFEATED = true;
  GoOn();
  EXPECT_EQ(Script("Gift").EXE, 0);
  Mine().DEFEATED = false;
  // Put to sleep so that Tale opens its page first; Gift is then started while that page is being
  // read.
  Script("Gift").ENABLE = 0;
  Begin("Tale");
  ASSERT_TRUE(Now::Result());
  Begin("Gift");
  EXPECT_EQ(Profile().piastresAmount, 700);
  M_Event_ResultWin::singletone->AcceptBtnAct();
  // Answering the page frees both: 1 from Tale and 50 from Gift, on top of 700.
  EXPECT_EQ(Profile().piastresAmount, 751);
}

// The chart closes all windows, and so does an enemy. Either may come just as a page is due.
TEST_F(RunningScripts, LoseNoPageThatNobodyHasRead) {
  const std::pair<const char*, std::function<void()>> moments[] = {
      {"as the chart opens",
       [] {
         // The chart has been opening for 10 frames when the page falls due, so the page must
         // outlast what the chart closes.
         NewGlobalMap::singletone->ShowMap(true, {}, false);
         Frames(10);
         Begin("Tale");
         while (!Now::Map()) Frames(1);
       }},
      {"under the hand that holds the rudder",
       [] {
         // With the rudder held the page is put off, and it comes when the hand lets go.
         NewControlling::Pressed_Left = true;
         Begin("Tale");
         Frames(90);
         EXPECT_FALSE(Now::Result());
         NewControlling::Pressed_Left = false;
       }},
      {"in a fight with somebody else",
       [] {
         Vec3 place = Mine().Owner().Position() + Vec3{4, 0, 0};
         // An enemy who has nothing to do with Tale. The page waits until he is beaten.
         Ref<Ship> foe = B_Core::MySelf->InitShipAsPlayer(
             *ShipListLoader::FindLast("Brig"), {.Flag = 105, .SpounX = place.x, .SpounY = place.z});
         Frames(60);
         Begin("Tale");
         Frames(90);
         EXPECT_FALSE(Now::Result());
         StateOf(foe)->DEFEATED = true;
       }},
      {"behind the journal", [] {
         NEW_UI_aditional::singletne->Call_Journal();
         // Only switched on, without going on: closing the journal has to bring the page.
         Script("Tale").ENABLE = 1;
         OpenScreens::Call_BACK_All();
       }}};
  for (const auto& [name, come] : moments) {
    SCOPED_TRACE(name);
    // Read anew for each moment, so that Tale stands at its first step again.
    Read("Tale title=Rum\n  tell PAGE\n  pay gold 50\n  follow-lesson\n");
    int before = Profile().piastresAmount;
    come();
    Frames(70);
    EXPECT_TRUE(Now::Result());
    // The payment stands behind the page and must not come before it has been read.
    EXPECT_EQ(Profile().piastresAmount, before);
    M_Event_ResultWin::singletone->AcceptBtnAct();
    EXPECT_EQ(Profile().piastresAmount, before + 50);
    if (Now::Map()) CloseChart();
  }
}

// The answer leads back, and as he still has the gold the script comes straight to the same page
// again, at step 1. It must not open at once, or he could never leave it; the next run may show
// it.
TEST_F(RunningScripts, DoNotAskAtOnceWhoeverIsSentBack) {
  Read("Debt title=Rum at-once\n  has gold 5\n  tell\n    PAGE back when has gold 5\n  follow-lesson\n");
  for (int time = 0; time < 2; ++time) {
    GoOn();
    ASSERT_TRUE(Now::Result());
    M_Event_ResultWin::singletone->AcceptBtnAct();
    EXPECT_FALSE(Now::Result());
    EXPECT_EQ(Script("Debt").EXE, 1);
  }
}

TEST_F(RunningScripts, OweWhatFindsNoRoomAndNothingElse) {
  Read("Heir title=Rum at-once\n  tell PAGE\n  pay one-of Rum 5 Wine 5 gold 50\n  follow-lesson\n");
  // Restart takes its scripts from here, so they have to be set aside before any has moved.
  scripts = CopiesOfAll();
  Stow("Wine", 0);
  GoOn();
  M_Event_ResultWin::singletone->SelectTrophy(1);
  SaveDataProfile& profile = Profile();
  const List<int_z> room = profile.itemCount;
  // Gives each empty kind of goods a count of one, so that there is no room left for the wine.
  for (int_z& count : profile.itemCount)
    if (count == 0) count = 1;
  M_Event_ResultWin::singletone->AcceptBtnAct();
  // The page is step 0 and the three choices are steps 1 to 3, so the script waits at the wine
  // that was picked.
  EXPECT_EQ(Script("Heir").EXE, 2);

  profile.itemCount = room;
  Restart();
  GoOn();
  EXPECT_EQ(Script("Heir").EXE, 4);
  // After the restart there is room: the 5 of wine arrive, while the gold stays at 700 since it
  // was not picked.
  EXPECT_EQ((List<int>{Held("Rum"), Held("Wine"), Profile().piastresAmount}), (List<int>{5, 5, 700}));
}

// The last step writes the game to its save while the script is still ending. After the restart
// the script must not begin again and pay a second time.
TEST_F(RunningScripts, PayOnceEvenWhenTheirLastActionHasSavedTheGame) {
  Read("Medal title=Rum at-once\n  pay gold 50\n  achieve boarding 1\n");
  scripts = CopiesOfAll();
  GoOn();
  Frames(70);
  // Ends the game without a proper farewell, so that only what is already saved survives.
  Engine::Reset();  // killed
  Start();
  GoOn();
  // 800 would mean that the payment had come twice.
  EXPECT_EQ(Profile().piastresAmount, 750);
}

// A price that no script has set follows the content, here 75 after a change. One that a script
// has set is kept from the save, even if it is 100.
TEST_F(RunningScripts, LeaveHarboursThePricesOfTheirContentUnlessTheySetThem) {
  const struct {
    const char* line;
    int after;
  } rows[] = {{"note PAGE", 75}, {"prices Mothers_CAP 60", 60}, {"prices Mothers_CAP 100", 100}};
  ReadLines(rows);
  List<NewEvent> before = CopiesOfAll();
  // Changed between the two copies, so that they differ in this price alone.
  Script("Mothers_CAP").SCR[0].param_int_save = 75;
  List<NewEvent> later = CopiesOfAll();
  for (size_t i = 0; i < std::size(rows); ++i) {
    // Plays the row on the former content, saves it, then loads that save onto the later one, as
    // after an update.
    Events::SetAsset(CopiesOf(before));
    Begin(Case(i));
    SaveDataEvents saved = SaveLoadUtils::GetEventsSaveData();
    Events::SetAsset(CopiesOf(later));
    SavesManager::ApplyLoadedEvents(saved);
    EXPECT_EQ(TownDetector::PricesOf(Script("Mothers_CAP").SCR[0]), rows[i].after) << rows[i].line;
  }
}

}  // namespace
