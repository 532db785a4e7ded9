/*
 * Sends the player's ship to places by clicks on the water, then runs frames until the course ends
 * or a boarding begins. NewControlling::PointTarget tells whether a course is being sailed and
 * Patch holds its goal; some tests write both themselves instead of clicking. Other tests put a
 * disabled ship beside the player's and wait for UnderAbordage, with or without a tap. The waiting
 * loops are bounded, so a ship that never arrives fails the test instead of hanging it. The last
 * two tests list the taps that must set no course and the actions that must end one.
 */
#include "engine/assets/asset.h"
#include "engine/input/pad.h"
#include "engine/interface/interface.h"
#include "engine/picture/camera.h"
#include "engine/picture/particles.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/control/awaits_ship.h"
#include "game/core/v_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_params.h"
#include "game/ui/v_message.h"
#include "tests/control/helm_test.h"

namespace {

class TapToSail : public HelmTest {
 protected:
  TapToSail() {
    Settings().clickToSwim = true;
    // The wheel has to be on the screen, since one test clicks it.
    Helm().shturwal->SetActive(true);
    V_camera::CurCamera->Zoom_By_Doubletap_or_Click = false;
  }

  // The depth is dropped, so the result does not tell whether the place lies before the camera at
  // all. Callers have to choose one that does.
  static Vec2 PixelOf(const Vec3& place) {
    Vec3 seen = V_camera::CurCamera->CameraComponent->WorldToScreen(place);
    return {seen.x, seen.y};
  }
  static Vec2 Button(const char* name) { return Interface::FindTap(*World::Find(name)).pixel; }

  // Fixed pixels, which do not follow the camera when it turns.
  static constexpr Vec2 Water{860, 330}, Sky{640, 715};

  // She lies there without sails, as he sees it from his deck.
  static Ref<Ship> PrizeBesideHim(const Vec3& way) {
    // The offset is in the axes of his ship, where ahead is -z: {0, 0, -3} lies three before her
    // bow.
    Vec3 place = B_Core::MyShip->Owner().ToWorld(way);
    Ref<Ship> prize =
        B_Core::MySelf->InitShipAsPlayer(ShipListLoader::SingletoneEnemy->ShipParams[0],
                                         {.Flag = 100, .SpounX = place.x, .SpounY = place.z, .isAI = true});
    Frames(1);
    prize->debuf_P_freez = true;
    prize->hasCaptain = false;
    return prize;
  }
};

}  // namespace

TEST(RudderToward, EasesAsTheCourseComesNear) {
  // The rudder takes the sign of the offset and falls in steps: full at 0.19, half at 0.17, a
  // fifth at 0.08, nothing at 0.04. The dead zone keeps her from swinging about her course. With
  // 20 as the second argument, 0.19 gets only a fifth.
  const std::pair<float, float> cases[] = {{0.19f, 1}, {-3, -1}, {0.17f, 0.5f}, {-0.08f, -0.2f}, {0.04f, 0}};
  for (auto [off, rudder] : cases) EXPECT_EQ(RudderToward(off, 0), rudder) << off;
  EXPECT_EQ(RudderToward(0.19f, 20), 0.2f);
}

TEST_F(TapToSail, BringsTheShipThereAndFurlsItsSails) {
  Click(Water);
  ASSERT_TRUE(NewControlling::PointTarget);
  // The tap alone sets full sail; nobody has ordered it.
  EXPECT_EQ(Mine().Ship_TargetSpeed, 1);
  Vec3 place = Helm().TrackRings->Position();
  // The rings may lie a little off the tapped pixel, since they are placed in the world and
  // projected back here.
  EXPECT_LT((PixelOf(place) - Water).Length(), 15);
  EXPECT_TRUE(Helm().TrackHlight->IsPlaying());

  // Looks once in 60 frames and stops as soon as the course has ended.
  for (int second = 0; second < 40 && NewControlling::PointTarget; ++second) Frames(60);
  EXPECT_LT((Mine().Owner().Position() - place).Length(), 1.35f);
  EXPECT_EQ(Mine().Ship_TargetSpeed, 0);
  EXPECT_FALSE(Helm().TrackRings->IsActive());
}

TEST_F(TapToSail, LeadsToAWreck) {
  Vec3 place = Mine().Owner().ToWorld({-3, 0, -5});
  Ref<Ship> wreck =
      B_Core::MySelf->InitShipAsPlayer(ShipListLoader::SingletoneEnemy->ShipParams[0],
                                       {.Flag = 100, .SpounX = place.x, .SpounY = place.z, .isAI = true});
  wreck->DEFEATED = true;
  Frames(60);
  // The tap hits the wreck herself, not open water. Being defeated she must not swallow it.
  Click(PixelOf(wreck->Owner().Position()));
  EXPECT_TRUE(NewControlling::PointTarget);
}

TEST_F(TapToSail, KeepsHerWayInAFight) {
  Mine().Ship_TargetSpeed = 1;
  // Any ship here means that there is a fight.
  NewControlling::EnemyInAGR = B_Core::MyShip;  // whoever it is
  NewControlling::PointTarget = true;
  Vec3 place = Mine().Owner().Position();
  // Patch keeps z negated. The goal is the spot where she already lies, so the next call finds her
  // arrived. Outside a fight arriving furls the sails, here they have to stay at 1.
  NewControlling::Patch = {place.x, -place.z};
  Helm().ProcessPointToSwim();
  EXPECT_FALSE(NewControlling::PointTarget);
  EXPECT_EQ(Mine().Ship_TargetSpeed, 1);
}

// His guns had swung away from her whenever he wanted to fire.
TEST_F(TapToSail, GoesRoundNoPlaceInAFight) {
  constexpr float littleMore = 50;  // degrees
  Settings().clickToSwim = true;
  Mine().Owner().SetPosition({-100, 0, -100});  // far from the islets
  Mine().Ship_CurrentSpeed = Mine().Ship_TargetSpeed = 1;
  for (Vec3 aside : {Vec3{0.3f, 0, -9}, Vec3{-4, 0, -1}, Vec3{1.5f, 0, 2}, Vec3{10, 0, -1}}) {
    // Each round has one enemy only, else those of earlier rounds would crowd the water.
    ShipState::ClearShips();
    // PrizeBesideHim freezes her; undone here, as this is to be a fight and not a boarding.
    PrizeBesideHim({10, 0, -14})->debuf_P_freez = false;
    Frames(240);
    // The factor drops the height to 0, so that the tap is aimed at the surface of the water.
    const Vec3 place = Mine().Owner().ToWorld(aside) * Vec3{1, 0, 1};
    Click(PixelOf(place));
    float turned = 0, heading = Mine().Ship_RotationCurr360;
    for (int frame = 0; frame < 1800 && NewControlling::PointTarget; ++frame) {
      Frames(1);
      // The exchange hands back the heading of the last frame and stores the new one for the next.
      const float before = std::exchange(heading, Mine().Ship_RotationCurr360);
      // Adds up the turning of each frame without its sign, so swinging left and back again counts
      // twice. A step across north, such as 359 to 1, has to count as 2 degrees and not as 358.
      turned += std::abs(SignedDegrees(heading - before));
    }
    EXPECT_FALSE(NewControlling::PointTarget);
    // She may turn as far as the place lies off her bow, and 50 degrees more. For {-4, 0, -1} that
    // is 76 + 50 = 126, for {1.5, 0, 2} it is 143 + 50 = 193. A full circle breaks the limit in
    // each of the four cases.
    EXPECT_LT(turned, std::abs(std::atan2(aside.x, -aside.z)) * RadToDeg + littleMore) << aside.x;
  }
}

TEST_F(TapToSail, ReachesPlacesWithinTheTurningCircleToo) {
  Mine().Owner().SetPosition({-100, 0, -100});  // far from the islets
  // Places beside and behind her, one dead astern. Steering straight at them with a fixed rudder
  // could circle them for ever.
  for (Vec3 aside :
       {Vec3{2.5f, 0, 0}, Vec3{-3.5f, 0, 1}, Vec3{1.6f, 0, -1}, Vec3{0, 0, 3}, Vec3{-5, 0, -2}}) {
    // Brings her back to full speed, since she has furled her sails on reaching the last place.
    // Each round begins where the one before has ended.
    Mine().Ship_CurrentSpeed = Mine().Ship_TargetSpeed = 1;
    Frames(240);
    Vec3 place = Mine().Owner().ToWorld(aside);
    // Set without a tap, because a place astern need not be in view.
    NewControlling::PointTarget = true;
    NewControlling::Patch = {place.x, -place.z};
    for (int second = 0; second < 45 && NewControlling::PointTarget; ++second) Frames(60);
    ASSERT_FALSE(NewControlling::PointTarget) << aside.x << ' ' << aside.z;
  }
}

// Under full sail she would run past it.
TEST_F(TapToSail, KeepsHerInTheRingThatAwaitsHer) {
  Mine().Owner().SetPosition({-100, 0, -100});  // far from the islets
  Mine().Ship_CurrentSpeed = Mine().Ship_TargetSpeed = 1;
  Frames(120);
  // The tap goes to the edge, one off the middle, where a small overshoot would carry her out of
  // the ring.
  Vec3 middle = Mine().Owner().ToWorld({1.5f, 0, -7}), edge = middle + Right;
  Ref<Object> ring =
      World::Copy(*Assets::Load<Template>("LocationsTemplates/StarsTarget"), Pose{middle * Vec3{1, 0, 1}});
  Click(PixelOf(edge * Vec3{1, 0, 1}));
  ASSERT_TRUE(NewControlling::PointTarget);
  for (int second = 0; second < 40 && NewControlling::PointTarget; ++second) Frames(60);
  // Long after the course has ended she must still lie inside, so it is not enough to have touched
  // the ring.
  Frames(600);
  EXPECT_TRUE(ring->Get<AwaitsShip>()->Holds(Mine().Owner().Position()));
  EXPECT_EQ(Mine().Ship_TargetSpeed, 0);
}

TEST_F(TapToSail, WhoeverSailsByHandIsRowedIntoTheRingThatAwaitsHerUnlessHeTurnsAway) {
  for (bool turnsAway : {false, true}) {
    Mine().Owner().SetPosition({-100, 0, -100});  // far from the islets
    Mine().Ship_CurrentSpeed = Mine().Ship_TargetSpeed = 1;
    Frames(120);
    Vec3 aside = Mine().Owner().ToWorld({1.9f, 0, -6}) * Vec3{1, 0, 1};
    Ref<Object> ring = World::Copy(*Assets::Load<Template>("LocationsTemplates/StarsTarget"), Pose{aside});
    bool hasComeIn = false;
    // Stands for a key that is held down through the whole loop. No course is set in either round,
    // so what brings her in is not a tap.
    NewControlling::Pressed_Left = turnsAway;
    for (int frame = 0; frame < 900 && !hasComeIn; ++frame) {
      Frames(1);
      hasComeIn = (Mine().Owner().Position() - aside).Length() < 1;
    }
    // Let go before the next round, and before the next test.
    NewControlling::Pressed_Left = false;
    EXPECT_EQ(hasComeIn, !turnsAway);
    // A ring left behind could draw her in the other round.
    World::Destroy(*ring);
  }
}

// Without help, newcomers sail round and round it.
TEST_F(TapToSail, NobodyTakesAnotherRingForTheOneBesideHisPrize) {
  Ref<Object> ring = World::Copy(*Assets::Load<Template>("LocationsTemplates/StarsTarget"),
                                 Pose{Mine().Owner().ToWorld({8, 0, 0})});
  Frames(2);
  // First shows that the ring is visible when no prize is near. Otherwise its absence below would
  // prove nothing.
  EXPECT_TRUE(ring->Child("Ring")->IsActive());
  Ref<Ship> prize = PrizeBesideHim({-8, 0, 0});
  Frames(60);
  EXPECT_TRUE(BoardingRing::IsShown(*prize));
  EXPECT_FALSE(ring->Child("Ring")->IsActive());
}

TEST_F(TapToSail, LeadsIntoTheRingBesideAPrize) {
  Mine().Owner().SetPosition({-100, 0, -100});  // far from the islets
  Mine().Ship_CurrentSpeed = Mine().Ship_TargetSpeed = 1;
  Frames(120);
  Vec3 place = Mine().Owner().ToWorld({1.2f, 0, -4});
  Ref<Ship> prize =
      B_Core::MySelf->InitShipAsPlayer(ShipListLoader::SingletoneEnemy->ShipParams[0],
                                       {.Flag = 100, .SpounX = place.x, .SpounY = place.z, .isAI = true});
  Frames(1);
  prize->parus_HP = 0;
  prize->debuf_P_freez = true;
  // Another enemy is nearer all the time.
  Ship::isDisabledEnemyFiring = true;
  // She lies 1.8 away and the prize 4.2, so choosing simply the nearest enemy would lead him to
  // the wrong ship.
  Vec3 beside = Mine().Owner().ToWorld({-1.5f, 0, -1});
  Ref<Ship> other =
      B_Core::MySelf->InitShipAsPlayer(ShipListLoader::SingletoneEnemy->ShipParams[0],
                                       {.Flag = 100, .SpounX = beside.x, .SpounY = beside.z, .isAI = true});
  other->hasCaptain = false;
  Frames(90);                      // the camera turns until the ring lies beside her masts
  Settings().clickToSwim = false;  // the ring is meant for everybody
  // The tap has to go to whichever of her two boarding areas is lit.
  const Object& ring = *(prize->BoardingArea1->IsActive() ? prize->BoardingArea1 : prize->BoardingArea2);
  Click(PixelOf(ring.Position()));
  EXPECT_TRUE(NewControlling::PointTarget);
  EXPECT_TRUE(BoardingRing::IsAboutToBoard(*prize)) << "his guns would sink her";
  for (int second = 0; second < 60 && !Mine().UnderAbordage; ++second) Frames(60);
  EXPECT_TRUE(Mine().UnderAbordage == prize);
}

// They hung over the whole fight.
TEST_F(TapToSail, TheCrewsBesideAPrizeAreReadAndGone) {
  Mine().Owner().SetPosition({-100, 0, -100});
  Ref<Ship> prize = PrizeBesideHim({2, 0, -5});
  Frames(30);
  // The words stay where they are and shrink to nothing when they have been read, so their scale
  // tells whether they are shown.
  auto isTold = [&] { return BoardingRing::Of(*prize)->Child("Words")->LocalScale().x > 0; };
  EXPECT_TRUE(isTold());
  Frames(330);
  EXPECT_FALSE(isTold());
  // The odds have changed, and what he read before no longer holds. That is a reason to tell it
  // again.
  Settings().difficulty = 100;
  Frames(60);
  EXPECT_TRUE(isTold()) << "now he would lose";
  Frames(330);
  // Round to her other side.
  Mine().Owner().SetPosition(prize->Owner().ToWorld({prize->BoardingArea1->IsActive() ? -3.0f : 3.0f, 0, 0}));
  Frames(30);
  EXPECT_FALSE(isTold());
}

// He wants to pass her, and his gunners go on firing.
TEST_F(TapToSail, BoardsNobodyBesideWhomHeHasTapped) {
  Mine().Owner().SetPosition({-100, 0, -100});  // far from the islets
  Mine().Ship_CurrentSpeed = Mine().Ship_TargetSpeed = 1;
  Settings().autoshoot = true;
  Frames(120);
  Vec3 place = Mine().Owner().ToWorld({0, 0, -3});
  Ref<Ship> prize =
      B_Core::MySelf->InitShipAsPlayer(ShipListLoader::SingletoneEnemy->ShipParams[0],
                                       {.Flag = 100, .SpounX = place.x, .SpounY = place.z, .isAI = true});
  Frames(1);
  prize->hasCaptain = false;
  prize->parus_HP = 0;
  prize->debuf_P_freez = true;
  // A hull this strong outlasts the whole loop, so a missing boarding cannot come from her having
  // been sunk.
  prize->Max_HP_case = prize->case_HP = 100000;
  Frames(30);
  Vec3 beside = Mine().Owner().ToWorld({1.4f, 0, -3});
  // Level with her and 1.4 to the side, close enough to board her if he were bound for her.
  Click(PixelOf(beside * Vec3{1, 0, 1}));
  // There has to be a course, but one to the water and not to her ring.
  ASSERT_TRUE(NewControlling::PointTarget && !HelmState::BoundFor);
  int shot = Profile().statistics.canonballsShoot;
  for (int second = 0; second < 30 && !Mine().UnderAbordage; ++second) Frames(60);
  EXPECT_FALSE(Mine().UnderAbordage);
  // Passing her must not silence the guns, so at least one shot has to be fired on the way.
  EXPECT_GT(Profile().statistics.canonballsShoot, shot);
}

// Adrift, he would lie there until he is sunk.
TEST_F(TapToSail, WhoeverHasNoSailsIsHauledToThePrizeBesideHim) {
  Mine().Owner().SetPosition({-100, 0, -100});  // far from the islets
  Mine().parus_HP = 0;
  Mine().debuf_P_freez = true;
  // With no sails and no speed, his own ship cannot bring him alongside. Only being hauled can.
  Mine().Ship_TargetSpeed = 0;
  Ref<Ship> prize = PrizeBesideHim({0.3f, 0, 1.9f});
  for (int second = 0; second < 20 && !Mine().UnderAbordage; ++second) Frames(60);
  EXPECT_TRUE(Mine().UnderAbordage == prize);
}

// He steers past her, and never looks for her ring.
TEST_F(TapToSail, WhoeverComesAlongsideAPrizeBoardsHerOnEitherSide) {
  for (float side : {-2.5f, 2.5f}) {
    // The boarding of the first side would still be in force, and the second would pass at once.
    Restart();
    Mine().Owner().SetPosition({-100, 0, -100});  // far from the islets
    Helm().OrderSails(100);
    Frames(120);
    // Launched after the 120 frames, so that she lies four ahead of where he has got to by then.
    Ref<Ship> prize = PrizeBesideHim({side, 0, -4});
    for (int second = 0; second < 30 && !Mine().UnderAbordage; ++second) Frames(60);
    EXPECT_TRUE(Mine().UnderAbordage == prize) << side;
  }
}

// He has heard that she is being boarded, has run past, and waits.
TEST_F(TapToSail, WhoeverHasRunPastHisPrizeAndTakesInSailIsHauledBack) {
  Mine().Owner().SetPosition({-100, 0, -100});  // far from the islets
  Mine().Ship_TargetSpeed = 0;
  // One short of the farthest distance from which he is still hauled back.
  float away = BoardingRing::HowFarMenThrow(Mine()) + BoardingRing::WayBack - 1;
  Ref<Ship> prize = PrizeBesideHim({away, 0, 0});
  Frames(30);
  // Says that he was heading for her, as a tap on her ring would have. The area taken is the one
  // that is lit.
  HelmState::BoundFor = prize->BoardingArea1->IsActive() ? prize->BoardingArea1 : prize->BoardingArea2;
  for (int second = 0; second < 20 && !Mine().UnderAbordage; ++second) Frames(60);
  EXPECT_TRUE(Mine().UnderAbordage == prize);
}

TEST_F(TapToSail, IsNotWhatTheseTapsMean) {
  // Plain function pointers, so the lambdas can capture nothing and work on static state only.
  const std::pair<const char*, void (*)()> taps[] = {
      {"a button", [] { Click(Button("LessSail")); }},
      {"the wheel", [] { Click(Button("shturwal")); }},
      {"the own ship",
       [] {
         Click(PixelOf(Mine().Owner().Position() * Vec3{1, 0, 1}));
       }},
      {"the sky", [] { Click(Sky); }},
      {"a drag",
       [] {
         // Moves with a frame in between, so the drag is seen under way. The flick below releases
         // 40 pixels off without any such frame and has to be told from a tap by its two ends.
         Mouse(Water, true), MoveBy({40, 0}), Frames(1), Mouse(Water, false);
       }},
      {"a flick",
       [] {
         Mouse(Water, true), Mouse(Water + Vec2{40, 0}, false);
       }},
      {"a zoom", [] { Mouse(Water, true), Frames(1), InputFeed::Wheel(-1), Frames(2), Mouse(Water, false); }},
      {"a message",
       [] {
         V_Message::ShowMessage("ok", "ok"), Click({5, 5});
       }},
      {"what was a tap before a message",
       [] {
         // The press comes before the message and the release after it has closed. The two
         // together must not make a tap.
         Mouse(Water, true), V_Message::ShowMessage("ok", "ok"), Frames(1);
         V_Message::singletone->Close(), Frames(1), Mouse(Water, false);
       }},
      {"a pause", [] { V_Core::Pause = true, Click(Water), V_Core::Pause = false; }},
      {"a town", [] { Events::InTown = true, Click(Water), Events::InTown = false; }},
      {"the setting", [] { Settings().clickToSwim = false, Click(Water), Settings().clickToSwim = true; }},
  };
  // The sky's tap must not fall back on this place.
  Click(Water);
  Helm().Toggle_Speed_Stop();
  for (auto [what, tap] : taps) {
    tap();
    Frames(2);
    EXPECT_FALSE(NewControlling::PointTarget) << what;
    // Ends whatever a faulty tap may have begun, so that one failure does not spread to the
    // entries below.
    Helm().Toggle_Speed_Stop();
  }
  // The same water still takes a tap at the end. So the refusals above were due to the taps, not
  // to a helm that had stopped listening.
  Click(Water);
  EXPECT_TRUE(NewControlling::PointTarget);
}

TEST_F(TapToSail, EndsWhenThePlayerTakesTheHelm) {
  // The sails column is what each action leaves of the full sail set by the tap. Steering keeps 1,
  // one step less gives 0.5, stopping gives 0.
  const struct {
    const char* what;
    void (*take)();
    float sails;
  } ways[] = {{"A", [] { Press('a'); }, 1},
              {"S", [] { Press('s'); }, 0.5f},
              {"the stick",
               [] {
                 // The stick goes back to the middle, or it would go on steering against the
                 // courses that follow.
                 for (float push : {0.45f, 0.0f}) {
                   InputFeed::PadAxis(Pad::LeftX, push);
                   Frames(1);
                 }
               },
               1},
              {"the trigger", [] { PressOnPad(Pad::LeftTrigger); }, 0},
              {"a rudder button", [] { Click(Button("ROT_LEFT")); }, 1},
              {"less sail", [] { Click(Button("LessSail")); }, 0.5f},
              {"the sail button", [] { Click(Button("ToggleSails")); }, 0}};
  for (auto [what, take, sails] : ways) {
    // A fresh course for each way, which also brings the sails back to 1 before the next one is
    // judged.
    Click(Water);
    ASSERT_TRUE(NewControlling::PointTarget) << what;
    take();
    EXPECT_FALSE(NewControlling::PointTarget) << what;
    EXPECT_EQ(Mine().Ship_TargetSpeed, sails) << what;
  }
}
