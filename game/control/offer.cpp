/*
 * Holds one deadline on the real clock: enabling on foot and frames that are not clear restart it,
 * map presses prolong it.
 */
#include "game/control/offer.h"

#include <algorithm>

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "game/control/commands.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"

static const ComponentClass<Offer> registered("Offer");

void Offer::Fields(FieldList& f) { f.Content("pause", &Offer::pause); }

void Offer::OnEnabled() {
  endsFight = Whereabouts::OnFoot();
  if (endsFight) Renew();
}

void Offer::Renew() { freshUntil = Time::Real() + pause; }

bool Offer::IsFresh() const { return Time::Real() < freshUntil; }

void Offer::OnFrame() {
  constexpr double afterPress = 1.2;
  if (!Now::Clear()) Renew();
  // With a pause of 3, a press after 1 s must not cut the deadline to 2.2.
  if (endsFight && IsFresh() && Commands::IsGiven(Command::Map))
    freshUntil = std::max(freshUntil, Time::Real() + afterPress);
}
