#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/scene/template.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/fire_trail.h"
#include "game/onfoot/hero.h"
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
    MoveCaptain(Here + Right * 0.05f);
    Frames(2);
    EXPECT_TRUE(knives.Get<Trap>()->Actvated);
    MoveCaptain(Here + Right * some.away);
    unit.Owner().SetPosition(Here - Right * some.away);
    Frames(25);
    EXPECT_EQ(Hero::health, Hero::Hale) << "he has half a second";
    Frames(120);
    EXPECT_EQ(Hero::health, Hero::Hale - some.captain);
    EXPECT_EQ(unit.HP, 1000 - some.unit);
    World::DestroyNow(Ref<Object>(knives));
    Explore::AllEnemOrAllay.clear();
    World::DestroyNow(Ref<Object>(unit.Owner()));
    MoveCaptain(Here + Forward);
  }
}

TEST_F(Traps, ASawHurtsWhoeverStaysInItsGrooveAndThenBarsTheWay) {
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
  MoveCaptain(Here + Forward);
  EXPECT_FALSE(isBarred());
  Frames(120);
  EXPECT_TRUE(isBarred());
  float left = Hero::health;
  MoveCaptain(Here + Up * 0.001f);
  Frames(30);
  EXPECT_EQ(Hero::health, left);
  World::DestroyNow(Ref<Object>(saw));
}

TEST_F(Traps, FireRunsAlongATrailToItsPyres) {
  Object& paths = Put("trails/paths", {});
  Frames(2);
  auto blast = [&](const char* where) { FireTrail::LightNear(paths.Child(where)->Position(), 0.02f); };
  // A pot that barrels have lit, and pieces of the other trails that shells have hit.
  blast("Pot_0");
  Frames(150);
  EXPECT_FALSE(paths.Child("Trail_1")->Get<FireTrail>()->Burned);
  Frames(60 * 6);
  EXPECT_TRUE(paths.Child("Trail_1")->Get<FireTrail>()->Burned);
  EXPECT_EQ(FireTrail::BurnedFinal(), 0);
  Frames(60 * 36);
  EXPECT_EQ(FireTrail::BurnedFinal(), 3);
  EXPECT_TRUE(paths.Child("Pot_1")->Get<FireTrail>()->Burned) << "fire runs both ways";
  blast("Trail_15");
  blast("Trail_18");
  Frames(60 * 7);
  EXPECT_EQ(FireTrail::BurnedFinal(), 5);

  MoveCaptain(paths.Child("Trail_9")->Position());
  Frames(60);
  EXPECT_EQ(Hero::health, Hero::Hale);
  MoveCaptain(paths.Child("Pot_1")->Position());
  Frames(60);
  EXPECT_LT(Hero::health, Hero::Hale);
}

TEST_F(Traps, HeDrawsHisSwordBeforeABushAndCutsItDown) {
  MoveCaptain(Here);
  Ref<Object> bush = Put("bushes/bramble", Here + Forward * 0.05f);
  Frames(150);
  ASSERT_TRUE(captain->Weapon);
  for (int blow = 0; blow < 6 && bush; ++blow) {
    MoveCaptain(Here);
    Press('e');
    Frames(60);
  }
  EXPECT_FALSE(bush);
  Frames(150);
  EXPECT_FALSE(captain->Weapon);
}
