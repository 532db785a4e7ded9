/*
 * Opens the journal in a running game, works it by finger, mouse, keys and pad, and reads from its
 * labels which tasks and notes are shown. The tests first load scripts that make a note and then
 * wait, run them once so that the notes count, and only then open the journal. After each action
 * some frames pass before the labels are read. Whether a task is new is a mark on the running
 * script, so opening, clicking and closing are also checked there and not only on the page.
 */
#include "game/events/journal.h"
#include "engine/base/text.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "game/outfit/config_panel.h"
#include "game/save/save_data_events.h"
#include "game/save/saves_manager.h"
#include "game/session/save_load_utils.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_state.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "tests/control/helm_test.h"

namespace {

using enum CommandTypes;

class JournalTest : public HelmTest {
 protected:
  // Tasks that wait an hour.
  static List<NewEvent> Tasks(int tasks) {
    List<NewEvent> scripts;
    // The wait behind the note keeps each script where it is, with the note as its last word, so
    // it remains an open task during the test.
    for (int i = 0; i < tasks; ++i)
      scripts.push_back({.ID = "q" + ToText(i),
                         .NAME = "Task " + ToText(i),
                         .HAVE_QWEST = true,
                         .SCR = {{.type = MakeNoteInJournal, .DO = true, .param_str = {"Note " + ToText(i)}},
                                 {.type = WaitHours, .WAIT = true, .param_int = {1}}}});
    return scripts;
  }
  static void PromiseMuch(int tasks) {
    List<NewEvent> scripts = Tasks(tasks);
    // Switched on by hand and run once, the scripts pass their notes. The one with the highest
    // number then stands first in the list.
    for (NewEvent& script : scripts) script.ENABLE = 1;
    Events::SetAsset(std::move(scripts));
    Events::Singletone->NEW_DisablingEnablingEventsPoint();
    Frames(1);
  }
  static void Open() {
    NEW_UI_aditional::singletne->Call_Journal();
    Frames(30);
  }
  static std::string TaskAt(int line) {
    return World::Find("Task_List_" + ToText(line))->Child("Title")->Get<Label>()->Text();
  }
  static std::string FirstTask() { return TaskAt(0); }
  static void Swipe(float pixels) {
    Mouse({640, 300}, true);
    // The way is spread over ten frames, so it arrives as a drag and not as one jump. A negative
    // distance goes to the left and turns to the next page.
    for (int step = 0; step < 10; ++step, Frames(1)) MoveBy({pixels / 10, 0});
    InputFeed::MouseButton(0, false);
    Frames(30);
  }
};

}  // namespace

TEST_F(JournalTest, PagesTurnByFingerWheelKeysAndPad) {
  // Ten tasks fit on a page, so of eleven only Task 0 is left for the second one. Its title in the
  // first line proves that the page has turned.
  PromiseMuch(11);
  Open();
  EXPECT_EQ(FirstTask(), "Task 10");
  const struct {
    const char* hand;
    std::function<void(bool on)> turn;
  } hands[] = {
      {"finger", [](bool on) { Swipe(on ? -600 : 600); }},
      {"wheel", [](bool on) { InputFeed::Wheel(on ? -1 : 1); }},
      {"keys", [](bool on) { Press(on ? 'd' : 'a'); }},
      {"pad", [](bool on) { PressOnPad(on ? Pad::RightTrigger : Pad::LeftTrigger); }},
      {"button", [](bool on) { Click(Interface::FindTap(*World::Find(on ? "Next" : "Previous")).pixel); }},
  };
  // Each hand turns there and back, which leaves the first page open for the next hand.
  for (const auto& [hand, turn] : hands) {
    turn(true);
    Frames(30);
    EXPECT_EQ(FirstTask(), "Task 0") << hand;
    turn(false);
    Frames(30);
    EXPECT_EQ(FirstTask(), "Task 10") << hand;
  }
  // Nothing has been waited for meanwhile.
  EXPECT_EQ(Script("q0").ENABLE, 1);
}

TEST_F(JournalTest, OpensAtTheLatestNewsAndWhatIsReadIsNoLongerNew) {
  PromiseMuch(2);
  EXPECT_TRUE(World::Find("NewTask_main_btn"));
  Open();
  EXPECT_EQ(World::Find("NewestNote")->Get<Label>()->Text(), "Note 1");
  // The note that is open counts as read at once. The other task stays new until its line is
  // clicked.
  EXPECT_FALSE(Script("q1").NewQwestInJournal);
  EXPECT_TRUE(Script("q0").NewQwestInJournal);
  Click(Interface::FindTap(*World::Find("Task_List_1")).pixel);
  EXPECT_FALSE(Script("q0").NewQwestInJournal);
  EXPECT_EQ(World::Find("NewestNote")->Get<Label>()->Text(), "Note 0");
  Press(Settings().keys[8]);
  EXPECT_FALSE(Now::Journal() || World::Find("NewTask_main_btn"));
}

TEST_F(JournalTest, OpensAtTheLatestNewsOnTheFirstPageAndCountsNothingElseAsRead) {
  PromiseMuch(13);
  Open();
  EXPECT_EQ(FirstTask(), "Task 12");
  EXPECT_EQ(World::Find("NewestNote")->Get<Label>()->Text(), "Note 12");
  // q10 is on the open page and q0 on the second one. Being listed is not being read, so both stay
  // new.
  for (const char* other : {"q0", "q10"}) EXPECT_TRUE(Script(other).NewQwestInJournal) << other;
}

TEST_F(JournalTest, WhatHeHasGotLastStandsFirstAndNewsElsewhereMoveNothing) {
  Events::SetAsset(Tasks(12));
  // The order in which they are switched on decides the list, not their numbers. From the newest
  // down it runs 11 to 3, then 1 on the first page, and 0 and 2 on the second.
  for (int i : {2, 0, 1, 3, 4, 5, 6, 7, 8, 9, 10, 11}) Events::Singletone->EnableQuest("q" + ToText(i));
  // With all of them read, the one marked below is the only news, and the journal must open at its
  // page.
  for (const auto& quest : Events::NewEventsList()) Events::Singletone->MarkAsRead(*quest);
  auto expectAtNews = [](const char* quest, const char* first, const char* second, const char* note) {
    Script(quest).NewQwestInJournal = true;
    Open();
    EXPECT_EQ(TaskAt(0), first);
    EXPECT_EQ(TaskAt(1), second);
    EXPECT_EQ(World::Find("NewestNote")->Get<Label>()->Text(), note);
    Journal::singletone->Close_Journal();
  };
  expectAtNews("q10", "Task 11", "Task 10", "Note 10");
  // The order has to survive saving and loading: q2 came first, so it is still the last line,
  // below Task 0.
  SavesManager::ApplyLoadedEvents(SaveLoadUtils::GetEventsSaveData());
  expectAtNews("q2", "Task 0", "Task 2", "Note 2");
}

TEST_F(JournalTest, OpensAtThePageOnWhichHeHasLeftIt) {
  PromiseMuch(11);
  // News would decide the page at which the journal opens, so none may be left.
  for (const auto& quest : Events::NewEventsList()) Events::Singletone->MarkAsRead(*quest);
  Open();
  Press('d');
  Frames(30);
  // Going to another subject and back must not turn the list back to its first page either.
  for (int subject : {1, 0}) Journal::singletone->OpenPage(subject);
  EXPECT_EQ(FirstTask(), "Task 0");
  Journal::singletone->Close_Journal();
  Open();
  EXPECT_EQ(FirstTask(), "Task 0");
}

TEST_F(JournalTest, ClosingItAnswersNoPageThatOpensThen) {
  NewEvent story{.ID = "a",
                 .NAME = "A",
                 .SCR = {{.type = ShowWindow, .WAIT = true, .param_int = {0}, .param_str = {"Told"}}}};
  Events::SetAsset({story});
  Open();
  // The script is switched on while the journal is open, so its page is due just when Escape
  // closes the journal.
  Script("a").ENABLE = 1;
  Press(Keys::Escape);
  Frames(30);
  EXPECT_FALSE(Now::Journal());
  EXPECT_TRUE(Now::Result());
  // The page is the script's last step. If the same key press had answered it, the script would be
  // over.
  EXPECT_EQ(Script("a").ENABLE, 1);
  EXPECT_FALSE(ConfigPanel::Singleton->BackBtn->IsActive());
}

TEST_F(JournalTest, AnEnemyClosesIt) {
  Open();
  EXPECT_TRUE(V_Core::Pause);
  Vec3 place = Mine().Owner().Position() + Forward * 8;
  B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::FindLast("Brig"),
                                   {.Flag = 105, .SpounX = place.x, .SpounY = place.z, .isAI = true});
  Frames(1);
  NewControlling::ResetTimers();
  Frames(2);
  // Closing has to lift the pause and take the back button away too, or the fight would begin in a
  // game that stands still.
  EXPECT_FALSE(Now::Journal() || V_Core::Pause || ConfigPanel::Singleton->AnyBackButtonsActive());
}
