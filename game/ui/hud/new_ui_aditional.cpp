/*
 * Ties the HUD's root to the scene and to the rules of its panels. Fields takes in what HudPanels
 * names and adds the flags by which lessons hide panels, then the orders that can be called by
 * name. OnCreated publishes the instance as singletne, through which those rules read the flags.
 */
#include "game/ui/hud/new_ui_aditional.h"

#include "engine/scene/fields.h"
#include "game/services/services.h"

// After all that the rules ask for, and before the markers over the ships, which keep clear of the panels.
static const ComponentClass<NEW_UI_aditional, HudPanels> registered("NEW_UI_aditional", 800);

using Hud = NEW_UI_aditional;

void NEW_UI_aditional::Fields(FieldList& f) {
  HudPanels::Fields(f);
  f.Content("hideFight", &Hud::hideFight);
  f.Content("hideFight_Controll", &Hud::hideFight_Controll);
  f.Content("hideInfoBar", &Hud::hideInfoBar);
  f.Content("hideConf", &Hud::hideConf);
  f.Content("hideFracChange", &Hud::hideFracChange);
  f.Content("hideJournal", &Hud::hideJournal);
  f.Content("hideSwitchToMap", &Hud::hideSwitchToMap);
  f.Content("hidePickUp", &Hud::hidePickUp);
  f.Game("isDisabledRightClickRotation", &Hud::isDisabledRightClickRotation);
  f.Computed("ShownPanels", &Hud::ShownPanels);
  f.Operation("Call_Journal", &Hud::Call_Journal);
  f.Operation("Ship_Map_TimeGoStop_nodelegat", &Hud::Ship_Map_TimeGoStop_nodelegat);
  f.Operation("OnGoldClicked", &Hud::OnGoldClicked);
  f.Operation("onHoldPointUP", &Hud::onHoldPointUP);
  f.Operation("OnClickCrossPromo", &Hud::OnClickCrossPromo);
}

void NEW_UI_aditional::OnCreated() {
  HudPanels::OnCreated();
  singletne = this;
  // Asked once and kept, for the row of crossPromoButton reads the answer whenever the rows are
  // applied.
  hasCatalogue = !Services::Address("catalogue").empty();
}
