// Mines, burning water, waterspouts, and what artefacts let fall from the sky.

#include "engine/picture/light.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/particles.h"
#include "engine/scene/template.h"
#include "engine/sound/source.h"
#include "game/onfoot/explore.h"
#include "game/ships/hazards/mine_on_waves.h"
#include "game/ships/hazards/tornado.h"
#include "game/ships/v_light.h"
#include "game/world/new_global_map.h"
#include "tests/ships/battered_test.h"

namespace {

// Places hazards and ships by hand and then compares the three pools of a ship, in the order hull,
// sails, crew. Ships are made ready first, so that whatever is missing from Whole afterwards was
// taken by the hazard.
class Hazards : public BatteredTest {
 protected:
  static constexpr Pools Whole{100, 100, 100};

  static Ref<Object> Put(const char* path, Vec3 place) {
    return World::Copy(*Assets::Load<Template>(path), Pose{place, {}});
  }
  static Ref<MineOnWaves> Lay(Vec3 place, Ref<Ship> owner, float power = 1) {
    // The mine is not handed back here, so it is looked up as the last one that World::All yields.
    // With several mines about, this relies on the newest coming last.
    B_Core::MySelf->PutMine(place, owner, power);
    Ref<MineOnWaves> newest;
    for (MineOnWaves& mine : World::All<MineOnWaves>()) newest = mine;
    return newest;
  }
  static Ship& Friend(float x, float z = 0) { return Ready(Spawn(0, x, z)); }
};

TEST_F(Hazards, AMineSparesItsLayerForTenSecondsAndThenGoesOffOnce) {
  Ship& layer = Friend(5);
  // A mine of full power takes 150, 20 and 50. A quarter of that is 37.5, 5 and 12.5, which rounds
  // to 38, 5 and 12.
  Ref<MineOnWaves> mine = Lay(layer.Owner().Position(), layer, 0.25f);
  Seconds(9.9);
  EXPECT_EQ(PoolsOf(layer), Whole);
  // The extra time past ten seconds leaves room for the mine's next look around, since it does not
  // look in every frame.
  Seconds(1.4);
  // A Ref turns false once its object is destroyed, which is how these tests see that something
  // has gone.
  EXPECT_FALSE(mine);
  // 37.5 and 12.5 go to the even number.
  EXPECT_EQ(PoolsOf(layer), (Pools{62, 95, 88}));
  EXPECT_FALSE(layer.lastHitedBy);
  EXPECT_TRUE(World::Find("splash-epic(Clone)"));
}

TEST_F(Hazards, ALaidMineIsGoneWhenTheChartHasBeenOpen) {
  Ref<MineOnWaves> mine = Lay(Me().Owner().Position(), Me());
  NewGlobalMap::MapShowed = true;
  Frames(2);
  EXPECT_FALSE(mine);
}

TEST_F(Hazards, AMineLooksForShipsOnlyNowAndThenAndOnlyCloseBy) {
  Ship& victim = Friend(5);
  // The two mines bracket the reach: 0.6 is close enough and 0.75 is not. Half power takes 75, 10
  // and 25, so the pools below also prove that the far one has not gone off.
  Ref<MineOnWaves> near = Lay(victim.Owner().Position() + Right * 0.6f, Me(), 0.5f);
  Ref<MineOnWaves> far = Lay(victim.Owner().Position() - Right * 0.75f, Me());
  Seconds(0.7);
  EXPECT_TRUE(near);
  Seconds(0.2);
  EXPECT_FALSE(near);
  EXPECT_EQ(PoolsOf(victim), (Pools{25, 90, 75}));

  // The far mine has already had its look, in the same moment as the near one. Put right under the
  // ship it still waits more than a second for the next.
  far->Owner().SetPosition(victim.Owner().Position());
  Seconds(1);
  EXPECT_TRUE(far);
  Seconds(0.3);
  EXPECT_FALSE(far);
}

TEST_F(Hazards, AMineIsGoneAfterAMinuteUnlessItIsImmortal) {
  Ref<MineOnWaves> laid = Lay(Beside(5, 0), Me()), placed = Lay(Beside(-5, 0), {});
  // Set right after laying and before any frame runs, so the flag is there long before the minute
  // is over.
  placed->Immortal = true;
  Seconds(59.5);
  EXPECT_TRUE(laid);
  Seconds(1);
  EXPECT_FALSE(laid);
  EXPECT_TRUE(placed);
}

TEST_F(Hazards, BurningWaterHarmsOnlyTheReturnedWithinIt) {
  // Places are counted from the middle of the burning patch, which lies 12 away from the player so
  // that she stays out of it. Factions 1, 101 and 201 burn, 102 and 11 do not; 4.3 is within reach
  // along x and 4.6 is outside.
  struct {
    int faction;
    float x, z;
    bool burns;
    Ref<Ship> ship = {};
  } cases[] = {{1, 4.3f, 0, true}, {101, -2, 0, true}, {201, 0, 2, true}, {1, -4.6f, 0, false},
               {0, 0, -2, false},  {102, 2, 0, false}, {11, 2, 2, false}};
  for (auto& one : cases) {
    one.ship = Friend(one.x, one.z - 12);
    // The faction is changed after spawning, as Friend launches every ship under flag 0.
    one.ship->FracIndex = one.faction;
  }
  Put("hazards/burning-water", Beside(0, -12));
  // The first bite falls between frame 17 and frame 21; before that even a ship in the middle of
  // it is whole.
  Frames(17);
  EXPECT_EQ(PoolsOf(*cases[0].ship), Whole);
  Frames(4);
  for (const auto& one : cases) {
    SCOPED_TRACE(testing::Message() << one.faction << " at " << one.x);
    EXPECT_EQ(one.ship->FireOnShip, one.burns);
    // The fire on board may have had its first bite.
    EXPECT_NEAR(one.ship->case_HP.Get(), one.burns ? 79 : 100, 1);
    EXPECT_NEAR(one.ship->parus_HP.Get(), one.burns ? 87 : 100, 1);
    EXPECT_NEAR(one.ship->team_HP.Get(), one.burns ? 90 : 100, 1);
  }
}

TEST_F(Hazards, MeteorsLandWithTheStrikesOfTheirZoneAndLeaveNothing) {
  struct {
    Vec3 start;
    int frames;
  } cases[] = {{{11, 11.4f, 11}, 222}, {{13.4f, 12.6f, 13}, 267}, {{15, 15.4f, 14.6f}, 312}};
  for (auto [start, frames] : cases) {
    Ref<Object> meteor = World::Copy(*B_Core::MySelf->Meteor, Pose{start, {}});
    // Checked two frames before the landing and two after, so the fall has to end within this
    // narrow window, in step with the zone that announces it.
    Frames(frames - 2);
    EXPECT_FALSE(World::Find("meteor-impact(Clone)"));
    Frames(4);
    Ref<Object> impact = World::Find("meteor-impact(Clone)");
    ASSERT_TRUE(impact);
    // A meteor falls as far along x and z as it does in height. From {11, 11.4, 11} it comes down
    // at {-0.4, 0, -0.4}.
    EXPECT_LT((impact->Position() - (start - Vec3{1, 1, 1} * start.y)).Length(), 0.01f);
    Seconds(4);
    EXPECT_FALSE(meteor || impact);
  }
}

// ---- waterspouts

class Tornadoes : public Hazards {
 protected:
  void SetUp() override {
    Hazards::SetUp();
    // Switched on after the common SetUp, for the spouts of the scene to do harm in these tests.
    Tornado::isDisabledTornado = false;
    spout = World::Find("Tornado1")->Get<Tornado>();
  }

  // On the x axis, beyond the player.
  void Bring(float distance) {
    // A spout's place is an angle and a distance from the middle of the sea, less OFFSET. The
    // angle counts from the z axis, so Pi / 2 points along x, and the player's own x has to be
    // added to get a distance from her. The frames let the spout move there.
    NewGlobalMap::OFFSET = {};
    spout->globalRootation = Pi / 2;
    spout->globalDistance = Me().Owner().Position().x + distance;
    Frames(4);
  }
  // Sound, funnel and flag must agree at every call, so each use of this checks all three besides
  // giving the answer.
  bool Rages() const {
    bool isSeen = World::Find("Funnel")->Get<MeshRenderer>()->IsEnabled();
    EXPECT_EQ(spout->Mysound->IsPlaying(), isSeen);
    EXPECT_EQ(spout->showed, isSeen);
    return isSeen;
  }
  // Looks after every frame, as a flash may be over within a few. The range of 20 tells it from
  // other lights in the pool.
  static bool FlashesWithin(int frames) {
    auto isLit = [](const Ref<Light>& light) { return light->IsEnabled() && light->range == 20; };
    for (; frames > 0; --frames) {
      Frames(1);
      if (std::ranges::any_of(V_light::PointLight, isLit)) return true;
    }
    return false;
  }

  Ref<Tornado> spout;
};

TEST_F(Tornadoes, CircleTheSeasOwnMiddleEachItsWayEvenUnderTheMap) {
  Ref<Tornado> other = World::Find("Tornado2")->Get<Tornado>();
  EXPECT_NEAR((spout->Owner().Position() + NewGlobalMap::OFFSET).Length(), 200, 0.01);
  EXPECT_NEAR((other->Owner().Position() + NewGlobalMap::OFFSET).Length(), 350, 0.01);
  EXPECT_FALSE(Rages());

  NewGlobalMap::MapShowed = true;
  NewGlobalMap::OFFSET = {30, 0, -40};
  // The two start on either side of the full turn and run opposite ways, at 0.002 a second. Five
  // seconds carry each across it, which shows that both angles wrap: one past 2 Pi to 0.005, the
  // other below 0.
  spout->globalRootation = 2 * Pi - 0.005f;
  other->globalRootation = 0.005f;
  Seconds(5);
  EXPECT_NEAR(spout->globalRootation, 0.005, 2e-4);
  EXPECT_NEAR(other->globalRootation, 2 * Pi - 0.005, 2e-4);
  // At 0.005 the sine gives 200 * 0.005 = 1 along x, and the offset of {30, 0, -40} is then taken
  // off.
  EXPECT_LT((spout->Owner().Position() - Vec3{1 - 30, 0, 200 + 40}).Length(), 0.05f);
}

TEST_F(Tornadoes, DoNotShowWhereTheSceneHasPutThem) {
  // It is copied right onto the player, where it would be heard at once if it went by its place in
  // the scene. It must move out to its distance of 200 before it judges who is near.
  Ref<Tornado> fresh = Put("hazards/tornado", Beside(0, 0))->Get<Tornado>();
  fresh->globalDistance = 200;
  Frames(5);
  EXPECT_EQ(fresh->Mysound->Starts(), 0);
}

TEST_F(Tornadoes, NeverWaitWhereAShipComesOutOfTheChart) {
  NewGlobalMap::singletone->ShowMap(true, {}, false);
  while (!Now::Map()) Frames(1);
  Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual * NewGlobalMap::SCALE_COORD;
  // The spout is put exactly on the point where the ship will come out of the chart, by turning
  // that point into angle and distance. It has to make way by itself.
  spout->globalDistance = ship.Length();
  spout->globalRootation = std::atan2(ship.x, ship.z);
  CloseChart();
  Seconds(3);
  EXPECT_FALSE(Rages());
  EXPECT_EQ(Me().parus_HP, Me().Max_HP_parus);
}

TEST_F(Tornadoes, WarnWhoeverComesNear) {
  // The warning begins between 22 and 18, well outside the reach of the harm, so the sails are
  // still full when it comes.
  Bring(22);
  Seconds(1);
  EXPECT_EQ(ToastsOf(Assets::Load<Sprite>("icons/storm")), 0);
  Bring(18);
  Seconds(1);
  EXPECT_EQ(ToastsOf(Assets::Load<Sprite>("icons/storm")), 1);
  EXPECT_EQ(Me().parus_HP, Me().Max_HP_parus);
}

TEST_F(Tornadoes, RageOnlyNearThePlayerAndNeverInALesson) {
  // The limit lies between 60 and 58. That flashes do come near her is shown further down, or
  // their absence here would prove nothing.
  Bring(60);
  EXPECT_FALSE(FlashesWithin(90));
  EXPECT_FALSE(Rages());

  Bring(58);
  EXPECT_TRUE(Rages());
  EXPECT_TRUE(FlashesWithin(40));

  // Disabled, the spout neither shows nor harms, though a ship lies right in it; enabled again, it
  // does both within half a second.
  Tornado::isDisabledTornado = true;
  Ship& ship = Friend(20);
  Bring(20);
  Seconds(1);
  EXPECT_FALSE(Rages());
  EXPECT_EQ(PoolsOf(ship), Whole);
  Tornado::isDisabledTornado = false;
  Seconds(0.5);
  EXPECT_TRUE(Rages());
  EXPECT_NE(PoolsOf(ship), Whole);

  Bring(60);
  EXPECT_FALSE(Rages());
  // Sprays already in the air may still run for some time after the funnel has gone.
  Seconds(7);
  for (const Ref<ParticleSystem>& spray : spout->Owner().GetAllBelow<ParticleSystem>())
    EXPECT_FALSE(spray->IsPlaying());
}

TEST_F(Tornadoes, HarmByTwoRingsAndOnlySailsWhileTheCaptainIsOnFoot) {
  // The spout stands at 30, so the three lie 5.3, 6.9 and 7.3 from its middle. The first is in
  // both rings, the second in the outer one alone, the third just outside.
  Ship &inner = Friend(30 - 5.3f), &outer = Friend(30 + 6.9f), &beyond = Friend(30 - 7.3f);
  struct {
    bool* mode;
    Pools inner, outer;
  } cases[] = {{nullptr, {67, 75, 78}, {97, 80, 93}},
               {&Explore::AbordageMode, {100, 75, 100}, {100, 80, 100}},
               {&Explore::ExploreMode, {100, 75, 100}, {100, 80, 100}},
               {&NewGlobalMap::MapShowed, Whole, Whole}};
  for (const auto& one : cases) {
    // The spout keeps circling and the pools are worn by the case before, so both are set anew.
    Bring(30);
    for (Ship* ship : {&inner, &outer}) Set(*ship, Whole);
    if (one.mode) *one.mode = true;
    // Stops at the first harm, before a second strike can blur the numbers. Under the map none
    // comes, and the 27 frames run out.
    for (int frame = 0; frame < 27 && PoolsOf(inner) == Whole; ++frame) Frames(1);
    EXPECT_EQ(PoolsOf(inner), one.inner);
    EXPECT_EQ(PoolsOf(outer), one.outer);
    EXPECT_EQ(PoolsOf(beyond), Whole);
    if (one.mode) *one.mode = false;
  }
}

TEST_F(Tornadoes, AndMinesWaitWhileThePlayerHasNoShip) {
  Ship& ship = Friend(20);
  Bring(20);
  Ref<MineOnWaves> mine = Lay(ship.Owner().Position(), {});
  // The two are stepped by hand, since whole frames would run the rest of the game without a
  // player's ship as well. She is put back before the test ends. Nothing may be read through the
  // empty reference, and nobody may be harmed meanwhile.
  Ref<Ship> players = std::exchange(B_Core::MyShip, {});
  for (int frame = 0; frame < 60; ++frame) {
    spout->OnStep();
    mine->OnFrame();
  }
  B_Core::MyShip = players;
  EXPECT_EQ(PoolsOf(ship), Whole);
}

}  // namespace
