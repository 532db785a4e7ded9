/*
 * Tests what a place on the open sea does for the script that waits there, and when that script
 * may go on. SetUp writes the scripts and creates the place. A test then hangs a circle, towers or
 * lairs below it, and Begin ties the place to the first step of the first script. From there a
 * test moves the ship or the place, or marks ships as beaten, lets frames pass with Look and reads
 * which step has been reached. What belongs to the place is put there before Begin, since its
 * first frames already run in that call.
 */
#include "game/events/micro_event.h"

#include "engine/interface/graphic.h"
#include "engine/physics/body.h"
#include "game/control/new_controlling.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/loc/v_localization.h"
#include "game/save/achievement.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ships/monsters/unicorn_part.h"
#include "game/ships/ship_spoun.h"
#include "game/ships/ship_state.h"
#include "game/town/fort_detector.h"
#include "game/tutorial/mates_advice.h"
#include "game/world/life/taken_along.h"
#include "game/world/location_load.h"
#include "tests/ships/fleet_test.h"

namespace {

using enum CommandTypes;

// A script that waits for the captain at a place on the open sea.
class PlaceAtSea : public FleetTest {
 protected:
  void SetUp() override {
    // This is step 0 of Story, the one that Begin names to the place. The step named end follows
    // it, so a script that gets past stands at EXE 1 and does not finish.
    CMD find{.type = IfVisitLocationInOpenWorld,
             .WAIT = true,
             .param_int = {0, -1, 6},
             .param_flo = {0, 0, 0},
             .param_str = {"singing_arch"}};
    // The 2 is the same fraction that the last test gives its FortDetector; the two must agree for
    // that fort to count.
    CMD razed{.type = IfDestroyedForts, .IF = true, .param_int = {2, 1}, .param_int_save = 0};
    CMD end{.type = WaitForNextScriptStep, .WAIT = true};
    // The order matters: Begin takes entry 0 as the place's own script, and a later test takes
    // entry 1 as a stranger's.
    scripts = {{.ID = "Story", .NAME = "Rum", .SCR = {find, end}, .ENABLE = 1},
               {.ID = "Siege", .NAME = "Rum", .SCR = {razed, end}, .ENABLE = 1}};
    FleetTest::SetUp();
    place = Object::Create("Place");
    place->SetPosition(Beside(12, 0));
  }

  void PutCircle() {
    circle = World::Copy(*Assets::Load<Template>("LocationsTemplates/StarsTarget"), Pose{place->Position()},
                         place);
  }
  // Turns a bare ship into a tower by swapping its class, then hangs it below the place, so that
  // it counts among the ships to be beaten there.
  Ref<ShipState> PutTower() {
    Ref<ShipState> tower = StateOf(Bare(6, true, 12, 3));
    tower->ParamsLink = &Class("SYS_fort_tow");
    tower->Owner().SetParent(place);
    return tower;
  }
  // Ties the place by hand to step 0 of Story. Where a test changes the script's step first, the
  // place meets that step from its first frame on.
  void Begin() {
    part = place->Add<MicroEvent>();
    part->MyEvent = Events::NewEventsList()[0];
    part->MyCMDindex = 0;
    Look();
  }
  static void Look() { Frames(80); }
  void SailIn() {
    Mine().Owner().SetPosition(place->Position());
    Look();
  }
  static bool HasGoneOn() { return Script("Story").EXE == 1; }

  Ref<Object> place, circle;
  Ref<MicroEvent> part;
};

// Coming to the place is not enough while its tower stands. Her speed is set to 1 beforehand so
// that the last check can tell whether anything has taken in her sail.
TEST_F(PlaceAtSea, IsVisitedOnceItsShipsAreSunk) {
  PutCircle();
  Ref<ShipState> tower = PutTower();
  Mine().Ship_TargetSpeed = 1;
  Begin();
  EXPECT_TRUE(MicroEvent::ANY_MICRO_EVENT);
  SailIn();
  EXPECT_FALSE(HasGoneOn());
  tower->DEFEATED = true;
  Look();
  Look();
  EXPECT_TRUE(HasGoneOn());
  EXPECT_FALSE(MicroEvent::ANY_MICRO_EVENT || circle->IsActive());
  EXPECT_EQ(Mine().Ship_TargetSpeed, 1) << "no page keeps her there";
}

// Moving the script on by hand does not send the man away, since the script still runs. Only its
// end, with ENABLE at 0, does.
TEST_F(PlaceAtSea, KeepsWhoeverIsTakenAlongUntilItsStoryIsTold) {
  const Ref<Object> man = Object::Create("Man", place);
  man->Add<TakenAlong>();
  Begin();
  Script("Story").EXE = 1;
  Look();
  EXPECT_TRUE(man->IsActive()) << "his page is still read";
  Script("Story").ENABLE = 0;
  Look();
  EXPECT_FALSE(man->IsActive());
}

TEST_F(PlaceAtSea, TellsWhoeverSailsAroundItsCircleToTakeInSail) {
  EventShipSpawner::sendsSquadrons = true;
  PutCircle();
  Begin();
  // Hides the fixture's member of the same name from here on. It leads her once around the place
  // at a distance of 4, in 60 steps of 6 degrees, and sets her velocity anew at each step because
  // she is moved by hand.
  auto circle = [&](float sails) {
    Mine().Ship_TargetSpeed = sails;
    for (float turn = 0; turn < 360; turn += 6) {
      Mine().Owner().SetPosition(place->Position() + Quat::Yaw(turn) * Forward * 4);
      Mine().rigidBody->velocity = Forward;
      Frames(1, 0.25);
    }
    return World::First<MatesAdvice>()->Advice->Text().starts_with(
        MatesWords::TellOf("mate_place_circled", V_Localization::GetTextLang("Rum")));
  };
  // The same round brings the advice at full sail and not at half, so it is her speed that counts
  // and not the course alone.
  EXPECT_TRUE(circle(1));
  EXPECT_FALSE(circle(0.5f));
}

TEST_F(PlaceAtSea, TellsWhoeverSailsPastItsCircleToTakeInSail) {
  EventShipSpawner::sendsSquadrons = true;
  PutCircle();
  Begin();
  Mine().Ship_TargetSpeed = 1;
  // Leads her along a straight line that passes the place at a distance of 5 and does not touch
  // its centre.
  auto sail = [&](float from, float to) {
    for (float along = from; along < to; along += 0.25f) {
      Mine().Owner().SetPosition(place->Position() + Vec3{5, 0, along});
      Mine().rigidBody->velocity = Forward;
      Frames(1, 0.25);
    }
    return World::First<MatesAdvice>()->Advice->Text().starts_with(
        MatesWords::TellOf("mate_place_circled", V_Localization::GetTextLang("Rum")));
  };
  // From -9 to 0 she draws nearer, from about 10.3 to 5, and may still mean to stop. From 0 to 4
  // she draws away again, to about 6.4, and only then is she told.
  EXPECT_FALSE(sail(-9, 0));
  EXPECT_TRUE(sail(0, 4));
}

// The beaten tower would let the script go on, yet it waits while the colossus hunts. Both the
// offset and the attack count are put back before the script is expected to move.
TEST_F(PlaceAtSea, LetsItsScriptGoOnWhenTheColossusHasGone) {
  Ref<ShipState> tower = PutTower();
  Begin();
  // The colossus hunts at the edge of the chart.
  NewGlobalMap::OFFSET.x += 1000;
  Frames(1);
  ASSERT_GT(ColossusAttack::AttackCount, 0);
  tower->DEFEATED = true;
  Look();
  EXPECT_FALSE(HasGoneOn() || MicroEvent::ANY_MICRO_EVENT);
  NewGlobalMap::OFFSET.x -= 1000;
  ColossusAttack::AttackCount = 0;
  Look();
  EXPECT_TRUE(HasGoneOn());
}

TEST_F(PlaceAtSea, WakesNoBeastThatHasBeenBeatenThere) {
  for (const char* lair : {"larder", "coiled_gates", "row_of_shells", "three_lamps"}) {
    SCOPED_TRACE(lair);
    // Replaces the place from SetUp, so that Begin hangs its part on the lair just loaded.
    place = Location_Load::Instance->LOAD(lair, NewGlobalMap::ToMap(Beside(12, 0)), 0, false, true);
    Ref<ShipState> host = place->GetBelow<ShipState>(Among::All);
    ASSERT_TRUE(host);
    // Set before Begin: the lair must find its step already passed when it first looks, and put
    // its host to sleep.
    Script("Story").EXE = 1;
    Begin();
    EXPECT_FALSE(host->Owner().IsActiveInHierarchy());
    for (const UNICORN_part& coil : World::All<UNICORN_part>())
      EXPECT_FALSE(coil.Owner().IsActiveInHierarchy()) << "it leaps after him";
    // Gone before the next round, so that its coils are not met again among those of the next
    // lair.
    World::DestroyNow(place);
  }
}

// The script is sent back to its first step while she still lies at the place. That is no new
// visit: she has to leave, which shows the circle again, and then return.
TEST_F(PlaceAtSea, DoesNotCallAgainWhoeverStillLiesThere) {
  PutCircle();
  Begin();
  SailIn();
  ASSERT_TRUE(HasGoneOn());
  Script("Story").MoveTo(0);
  Look();
  EXPECT_FALSE(HasGoneOn());
  Mine().Owner().SetPosition(Beside(8, 0));
  Look();
  EXPECT_TRUE(circle->IsActive());
  SailIn();
  EXPECT_TRUE(HasGoneOn());
}

// The place is put right under the ship before it begins, so she is at its centre without having
// sailed there, and that does not count as a visit.
TEST_F(PlaceAtSea, DoesNotCallAgainWhoeverHasOnlyLookedAtTheChart) {
  PutCircle();
  place->SetPosition(Mine().Owner().Position());
  Begin();
  EXPECT_FALSE(HasGoneOn());
}

TEST_F(PlaceAtSea, SendsItsShipsOnceWhenSheComesNear) {
  Ref<ShipSpoun> lair = Object::Create("Lair", place)->Add<ShipSpoun>();
  lair->ShipID = "Cutter";
  // At 60 she is too far off for the lair to send anything; at 30 she is near enough.
  place->SetPosition(Beside(60, 0));
  Begin();
  EXPECT_FALSE(HasGoneOn());
  place->SetPosition(Beside(30, 0));
  // Another script's ships are after him: one fight at a time.
  Ref<ShipState> hunter = StateOf(Bare(6, false, 20));
  hunter->FracIndex = 105;
  // Marks the hunter as sent by the second script, which holds back the ships of this one until he
  // is beaten.
  hunter->InitedFromHere = Events::NewEventsList()[1];
  Look();
  EXPECT_FALSE(HasGoneOn());
  hunter->DEFEATED = true;
  Look();
  EXPECT_TRUE(HasGoneOn());
  ASSERT_TRUE(NewControlling::EnemyInVISION);
  EXPECT_EQ(StateOf(NewControlling::EnemyInVISION)->ParamsLink->ID, "Cutter");
  // Counted after the lair has sent its ship. The script then goes back to its first step, and the
  // count must stay as it is.
  int ships = CountOf<ShipState>();
  Script("Story").MoveTo(0);
  Look();
  EXPECT_EQ(CountOf<ShipState>(), ships);
}

TEST_F(PlaceAtSea, HoldsAnUnfinishedFightWhileSomeOfItsShipsAreBeaten) {
  for (const char* lair : {"First", "Second"})
    Object::Create(lair, place)->Add<ShipSpoun>()->ShipID = "Cutter";
  place->SetPosition(Beside(30, 0));
  Begin();
  ASSERT_EQ(part->ReqToKill.Count(), 2);
  // Without a script on the fight bar, the answer has to come from the ships themselves: none
  // beaten is no fight begun, one of two is an unfinished one, and both is a finished one.
  Events::FightBarEventCurrent = nullptr;
  auto isUnfinished = [] { return Events::Singletone->UnfinishedFight() != nullptr; };
  EXPECT_FALSE(isUnfinished());
  part->ReqToKill[0]->DEFEATED = true;
  EXPECT_TRUE(isUnfinished());
  part->ReqToKill[1]->DEFEATED = true;
  EXPECT_FALSE(isUnfinished());
}

// Seven of ten beaten towers leave the fort standing and eight raze it, so not all have to fall.
// Begin is not called, since the FortDetector does the counting here.
TEST_F(PlaceAtSea, AFortOfTenTowersIsRazedWithTheEighth) {
  List<Ref<ShipState>> towers;
  while (towers.Count() < 10) towers.push_back(PutTower());
  place->Add<FortDetector>()->Fraction = 2;
  // Counts from the first tower each time, so the second call adds just the eighth to the seven
  // already beaten.
  auto raze = [&](int count) {
    for (int i = 0; i < count; ++i) towers[i]->DEFEATED = true;
    Look();
    return Script("Siege").EXE == 1;
  };
  EXPECT_FALSE(raze(7));
  EXPECT_TRUE(raze(8));
}

}  // namespace
