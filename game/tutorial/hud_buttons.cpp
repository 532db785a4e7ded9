/*
 * Finds the buttons of the HUD at the moment of the call and keeps none of them, so a caller gets
 * what the scene holds just then. Where only a panel is known, the search goes down to its first
 * button; where only a picture is known, it goes up to the button that carries it. A missing panel
 * or picture yields an empty reference, which callers have to expect.
 */
#include "game/tutorial/hud_buttons.h"

#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/object.h"
#include "game/boosters/booster_menu.h"
#include "game/control/new_controlling.h"
#include "game/outfit/config_panel.h"
#include "game/ui/hud_panels.h"

namespace {

// Both hand out references, so the HUD and the helm must exist before a button is asked for.
const HudPanels& Hud() { return *HudPanels::Instance; }
const NewControlling& Helm() { return *NewControlling::singletone; }

// The first one in it.
Ref<Button> In(const Ref<Object>& panel) { return panel ? panel->GetBelow<Button>(Among::All) : nullptr; }
// The one that carries this picture.
Ref<Button> Around(const Ref<Image>& icon) { return icon ? icon->Owner().GetAbove<Button>() : nullptr; }

// Counts from 0. With only six tabs in the list, Tab(6) is none; a negative number is not caught.
Ref<Button> Tab(int number) {
  const List<Ref<Object>>& tabs = ConfigPanel::Singleton->buttonsCONFIG;
  return number < tabs.Count() ? In(tabs[number]) : nullptr;
}

}  // namespace

// These numbers are places in buttonsCONFIG: whoever reorders that list must change them too, or
// lessons will point at the wrong screen.
Ref<Button> HudButtons::btnShip_As_Slot() { return Tab(0); }
Ref<Button> HudButtons::btnXP_captain() { return Tab(1); }
Ref<Button> HudButtons::btnQuest() { return Tab(2); }
Ref<Button> HudButtons::btnArtef() { return Tab(3); }
Ref<Button> HudButtons::btnTeam() { return Tab(4); }
Ref<Button> HudButtons::btnEquip() { return Tab(5); }
Ref<Button> HudButtons::btnTrum() { return Tab(6); }

Ref<Button> HudButtons::btnFractionChange() { return In(Hud().UI_fracBtnChange); }
Ref<Button> HudButtons::btnSwitchToMap() { return In(Hud().UI_SwitchToMap); }
Ref<Button> HudButtons::btnSwitchToWorld() { return In(Hud().UI_map); }
Ref<Button> HudButtons::btnJournal() { return In(Hud().UI_journBtn); }
Ref<Button> HudButtons::btnSpeedUP() { return BoosterMenu::SpeedUpButton(); }
Ref<Button> HudButtons::btnSails() { return Around(Helm().SpeedToggle_Icon); }
Ref<Button> HudButtons::btnCamAlign() { return In(Helm().CamAlign[0]); }
Ref<Button> HudButtons::btnZoom() { return In(Helm().BTTN_ZOOM); }
Ref<Button> HudButtons::btnShoot() { return Around(Helm().CANON_SHOOT_BUTTON_ICON); }
Ref<Button> HudButtons::btnChooseAmmunition() { return Around(Helm().SelectedAmunIcon); }
// Handed out as it is, with no search up or down.
Ref<Button> HudButtons::btnArtefact0() { return Helm().Artefact_ICON[0]; }

Ref<Button> HudButtons::btnBack() { return In(ConfigPanel::Singleton->BackBtn); }
Ref<Button> HudButtons::btnBackMobile() { return ConfigPanel::Singleton->BackBtnMobile; }
Ref<Button> HudButtons::btnPause() { return In(Hud().PauseBt); }
Ref<Button> HudButtons::btnHelpMobile() { return ConfigPanel::Singleton->helpButtonMobile; }
