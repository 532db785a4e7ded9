// The order in which a frame's commands are taken, and what goes with them: guns, camera and the chart on
// deck.

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/interface/by_press.h"
#include "engine/interface/graphic.h"
#include "game/control/auto_camera.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/extensions.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship.h"
#include "game/ui/in_front.h"
#include "game/ui/menu/v_settings.h"
#include "game/ui/v_black_screen.h"
#include "game/world/new_global_map.h"

namespace {

// A spectator's ship is only the place from which he looks. He drags it over the sea, or walks it.
void MoveSpectator(Object& place) {
  constexpr float UnitsPerScreen = 20, Pace = 0.005f;
  auto push = [](int key, int padEntry) {
    return Input::IsHeld(key) ? 1 : V_input::PadEntryStrength(padEntry);
  };
  // A key or a full push of the pad gives 0.005 of a screen, which is 0.1 units a frame after the
  // scaling below.
  Vec2 walk = Vec2{push('a', 18) - push('d', 19), push('s', 17) - push('w', 16)} * Pace;
  // Only a single finger drags; with a second one down the place stays put.
  Vec2 drag = V_input::Moving[0] && !V_input::Moving[1] ? V_input::Frame_delta[0] : Vec2{};
  Vec2 way = (walk + drag) * UnitsPerScreen;

  float yaw = V_camera::CurCamera->Rot_Z, s = V_math::GRADsin(yaw), c = V_math::GRADcos(yaw);
  // The way is turned by the camera's yaw and then subtracted, so the sea follows the finger. At
  // yaw 0, 'w' makes way.y -0.1 and the place moves 0.1 along +z, the way the camera looks; at yaw
  // 90 the same key moves it along +x.
  place.SetPosition(place.Position() - Vec3{c * way.x + s * way.y, 0, c * way.y - s * way.x});
}

// On deck the chart rises while the captain looks its way.
void ShowDeckChart(Ship& ship, float look) {
  float before = ship.ShowHide;
  // The bow looks along -z, so 180 is straight ahead, and the chart rises while he looks between
  // 13 and 57 degrees to port of it.
  if (look > 123 && look < 167) {
    constexpr float Raised = -0.0088f, ChartPerWorld = 1.15e-5f;
    V_math::Flow(ship.ShowHide, Raised, 1, 2, false);
    V_math::Fade(ship.ShowHide, Raised, 0.003f, false);
    if (ship.MapPointFP) {
      // World x becomes the chart's x and world z its y: 10,000 units at sea are 0.115 on the
      // chart. The marker is moved only while he looks this way.
      Vec3 place = (ship.Owner().Position() + NewGlobalMap::OFFSET) * ChartPerWorld;
      ship.MapPointFP->SetLocalPosition({place.x, place.z, -0.00024f});
      ship.MapPointFP->SetLocalEuler({0, 0, -180 - ship.Ship_RotationCurr360});
    }
  } else {
    constexpr float Lowered = -0.0166f;
    V_math::Flow(ship.ShowHide, Lowered, 9, 10, false);
    V_math::Fade(ship.ShowHide, Lowered, 0.001f, false);
  }
  // A chart at rest is left alone; its place is set only in frames in which the height has
  // changed.
  if (ship.MapFP && ship.ShowHide != before)
    ship.MapFP->SetLocalPosition({-0.0122f, ship.ShowHide, 0.01651f});
}

}  // namespace

void NewControlling::ProcessControlls() {
  if (V_Core::Main_Gameplay && !InFront::Holds(InFront::Orders)) TakeOrdersAnywhere();
  // Asked after the general orders, since one of them, such as the map, may have changed the
  // answer. What stands in front is not asked about here, because TakeOrdersAtSea has to run then
  // to let go of guns and rudder.
  if (IsAtSea()) TakeOrdersAtSea();
  // A click on a button lasts for one frame, even if nothing could obey it. Otherwise it would be
  // carried out later, when a screen closes.
  clicked.reset();
}

void NewControlling::TakeOrdersAnywhere() {
  if (Now::Spectator() && B_Core::MyShip) MoveSpectator(B_Core::MyShip->Owner());
  Obey({Command::HideHud, Command::Pause, Command::FreeCamera});
  if (Ref<Ship> ship = B_Core::MyShip) {
    float look = WrapDegrees(V_camera::CurCamera->Rot_Z - ship->Ship_RotationCurr360);
    // Only the guns on the side he looks at are turned; the other side keeps its angle.
    TurnGuns(look < 180 ? ShootRotationL : ShootRotationR);
    if (Auto_camera::FirstPerson) ShowDeckChart(*ship, look);
  }
  Obey({Command::Journal, Command::Map});
}

void NewControlling::TakeOrdersAtSea() {
  TurnCameraWithShip();
  // This comes before the test for what is in front, so that a press begun on such a screen is
  // marked as no tap on the water.
  WatchPress();
  if (InFront::Holds(InFront::Orders)) {
    // Orders given before the screen came up must not go on behind it: firing ends and the rudder
    // is released.
    firesUntil = 0;
    return Rot_STOP();
  }

  ProcessPointToSwim();
  // While a tapped course holds, ProcessPointToSwim moves the rudder itself, and Steer would fight
  // it. It runs first because it drops the course once the helm is taken, so the hand steers in
  // that same frame.
  if (!PointTarget) Steer();
  TurnWheel();

  using enum Command;
  Obey({GunsDown, GunsUp, Fire, Spyglass, NextAmmunition, Artefact1, Artefact2, Artefact3, Artefact4});
  FireAsOrdered();
}

bool NewControlling::Obey(Command command) {
  const CommandRule& rule = Commands::RuleOf(command);
  // The rule's condition is asked only for a command that was given. False means that nothing was
  // done, for either reason.
  if (!IsGiven(command) || !rule.condition(*this)) return false;
  // It needs a name to live until the return; an unnamed one would be gone before the action runs.
  ByPress byPress;
  rule.action(*this);
  return true;
}

void NewControlling::Obey(std::initializer_list<Command> commands) {
  // The order of the list matters: what one command does can decide whether the next one's
  // condition holds.
  for (Command command : commands) Obey(command);
}

bool NewControlling::IsGiven(Command command) const {
  bool isHeldOnScreen =
      (command == Command::RudderLeft && Pressed_Left) || (command == Command::RudderRight && Pressed_Right);
  return isHeldOnScreen || clicked == command || Commands::IsGiven(command);
}

bool NewControlling::IsRudderHeld() const {
  return IsAtSea() && (IsGiven(Command::RudderLeft) || IsGiven(Command::RudderRight));
}

bool NewControlling::IsAtSea() {
  // The orders at sea use MyShip without testing it again, and rely on this.
  return V_Core::Main_Gameplay && !Now::Map() && !Whereabouts::OnFoot() && B_Core::MyShip && !Now::Defeated();
}

bool NewControlling::IsScreenBlack() {
  // A missing black screen counts as black, so the camera does not turn and taps are not taken
  // until there is one.
  return !V_blackScreen::singletone || V_blackScreen::singletone->Owner().IsActive();
}

// ---- the guns of the side that the camera faces

void NewControlling::RotateTelegraph_INCREASE(bool held) { PressedDEC = held && !isDisabledCannonRotation; }
// The names cross twice: in TurnGuns PressedINC lowers the angle and PressedDEC raises it, so each
// button does what its own method says. Letting go clears the flag even while turning is disabled.
void NewControlling::RotateTelegraph_DECREASE(bool held) { PressedINC = held && !isDisabledCannonRotation; }

void NewControlling::TurnGuns(float& degrees) {
  // The label is rewritten only when the angle differs from the one last shown, which also happens
  // when he looks to the other side. It is done before the step, so the text follows one frame
  // behind.
  if (std::exchange(shownGunTurn, degrees) != degrees)
    CanonRotation_text->SetText(TextFormatting::Tenths(degrees, true) + "°");
  // In real time, so the guns' pace does not hang on the frame rate: a speed of 30 gives 3 degrees
  // a second.
  float step = Time::RealFrame() * static_cast<float>(FittedShip::__Rotate_speed) * 0.1f;
  auto limit = static_cast<float>(FittedShip::__Rotate_limit);
  if (PressedINC || PressedINC_keyb) degrees = std::max(degrees - step, -limit);
  if (PressedDEC || PressedDEC_keyb) degrees = std::min(degrees + step, limit);
  // A key counts for one frame, wherever the captain goes while it is held.
  PressedINC_keyb = PressedDEC_keyb = false;
}

// ---- the camera

void NewControlling::TurnCameraWithShip() {
  V_camera& rig = *Auto_camera::singletone->MainCamera;
  // Behind a cinematic view too: else it would swing round when the picture comes back.
  if (!SavesManager::Instance->Settings().cameraFollow || !(rig.IsEnabled() || Auto_camera::Rakurs)) return;
  float heading = B_Core::MyShip->Ship_RotationCurr360;
  // The signed difference takes the short way round: from 350 to 10 it is +20, not -340.
  float turn = SignedDegrees(heading - WasShip_Rot);
  WasShip_Rot = heading;
  // The heading was noted above even under a black screen, so a turn made there is forgotten and
  // the view does not jump when the picture returns.
  if (!IsScreenBlack()) rig.Rot_Z += turn;
}

void NewControlling::ExitMouseLook() {
  if (!V_input::MouseMoveCam_ON) return;
  V_input::MouseMoveCam_ON = false;
  // Both cameras are released, whichever is in use, so that neither still follows the mouse when
  // it is switched to.
  for (Ref<V_camera> rig : {V_Settings::singletone->zoomCam, V_Settings::singletone->mainCam})
    rig->Rot_By_MouseMove = rig->Rot_By_MouseMove_lock_cursor = false;
  V_input::Show_Cursor();
  V_input::SetCursorLockState();
}
