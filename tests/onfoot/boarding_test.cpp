/*
 * Checks the fight on two ships' decks from its start to the way back to sea. Begin spawns an
 * enemy, ties both ships to each other and starts the boarding. The crew comes from the hold,
 * which StowBoarders fills beforehand. A test then steers the captain by keys, or fells men by
 * setting their health, and a fight ends through the trophy, ExitBoarding or a load. Explore's
 * list holds the fighters of both sides, told apart by Allay. IsHidden and StandBeforeQuarterdeck
 * serve the tests of the view.
 */
#include "engine/app/screen.h"
#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/physics/query.h"
#include "engine/picture/camera.h"
#include "engine/picture/mesh_renderer.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/now.h"
#include "game/onfoot/boarding_crews.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/polygon_collider.h"
#include "game/onfoot/shoulder_view.h"
#include "game/onfoot/side_by_side.h"
#include "game/onfoot/skeleton.h"
#include "game/onfoot/underfoot.h"
#include "game/ships/ship_params.h"
#include "game/ui/v_black_screen.h"
#include "tests/ships/battered_test.h"

namespace {

class Boarding : public BatteredTest {
 protected:
  static Ship& Begin(const std::function<void(Ship&)>& prepare = [](Ship&) {}) {
    Ship& enemy = *Spawn(100, 1);
    Seconds(1);
    // Runs while both ships are still at sea, the last chance to change the enemy before the crews
    // are drawn up.
    prepare(enemy);
    Me().UnderAbordage = enemy;
    enemy.UnderAbordage = enemy.lastHitedBy = Me();
    Explore::InitBoarding();
    return enemy;
  }
  static void StowBoarders(std::initializer_list<int> ofRank) {
    int rank = 0;
    for (int count : ofRank) {
      std::string id = "TA_" + std::to_string(++rank);
      // What the hold has of this rank goes first, so the numbers are exact: {2, 0, 0, 0, 3}
      // leaves two men of rank 1 and three of rank 5.
      Profile().DecTowarUNIVERSAL(Goods(id), InHold(id), 0);
      Profile().AddTovarUNIVERSAL(Goods(id), count, 0, false, false);
    }
  }
  // From the best to the last.
  static std::string RanksOf(bool ours) {
    std::string ranks;
    for (const Ref<Skeleton>& fighter : Explore::AllEnemOrAllay)
      if (fighter->Allay == ours) ranks += std::to_string(fighter->Rank);
    return ranks;
  }

  static void SailAs(int hull) {
    World::DestroyNow(Ref<Object>(Me().Owner()));
    B_Core::MySelf->InitShipAsPlayer(hull, {.isMy = true});
  }
  // Whether her planks or walls lie between the player's eye and that place.
  static bool IsHidden(const Vec3& place) {
    const MeshRenderer& hull = *Me().CaseDET->Get<MeshRenderer>();
    const Mesh& mesh = hull.mesh->Whole();
    // Eye and place are brought into the hull's own space once, which spares turning each corner
    // of the mesh into the world.
    Vec3 eye = hull.Owner().ToLocal(Camera::Main()->Owner().Position()),
         way = hull.Owner().ToLocal(place) - eye;
    for (size_t i = 0; i < mesh.triangles.size(); i += 3) {
      auto corner = [&](size_t number) { return mesh.vertices[mesh.triangles[i + number]].position; };
      Vec3 a = corner(0), side = corner(1) - a, other = corner(2) - a, off = eye - a;
      Vec3 across = Cross(way, other), turned = Cross(off, side);
      float size = Dot(side, across);
      // The line runs along the triangle's plane, so there is no crossing to divide by.
      if (size == 0) continue;
      // Here x and y tell where in the triangle the line crosses it, and share how far along the
      // way. Share is 0 at the eye and 1 at the place, so planks behind the eye or beyond the
      // place hide nothing.
      float x = Dot(off, across) / size, y = Dot(way, turned) / size, share = Dot(other, turned) / size;
      if (x >= 0 && y >= 0 && x + y <= 1 && share > 0 && share < 1) return true;
    }
    return false;
  }
  // With the next higher deck right behind him, if there is one.
  static void StandBeforeQuarterdeck() {
    constexpr float step = 0.01f, wall = 0.02f;
    // A ship's forward axis points to her stern, so a step along it goes aft.
    Vec3 aft = Me().Owner().ForwardAxis() * step, place = Hero::figure->Position();
    auto height = [](const Vec3& there) { return Explore::CharacterMovementOnShip(there, 0).y; };
    // Each step is compared with the one before, so a slope does not count as a wall, but a rise
    // of 0.02 within one step does. Without one he stops after 60 steps.
    for (int i = 0; i < 60 && height(place + aft) < height(place) + wall; ++i) place += aft;
    // Four steps back leave him 0.04 before the wall.
    Hero::figure->SetPosition(place - aft * 4);
  }
};

}  // namespace

TEST(BoardingCrews, AWearyCrewSendsWearyMen) {
  // The captain's figures fit seventy plus half of his men's health: 130 gives 135, and 30 still
  // gives 85.
  struct {
    float crewLeft;
    int ours, theirs, captain;
  } cases[] = {{1, 120, 130, 135},   {0.79f, 100, 110, 125}, {0.6f, 80, 90, 115},
               {0.45f, 60, 70, 105}, {0.3f, 45, 50, 95},     {0.1f, 30, 30, 85}};
  for (auto [crewLeft, ours, theirs, captain] : cases) {
    EXPECT_EQ(BoardingCrews::HealthOfPlayersMen(crewLeft), ours) << crewLeft;
    EXPECT_EQ(BoardingCrews::HealthOfEnemies(crewLeft), theirs) << crewLeft;
    EXPECT_EQ(BoardingCrews::HealthOfEnemyCaptain(theirs), captain) << crewLeft;
  }
}

TEST_F(Boarding, EndsTheVolleyThatHadBegun) {
  Ship& enemy = Begin([](Ship& enemy) {
    Ship::isDisabledEnemyFiring = false;
    for (int frame = 0; frame < 400 && enemy.left.Zalp + enemy.right.Zalp == 0; ++frame) {
      // Full loading in each frame makes a volley begin soon. The loop stops as soon as one side
      // has begun and gives up after 20 seconds.
      enemy.left.AUTO_reload = enemy.right.AUTO_reload = 100;
      Frames(1, 0.05);
    }
    ASSERT_GT(enemy.left.Zalp + enemy.right.Zalp, 0);
    Ship::isDisabledEnemyFiring = true;
  });
  Seconds(2);
  int hull = Me().case_HP;
  Explore::Singletone->ExitBoarding(false, true);
  // With the player as the target again, any shots left of that volley would strike her hull now.
  enemy.left.Target = enemy.right.Target = Me().Owner();
  Seconds(3);
  EXPECT_EQ(Me().case_HP, hull);
}

TEST_F(Boarding, TheBestMenOfEachSideComeFirst) {
  StowBoarders({2, 0, 0, 0, 3});
  Ship& enemy = Begin();
  int places = enemy.CrewSpounPoints->ChildCount();
  EXPECT_EQ(RanksOf(true), "55511");
  std::string theirs = RanksOf(false);
  // One more than the places for her crew, and the last of them has rank 0.
  EXPECT_EQ(static_cast<int>(theirs.size()), places + 1);
  EXPECT_TRUE(theirs.starts_with("5") && theirs.ends_with("10")) << theirs;

  Explore::Singletone->ExitBoarding(false, true);
  // Far more men than she has places for, so the places set the limit.
  StowBoarders({90, 0, 0, 0, 0});
  Begin();
  EXPECT_EQ(static_cast<int>(RanksOf(true).size()), Me().CrewSpounPoints->ChildCount());
}

TEST_F(Boarding, NoDeckHidesTheFightFromThePlayer) {
  constexpr int hulls = 14;
  for (int hull = 0; hull < hulls; ++hull) {
    SCOPED_TRACE(hull + 1);
    SailAs(hull);
    Begin();
    Seconds(0.5);
    Vec3 feet = Hero::figure->Position(), bow = -Me().Owner().ForwardAxis();
    EXPECT_FALSE(IsHidden(feet + Up * 0.04f)) << "the captain";
    Vec3 planks = Explore::CharacterMovementOnShip(feet + bow * 0.05f, 0.005f);
    EXPECT_FALSE(IsHidden(planks)) << "the deck before him";
    for (const Vec3& aside : {Right, -Right}) {
      Ray overRail{feet + Up * 0.06f, Me().Owner().Rotation() * aside};
      Physics::Hit hit = Physics::CastRay(overRail, 0.4f, Physics::RayLayers, Hero::figure);
      EXPECT_FALSE(hit && hit.collider->Owner().Get<PolygonCollider>()) << "air stops a ball";
    }

    StandBeforeQuarterdeck();
    // He looks to the bow, so the eye is behind him, on the side of the higher deck.
    ShoulderView::singleton->LookAlong(Me().Owner().Euler().y + 180);
    Seconds(1);
    // A place one unit above the eye is hidden if the eye has got under that deck.
    EXPECT_FALSE(IsHidden(Camera::Main()->Owner().Position() + Up)) << "the sky";
    Explore::Singletone->ExitBoarding(false, true);
    Ship::ClearShips();
  }
}

TEST_F(Boarding, NoMastIsLeftOutInPart) {
  Begin();
  Seconds(0.5);
  const Object& eye = Camera::Main()->Owner();
  const float height = Camera::Main()->shownPlace.y;
  std::vector<float> masts;
  for (const Ref<Ship>& ship : {Ref<Ship>(Me()), Me().UnderAbordage})
    for (const Ref<Object>& thing : ship->WithCollisionsOrRigid)
      if (thing->Name().starts_with("Mast"))
        masts.push_back(eye.ToLocal({thing->Position().x, height, thing->Position().z}).z);
  // With a single mast there would be no other one to cut into.
  EXPECT_GT(masts.size(), 1u);
  for (float mast : masts) {
    // The clearing is asked for just behind each mast in turn, the worst place to begin the
    // picture. The answer must keep 0.05 away from all masts, not only from this one.
    const float clearing = SideBySide::ClearingPastMasts(eye, mast + 0.01f, height);
    for (float other : masts) EXPECT_GT(std::abs(clearing - other), 0.05f);
  }
}

// However it ends, both ships sail on as they were.
TEST_F(Boarding, ALoadInItsMidstLeavesNoTrace) {
  StowBoarders({4, 0, 0, 0, 2});
  // The save holds four and two boarders at sea. The turn to 130 degrees comes after it and shows
  // that the boarding itself does not turn her.
  V_Core::GLOBAL_SAVE_FORCE(true, true, true, true);
  Me().Owner().SetRotation(Quat::Yaw(130));
  Frames(2);
  Begin();
  EXPECT_NEAR(Me().Owner().Euler().y, 130, 1);
  Seconds(3);
  V_Core::STRICT_LOAD_INSTANT(false, false, false, false);
  EXPECT_FALSE(Explore::ExploreMode || Explore::AbordageMode || Me().UnderAbordage);
  CloseChart();
  EXPECT_TRUE(Me().IsEnabled());
  EXPECT_FALSE(Me().rigidBody->kinematic);
  EXPECT_TRUE(Me().Get<HullCollider>()->IsEnabled());
  EXPECT_TRUE(!World::First<Skeleton>() && InHold("TA_1") == 4 && InHold("TA_5") == 2);
  // Whatever of the fight still waited for its time would show itself now.
  Seconds(2);
  EXPECT_FALSE(Me().DEFEATED || V_blackScreen::WasShown);
}

// The last man counts, whoever he is, and only a defeat costs wares.
TEST_F(Boarding, HisMenWinWithoutTheCaptainAndKeepTheWares) {
  StowBoarders({0, 0, 0, 0, 3});
  Profile().AddTovarUNIVERSAL(Goods("Rum"), 4, 0, false, false);
  Begin();
  int wares = InHold("Rum");
  // A blow far beyond his health, so he falls at once.
  Hero::Hit.Raise(1000, true, true);
  Seconds(4);
  EXPECT_TRUE(Explore::AbordageMode && !Explore::BoardingFinished);
  EXPECT_EQ(V_camera::CurCamera->Owner().Name(), "V_Camera_Killed");
  // The list may still have empty entries for men who are gone, so each is checked first.
  for (const Ref<Skeleton>& fighter : Explore::AllEnemOrAllay)
    if (fighter && !fighter->Allay) fighter->HP = 0;
  Frames(2);
  EXPECT_TRUE(Now::BoardingResult());
  NewControlling::singletone->EndBoardingWithTrophy();
  Seconds(2);
  EXPECT_FALSE(Explore::ExploreMode || Me().DEFEATED);
  // The trophy may add rum, but nothing may be lost.
  EXPECT_GE(InHold("Rum"), wares);
}

TEST_F(Boarding, NobodyLiesInTheAirBesideAStep) {
  StowBoarders({0, 0, 0, 0, 3});
  Begin();
  // Tells how much the floor changes between a man's feet and the place 0.05 ahead, where his head
  // would come to lie.
  auto drop = [](const Vec3& place, float yaw) {
    Vec3 head = Quat::Yaw(yaw) * Forward * 0.05f;
    return std::abs(Underfoot::FloorAt(place + head) - Underfoot::FloorAt(place));
  };
  int steps = 0;
  for (const Ref<Skeleton>& fighter : Explore::AllEnemOrAllay) {
    Object& man = fighter->Owner();
    const Vec3 here = man.Position();
    for (float x = -0.5f; x < 0.5f && !fighter->Allay; x += 0.02f) {
      Vec3 place = here + Vec3{x, 0, 0};
      place.y = Underfoot::FloorAt(place);
      // Looks for a place where the floor drops by 0.02 or more ahead but is level to both sides.
      // There is a way to lie flat, but not the one he faces.
      if (std::abs(place.y - here.y) > 0.1f || drop(place, 0) < 0.02f || drop(place, 90) > 0.01f ||
          drop(place, -90) > 0.01f)
        continue;
      man.SetPosition(place);
      man.SetRotation({});
      fighter->DamageIt(1000, true, false, Hero::figure, false);
      EXPECT_FALSE(fighter->IsAlive());
      // He faced the step when he was struck, so he must have turned in falling.
      EXPECT_LT(drop(man.Position(), man.Euler().y), 0.02f);
      ++steps;
      break;
    }
  }
  // Had no such place been found, nothing above would have been checked.
  EXPECT_GT(steps, 0);
}

// On a machine that draws only three frames a second.
TEST_F(Boarding, MenComeOverThePlanksInLongFramesToo) {
  StowBoarders({0, 0, 0, 0, 3});
  Begin();
  Hero::Hit.Raise(1000, true, true);
  // Nobody shoots and the captain is down, so harm can only come from men who have crossed over.
  for (const Ref<Skeleton>& fighter : Explore::AllEnemOrAllay) fighter->Shoots = 0;
  Frames(1);
  float hale = Explore::theirs.health;
  // That is 40 seconds in steps of a third of a second.
  Frames(120, 1 / 3.0);
  EXPECT_LT(Explore::theirs.health, hale);
}

// On planks that are full of his men.
TEST_F(Boarding, TheCaptainGetsThroughHisMen) {
  StowBoarders({90, 0, 0, 0, 0});
  Begin();
  Vec3 start = Hero::figure->Position(), ahead = Hero::figure->ForwardAxis();
  float across = 0;
  for (const Ref<Skeleton>& fighter : Explore::AllEnemOrAllay) {
    fighter->Shoots = 0;
    if (!fighter->Allay) continue;
    // A wall of men who have nowhere to go.
    fighter->Owner().SetPosition(start + ahead * 0.08f + Hero::figure->RightAxis() * across);
    // Places them by turns to both sides: 0, 0.034, -0.034, 0.068, -0.068 and so on, so the row
    // has no gap wider than 0.034.
    across = across > 0 ? -across : 0.034f - across;
  }
  InputFeed::Key('w', true);
  Seconds(1);
  InputFeed::Key('w', false);
  // The row stands 0.08 ahead, so beyond 0.1 he has come through it.
  EXPECT_GT(Dot(Hero::figure->Position() - start, ahead), 0.1f);
}

// He has her before him, but no planks. The view is along the ship, so nothing leads him.
TEST_F(Boarding, WhoeverRunsAtTheRailComesToTheEnemyByThePlanks) {
  const struct {
    int hull;
    float aft;
  } cases[] = {{1, 0.12f}, {5, -0.25f}, {5, 0.12f}, {13, -0.25f}};
  for (auto [hull, aft] : cases) {
    SCOPED_TRACE(hull);
    SailAs(hull);
    const Ship& enemy = Begin();
    Hero::figure->SetPosition(Hero::figure->Position() + Me().Owner().ForwardAxis() * aft);
    ShoulderView::singleton->LookAlong(Me().Owner().Euler().y + 180);
    // He looks to the bow, against her forward axis, so left and right are exchanged: an enemy at
    // negative x lies to his right.
    const char toHer = Me().Owner().ToLocal(enemy.Owner().Position()).x < 0 ? 'd' : 'a';
    InputFeed::Key(toHer, true);
    Seconds(4);
    InputFeed::Key(toHer, false);
    Seconds(0.1);
    auto wayOver = [](const Object& who) { return std::abs(Me().Owner().ToLocal(who.Position()).x); };
    // Both are measured sideways from the middle of his own ship. He has to come farther than the
    // enemy's middle, which proves that he is on her deck.
    EXPECT_GT(wayOver(*Hero::figure), wayOver(enemy.Owner()));
    Explore::Singletone->ExitBoarding(false, true);
  }
}

// The view stands still while he is steered, and he turns round to whoever is a step away.
TEST_F(Boarding, WhoeverStandsBehindTheCaptainIsSeenAndStruck) {
  constexpr float away = 0.11f, chest = 0.03f;
  Begin();
  Ref<Skeleton> foe;
  for (const Ref<Skeleton>& fighter : Explore::AllEnemOrAllay) {
    if (!fighter->Allay && !foe)
      foe = fighter;
    else
      World::DestroyNow(Ref<Object>(fighter->Owner()));
  }
  // The one foe left neither moves, shoots nor parries, and he has health enough to outlast all
  // three rounds.
  foe->DontMove = true;
  foe->CanUseBlock = false;
  foe->Shoots = 0;
  foe->HP = 1000;
  Seconds(4);
  const Vec3 place = Hero::figure->Position();
  for (float side : {90, 180, 270}) {
    SCOPED_TRACE(side);
    const float yaw = Me().Owner().Euler().y + 180;
    ShoulderView::singleton->LookAlong(yaw);
    // Has to be repeated before each frame, because the held key moves the captain off his place
    // and the foe may wound him.
    auto stand = [&] {
      Hero::health = Hero::Hale;
      Hero::figure->SetPosition(place);
      foe->Owner().SetPosition(place + Quat::Yaw(yaw + side) * Forward * away);
    };
    InputFeed::Key('d', true);
    for (int frame = 0; frame < 120; ++frame) {
      stand();
      Frames(1);
    }
    InputFeed::Key('d', false);
    // The foe at his side must not draw the view round, for the player is steering.
    EXPECT_NEAR(SignedDegrees(ShoulderView::singleton->Yaw() - yaw), 0, 1);
    // A positive z means before the camera. Without that check a place behind it could pass as one
    // on the screen.
    Vec3 seen = Camera::Main()->WorldToScreen(foe->Owner().Position() + Up * chest);
    EXPECT_TRUE(seen.z > 0 && seen.x > 0 && seen.y > 0 && seen.x < Screen::Width() &&
                seen.y < Screen::Height());

    stand();
    const float before = foe->HP;
    InputFeed::Key('e', true);
    Frames(2);
    InputFeed::Key('e', false);
    Seconds(1.5);
    EXPECT_LT(foe->HP, before);
  }
}

// Nobody is left who could do anything about it.
TEST_F(Boarding, ASignLeadsToTheLastFoeWhileHeIsOutOfSight) {
  constexpr float away = 0.35f;
  Begin();
  Ref<Skeleton> last;
  // Goes through a copy, so the list itself may change while men are destroyed.
  for (const Ref<Skeleton>& fighter : List<Ref<Skeleton>>(Explore::AllEnemOrAllay)) {
    fighter->SetEnabled(false);
    // The exchange gives back what was in last before. That is empty for the first foe, who is
    // kept, and full for the later ones, who are destroyed. His own men are only switched off.
    if (!fighter->Allay && !std::exchange(last, last ? last : fighter)) continue;
    if (!fighter->Allay) World::DestroyNow(Ref<Object>(fighter->Owner()));
  }
  const Vec3 here = Hero::figure->Position(), ahead = Hero::figure->ForwardAxis();
  // Behind, before and behind him again, so the sign has to come, go and come back.
  for (float way : {-away, away, -away}) {
    last->Owner().SetPosition(here + ahead * way);
    // He looks where he looks, by hand.
    for (int i = 0; i < 60; ++i) {
      ShoulderView::singleton->LookAlong(Me().Owner().Euler().y + 180);
      Frames(1);
    }
    EXPECT_EQ(!!World::Find("LastFoe"), way < 0) << way;
  }
}

TEST_F(Boarding, CrewsThatNeverMeetEndTheFightWithoutTheCaptain) {
  for (bool isStronger : {true, false}) {
    StowBoarders({0, 0, 0, 0, 3});
    Begin();
    for (const Ref<Skeleton>& fighter : Explore::AllEnemOrAllay) {
      // Nobody walks or shoots, so the crews cannot settle it by fighting. Their health alone
      // decides, 100 against 1 for each man.
      fighter->DontMove = true;
      fighter->Shoots = 0;
      fighter->HP = fighter->Allay == isStronger ? 100 : 1;
    }
    Hero::Hit.Raise(1000, true, true);
    Seconds(26);
    EXPECT_EQ(Now::BoardingResult(), isStronger);
    EXPECT_EQ(Me().DEFEATED, !isStronger);
    // A victory waits for the trophy to be taken, while a defeat must leave the deck without help.
    if (isStronger) NewControlling::singletone->EndBoardingWithTrophy();
    Seconds(2);
    EXPECT_FALSE(Explore::ExploreMode);
  }
}

// Nobody leaves while he bends over a chest, but a load ends that too.
TEST_F(Boarding, ALoadFreesWhoeverOpensAChest) {
  StowBoarders({0, 0, 0, 0, 3});
  V_Core::GLOBAL_SAVE_FORCE(true, true, true, true);
  Begin();
  for (const Ref<Skeleton>& fighter : Explore::AllEnemOrAllay)
    if (fighter && !fighter->Allay) fighter->HP = 0;
  Frames(2);
  NewControlling::singletone->EndBoardingWithTrophy();
  Seconds(1);
  Hero::figure->SetPosition(Explore::Singletone->NextGoal()->Position());
  Frames(3);
  EXPECT_TRUE(CaptainOnFoot::Singletone->LockForChest);
  // Standing in the exit area would end the boarding, but the chest still holds him.
  Hero::figure->SetPosition(Explore::Singletone->ExitAreaInited->Position());
  Seconds(1);
  EXPECT_TRUE(Explore::AbordageMode);
  V_Core::STRICT_LOAD_INSTANT(false, false, false, false);
  EXPECT_FALSE(Explore::ExploreMode || CaptainOnFoot::Singletone || World::First<ChestOpening>());
  // The captain of the next boarding must not begin with the lock of the one before.
  Begin();
  EXPECT_FALSE(CaptainOnFoot::Singletone->LockForChest);
}

// Whoever only goes ahead comes by all chests. Then he need not walk: his men bring him back.
TEST_F(Boarding, TheWayBackIsShort) {
  // The time allowed grows with the prize: three chests give 3 * 6.6 + 9 = 28.8 seconds.
  constexpr double atEachChest = 6.6, betweenThem = 9, lastLook = 2.2;
  for (const char* prize : {"Cutter", "Brig", "Titanic"})
    for (int hull : {0, 3, 9, 15}) {
      SCOPED_TRACE(testing::Message() << "from a " << prize << " to hull " << hull + 1);
      SailAs(hull);
      StowBoarders({90, 0, 0, 0, 0});
      // Begin spawns one kind of enemy, so the prize is tied to the player's ship by hand here.
      Ship& enemy = *Spawn(Class(prize), {.Flag = 100, .SpounX = 1});
      Seconds(1);
      Me().UnderAbordage = enemy;
      enemy.UnderAbordage = Me();
      Explore::InitBoarding();
      // The last one falls at her wheel.
      Hero::figure->SetPosition(Explore::AllEnemOrAllay.back()->Owner().Position());
      for (const Ref<Skeleton>& fighter : Explore::AllEnemOrAllay)
        if (!fighter->Allay) fighter->HP = 0;
      Seconds(1);
      NewControlling::singletone->EndBoardingWithTrophy();
      const Explore& deck = *Explore::Singletone;
      double begin = Time::Game();
      InputFeed::Key('w', true);
      // Both parts are needed, because there may be no further goal while he still bends over the
      // last chest.
      auto isBusy = [&] { return deck.NextGoal() || CaptainOnFoot::Singletone->LockForChest; };
      // Steps of a twentieth of a second, for a minute at most, so a captain who is stuck fails
      // the test instead of holding it up.
      for (int frame = 0; frame < 1200 && isBusy(); ++frame) Frames(1, 1 / 20.0);
      InputFeed::Key('w', false);
      EXPECT_LT(Time::Game() - begin, atEachChest * enemy.LootChests.Count() + betweenThem);
      EXPECT_TRUE(deck.ExitAreaInited);
      Seconds(lastLook);
      // The exit area is gone though he has not walked to it, as the key was released before.
      EXPECT_FALSE(deck.ExitAreaInited);
      Explore::Singletone->ExitBoarding(false, true);
      Ship::ClearShips();
    }
}

TEST_F(Boarding, WithoutAnotherShipNothingBegins) {
  Ship& enemy = *Spawn(100, 1);
  Seconds(1);
  Me().UnderAbordage = enemy;
  // She goes after the ships were tied to each other, so the boarding is asked for with a
  // reference that has become empty.
  World::DestroyNow(Ref<Object>(enemy.Owner()));
  Explore::InitBoarding();
  EXPECT_FALSE(Explore::ExploreMode || Explore::AbordageMode || Me().UnderAbordage);
  EXPECT_TRUE(Me().IsEnabled());
}
