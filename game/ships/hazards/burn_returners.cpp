/*
 * Burns the ships of certain factions around it at a fixed interval. OnStep gathers time in
 * fracDmg, and when a burn is due HarmShipsAround hands over the ships in reach, of which the
 * callback harms those with a matching FracIndex.
 */
#include "game/ships/hazards/burn_returners.h"

#include "engine/scene/fields.h"
#include "engine/sea/sea_patch.h"
#include "game/core/is_due.h"
#include "game/core/v_math.h"
#include "game/ships/hazards/ships_around.h"

static const ComponentClass<BurnReturners> registered("BurnReturners");

namespace {

// The reach is about 4.47 units. OnCreated takes the root, so that the visible patch covers the
// same circle as the harm.
constexpr float ReachSquared = 20;
constexpr float BetweenBurns = 0.3f;  // seconds

// Whatever they think of the player.
bool IsOfTheReturned(const ShipState& ship) { return V_math::In(ship.FracIndex, {1, 101, 201}); }

}  // namespace

void BurnReturners::Fields(FieldList& f) { f.Game("fracDmg", &BurnReturners::fracDmg); }

void BurnReturners::OnCreated() {
  if (Ref<SeaPatch> embers = Get<SeaPatch>()) embers->SetFan(std::sqrt(ReachSquared), Pi);
}

void BurnReturners::OnStep() {
  if (!IsDue(fracDmg, BetweenBurns)) return;
  HarmShipsAround(Owner().Position(), ReachSquared, [](ShipState& ship, float) {
    if (IsOfTheReturned(ship)) ship.DamageShip(20, 12, 9, ShipDamageType::Fire, false, false);
  });
}
