/*
 * Shows a bubble of text beside a control, runs some frames and measures in pixels where it came
 * to stand. Explain must come first, since Area reads the bubble that is on the screen then. The
 * last test stands apart and checks how spans of time are written.
 */
#include "game/ui/ui_tooltip.h"

#include "engine/app/screen.h"
#include "engine/base/date.h"
#include "engine/input/keys.h"
#include "engine/interface/bubble.h"
#include "engine/scene/world.h"
#include "game/core/v_core.h"
#include "game/ui/ui1717.h"
#include "tests/control/helm_test.h"

namespace {

class Tooltips : public HelmTest {
 protected:
  static Rect Area() { return World::First<Bubble>()->Rectangle().PixelArea(); }
  void Explain(Vec2 at, V_delegate onClick = {}) {
    // Anchors and pivot share one value, so at {1, 1} the control lies flush in its corner and at
    // {0.5, 0.5} it is centred.
    control->SetPlace({.anchorMin = at, .anchorMax = at, .pivot = at, .size = {60, 60}});
    UITooltip::Show(control, "What stands here is explained at some length, and on several lines.", {}, {},
                    onClick);
    Frames(30);
  }

  Ref<UiRect> control = Object::Create("control", Ui1717::ModalRoot())->Add<UiRect>();
};

}  // namespace

TEST_F(Tooltips, StandOnTheScreenBesideAnyControlUntilATapAnywhere) {
  for (Vec2 at : {Vec2{0, 0}, Vec2{1, 0}, Vec2{0.5f, 0.5f}, Vec2{0, 1}, Vec2{1, 1}}) {
    SCOPED_TRACE(at.x * 10 + at.y);
    Explain(at);
    Rect area = Area();
    EXPECT_TRUE(area.min.x > 5 && area.min.y > 5 && area.Max().x < 1275 && area.Max().y < 715);
    EXPECT_FALSE(area.Overlaps(control->PixelArea()));
    // This point lies within the margin of 5 pixels that was just checked, so the tap misses the
    // bubble.
    Click({1, 719});
    EXPECT_FALSE(UITooltip::IsShown());
  }
}

TEST_F(Tooltips, AnswerATapOnceTheyAreClosedAndGoByTheBackKey) {
  int answers = 0;
  // Counts only an answer that finds the bubble closed already, so 1 proves both the order and a
  // single call.
  Explain({0.5f, 0.5f}, {control, [&] { answers += !UITooltip::IsShown(); }});
  Click(Area().Center());
  EXPECT_EQ(answers, 1);
  Explain({1, 1});
  Press(Keys::Escape);
  EXPECT_FALSE(UITooltip::IsShown() || V_Core::Pause);
}

TEST(Ui1717Test, WritesTimesOfAnyLength) {
  EXPECT_EQ(Ui1717::FormatHms(TimeSpan::FromSeconds(100 * 3600 + 5 * 60 + 7)), "100:05:07");
  EXPECT_EQ(Ui1717::FormatHms(TimeSpan::FromSeconds(-1)), "00:00:00");
}
