/*
 * Checks that keys, pad and mouse become the right orders to ship, crew and guns, by pressing them
 * in a running game and reading the ship's and the helm's state. Two parts stand outside that: the
 * command table is compared with the order of its commands and the key slots, and the choice of
 * the next ammunition is worked out on a made-up profile. Much of the state is static, so tests
 * set what they depend on before they press.
 */
#include <set>

#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/sound/sound.h"
#include "engine/sound/source.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/v_core.h"
#include "game/online/v_network.h"
#include "game/outfit/config_panel.h"
#include "game/save/ammunition.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_message.h"
#include "game/world/new_global_map.h"
#include "tests/control/helm_test.h"

using Orders = HelmTest;

// Counts sources, not sounds: the same sound started twice makes 2, and this is how the tests
// notice a repeated call.
static int CountPlaying(Asset<Sound> sound) {
  int count = 0;
  for (SoundSource& source : World::All<SoundSource>()) count += source.sound == sound && source.IsPlaying();
  return count;
}

TEST(CommandTable, StandsInItsOrderAndHasEachKeySlotOnce) {
  std::multiset<int> slots;
  int row = 0;
  for (const CommandRule& rule : Commands::All()) {
    // The row has to equal the command's own number, so a command added in one place and not in
    // the other is caught here.
    EXPECT_EQ(static_cast<int>(rule.command), row++);
    // On foot the same keys do other things.
    if (rule.command < Command::StepAhead) slots.insert({rule.slot, rule.otherSlot});
  }
  // A slot that two commands share counts 2 and a forgotten one 0, and both fail.
  for (int slot = 0; slot < SaveDataSettings::defaultKeys.Count(); ++slot)
    EXPECT_EQ(slots.count(slot), 1u) << slot;
}

TEST_F(Orders, SailsGoFromSettingToSetting) {
  // From 0.1 more sail gives 0.5 and less gives 0, so a speed between settings goes to the
  // neighbour on that side. The pad has one button, which goes round: from 1 it returns to 0.
  const struct {
    float from, more, less, next;
  } steps[] = {{0, 0.5f, 0, 0.5f}, {0.1f, 0.5f, 0, 0.5f}, {0.5f, 1, 0, 1}, {0.9f, 1, 0, 1}, {1, 1, 0.5f, 0}};
  for (auto [from, more, less, next] : steps) {
    auto after = [from = from](void (*press)(int), int number) {
      // Set back before each press, so the three devices are tried from the same speed and not one
      // after another.
      Mine().Ship_TargetSpeed = from;
      press(number);
      return Mine().Ship_TargetSpeed;
    };
    EXPECT_EQ(after(Press, 'w'), more) << from;
    EXPECT_EQ(after(Press, Keys::Keypad0 + 5), less) << from;
    EXPECT_EQ(after(PressOnPad, Pad::LeftTrigger), next) << from;
  }
}

TEST_F(Orders, FollowTheSettingsAndSurviveABrokenPadMap) {
  Settings().keys[0] = 'u';
  // Entries such as 99 and -5 name no usable button. The trigger must then do nothing, and the
  // keys must go on working.
  Settings().gamepadMap = {1, 99, -5, 48};
  Press('w');
  PressOnPad(Pad::LeftTrigger);
  EXPECT_EQ(Mine().Ship_TargetSpeed, 0);
  Press('u');
  EXPECT_EQ(Mine().Ship_TargetSpeed, 0.5f);
}

TEST_F(Orders, AreNotTakenWhileSomethingStandsInTheWay) {
  const struct {
    const char* what;
    void (*set)(bool);
  } obstacles[] = {
      {"a lesson",
       [](bool on) { NewControlling::isDisabledShipSails = NewControlling::isDisabledShipRotation = on; }},
      {"a message",
       [](bool on) { on ? void(V_Message::ShowMessage("ok", "ok")) : V_Message::singletone->Close(); }},
      {"the map", [](bool on) { NewGlobalMap::MapShowed = on; }},
      {"a defeat", [](bool on) { Mine().DEFEATED = on; }},
      {"a prize", [](bool on) { Helm().BoardingResult->SetActive(on); }},
  };
  for (auto [what, set] : obstacles) {
    Mine().Ship_RotationChange = 0;
    set(true);
    // Held down while the next key is pressed, so sails and rudder are both tried against the same
    // obstacle.
    InputFeed::Key('d', true);
    Press('w');
    EXPECT_EQ(Mine().Ship_TargetSpeed, 0) << what;
    EXPECT_EQ(Helm().SpeedToggle_Icon->GetSprite(), Helm().ParusIcon_0) << what;
    EXPECT_EQ(Mine().Ship_RotationChange, 0) << what;
    set(false);
  }
}

TEST_F(Orders, TheRudderGoesOverInHalfASecondAndCreaksOnce) {
  InputFeed::PadAxis(Pad::LeftX, -0.9f);
  Frames(15);
  // A quarter of a second gives half the way over. After 35 frames the half second is past and the
  // rudder is hard over, although the stick stands only at 0.9.
  EXPECT_NEAR(Mine().Ship_RotationChange, -0.5f, 0.01f);
  Frames(20);
  EXPECT_EQ(Mine().Ship_RotationChange, -1);
  EXPECT_EQ(CountPlaying(Helm().ManeurLeft), 1);
  EXPECT_EQ(Helm().shturwal_img->GetSprite(), Helm().whell_blured);
  InputFeed::PadAxis(Pad::LeftX, -0.45f);
  Frames(31);
  EXPECT_NEAR(Mine().Ship_RotationChange, -0.4f, 0.1f) << "as far as the stick";
  // So small a tilt counts as none, and the rudder has to come back to exactly 0.
  InputFeed::PadAxis(Pad::LeftX, -0.1f);
  Frames(31);
  EXPECT_EQ(Mine().Ship_RotationChange, 0);
}

TEST_F(Orders, ARudderButtonIsLetGoWhenItIsHiddenOrLeft) {
  // Asks the interface for a pixel where a tap really reaches the button, so the test does not
  // depend on the layout.
  Vec2 button = Interface::FindTap(*Helm().Arrow2_area).pixel;
  Mouse(button, true);
  EXPECT_TRUE(NewControlling::Pressed_Right);
  Mouse({900, 400}, false);
  EXPECT_FALSE(NewControlling::Pressed_Right);
  Mouse(button, true);
  Helm().Arrow2_area->SetActive(false);
  // No frame runs in between, so hiding the button has to let go of it at once.
  EXPECT_FALSE(NewControlling::Pressed_Right);
}

TEST_F(Orders, TheCrewAnswersOneOrderInTenSeconds) {
  Press('w');
  Press('w');
  // Both presses set more sail, but only the first is answered aloud.
  EXPECT_EQ(CountPlaying(B_Core::MySelf->DeployingSails[0]), 1);
}

TEST_F(Orders, TheGunsTurnOnTheSideThatTheCameraFacesAndNoFurtherThanTheyCan) {
  ConfigPanel::__Rotate_speed = 600;
  ConfigPanel::__Rotate_limit = 15;
  auto hold = [](int key, float look, int frames) {
    // Over the bow would be 180 from the heading, so 170 and -170 look 10 degrees to either side
    // of it and choose the guns of that side.
    V_camera::CurCamera->Rot_Z = Mine().Ship_RotationCurr360 + look;
    InputFeed::Key(key, true);
    Frames(frames);
    InputFeed::Key(key, false);
    Frames(2);
  };
  hold('e', 170, 10);
  hold('q', -170, 30);
  // Ten frames turned these guns by 10, which is one degree a frame. Thirty frames would make 30
  // on the other side, but the limit holds them at 15.
  EXPECT_NEAR(NewControlling::ShootRotationL, 10, 0.01f);
  EXPECT_EQ(NewControlling::ShootRotationR, -15);
}

TEST_F(Orders, NobodyPausesARoom) {
  Press('b');
  EXPECT_TRUE(V_Core::Pause);
  // Lifts the pause before the room is entered, so the last check starts from a running game.
  Press('b');
  V_Network::InRoom = true;
  Press('b');
  EXPECT_FALSE(V_Core::Pause);
}

TEST_F(Orders, AmmunitionGoesRoundAsItIsListed) {
  const List<Tovar>& all = TowarListLoad::singletone->Tovars;
  const Tovar *ball = FindTovar(all, "AmmoB02"), *chain = FindTovar(all, "AmmoK02"),
              *fire = FindTovar(all, "AmmoF01");
  SaveDataProfile profile;
  // The three lists run side by side, one entry to a stack. Stack 2 is empty and stack 3 lies in
  // another place, so neither may be chosen.
  profile.itemProduct = {ball->_SysIndex,  TowarListLoad::Rum->_SysIndex,
                         chain->_SysIndex, fire->_SysIndex,
                         fire->_SysIndex,  chain->_SysIndex};
  profile.itemCount = {5, 5, 0, 5, 5, 5};
  profile.itemWhere = {0, 0, 0, 7, 0, 0};
  // The order here decides, not that of the stacks: after ball comes fire, where 3 is passed over
  // for 4, then chain, where 2 is passed over for 5, then ball again. Backward from ball leads to
  // chain.
  const List<const Tovar*> kinds{ball, fire, chain};
  EXPECT_EQ(NextAmmunitionStack(profile, kinds, nullptr), 0);
  EXPECT_EQ(NextAmmunitionStack(profile, kinds, ball), 4);
  EXPECT_EQ(NextAmmunitionStack(profile, kinds, fire), 5);
  EXPECT_EQ(NextAmmunitionStack(profile, kinds, chain), 0);
  EXPECT_EQ(NextAmmunitionStack(profile, kinds, ball, true), 5);
  profile.itemCount = {5, 5, 0, 5, 0, 0};
  // Ball is the only kind left within reach, and since it is already loaded there is no next
  // stack.
  EXPECT_EQ(NextAmmunitionStack(profile, kinds, ball), -1);
}
