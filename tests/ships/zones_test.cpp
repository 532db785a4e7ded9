/*
 * Checks aim zones by the band a point falls in, by the ships they list or hurt, and by when they
 * are drawn. ZoneRules is asked directly with offsets, while most other tests set bare ships and
 * zones around a point far from the player. Zones fill their lists and strike as frames run, so a
 * test changes something, lets frames pass and then looks at MyTargets or HP.
 */
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"

#include "engine/interface/graphic.h"
#include "engine/sea/sea_patch.h"
#include "game/control/new_controlling.h"
#include "game/ships/sea_signs.h"
#include "game/ships/zone_rules.h"
#include "game/ui/hud_panels.h"
#include "tests/ships/fleet_test.h"

namespace {

constexpr int Outside = -1;

class Zones : public FleetTest {
 protected:
  // Far from the player, whose ship it would list.
  static constexpr float Away = 60;

  // The frame runs before the values are set, so nothing the ship does in its first frame can
  // overwrite them. With 500 HP and no defence, hits can be reckoned whole: six of 10 leave 440.
  static Ref<Ship> Post(int faction, float x, float z = 0) {
    Ref<Ship> ship = Bare(0, true, Away + x, z);
    Frames(1);
    ship->FracIndex = faction;
    ship->SetFullHP(500, 500, 500);
    ship->DefenceCase = ship->DefenceParus = ship->DefenceTeam = 0;
    return ship;
  }
  static Ref<Telegraph> Circle(float radius) {
    Ref<Telegraph> zone = B_Core::MySelf->NewAimZone();
    zone->Owner().SetPosition(Beside(Away, 0));
    zone->SetParams_Circle(radius);
    return zone;
  }
  // A list shows a change only after a new scan, so this goes between moving or changing something
  // and reading MyTargets.
  static void Scan() { Frames(17); }

  using Listed = std::array<Ref<Ship>, 3>;
  static const Listed& In(const Ref<Telegraph>& zone) { return zone->MyTargets; }
};

// Bearings turn like a compass: 0 degrees gives {0, distance} and 90 gives {distance, 0}.
Vec2 Towards(float degrees, float distance) {
  return Vec2{std::sin(degrees * DegToRad), std::cos(degrees * DegToRad)} * distance;
}

}  // namespace

TEST_F(Zones, AConeOpensToBothSidesAndAcrossNorth) {
  struct {
    float yaw, bearing, distance;
    int band;
  } cases[] = {{0, 0, 2.9f, 0},       {0, 0, 3.1f, 1},      {0, 0, 5.9f, 1},         {0, 0, 6.1f, 2},
               {0, 0, 9.1f, Outside}, {0, 180, 2, Outside}, {0, 0, 0.005f, Outside}, {90, 109, 5, 1},
               {90, 111, 5, Outside}, {90, 71, 5, 1},       {90, 69, 5, Outside},    {350, 5, 5, 1},
               {-175, 170, 5, 1},     {350, 15, 5, Outside}};
  for (auto& c : cases) {
    // Length 9 makes bands that end at 3, 6 and 9, and 20 degrees is open to each side: at yaw 90
    // a bearing of 109 is in and 111 is out. Differences must wrap, since yaw 350 and bearing 5
    // are only 15 apart. A point almost on the tip has no direction, and counts as outside.
    auto band = ZoneRules::BandInCone(Towards(c.bearing, c.distance), c.yaw * DegToRad, 9, 20 * DegToRad);
    EXPECT_EQ(band.value_or(Outside), c.band) << c.yaw << " " << c.bearing << " " << c.distance;
  }
}

TEST_F(Zones, ALaneCatchesWhatTouchesItInEveryDirection) {
  struct {
    float ahead, aside;
    int band;
  } cases[] = {{2.8f, 0, 0},       {3.2f, 0, 1},        {5.8f, 0, 1},   {6.2f, 0, 2},
               {9.2f, 0, Outside}, {-0.2f, 0, Outside}, {2, 1.7f, 0},   {2, -1.7f, 0},
               {2, 1.9f, Outside}, {2, -1.9f, Outside}, {8.8f, 1.5f, 2}};
  for (float yaw : {0.0f, 37.0f, 90.0f, 180.0f, -115.0f})
    for (auto& c : cases) {
      // The table is turned with the lane, so one set of numbers must hold at each yaw. A point
      // 1.7 aside is in and 1.9 is out, the same on both sides.
      Vec2 offset = Towards(yaw, c.ahead) + Towards(yaw + 90, c.aside);
      EXPECT_EQ(ZoneRules::BandInLane(offset, yaw * DegToRad, 9, 3).value_or(Outside), c.band)
          << yaw << " " << c.ahead << " " << c.aside;
    }
}

TEST_F(Zones, ArePlainWhileSomethingHangsOnThem) {
  Ref<Ship> enemy = Post(105, 4), friendly = Post(Me().FracIndex, 6);
  Ref<Telegraph> zone = Circle(3);
  EXPECT_TRUE(SeaSigns::IsPlain(*zone));
  auto isPlain = [](Telegraph& cone, std::array<Ref<Ship>, 3> ships) {
    // No frame runs between this and IsPlain, so no scan can replace the list set by hand.
    cone.MyTargets = {ships};
    return SeaSigns::IsPlain(cone);
  };
  Telegraph &his = *Spawn(105)->left.Telegraph_, &players = *Me().left.Telegraph_;
  EXPECT_FALSE(isPlain(his, {friendly}));
  EXPECT_TRUE(isPlain(his, {friendly, Me()}));
  EXPECT_FALSE(isPlain(players, {friendly}));
  EXPECT_TRUE(isPlain(players, {friendly, enemy}));
}

TEST_F(Zones, ListTheFirstThreeThatMayBeShotAtAndNotTheNearest) {
  Ref<Ship> owner = Post(5, -8), neutral = Post(55, -6), ghost = Post(105, -4);
  Post(105, 11);
  // Posted from far to near, so the order of posting and the order of distance disagree: a list
  // sorted by distance would begin with the ship at 2. The one at 11 is beyond the radius of 10,
  // and the ghost is passed over because it cannot be targeted.
  Ref<Ship> far = Post(56, 8), middle = Post(105, 6), near = Post(205, 4), nearest = Post(105, 2);
  ghost->canBeTargeted = false;
  Ref<Telegraph> zone = Circle(10);
  Scan();
  EXPECT_EQ(In(zone), (Listed{owner, neutral, far})) << "without an owner it knows no sides";
  zone->SetOwner(owner);
  Scan();
  EXPECT_EQ(In(zone), (Listed{far, middle, near}));
  far->DEFEATED = true;
  World::Destroy(Ref<Object>(middle->Owner()));
  Scan();
  EXPECT_EQ(In(zone), (Listed{near, nearest, nullptr}));
}

TEST_F(Zones, ALeaningConeLiesLevelAndIsTwoDegreesWiderThanItSays) {
  // The zone says 10 degrees, yet 11.5 is in and 12.5 is out. Of its three angles only the heading
  // of 90 may count; the lean must not shorten its reach, so a ship about 4.1 away is still in
  // band 1 of 9.
  Ref<Ship> inside = Post(105, 4, 4 * std::tan(11.5f * DegToRad));
  Post(105, 7, -7 * std::tan(12.5f * DegToRad));
  Ref<Telegraph> zone = B_Core::MySelf->NewAimZone();
  zone->Owner().SetPosition(Beside(Away, 0));
  zone->Owner().SetEuler({40, 90, 25});
  zone->SetParams_Cone(9, 10);
  Scan();
  EXPECT_EQ(In(zone), (Listed{inside, nullptr, nullptr}));
  EXPECT_EQ(zone->MyTargZone[0], 1);
}

TEST_F(Zones, ALaneListsOnlyWhileItIsShownAndAllowed) {
  Ref<Ship> ship = Post(105, 0, 4);
  Ref<Telegraph> lane = Circle(0);
  lane->Linear = true;
  lane->SetParams_Line(9, 30);
  auto lists = [&] { return Scan(), lane->MyTargets[0] == ship; };
  EXPECT_FALSE(lists());
  lane->SetVisible(true);
  EXPECT_TRUE(lists());
  lane->AllowShow(false);
  lane->SetVisible(true);
  EXPECT_FALSE(lists());
  // SetVisible(true) was called while showing was forbidden. It is remembered, so permission alone
  // brings the list back.
  lane->AllowShow(true);
  EXPECT_TRUE(lists());
}

TEST_F(Zones, TheCaptainsGunsFireAtWhomHeMeansButSoonerAtOneThatIsMuchNearer) {
  Ref<Ship> meant = Post(105, 0, 7), near = Post(105, 0, 5);
  NewControlling::singletone->SetEnabled(false);
  Ref<Telegraph> lane = Circle(0);
  lane->Linear = true;
  lane->SetParams_Line(9, 30);
  Frames(1);
  lane->SetVisible(true);
  Scan();
  EXPECT_EQ(In(lane), (Listed{near, meant, nullptr}));
  HelmState::Opponent = meant;
  Scan();
  EXPECT_EQ(In(lane), (Listed{meant, near, nullptr}));
  // At 5 against 7 the chosen opponent still goes first; at 2 against 7 the nearer ship takes his
  // place.
  near->Owner().SetPosition(Beside(Away, 2));
  Scan();
  EXPECT_EQ(In(lane), (Listed{near, meant, nullptr}));
}

TEST_F(Zones, AStrikeWarnsThenHurtsOnItsScheduleAndSparesItsBearer) {
  Ref<Ship> monster = Post(105, 0), victim = Post(105, 1.5f), bystander = Post(105, 3);
  Ref<Telegraph> zone = Circle(2);
  zone->Owner().SetParent(monster->MyShootTargets);
  zone->WithDamage = true;
  zone->DmgCase = 10, zone->DmgPars = 5, zone->DmgTeam = 1;
  // Each time lies just under a whole number of frames, so rounding cannot move a hit. The first
  // comes at frame 60, as 59 frames are 0.983 seconds, then one every 30. The fourth would be due
  // at 2.5 seconds, after the end at 2.19.
  zone->DmgStartAfterSec = 0.99f, zone->DmgFrecSec = 0.49f, zone->DmgEndAfterSec = 2.19f;
  int impacts = 0;
  zone->DmgStartAditionalFunc = {zone, [&] { ++impacts; }};
  Frames(90);
  EXPECT_EQ(victim->case_HP, 500) << "a hidden zone is harmless";

  for (int use : {1, 2}) {
    zone->DmdDestroyAfter = use == 2;
    zone->SetVisible(true);
    std::vector<int> hurts;
    for (int frame = 1; frame < 200; ++frame) {
      int before = victim->case_HP;
      Frames(1);
      if (victim->case_HP != before) hurts.push_back(frame);
    }
    EXPECT_EQ(hurts, (std::vector{60, 90, 120})) << use;
    EXPECT_EQ(impacts, use);
  }
  EXPECT_FALSE(zone);
  // Two uses of three hits each take 60, 30 and 6 from the 500. The victim shares the bearer's
  // faction and is hurt all the same.
  EXPECT_EQ((std::array<int, 3>{victim->case_HP, victim->parus_HP, victim->team_HP}),
            (std::array{440, 470, 494}));
  EXPECT_EQ(monster->case_HP + bystander->case_HP, 1000);
}

TEST_F(Zones, LanesLieOnTheWaterAllThroughAFightAndConesWhileTheyAreShown) {
  // The frames run before the look, so each call also gives the picture time to follow the last
  // change.
  auto isDrawn = [](const Ref<Telegraph>& zone) { return Frames(45), zone->Get<SeaPatch>()->IsEnabled(); };
  Ref<Telegraph> lane = Me().left.Telegraph_, circle = Circle(1);
  EXPECT_FALSE(isDrawn(lane) || isDrawn(circle));
  circle->SetVisible(true);
  EXPECT_TRUE(isDrawn(circle));
  HudPanels::ToggleUiDisplay();
  EXPECT_TRUE(!isDrawn(circle) && circle->GetVisiblity) << "a picture without the HUD changes no fight";
  HudPanels::ToggleUiDisplay();
  EXPECT_TRUE(isDrawn(circle));
  circle->SetVisible(false);
  EXPECT_FALSE(isDrawn(circle));

  Ref<Ship> enemy = Spawn(105, 0, 15);
  Me().left.AUTO_reload = -60;
  EXPECT_TRUE(isDrawn(lane) && !lane->GetVisiblity);
  lane->AllowShow(false);
  EXPECT_FALSE(isDrawn(lane));
  lane->AllowShow(true);
  EXPECT_TRUE(isDrawn(lane));
  World::Destroy(Ref<Object>(enemy->Owner()));
  EXPECT_FALSE(isDrawn(lane));
}

TEST_F(Zones, TheRingOnATargetDoesNotBlinkAndGoesWithIt) {
  Ship::isDisabledAutoShoot = Ship::isDisabledEnemyFiring = true;
  Me().Owner().SetRotation({});
  Me().left.AUTO_reload = 60;
  Ref<Ship> enemy = Spawn(105, 5, 0);
  Frames(90);
  const Object& ring = enemy->PrecisionImage()->Owner();
  // The loop's step runs one frame between looks, so a ring that went out for a single frame would
  // be caught.
  for (int frame = 0; frame < 40; ++frame, Frames(1)) ASSERT_TRUE(ring.IsActive()) << frame;
  enemy->Owner().SetPosition(Beside(5, 5));
  Frames(120);
  EXPECT_FALSE(ring.IsActive());
}
