#include "game/control/offer.h"

#include "engine/base/time.h"
#include "engine/scene/type.h"

static const ComponentClass<Offer> registered("Offer");

void Offer::OnEnabled() { madeAt = Time::Game(); }
bool Offer::IsFresh() const { return Time::Game() - madeAt < 0.5; }
