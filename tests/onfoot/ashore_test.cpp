/*
 * Puts the captain ashore on an outing that never ends by itself, and checks shells, fires,
 * chests, barrels and graves around him. SetUp brings him in and gives Explore its logic, and
 * TearDown takes both away and clears the static state. Put places skeletons that stand still
 * until a test enables them, and Seconds runs the world on. Several tests share two facts: a shell
 * falls about a second and a half after its mark appears, and the ship needs about twenty seconds
 * to load.
 */
#include "engine/scene/template.h"
#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/chest_loot.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/explore_landing_totems.h"
#include "game/onfoot/fire_support.h"
#include "game/onfoot/fire_trail.h"
#include "game/onfoot/heal_hero.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/hero_orders.h"
#include "game/onfoot/land_shoot.h"
#include "game/onfoot/skeleton.h"
#include "tests/ships/fleet_test.h"

namespace {

// Ashore for nothing.
struct Outing : AbstractExploreLogic {
  bool IsDone(bool) const override { return false; }
};
const ComponentClass<Outing, AbstractExploreLogic> registered("Outing");

class Ashore : public FleetTest {
 protected:
  void SetUp() override {
    FleetTest::SetUp();
    Explore::ExploreMode = true;
    captain = CaptainOnFoot::Come({0, 0, 2}, 0);
    Explore::Singletone->exploreLogic = Object::Create("Outing")->Add<Outing>();
    Frames(1);  // he stands on the ground
  }
  void TearDown() override {
    World::DestroyNow(Ref<Object>(Explore::Singletone->exploreLogic->Owner()));
    CaptainOnFoot::Leave();
    // These are static and would otherwise reach into the next test.
    Explore::AllEnemOrAllay.clear();
    Explore::ExploreMode = false;
    Explore::Level_Type = ExploreLevelName::None;
  }

  static Ref<Skeleton> Put(const Vec3& place) {
    Ref<Skeleton> unit =
        World::Copy(*Assets::Load<Template>("People/skeleton"), Pose{place, {}})->Get<Skeleton>();
    // Switched off, it does not walk or strike, so distances stay as the test has set them. Tests
    // that need it to move enable it again.
    unit->SetEnabled(false);
    Explore::AllEnemOrAllay.push_back(unit);
    return unit;
  }
  static void Seconds(float seconds) { Frames(static_cast<int>(seconds * 60)); }
  static int CountShells() {
    int count = 0;
    for ([[maybe_unused]] LandShoot& shell : World::All<LandShoot>()) ++count;
    return count;
  }

  Ref<CaptainOnFoot> captain;
};

}  // namespace

TEST_F(Ashore, AShellStrikesFriendAndFoeWhereItsMarkWas) {
  // The captain is 0.06 from the mark, one skeleton 0.05 and the other 0.09. The first two are
  // struck and the last is not, so the reach lies between 0.06 and 0.09.
  Vec3 spot = captain->Owner().Position() + Vec3{0.06f, 0, 0};
  Ref<Skeleton> near = Put(spot + Vec3{0.05f, 0, 0}), far = Put(spot + Vec3{0.09f, 0, 0});
  LandShoot::Mark(spot, true);
  Seconds(1.4f);
  EXPECT_EQ(Hero::health, Hero::Hale);
  EXPECT_TRUE(near);
  Seconds(0.2f);
  EXPECT_EQ(Hero::health, Hero::Hale - 30);
  EXPECT_FALSE(near) << "it lies in pieces";
  EXPECT_EQ(far->HP, 50);
}

TEST_F(Ashore, NothingToPressLiesOverWhatHeFindsInAChest) {
  // First both controls must be there. Otherwise their absence at the chest would prove nothing.
  for (bool looks : {false, true}) {
    captain->LockForChest = looks;
    Frames(2);
    for (const char* control : {"buttonLandMoveStick", "UI_CanonZalp"})
      EXPECT_EQ(World::Find(control) != nullptr, !looks) << control;
  }
}

TEST_F(Ashore, TheShipFiresAsOftenAsItsGunsAreLoaded) {
  captain->LockForChest = true;
  FireSupport::Call();
  Seconds(1);
  EXPECT_EQ(CountShells(), 0) << "while he bends over a chest";
  captain->LockForChest = false;
  int fired = 0, before = 0;
  FireSupport::Call();
  // He calls in each frame, yet one volley of five is all he gets in 19 seconds. Only a rise in
  // the count is added, because shells that have fallen disappear from it.
  for (int frame = 0; frame < 19 * 60; ++frame) {
    FireSupport::Call();
    Frames(1);
    int now = CountShells();
    fired += std::max(0, now - before);
    before = now;
  }
  EXPECT_EQ(fired, 5);
  // Now 20.5 seconds have passed since the volley and the guns are loaded again. The next five
  // marks must be there within two frames.
  Seconds(1.5f);
  FireSupport::Call();
  Frames(2);
  EXPECT_EQ(CountShells(), 5) << "he sees all marks at once";
}

TEST_F(Ashore, NoShellThatHeCallsFallsWhereHeStands) {
  for (int call = 0; call < 30; ++call) {
    FireSupport::Call();
    // Longer than the guns take to load, so each call brings a new volley.
    Seconds(21);
  }
  EXPECT_EQ(Hero::health, Hero::Hale);
}

TEST_F(Ashore, NoShellThatHeCallsFallsWhereHeHasGoneSince) {
  for (int call = 0; call < 10; ++call) {
    FireSupport::Call();
    Seconds(1);
    // After one second the mark lies there but the shell has not fallen. He steps right onto it
    // and must still be spared.
    captain->Owner().SetPosition(World::First<LandShoot>()->Owner().Position());
    Seconds(20);
  }
  EXPECT_EQ(Hero::health, Hero::Hale);
}

TEST_F(Ashore, NoShellThatHeCallsMeetsHimWhileHeRunsToWhereItFalls) {
  for (int call = 0; call < 10; ++call) {
    captain->Owner().SetPosition({0, 0, 2});
    Frames(1);
    // The foe draws the fire to a place ahead, and the stick then sends him there for as long as a
    // shell takes to fall.
    Ref<Skeleton> foe = Put(captain->Owner().Position() + Vec3{0, 0, 0.45f});
    FireSupport::Call();
    HeroOrders::PimpaOffset = {0, HeroOrders::StickReach};
    Seconds(1.6f);
    HeroOrders::PimpaOffset = {};
    Seconds(20);
    // A foe that has survived is removed, so the next round again has only one.
    if (foe) World::DestroyNow(Ref<Object>(foe->Owner()));
  }
  EXPECT_EQ(Hero::health, Hero::Hale);
}

TEST_F(Ashore, NoShellFallsWhereFriendsStandWhetherFoesAreNearOrNot) {
  Vec3 here = captain->Owner().Position();
  List<Ref<Skeleton>> friends;
  for (Vec3 place : {Vec3{0, 0, 0.16f}, Vec3{0.08f, 0, 0.22f}, Vec3{-0.1f, 0, 0.3f}, Vec3{0.05f, 0, 0.5f}}) {
    friends.push_back(Put(here + place));
    friends.back()->Join(true);
  }
  for (int call = 0; call < 20; ++call) {
    // From the tenth call on a foe stands 0.04 behind a friend. A shell on that foe would strike
    // the friend too, so it has to fall elsewhere, but some shell must fall.
    if (call == 10) Put(here + Vec3{0.05f, 0, 0.54f});
    FireSupport::Call();
    Frames(2);
    EXPECT_GT(CountShells(), 0);
    Seconds(21);
    for (const Ref<Skeleton>& one : friends) ASSERT_TRUE(one && one->HP == 50) << call;
  }
}

TEST_F(Ashore, ShellsMeetThoseWhoComeTowardsHim) {
  List<Ref<Skeleton>> foes;
  for (float aside : {-0.1f, 0.1f}) {
    foes.push_back(Put(captain->Owner().Position() + Vec3{aside, 0, 0.75f}));
    foes.back()->SetEnabled(true);
    // With a target and enabled they run at him, so a shell aimed at where they stood when he
    // called would come too late.
    foes.back()->NearestTargArg = captain->Owner();
  }
  Seconds(0.5f);
  FireSupport::Call();
  Seconds(3.6f);
  for (const Ref<Skeleton>& foe : foes) EXPECT_TRUE(!foe || foe->HP < foe->hale);
  EXPECT_EQ(Hero::health, Hero::Hale);
}

TEST_F(Ashore, ShellsMeetWhatStandsBeforeHimHoweverNear) {
  Vec3 here = captain->Owner().Position();
  // A shell strikes at least 0.06 around it, so for the nearest places it cannot simply fall
  // anywhere near the foe without reaching him. The same places are then tried with a pyre, which
  // has to burn.
  for (float away : {0.07f, 0.1f, 0.15f, 0.25f, 0.6f}) {
    SCOPED_TRACE(away);
    Ref<Skeleton> foe = Put(here + Vec3{0.02f, 0, away});
    FireSupport::Call();
    Seconds(21);
    EXPECT_TRUE(!foe || foe->HP < foe->hale);
    if (foe) World::DestroyNow(Ref<Object>(foe->Owner()));
    Ref<Object> pyre =
        World::Copy(*Assets::Load<Template>("Ashore/trails/pyre"), Pose{here + Vec3{0.02f, 0, away}, {}});
    FireSupport::Call();
    Seconds(21);
    EXPECT_TRUE(pyre->Get<FireTrail>()->Burned);
    World::DestroyNow(pyre);
  }
  EXPECT_EQ(Hero::health, Hero::Hale);
}

TEST_F(Ashore, AtTheSecretFortItShootsAtTheWalls) {
  Explore::Level_Type = ExploreLevelName::TheSecretFort;
  ExploreLandingTotems::LandFortHP = 100;
  Ref<Object> walls = Object::Create("FORT_HIT_HERE");
  // The shells look for places under the object of that name, so one child is enough of a fort.
  // Its strength must end between 76 and 84.
  Object::Create("Spot", walls)->SetPosition({0, 0.58f, 4.4f});
  FireSupport::Call();
  Seconds(8);
  EXPECT_LE(ExploreLandingTotems::LandFortHP, 100 - 8 * 2);
  EXPECT_GE(ExploreLandingTotems::LandFortHP, 100 - 8 * 3);
  EXPECT_EQ(Hero::health, Hero::Hale);
  World::DestroyNow(walls);
}

TEST_F(Ashore, APowderBarrelGoesUpWhenItIsShot) {
  Vec3 place = captain->Owner().Position() + Vec3{0, 0, 0.2f};
  Ref<Object> barrel = World::Copy(*Assets::Load<Template>("Ashore/powder-barrel"), Pose{place, {}});
  // The guard stands 0.1 from the barrel and dies, the captain 0.2 from it and stays whole.
  Ref<Skeleton> guard = Put(place + Vec3{0.1f, 0, 0});
  Hero::BarrelHit.Raise(*barrel);
  Frames(2);
  EXPECT_FALSE(barrel);
  EXPECT_FALSE(guard);
  EXPECT_EQ(Hero::health, Hero::Hale);
}

TEST_F(Ashore, ChestsHoldThreeKeysWhereAGateWantsThem) {
  using enum ExploreLevelName;
  const struct {
    const char* mission;
    ExploreLevelName kind;
    int keys;
  } cases[] = {{"treasure", ThePirateCamp, 3},
               {"treasure", TheForsakenTown, 3},
               {"treasure", TheBesiegedTown, 0},
               {"errand", ThePirateCamp, 0}};
  // TearDown destroys whatever logic Explore holds at the end, and the missions are destroyed here
  // one by one. So the first outing is kept and put back.
  Ref<AbstractExploreLogic> outing = Explore::Singletone->exploreLogic;
  for (const auto& each : cases) {
    Ref<Object> mission =
        World::Copy(*Assets::Load<Template>("Ashore/missions/" + std::string(each.mission)));
    Explore::Singletone->exploreLogic = mission->Get<AbstractExploreLogic>();
    Explore::Level_Type = each.kind;
    ExploreLandingTotems::LandQwestKeys = 0;
    // Five chests are more than the gate has locks: after the third key no other may come.
    for (int chest = 0; chest < 5; ++chest) ChestLoot::GiveGoods();
    EXPECT_EQ(ExploreLandingTotems::LandQwestKeys, each.keys) << each.mission << static_cast<int>(each.kind);
    World::DestroyNow(mission);
  }
  Explore::Singletone->exploreLogic = outing;
}

TEST_F(Ashore, AFireHealsWhoComesWithoutDrawingHisSword) {
  Ref<Object> fire = World::Copy(*Assets::Load<Template>("Ashore/fire"),
                                 Pose{captain->Owner().Position() + Vec3{0.06f, 0, 0}, {}}),
              ring = fire->Child("Ring");
  constexpr float line = 0.9f;  // as a share of the ring
  // The ring's picture has its line at nine tenths of its size, and that line must show how far
  // the fire heals.
  EXPECT_NEAR(ring->Scale().x * line, HealHero::Reach, 0.002f);
  Seconds(0.1);
  EXPECT_FALSE(ring->IsActive());
  Hero::health = 50;
  Seconds(2);
  EXPECT_TRUE(ring->IsActive());
  // Two seconds give six points, three for each second.
  EXPECT_NEAR(Hero::health, 56, 0.2f);
  // A foe that is after him ends the healing, though it stands still.
  Put(captain->Owner().Position() + Vec3{0, 0, 0.3f})->NearestTargArg = captain->Owner();
  Seconds(3);  // he has seen it
  float before = Hero::health;
  Seconds(1);
  EXPECT_EQ(Hero::health, before);
}

TEST_F(Ashore, NobodyFollowsHimToAFireUnlessHeStrikesFromThere) {
  Vec3 camp = captain->Owner().Position();
  World::Copy(*Assets::Load<Template>("Ashore/fire"), Pose{camp + Vec3{0.06f, 0, 0}, {}});
  Ref<Skeleton> hunter = Put(camp + Vec3{0, 0, 0.5f});
  hunter->SetEnabled(true);
  hunter->NearestTargArg = captain->Owner();
  auto away = [&] { return (hunter->Owner().Position() - camp).Length(); };
  Hero::health = 50;
  Seconds(8);
  EXPECT_GT(away(), HealHero::Reach);
  EXPECT_GT(Hero::health, 60);
  // The blow comes from the captain and costs one point, so the hunter lives and has a reason to
  // come in.
  hunter->DamageIt(1, true, false, captain->Owner(), true);
  Seconds(8);
  EXPECT_LT(away(), HealHero::Reach);
}

TEST_F(Ashore, TheDeadRiseButNotWhereThereIsAMarket) {
  // The market comes first because that round must leave the list empty. The dead of the other
  // round would still be in it. In both rounds the market is there, but switched off it does not
  // count.
  for (bool hasMarket : {true, false}) {
    Ref<Object> market = World::Copy(*Assets::Load<Template>("Ashore/market-circle"), Pose{{0, 0, 4}, {}});
    market->SetActive(hasMarket);
    World::Copy(*Assets::Load<Template>("Ashore/grave"), Pose{{0, 0.1278f, 2.6f}, {}});
    Frames(3);
    EXPECT_EQ(Explore::AllEnemOrAllay.empty(), hasMarket);
    World::DestroyNow(market);
  }
}

// His hat would hang before the camera at the chest.
TEST_F(Ashore, WhoeverOpensAChestKneelsThereInTheFirstPicture) {
  const Vec3 atCamera{0.05f, 0, 0.07f};
  Ref<Object> chest =
      World::Copy(*Assets::Load<Template>("Ashore/chest"), Pose{captain->Owner().Position() - atCamera, {}});
  // Stops in the very frame in which he is locked, as he must be in his place by then.
  for (int i = 0; i < 300 && !captain->LockForChest; ++i) Frames(1);
  ASSERT_TRUE(captain->LockForChest);
  const Vec3 place = chest->Get<ChestOpening>()->PersAlign->Position();
  EXPECT_LT((captain->Owner().Position() - place).Length(), 0.01f);
}

// With a drawn sword no chest opens, and guards who have seen nobody would keep it drawn for ever.
TEST_F(Ashore, BesideAChestHeDrawsHisSwordOnlyForThoseWhoComeForHim) {
  Vec3 here = captain->Owner().Position();
  Ref<Object> chest =
      World::Copy(*Assets::Load<Template>("Ashore/chest"), Pose{here - Vec3{0, 0, 0.14f}, {}});
  // Without a chest to open, a guard who has not seen him is reason enough to draw.
  chest->Get<ChestOpening>()->SetActive(false);
  Ref<Skeleton> guard = Put(here + Vec3{0.6f, 0, 0});
  Seconds(3);
  EXPECT_TRUE(captain->Weapon);
  chest->Get<ChestOpening>()->SetActive(true);
  Seconds(4);
  EXPECT_FALSE(captain->Weapon);
  guard->NearestTargArg = captain->Owner();
  Seconds(4);
  EXPECT_FALSE(captain->Weapon) << "there is time yet";
  // At 0.6 even a guard who is after him was too far off. At 0.3 he has to draw in spite of the
  // chest.
  guard->Owner().SetPosition(here + Vec3{0.3f, 0, 0});
  Seconds(4);
  EXPECT_TRUE(captain->Weapon);
}
