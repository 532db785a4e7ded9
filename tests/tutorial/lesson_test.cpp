/*
 * Runs lessons from start to end and checks that they pay rightly, wait when they should, and give
 * back what they took. SetUp adds a script that names a lesson and its reward, starts the game and
 * brings the ship to the academy. Begin marks that script as running and hands it to a new lesson,
 * which then holds locks and sets the captain's own gold aside. Each way out must end in the state
 * that ExpectFree describes. SmallLesson covers the locks and endings, SparringLesson the
 * partners, gold and goods that a task needs.
 */
#include "engine/app/application.h"
#include "engine/data/preferences.h"
#include "engine/interface/control.h"
#include "engine/scene/type.h"
#include "game/catalogue/towar_list_load.h"
#include "game/events/m_event_result_win.h"
#include "game/online/v_network.h"
#include "game/outfit/config_panel.h"
#include "game/session/save_load_utils.h"
#include "game/ships/ship.h"
#include "game/tutorial/abstract_quest.h"
#include "game/tutorial/sea_lesson.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/introductions.h"
#include "game/ui/v_message.h"
#include "tests/game_test.h"

namespace {

// Stands in a script's parameters where the number of an item would, so {Gold, 5} adds five to
// piastresAmount.
constexpr int Gold = -2;

// Locks all that it can, and waits.
class SmallLesson : public AbstractQuest {
 public:
  // Grows with each call of QuestLogic, which lets a test see whether the lesson goes on or waits.
  int turns = 0;

  using AbstractQuest::GiveReward, AbstractQuest::GiveUp, AbstractQuest::ReturnToQuay, AbstractQuest::SailOut;

  void Launch() override {
    Lock({.isDisabledShipRotation = true, .isDisabledBackButton = true});
    SetActiveAllButtons(false);
    HideAllUI(true);
    SetCameraTurning(false);
    NoteStep(2, "Wait");
  }
  void QuestLogic() override { ++turns; }
};

const ComponentClass<SmallLesson> registered("SmallLesson");

constexpr const char* Balls = "AmmoB02";

// Wants a partner, gold and ten balls, and waits.
class SparringLesson : public SeaLesson {
 public:
  Ref<Ship> Partner() const { return partners[0].ship; }

 private:
  List<std::pair<const char*, int>> Goods() const override { return {}; }
  void MeetPartners() override { Call("Пират_2", {0, -6}); }
  List<Task> Tasks() override {
    // The task never counts as done, so the lesson stays at it and has to keep its gold and balls
    // in supply.
    return {{.page = "PAGE", .gold = 100, .goods = {{Balls, 10}}, .until = [] { return false; }}};
  }
};

const ComponentClass<SparringLesson> registeredSparring("SparringLesson");

class LessonTest : public GameTest {
 protected:
  void SetUp() override {
    using enum CommandTypes;
    scripts = HarboursAndForts();
    scripts.push_back({.ID = "t_quest_1",
                       .NAME = "t_quest_1",
                       .HAVE_QWEST = true,
                       .SCR = {{.type = CreateQuestTemplate,
                                .DO = true,
                                .param_int = {Gold, 70},
                                .param_str = {"SmallLesson", "PAGE"},
                                .param_bool = {false}},
                               {.type = WaitForNextScriptStep, .WAIT = true}}});
    scripts.push_back({.ID = "Gift",
                       .NAME = "Gift",
                       .SCR = {{.type = ChangeItemAmount, .DO = true, .param_int = {Gold, 5}}}});
    atSea = true;
    Start();
    LieInAcademy();
  }

  // Opens the chart, puts the ship at the academy's mark and closes it again. The chart must have
  // settled before the mark is read, and the chart's plane is x and z, so the height is dropped.
  static void LieInAcademy() {
    NewGlobalMap& map = *NewGlobalMap::singletone;
    map.ShowMap(true, {}, false);
    while (!Now::Map() || !Now::Settled()) Frames(1);
    Vec3 place = Script("t_academy_name").SCR[0].visualComponent->Position();
    map.PutShipAt({place.x, place.z});
    NewGlobalMap::AnyMapMovement = true;
    NewGlobalMap::isDisabledOpenWorldResourcesLoading = false;
    CloseChart();
    while (!Now::Town()) Frames(1);
  }

  template <class Lesson = SmallLesson>
  static Lesson& Begin() {
    std::shared_ptr<NewEvent> script = Events::NewEventsList()[Events::GetEventIndex("t_quest_1")];
    // The script has to look as if it were under way. Once the lesson is over, ExpectFree wants
    // ENABLE back at 0.
    script->ENABLE = script->EXE = 1;
    Ref<Lesson> lesson = Object::Create("Lesson")->Add<Lesson>();
    lesson->BeginFor(script);
    Frames(2);
    return *lesson;
  }
  static void ReadPage() {
    M_Event_ResultWin::singletone->AcceptBtnAct();
    Frames(2);
  }
  static void Answer(int button) {
    V_Message::singletone->Btns[button]->Click();
    Frames(2);
  }

  // Nothing of a lesson is left.
  static void ExpectFree(const char* end) {
    SCOPED_TRACE(end);
    EXPECT_FALSE(AbstractQuest::Running());
    // Compares with a fresh Locks, so one lock left behind is enough to fail.
    EXPECT_EQ(locks, Locks());
    EXPECT_TRUE(SaveLoadUtils::CanSaveProgress());
    EXPECT_TRUE(HudButtons::btnTrum()->interactable && HudButtons::btnSails()->interactable);
    EXPECT_FALSE(NEW_UI_aditional::singletne->hideFight);
    EXPECT_EQ(Preferences::GetText("_current_academy_quest"), "");
    EXPECT_EQ(Script("t_quest_1").ENABLE, 0);
  }
};

}  // namespace

TEST_F(LessonTest, PaysOnceAndThenTenGold) {
  int gold = Profile().piastresAmount;
  for (int reward : {70, 10, 10}) {
    SmallLesson& lesson = Begin();
    // What he gains and spends in it is not his.
    Profile().piastresAmount = 0;
    lesson.GiveReward();
    ReadPage();
    // The expected sum grows along with the rewards: 70, then 80, then 90 above the start. That
    // also shows that the gold set to 0 during the lesson was put back.
    EXPECT_EQ(Profile().piastresAmount, gold += reward);
    ExpectFree("paid");
  }
  EXPECT_EQ(Script("t_quest_1").SCR[0].param_int_save, 0);
}

// Nothing was left to learn.
TEST_F(LessonTest, PaysWhoeverSkipsItsLastPageOrClosesTheGameThere) {
  int gold = Profile().piastresAmount;
  auto learn = []() -> SmallLesson& {
    SmallLesson& lesson = Begin();
    // The reward is given only on arrival at the quay, and the tests leave before that. The lesson
    // is caught by reference, so it must still exist when the reward is due.
    lesson.ReturnToQuay([&lesson] { lesson.GiveReward(); });
    return lesson;
  };
  learn().AskToLeave();
  Frames(2);
  Answer(0);
  EXPECT_EQ(Profile().piastresAmount, gold + 70);
  ExpectFree("skipped");

  learn();
  Application::SetPaused(true);
  Frames(1);
  // The first lesson has already paid its 70, so this one adds 10.
  EXPECT_EQ(Profile().piastresAmount, gold + 80);
  ExpectFree("closed");
}

TEST_F(LessonTest, FreesAllThatItHasLockedHoweverItEnds) {
  struct {
    const char* name;
    // Plain function pointers will do, since none of the endings captures anything.
    void (*end)(SmallLesson&);
  } const ends[] = {
      {"left",
       [](SmallLesson& lesson) {
         lesson.AskToLeave();
         Frames(2);
         Answer(0);
       }},
      {"something is missing", [](SmallLesson& lesson) { lesson.GiveUp("there is no brig"); }},
      {"progress is reset",
       [](SmallLesson&) { InGameEventManager::SendEvent(InGameEvents::OnResetProgress); }},
      {"another game is loaded", [](SmallLesson&) { V_Core::GLOBAL_LOAD(true, true, true, true); }}};
  int gold = Profile().piastresAmount;
  for (const auto& [name, end] : ends) {
    SmallLesson& lesson = Begin();
    // These 3 belong to the lesson. Whichever way it ends, the gold from before must come back,
    // with no reward.
    Profile().piastresAmount = 3;
    end(lesson);
    Frames(2);
    ExpectFree(name);
    EXPECT_EQ(Profile().piastresAmount, gold) << name;
  }
}

TEST_F(LessonTest, WaitsWhileThePlayerIsAskedWhetherHeWantsToLeave) {
  SmallLesson& lesson = Begin();
  // Losing the focus brings up the question. While it is open the turns must stand still for 60
  // frames, and button 1, which means staying, sets them going again.
  Application::SetFocused(false);
  Frames(2);
  ASSERT_TRUE(V_Message::singletone->IsOpened());
  int turns = lesson.turns;
  Frames(60);
  EXPECT_EQ(lesson.turns, turns);
  Application::SetFocused(true);
  Answer(1);
  EXPECT_GT(lesson.turns, turns);
  EXPECT_FALSE(V_Message::singletone->IsOpened());
}

TEST_F(LessonTest, LetsOtherScriptsRestUntilItIsOver) {
  int gold = Profile().piastresAmount;
  SmallLesson& lesson = Begin();
  Script("Gift").ENABLE = 1;
  // Gives the enabled gift its chance to run during the lesson. The five gold must not come now,
  // but within ten frames of leaving.
  Events::Singletone->NEW_DisablingEnablingEventsPoint();
  EXPECT_EQ(Profile().piastresAmount, gold);
  lesson.Leave();
  Frames(10);
  EXPECT_EQ(Profile().piastresAmount, gold + 5);
}

TEST_F(LessonTest, BringsHimBackToTheQuayFromWhichHeCame) {
  int gold = Profile().piastresAmount;
  Vec3 place = NewGlobalMap::ToMap(MyShip()->Owner().Position());
  Profile().teamPay = 50;
  // Sets each bit but the one for Boarding, so this is the one topic that he has yet to be told.
  Profile().topicsTold = ~(1 << static_cast<int>(Topic::Boarding));
  SmallLesson& lesson = Begin();
  bool isOut = false;
  lesson.SailOut([&isOut] { isOut = true; });
  while (!isOut) Frames(1);
  Frames(120);
  EXPECT_FALSE(Now::Town());
  Introductions::Meet(Topic::Boarding);
  MyShip()->case_HP = -5;  // even from the bottom of the sea
  Frames(60);
  lesson.Leave();
  // Waits for at most ten rounds of 60 frames, so a lesson that never ends fails the checks below
  // and does not hang the test.
  for (int seconds = 0; AbstractQuest::Running() && seconds < 10; ++seconds) Frames(60);
  ExpectFree("left");
  EXPECT_TRUE(Now::Town());
  EXPECT_LT((NewGlobalMap::ToMap(MyShip()->Owner().Position()) - place).Length(), 0.003f);
  EXPECT_EQ(Profile().piastresAmount, gold) << "neither fee nor wages";
  EXPECT_FALSE(MyShip()->DEFEATED);
  EXPECT_TRUE(Introductions::Knows(Topic::Boarding)) << "he has been there to learn";
}

// His friends do not see him, and sail on without him.
TEST_F(LessonTest, WaitsWhileHeReadsInARoomToo) {
  // Being in a room with others must not keep time from stopping while the page is open.
  V_Network::InRoom = true;
  Begin<SparringLesson>();
  while (!Now::Result()) Frames(1);
  EXPECT_EQ(V_Core::UserSlowMo, 0);
}

// By no volley that arrives while he reads, and by nothing that he does.
TEST_F(LessonTest, NeverLosesWhatItNeeds) {
  SparringLesson& lesson = Begin<SparringLesson>();
  while (!Now::Result()) Frames(1);
  Ref<Ship> partner = lesson.Partner();
  for (int volleys = 0; volleys < 3; ++volleys) {
    partner->DamageShip(500, 500, 500, ShipDamageType::Plain, true, true);
    Frames(2);
  }
  ASSERT_FALSE(partner->DEFEATED);
  ReadPage();
  // Takes away everything the task needs at once: the partner, the gold and the balls. Three
  // frames later there must be a partner afloat again, and the supplies must be back at 100 gold
  // and 10 balls.
  World::Destroy(Ref<Object>(partner->Owner()));
  Profile().piastresAmount = 0;
  int balls = TowarListLoad::singletone->GetTypeByID(Balls), hold = SaveDataProfile::Hold;
  Profile().DecTowarUNIVERSAL(balls, Profile().GetTowarCountUNIVERSAL(balls, hold), hold);
  Frames(3);
  ASSERT_TRUE(lesson.Partner());
  EXPECT_FALSE(lesson.Partner()->DEFEATED);
  EXPECT_EQ(Profile().piastresAmount, 100);
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL(balls, hold), 10);
}
