/*
 * Checks the list of tasks a town offers: the state each task is shown in, what happens when one
 * is chosen, and gifts to the order. The tests build small scripts, and Land puts them in place of
 * the loaded ones and marks the captain as being in town. The list is then read as text through
 * Tasks and as a count of open tasks through Marked. The last test stands apart and follows when a
 * favour wants a reader.
 */
#include "game/town/qwest_window.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/now.h"

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/world.h"
#include "game/events/journal.h"
#include "game/events/m_event_result_win.h"
#include "game/events/town_task.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/session/save_load_utils.h"
#include "game/store/ads/handbills.h"
#include "game/town/favour_reading.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/v_message.h"
#include "tests/control/helm_test.h"

namespace {

using enum CommandTypes;

class TownWork : public HelmTest {
 protected:
  // The first two are town factions and index the captain's standing where they are not negative;
  // the other two are values of currentMapNumber.
  static constexpr int Kingdom = 5, Academy = -2, EasternWaters = 1, NewWorld = 3;

  // By default both steps only wait, so the quest has no page to show. A test that needs an offer
  // passes its own first step.
  static NewEvent Quest(const char* id, CMD first = {.type = WaitHours, .IF = true, .param_int = {3}}) {
    return {.ID = id, .NAME = id, .SCR = {first, {.type = WaitHours, .IF = true, .param_int = {3}}}};
  }
  static NewEvent Running(const char* id, int days = 0) {
    NewEvent script = Quest(id);
    script.ENABLE = 1;
    script.DaysTo_Block = days;
    return script;
  }
  static NewEvent Lesson(const char* id, bool isOver) {
    NewEvent script = Quest(id, {.type = CreateQuestTemplate, .DO = true, .param_str = {"lesson"}});
    // The saved number of the first step is what tells a finished lesson, 0, from one still to be
    // done, -1.
    script.SCR[0].param_int_save = isOver ? 0 : -1;
    return script;
  }
  static CMD Tell(const char* text) {
    return {.type = ShowWindow, .WAIT = true, .param_int = {0}, .param_str = {text}};
  }

  // The scripts must be set before the town is looked up, because townState keeps a reference to
  // an event of the new list. The harbours go in first, so that the town itself is there to be
  // found.
  static void Land(int faction, const List<NewEvent>& quests, const char* town = "t_saltwharf") {
    List<NewEvent> scripts = HarboursAndForts();
    std::ranges::copy(quests, std::back_inserter(scripts));
    Events::SetAsset(std::move(scripts));
    Events::townState = {.isIn = true, .event = Events::NewEventsList()[Events::GetEventIndex(town)]};
    Events::townState.step = 0;
    Events::townState.faction = faction;
    Frames(3);
  }
  // A task reads as number, words and count, and a count of 0 is left out: "3 ForNeutral 1, " but
  // "1 Available, ".
  static std::string Tasks() {
    std::string told;
    for (const TownTask& task : QWEST_window::Tasks())
      told += ToText(task.number) + " " + task.words + (task.count ? " " + ToText(task.count) : "") + ", ";
    return told;
  }
  static int Marked() { return ConfigPanel::Singleton->CountAvailableQwests(); }
  static bool IsOpen() { return NEW_UI_aditional::singletne->UI_conf_qwest->IsActive(); }
};

}  // namespace

TEST_F(TownWork, StandsAsItsPeopleSeeTheCaptain) {
  // A reference into the profile, so a new standing takes effect without landing again.
  int_z& regard = SavesManager::Fractions().fractionToPlayer[Kingdom];
  const List<NewEvent> quests = {Quest("Frac_5_1"),
                                 Running("Frac_5_2"),
                                 Quest("Frac_5_3"),
                                 Quest("Frac_5_5"),
                                 Quest("Frac_5_6"),
                                 Running("Frac_5_6_culldown", 3),
                                 Quest("Frac_5_10"),
                                 Quest("Frac_5_11"),
                                 Quest("DLCFrac_5_1"),
                                 Quest("EastFrac_5_2"),
                                 Quest("Frac_1_1"),
                                 Quest("Frac_4_1"),
                                 Running("Frac_5_10_culldown")};
  // At -1 he lacks 1 point for task 3, which opens at 0, and 251 for task 5, which opens at 250.
  // Task 6 waits the 3 days of its running culldown script, while the one of task 10 has no days
  // and reads as taken. Task 11 and the quests of other factions are not listed.
  regard = -1;
  Land(Kingdom, quests);
  EXPECT_EQ(Tasks(), "1 Available, 2 Taken, 3 ForNeutral 1, 5 ForBlago 251, 6 BecomeIn 3, 10 Taken, ");
  EXPECT_EQ(Marked(), 1);
  // Exactly 250 is enough, so 1, 3 and 5 are now open and three are counted.
  regard = 250;
  EXPECT_EQ(Tasks(), "1 Available, 2 Taken, 3 Available, 5 Available, 6 BecomeIn 3, 10 Taken, ");
  EXPECT_EQ(Marked(), 3);
  // The sea chooses the prefix: DLCFrac here and EastFrac in the next case, each with its single
  // quest for this faction.
  Profile().map.currentMapNumber = NewWorld;
  EXPECT_EQ(Tasks(), "1 Available, ");
  Profile().map.currentMapNumber = EasternWaters;
  EXPECT_EQ(Tasks(), "2 Available, ") << "each sea has tasks of its own";
  Profile().map.currentMapNumber = 0;
  Land(1, quests);
  EXPECT_EQ(Tasks(), "") << "the Returned ask for nothing";
  Land(-1, quests);
  EXPECT_EQ(Tasks(), "");
}

TEST_F(TownWork, FollowsFromTheOneBefore) {
  Land(Academy, {Lesson("t_quest_1", true), Lesson("t_quest_2", false), Lesson("t_quest_3", true),
                 Lesson("t_quest_4", true)});
  EXPECT_EQ(Tasks(), "1 lesson_passed 10, 2 Available, 3 lesson_passed 10, 4 lesson_passed 10, ");
  EXPECT_EQ(Marked(), 1);
  // Lesson 2 was the one still open, so nothing is left to count once it is over.
  TownTasks::CountAsOver(Script("t_quest_2"));
  EXPECT_EQ(Marked(), 0);

  // Unlike the lessons above, these open one after another: until the first is done, the other
  // three ask for the one before.
  Land(-1,
       {Quest("DLC_Town_Quest_1"), Quest("DLC_Town_Quest_2"), Quest("DLC_Town_Quest_3"),
        Quest("DLC_Town_Quest_4")},
       "OurTown");
  EXPECT_EQ(Tasks(),
            "1 Available, 2 t_required_prev_quest, 3 t_required_prev_quest, 4 t_required_prev_quest, ");
  // Flags 0 to 2 belong to quests 1 to 3. Quest 4 then has its forerunner but still wants town
  // level 1.
  for (int i = 0; i < 3; ++i) Profile().town.QuestsDone[i] = true;
  EXPECT_EQ(Tasks(), "1 task_done, 2 task_done, 3 task_done, 4 RequiredLevel1 1, ");
  Profile().town.TownLevel = 1;
  EXPECT_EQ(Marked(), 1);
}

TEST_F(TownWork, IsThereAgainAfterEachAnswer) {
  Land(Kingdom, {Quest("Frac_5_1", Tell("Offer")), Quest("Frac_5_2")});
  QWEST_window::CallWindow();
  // Declining comes first, because it leaves the quest untaken and the same row can be offered
  // again.
  for (bool isTaken : {false, true}) {
    SCOPED_TRACE(isTaken);
    QWEST_window::singletone->Run_QWEST(0);
    Frames(3);
    // Saving is held back while an offer is only being looked at, and must be allowed again after
    // either answer.
    EXPECT_TRUE(Now::Result() && !IsOpen() && SaveLoadUtils::isDisabledSavePreviewQuest);
    M_Event_ResultWin& page = *M_Event_ResultWin::singletone;
    isTaken ? page.AcceptBtnAct() : page.DeclineBtnAct();
    Frames(3);
    EXPECT_TRUE(!Now::Result() && IsOpen() && !SaveLoadUtils::isDisabledSavePreviewQuest);
    EXPECT_EQ(Script("Frac_5_1").ENABLE, isTaken);
  }
  // One that has nothing to tell yet.
  QWEST_window::singletone->Run_QWEST(1);
  Frames(3);
  EXPECT_TRUE(IsOpen() && !SaveLoadUtils::isDisabledSavePreviewQuest);
  EXPECT_EQ(Tasks(), "1 Taken, 2 Taken, ");
  // What is taken is read in the journal, whatever page of that was open.
  Journal::singletone->OpenPage(4);
  QWEST_window::singletone->Run_QWEST(0);
  Frames(3);
  EXPECT_TRUE(Journal::singletone->Task->IsActiveInHierarchy() && !IsOpen());
}

TEST_F(TownWork, EachGiftToTheOrderTellsWhomItHasPleased) {
  constexpr int order = 7;
  Profile().piastresAmount = 9000;
  Land(order, {});
  QWEST_window::CallWindow();
  Frames(3);
  for (int gift = 0; gift < 5; ++gift) {
    // A copy, not a reference, since the gift changes the list it is compared with.
    const List<int_z> before = SavesManager::Fractions().fractionToPlayer;
    QWEST_window::singletone->CALL_SPEC(order);
    const std::string told = World::Find("Frac_specialization")->Get<Label>()->Text();
    for (int faction = 0; faction < before.Count(); ++faction) {
      const int gain = SavesManager::Fractions().fractionToPlayer[faction] - before[faction];
      // Only gains have to be named: a standing that goes from 10 to 15 must appear as the
      // faction's name and " +5".
      if (gain <= 0) continue;
      const std::string name = V_Localization::GetTextLang("fracName" + ToText(faction));
      EXPECT_NE(told.find(name + " +" + ToText(gain)), told.npos) << told;
    }
  }
}

TEST_F(TownWork, IsNotLookedForWhereNobodyHasAny) {
  Land(-1, {});
  // With no tasks at all a message takes the place of the window, and no way back is left showing.
  QWEST_window::CallWindow();
  EXPECT_TRUE(V_Message::singletone->IsOpened() && !IsOpen());
  EXPECT_FALSE(ConfigPanel::Singleton->BackBtn->IsActive());
}

TEST_F(TownWork, FavoursWantAReaderOnlyWhereTheSettingsDoAndNotAtFirst) {
  Handbills::BringOne();
  Frames(5);
  EXPECT_FALSE(FavourReading::IsDue());
  // Now the settings ask for a reader, yet 18 seconds (60 frames of 0.3) change nothing until a
  // first favour has been tried.
  NimbusRemoteSettings::useAlternativeMonetization = "force_disable";
  Profile().advertisements.freeUsageTimePercs = 10;
  Frames(60, 0.3);
  EXPECT_FALSE(FavourReading::IsDue()) << "he has not had one yet";
  FavourReading::Try();
  Frames(60, 0.3);
  EXPECT_TRUE(FavourReading::IsDue());
  FavourReading::Thank();
  EXPECT_FALSE(FavourReading::IsDue());
  // Thanks settle it for this stay, and a new stay makes it due again.
  FavourReading::BeginStay();
  EXPECT_TRUE(FavourReading::IsDue());
  // The last handbill is set to the present moment, which alone ends the need for a reader.
  Profile().advertisements.lastHandbill = Profile().analitics.mainGameplayTime;
  EXPECT_FALSE(FavourReading::IsDue()) << "there is none to read";
}
