/*
 * Follows a serpent made of coils through its leaps, its hunt, its bite and its end. Summon
 * replaces the last serpent with a new one at an offset from the player's ship, and keeps its
 * holder, its Ship and its head, which is child 3. Leap steps frames until the head has left Phase
 * 2 and come back to it, and stops early if the head is destroyed, so that a test can act at the
 * moment of a leap.
 */
#include <cmath>
#include <utility>

#include "engine/picture/mesh_renderer.h"
#include "engine/sound/source.h"
#include "game/onfoot/explore.h"
#include "game/ships/monsters/unicorn_part.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/telegraph.h"
#include "tests/ships/battered_test.h"

class SerpentTest : public BatteredTest {
 protected:
  // One roll at 140 degrees a second, about 2.57 seconds.
  static constexpr double Turn = 360 / 140.0;  // seconds

  // The serpent heads for +x, and has not leapt yet.
  void Summon(float x, float z) {
    if (holder) World::DestroyNow(holder);
    Ship::isDisabledAutoShoot = true;
    host = SeaMonsters::Spawn("SYS_unicorn", Beside(x, z));
    holder = host->Owner().Parent();
    head = Coil(3);
  }
  Ref<UNICORN_part> Coil(int index) const { return holder->Child(index)->Get<UNICORN_part>(); }
  Vec3 PlaceOf(int index) const { return holder->Child(index)->Position(); }
  Asset<Mesh> MeshOf(int index) const { return holder->Child(index)->Get<MeshRenderer>()->mesh; }

  // Up to the frame in which the head may leap.
  void Leap(double frame = 1 / 20.0) {
    while (head && head->Phase == 2) Frames(1, frame);
    while (head && head->Phase != 2) Frames(1, frame);
  }

  Ref<Object> holder;
  Ref<Ship> host;
  Ref<UNICORN_part> head;
};

TEST_F(SerpentTest, EachCoilTakesThePlaceOfTheOneBeforeItAndNoArchIsMissing) {
  Summon(-20, 8);
  Leap();
  for (double frame : {1 / 60.0, 1 / 144.0, 1 / 7.0}) {
    // The places are noted before the leap, since afterwards coil i must lie where coil i + 1 was.
    // Frames of 1/144 and of 1/7 second must land equally well.
    const Vec3 before[] = {PlaceOf(1), PlaceOf(2), PlaceOf(3)};
    Leap(frame);
    for (int i = 0; i < 3; ++i) EXPECT_LT((PlaceOf(i) - before[i]).Length(), 1e-3f);
    EXPECT_NEAR((PlaceOf(3) - PlaceOf(2)).Length(), 2.5f, 0.04f);
    EXPECT_NEAR(PlaceOf(3).y, -0.38f, 1e-4f);
    EXPECT_LT((host->Owner().Position() - PlaceOf(3)).Length(), 1e-3f);
    EXPECT_EQ(MeshOf(0), Coil(0)->BACK);
    EXPECT_EQ(MeshOf(3), head->HEAD);
  }
}

TEST_F(SerpentTest, TurnsTheMoreTheFurtherItsPreyIsToTheSide) {
  // In a boarding fight it does not wobble, and keeps so many degrees off the line.
  constexpr float offLine = 90 - RadToDeg;
  const struct { float toTheRight, turn; } cases[] = {{5, 0}, {12, 10}, {-17, -25}, {30, 45}, {-150, -45}};
  for (auto [toTheRight, turn] : cases) {
    // The serpent is put at minus this offset, which gives the ship the wanted bearing from it.
    // The expected turns grow with the angle, 10 for 12 degrees and 25 for 17, and end at 45 on
    // either side.
    Vec3 toPrey = Quat::Yaw(toTheRight + offLine) * Right * 20;
    Summon(-toPrey.x, -toPrey.z);
    Explore::AbordageMode = true;
    Leap();
    EXPECT_NEAR(head->RotOnEnemGRAD, turn, 0.01f) << toTheRight;
  }
}

TEST_F(SerpentTest, RollsOnTheSpotWithoutPrey) {
  Summon(-40, 0);
  Vec3 lair = PlaceOf(3);
  Leap();
  Seconds(0.75 * Turn);
  EXPECT_EQ(MeshOf(3), head->HEADHALF);
  EXPECT_EQ(MeshOf(0), Coil(0)->HALFBACK);
  Leap();
  EXPECT_EQ(PlaceOf(3), lair);
}

TEST_F(SerpentTest, TurnsOnWhoeverChasesItWhileItIsAfterAnother) {
  constexpr float away = 16, behind = 4;
  auto ahead = [](float distance) { return Me().Owner().ToWorld({0, 0, -distance}) - Beside(0, 0); };
  // The other ship lies 20 ahead and the serpent 16, so its prey is 4 away from it and its pursuer
  // 16. It must stay beyond 12 for seven seconds, and then come within 8.
  Vec3 beast = ahead(away), other = ahead(away + behind);
  Summon(beast.x, beast.z);
  Ref<Ship> prey = Spawn(100, other.x, other.z);
  auto distance = [&] { return (PlaceOf(3) - Me().Owner().Position()).Length(); };
  Seconds(7);
  EXPECT_GT(distance(), away - behind);
  float nearest = away;
  for (int second = 0; second < 20; ++second, nearest = std::min(nearest, distance())) Seconds(1);
  EXPECT_LT(nearest, away / 2);
}

// He had sailed round and round it, and was never bitten.
TEST_F(SerpentTest, BitesWhoeverCirclesUnderFullCanvasNowAndThen) {
  constexpr float pace = 1.6f, seconds = 80, frame = 1 / 20.0f;
  const Vec3 middle = Me().Owner().Position() * Vec3{1, 0, 1};
  for (float radius : {7.0f, 11.0f}) {
    Summon(0, 0);
    Me().SetFullHP(10000, 10000, 10000);
    int bites = 0, hull = Me().case_HP;
    for (float angle = 0; angle < seconds * pace / radius; angle += frame * pace / radius) {
      const Vec3 out{std::cos(angle), 0, std::sin(angle)};
      Me().Owner().SetPosition(middle + out * radius);
      // The velocity is the tangent of the circle, so it agrees with the positions set by hand: at
      // 1.6 units a second a frame of 1/20 second moves her 0.08 units.
      Me().rigidBody->velocity = Vec3{-out.z, 0, out.x} * pace;
      Frames(1, frame);
      const int before = std::exchange(hull, Me().case_HP.Get());
      bites += hull < before;
    }
    EXPECT_GE(bites, 2) << radius;
    EXPECT_LE(bites, 12) << radius;
  }
}

TEST_F(SerpentTest, BitesWhatIsUnderItsHeadUntilItIsBeaten) {
  Summon(-2.5f, 0);
  Leap();
  // The hull is filled after the first leap, so that the loss measured over the next roll is a
  // single bite of 30, less her defence.
  Me().SetFullHP(600, 500, 80);
  Seconds(Turn - 0.05);
  EXPECT_EQ(Me().case_HP.Get(), 600 - Me().GetDmgCaseWithDefence(30));
  EXPECT_EQ(host->case_HP.Get(), host->Max_HP_case.Get());

  host->case_HP = 0;
  Frames(2);
  EXPECT_FALSE(head->Bite->GetVisiblity);
}

TEST_F(SerpentTest, DivesAwayWhenBeatenWithOrWithoutAWitness) {
  for (float away : {-10.0f, -60.0f}) {
    Summon(away, 3);
    Leap();
    host->case_HP = 0;
    Leap();
    EXPECT_TRUE(head->Death->IsPlaying());
    // The sound is stopped by hand so that a second start would show at the next leap: it must
    // play once.
    head->Death->Stop();
    Leap();
    EXPECT_FALSE(head->Death->IsPlaying());
    EXPECT_NEAR(PlaceOf(3).y, -1.1f, 0.01f);
    for (const Ref<UNICORN_part>& coil : head->parts) EXPECT_FALSE(coil->Get<MeshRenderer>()->IsEnabled());
    Seconds(6.1 * Turn);
    EXPECT_FALSE(holder || host) << away;
  }
}
