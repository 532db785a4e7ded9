/*
 * Turns keys, pad, stick and screen buttons into one set of orders for the frame. Steered gives a
 * direction with a strength, AlongAxis rounds it to eight sides and IsSlow reads the pace from the
 * same strength.
 */
#include "game/onfoot/hero_orders.h"

#include <cmath>
#include <cstdlib>

#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "game/control/commands.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/ui/in_front.h"

namespace {

// To the right and ahead, by keys or pad, or else by the stick on the screen.
Vec2 Steered() {
  using enum Command;
  using Commands::Strength;
  constexpr float nudge = 20;
  const Vec2 held{Strength(StepRight) - Strength(StepLeft), Strength(StepAhead) - Strength(StepBack)};
  const Vec2 knob = HeroOrders::PimpaOffset;
  if (held != Vec2{} || knob.Length() <= nudge) return held;
  // Strength starts from 0 at the nudge, without a jump, and reaches 1 at StickReach: a knob 42.5
  // out gives 22.5 / 45 = 0.5.
  return knob * ((1 - nudge / knob.Length()) / (HeroOrders::StickReach - nudge));
}

// He goes to eight sides: to the one that is nearest.
int AlongAxis(float way, float push) {
  constexpr float aslant = 0.38f;
  // The bound is close to the sine of 22.5 degrees. At 20 degrees from ahead the sideways part is
  // 0.34 of the push, so he goes straight; at 30 it is 0.5, so he goes aslant.
  return (way > aslant * push) - (way < -aslant * push);
}

bool IsSlow(float push) {
  constexpr float run = 0.53f;
  return Input::IsHeld(Keys::LeftShift) || Input::IsHeld(Keys::RightShift) || (push > 0 && push < run);
}

}  // namespace

float HeroOrders::Turn() const {
  return std::atan2(static_cast<float>(aside), static_cast<float>(ahead)) * RadToDeg;
}

float HeroOrders::TurnFromBehind() const {
  // Back and to the right gives 45 here, but 135 in Turn.
  return std::atan2(static_cast<float>(aside), static_cast<float>(std::abs(ahead))) * RadToDeg;
}

HeroOrders HeroOrders::Now() {
  using enum Command;
  if (InFront::Holds(InFront::Orders) || ::Now::BoardingResult()) return {};
  const Vec2 way = Steered();
  const float push = way.Length();
  // Kept as it was steered, since isHeldBack needs the sign that backLeadsOn takes away.
  const int ahead = AlongAxis(way.y, push);
  return {
      .aside = AlongAxis(way.x, push),
      .ahead = backLeadsOn ? std::abs(ahead) : ahead,
      .isSlow = IsSlow(push),
      .isHeldBack = ahead < 0,
      .strikes = UIBTN_SignalAttakc || Commands::IsGiven(Strike) ||
                 (Whereabouts::OnDeck() && Commands::IsGiven(StrikeOnDeck)),
      .blocks = UIBTN_SignalBlock || Commands::IsGiven(Block) || Commands::IsGiven(BlockToo),
      .aims = UIBTN_SignalShoot || Commands::IsGiven(Aim),
      .callsGuns = UIBTN_SignalCanons || Commands::IsGiven(CallGuns),
  };
}
