#include "game/events/last_sight.h"

#include <algorithm>

#include "engine/app/fresh_start.h"
#include "engine/base/time.h"
#include "engine/scene/later.h"
#include "engine/scene/object.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/events/events.h"
#include "game/ships/ship_state.h"

namespace {

// So long one sees her go down, and reads how the fight went. Of a beast that is told later.
constexpr float OfShip = 4, OfBeast = 5.5f;
double end = 0;  // in game time

const FreshStart fresh([] { end = 0; });

bool IsNearCaptain(const ShipState& ship) {
  return V_math::FindDistance3D_opt(ship.Owner().Position(), MyShip()->Owner().Position()) <
         ShipState::searchRadius();
}

// Where the fight goes on, its end will let them.
void LetScriptsSpeak() {
  if (!LastSight::IsOn() && !Now::Combat()) Events::Singletone->NEW_DisablingEnablingEventsPoint();
}

}  // namespace

bool LastSight::IsOn() { return Time::Game() < end && !Now::Map() && !Now::Town(); }

void LastSight::Begin(const ShipState& beaten) {
  if (!beaten.IsEnemy() || !IsNearCaptain(beaten)) return;
  const float seconds = beaten.IsTower && !beaten.HasGuns() ? OfBeast : OfShip;
  // Whoever has gone down before her is not seen for less.
  end = std::max(end, Time::Game() + seconds);
  Later::After(seconds, {Events::Singletone, LetScriptsSpeak});
}

void LastSight::Afterwards(const Action& action) {
  if (IsOn())
    Later::After(static_cast<float>(end - Time::Game()), action);
  else
    action();
}
