/*
 * Runs the game at sea frame by frame, feeds it simulated keys, mouse, fingers and pad, and checks
 * what the camera rig does and shows. The fixture starts the game, gesture helpers press, wait
 * some frames and let go, and measuring helpers compare the eye's pose before and after each
 * frame. The game's parts are reached through statics, so a current camera or ship has to be
 * looked up again after a switch. Settings and flags have to be made before the frames that should
 * feel them. Most waits are counted at sixty frames a second.
 */
#include <functional>

#include "engine/app/screen.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/ui_rect.h"
#include "engine/physics/query.h"
#include "engine/picture/camera.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/template.h"
#include "engine/sea/sea.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/v_core.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_params.h"
#include "game/ui/hud/land_ahead.h"
#include "game/ui/menu/v_menu.h"
#include "game/world/new_global_map.h"
#include "tests/game_test.h"

namespace {

// Hulls are numbered from 0, so TallestHull is the thirteenth, and the messages print the number
// plus one.
constexpr int Hulls = 14, TallestHull = 12;
constexpr Vec2 OpenWater{640, 420};  // on the screen

// The vector part of a unit quaternion is as long as the sine of half its angle: a quarter turn
// gives 0.707, whose arcsine is 45 degrees, doubled to 90. The cap at 1 matters because rounding
// can push the length just above it, and the arcsine would then be no number. The result lies
// between 0 and 180 and has no sign.
float DegreesBetween(const Quat& a, const Quat& b) {
  Quat turn = a.Inverse() * b;
  return 2 * std::asin(std::min(Vec3{turn.x, turn.y, turn.z}.Length(), 1.0f)) * RadToDeg;
}

class Cameras : public GameTest {
 protected:
  Cameras() {
    atSea = true;
    // The size is fixed before the game starts because OpenWater and the drag lengths are in
    // pixels and count on this screen.
    Screen::SetSize(1280, 720);
    Start();
    Frames(5);
  }

  // Looked up at each call, so after a change of camera it is the new rig. A reference kept across
  // the change would still mean the old one.
  static V_camera& Rig() { return *V_camera::CurCamera; }
  static Object& Eye() { return Rig().Owner(); }
  static Ship& Mine() { return *B_Core::MyShip; }
  static float DistanceToShip() { return (Eye().Position() - Mine().Owner().Position()).Length(); }
  // Judged by where the eye is, not by the FirstPerson flag, so a flag that is set while the eye
  // stays elsewhere is noticed.
  static bool IsOnDeck() {
    return (Eye().Position() - B_Core::MyShip->FirstPersonCampos->Position()).Length() < 0.02f;
  }

  static int RunningCameras() {
    int count = 0;
    for (const Camera& camera : World::All<Camera>()) count += camera.IsRunning();
    return count;
  }

  // Whom he has just fired at, abeam, and who then keeps to that place beside his ship.
  static Vec3 WhereFollowerIsSeen(float beside, const Vec3& place) {
    // Both positions are in the own ship's coordinates, where the bow points to negative z: a
    // place with z = 7.3 is astern. The result is in pixels, with a z above 0 when the enemy is in
    // front of the eye.
    Ship::isDisabledEnemyFiring = true;
    Vec3 abeam = Mine().Owner().ToWorld({beside, 0, 0});
    Ref<Ship> enemy = B_Core::MySelf->InitShipAsPlayer(
        *ShipListLoader::FindLast("Brig"), {.Flag = 105, .SpounX = abeam.x, .SpounY = abeam.z, .isAI = true});
    enemy->hasCaptain = false;
    Frames(300);
    NewControlling::singletone->Manual_Shoot();
    Mine().Ship_TargetSpeed = 1;
    for (int frame = 0; frame < 400; ++frame) {
      // Put back before each frame, because the own ship sails on meanwhile and the enemy would
      // otherwise drop away from his place.
      enemy->Owner().SetPosition(Mine().Owner().ToWorld(place));
      Frames(1);
    }
    return Rig().CameraComponent->WorldToScreen(enemy->Owner().Position());
  }

  // The new ship takes over position and heading, so the rig meets a change of hull and not of
  // place. References to the old ship are dead afterwards, and Mine() has to be asked again.
  static void ReplaceShip(int hull) {
    Object& old = Mine().Owner();
    // Copied before the old ship is destroyed, since old refers to the object that goes.
    ShipLaunch launch{
        .SpounX = old.Position().x, .SpounY = old.Position().z, .Angle = old.Euler().y, .isMy = true};
    World::DestroyNow(old);
    B_Core::MySelf->InitShipAsPlayer(hull, launch);
  }

  // Sets the zoom directly instead of through a device, so it also works while input is locked. A
  // failed ASSERT leaves only this helper, and the calling test goes on.
  static void GoOnDeck() {
    Rig().Zoom = 0;
    Frames(2);
    ASSERT_TRUE(Auto_camera::FirstPerson);
  }

  // ---- hands: each takes a third of a second

  static constexpr int Gesture = 20;

  // The last frame runs after the release, so the game has seen the key go up before the test
  // reads anything.
  static void HoldKey(int key, int frames = Gesture) {
    InputFeed::Key(key, true);
    Frames(frames);
    InputFeed::Key(key, false);
    Frames(1);
  }
  static void Push(int axis, float value) {
    InputFeed::PadAxis(axis, value);
    Frames(Gesture);
    InputFeed::PadAxis(axis, 0);
    Frames(1);
  }
  // With no way to go it is a press in one place, which the tests use as a tap. A way of 150
  // pixels is cut into 20 moves of 7.5.
  static void DragMouse(int button, Vec2 way) {
    // The pointer is brought to its start with no movement reported and before the button goes
    // down, so the jump there does not count as part of the drag.
    InputFeed::MouseMoved(OpenWater, {});
    InputFeed::MouseButton(button, true);
    for (float step = 1; step <= Gesture; ++step) {
      Frames(1);
      InputFeed::MouseMoved(OpenWater + way * (step / Gesture), way / Gesture);
    }
    InputFeed::MouseButton(button, false);
    Frames(1);
  }
  // Both lengths are distances between the two fingers, which stay level around OpenWater. From
  // 100 to 220, each finger starts 50 pixels from the middle and ends 110 from it. Spreading them
  // zooms in.
  static void Pinch(float from, float to) {
    for (int step = 0; step <= Gesture; ++step) {
      using enum Touch::Phase;
      // Both fingers begin at step 0 and lift at step 20, the loop's last, so the gesture has 21
      // frames and the final distance is reported with the lift.
      Touch::Phase phase = step == 0 ? Began : step == Gesture ? Ended : Moved;
      Vec2 half{Lerp(from, to, static_cast<float>(step) / Gesture) / 2, 0};
      InputFeed::Finger(0, phase, OpenWater - half);
      InputFeed::Finger(1, phase, OpenWater + half);
      Frames(1);
    }
    Frames(1);
  }
  static void Wheel(float notches) {
    InputFeed::Wheel(notches);
    Frames(Gesture);
  }

  // The most that the picture has moved and turned from one frame to the next.
  struct Jolts {
    // Kept as maxima, so one Jolts can be handed to several calls of Watch and holds the worst of
    // them together.
    float move = 0, turn = 0;
  };
  // The eye is looked up anew after each frame, so a cut to another camera during the watch counts
  // as a jolt. Whatever afterEach reads belongs to the frame just measured.
  static void Watch(
      int frames, Jolts& most, const std::function<void()>& afterEach = [] {}) {
    while (frames-- > 0) {
      Pose before{Eye().Position(), Eye().Rotation()};
      Frames(1);
      most.move = std::max(most.move, (Eye().Position() - before.position).Length());
      most.turn = std::max(most.turn, DegreesBetween(Eye().Rotation(), before.rotation));
      afterEach();
    }
  }
  // At sixty frames a second the limits are 6 units and 240 degrees a second. They catch a jump,
  // not a quick but even turn.
  static void ExpectCalm(int frames) {
    Jolts most;
    Watch(frames, most);
    EXPECT_LT(most.move, 0.1f);
    EXPECT_LT(most.turn, 4);
  }
};

// ---- left alone

TEST_F(Cameras, TheGameBeginsWithASettledPicture) {
  Restart();
  // Only one frame runs before the measuring, so any settling in the first second would show up as
  // a jolt.
  Frames(1);
  ExpectCalm(60);
  // In the ship's own coordinates positive z is astern.
  EXPECT_GT(Mine().Owner().ToLocal(Eye().Position()).z, 2) << "from astern";
}

TEST_F(Cameras, ATripInASwellHasNoJumpAndNoDip) {
  Sea& sea = *World::First<Sea>();
  sea.weatherIntensity = 0.7f;
  for (auto [hull, zoom, pitch] : {std::tuple{0, 2.5f, 10.0f}, {0, 1.3f, 0.0f}, {TallestHull, 1.3f, 0.0f}}) {
    ReplaceShip(hull);
    Rig().Zoom = zoom;
    Rig().Rot_X = pitch;
    Mine().Ship_TargetSpeed = 1;
    // Two seconds for the rig to settle after the new hull, zoom and pitch, which would otherwise
    // be measured as jolts.
    Frames(120);

    Jolts most;
    float lowest = INFINITY;
    bool touched = false;
    // Each key is held for four seconds, and the maxima run on through all four, so the passage
    // from one order to the next is measured too.
    for (int key : {'a', 'w', 'd', 'd'}) {
      InputFeed::Key(key, true);
      Watch(240, most, [&] {
        Vec3 eye = Eye().Position();
        // Measured from the water right under the eye, because in a swell the height above zero
        // says little about a dip.
        lowest = std::min(lowest, eye.y - sea.Height(eye.x, eye.z));
        // Only the layer of the own ship is asked for, so other things near the eye do not count
        // as a touch.
        touched |= !Physics::InSphere(eye, 0.1f, 1 << Mine().Owner().Layer()).empty();
      });
      InputFeed::Key(key, false);
    }
    std::printf(
        "hull %d, zoom %.1f: at most %.4f units and %.2f degrees a frame, at least %.2f above the sea\n",
        hull + 1, zoom, most.move, most.turn, lowest);
    EXPECT_LT(most.move, 0.1f);
    EXPECT_LT(most.turn, 4);
    EXPECT_GT(lowest, 0.45f) << "other ships' hulls pass beneath it";
    EXPECT_FALSE(touched);
  }
}

TEST_F(Cameras, AtSteadySpeedEveryFrameShowsTheSameWay) {
  Mine().Ship_TargetSpeed = 1;
  // Twenty seconds to gather way, since a ship still speeding up would spread the steps.
  Frames(1200);
  for (Ref<Object> moving : {Ref<Object>(Mine().Owner()), Rig().CamHolder}) {
    float least = INFINITY, most = 0;
    for (int frame = 0; frame < 120; ++frame) {
      Vec3 before = moving->Position();
      Frames(1);
      Vec3 way = moving->Position() - before;
      // Only the way over the water counts, as the swell lifts and lowers the ship.
      least = std::min(least, std::hypot(way.x, way.z));
      most = std::max(most, std::hypot(way.x, way.z));
    }
    std::printf("%s: from %.5f to %.5f units a frame\n", moving->Name().c_str(), least, most);
    // If the smallest step is 0.050, the largest has to stay under 0.060. Something that stands
    // still fails too, because 0 is not less than 0.
    EXPECT_LT(most - least, least / 5);
  }
}

TEST_F(Cameras, EveryHullIsSeenWholeUnderTheHorizon) {
  for (int hull = 0; hull < Hulls; ++hull) {
    ReplaceShip(hull);
    for (float yaw : {0.0f, 90.0f, 140.0f, 180.0f}) {
      // The yaw is counted from the ship's heading, so each hull is seen from the same four sides
      // however it lies.
      Rig().Rot_Z = Mine().Owner().Euler().y + yaw;
      Frames(50);
      const Camera& camera = *Rig().CameraComponent;
      Rect screen = camera.PixelRect();
      int outside = 0;
      for (Ref<MeshRenderer> part : B_Core::MyShip->CaseLOD->GetAllBelow<MeshRenderer>())
        for (size_t i = 0; i < part->mesh->Whole().vertices.size(); i += 7) {
          // Every seventh vertex is enough to find a mast or bowsprit that sticks out. What is at
          // or below height 0 is left out of the count.
          Vec3 place = part->Owner().ToWorld(part->mesh->vertices[i].position),
               seen = camera.WorldToScreen(place);
          outside += place.y > 0 && !screen.Contains({seen.x, seen.y});
        }
      EXPECT_EQ(outside, 0) << "hull " << hull + 1 << ", yaw " << yaw;
      // Screen height runs upward, so this point is nine tenths of the way to the top. A ray
      // through it that climbs means the horizon lies lower in the picture.
      EXPECT_GT(camera.ScreenToRay({screen.Center().x, screen.size.y * 0.9f}).direction.y, 0);
    }
  }
}

// The angles are in radians. A camera looking over the bow has the heading plus half a turn, and
// the offset is then zero. At right angles to the ship it reaches 0.489 along the view. Two
// headings show that only the difference counts.
TEST(FollowPoint, LiesBesideTheShipWhenTheCameraLooksAcrossIt) {
  for (float heading : {0.0f, 2.0f}) {
    EXPECT_NEAR(LookAside(heading + Pi, heading).Length(), 0, 1e-4f);
    for (float yaw : {heading + Pi / 2, heading - Pi / 2})
      EXPECT_NEAR(Dot(LookAside(yaw, heading), Vec2{std::sin(yaw), std::cos(yaw)}), 0.489f, 1e-3f);
  }
}

// ---- in the player's hands

TEST_F(Cameras, EveryDeviceTurnsIt) {
  // For a drag the inverted setting reverses the outcome, while keys and stick keep theirs. That
  // is why a way has to say whether it is a drag.
  struct Way {
    const char* name;
    std::function<void(float)> right, down;
    bool isDrag = false;
  };
  const Way ways[] = {
      {"left button",
       [](float s) {
         DragMouse(0, {s * 150, 0});
       },
       [](float s) {
         // Screen height grows upward, so a drag downward needs a negative y.
         DragMouse(0, {0, s * -60});
       },
       true},
      {"right button",
       [](float s) {
         DragMouse(1, {s * 150, 0});
       },
       [](float s) {
         DragMouse(1, {0, s * -60});
       },
       true},
      {"arrows", [](float s) { HoldKey(s > 0 ? Keys::Right : Keys::Left); },
       [](float s) { HoldKey(s > 0 ? Keys::Down : Keys::Up); }},
      {"stick", [](float s) { Push(Pad::RightX, s); }, [](float s) { Push(Pad::RightY, s); }},
  };
  for (const Way& way : ways)
    for (bool inverted : {false, true})
      for (float sign : {1.0f, -1.0f}) {
        Settings().invertedX = Settings().invertedY = inverted;
        // Started at the same pitch each time, so there is room for more than 4 degrees either way
        // and no turn is left over from the last round.
        Rig().Rot_X = 21;
        // With inverted axes and a drag to the right, sign is 1 and expected is -1: the change
        // times -1 must exceed 15, so the yaw has to fall.
        float yaw = Rig().Rot_Z, expected = inverted && way.isDrag ? -sign : sign;
        way.right(sign);
        way.down(sign);
        EXPECT_GT(SignedDegrees(Eye().Euler().y - yaw) * expected, 15) << way.name;
        EXPECT_GT(SignedDegrees(Rig().Rot_X - 21) * expected, 4) << way.name;
        Frames(45);  // or the next press would be a double tap
      }
}

TEST_F(Cameras, EveryDeviceZoomsOntoTheDeckAndBack) {
  const std::pair<const char*, std::function<void(bool)>> ways[] = {
      {"wheel", [](bool in) { Wheel(in ? 1 : -1); }},
      {"keys", [](bool in) { HoldKey(in ? '=' : '-'); }},
      {"pad", [](bool in) { Push(Pad::CrossY, in ? 1 : -1); }},
      {"fingers", [](bool in) { in ? Pinch(100, 220) : Pinch(220, 100); }},
  };
  for (const auto& [name, zoom] : ways) {
    SCOPED_TRACE(name);
    // Turned off so that gestures repeated quickly are judged by their own zoom alone.
    Rig().Zoom_By_Doubletap_or_Click = false;
    float yaw = Rig().Rot_Z;
    // Stops as soon as the deck is reached, because devices differ in how far one gesture zooms.
    // Nine is the bound for one that does not get there.
    for (int times = 0; times < 9 && !Auto_camera::FirstPerson; ++times) zoom(true);
    EXPECT_TRUE(IsOnDeck());
    // Nine times without a stop, so the later ones push against the outer limit, which must then
    // be exactly 5.5.
    for (int times = 0; times < 9; ++times) zoom(false);
    EXPECT_FALSE(Auto_camera::FirstPerson);
    EXPECT_EQ(Rig().Zoom, 5.5f);
    EXPECT_GT(DistanceToShip(), 5);
    EXPECT_NEAR(SignedDegrees(Rig().Rot_Z - yaw), 0, 2);
  }
}

// The zoom starts at 2.5, which is 2.5 away from 5 and only 1.2 from 1.3, so the first double tap
// goes to 5. From there 1.3 is the farther one.
TEST_F(Cameras, ADoubleTapZoomsToTheFartherLimit) {
  for (float limit : {5.0f, 1.3f}) {
    for (int tap = 0; tap < 2; ++tap) DragMouse(0, {});
    EXPECT_EQ(Rig().Zoom, limit);
  }
}

TEST_F(Cameras, LessonsAndTheMenuLockIt) {
  V_camera::isDisabledZoom = true;
  Rig().Rot_By_LMB_or_Finger = false;
  float yaw = Rig().Rot_Z;
  HoldKey('=');
  HoldKey(Keys::Left);
  EXPECT_EQ(Rig().Zoom, 2.5f);
  EXPECT_NEAR(Rig().Rot_Z, yaw, 1);

  GoOnDeck();
  V_camera::isDisableFirstPersonMode = true;
  // Asks for even nearer than the deck, and the ban still has to win.
  Rig().Zoom = -1;
  Frames(3);
  EXPECT_FALSE(Auto_camera::FirstPerson);

  V_Menu::UnderMainMenu = true;
  V_camera::ShakeOnce(50);
  Jolts most;
  Watch(10, most);
  // Neither part can be negative, so the sum is zero only if the picture has neither moved nor
  // turned.
  EXPECT_EQ(most.move + most.turn, 0);
}

TEST_F(Cameras, AShakeHasACeilingAndLeavesNoTrace) {
  V_camera::ShakeOnce(60);
  V_camera::ShakeOnce(60);
  V_camera::ShakeRegular(10);
  Frames(1);
  // Two shakes of 60 would make 120 but stop at 80. One frame at 50 a second takes off 0.83, which
  // leaves about 79.17.
  EXPECT_NEAR(Rig().CamShk, 80 - 50 / 60.0f, 0.1f);
  Jolts most;
  Watch(30, most);
  // The lower bound shows that there was a shake at all, without which the upper one would prove
  // nothing.
  EXPECT_GT(most.turn, 0.5f);
  EXPECT_LT(most.turn, 4);
  B_Core::MyShip->SetShipView(Ship::ViewType::Default);  // clears the offsets in mid-shake
  // At 50 a second a shake of 80 is spent after 96 frames, so nothing of it may be left after 300.
  Frames(300);
  EXPECT_LT(DegreesBetween(Eye().LocalRotation(), {}), 0.02f);
}

TEST_F(Cameras, ItKeepsALinkedShipInViewUntilThePlayerLooksAway) {
  B_Core::MySelf->InitShipAsPlayer(0, {.SpounX = 9, .SpounY = -4});
  Ref<Ship> other = B_Core::LastSpounedShip;
  NewControlling::singletone->CamShipLink[0] = other;
  // The number picks the slot filled above, and -1 means that no ship is linked.
  NewControlling::LinkIt = 0;
  Frames(100);
  EXPECT_TRUE(Rig().CameraComponent->HasInView(other->Owner().Position(), 0));
  // Two frames of a turning key are enough to count as looking away.
  HoldKey(Keys::Left, 2);
  EXPECT_EQ(NewControlling::LinkIt, -1);
}

TEST_F(Cameras, AfterAFightItLooksOverTheBowAgainUnlessThePlayerHasTurnedIt) {
  Ship::isDisabledEnemyFiring = true;
  // The bow points to negative z, so an eye looking over it has the heading plus 180. With a
  // heading of 30 and an eye at 210 this gives 0.
  auto offBow = [] { return std::abs(SignedDegrees(Eye().Euler().y - Mine().Ship_RotationCurr360 - 180)); };
  for (bool isTurned : {false, true}) {
    Vec3 aside = Mine().Owner().ToWorld({4, 0, 3});
    Ref<Ship> enemy = B_Core::MySelf->InitShipAsPlayer(
        *ShipListLoader::FindLast("Brig"), {.Flag = 105, .SpounX = aside.x, .SpounY = aside.z, .isAI = true});
    enemy->hasCaptain = false;
    Frames(240);
    EXPECT_GT(offBow(), 60);
    enemy->DEFEATED = true;
    Frames(300);
    EXPECT_GT(offBow(), 60) << "she is seen to go down";
    if (isTurned) HoldKey(Keys::Left, 10);
    // These seven seconds are both the wait for the view to swing back and the check that it does
    // so without a jolt.
    ExpectCalm(420);
    // One comparison for both rounds: left alone the view has to be within 12 degrees of the bow,
    // and after the key it must not be.
    EXPECT_EQ(offBow() < 12, !isTurned) << offBow();
    World::DestroyNow(enemy->Owner());
  }
}

TEST_F(Cameras, WhileSheSailsLeftStaysLeftWhoeverPassesAstern) {
  Ship::isDisabledEnemyFiring = true;
  Vec3 abeam = Mine().Owner().ToWorld({4, 0, 0});
  B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::FindLast("Brig"),
                                   {.Flag = 105, .SpounX = abeam.x, .SpounY = abeam.z, .isAI = true});
  B_Core::LastSpounedShip->hasCaptain = false;
  Mine().Ship_TargetSpeed = 1;
  float most = 0;
  for (int frame = 0; frame < 900; ++frame) {
    Frames(1);
    most = std::max(most, std::abs(SignedDegrees(Eye().Euler().y - Mine().Ship_RotationCurr360 - 180)));
  }
  // Without this a camera that had not turned at all would pass the upper limit.
  EXPECT_GT(most, 80) << "she was watched";
  EXPECT_LT(most, 120);
}

// Else his ship would come toward the eye, and left and right change places.
TEST_F(Cameras, WhoeverHasHisEnemyAbeamLooksBeforeHerOnEitherSide) {
  Ship::isDisabledEnemyFiring = true;
  for (float side : {4.0f, -4.0f}) {
    Vec3 abeam = Mine().Owner().ToWorld({side, 0, 0});
    Ref<Ship> enemy = B_Core::MySelf->InitShipAsPlayer(
        *ShipListLoader::FindLast("Brig"), {.Flag = 105, .SpounX = abeam.x, .SpounY = abeam.z, .isAI = true});
    enemy->hasCaptain = false;
    Frames(300);
    float offBow = std::abs(SignedDegrees(Eye().Euler().y - Mine().Ship_RotationCurr360 - 180));
    // More than 45 shows that the view has turned toward her, less than 90 that it still looks
    // forward of the beam.
    EXPECT_GT(offBow, 45);
    EXPECT_LT(offBow, 90);
    World::DestroyNow(enemy->Owner());
    // Five seconds without an enemy, so the other side does not begin with the view still turned.
    Frames(300);
  }
}

TEST_F(Cameras, WhoeverFollowsAtTheRightIsNotBehindTheArtefacts) {
  const Vec3 seen = WhereFollowerIsSeen(-3, {-3.3f, 0, 7.3f});
  const Object& buttons = *NewControlling::singletone->Atefact_BG[0];
  // Only for what is in front of the eye does the position on the screen mean anything, so this
  // comes before the comparison in x.
  EXPECT_GT(seen.z, 0);
  EXPECT_LT(seen.x, UiRect::Of(buttons)->PixelArea().min.x);
}

// His own ship keeps its heading in the picture.
TEST_F(Cameras, WhoeverFollowsAtTheLeftIsNotBehindTheShipsState) {
  constexpr float state = 285;
  const Vec3 seen = WhereFollowerIsSeen(3, {5, 0, 9});
  EXPECT_GT(seen.z, 0);
  EXPECT_GT(seen.x, state);
  EXPECT_LT(std::abs(SignedDegrees(Eye().Euler().y - Mine().Ship_RotationCurr360 - 180)), 120);
}

// Whoever has just fired comes about for the next broadside, and has to know where she is. One who only sails
// on looks ahead.
TEST_F(Cameras, BetweenTwoBroadsidesTheEnemyIsSeenAstern) {
  Ship::isDisabledEnemyFiring = true;
  for (bool fires : {true, false}) {
    Vec3 abeam = Mine().Owner().ToWorld({3, 0, 0});
    Ref<Ship> enemy = B_Core::MySelf->InitShipAsPlayer(
        *ShipListLoader::FindLast("Brig"), {.Flag = 105, .SpounX = abeam.x, .SpounY = abeam.z, .isAI = true});
    enemy->hasCaptain = false;
    Frames(300);
    int before = HelmState::ballsFired;
    if (fires) NewControlling::singletone->Manual_Shoot();
    // Makes sure that the guns went off in the first round and stayed silent in the second, since
    // the rest of the test depends on it.
    EXPECT_EQ(HelmState::ballsFired > before, fires);
    Mine().Ship_TargetSpeed = 1;
    Frames(60 * 13);
    EXPECT_EQ(Rig().CameraComponent->HasInView(enemy->Owner().Position(), 0), fires);
    World::DestroyNow(enemy->Owner());
    // Stopped and left for five seconds, so the second round does not start under way.
    Mine().Ship_TargetSpeed = 0;
    Frames(300);
  }
}

TEST_F(Cameras, WhoeverHoldsAnArrowHardlyLosesSightOfHisEnemy) {
  Ship::isDisabledEnemyFiring = true;
  Vec3 abeam = Mine().Owner().ToWorld({6, 0, 0});
  Ref<Ship> enemy = B_Core::MySelf->InitShipAsPlayer(
      *ShipListLoader::FindLast("Brig"), {.Flag = 105, .SpounX = abeam.x, .SpounY = abeam.z, .isAI = true});
  enemy->hasCaptain = false;
  Mine().Ship_TargetSpeed = 1;
  Frames(120);
  NewControlling::setRight_touch(true);
  int unseen = 0, longest = 0;
  Jolts most;
  Watch(60 * 40, most, [&] {
    bool isSeen = Rig().CameraComponent->HasInView(enemy->Owner().Position(), 0);
    // Counts frames out of sight in a row and starts again at 0 when he is seen. Seen, three
    // frames unseen, seen again makes a longest of 3, and 240 are the limit.
    unseen = isSeen ? 0 : unseen + 1;
    longest = std::max(longest, unseen);
  });
  // The touch is held in static state, so it has to be let go here.
  NewControlling::setRight_touch(false);
  EXPECT_LT(longest, 60 * 4);
  EXPECT_LT(most.turn, 2) << "nobody shall get seasick";
}

TEST_F(Cameras, WhoeverIsWarnedOfLandSeesItUnlessHeMayFire) {
  Ship::isDisabledEnemyFiring = true;
  // Worked out once as places in the world, so the ship comes nearer to ahead as she sails.
  Vec3 abaft = Mine().Owner().ToWorld({5, 0, 4}), ahead = Mine().Owner().ToWorld({0, 0, -9});
  B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::FindLast("Brig"),
                                   {.Flag = 105, .SpounX = abaft.x, .SpounY = abaft.z, .isAI = true});
  B_Core::LastSpounedShip->hasCaptain = false;
  Frames(200);
  // The point must be out of the picture at first, or seeing it later would not show that the
  // warning turned the view.
  EXPECT_FALSE(Rig().CameraComponent->HasInView(ahead, 0));
  World::Copy(*Assets::Load<Template>("islet"), Pose{ahead});
  Mine().Ship_TargetSpeed = 1;
  // Waits for the cry itself, at most fifteen seconds, and then leaves the view a second and a
  // half to turn.
  for (int frame = 0; frame < 900 && !LandAhead::IsCried(); ++frame) Frames(1);
  Frames(90);
  EXPECT_TRUE(Rig().CameraComponent->HasInView(ahead, 0));

  Object& enemy = B_Core::LastSpounedShip->Owner();
  enemy.SetPosition(Mine().Owner().ToWorld({5, 0, 0}));
  // Slowed rather than sped on, and the ASSERT below makes sure that the cry still stands when the
  // enemy is abeam.
  Mine().Ship_TargetSpeed = 0.1f;
  Frames(90);
  ASSERT_TRUE(LandAhead::IsCried());
  EXPECT_TRUE(Rig().CameraComponent->HasInView(enemy.Position(), 0));
}

TEST_F(Cameras, WhoComesToAQuayAfterAFightGoesOnLookingAtTheTown) {
  constexpr float aside = 50;
  Auto_camera::isTurnedAway = true;  // he had watched an enemy
  Auto_camera::LookAhead();
  // Turned after LookAhead, so a swing back to the bow that was still going on would pull the yaw
  // away during the next two seconds.
  Rig().Rot_Z += aside;
  const float shown = Rig().Rot_Z;
  Frames(120);
  EXPECT_NEAR(SignedDegrees(Rig().Rot_Z - shown), 0, 1);
}

TEST_F(Cameras, WhoSailsOnLooksOverTheBowAgain) {
  auto offBow = [] { return std::abs(SignedDegrees(Eye().Euler().y - Mine().Ship_RotationCurr360 - 180)); };
  HoldKey(Keys::Left, 120);
  ASSERT_GT(offBow(), 60);
  Frames(60 * 10);
  EXPECT_GT(offBow(), 60) << "she lies still, and he may look where he likes";
  Mine().Ship_TargetSpeed = 1;
  Frames(60 * 7);
  // A short touch after seven seconds of sailing starts the wait afresh. Seven seconds later the
  // view is still aside, though she has sailed for fourteen, and after eleven it is back over the
  // bow.
  HoldKey(Keys::Left, 5);
  Frames(60 * 7);
  EXPECT_GT(offBow(), 60);
  Frames(60 * 4);
  EXPECT_LT(offBow(), 12);
}

TEST_F(Cameras, AnEnemyInSightStaysInThePictureUntilHeIsLeftAstern) {
  Ship::isDisabledEnemyFiring = true;
  auto offBow = [] { return std::abs(SignedDegrees(Eye().Euler().y - Mine().Ship_RotationCurr360 - 180)); };
  Vec3 abeam = Mine().Owner().ToWorld({28, 0, -4});
  Ref<Ship> enemy = B_Core::MySelf->InitShipAsPlayer(
      *ShipListLoader::FindLast("Brig"), {.Flag = 105, .SpounX = abeam.x, .SpounY = abeam.z, .isAI = true});
  enemy->hasCaptain = false;
  Mine().Ship_TargetSpeed = 1;
  // The enemy begins far abeam, and she turns first to one side and then to the other, so his
  // bearing changes both ways.
  for (bool isLeft : {true, false}) {
    NewControlling::setLeft_touch(isLeft);
    NewControlling::setRight_touch(!isLeft);
    Frames(150);
    EXPECT_TRUE(Rig().CameraComponent->HasInView(enemy->Owner().Position(), 0)) << isLeft;
  }
  NewControlling::setRight_touch(false);
  // Set down 30 units astern at once, after which the view has five seconds to give him up.
  enemy->Owner().SetPosition(Mine().Owner().ToWorld({2, 0, 30}));
  Frames(300);
  EXPECT_LT(offBow(), 12);
}

TEST_F(Cameras, LooksUpToAGiantUnlessThePlayerHasTurnedIt) {
  for (bool isTurned : {false, true}) {
    Ref<Object> giant = World::Copy(*Assets::Load<Template>("LocationsTemplates/stone-face"),
                                    Pose{Mine().Owner().ToWorld({0, 0, -5})});
    giant->SetLocalScale(Vec3{1, 1, 1} * 1.9f);
    // A touch this short hardly turns the view, but it counts as the player's wish.
    if (isTurned) HoldKey(Keys::Down, 5);
    Frames(60 * 6);
    Vec3 crown = Rig().CameraComponent->WorldToScreen(giant->Position() + Up * 3.1f);
    // Screen height runs upward, so a crown below the upper edge is in the picture. Left alone the
    // view has to show it, and after the key it must not.
    EXPECT_EQ(crown.y < Screen::Height(), !isTurned) << crown.y;
    World::DestroyNow(*giant);
    Frames(60 * 6);
    EXPECT_GT(SignedDegrees(Eye().Euler().x), 5) << "down to the sea again";
  }
}

TEST_F(Cameras, RockVanishesOnlyWhereItTrulyHidesTheShip) {
  // Halfway between ship and eye and down at height 0, where a rock stands right in the line of
  // sight.
  Vec3 between = Lerp(Mine().Owner().Position(), Eye().Position(), 0.5f);
  between.y = 0;
  for (auto [name, seen] : {std::pair("arch", 1.0f), std::pair("iceberg", 0.0f)}) {
    Ref<Object> rock = World::Copy(*Assets::Load<Template>(std::string("LocationsTemplates/") + name),
                                   Pose{between, Quat::Yaw(Eye().Euler().y)});
    Frames(60);
    // Compared exactly, so within one second a fade has to be finished and not merely begun.
    EXPECT_EQ(rock->GetBelow<MeshRenderer>()->opacity, seen) << name;
    World::DestroyNow(*rock);
  }
}

// ---- on deck

TEST_F(Cameras, TheDeckAndTheSpyglassBeginLevel) {
  GoOnDeck();
  EXPECT_NEAR(SignedDegrees(Eye().Euler().x), -4, 0.5f);
  ExpectCalm(120);

  V_camera::ChangeCamera("V_Camera_Zoom");
  // Two full turns, which must come out as level. Current and wanted pitch are set together, so no
  // glide between them is left to hide the result.
  Rig().Rot_X = Rig().Targ_Rot_X = 720;
  Frames(1);
  EXPECT_NEAR(SignedDegrees(Eye().Euler().x), 0, 0.5f);

  V_camera::ChangeCamera(V_camera::SeaCamera);
  Frames(1);
  EXPECT_NEAR(SignedDegrees(Eye().Euler().x), -4, 2) << "the deck has kept its limits";
  Rig().Exit_firstPerson();
  Frames(2);
  EXPECT_FALSE(Auto_camera::FirstPerson);
  EXPECT_NEAR(SignedDegrees(Eye().Euler().x), 12, 0.5f);
}

TEST_F(Cameras, ItGoesOnWithAnotherShip) {
  ReplaceShip(TallestHull);
  ExpectCalm(90);

  GoOnDeck();
  ReplaceShip(3);
  Frames(3);
  EXPECT_TRUE(IsOnDeck());
  EXPECT_TRUE(B_Core::MyShip->CaseDET->IsActiveInHierarchy());

  // This view is seen through a camera of the ship that is replaced next, so it has to end with
  // her and hand back to the deck.
  Auto_camera::SetRakurs(B_Core::MyShip->LeftRightDamageCamera[0], 3, {});
  Frames(3);
  ReplaceShip(5);
  Frames(3);
  EXPECT_FALSE(Auto_camera::Rakurs);
  EXPECT_TRUE(IsOnDeck());
  EXPECT_EQ(RunningCameras(), 1);
}

// ---- switching

TEST_F(Cameras, OneDrawsAtATimeWhateverIsAskedFor) {
  for (const char* name : {"V_Camera_Zoom", "V_Camera_Map", "V_Camera_Killed", "CameraEXPLORE", "CameraNPC",
                           "CameraNPCship", "FreeCamera", "V_Camera_Main"}) {
    V_camera::ChangeCamera(name);
    // A name that belongs to no camera must leave the one just chosen in place.
    V_camera::ChangeCamera("Nowhere");
    Frames(1);
    EXPECT_EQ(Camera::Main()->Owner().Name(), name);
    EXPECT_EQ(RunningCameras(), 1);
  }
}

TEST_F(Cameras, ACinematicViewBeginsAlikeEachTimeAndCutsBackToTheShip) {
  // Under way and turning, so the view has to begin alike although ship and rig are moving.
  Mine().Ship_TargetSpeed = 1;
  InputFeed::Key('a', true);
  Frames(400);
  Ref<Object> target = Object::Create("Target");
  target->SetPosition(Mine().Owner().ToWorld({8, 0, 0}));
  std::optional<Quat> first;
  for (int times = 0; times < 2; ++times) {
    Auto_camera::SetRakurs(B_Core::MyShip->LeftRightDamageCamera[1], 3, target);
    Frames(1);
    Quat begun = Rig().CamHolder->LocalRotation();
    // The first round has nothing to compare with and is measured against itself, which gives 0.
    // The second is held against the first.
    EXPECT_LT(DegreesBetween(begun, first.value_or(begun)), 0.1f);
    first = begun;
    // Ten frames short of the view's three seconds, so the cut back to the ship is not taken for a
    // jolt.
    ExpectCalm(170);
    EXPECT_TRUE(Rig().CameraComponent->HasInView(target->Position(), 0));
    while (Auto_camera::Rakurs) Frames(1);
    EXPECT_EQ(Eye().Name(), V_camera::SeaCamera);
    ExpectCalm(30);
  }

  Auto_camera::SetRakurs(B_Core::MyShip->LeftRightDamageCamera[5], 3, {});
  DragMouse(0, {});
  EXPECT_FALSE(Auto_camera::Rakurs) << "a touch ends it";

  Auto_camera::SetRakurs(B_Core::MyShip->LeftRightDamageCamera[5], 3, {});
  NewControlling::singletone->Zoom_Btn_Act();
  // Longer than the three seconds of the view, whose end must not take the spyglass away.
  Frames(200);
  EXPECT_TRUE(IsOnDeck()) << "the spyglass outlasts it";
  NewControlling::SetZoom(false);
  Frames(1);
  EXPECT_FALSE(Auto_camera::Rakurs);
}

TEST_F(Cameras, ARigTakesItsHolderWithIt) {
  Ref<Camera> side = B_Core::MyShip->LeftRightDamageCamera[0];
  // The holder exists only once the rig has been switched to, so it is fetched after the change.
  EXPECT_FALSE(side->Get<V_camera>()->CamHolder);
  V_camera::ChangeCamera(side);
  Ref<Object> holder = Rig().CamHolder;
  World::Destroy(side->Owner());
  Frames(1);
  // A Ref turns false when its object is gone, which shows that the holder went with the rig.
  EXPECT_FALSE(holder);
  EXPECT_EQ(Eye().Name(), V_camera::SeaCamera);
}

TEST_F(Cameras, TheFreeOneFliesFromWhereTheLastOneWas) {
  NewGlobalMap::MapShowed = true;
  V_camera::ToggleFreeCamera();
  EXPECT_FALSE(V_camera::FreeCameraMode);
  NewGlobalMap::MapShowed = false;

  GoOnDeck();
  Pose before{Eye().Position(), Eye().Rotation()};
  V_camera::ToggleFreeCamera();
  Frames(30);
  EXPECT_LT((Eye().Position() - before.position).Length(), 0.02f);
  Wheel(-5);
  // Measured along the way the eye looked at the start: a negative value is backward.
  EXPECT_LT(Dot(Eye().Position() - before.position, before.rotation * Forward), -1);
  HoldKey(Keys::Down, 90);
  // Looking down and flying forward would lead into the sea, so the eye has to be held above the
  // waves.
  Wheel(20);
  EXPECT_GT(Eye().Position().y, World::First<Sea>()->Height(Eye().Position().x, Eye().Position().z));

  V_camera::ToggleFreeCamera();
  Wheel(-2);
  EXPECT_FALSE(Auto_camera::FirstPerson);
  EXPECT_GT(DistanceToShip(), 2);
}

TEST_F(Cameras, InStereoEachEyeLooksFromItsOwnPlace) {
  V_camera::Stereo3D = V_camera::Stereo3D_splitVertical = true;
  V_camera::Stereo3D_eyeDst = 0.1f;
  V_camera::ResetStereo3D();
  EXPECT_EQ(Screen::Parts().size(), 2u);
  // Projects the ship as one eye sees her, -1 for the left, 1 for the right and 0 for the middle.
  // The eye is static, so it is set back before anything else is drawn.
  auto seenBy = [](float eye) {
    Camera::drawnEye = eye;
    Vec3 seen = Camera::Main()->WorldToScreen(Mine().Owner().Position());
    Camera::drawnEye = 0;
    return seen;
  };
  Vec3 plain = seenBy(0), left = seenBy(-1), right = seenBy(1);
  // The left eye stands further left and so sees the ship further right. The plain picture has to
  // lie halfway between the two.
  EXPECT_GT(left.x, right.x + 10);
  EXPECT_NEAR((left.x + right.x) / 2, plain.x, 2);

  GoOnDeck();
  EXPECT_NEAR(Camera::eyeDistance, 0.006f, 1e-5f) << "what is near needs less";
  // The statics take effect only through the reset, so it has to follow the change.
  V_camera::Stereo3D = false;
  V_camera::ResetStereo3D();
  EXPECT_EQ(Screen::Parts().size(), 1u);
}

}  // namespace
