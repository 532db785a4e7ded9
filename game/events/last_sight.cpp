#include "game/events/last_sight.h"

#include "engine/app/fresh_start.h"
#include "engine/base/time.h"
#include "engine/scene/later.h"
#include "engine/scene/object.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/events/events.h"
#include "game/ships/ship_state.h"

namespace {

constexpr float Seconds = 5.5f;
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
  end = Time::Game() + Seconds;
  Later::After(Seconds, {Events::Singletone, LetScriptsSpeak});
}

void LastSight::Afterwards(const Action& action) {
  if (IsOn())
    Later::After(static_cast<float>(end - Time::Game()), action);
  else
    action();
}
