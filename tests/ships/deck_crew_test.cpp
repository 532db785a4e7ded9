/*
 * Checks the crew that the player's ship draws as particles on its deck. The fixture starts the
 * game at sea, runs two frames and keeps the ship's officers. The tests then change the crew's
 * strength, its visibility or the camera, run it on and read the living particles back. A
 * particle's remaining life tells both whether a man stands and which picture he shows.
 */
#include "engine/picture/particles.h"
#include "game/control/auto_camera.h"
#include "game/control/v_camera.h"
#include "game/ships/b_core.h"
#include "game/ships/pfx_officers.h"
#include "game/ships/pirate_on_ship.h"
#include "game/ships/ship.h"
#include "tests/game_test.h"

namespace {

class DeckCrewTest : public GameTest {
 protected:
  DeckCrewTest() {
    atSea = true;
    Start();
    Frames(2);
    crew = B_Core::MyShip->Officers1;
  }

  std::vector<Particle>& Men() const { return crew->Get<ParticleSystem>()->Living(); }
  int Standing() const {
    return static_cast<int>(std::ranges::count_if(Men(), [](const Particle& man) { return man.left >= 5; }));
  }

  Ref<PFX_Officers> crew;
};

TEST_F(DeckCrewTest, MenFallWithTheCrewsStrengthAndComeBackWithIt) {
  int all = Standing();
  ASSERT_GT(all, 4);
  // The expected counts round up: with 7 men, half strength leaves 4 and a tenth leaves 1.
  for (auto [share, men] : {std::pair{0.5f, (all + 1) / 2}, {0.1f, (all + 9) / 10}, {1.0f, all}}) {
    crew->PercentHP = share;
    // Longer than the two seconds that a missing man has left.
    Frames(12, 0.25);
    EXPECT_EQ(Standing(), men) << share;
  }
}

TEST_F(DeckCrewTest, TheSameMenAreBackAfterTheyWereHidden) {
  std::vector<Particle> before = Men();
  crew->Owner().SetActive(false);
  Frames(2);
  crew->Owner().SetActive(true);
  Frames(1);
  EXPECT_TRUE(std::ranges::equal(before, Men(), [](const Particle& a, const Particle& b) {
    return a.position == b.position && a.look == b.look;
  }));
}

TEST_F(DeckCrewTest, TenDegreesOfTheCameraAreOnePicture) {
  const struct {
    float yaw;
    int sway, picture;
  } cases[] = {{5, 0, 13}, {15, 0, 12}, {95, 0, 40}, {355, 0, 14}, {355, 3, 17}, {355, -15, 35}};
  // The pictures run from 5 to 40 and wrap. At yaw 355 a sway of -15 takes 14 to -1, which becomes
  // 35.
  for (auto [yaw, sway, picture] : cases) {
    Auto_camera::singletone->MainCamera->Owner().SetEuler({20, yaw, 0});
    PFX_Officers::angle[1] = sway;
    crew->OnLate();
    EXPECT_EQ(Truncate(Men()[1].left), picture) << yaw << " " << sway;
  }
}

TEST_F(DeckCrewTest, TheCaptainLooksAboutWithoutAJerk) {
  B_Core::MyShip->PirateOnShip_->SetActive(true);
  Object& head = *B_Core::MyShip->PirateOnShip_->Get<PirateOnShip>()->Head;
  float last = 0, farthest = 0;
  for (int frame = 0; frame < 900; ++frame) {
    Frames(1, 1 / 30.0);
    float turn = SignedDegrees(head.LocalEuler().z);
    ASSERT_LT(std::fabs(turn - last), 7);
    // The turn is stored in last here, after the check above has compared it with the frame
    // before.
    farthest = std::max(farthest, std::fabs(last = turn));
  }
  EXPECT_GT(farthest, 10);
  EXPECT_LE(farthest, 50);
}

}  // namespace
