/*
 * Notes when the offer was last enabled, and judges its freshness by that.
 */
#include "game/ui/hud/loot_offer.h"

#include "engine/base/time.h"
#include "engine/scene/type.h"

static const ComponentClass<LootOffer> registered("LootOffer");

void LootOffer::OnEnabled() { madeAt = Time::Game(); }
// Enabled at 10.0, it is fresh until just before 10.5.
bool LootOffer::IsFresh() const { return Time::Game() - madeAt < 0.5; }
