#include "game/ui/hud/fight_bar_pickup_hider_ui.h"

#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/scene/object.h"
#include "game/events/events.h"
#include "game/ui/hud/new_ui_aditional.h"

static const FreshStart fresh([] {
  FightBarPickupHiderUI::fightBars.clear();
  FightBarPickupHiderUI::pickupDisabled = false;
});

void FightBarPickupHiderUI::Hide() {
  pickupDisabled = true;
  NEW_UI_aditional::singletne->UI_fight_pickup->SetActive(false);
  for (const Ref<Object>& bar : Events::Singletone->FightBAR) {
    if (!bar || !bar->IsActive()) continue;
    bar->SetActive(false);
    fightBars.push_back(bar);
  }
}

void FightBarPickupHiderUI::Show() {
  pickupDisabled = false;
  for (const Ref<Object>& bar : std::exchange(fightBars, {}))
    if (bar) bar->SetActive(true);
}
