/*
 * Checks which topics may be told at which moment of play. The waits are made by adding seconds to
 * the play time in the profile, not by running frames.
 */
#include "game/ui/introductions.h"

#include "game/save/saves_manager.h"
#include "tests/control/helm_test.h"

namespace {

class NewCaptain : public HelmTest {
 protected:
  NewCaptain() {
    Introductions::BeginAnew();
    Play(100);
  }
  static void Play(float seconds) { Profile().analitics.mainGameplayTime += seconds; }
};

}  // namespace

TEST_F(NewCaptain, IsShownTheWaysToWhatHeHasSeenInHarbourBeforeEnemiesCome) {
  Introductions::PutOff();
  Play(10);
  EXPECT_FALSE(Introductions::Tell(Topic::Enemies)) << "he has just seen a market";
  EXPECT_TRUE(Introductions::Tell(Topic::Ways));
  // 55 seconds after the ways were told the minute is not yet over; the ten added below make it
  // 65.
  Play(55);
  EXPECT_FALSE(Introductions::Tell(Topic::Enemies)) << "one new thing in a minute";
  EXPECT_FALSE(Introductions::Tell(Topic::Gifts));
  Play(10);
  EXPECT_FALSE(Introductions::MayTell(Topic::Skills)) << "enemies have waited for longer";
  EXPECT_TRUE(Introductions::Tell(Topic::Enemies));
}
