// What a script tells ashore.

#include <cmath>

#include "engine/base/random.h"
#include "engine/interface/control.h"
#include "engine/picture/renderer.h"
#include "engine/scene/template.h"
#include "game/events/landings.h"
#include "game/events/m_event_result_win.h"
#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/explore_landing_arena.h"
#include "game/onfoot/explore_landing_totems.h"
#include "game/onfoot/heal_hero.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/landing_totem.h"
#include "game/onfoot/landing_ways.h"
#include "game/onfoot/powder_barrel.h"
#include "game/onfoot/shoulder_view.h"
#include "game/onfoot/skeleton.h"
#include "game/onfoot/stroll.h"
#include "game/onfoot/trap.h"
#include "game/onfoot/underfoot.h"
#include "game/ui/v_message.h"
#include "tests/events/scripts_test.h"

namespace {

// Fixture for tests that run a script on land. A test reads a script named Gin, lands with it,
// sets up a moment by moving figures or writing the game's own fields, lets frames pass, and then
// looks at signs, people or the captain's gold. Writing must come before landing, because Land
// looks Gin up and moves it. Returning to sea must be waited for before the script's state or pay
// is judged.
class Errand : public ScriptsTest {
 protected:
  // Behind it, the captain is paid 1000.
  void Write(const std::string& tasks) {
    // The tasks are spliced in below the landing, so a caller gives each of them four spaces and a
    // line end. Gin's steps count from 0: find, landing, pay, follow-lesson. Heir is not enabled
    // here; it begins when an answer names it, and its 100000 cannot be mistaken for Gin's 1000.
    Read("Gin title=Rum\n  find signal_beach at=hat_waters\n  landing LOCATION_LAND_camp\n" + tasks +
         "  pay gold 1000\n  follow-lesson\nHeir title=Rum\n  pay gold 100000\n  follow-lesson\n");
    Script("Gin").ENABLE = 1;
    // Gained counts from here. A test that reads its own script and asks about gold has to take
    // this sum itself.
    gold = Profile().piastresAmount;
  }
  void Land() {
    // Step 1 is the landing, so the search for the beach at step 0 is skipped.
    Script("Gin").MoveTo(1);
    Events::Singletone->NEW_DisablingEnablingEventsPoint(&Script("Gin"));
    while (!Hero::figure || V_blackScreen::WasShown) Frames(1);
    // The hero has to exist and the black screen has to be gone before anything is placed or read.
    // The wait has no limit: a landing that does not come hangs the test instead of failing it.
    Frames(20);
  }
  void HuntTreasure() {
    Read("Gin title=Rum\n  find signal_beach at=hat_waters\n  treasure-hunt\n");
    Script("Gin").ENABLE = 1;
    // The kind is fixed because some tests place him at coordinates that make sense on one land
    // alone.
    ExploreLandingTotems::wantedKind = ExploreLevelName::TheFieryPaths;
    Land();
  }
  static void DismissGuards() {
    for (const Ref<Skeleton>& guard : Explore::AllEnemOrAllay) World::DestroyNow(Ref<Object>(guard->Owner()));
    Explore::Muster();
  }
  // Stands him 0.2 to the side. HearsOnceThatATotemIsBroken needs this to differ from standing at
  // the totem's very place.
  static constexpr Vec3 Beside{0.2f, 0, 0};  // a totem
  static void GoTo(const Vec3& place) {
    Hero::figure->SetPosition(place);
    // Ten frames let signs and hints answer to the new place before a test reads them.
    Frames(10);
  }
  static void GoOnBoard() {
    Explore::Singletone->LeaveLand();
    AwaitSea();
  }
  static void AwaitSea() {
    while (Explore::ExploreMode || !Now::Settled()) Frames(1);
    // Leaving exploration is not enough: the sea must have settled too, and two frames more let
    // the script take its next steps.
    Frames(2);
  }
  // He is given a second to read.
  static void TakeFirstAnswer() {
    Frames(90);
    // The message must be open by now. The first button belongs to the first answer written below
    // ask, the second to the next.
    V_Message::singletone->Btns[0]->Click();
    Frames(5);
  }
  static void GoWhereHeIsLed() {
    // The goal is asked for anew in each frame, since it changes as tasks are done. He is set upon
    // it without walking, until the last goal ends the exploration. Between two lands he may have
    // no figure, hence the check.
    for (; Explore::ExploreMode; Frames(1))
      if (Ref<Object> goal = Hero::figure ? Mission().Goal() : nullptr)
        Hero::figure->SetPosition(goal->Position());
  }
  static void FallAshore() {
    // Without health he falls by the game's own rules. A message may open on the way, and its
    // first button is pressed so that the loop does not wait for a player.
    Hero::health = 0;
    while (Explore::ExploreMode) {
      Frames(1);
      if (V_Message::singletone->IsOpened()) V_Message::singletone->Btns[0]->Click();
    }
  }
  static void BeatFiveWaves() {
    // Wave and points are written as if five waves had been fought, and the foes who stand there
    // are then felled to bring up the question. The 2000 points, with the script's 1000, make the
    // 3000 that the table of endings expects.
    ExploreLandingArena::waveNumber = 5;
    ExploreLandingArena::pointsTotal = 2000;
    for (const Ref<Skeleton>& foe : Explore::AllEnemOrAllay) foe->DamageIt(1000, true, false, {}, false);
    while (!V_Message::singletone->IsOpened()) Frames(1);
    Frames(90);
    V_Message::singletone->Btns[1]->Click();
  }
  static const ChestOpening& Chest() {
    return *Explore::Singletone->mainland->GetBelow<ChestOpening>(Among::All);
  }
  // Signs stay in the scene and are switched on and off, so being active is what counts, not being
  // found. Hints such as TotemWish are the other way round: there, being found is the test.
  static Object& Sign(const char* name) { return *World::Find("OnFoot")->Child("Guide")->Child(name); }
  static bool HasSign(const char* name) { return Sign(name).IsActive(); }
  static Rect PixelsOf(Object& control) { return UiRect::Of(control)->PixelArea(); }
  int Gained() const { return Profile().piastresAmount - gold; }
  static const AbstractExploreLogic& Mission() { return *Explore::Singletone->exploreLogic; }

  int gold = 0;
};

// What is given on land is given once, even if the landing is repeated. The first visit brings 50
// - 20 = 30, the second nothing more. Reaching the Lookout on the third adds 400, which makes 430,
// and leaving with all tasks done adds the 1000 behind the landing, which makes 1430.
TEST_F(Errand, PaysOnceHoweverOftenHeLands) {
  Write("    give gold 50\n    take gold 20\n    go-to Lookout\n    give gold 400\n");
  for (int landing = 0; landing < 2; ++landing) {
    Land();
    EXPECT_EQ(Gained(), 30);
    GoOnBoard();
    EXPECT_EQ(Script("Gin").EXE, 0) << "at its place, as long as that is not done";
  }
  Land();
  Hero::figure->SetPosition(Mission().Goal()->Position());
  Frames(5);
  EXPECT_EQ(Gained(), 430);
  GoOnBoard();
  EXPECT_EQ(Gained(), 1430);
  // Step 3 is follow-lesson: landing and pay are behind him.
  EXPECT_EQ(Script("Gin").EXE, 3);

  // Enabling the quest anew forgets what has been paid, so the same first tasks bring 30 again:
  // 1430 + 30 = 1460.
  Events::Singletone->EnableQuest("Gin");
  Land();
  EXPECT_EQ(Gained(), 1460) << "the script has begun anew";
}

TEST_F(Errand, GoesOnWhilePeopleWalkOff) {
  Write("    friend moll at=Fireside\n    take-away moll Lookout\n    go-to Lookout\n");
  Land();
  // Sending moll away does not hold up the script, which already waits at go-to while she is still
  // walking.
  EXPECT_EQ(Mission().CurrentTask().text, "land_task_go");
  Ref<Object> moll = World::First<Stroll>()->Owner();
  // The Ref turns empty when she is destroyed, which ends the loop early; a minute is the most she
  // is given.
  for (int second = 0; second < 60 && moll; ++second) Frames(60);
  EXPECT_FALSE(moll);
}

TEST_F(Errand, FindsEmptyWhatHeHasEmptied) {
  Read(
      "Gin title=Rum\n  find signal_beach at=hat_waters\n  landing LOCATION_LAND_graves\n    go-to "
      "AtChapel\n");
  Script("Gin").ENABLE = 1;
  Land();
  // The go-to at the chapel stays undone, so leaving brings the script back to the same landing.
  // That is what lets the second visit ask about the same chest.
  Hero::figure->SetPosition(Chest().OpenArea->Position());
  // Eight seconds beside the chest, without a click, are enough for it to be opened and emptied.
  Frames(480);
  EXPECT_FALSE(Chest().IsFull());
  GoOnBoard();
  Land();
  EXPECT_FALSE(Chest().IsFull());
  GoOnBoard();

  Events::Singletone->EnableQuest("Gin");
  Land();
  EXPECT_TRUE(Chest().IsFull()) << "the script has begun anew";
}

TEST_F(Errand, FindsPowderOnBothTerracesAndNoneBesidePeople) {
  Write("    friend maren at=Fireside\n    enemy sailor 2 at=BehindLeftTent\n    go-to Lookout\n");
  // Bounds along z. Barrels beyond the gorge are not counted. The comparison with secondTerrace
  // serves as an index: a barrel at z = 1 counts in barrels[0], one at z = 2.5 in barrels[1].
  constexpr float secondTerrace = 2.2f, gorge = 3, near = 0.1f;
  // Each landing has to keep to the bounds, so one lucky layout does not pass the test.
  for (int landing = 0; landing < 3; ++landing) {
    Land();
    int barrels[2] = {};
    for (const PowderBarrel& barrel : World::All<PowderBarrel>()) {
      Vec3 place = barrel.Owner().Position();
      if (place.z < gorge) ++barrels[place.z > secondTerrace];
      for (const Ref<Skeleton>& person : Explore::AllEnemOrAllay)
        EXPECT_GT((person->Owner().Position() - place).Length(), near);
    }
    for (int count : barrels) EXPECT_TRUE(count >= 1 && count <= 6) << count;
    GoOnBoard();
  }
}

TEST_F(Errand, IsDoneByWhoeverHasReachedItsEnd) {
  Write("    ask PAGE\n      answer Rum starts=Heir\n      answer Wine\n");
  Land();
  // The answer is the last task, so from here the landing counts as done, even though he then
  // falls instead of leaving by boat.
  TakeFirstAnswer();
  Hero::health = 0;
  AwaitSea();
  EXPECT_EQ(Script("Gin").EXE, 3);
  // Heir has two steps, and 1 is its follow-lesson: its gold has been paid.
  EXPECT_EQ(Script("Heir").EXE, 1) << "what he has chosen begins when he is back";
}

TEST_F(Errand, CountsInALoadedGameOnceItsEndIsReached) {
  Write("    ask PAGE\n      answer Rum starts=Heir\n      answer Wine\n");
  Land();
  TakeFirstAnswer();
  // Loads the game while he is still ashore. Gained goes on counting from the sum that Write took,
  // so both payments have to come after the load.
  V_Core::STRICT_LOAD(false, false, false);
  AwaitSea();
  EXPECT_EQ(Gained(), 1000 + 100000) << "and what he has chosen begins";
}

TEST_F(Errand, AnArrowLeadsHimAroundTheWall) {
  Write("    go-to Lookout\n");
  Land();
  Vec3 behind{0.1f, 0.0238f, 1.15f};
  Hero::figure->SetPosition(behind);
  Frames(60);
  Vec3 goal = Mission().Goal()->Position();
  while (LandingWays::NextStep(behind, goal) == goal) behind.x -= 0.05f;
  Hero::figure->SetPosition(behind);
  for (int frame = 0; frame < 20; ++frame) {
    Frames(1);
    Vec3 here = Hero::figure->Position(), next = LandingWays::NextStep(here, goal);
    ASSERT_NE(next, goal) << "he does not see over it";
    // Height is left out, because the arrow lies along the ground. Above 0.99 the two directions
    // differ by less than about 8 degrees.
    Vec3 way = Vec3{next.x - here.x, 0, next.z - here.z}.Normalized();
    EXPECT_GT(Dot(World::Find("this-way(Clone)")->ForwardAxis(), way), 0.99f);
  }
  const Vec3 way = goal - Hero::figure->Position();
  // Turned 60 degrees to either side, he sees no goal sign; straight ahead and right behind him
  // there is one.
  for (auto [aside, isShown] : {std::pair{0.0f, true}, {60.0f, false}, {-60.0f, false}, {180.0f, true}}) {
    // The yaw runs from +z towards +x, so atan2 takes x first: a way along +x gives 90 degrees.
    ShoulderView::singleton->LookAlong(std::atan2(way.x, way.z) * RadToDeg + aside);
    Frames(3);
    EXPECT_EQ(HasSign("Goal"), isShown) << aside << ": it marks the place, or tells him to turn round";
  }
}

// He reads it beside the arrow at his feet.
TEST_F(Errand, ASignAtTheEdgePointsAsTheArrowAtHisFeetDoes) {
  HuntTreasure();
  DismissGuards();
  // Half his health is gone, which brings up the sign that leads to a fire.
  Hero::health = 50;
  for (float yaw = 0; yaw < 360; yaw += 15) {
    GoTo(Underfoot::On({0.3f, 0, 2.6f}));
    Sign("Rest").SetActive(false);  // he has not seen it before
    ShoulderView::singleton->LookAlong(yaw);
    Frames(3);
    const Vec3 fire = HealHero::Nearest()->Position(), here = Hero::figure->Position();
    // Turns the step from the world into what he sees: x is to his right, z ahead of him. If he
    // looks along yaw 90 and the step goes along +x, it becomes +z, which is up on the screen.
    // Hence z takes the place of y in the comparison below.
    const Vec3 way = Quat::Yaw(-ShoulderView::singleton->Yaw()) * (Explore::StepShownTowards(fire) - here);
    // At rest the picture of the arrow points down, so its rotation is applied to -Up.
    const Vec3 shown = Sign("Rest").Child("Arrow")->Rotation() * -Up;
    if (std::abs(shown.x) < 0.1f) continue;  // it hovers over the fire
    // The sign sits at the edge of the screen and can follow the direction only roughly: 0.6
    // allows about 53 degrees.
    EXPECT_GT(Dot(shown, Vec3{way.x, way.z, 0}.Normalized()), 0.6f) << yaw;
  }
}

TEST_F(Errand, HearsOfBramblesWhileHeReadsOfATotem) {
  HuntTreasure();
  DismissGuards();
  GoTo(World::First<LandingTotem>()->Owner().Position() + Beside);
  ShoulderView::singleton->LookAlong(90);
  // The bramble is 0.08 from him while he is still within reach of the totem, so both hints are
  // due at the same time and neither may push out the other.
  World::Copy(*Assets::Load<Template>("Ashore/bushes/bramble"),
              Pose{Hero::figure->Position() + Right * 0.08f, {}});
  Frames(120);
  EXPECT_TRUE(World::Find("TotemWish"));
  EXPECT_TRUE(World::Find("BramblesHint"));
}

TEST_F(Errand, EndsAtABoatWithOneSign) {
  Write("    go-to Lookout\n");
  Land();
  Hero::figure->SetPosition(Mission().Goal()->Position());
  Frames(5);
  // With the last task done the goal is the boat itself. Were this not so, the checks below would
  // prove nothing about two signs for one place.
  ASSERT_EQ(Mission().Goal(), Mission().escaper);
  Vec3 way = Mission().escaper->Position() - Hero::figure->Position();
  ShoulderView::singleton->LookAlong(std::atan2(way.x, way.z) * RadToDeg);
  Frames(5);
  EXPECT_TRUE(HasSign("Boat"));
  EXPECT_FALSE(HasSign("Goal"));
}

TEST_F(Errand, NoSignLiesOnHisStick) {
  HuntTreasure();
  Object& foe = Explore::AllEnemOrAllay[0]->Owner();
  const Rect stick = PixelsOf(*World::Find("buttonLandMoveStick"));
  for (const Vec3& place : {Vec3{0.7f, 0.1278f, 2.1f}, Vec3{-0.5f, 0.1278f, 2.1f}})
    for (float yaw = 0; yaw < 360; yaw += 6) {
      // Place, foe and health are set again for each angle, since a foe 0.1 away can strike or
      // push him between two looks.
      Hero::figure->SetPosition(place);
      foe.SetPosition(place + Right * 0.1f);
      Hero::health = 50;
      ShoulderView::singleton->LookAlong(yaw);
      Frames(3);
      for (const char* sign : {"Boat", "Goal", "Totem", "Rest"})
        EXPECT_FALSE(HasSign(sign) && PixelsOf(*Sign(sign).Child("Plate")).Overlaps(stick))
            << sign << " at " << yaw << " degrees";
    }
}

TEST_F(Errand, NoSignLiesOverAFoeWhoStrikes) {
  Write("    enemy sailor at=Fireside\n    rouse\n    until-beaten\n");
  Land();
  const Object& foe = Explore::AllEnemOrAllay[0]->Owner();
  auto standBeforeHim = [&foe](float away) {
    constexpr int untilHeStrikes = 60;
    // He stands on the -z side of the foe and looks along +z, so the foe is right ahead, where a
    // sign could cover him. At 0.8 the sign is shown; at 0.1, within reach of a blow, it has to
    // give way.
    Hero::figure->SetPosition(foe.Position() - Forward * away);
    ShoulderView::singleton->LookAlong(0);
    Frames(untilHeStrikes);
  };
  standBeforeHim(0.8f);
  EXPECT_TRUE(HasSign("Goal"));
  standBeforeHim(0.1f);
  EXPECT_FALSE(HasSign("Goal"));
}

TEST_F(Errand, FindsTheTotemWhoseTurnItIs) {
  HuntTreasure();
  DismissGuards();
  LandingTotem &woken = *World::First<LandingTotem>(), &next = *woken.other;
  // One lit face makes it the other totem's turn, so sign and arrow must lead to next, although he
  // stands beside woken.
  woken.lit = 1;
  GoTo(woken.Owner().Position() + Beside);
  for (float yaw = 0; yaw < 360; yaw += 60) {
    ShoulderView::singleton->LookAlong(yaw);
    Frames(3);
    EXPECT_TRUE(HasSign("Totem")) << yaw;
  }
  // The arrow is compared with the next step of the way, not with the straight line to the totem,
  // as something may lie between them.
  Vec3 here = Hero::figure->Position(), step = Explore::StepShownTowards(next.Owner().Position()) - here;
  EXPECT_GT(Dot(World::Find("this-way(Clone)")->ForwardAxis(), Vec3{step.x, 0, step.z}.Normalized()), 0.99f);
}

TEST_F(Errand, HearsOnceThatATotemIsBroken) {
  HuntTreasure();
  DismissGuards();
  LandingTotem &broken = *World::First<LandingTotem>(), &asleep = *broken.other;
  GoTo(broken.Owner().Position() + Beside);
  // Writes the state of a totem that is fully lit and broken, without the fight that leads there.
  broken.lit = TotemPlace::Faces;
  broken.tot_destr_step = 2;
  Frames(10);
  EXPECT_TRUE(World::Find("TotemWish"));
  // Long enough for the first hint to go. After that, coming beside either totem must not bring it
  // back; stepping right onto the sleeping one must.
  Frames(400);
  for (const LandingTotem* totem : {&broken, &asleep}) {
    GoTo(totem->Owner().Position() + Beside);
    EXPECT_FALSE(World::Find("TotemWish"));
  }
  GoTo(asleep.Owner().Position());
  EXPECT_TRUE(World::Find("TotemWish")) << "he is about to wake it in vain";
}

TEST_F(Errand, NobodyFallsBeforeHisPartOfTheStoryIsPlayed) {
  Write(
      "    friend maren at=Fireside\n    enemy pike at=AtPyre\n    go-to Lookout\n    rouse\n    "
      "until-beaten\n");
  Land();
  auto blastAll = [] {
    // The list is copied first, since a blast that fells somebody may change the list that is
    // being walked.
    for (const Ref<Skeleton>& fighter : List(Explore::AllEnemOrAllay))
      Explore::SplashDamage(fighter->Owner().Position(), 0.13f, 1000);
    Frames(5);
  };
  auto isStanding = [](int number) { return Explore::AllEnemOrAllay[number]->IsAlive(); };
  blastAll();
  // Before rouse is reached, 1000 damage fells neither friend nor foe. Afterwards the foe can
  // fall, while the friend still stands.
  EXPECT_TRUE(isStanding(0) && isStanding(1));
  Hero::figure->SetPosition(Mission().Goal()->Position());
  Frames(5);
  blastAll();
  EXPECT_TRUE(isStanding(0));
  EXPECT_FALSE(isStanding(1)) << "he has been roused";
}

TEST_F(Errand, HisFriendsLeaveTheLastFoeToHim) {
  Write("    friend maren at=Fireside\n    enemy sailor 2 at=AtPyre\n    rouse\n    until-beaten\n");
  Land();
  // A copy keeps the numbers steady when somebody falls. They follow the script: maren is 0, the
  // sailors are 1 and 2.
  const List<Ref<Skeleton>> people = Explore::AllEnemOrAllay;
  // Both blows come from the friend with the same strength. The first foe dies of it; the last is
  // kept alive, but so weak that the captain's 10 are enough.
  for (int foe : {1, 2}) people[foe]->DamageIt(1000, false, false, people[0]->Owner(), false);
  EXPECT_FALSE(people[1]->IsAlive());
  EXPECT_TRUE(people[2]->IsAlive());
  people[2]->DamageIt(10, false, false, Hero::figure, false);
  EXPECT_FALSE(people[2]->IsAlive());
}

TEST_F(Errand, WaitsForAllWhomItHasBrought) {
  Write("    enemy sailor 2 at=BehindLeftTent\n    friend maren at=Fireside\n    until-beaten\n");
  Land();
  Frames(120);
  EXPECT_FALSE(Mission().IsDone(false)) << "they are far, and have not seen him";
  for (const Ref<Skeleton>& fighter : Explore::AllEnemOrAllay)
    if (!fighter->Allay) fighter->DamageIt(1000, true, false, {}, false);
  Frames(5);
  EXPECT_TRUE(Mission().IsDone(false));
}

// A crab lies there as large as it has lived, though he stands right before it.
TEST_F(Errand, HisLastFoeIsSeenToFallBeforeAnybodySpeaks) {
  Write(
      "    enemy crab at=Fireside\n    rouse\n    until-beaten\n    ask PAGE\n      answer Rum\n      answer "
      "Wine\n");
  Land();
  const Ref<Skeleton> crab = Explore::AllEnemOrAllay[0];
  // As near as 0.08 and right in his view, where the crab could be faded out so as not to hide
  // things.
  Hero::figure->SetPosition(crab->Owner().Position() - Forward * 0.08f);
  ShoulderView::singleton->LookAlong(0);
  Frames(2);
  crab->DamageIt(1000, true, false, {}, false);
  // For two seconds after the fall no message may open and no part of the crab may vanish. One
  // second later the question has to be there.
  for (int frame = 0; frame < 120; ++frame) {
    Frames(1);
    ASSERT_FALSE(V_Message::singletone->IsOpened());
    for (const Ref<Renderer>& part : crab->Owner().GetAllBelow<Renderer>()) ASSERT_GT(part->opacity, 0);
  }
  Frames(60);
  EXPECT_TRUE(V_Message::singletone->IsOpened());
}

TEST_F(Errand, WhoeverHasFoughtBesideHimIsBackBeforeHeSpeaks) {
  Write(
      "    friend skeleton at=Fireside\n    enemy sailor at=Lookout\n    rouse\n    until-beaten\n    go-to "
      "Fireside\n    ask PAGE\n      answer Rum\n      answer Wine\n");
  Land();
  const Ref<Skeleton> friendly = Explore::AllEnemOrAllay[0], foe = Explore::AllEnemOrAllay[1];
  const Vec3 post = friendly->Owner().Position();
  const Vec3 fight = Underfoot::On({0.1f, 0, 1.6f});
  foe->Owner().SetPosition(fight);
  friendly->Owner().SetPosition(fight + Right * 0.2f);
  while (!friendly->NearestTargArg) Frames(1);
  foe->DamageIt(1000, false, false, Hero::figure, false);
  Hero::figure->SetPosition(post - Forward * 0.1f);
  while (!V_Message::singletone->IsOpened()) Frames(1);
  const Vec3 way = Hero::figure->Position() - friendly->Owner().Position();
  // When the question opens, the friend must stand near the captain and face him; 0.9 allows about
  // 26 degrees.
  EXPECT_LT(way.Length(), 0.2f);
  EXPECT_GT(Dot(friendly->Owner().ForwardAxis(), way.Normalized()), 0.9f);
}

TEST_F(Errand, NobodyComesToStandInAFallenCrab) {
  Write("    enemy crab at=Fireside\n    rouse\n    until-beaten\n    friend maren at=Fireside\n");
  Land();
  const Ref<Skeleton> crab = Explore::AllEnemOrAllay[0];
  crab->DamageIt(1000, true, false, {}, false);
  // The friend's task comes after until-beaten. The list reaches two when he appears, and by then
  // the Ref to the crab must be empty, or he would stand in its body.
  for (int frame = 0; frame < 300 && Explore::AllEnemOrAllay.Count() < 2; ++frame) Frames(1);
  Frames(1);
  EXPECT_EQ(Explore::AllEnemOrAllay.Count(), 2);
  EXPECT_FALSE(crab);
}

// Whoever closes the game ashore, or whom a power cut takes from there, has what whoever falls has: and once.
TEST_F(Errand, LeavesEverybodyWhatAFallenCaptainKeeps) {
  // What each landing pays, by boat and in the three other ways. A won treasure hunt has to be
  // brought home: 1000 by boat, otherwise 0. With its tasks done, a landing pays 30 + 1000
  // whichever way it ends; with go-to still open it pays just the 30 given ashore.
  const struct {
    const char* landing;
    void (*win)();
    int byBoat, otherwise;
  } cases[] = {{"treasure-hunt\n", [] { ExploreLandingTotems::Winner = true; }, 1000, 0},
               {"landing LOCATION_LAND_camp\n    give gold 30\n", [] {}, 1030, 1030},
               {"landing LOCATION_LAND_camp\n    give gold 30\n    go-to Lookout\n", [] {}, 30, 30},
               {"arena PAGE Rum Wine\n", BeatFiveWaves, 3000, 3000}};
  // Close has no branch of its own below: there the restart alone ends the visit. Ways is the
  // number of ways and bounds the loop.
  enum { Boat, Fall, Kill, Close, Ways };
  for (const auto& each : cases)
    for (int way = 0; way < Ways; ++way) {
      SCOPED_TRACE(each.landing + ToText(way));
      Read("Gin title=Rum\n  find signal_beach at=hat_waters\n  " + std::string(each.landing) +
           "  pay gold 1000\n  follow-lesson\n");
      scripts = CopiesOf({Script("Gin")});
      Script("Gin").ENABLE = 1;
      gold = Profile().piastresAmount;
      Land();
      each.win();
      Frames(120);  // what is to be saved is saved
      if (way == Boat) GoOnBoard();
      if (way == Fall) FallAshore();
      // Kill drops the engine before the restart, so nothing that would be done on leaving gets
      // its turn.
      if (way == Kill) Engine::Reset(), Start();
      Restart();
      AwaitSea();
      Events::Singletone->NEW_DisablingEnablingEventsPoint();
      EXPECT_EQ(Gained(), way == Boat ? each.byBoat : each.otherwise);
    }
}

TEST_F(Errand, FindsTheLandThatHeKnows) {
  Read(
      "Gin title=Rum\n  find signal_beach at=hat_waters\n  treasure-hunt TheValleyOfDeath\n  "
      "follow-lesson\n");
  scripts = CopiesOf({Script("Gin")});
  Script("Gin").ENABLE = 1;
  std::string lands[2];
  for (int visit = 0; visit < 2; ++visit) {
    // Each visit has another seed. A layout drawn from the shared random numbers would differ
    // between the two, so equal lands show that this one does not depend on them.
    Random::Seed(static_cast<uint64_t>(visit));
    Land();
    EXPECT_EQ(Explore::Level_Type, ExploreLevelName::TheValleyOfDeath);
    for (const Trap& trap : World::All<Trap>())
      lands[visit] += ToText(trap.Owner().Position().x) + " " + ToText(trap.Owner().Euler().y) + "\n";
    GoOnBoard();
  }
  // Two lands without traps would also be equal, and would prove nothing.
  EXPECT_FALSE(lands[0].empty());
  EXPECT_EQ(lands[0], lands[1]);
}

TEST_F(Errand, PaysForATreasureAsItsKindIsWorthAndAfterARestartToo) {
  using enum ExploreLevelName;
  const struct {
    ExploreLevelName kind;
    int gold, firstGoods, lastGoods;
  } cases[] = {{TheSealOfDeath, 1400, 34, 319},  {ThePirateCamp, 1200, 23, 202},
               {TheFieryPaths, 1600, 28, 220},   {TheValleyOfDeath, 1300, 285, 291},
               {SwordsAndPincers, 1200, 57, 57}, {TheForsakenTown, 1300, 59, 306},
               {TheBesiegedTown, 1600, 29, 314}, {TheSecretFort, 1300, 25, 197}};
  for (const auto& each : cases) {
    SCOPED_TRACE(static_cast<int>(each.kind));
    Read(
        "Gin title=Rum\n  find signal_beach at=hat_waters\n  treasure-hunt\n  tell PAGE\n"
        "  pay landing-gold landing-goods\n  follow-lesson\n");
    scripts = CopiesOf({Script("Gin")});
    Script("Gin").ENABLE = 1;
    ExploreLandingTotems::wantedKind = each.kind;
    Land();
    // This valley is not won by the flag for totems: he is led from goal to goal until he is out.
    if (each.kind == TheValleyOfDeath) {
      GoWhereHeIsLed();
    } else {
      ExploreLandingTotems::Winner = true;
      Explore::Singletone->LeaveLand();
    }
    // The drawn pay is looked at twice, before and after a restart, and has to fit the kind both
    // times.
    for (bool isLoaded : {false, true}) {
      if (isLoaded) Restart();
      while (!Now::Result()) Frames(1);
      const List<PageReward>& pay = Script("Gin").pageRewards->drawn;
      // Gold may stray by a quarter: for 1400 it is at least 1050 and less than 1750. The order in
      // drawn is that of the pay line, gold first and goods second.
      EXPECT_TRUE(pay[0].count >= each.gold * 3 / 4 && pay[0].count < each.gold * 5 / 4) << pay[0].count;
      EXPECT_TRUE(pay[1].tovarIndex >= each.firstGoods && pay[1].tovarIndex <= each.lastGoods);
    }
    // Accepting closes the result, so that the next kind's wait does not end at this one.
    M_Event_ResultWin::singletone->AcceptBtnAct();
  }
}

}  // namespace
