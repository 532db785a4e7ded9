/*
 * Follows a script's fight from the offer on the chart, or the meeting at sea, to the step on
 * which the script ends up. SetUp gives the scripts; GoOn moves them on, PassHours lets an offer
 * age, and a test answers it through the bar, a button or the pad, or by changing the ships at
 * sea. Step() and Offered() then tell the outcome. Events, the profile and the chart are shared by
 * the cases of a test, so loops that play the fight again first call ResetEvents.
 */
#include "engine/base/text.h"
#include "engine/input/input.h"
#include "engine/input/pad.h"
#include "engine/interface/control.h"
#include "engine/interface/interface.h"
#include "engine/picture/sprite_renderer.h"
#include "game/boosters/boosters.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/core/v_core.h"
#include "game/events/fight_offer.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ships/player_ship_config.h"
#include "game/ships/ship.h"
#include "game/ships/ship_params.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/in_front.h"
#include "game/ui/v_message.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"
#include "game/world/sea_grid.h"
#include "tests/fights/fight_test.h"

// A script's fight, from its offer to its end.

namespace {

// Indices into SCR, so they hold only while a script keeps its three steps in this order.
constexpr int Waits = 0, Fights = 1, GoesOn = 2;  // the steps of each script
constexpr int PeaceHours = 20;

class Offers : public FightTest {
 protected:
  void SetUp() override {
    using enum CommandTypes;
    // The saved count already equals the one hour asked for, so a single GoOn leads past this step
    // to the fight.
    CMD wait{.type = WaitHours, .IF = true, .param_int = {1}, .param_int_save = 1};
    // In param_int stand, in this order, the sea, the hours the offer lasts, the strength, the
    // faction and a second faction, where -1 is none.
    CMD fight{.type = Fight, .WAIT = true, .param_int = {0, 4, 100, Foes, -1}};
    CMD rest{.type = WaitForNextScriptStep, .WAIT = true};
    scripts = {{.ID = "Raid", .SCR = {wait, fight, rest}, .ENABLE = 1},
               {.ID = "Feud", .SCR = {wait, fight, rest}},
               {.ID = "Sea_at_peace", .SCR = {{.type = WaitHours, .WAIT = true, .param_int = {PeaceHours}}}}};
    FightTest::SetUp();
    EventShipSpawner::sendsSquadrons = locks.isDisabledEnemyFiring = true;
    Events::LockFightInOpenWorld = 0;
    Profile().statistics.kills = 1;  // the mate has no questions any more
  }

  // Takes effect within the call, so a test may answer the offer on the next line without waiting
  // for a frame.
  static void GoOn() { Events::Singletone->NEW_DisablingEnablingEventsPoint(nullptr, true); }
  static void OpenChart() {
    NewGlobalMap::singletone->ShowMap(true, {}, false);
    while (!Now::Map()) Frames(1);
    Frames(60);
  }
  static void PassHours(int count) {
    while (count-- > 0) NewGlobalMap::DayProcAdd(1, true);
  }
  static int Offered() { return Events::FightBAR_cnt(); }
  static int Step() { return Script("Raid").EXE; }
  // Takes a plain function pointer, so the lambdas given to it can capture nothing.
  static void ForEnemies(void (*act)(ShipState&)) {
    for (ShipState& ship : World::All<ShipState>())
      if (!ship.is_Me) act(ship);
  }
};

}  // namespace

// An offer of four hours lasts through the third and goes with the fourth; the script then returns
// to its first step and morale falls from 80 to 78. One from the captain's own faction runs out
// too, but costs no morale. With 0 hours the offer stays, and the script with it.
TEST_F(Offers, RunOutAndCostTheCrewItsMoraleUnlessTheyAreWithFriends) {
  const struct {
    int faction, hours, left, morale;
  } cases[] = {{Foes, 4, 0, 78}, {Mine().FracIndex, 4, 0, 80}, {Foes, 0, 1, 80}};
  Settings().difficulty = 1;
  for (const auto& one : cases) {
    SCOPED_TRACE(&one - cases);
    CloseChart();
    Events::ResetEvents();
    Script("Raid").SCR[Fights].param_int = {0, one.hours, 100, one.faction, -1};
    OpenChart();
    Profile().morale = 80;
    GoOn();
    PassHours(3);
    EXPECT_EQ(Offered(), 1);
    PassHours(1);
    EXPECT_EQ(Offered(), one.left);
    EXPECT_EQ(Step(), one.left ? Fights : Waits);
    EXPECT_EQ(Profile().morale, one.morale);
  }
}

TEST_F(Offers, AreSettledByTheCrewAtOnce) {
  OpenChart();
  GoOn();
  Events::Singletone->FightBarActAuto(0);
  EXPECT_EQ(Step(), GoesOn);
  EXPECT_EQ(Profile().analitics.battlesAutoCount, 1);
}

TEST_F(Offers, AreReadOfBeforeTimeFliesOn) {
  Profile().tutorialFinished = true;
  OpenChart();
  Boosters::ToggleSpeedUp();
  Frames(2);
  EXPECT_GT(V_Core::UserSlowMo, 1);
  // The offer brings time back to its usual pace within two frames. Some 300 frames later the
  // speed-up, which nobody has switched off, is at work again.
  GoOn();
  Frames(2);
  EXPECT_EQ(V_Core::UserSlowMo, 1);
  Frames(300);
  EXPECT_GT(V_Core::UserSlowMo, 1);
  Boosters::ToggleSpeedUp();
}

TEST_F(Offers, ObeyThePadAtOnceWhenItHasPassedOnToAnotherAnswer) {
  OpenChart();
  GoOn();
  InputFeed::PadAxis(Pad::RightX, 1);  // he holds it, and sees its signs
  Frames(1);
  InputFeed::PadAxis(Pad::RightX, 0);
  Frames(120);
  ASSERT_EQ(Offered(), 1);
  // From the press of the shoulder to that of West pass four frames, two for each state of the
  // button, and the answer must count although it was chosen so lately.
  for (int button : {Pad::RightShoulder, Pad::West})
    for (bool down : {true, false}) {
      InputFeed::PadButton(button, down);
      Frames(2);
    }
  EXPECT_EQ(Profile().analitics.battlesAutoCount, 1);
}

TEST_F(Offers, LeaveHimInPeaceForAWhileHoweverTheLastOneWasAnswered) {
  // Being constexpr, it can be used in the lambda without a capture, which a function pointer
  // would not allow.
  constexpr int hours = 4;
  void (*const answers[])() = {[] { PassHours(hours); }, [] { Events::Singletone->FightBarActAuto(0); },
                               [] {
                                 Events::Singletone->FightBarAct(0);
                                 while (Now::Map()) Frames(1);
                                 ShipState::ClearShips();
                                 OpenChart();
                               }};
  for (const auto& answer : answers) {
    SCOPED_TRACE(&answer - answers);
    CloseChart();
    Events::ResetEvents();
    // Two scripts stand ready to offer a fight, so that after the answer to one the quiet cannot
    // come from want of another.
    for (const char* id : {"Raid", "Feud"}) {
      Script(id).ENABLE = 1;
      Script(id).SCR[Fights].param_int[1] = hours;
    }
    OpenChart();
    GoOn();
    while (Offered() == 0) PassHours(1);
    answer();
    PassHours(PeaceHours - 1);
    EXPECT_EQ(Offered(), 0);
    // Nineteen hours have stayed quiet, one short of PeaceHours. The next offer may now take up to
    // ten more, and the loop stops at the first.
    for (int patience = 10; patience > 0 && Offered() == 0; --patience) PassHours(1);
    EXPECT_EQ(Offered(), 1);
  }
}

TEST_F(Offers, TellHowHardTheyAreForHisShip) {
  Foe().Base_MaxHP_Case = 600;
  Foe().Base_Shoot_count = 10;
  FittedShip::__CanonsShootCount = 10;
  FittedShip::Efective_Case = 1;
  std::shared_ptr<NewEvent> one = Listed({1}), two = Listed({1, 1});
  // One hull of 600 against his 1000 is a 1, two are a 3. Half of another captain's 3000 is 1500
  // and also a 3, half of 1000 is a 1.
  EXPECT_EQ(FightOffer::DangerOf(one->SCR[0]), 1);
  EXPECT_EQ(FightOffer::DangerOf(two->SCR[0]), 3);
  // Another captain's ship is sailed at half her strength.
  EXPECT_EQ(FightOffer::DangerOf(PlayerShipConfig{.Max_HP_case = 1000, .Base_Shoot_count = 10}), 1);
  EXPECT_EQ(FightOffer::DangerOf(PlayerShipConfig{.Max_HP_case = 3000, .Base_Shoot_count = 10}), 3);
  WaterFightTasks wave{
      .type = WaterFightTasksType::SpounEnemy, .shipParams = &Foe(), .paramInt = {1}, .paramBool = {false}};
  EXPECT_EQ(FightOffer::DangerOf({.waterMultiPhase = WaterMultiPhase{.tasks = {wave, wave}}}), 3);
  Foe().ArtefactOnBoard[0] = FindTovar(TowarListLoad::singletone->Tovars, "Artef_freeze");
  EXPECT_EQ(FightOffer::DangerOf(one->SCR[0]), 2);
  // Taken off again, so that the last figure is due to the hull alone: what he has left counts,
  // and 600 against 600 is a 2.
  Foe().ArtefactOnBoard[0] = nullptr;
  Mine().case_HP = 600;
  EXPECT_EQ(FightOffer::DangerOf(one->SCR[0]), 2);
}

TEST_F(Offers, LeaveTheButtonItsMeaningForWhoeverIsAboutToPress) {
  for (int framesToRead : {30, 100}) {
    SCOPED_TRACE(framesToRead);
    Events::ResetEvents();
    Events::FightBarEventCurrent = nullptr;
    OpenChart();
    GoOn();
    ASSERT_EQ(Offered(), 1);
    Frames(framesToRead);
    World::Find("ToSea")->Get<Button>()->Click();
    // After 30 frames the press means what it did before the offer came, and he puts to sea with
    // no fight. After 100 the offer counts as read, so a question opens, and its first button
    // takes the fight.
    const bool isRead = framesToRead == 100;
    EXPECT_EQ(V_Message::singletone->IsOpened(), isRead) << "they have done nothing to him";
    if (isRead) V_Message::singletone->Btns[0]->Click();
    Frames(120);
    EXPECT_FALSE(Now::Map());
    EXPECT_EQ(Events::FightBarEventCurrent != nullptr, isRead);
  }
}

TEST_F(Offers, OfWhoeverComesToHimAtRestTakeNoPressThatWasMeantForTheSea) {
  OpenChart();
  const NewGlobalMap& map = *NewGlobalMap::singletone;
  map.MySelection->SetPosition(map.ShipPointVirtual);
  const Button& toSea = *World::Find("ToSea")->Get<Button>();
  for (bool isBehindPage : {false, true}) {
    SCOPED_TRACE(isBehindPage);
    Ref<Object> page = Object::Create("Page");
    if (isBehindPage) page->Add<InFront>();
    Ref<PointOnMap> ghost = Object::Create("Ghost")->Add<PointOnMap>();
    ghost->ClickHighlight = Object::Create("Highlight", ghost->Owner());
    ghost->MyEvent = Events::NewEventsList()[Events::GetEventIndex("Raid")];
    ghost->MyCMDindex = Fights;
    ghost->mypos = {map.ShipPointVirtual.x, map.ShipPointVirtual.z};
    // Time behind a page does not count. Without one, 2 + 30 frames are too few and 72 enough.
    // Behind one, 120 frames go by, and yet the button is still shut 30 frames after the page has
    // gone, and open after 70.
    Frames(isBehindPage ? 120 : 2);
    World::Destroy(page);
    Frames(30);
    EXPECT_FALSE(toSea.IsInteractable());
    Frames(40);
    EXPECT_TRUE(toSea.IsInteractable());
    World::Destroy(Ref<Object>(ghost->Owner()));
    Frames(2);
  }
}

// Whoever is a little early with the key means the place to which he sails.
TEST_F(Offers, OfWhomeverHeOnlySailsPastAreAskedAboutFirst) {
  OpenChart();
  NewGlobalMap& map = *NewGlobalMap::singletone;
  const Vec2 ship{map.ShipPointVirtual.x, map.ShipPointVirtual.z};
  auto mark = [](Vec2 place) {
    Ref<PointOnMap> mark = Object::Create("Mark")->Add<PointOnMap>();
    mark->ClickHighlight = Object::Create("Highlight", mark->Owner());
    mark->MyEvent = Events::NewEventsList()[Events::GetEventIndex("Raid")];
    mark->MyCMDindex = Fights;
    mark->mypos = place;
    mark->Owner().Add<SpriteRenderer>();
    return mark;
  };
  mark(ship);
  Ref<PointOnMap> goal = mark(ship + Vec2{0.09f, 0});
  // Off, since she has yet to get there; the mark under the ship keeps its highlight.
  goal->ClickHighlight->SetActive(false);
  map.ShipGotoCoords(goal->mypos.x, goal->mypos.y);
  ASSERT_TRUE(NewGlobalMap::IsSailing());
  Frames(2);
  const Ref<Object> toSea = World::Find("ToSea");
  ASSERT_TRUE(Interface::FindTap(*toSea)) << "before she has passed them";
  toSea->Get<Button>()->Click();
  EXPECT_TRUE(NewGlobalMap::MapTargetShowed);
  ASSERT_TRUE(V_Message::singletone->IsOpened());
  V_Message::singletone->Btns[0]->Click();
  Frames(2);
  EXPECT_FALSE(NewGlobalMap::MapTargetShowed);
}

TEST_F(Offers, AreFoughtOffTheHarbourAtWhichHeTakesThem) {
  OpenChart();
  NewGlobalMap& map = *NewGlobalMap::singletone;
  const Vec2 quay{map.ShipPointVirtual.x, map.ShipPointVirtual.z};
  // Script() gives a reference, but the mark and the offer are handed a shared pointer, so it is
  // looked up in the list.
  auto scriptOf = [](const char* id) { return Events::NewEventsList()[Events::GetEventIndex(id)]; };
  Script("Feud").SCR = {{.type = CommandTypes::Town, .WAIT = true, .param_int = {0, 0, 0}}};
  Ref<PointOnMap> harbour = Object::Create("Harbour")->Add<PointOnMap>();
  harbour->ClickHighlight = Object::Create("Highlight", harbour->Owner());
  harbour->MyEvent = scriptOf("Feud");
  harbour->MyCMDindex = 0;
  harbour->mypos = quay;
  Events::Singletone->FightBAR.push_back(std::make_shared<FightOffer>(scriptOf("Raid"), Fights, 4, 4));
  Events::Singletone->FightBarAct(0);
  while (Now::Map()) Frames(1);
  Vec3 ship = NewGlobalMap::ToMap(Mine().Owner().Position());
  EXPECT_GT((Vec2{ship.x, ship.z} - quay).Length(), PointOnMap::Reach);
  EXPECT_EQ(Events::FightBarEventCurrent, scriptOf("Raid"));
}

TEST_F(Offers, AreFoughtAtOpenSeaWhereHeTakesThemInARiver) {
  OpenChart();
  NewGlobalMap& map = *NewGlobalMap::singletone;
  GridPlace end{};
  // Water with water on just one of its four sides; the sum counts true as 1.
  auto isEndOfRiver = [](GridPlace cell) {
    int ways = 0;
    for (GridPlace way : {GridPlace{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) ways += SeaGrid::IsWater(cell + way);
    return SeaGrid::IsWater(cell) && ways == 1;
  };
  // Goes through the grid row by row: cell 0 is {0, 0}, cell Columns is {0, 1}. A later find
  // replaces an earlier one, and if there were none the assertion below would stop the test.
  for (int cell = 0; cell < SeaGrid::Columns * SeaGrid::Rows; ++cell)
    if (GridPlace place{cell % SeaGrid::Columns, cell / SeaGrid::Columns}; isEndOfRiver(place)) end = place;
  const Vec3 river = SeaGrid::MiddleOf(end);
  ASSERT_TRUE(isEndOfRiver(end));
  EXPECT_FALSE(NewGlobalMap::HasRoomToFight(river));
  map.PutShipAt({river.x, river.z});
  map.FindRoomToFight();
  EXPECT_TRUE(NewGlobalMap::HasRoomToFight(map.ShipPointVirtual));
}

// For Foes the regard decides. Faction 1 bars the landing even at 10, faction 4 does not even at
// -10, and where the first faction is his own, the second one decides.
TEST_F(Offers, KeepNobodyFromLandingWhosePeopleThinkWellOfHim) {
  constexpr int returned = 1, traders = 4, none = -1;
  const struct {
    int faction, second, regard;
    bool bars;
  } cases[] = {{Foes, none, 10, false},
               {Foes, none, -10, true},
               {returned, none, 10, true},
               {traders, none, -10, false},
               {Mine().FracIndex, Foes, -10, true},
               {Mine().FracIndex, Foes, 10, false}};
  std::shared_ptr<NewEvent> raid = Events::NewEventsList()[Events::GetEventIndex("Raid")];
  raid->HAVE_QWEST = true;
  for (const auto& one : cases) {
    SCOPED_TRACE(&one - cases);
    raid->SCR[Fights].param_int = {0, 4, 100, one.faction, one.second};
    SavesManager::Fractions().fractionToPlayer[Foes] = one.regard;
    SavesManager::Fractions().fractionToPlayer[traders] = one.regard;
    // The inner parentheses keep the comma within the braces from splitting the macro's arguments.
    EXPECT_EQ((FightOffer{raid, Fights}.BarsLanding()), one.bars);
  }
}

TEST_F(Offers, BringHisOwnShipFromAheadToADuel) {
  Script("Raid").SCR[Fights].type = CommandTypes::PlayerFight;
  Script("Raid").SCR[Fights].param_bool = {false, false};
  Script("Raid").MoveTo(Fights);
  for (int i = 0; i < 8; ++i) {
    GoOn();
    // ForwardAxis points astern, so a product below -0.5 puts the newcomer within 60 degrees of
    // the bow.
    Vec3 way = StateOf(B_Core::LastSpounedShip)->Owner().Position() - Mine().Owner().Position();
    EXPECT_NEAR(way.Length(), 32, 0.5f);
    EXPECT_LT(Dot(way.Normalized(), Mine().Owner().ForwardAxis()), -0.5f) << "over the bow";
  }
  Frames(1);
  const ShipState& twin = *StateOf(B_Core::LastSpounedShip);
  EXPECT_TRUE(twin.IsEnemy());
  EXPECT_EQ(twin.hullNumber(), Mine().hullNumber());
  // Half the hull but the same guns; DangerOf likewise reckons another captain's ship at half her
  // strength.
  EXPECT_EQ(twin.Max_HP_case, Mine().Max_HP_case / 2);
  EXPECT_EQ(twin.ParamsLink->Base_Shoot_count, FittedShip::__CanonsShootCount);
}

TEST_F(Offers, AreTakenByTheMapsKeyUnlessTheyAreWithFriendsOrThePlayerStandsAtAPlace) {
  OpenChart();
  auto offer = [](const char* id, int faction) {
    Script(id).SCR[Fights].param_int[3] = faction;
    std::shared_ptr<NewEvent> event = Events::NewEventsList()[Events::GetEventIndex(id)];
    Events::Singletone->FightBAR.push_back(std::make_shared<FightOffer>(event, Fights, 4, 4));
  };
  auto press = [] { NEW_UI_aditional::singletne->Ship_Map_TimeGoStop_nodelegat(); };
  // The friends' offer comes first in the bar, so a key that simply took the first one would show
  // below as Feud and not Raid.
  offer("Feud", Mine().FracIndex);
  offer("Raid", Foes);
  SavesManager::Fractions().fractionToPlayer[Foes] = -1;
  Frames(100);

  Ref<PointOnMap> place = Object::Create("Town")->Add<PointOnMap>();
  place->ClickHighlight = Object::Create("Highlight", place->Owner());
  press();
  EXPECT_EQ(Offered(), 2);
  // While the highlight is on, the key belongs to the place and both offers stay. With it off, the
  // same key takes the Raid and the bar is emptied.
  place->ClickHighlight->SetActive(false);
  press();
  EXPECT_EQ(Offered(), 0);
  while (Now::Map()) Frames(1);
  EXPECT_EQ(Events::FightBarEventCurrent->ID, "Raid");
  EXPECT_FALSE(NewControlling::EnemyInAGR) << "they are seen, and not near yet";
}

// Who came beside them took the fight for himself, and the story that had sent him there went on waiting.
TEST_F(Offers, AtSeaLeaveHimAloneWithWhomHeHasMet) {
  auto enemies = [] {
    int count = 0;
    for (const ShipState& ship : World::All<ShipState>()) count += !ship.is_Me;
    return count;
  };
  Events::ResetEvents();
  GoOn();
  Frames(100);
  const int met = enemies();
  ASSERT_GT(met, 0);
  Script("Feud").ENABLE = 1;
  Script("Feud").MoveTo(Fights);
  // The other reasons for quiet go, the open offers and the hours of peace, so that the ships
  // already met are what keeps the Feud away.
  Events::Singletone->DisableAllFightBars();
  Script("Sea_at_peace").ENABLE = 0;
  for (int i = 0; i < 10; ++i) GoOn();
  Frames(100);
  EXPECT_EQ(enemies(), met);
}

TEST_F(Offers, EndAsTheHelmSeesIt) {
  // Won and fled lead on to GoesOn, lost stays at the fight. The loop does not set the count of
  // escapes back, so the 1 under lost is the one from fleeing.
  const struct {
    const char* how;
    void (*end)();
    int step, escapes;
  } cases[] = {
      {"won", [] { ForEnemies([](ShipState& ship) { ship.DEFEATED = true; }); }, GoesOn, 0},
      {"fled", [] { ForEnemies([](ShipState& ship) { ship.Owner().SetPosition(Beside(43, 0)); }); }, GoesOn,
       1},
      {"lost", [] { Mine().case_HP = 0; }, Fights, 1},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.how);
    Events::ResetEvents();
    GoOn();
    Frames(100);
    // It is 1 when they have come, 2 when they lie 10 away, and 0 when it is over.
    EXPECT_EQ(Events::RequestEscape, 1);
    ForEnemies([](ShipState& ship) {
      ship.hasCaptain = false;
      ship.Owner().SetPosition(Beside(10, 0));
    });
    Frames(40);
    EXPECT_EQ(Events::RequestEscape, 2);
    // As long as the colossus is about, nothing is over.
    ColossusAttack::AttackCount = 1;
    one.end();
    Frames(40);
    EXPECT_EQ(Step(), Fights);
    ColossusAttack::AttackCount = 0;
    Frames(40);
    EXPECT_EQ(Step(), one.step);
    EXPECT_EQ(Events::RequestEscape, 0);
    EXPECT_EQ(Profile().statistics.timesEscaped, one.escapes);
    if (one.step == GoesOn)
      ForEnemies([](ShipState& ship) { EXPECT_TRUE(ship.DEFEATED || ship.ESC_SURREND) << "it goes on"; });
    ShipState::ClearShips();
    Events::LockFightInOpenWorld = 0;
  }

  // Whoever opens the chart before it has begun has not fought.
  Events::ResetEvents();
  GoOn();
  EXPECT_TRUE(Events::FightBarEventCurrent);
  OpenChart();
  EXPECT_FALSE(Events::FightBarEventCurrent);
  EXPECT_EQ(Events::RequestEscape, 0);
  EXPECT_EQ(Step(), Fights);
}

// Whoever else is left: he opens his chart with her still in sight, or comes back to whom he has let go.
TEST_F(Offers, AreWonByTheBoardingThatTheyAskFor) {
  auto board = [] {
    Ref<Ship> prize;
    for (Ship& ship : World::All<Ship>())
      if (!ship.is_Me) prize = ship;
    prize->lastHitedBy = B_Core::MyShip;
    prize->CountItQuest(true, true, true);
    prize->DEFEATED = true;
  };
  auto moveFoes = [](float away) {
    for (ShipState& ship : World::All<ShipState>()) {
      ship.hasCaptain &= ship.is_Me;
      if (!ship.is_Me) ship.Owner().SetPosition(Beside(away, 0));
    }
    Frames(40);
  };
  for (bool comesBack : {false, true}) {
    SCOPED_TRACE(comesBack);
    Events::ResetEvents();
    List<CMD>& steps = Script("Raid").SCR;
    // The steps become rest, fight, the question about the boarding, and rest. So success ends on
    // GoesOn + 1, which is 3, and a script that falls back to its start rests there instead of
    // leading to the fight again.
    steps[Waits] = steps[GoesOn];
    steps[Fights].IF = true;
    steps.insert(steps.begin() + GoesOn, CMD{.type = CommandTypes::IfBoardedInPreviousFight,
                                             .IF = true,
                                             .param_int = {1},
                                             .param_int_save = 0});
    Script("Raid").MoveTo(Fights);
    GoOn();
    Frames(100);
    moveFoes(10);
    if (comesBack) {
      moveFoes(43);
      EXPECT_EQ(Events::RequestEscape, 0);
      moveFoes(10);
    }
    // Letting her go may have sent the script back to its start, so either step will do.
    EXPECT_LE(Step(), Fights);
    board();
    if (comesBack)
      moveFoes(43);
    else
      OpenChart();
    EXPECT_EQ(Step(), GoesOn + 1);
    CloseChart();
    ShipState::ClearShips();
    Events::LockFightInOpenWorld = 0;
  }
}

TEST_F(Offers, ComeOnlyInTheHoursThatTheyHaveAskedFor) {
  constexpr int here = 0, elsewhere = 1;
  NewEvent& raid = Script("Raid");
  // The hours stand on the step before the fight, yet they are asked about again when it is due.
  // The order of the three calls shows it: at 22 the script moves on to Fights, at 12 it already
  // stands there and still nobody comes.
  raid.SCR[Waits] = {.type = CommandTypes::IfHourInInterval, .IF = true, .param_int = {21, 23}};
  auto comesAt = [&](float hour, int sea) {
    Profile().map.time = hour;
    raid.SCR[Fights].param_int[0] = sea;
    GoOn();
    return !Events::Singletone->arrivals.empty();
  };
  EXPECT_FALSE(comesAt(22, elsewhere));
  EXPECT_EQ(Step(), Fights);
  EXPECT_FALSE(comesAt(12, here));
  EXPECT_TRUE(comesAt(22, here));
}

TEST_F(Offers, FindNobodyBeforeAHarbour) {
  Vec3 ship = NewGlobalMap::ToMap(Mine().Owner().Position());
  CMD town{
      .type = CommandTypes::Town, .WAIT = true, .param_int = {0, 0, 0}, .param_flo = {ship.x, ship.z, 0}};
  const std::shared_ptr<NewEvent>& harbour = Events::NewEventsList()[Events::GetEventIndex("Feud")];
  harbour->SCR = {town};
  // The harbour lies right where the ship is, so nobody comes. Moved 0.11 along the chart it is
  // far enough off, and the next GoOn sends them.
  GoOn();
  EXPECT_TRUE(Events::Singletone->arrivals.empty());
  harbour->SCR[0].param_flo[0] += 0.11f;
  GoOn();
  EXPECT_FALSE(Events::Singletone->arrivals.empty());
}
