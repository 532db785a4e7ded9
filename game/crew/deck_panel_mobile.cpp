/*
 * Passes a man dropped on a deck to the ship's page, together with the state that tells which deck
 * this panel stands for.
 */
#include "game/crew/deck_panel_mobile.h"

#include "engine/scene/fields.h"
#include "game/crew/team_manage_ship_mobile.h"
#include "game/ui/drag.h"

static const ComponentClass<DeckPanelMobile> registered("DeckPanelMobile");

void DeckPanelMobile::Fields(FieldList& f) {
  f.Content("teamManageShipMobile", &DeckPanelMobile::teamManageShipMobile);
  f.Content("teamState", &DeckPanelMobile::teamState);
  f.Operation("OnDropped", &DeckPanelMobile::OnDropped);
}

void DeckPanelMobile::OnDropped(Ref<Drag> man) { teamManageShipMobile->MoveToDeck(*man, teamState); }
