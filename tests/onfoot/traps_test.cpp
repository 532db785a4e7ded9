/*
 * Puts traps, fire trails and bushes on level ground and checks whom they harm, when, and how the
 * captain gets past them. Traps are copied to one spot, while the captain waits a unit away until
 * a test moves him by setting his position. Health is static and the units stand in Explore's
 * shared list, so tests that run several cases reset the first and clear away what they have put.
 * Times are counted in frames, sixty to the second.
 */
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/fire_trail.h"
#include "game/onfoot/foliage_destr.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/landing_clutter.h"
#include "game/onfoot/landing_ground.h"
#include "game/onfoot/skeleton.h"
#include "game/onfoot/trap.h"
#include "tests/control/helm_test.h"

namespace {

// Far behind all landings the ground is level.
const Vec3 Here{40, LandingGround::HeightAt(40), 40};

// The captain on foot, who only goes where the test puts him.
class Traps : public HelmTest {
 protected:
  Traps() {
    Explore::ExploreMode = true;
    captain = &CaptainOnFoot::Come(Here + Forward, 0);
    Frames(2);
  }
  ~Traps() override { CaptainOnFoot::Leave(); }

  static Object& Put(const std::string& name, Vec3 place = Here) {
    return *World::Copy(*Assets::Load<Template>("Ashore/" + name), Pose{place, {}});
  }
  // A disabled unit stays where it is put. With no block and 1000 HP, the harm done to it can be
  // read straight from its HP.
  static Skeleton& PutUnit(Vec3 place) {
    Skeleton& unit = *World::Copy(*Assets::Load<Template>("People/crew-1"), Pose{place, {}})->Get<Skeleton>();
    unit.SetEnabled(false);
    unit.CanUseBlock = false;
    unit.HP = 1000;
    Explore::AllEnemOrAllay.push_back(unit);
    return unit;
  }
  void MoveCaptain(Vec3 place) const { captain->Owner().SetPosition(place); }

  CaptainOnFoot* captain;
};

}  // namespace

TEST_F(Traps, KnivesStrikeOnceWhoeverHasNotGoneOn) {
  // Captain and unit stand equally far from the knives on opposite sides. At 0.0535 they fare
  // differently: the unit loses 30 and the captain nothing.
  const struct {
    const char* name;
    float away;  // when they strike
    float captain, unit;
  } cases[] = {{"stays", 0.02f, 25, 30}, {"at the edge", 0.0535f, 0, 30}, {"runs on", 0.09f, 0, 0}};
  for (const auto& some : cases) {
    SCOPED_TRACE(some.name);
    Object& knives = Put("traps/knives");
    Skeleton& unit = PutUnit(Here + Forward);
    Hero::health = Hero::Hale;
    Frames(2);
    // This step sets the knives off. The unit comes near only afterwards, so it is the captain who
    // springs them.
    MoveCaptain(Here + Right * 0.05f);
    Frames(2);
    EXPECT_TRUE(knives.Get<Trap>()->Actvated);
    MoveCaptain(Here + Right * some.away);
    unit.Owner().SetPosition(Here - Right * some.away);
    // With the two frames since he set them off these make 27, just short of the 30 in half a
    // second.
    Frames(25);
    EXPECT_EQ(Hero::health, Hero::Hale) << "he has half a second";
    Frames(120);
    // Two more seconds have passed, and an exact loss shows that they struck once and not again.
    EXPECT_EQ(Hero::health, Hero::Hale - some.captain);
    EXPECT_EQ(unit.HP, 1000 - some.unit);
    EXPECT_FALSE(knives.Child("Knifes")->IsActive()) << "nobody is hurt by them any more";
    World::DestroyNow(Ref<Object>(knives));
    // The list is emptied before the unit is destroyed, so it holds nobody who is gone when the
    // next case begins.
    Explore::AllEnemOrAllay.clear();
    World::DestroyNow(Ref<Object>(unit.Owner()));
    MoveCaptain(Here + Forward);
  }
}

TEST_F(Traps, ASawHurtsWhoeverStaysInItsGrooveAndThenBarsTheWay) {
  // The ball reaches from 0.02 to 0.04 above the groove, so the level ground itself does not count
  // as a bar.
  auto isBarred = [] { return !Physics::InSphere(Here + Up * 0.03f, 0.01f).empty(); };
  Object& saw = Put("traps/saw");
  Skeleton& unit = PutUnit(Here + Right * 0.04f);
  MoveCaptain(Here);
  Frames(60);
  EXPECT_EQ(Hero::health, Hero::Hale) << "it comes from afar";
  Frames(45);
  EXPECT_LT(Hero::health, Hero::Hale);
  EXPECT_GT(Hero::health, 60);
  EXPECT_EQ(unit.HP, 1000) << "he stands beside it";
  // He is moved off first, and the way is asked about before any frame has run. The saw bars it
  // only when it has come to rest.
  MoveCaptain(Here + Forward);
  EXPECT_FALSE(isBarred());
  Frames(120);
  EXPECT_TRUE(isBarred());
  float left = Hero::health;
  // Now he stands in the groove again, and the resting saw must take nothing more from him.
  MoveCaptain(Here + Up * 0.001f);
  Frames(30);
  EXPECT_EQ(Hero::health, left);
  World::DestroyNow(Ref<Object>(saw));
}

TEST_F(Traps, FireRunsAlongATrailToItsPyres) {
  Object& paths = Put("trails/paths", {});
  Frames(2);
  // Splash damage at the place of a named child stands for a shell, so no ship has to fire.
  auto strike = [&](const char* where) { Explore::SplashDamage(paths.Child(where)->Position(), 0.13f, 60); };
  // Shells hit a pot, and pieces of the other trails.
  strike("Pot_0");
  Frames(150);
  EXPECT_FALSE(paths.Child("Trail_1")->Get<FireTrail>()->Burned);
  // The fire needs time to travel: the next trail is whole after two and a half seconds and burned
  // six seconds later.
  Frames(60 * 6);
  EXPECT_TRUE(paths.Child("Trail_1")->Get<FireTrail>()->Burned);
  EXPECT_EQ(FireTrail::BurnedFinal(), 0);
  // He is led to those that need him.
  EXPECT_TRUE(paths.Child("Pyre_0")->Get<FireTrail>()->IsReachedByFire());
  EXPECT_FALSE(paths.Child("Pyre_3")->Get<FireTrail>()->IsReachedByFire());
  Frames(60 * 36);
  EXPECT_EQ(FireTrail::BurnedFinal(), 3);
  EXPECT_TRUE(paths.Child("Pot_1")->Get<FireTrail>()->Burned) << "fire runs both ways";
  // The first fire ended with three pyres. These two pieces must be struck on their own to bring
  // the count to five.
  strike("Trail_15");
  strike("Trail_18");
  Frames(60 * 7);
  EXPECT_EQ(FireTrail::BurnedFinal(), 5);

  // He spends a second on a trail and then a second at a burned pot. Only the second stay may cost
  // him health, so the order matters.
  MoveCaptain(paths.Child("Trail_9")->Position());
  Frames(60);
  EXPECT_EQ(Hero::health, Hero::Hale);
  MoveCaptain(paths.Child("Pot_1")->Position());
  Frames(60);
  EXPECT_LT(Hero::health, Hero::Hale);
}

TEST_F(Traps, HeDrawsHisSwordBeforeABushAndCutsItDown) {
  MoveCaptain(Here);
  // A Ref becomes empty once the bush is destroyed. The loop and the check after it rely on that.
  Ref<Object> bush = Put("bushes/bramble", Here + Forward * 0.05f);
  Frames(150);
  ASSERT_TRUE(captain->Weapon);
  EXPECT_TRUE(World::Find("BramblesHint"));
  for (int blow = 0; blow < 6 && bush; ++blow) {
    // He is put back before each blow, so that the bush stays 0.05 before him wherever the last
    // one carried him.
    MoveCaptain(Here);
    Press('e');
    Frames(60);
  }
  EXPECT_FALSE(bush);
  Frames(150);
  EXPECT_FALSE(captain->Weapon);
}

TEST_F(Traps, OnlyTheBushAtWhichHeWouldComeIsInHisWay) {
  MoveCaptain(Here);
  const struct {
    Vec3 place;
    // Being 0.03 aside still counts as in his way, being 0.07 aside does not, and neither does a
    // bush behind him.
    bool isInWay;
  } cases[] = {
      {Forward * 0.1f, true}, {{0.03f, 0, 0.1f}, true}, {{0.07f, 0, 0.1f}, false}, {Forward * -0.1f, false}};
  for (const auto& some : cases) {
    Ref<Object> bush = Put("bushes/bramble", Here + some.place);
    Frames(2);
    EXPECT_EQ(FoliageDestr::IsInWayOf(captain->Owner(), Forward), some.isInWay)
        << some.place.x << ' ' << some.place.z;
    World::DestroyNow(bush);
  }
}

// Forty knives, and a saw on each path.
TEST_F(Traps, TheValleyOfDeathSparesWhoeverRuns) {
  // These are points as x and z. The captain is set along the lines between them, so nothing on
  // the land can stop or turn him.
  const Vec2 way[] = {{0.33f, 0.95f}, {0.33f, 1.4f},    {-0.17f, 1.55f},  {-0.28f, 1.85f}, {-0.28f, 2.15f},
                      {-0.2f, 2.6f},  {-0.256f, 2.97f}, {-0.256f, 3.46f}, {-0.2f, 3.7f},   {-0.12f, 4.05f}};
  const struct {
    const char* name;
    // Speed is in units a second: the runner covers 0.255 / 60 = 0.00425 in a frame, the walker
    // 0.00225.
    float speed, leastHurt, mostHurt;
  } cases[] = {{"runs", 0.255f, 0, 0}, {"walks", 0.135f, 2, 200}};
  for (const auto& some : cases) {
    SCOPED_TRACE(some.name);
    Ref<Scene> scene = Scenes::Add("LOCATION_LAND");
    Object& mainland = *scene->Roots().front();
    Explore::Level_Type = ExploreLevelName::TheValleyOfDeath;
    LandingClutter::LayOut(mainland, {.leastTraps = 8, .mostTraps = 11, .ringTraps = 1});
    mainland.SetActive(true);
    // Enough that the walker, who may lose up to 200, lives to the end.
    Hero::health = 1000;
    Vec2 at{0.209f, 0.9085f};
    for (Vec2 to : way)
      while (at != to) {
        Vec2 rest = to - at;
        // The share is capped at 1 so that he does not overshoot. With 0.002 left the runner's
        // share would be about 2.1, and he would pass the point.
        at = at + rest * std::min(some.speed / 60 / rest.Length(), 1.0f);
        // The loop compares exactly, and rounding may leave him a hair off the point. Without this
        // snap he might never reach it.
        if ((to - at).Length() < 0.001f) at = to;
        MoveCaptain({at.x, LandingGround::HeightAt(at.y), at.y});
        Frames(1);
      }
    EXPECT_GE(1000 - Hero::health, some.leastHurt);
    EXPECT_LE(1000 - Hero::health, some.mostHurt);
    // The scene is closed so that the walker meets traps that the runner has not sprung.
    Scenes::Close(scene);
  }
}
