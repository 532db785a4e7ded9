/*
 * Checks the bubble that explains a control: it appears while the control is held, swallows the
 * click that would follow, and goes when the hold ends or the control is switched off. The button
 * is disabled meanwhile and must work again afterwards.
 */
#include "engine/app/screen.h"
#include "engine/interface/control.h"
#include "engine/interface/interface.h"
#include "engine/interface/ui_rect.h"
#include "game/ui/ui_tooltip.h"
#include "tests/control/helm_test.h"

namespace {

class HeldControls : public HelmTest {
 protected:
  static Ref<Object> Bubble() { return World::Find("tooltip(Clone)"); }

  void Hold() {
    // The place is kept so that the test can release and click at the very same pixel.
    place = Interface::FindTap(*sails).pixel;
    Mouse(place, true);
    Frames(60);
  }

  Ref<Object> sails = World::Find("ToggleSails");
  Ref<Button> button = sails->Get<Button>();
  Vec2 place;
};

}  // namespace

TEST_F(HeldControls, AreExplainedAndGiveNoOrder) {
  int clicks = 0;
  button->clicked.Add(button, [&] { ++clicks; });
  Hold();
  ASSERT_TRUE(Bubble());
  Rect area = UiRect::Of(*Bubble())->PixelArea();
  EXPECT_TRUE(area.min.x > 0 && area.min.y > 0 && area.size.x > 100);
  // The bubble starts beyond the pointer's height and so is not covered by it.
  EXPECT_GT(area.min.y, place.y);
  Mouse(place, false);
  Frames(30);
  EXPECT_FALSE(Bubble());
  EXPECT_EQ(clicks, 0);
  Click(place);
  EXPECT_EQ(clicks, 1);
}

TEST_F(HeldControls, LiveOnWhenTheyAreSwitchedOffMeanwhile) {
  Hold();
  EXPECT_FALSE(button->IsEnabled());
  sails->SetActive(false);
  // The hold ends here without a release, and this way out must enable the button too.
  Frames(30);
  EXPECT_FALSE(Bubble());
  sails->SetActive(true);
  EXPECT_TRUE(button->IsEnabled());
}

TEST_F(HeldControls, SpeakAfterATapWhereThatDoesNothingElse) {
  Ref<Object> scrolls = World::Find("XpPointsPanelMobile")->Child("ScrollsBoard");
  scrolls->SetActive(true);
  Frames(1);
  Click(UiRect::Of(*scrolls)->PixelArea().Center());
  Frames(60);
  EXPECT_TRUE(UITooltip::IsShown());
  int clicks = 0;
  button->clicked.Add(button, [&] { ++clicks; });
  // One tap both removes the explanation and reaches the button.
  Click(Interface::FindTap(*sails).pixel);
  EXPECT_FALSE(UITooltip::IsShown());
  EXPECT_EQ(clicks, 1);
}
