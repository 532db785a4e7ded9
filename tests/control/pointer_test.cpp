/*
 * Checks what V_input makes of raw mouse, finger and wheel events, and what the camera's zoom does
 * with them. An event is fed and a frame is run, since the flags for a press, a release and a
 * click are renewed by the frame and must be read before the next. Places are given as parts of
 * the screen's width, for heights as well. The last test stands apart and listens for the sound of
 * buttons.
 */
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/control.h"
#include "engine/picture/camera.h"
#include "engine/sound/source.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "tests/control/helm_test.h"

namespace {

using enum Touch::Phase;

class Pointers : public HelmTest {
 protected:
  Pointers() {
    Settings().clickToSwim = false;
    V_camera::CurCamera->Zoom_By_Doubletap_or_Click = false;
  }

  // Places are in screen widths.
  static void Put(int finger, Touch::Phase phase, Vec2 place) {
    // Both axes are scaled by the width of 1280, so on a screen 720 high y ends at about 0.56.
    InputFeed::Finger(finger, phase, place * 1280);
    Frames(1);
  }
  // The whole way is made in one move and the finger is lifted there, so the release adds no
  // distance.
  static void Stroke(Vec2 from, Vec2 way) {
    Put(1, Began, from);
    Put(1, Moved, from + way);
    Put(1, Ended, from + way);
  }
  static float& Zoom() { return V_camera::CurCamera->Zoom; }

  // A touch at Rudder lands on the interface and one at Sea does not; the tests of zoom and OnGui
  // rest on that difference.
  static constexpr Vec2 Sea{0.6f, 0.25f}, Rudder{0.047f, 0.045f};
};

}  // namespace

TEST_F(Pointers, APressIsDownHeldAndUpForAFrameEach) {
  auto state = [] {
    return Array<bool, 4>{{V_input::Down[0], V_input::Downed[0], V_input::Up[0], V_input::Click[0]}};
  };
  Mouse({1279, 719}, true);
  EXPECT_EQ(state(), (Array<bool, 4>{{true, false, false, false}}));
  // 719 / 1280 is 0.5617: y is divided by the width, not by the height.
  EXPECT_NEAR(V_input::coord[0].y, 0.562f, 0.001f);
  Frames(1);
  EXPECT_EQ(state(), (Array<bool, 4>{{false, true, false, false}}));
  Mouse({1279, 719}, false);
  // The pointer has not moved since it was pressed, so the frame of the release is also that of
  // the click.
  EXPECT_EQ(state(), (Array<bool, 4>{{false, false, true, true}}));
  Frames(1);
  EXPECT_EQ(state(), (Array<bool, 4>{}));
}

TEST_F(Pointers, AFingerThatStraysIsNoClickAndMayBeASwipe) {
  using enum swipeType;
  // A stray of 0.015 on both axes is still a click, 0.025 on one is not. Between a click and a
  // swipe lies a stretch that is neither: 0.15 sideways gives nothing, 0.3 gives R. Upwards is
  // positive, so {0.2, 0.15} is RU.
  const struct {
    Vec2 way;
    bool isClick;
    swipeType swipe;
  } strokes[] = {{{0.015f, -0.015f}, true, none}, {{0.025f, 0}, false, none}, {{0, -0.025f}, false, none},
                 {{0.15f, 0}, false, none},       {{0.3f, -0.05f}, false, R}, {{-0.3f, 0}, false, L},
                 {{0.2f, 0.15f}, false, RU},      {{0, -0.21f}, false, B},    {{-0.2f, -0.15f}, false, LB}};
  const List<swipeType>& history = V_input::singletone->SwipeHistory();
  for (auto [way, isClick, swipe] : strokes) {
    int before = history.Count();
    Stroke(Sea, way);
    EXPECT_EQ(V_input::Click[0], isClick) << way.x << ' ' << way.y;
    // The count tells a new swipe from an old one; without it the last entry would be read again
    // for a stroke that added none.
    EXPECT_EQ(history.Count() > before ? history.back() : none, swipe) << way.x << ' ' << way.y;
  }
  for (int i = 0; i < 4; ++i) Stroke(Sea, {0, 0.25f});
  // Five swipes from the table and four upward ones make nine, but the history keeps eight: the
  // first, R, has dropped out.
  EXPECT_EQ(history, (List<swipeType>{L, RU, B, LB, U, U, U, U}));
}

TEST_F(Pointers, TwoTapsCloseInTimeAndPlaceAreADoubleTap) {
  // The answer is read while the finger is down, since the flag must be gone once it is lifted.
  // The pause counts from the end of the previous tap, and the place is always measured from Sea.
  auto isDouble = [](int framesLater, float aside) {
    Frames(framesLater);
    Put(1, Began, Sea + Vec2{aside, 0});
    bool is = V_input::DoubleClickTap;
    Put(1, Ended, Sea + Vec2{aside, 0});
    EXPECT_FALSE(V_input::DoubleClickTap);
    return is;
  };
  EXPECT_FALSE(isDouble(0, 0));
  EXPECT_TRUE(isDouble(28, 0.03f));
  // Unlike DoubleClickTap this one outlives the release and falls with the next single tap.
  EXPECT_TRUE(V_input::DoubleClick_catch);
  EXPECT_FALSE(isDouble(13, 0.03f)) << "the third is a first one again";
  EXPECT_FALSE(V_input::DoubleClick_catch);
  EXPECT_FALSE(isDouble(46, 0.03f)) << "too late";
  // The tap before was at 0.03, so this one is 0.06 away from it. Five frames would have been soon
  // enough.
  EXPECT_FALSE(isDouble(5, 0.09f)) << "too far";
}

TEST_F(Pointers, TheSecondFingerTakesOverWithoutAJump) {
  Put(1, Began, Sea);
  Put(2, Began, {0.8f, 0.3f});
  Put(2, Moved, {0.85f, 0.3f});
  Put(1, Ended, Sea);
  Put(2, Moved, {0.86f, 0.3f});
  EXPECT_TRUE(V_input::Moving[0]);
  // Measured from the second finger's own start and taken as start minus place: 0.80 - 0.86. Had
  // the first finger's place been kept, the step in the frame would be about 0.26 instead of 0.01.
  EXPECT_NEAR(V_input::delta[0].x, -0.06f, 1e-5f);
  EXPECT_NEAR(V_input::Frame_delta[0].x, 0.01f, 1e-5f);
}

TEST_F(Pointers, TheRightButtonIsTheSecondPointer) {
  InputFeed::MouseButton(1, true);
  Frames(1);
  MoveBy({200, 0});
  Frames(1);
  EXPECT_TRUE(V_input::Moving[1]);
  EXPECT_FALSE(V_input::Downed[0]);
  InputFeed::MouseButton(1, false);
  Frames(1);
  EXPECT_TRUE(V_input::Up[1]);
  // The pointer has travelled 200 pixels, so its release is no click.
  EXPECT_FALSE(V_input::Click[1]);
}

TEST_F(Pointers, APinchZoomsUnlessAFingerIsOnTheInterface) {
  auto spread = [](Vec2 first) {
    Zoom() = 3;
    Put(1, Began, first);
    Put(2, Began, first + Vec2{0.4f, 0});
    Put(2, Moved, first + Vec2{0.5f, 0});
    Put(2, Ended, first + Vec2{0.5f, 0});
    Put(1, Ended, first);
    Frames(1);
    // Divided by the camera's speed, so that the expected number does not depend on it. Fingers
    // going from 0.4 to 0.5 apart give -0.15: spreading them lowers Zoom.
    return (Zoom() - 3) / V_camera::CurCamera->Zoom_speed;
  };
  EXPECT_NEAR(spread({0.45f, 0.2f}), -0.15f, 1e-4f);
  // The first finger alone is on the interface, and that is enough to stop the pinch.
  EXPECT_EQ(spread(Rudder), 0);
  Settings().invertedZoom = true;
  EXPECT_NEAR(spread({0.45f, 0.2f}), 0.15f, 1e-4f);
  V_camera::isDisabledZoom = true;
  EXPECT_EQ(spread({0.45f, 0.2f}), 0) << "a lesson forbids it";
}

TEST_F(Pointers, TheWheelZoomsUnlessItScrollsAPage) {
  Zoom() = 3;
  InputFeed::Wheel(1);
  Frames(1);
  float nearer = Zoom();
  EXPECT_LT(nearer, 3);
  NEW_UI_aditional::singletne->UI_Journal->SetActive(true);
  InputFeed::Wheel(1);
  Frames(1);
  EXPECT_EQ(Zoom(), nearer);
}

TEST_F(Pointers, APressRemembersThatItBeganOnTheInterface) {
  Put(1, Began, Rudder);
  Put(1, Moved, Sea);
  // OnGui is settled by the place of the press and lasts until the next one, while OverGui follows
  // the finger.
  EXPECT_TRUE(V_input::OnGui);
  EXPECT_FALSE(V_input::OverGui);
  Put(1, Ended, Sea);
  Put(1, Began, Sea);
  EXPECT_FALSE(V_input::OnGui);
}

TEST_F(Pointers, PointAtTheSeaAndKeepThatPlaceWhenTheyPointAtTheSky) {
  Put(1, Began, Sea);
  Vec3 place = V_input::PlaneIntersect[0], seen = V_camera::CurCamera->CameraComponent->WorldToScreen(place);
  EXPECT_NEAR(place.y, 0, 1e-4f);
  // The place found on the water is projected back to the screen and must come out within 8 pixels
  // of the finger.
  EXPECT_LT((Vec2{seen.x, seen.y} - Sea * 1280).Length(), 8);
  V_camera::CurCamera->Rot_Z += 30;
  Frames(20);
  EXPECT_EQ(V_input::PlaneIntersect[0], place) << "the view turns under a finger that rests";
  Put(1, Ended, Sea);
  // At 0.56 the finger is at the top edge, about 717 of 720 pixels, where its line does not meet
  // the sea. The last place found is kept.
  Put(1, Began, {0.5f, 0.56f});
  EXPECT_EQ(V_input::PlaneIntersect[0], place);
}

TEST_F(Pointers, EveryButtonClicksOnceEvenOneThatIsMadeLater) {
  auto isSounded = [](Ref<Object> button) {
    // The clicks are heard from one source on the object of V_input, so its count of starts tells
    // whether this button made a sound there. Ensure gives the plain objects a Button only now,
    // long after the scene was set up.
    SoundSource& source = *V_input::singletone->Owner().Ensure<SoundSource>();
    int before = source.Starts();
    button->Ensure<Button>()->Click();
    return source.Starts() > before;
  };
  EXPECT_TRUE(isSounded(Object::Create("Plain")));
  EXPECT_FALSE(isSounded(Object::Create("NO_SOUND")));
  EXPECT_FALSE(isSounded(World::Find("ROT_LEFT")));
  EXPECT_FALSE(isSounded(World::Find("MoreSail"))) << "it has a sound of its own";
}
