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

// Along one axis of the stick. Keys and pad go before it.
int Way(Command less, Command more, float stick) {
  constexpr float nudge = 20;
  int ordered = Commands::IsGiven(more) - Commands::IsGiven(less);
  return ordered != 0 ? ordered : (stick > nudge) - (stick < -nudge);
}

bool IsSlow() {
  constexpr float walk = 20, run = 44;
  auto isHalfWay = [](float way) { return std::abs(way) > walk && std::abs(way) < run; };
  if (Input::IsHeld(Keys::LeftShift) || Input::IsHeld(Keys::RightShift)) return true;
  Vec2 stick = HeroOrders::PimpaOffset;
  return stick.Length() < run && (isHalfWay(stick.x) || isHalfWay(stick.y));
}

}  // namespace

float HeroOrders::Turn() const {
  return std::atan2(static_cast<float>(aside), static_cast<float>(ahead)) * RadToDeg;
}

float HeroOrders::TurnFromBehind() const {
  return std::atan2(static_cast<float>(aside), static_cast<float>(std::abs(ahead))) * RadToDeg;
}

HeroOrders HeroOrders::Now() {
  using enum Command;
  if (InFront::Holds(InFront::Orders) || ::Now::BoardingResult()) return {};
  const int ahead = Way(StepBack, StepAhead, PimpaOffset.y);
  return {
      .aside = Way(StepLeft, StepRight, PimpaOffset.x),
      .ahead = backLeadsOn ? std::abs(ahead) : ahead,
      .isSlow = IsSlow(),
      .isHeldBack = ahead < 0,
      .strikes = UIBTN_SignalAttakc || Commands::IsGiven(Strike) ||
                 (Whereabouts::OnDeck() && Commands::IsGiven(StrikeOnDeck)),
      .blocks = UIBTN_SignalBlock || Commands::IsGiven(Block) || Commands::IsGiven(BlockToo),
      .aims = UIBTN_SignalShoot || Commands::IsGiven(Aim),
      .callsGuns = UIBTN_SignalCanons || Commands::IsGiven(CallGuns),
  };
}
