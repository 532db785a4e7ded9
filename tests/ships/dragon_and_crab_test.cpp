/*
 * Stages hunts between one sea monster and one anchored ship, and times what the monster does.
 * Meet puts both in place, and Until then runs frames up to a wanted moment and returns the
 * seconds it took. Since each wait starts where the last one ended, the numbers in a test form one
 * timeline, and a step put in between shifts those after it. The template holds what dragon and
 * crab share, such as the checks of a blow and of a death.
 */
#include "engine/picture/light.h"
#include "engine/picture/particles.h"
#include "engine/scene/animation.h"
#include "engine/sound/source.h"
#include "game/ships/monsters/crab_ai.h"
#include "game/ships/monsters/dragon_ai.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"
#include "tests/ships/fleet_test.h"

namespace {

// The beast and its prey lie far from the player, and the prey stays where it is put.
template <class Beast>
class HuntTest : public FleetTest {
 protected:
  static constexpr float Far = 20;

  void Meet(const char* classId, float x, float z) {
    beast = SeaMonsters::Spawn(classId, Beside(Far, 0))->Get<Beast>();
    // The offsets are counted from the beast, because Anchored adds Far to x itself.
    prey = Anchored(x, z);
    Frames(1);
  }
  static Ref<Ship> Anchored(float x, float z) {
    Ref<Ship> ship = Spawn(105, Far + x, z);
    ship->Get<Body>()->kinematic = true;
    return ship;
  }
  static void Seconds(float seconds) { Frames(RoundEven(seconds * 60)); }
  // In seconds.
  static float Until(auto holds) {
    int frames = 0;
    // Stops after 1800 frames, which is 30 seconds. The check below then fails, but the test goes
    // on. That check calls the condition once more, so a condition with side effects must bear
    // being repeated.
    for (; !holds() && frames < 1800; ++frames) Frames(1);
    EXPECT_TRUE(holds());
    return static_cast<float>(frames) / 60;
  }

  // Height is left out, so a raised limb can be compared with the zone on the water.
  static float Apart(const Object& a, const Object& b) {
    Vec3 way = a.Position() - b.Position();
    return Vec2{way.x, way.z}.Length();
  }
  float ToPrey() const { return Apart(beast->Owner(), prey->Owner()); }
  std::string Clip() const { return beast->MyAnim->Playing(); }
  void SendPreyAway() const { prey->Owner().SetPosition(Beside(Far, 20)); }

  // From the zone's first moment: it hurts once, when that limb is on the water in its middle.
  void ExpectBlow(const char* limb, float seconds) {
    ASSERT_TRUE(beast->Attack->GetVisiblity);
    // A burning ship would lose hull by itself, and that loss would be taken for the blow.
    prey->FireOnShip = false;
    int hull = prey->case_HP;
    EXPECT_NEAR(Until([&] { return prey->case_HP < hull; }), seconds, 0.05f);
    Object& hand = *World::Find(limb);
    EXPECT_LT(Apart(hand, beast->Attack->Owner()), 0.45f);
    EXPECT_LT(hand.Position().y, 0.2f);
    // The hull is read again after the blow, so that any second loss in the next second shows.
    hull = prey->case_HP;
    Frames(3);
    EXPECT_TRUE(World::Find("splash-epic(Clone)"));
    Seconds(1);
    EXPECT_FALSE(beast->Attack->GetVisiblity);
    EXPECT_EQ(prey->case_HP, hull);
  }

  // In the middle of a blow, which then never falls.
  void ExpectDeath(const char* clip) {
    // With the fire out, the hull can stay unchanged to the end only if the blow under way is
    // called off.
    prey->FireOnShip = false;
    int hull = prey->case_HP;
    beast->MyShip->case_HP.Set(0);
    Frames(3);
    EXPECT_EQ(Clip(), clip);
    EXPECT_TRUE(beast->DeathSound->IsPlaying());
    Until([&] { return !beast; });
    EXPECT_EQ(prey->case_HP, hull);
  }

  Ref<Beast> beast;
  Ref<Ship> prey;
};

class DragonTest : public HuntTest<Dragon_AI> {
 protected:
  void MeetDragon(float x, float z) { Meet("SYS_dragon", x, z); }
  bool Breathes() const { return beast->PFXfire[0]->emits && beast->FireLight->Owner().IsActive(); }
  void UntilHand() {
    // Waits for the command and not for the clip, so that the death comes while the attack is
    // under way.
    Until([&] { return beast->cmd == Dragon_AI::AttackHand; });
  }
};

class CrabTest : public HuntTest<Crab_AI> {
 protected:
  void MeetCrab(float x, float z) { Meet("SYS_crab", x, z); }
  void UntilClaw() {
    Until([&] { return beast->cmd == Crab_AI::Attacking; });
  }
};

}  // namespace

TEST_F(DragonTest, LeansIntoItsWayToWhatItSees) {
  MeetDragon(0, 20);
  // Sight ends between 13.5 and 14.5 ahead. The last three rows are near enough to be seen, and
  // only the side on which the prey lies decides how the dragon leans.
  const struct {
    float x, z;
    const char* clip;
  } cases[] = {
      {0, 14.5f, "Idle"}, {0, 13.5f, "Move"}, {-8, 3, "MoveLeft"}, {8, 3, "MoveRight"}, {0, 3.1f, "Move"}};
  for (const auto& [x, z, clip] : cases) {
    prey->Owner().SetPosition(Beside(Far + x, z));
    Frames(3);
    EXPECT_EQ(Clip(), clip) << x << ", " << z;
  }
}

TEST_F(DragonTest, ClosesInAndThenBreathesAndStrikesInTurns) {
  MeetDragon(0, 6);
  // These waits follow one another. The dragon needs 4 seconds to come from 6 to 2.82, breathes
  // from 0.52 to 3.5 seconds into its attack, ends the clip at 4.5 and rests half a second before
  // the hand.
  EXPECT_NEAR(Until([&] { return Clip() == "AttackFire"; }), 4, 0.1f);
  EXPECT_NEAR(ToPrey(), 2.82f, 0.03f);
  EXPECT_TRUE(prey->FireOnShip);
  EXPECT_NEAR(Until([&] { return Breathes(); }), 0.52f, 0.05f);
  EXPECT_NEAR(Until([&] { return !Breathes(); }), 2.98f, 0.05f);
  EXPECT_NEAR(Until([&] { return Clip() == "Idle"; }), 1, 0.05f);
  EXPECT_NEAR(Until([&] { return Clip() == "AttackHand"; }), 0.5f, 0.05f);
  ExpectBlow("RightFingers", 1.4f);
  Until([&] { return Clip() == "AttackFire"; });
  UntilHand();
  ExpectDeath("Death");
}

TEST_F(DragonTest, ItsBreathFollowsAShipThatDrawsAway) {
  MeetDragon(1, 2);
  Seconds(1);
  // The prey moves to the other side and farther off while the attack runs, so flames near it
  // prove that the aim is corrected.
  prey->Owner().SetPosition(Beside(Far - 1, 4));
  Seconds(2);
  EXPECT_TRUE(std::ranges::any_of(beast->PFXfire[0]->Living(), [&](const Particle& flame) {
    return (flame.position - prey->Owner().Position()).Length() < 0.5f;
  }));
}

TEST_F(DragonTest, StopsBreathingWhenItsPreySinksThoughAnotherIsNear) {
  MeetDragon(0, 2);
  // Lies about 7 away, within sight, so the dragon has a new target at once. The fire must stop
  // all the same.
  Ref<Ship> next = Anchored(5, 5);
  Until([&] { return Breathes(); });
  prey->case_HP.Set(0);
  Frames(3);
  EXPECT_FALSE(Breathes());
  EXPECT_FALSE(beast->FireAttack->IsPlaying());
  EXPECT_EQ(beast->NearestEnemyShip, next);
}

TEST_F(DragonTest, EndsEitherAttackWhenItsPreyIsGone) {
  MeetDragon(0, 2);
  Until([&] { return Breathes(); });
  SendPreyAway();
  Frames(3);
  EXPECT_FALSE(Breathes());
  EXPECT_EQ(Clip(), "Idle");

  prey->Owner().SetPosition(Beside(Far, 2));
  // The breath that was cut short still counts as its turn, so the hand comes next.
  EXPECT_LT(Until([&] { return Clip() == "AttackHand"; }), 0.6f);
  SendPreyAway();
  // A hand already raised comes down after its usual 1.4 seconds, even though the prey has left.
  EXPECT_NEAR(Until([&] { return beast->attackedByHand; }), 1.4f, 0.05f);
  Until([&] { return Clip() == "Idle"; });
  EXPECT_EQ(beast->WaitForAttackHand, 0);
}

TEST_F(CrabTest, CirclesInAndStrikesWithARestBetween) {
  MeetCrab(4, 0);
  std::vector<std::string> clips;
  Until([&] {
    // Notes each clip once when it changes, so the list shows the order and not the length of the
    // clips.
    if (!Clip().empty() && (clips.empty() || clips.back() != Clip())) clips.push_back(Clip());
    return beast->cmd == Crab_AI::Attacking;
  });
  EXPECT_EQ(clips,
            (std::vector<std::string>{"CRAB_noLoop", "CRAB_Start", "CRAB_MOVE", "CRAB_Fin", "CRAB_Attack"}));
  EXPECT_LT(ToPrey(), 2);
  ExpectBlow("RightThumb", 0.8f);
  Until([&] { return Clip() == "CRAB_noLoop"; });
  UntilClaw();
  ExpectDeath("CRAB_DIE");
}

TEST_F(CrabTest, StandsStillWhenItsPreyIsOutOfSight) {
  MeetCrab(0, -12);
  Until([&] { return Clip() == "CRAB_MOVE"; });
  SendPreyAway();
  Until([&] { return Clip() == "CRAB_Fin"; });
  // The place is taken once the stopping clip has begun. From then on the crab must not drift at
  // all, so the comparison is exact.
  Vec3 place = beast->Owner().Position();
  Seconds(3);
  EXPECT_EQ(beast->Owner().Position(), place);
  EXPECT_EQ(beast->cmd, Crab_AI::Idle);
}

TEST_F(CrabTest, TurnsBackFromLandButNotAgainWithinFourSeconds) {
  MeetCrab(11, 0);
  Seconds(3);
  EXPECT_FALSE(beast->Backward);

  Ref<Object> shoal = Object::Create("Shoal");
  shoal->SetPosition(Beside(Far, 0));
  // The box reaches 10 to each side of the crab's first place, so it also lies under the crab
  // after three seconds of walking.
  shoal->Add<BoxCollider>()->SetSize({20, 0.4f, 20});
  EXPECT_LT(Until([&] { return beast->Backward; }), 0.1f);
  EXPECT_EQ(Clip(), "CRAB_Fin");
  float z = beast->Owner().Position().z;
  // The crab has to stop first, and only the time of walking counts.
  EXPECT_NEAR(Until([&] { return !beast->Backward; }), 4.5f, 0.1f);
  // The prey lies along x, so a gain of 3 in z comes from turning back and not from the hunt.
  EXPECT_GT(beast->Owner().Position().z, z + 3);
}
