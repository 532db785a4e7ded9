/*
 * Checks the line of advice that MatesAdvice shows the captain. Each test puts the profile, the
 * hold and the ships into some state, lets game time run, and compares the text of the advice
 * label with a localized string. State builds up inside a test and is seldom put back, so the
 * order of the steps matters: a later check often proves that a new trouble outranks those still
 * present. The look itself takes a second of game time, so ships that must stay in place are put
 * back again and again.
 */
#include "game/tutorial/mates_advice.h"

#include "engine/input/input.h"
#include "engine/input/pad.h"
#include "engine/interface/graphic.h"
#include "engine/physics/body.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/ships/aim.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/ship.h"
#include "game/ships/ship_news.h"
#include "game/ui/introductions.h"
#include "game/ui/v_message.h"
#include "tests/ships/fleet_test.h"

class MatesAdviceTest : public FleetTest {
 protected:
  void SetUp() override {
    FleetTest::SetUp();
    EventShipSpawner::sendsSquadrons = locks.isDisabledEnemyFiring = true;
  }

  // A second is four frames of a quarter second, so Seconds(10) runs 40 frames. A test that needs
  // a finer step calls Frames itself.
  static void Seconds(int count) { Frames(4 * count, 0.25); }
  // Runs one second before it looks, and that second counts in the spans the tests measure. Only
  // the words before the first '#' are compared, since the rest may be filled in with names;
  // without a '#' the find gives npos and the whole text counts. A key used here must have words
  // before its '#', as an empty beginning would match any advice.
  static bool Says(const char* key) {
    Seconds(1);
    std::string text = V_Localization::GetTextLang(key);
    return World::First<MatesAdvice>()->Advice->Text().starts_with(text.substr(0, text.find('#')));
  }
  static int Held(std::string_view id) { return Profile().GetTowarCountUNIVERSAL(id, SaveDataProfile::Hold); }
  // Takes out exactly as many as the hold has, so the count ends at zero whatever the ship started
  // with.
  static void Lose(std::string_view id) {
    Profile().DecTowarUNIVERSAL(TowarListLoad::singletone->GetTypeByID(id), Held(id), SaveDataProfile::Hold);
  }
};

TEST_F(MatesAdviceTest, NamesWhatIsNeededMost) {
  // The first two numbers of the town's first step are its place on the map. The ship is put
  // there, so that "OurTown" is the town to be named further down.
  const List<float>& town = Script("OurTown").SCR[0].param_flo;
  NewGlobalMap::singletone->PutShipAt({town[0], town[1]});
  Profile().statistics.kills = 1;
  EXPECT_TRUE(Says("mate_lacks_spyglass"));
  // From here on nothing earlier is undone: the spyglass is still lacking when the points come,
  // and the points are still unspent when the hull is halved. Each check thus shows which of
  // several true things is said first.
  Profile().ChangeXpPoints(50, false);
  EXPECT_TRUE(Says("mate_can_learn"));
  MyShip()->case_HP = MyShip()->Max_HP_case / 2;
  EXPECT_TRUE(Says("mate_holed"));
  for (const char* id : {"TC_3", "TC_4", "TC_5"}) Lose(id);
  // Has to follow the losses, so that the ship's figures are worked out from the hold as it now
  // is.
  ConfigPanel::CalculateShipParametrs(true, true);
  EXPECT_TRUE(Says("mate_boarders_to_guns"));
  // Nothing changes in these ten seconds but the time. The advice about the guns has had its turn
  // and gives way to the next one.
  Seconds(10);
  EXPECT_TRUE(Says("mate_lacks_men"));
  // Looks for the name anywhere in the advice, because Says compares only what stands before the
  // filled-in part.
  auto names = [](const char* town) {
    return World::First<MatesAdvice>()->Advice->Text().find(V_Localization::GetTextLang(town)) !=
           std::string::npos;
  };
  EXPECT_TRUE(names("OurTown"));

  // Who cannot pay for shot is sent to those who give it.
  for (const char* id : {"AmmoB02", "AmmoK02", "AmmoS02"}) Lose(id);
  Profile().piastresAmount = 0;
  EXPECT_TRUE(Says("mate_lacks_shot"));
  EXPECT_TRUE(names("t_academy_name"));
}

TEST_F(MatesAdviceTest, RemembersTheWoundedWhileThereIsMedicine) {
  Profile().statistics.kills = 100;
  // Checked before any wounded are aboard, so that the next check owes its result to them alone.
  EXPECT_FALSE(Says("mate_sickbay"));
  int wounded = TowarListLoad::singletone->GetTypeByID("TW_2");
  Profile().AddTovarUNIVERSAL(wounded, 4, SaveDataProfile::Hold, false, false);
  EXPECT_TRUE(Says("mate_sickbay"));
  // The four wounded stay in the hold; the missing medicine alone must silence the advice.
  Lose("Medicine");
  EXPECT_FALSE(Says("mate_sickbay"));
}

TEST_F(MatesAdviceTest, TellsWhoeverGetsNoShotToKeepHisCourseWhileSheComes) {
  Me().Owner().SetPosition({-100, 0, -100});  // far from the islets
  Profile().statistics.kills = 100;
  Me().left.AUTO_reload = Me().right.AUTO_reload = 100;
  Ref<Ship> enemy = Spawn(105, 5);
  // Puts her back at the same offset every second, so that neither ship's own way changes the
  // distance. Her velocity is set apart from her place: she can count as coming or as keeping off
  // while she stays where the test wants her.
  auto sail = [&](int seconds, float z, float comes) {
    for (int i = 0; i < seconds; ++i) {
      enemy->Owner().SetPosition(Beside(0, z));
      enemy->rigidBody->velocity = {0, 0, comes};
      Seconds(1);
    }
  };
  // Fourteen seconds bring no word. Four more, and the one that Says runs, make nineteen, so the
  // patience must end somewhere between the two.
  sail(14, 12, 0);
  EXPECT_EQ(World::First<MatesAdvice>()->Advice->Text(), "") << "he knows how to come to her";
  sail(4, 12, 0);
  EXPECT_TRUE(Says("mate_set_sail")) << "she keeps her distance";
  sail(2, 12, -4);
  EXPECT_TRUE(Says("mate_sail_on"));
  sail(1, -12, 4);
  EXPECT_TRUE(Says("mate_set_sail")) << "she has fallen astern";
  // Seven seconds more are too few for the question to open; with the twelve after them it has to
  // be there.
  sail(7, 12, 0);
  EXPECT_FALSE(V_Message::singletone->IsOpened());
  sail(12, 12, 0);
  EXPECT_TRUE(V_Message::singletone->IsOpened()) << "shall the men help?";
}

TEST_F(MatesAdviceTest, HelpsWhoeverWaitsForOneWhoHasSlippedOutOfReach) {
  Me().Owner().SetPosition({-100, 0, -100});  // far from the islets
  Profile().statistics.kills = 100;
  Me().left.AUTO_reload = Me().right.AUTO_reload = 100;
  Ref<Ship> enemy = Spawn(105, 5);
  // Taken from the guns' own reach, so she is out of range by 8 whatever the ship carries.
  const float away = Aim::ReachOf(Me()) + 8;
  auto lie = [&](int seconds, float z) {
    for (int i = 0; i < seconds; ++i) {
      enemy->Owner().SetPosition(Beside(0, z));
      Seconds(1);
    }
  };
  lie(20, away);
  EXPECT_EQ(World::First<MatesAdvice>()->Advice->Text(), "") << "he is on his way to her";
  // Two seconds close by make the difference. Before them twenty seconds out of reach brought no
  // advice; after them eighteen are enough, the last of which Says runs.
  lie(2, 10);
  lie(17, away);
  EXPECT_TRUE(Says("mate_set_sail"));
}

TEST_F(MatesAdviceTest, TellsOnceInAFightThatThePressedSeaSteers) {
  Me().Owner().SetPosition({-100, 0, -100});  // far from the islets
  Profile().statistics.kills = 100;
  // One bit for each topic, set once it is told. Shifting 1 to the Helmsman's place and inverting
  // leaves every bit set but his, so no other topic can take the turn.
  Profile().topicsTold = ~(1 << static_cast<int>(Topic::Helmsman));
  SavesManager::Instance->Settings().clickToSwim = true;
  Me().Ship_TargetSpeed = 1;
  Ref<Ship> enemy = Spawn(105, 5);
  auto says = [&] {
    enemy->Owner().SetPosition(Beside(0, -8));
    return Says("mate_helm_click");
  };
  NewControlling::PointTarget = true;
  EXPECT_FALSE(says()) << "he steers so already";
  NewControlling::PointTarget = false;
  EXPECT_FALSE(says());
  // Both are needed for a fresh start: the topic's bit is cleared again, and the time of the last
  // topic is moved far back.
  Profile().topicsTold = ~(1 << static_cast<int>(Topic::Helmsman));
  Profile().lastTopicTold = -100;
  EXPECT_TRUE(says());
  Seconds(7);
  EXPECT_FALSE(says());
}

TEST_F(MatesAdviceTest, SpeaksOfWhomeverTheCaptainTurnsToAtOnce) {
  Me().Owner().SetPosition({-100, 0, -100});  // far from the islets
  Me().Ship_TargetSpeed = 1;
  Ref<Ship> near = Spawn(105, 5), far = Spawn(105, 9);
  near->Owner().SetPosition(Beside(0, -9));
  far->Owner().SetPosition(Beside(4, -11));
  Seconds(2);
  const Label& advice = *World::First<MatesAdvice>()->Advice;
  // A copy, because advice refers to the living label and would change along with it.
  const std::string before = advice.Text();
  // The game has chosen one of the two by itself. Whichever it is, the other is taken, so the test
  // does not depend on that choice.
  HelmState::Opponent = HelmState::Opponent == near ? far : near;
  // One frame of a hundredth of a second: the new text has to come with the very next frame and
  // may not wait for a longer interval.
  Frames(1, 0.01);
  EXPECT_NE(advice.Text(), before) << "one of them is too far away";
}

TEST_F(MatesAdviceTest, WantsRoundShotOnceHerSailsAreInRags) {
  Me().Owner().SetPosition({-100, 0, -100});  // far from the islets
  Profile().statistics.kills = 100;
  SavesManager::Statictics().abordagesTotal = 9;
  int chain = TowarListLoad::singletone->GetTypeByID("AmmoK02");
  HelmState::SelectedAmunition = &TowarListLoad::singletone->Tovars[chain];
  BoardingRing::NoteBoarding();  // and so she is left to his guns
  Ref<Ship> enemy = Spawn(105, 5);
  enemy->Owner().SetPosition(Beside(0, -12));
  EXPECT_TRUE(Says("mate_left_to_guns")) << "before he has shot her sails to rags";
  enemy->parus_HP = 1;
  // The sails were set by hand, so the debuffs that follow from them are refreshed by hand too,
  // before the advice is read.
  enemy->RefreshDebuffs();
  EXPECT_TRUE(Says("mate_round_shot"));
}

TEST_F(MatesAdviceTest, SaysWhyShotAtHerSailsIsWastedOnALargeCrew) {
  Me().Owner().SetPosition({-100, 0, -100});  // far from the islets
  Profile().statistics.kills = 100;
  SavesManager::Statictics().abordagesTotal = 9;
  int chain = TowarListLoad::singletone->GetTypeByID("AmmoK02");
  HelmState::SelectedAmunition = &TowarListLoad::singletone->Tovars[chain];
  for (const char* id : {"TA_1", "TA_2"}) Lose(id);
  Ref<Ship> galleon = Spawn(Class("Galleon"), {.Flag = 105, .SpounX = 5});
  galleon->Owner().SetPosition(Beside(0, -12));
  EXPECT_FALSE(Says("mate_strong_crew"));
  // Half her sails are gone. With them whole the same ship, shot and distance brought no such
  // advice, as the check above shows.
  galleon->parus_HP = galleon->Max_HP_parus / 2;
  galleon->RefreshDebuffs();
  EXPECT_TRUE(Says("mate_strong_crew"));
}

TEST_F(MatesAdviceTest, WantsRoundShotWhereGrapeshotFallsShort) {
  Me().Owner().SetPosition({-100, 0, -100});  // far from the islets
  Profile().statistics.kills = 100;
  SavesManager::Statictics().abordagesTotal = 9;
  // Goes through the stack in the hold and SetAmunition, where other tests write SelectedAmunition
  // directly.
  auto load = [](std::string_view id) {
    auto stack = Profile().FindStack(TowarListLoad::singletone->GetTypeByID(id), SaveDataProfile::Hold);
    NewControlling::singletone->SetAmunition(stack, false);
  };
  load("AmmoS02");
  Ref<Ship> enemy = Spawn(105, 5), prize = Spawn(105, 9);
  // The reach is asked for after the shot is loaded. The enemy lies 1 beyond it and the prize 4,
  // so the enemy is the nearer of the two.
  enemy->Owner().SetPosition(Beside(0, -Aim::ReachOf(Me()) - 1));
  prize->Owner().SetPosition(Beside(0, -Aim::ReachOf(Me()) - 4));
  // A story with a fight it waits for, followed by a step that asks whether she was boarded. The
  // prize is tied to it through InitedFromHere, and that tie alone must hold the advice back.
  auto story = std::make_shared<NewEvent>(NewEvent{.ID = "Prize", .ENABLE = 1});
  story->SCR = {{.type = CommandTypes::Fight, .WAIT = true},
                {.type = CommandTypes::IfBoardedInPreviousFight, .param_int = {1}, .param_int_save = 0}};
  prize->InitedFromHere = story;
  EXPECT_FALSE(Says("mate_short_shot")) << "it would sink her whom he has to board";
  // Only the tie to the story is cut; places and shot stay as they were.
  prize->InitedFromHere = nullptr;
  EXPECT_TRUE(Says("mate_short_shot"));
  load("AmmoB02");
  EXPECT_FALSE(Says("mate_short_shot"));
}

TEST_F(MatesAdviceTest, NeverWantsHerSunkWhoseDeckHeCouldTake) {
  Me().Owner().SetPosition({-100, 0, -100});  // far from the islets
  Profile().statistics.kills = 10;
  SavesManager::Statictics().abordagesTotal = 3;
  Introductions::Meet(Topic::Boarding);
  Ref<Ship> enemy = Spawn(105, 5);
  enemy->Owner().SetPosition(Beside(0, -4));
  Seconds(1);
  // The crew falls from full to half between two looks. Another loss of that size would leave
  // nobody to board.
  enemy->team_HP = enemy->Max_HP_team / 2;
  Seconds(1);
  EXPECT_TRUE(Says("mate_before_boarding")) << "the next volley may end it";
  Seconds(1);
  // The volley is only reported, not fired. Its shot must be noted before the event is raised, so
  // that listeners find it there.
  Me().left.Zalp_CANON_TOVAR = HelmState::SelectedAmunition;
  ShipNews::BroadsideFired.Raise(Me(), Me().left);
  EXPECT_FALSE(Says("mate_before_boarding")) << "he rather sinks her";

  int chain = TowarListLoad::singletone->GetTypeByID("AmmoK02");
  HelmState::SelectedAmunition = &TowarListLoad::singletone->Tovars[chain];
  enemy->parus_HP = 1;
  enemy->RefreshDebuffs();
  Seconds(10);
  // Without the ring the next check could pass for the wrong reason. Sails at 1 call for round
  // shot in another test, and here the ring has to prevent it.
  ASSERT_TRUE(BoardingRing::IsShown(*enemy));
  EXPECT_FALSE(Says("mate_round_shot"));
}

TEST_F(MatesAdviceTest, TellsByPadOnWhichSideTheRingLies) {
  Me().Owner().SetPosition({-100, 0, -100});  // far from the islets
  Me().Owner().SetRotation({});
  for (const char* id : {"AmmoB02", "AmmoK02", "AmmoS02"}) Lose(id);  // nothing else is left to do
  Ref<Ship> prize = Spawn(Class("Cutter"), {.Flag = 105, .SpounX = 5});
  prize->debuf_P_freez = true;
  prize->team_HP = prize->Max_HP_team / 4;
  // A press and its release arrive before the next frame, enough to make the pad the device in
  // use.
  InputFeed::PadButton(Pad::North, true);
  InputFeed::PadButton(Pad::North, false);
  auto saysWithHerAt = [&](const Vec3& place, const char* key) {
    prize->Owner().SetPosition(Me().Owner().ToWorld(place));
    Seconds(6);
    return Says(key);
  };
  // Positive x lies to the left when the ship has no rotation, so 10 asks for the left and -10 for
  // the right.
  EXPECT_TRUE(saysWithHerAt({10, 0, 0}, "mate_board_left"));
  EXPECT_TRUE(saysWithHerAt({-10, 0, 0}, "mate_board_right"));
}

TEST_F(MatesAdviceTest, KnowsWhereMenAreWhenNoneWouldBoard) {
  Me().Owner().SetPosition({-100, 0, -100});  // far from the islets
  for (const char* id : {"TA_1", "TA_2", "TA_3", "TA_4", "TA_5"}) Lose(id);
  Ref<Ship> enemy = Spawn(105, 5);
  enemy->Owner().SetPosition(Beside(0, -12));
  enemy->parus_HP = 1;
  enemy->RefreshDebuffs();
  EXPECT_TRUE(Says("mate_lacks_men"));
}

TEST_F(MatesAdviceTest, SpeaksOfChainShotByWhereItIs) {
  Me().Owner().SetPosition({-100, 0, -100});  // far from the islets
  Profile().statistics.kills = 100;
  Introductions::Meet(Topic::Boarding);
  const struct {
    const char* loaded;
    const char* sold;  // before
    const char* words;
  } cases[] = {{"AmmoB02", "", "mate_before_boarding"},
               {"AmmoK02", "", "mate_boarding_loaded"},
               {"AmmoB02", "AmmoK02", "mate_boarding_lacks"}};
  Ref<Ship> enemy = Spawn(105, 5);
  auto lieAlongside = [&] { enemy->Owner().SetPosition(Beside(0, -1.2f)); };
  // She is put back before each second, as she would otherwise drift from the captain's side.
  for (int i = 0; i < 2; ++i) {
    lieAlongside();
    Seconds(1);
  }
  for (auto [loaded, sold, words] : cases) {
    // An empty name means that nothing is taken away. What is lost stays lost, so the case without
    // chain shot has to be the last.
    if (*sold) Lose(sold);
    int kind = TowarListLoad::singletone->GetTypeByID(loaded);
    HelmState::SelectedAmunition = &TowarListLoad::singletone->Tovars[kind];
    lieAlongside();
    EXPECT_TRUE(Says(words)) << World::First<MatesAdvice>()->Advice->Text();
  }
}

TEST_F(MatesAdviceTest, NamesHisTownOnceWhenItCanGrow) {
  auto names = [] {
    return World::First<MatesAdvice>()->Advice->Text().find(V_Localization::GetTextLang("OurTown")) !=
           std::string::npos;
  };
  Profile().statistics.kills = 9;
  Seconds(2);
  EXPECT_FALSE(names());
  Profile().town.QuestsDone[0] = true;
  Profile().piastresAmount = 9000;
  Seconds(2);
  EXPECT_TRUE(names());
  // The quest and the money are still there after twelve seconds; the town is left out because it
  // has been named already.
  Seconds(12);
  EXPECT_FALSE(names());
}
