/*
 * Hiding raises a shared flag and switches the pickup panel off at once; a fresh start lowers the
 * flag.
 */
#include "game/ui/fight_bar_pickup_hider_ui.h"

#include "engine/app/fresh_start.h"
#include "engine/scene/object.h"
#include "game/ui/hud/new_ui_aditional.h"

static const FreshStart fresh([] { FightBarPickupHiderUI::pickupDisabled = false; });

void FightBarPickupHiderUI::Hide() {
  pickupDisabled = true;
  NEW_UI_aditional::singletne->UI_fight_pickup->SetActive(false);
}
