/*
 * Tests the signs on the chart in a gallery scene: how they answer to finger and key, how they
 * fade, and which of several stacked windows accepts input. The fixture opens the scene and lets
 * half a second pass before a test touches it. Actions write into a string, whose order of words
 * is the order of the calls.
 */
#include "engine/input/input.h"
#include "engine/interface/canvas.h"
#include "engine/interface/interface.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "game/ui/v_ui_sign.h"
#include "tests/core/frames_test.h"

namespace {

class Signs : public FramesTest {
 protected:
  Signs() {
    Scenes::Open("gallery/Signs");
    Seconds(0.5);
  }

  static V_UI_button& Sign(const char* name) { return *World::Find(name)->Get<V_UI_button>(); }
  static void Tap(const V_UI_button& sign) {
    TapPlace place = Interface::FindTap(sign.Owner());
    // A failed assertion leaves only this helper, not the test that called it; the finger is then
    // never put down.
    ASSERT_EQ(place.obstacle, "");
    for (Touch::Phase phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
      InputFeed::Finger(1, phase, place.pixel);
      Frames(1);
    }
  }
};

}  // namespace

TEST_F(Signs, ArePressedByFingerAndByKey) {
  V_UI_button& harbour = Sign("Harbour");
  std::string heard;
  harbour.DelegateAction = {harbour, [&] { heard += "click "; }};
  harbour.DownedDelegateAction = {harbour, [&] { heard += "held "; }};
  harbour.DisabledDelegateAction = {harbour, [&] { heard += "locked "; }};
  Tap(harbour);
  // Press and release get a frame each, so the held action runs twice before the click. The key
  // below goes down and up before a frame has run and gives one "held".
  EXPECT_EQ(heard, "held held click ") << "held for two frames";
  EXPECT_FALSE(harbour.GetCheckedState());
  InputFeed::Key('h', true);
  InputFeed::Key('h', false);
  Frames(2);
  EXPECT_EQ(heard, "held held click held click ");
  EXPECT_TRUE(harbour.GetCheckedState());

  harbour.IsEnable = false;
  Tap(harbour);
  // A disabled sign runs neither the held nor the click action, only the one for disabled signs,
  // and its checked state stays.
  EXPECT_EQ(heard, "held held click held click locked ");
  EXPECT_TRUE(harbour.GetCheckedState());
}

TEST_F(Signs, FadeAwayAndComeBackInTheirOwnColour) {
  V_UI_button& fort = Sign("Fort");
  SpriteRenderer& plate = *fort.Get<SpriteRenderer>();
  Color designed = plate.color;
  fort.SetVisible(false);
  Frames(5);
  EXPECT_TRUE(plate.IsEnabled() && plate.color.a < 1);
  // While it fades the sign is still drawn, but it can no longer be tapped.
  EXPECT_NE(Interface::WhyNotTappable(fort.Owner()), "") << "from the first moment";
  Seconds(0.3);
  EXPECT_FALSE(plate.IsEnabled());
  fort.SetVisible(true);
  Seconds(0.5);
  EXPECT_TRUE(plate.IsEnabled());
  // Fading works on the same colour, so the designed one has to be restored exactly, its alpha
  // included.
  EXPECT_EQ(plate.color, designed);
}

TEST_F(Signs, OfSeveralWindowsTheLastOneIsOpen) {
  Ref<Object> parent = Object::Create("windows");
  std::vector<Ref<CanvasGroup>> windows;
  for (int i = 0; i < 3; ++i) {
    Ref<Object> window = Object::Create("window", parent);
    windows.push_back(window->Add<CanvasGroup>());
    window->Add(*ComponentType::Find("V_disable_Back_windows"));
  }
  auto open = [&] {
    std::string text;
    for (const Ref<CanvasGroup>& window : windows) text += window->interactable ? "1" : "0";
    return text;
  };
  // One digit for each window, 1 if it accepts input: only the last does. Closing one beneath
  // changes nothing; closing the last releases all the others.
  EXPECT_EQ(open(), "001");
  windows[1]->Owner().SetActive(false);
  EXPECT_EQ(open(), "001");
  windows[2]->Owner().SetActive(false);
  EXPECT_EQ(open(), "111");
}
