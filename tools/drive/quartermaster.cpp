/*
 * Turns an intent of course, sails and fire into single presses, one call of Serve for each frame.
 * Serve chooses a command while the ship can be steered, and otherwise lets go and confirms what
 * the cursor lies on. At most one command is down at a time, so fire comes before sails, and sails
 * before the rudder.
 */
#include "tools/drive/quartermaster.h"

#include <utility>

#include "engine/interface/ui_cursor.h"
#include "engine/scene/object.h"
#include "game/control/v_input.h"
#include "game/ships/ship_state.h"
#include "game/ships/tactics.h"
#include "game/ui/in_front.h"
#include "game/ui/v_black_screen.h"
#include "tools/drive/play.h"

Vec2 PlaceOf(const Object& object) { return {object.Position().x, object.Position().z}; }

float HeadingTo(Vec2 place) { return Tactics::Heading(PlaceOf(MyShip()->Owner()), place) * RadToDeg; }

Quartermaster::Quartermaster(std::unique_ptr<Hands> hands)
    : hands(std::move(hands)), lastHeading(MyShip()->Ship_RotationCurr360) {}

void Quartermaster::Serve(const Intent& intent) {
  bool isAsked = static_cast<bool>(V_input::singletone->Gamepad_Cursor->Under());
  // A message may let nobody answer yet.
  bool isHeld = isAsked || isConfirming || InFront::Holds(InFront::Orders);
  bool hasHelm = !isHeld && !MyShip()->UnderAbordage && V_blackScreen::IsClear();
  if (hasHelm) return Press(Choose(intent));
  // Whatever is down is released first, and the answer waits for a later frame; the frame after
  // Confirm lets go of it again.
  if (!isAsked || isDown || isConfirming) return LetGo();
  hands->Confirm(isConfirming = true);
}

void Quartermaster::LetGo() {
  Press({});
  if (std::exchange(isConfirming, false)) hands->Confirm(false);
}

float Quartermaster::Follow(const std::function<std::optional<Intent>()>& think, float most) {
  int frames = 0;
  for (; static_cast<float>(frames) < most * Play::FramesPerSecond; ++frames) {
    std::optional<Intent> intent = think();
    if (!intent) break;
    Serve(*intent);
    Play::Frames(1);
  }
  // One more frame lets the game see the release; it is not in the time told.
  LetGo();
  Play::Frames(1);
  return static_cast<float>(frames) / Play::FramesPerSecond;
}

std::optional<Command> Quartermaster::Choose(const Intent& intent) {
  constexpr float onCourse = 4;      // degrees
  constexpr float secondsAhead = 1;  // the ship goes on turning when the rudder is let go
  const ShipState& ship = *MyShip();
  float heading = ship.Ship_RotationCurr360;
  float turning = SignedDegrees(heading - std::exchange(lastHeading, heading)) * Play::FramesPerSecond;
  if (intent.fires) return Command::Fire;
  if (ship.Ship_TargetSpeed != intent.sails)
    return ship.Ship_TargetSpeed < intent.sails ? Command::MoreSail : Command::LessSail;

  if (!intent.heading) return {};
  // Where the bow will be counts, not where it is: at 350 degrees with 10 wanted it is 20 off, but
  // turning at 18 a second leaves 2, within the 4 allowed, so the rudder is let go.
  float off = SignedDegrees(*intent.heading - heading) - turning * secondsAhead;
  if (std::abs(off) < onCourse) return {};
  return off > 0 ? Command::RudderRight : Command::RudderLeft;
}

// Between two presses lies a frame without one.
void Quartermaster::Press(std::optional<Command> wanted) {
  // A command of the Hold kind stays down while it is wanted. Others are released at the next call
  // and pressed again at the one after.
  if (isDown && wanted == last && Commands::RuleOf(last).test == CommandRule::Hold) return;
  if (!isDown && !wanted) return;
  if (!isDown) last = *wanted;
  isDown = !isDown;
  // A release names the old command, even if another is wanted by now; that one has its turn at
  // the next call.
  hands->Put(last, isDown);
}
