/*
 * Shows each offer's button while its shared delegate, task or visit, is set and no back button is
 * active. Taking it up empties that delegate, so the button goes with the next OnLate.
 */
#include "game/events/town_offer.h"

#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/ui/hud_panels.h"
#include "game/ui/open_screens.h"

static const ComponentClass<TownOffer> registered("TownOffer");
static const FreshStart fresh([] { TownOffer::task = TownOffer::visit = {}; });

void TownOffer::Fields(FieldList& f) {
  f.Content("isVisit", &TownOffer::isVisit);
  f.Content("Caller", &TownOffer::Caller);
  f.Operation("TakeUp", &TownOffer::TakeUp);
}

void TownOffer::OnLate() { Caller->SetActive(Mine() && !OpenScreens::AnyBackButtonsActive()); }

// The delegate is emptied before it is called, so a new offer that the call makes is not wiped
// afterwards.
void TownOffer::TakeUp() { std::exchange(Mine(), {})(); }

void TownOffer::TakeUpNext() {
  for (TownOffer& offer : World::All<TownOffer>())
    if (HudPanels::IsOffered(offer.Caller)) return offer.TakeUp();
}
