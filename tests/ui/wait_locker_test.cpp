/*
 * Covers the game with the one WaitLocker and checks what gets through, when the lock ends and
 * what becomes of the sound. The lock and the pause of the listener are shared, so each case has
 * to undo what it shows.
 */
#include "game/ui/wait_locker.h"

#include "engine/input/keys.h"
#include "engine/interface/interface.h"
#include "engine/sound/source.h"
#include "game/core/v_core.h"
#include "game/ships/ship_state.h"
#include "tests/control/helm_test.h"

namespace {

class Waiting : public HelmTest {
 protected:
  WaitLocker& locker = *WaitLocker::Instance;
};

}  // namespace

TEST_F(Waiting, KeepsHandsAndKeysOffTheGameAndEndsByItselfInAPauseToo) {
  Ref<Object> sails = World::Find("ToggleSails");
  locker.Show();
  Frames(1);
  Press(Keys::Escape);
  EXPECT_FALSE(V_Core::Pause);
  EXPECT_FALSE(Interface::FindTap(*sails));
  Press('w');
  EXPECT_EQ(Mine().Ship_TargetSpeed, 0);
  V_Core::Pause = true;
  // A frame of 29 leaves the lock standing and little more than 1 ends it, with Pause set
  // throughout.
  Frames(1, 29);
  EXPECT_TRUE(locker.IsShown());
  Frames(1);
  Frames(1, 1);
  EXPECT_FALSE(locker.IsShown());
}

TEST_F(Waiting, IsSilentWhileItIsBlackAndLeavesThePlayersVolumesAlone) {
  float volume = Settings().soundVolume;
  locker.ShowBlack();
  locker.ShowBlack();
  locker.Show();
  EXPECT_TRUE(SoundListener::paused);
  EXPECT_EQ(Settings().soundVolume, volume);
  // One Hide undoes two calls of ShowBlack and one of Show, so calls are not counted.
  locker.Hide();
  EXPECT_FALSE(SoundListener::paused);
  locker.ShowBlack();
  // The pause of the listener is static and would outlast the lock if its end did not lift it.
  World::DestroyNow(Ref<Object>(locker.Owner()));
  EXPECT_FALSE(SoundListener::paused);
}
