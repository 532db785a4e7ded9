/*
 * Binds each town window to the HUD button leading there and the ConfigPanel method calling it up,
 * as member pointers, so that a lesson can name a screen by one constant, ask whether it is open,
 * and open it.
 */
#include "game/tutorial/town_screen.h"

#include "engine/interface/control.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"
#include "game/outfit/config_panel.h"
#include "game/tutorial/hud_buttons.h"
#include "game/ui/hud_panels.h"
#include "game/ui/in_front.h"
#include "game/ui/over_window.h"

using Hud = HudPanels;

const TownScreen TownScreen::Crew{&Hud::UI_conf_team_mobile, HudButtons::btnTeam,
                                  &ConfigPanel::Call_TeamWindow};
const TownScreen TownScreen::Trade{&Hud::UI_trum_storage_market, HudButtons::btnTrum,
                                   &ConfigPanel::Call_Trum_Store_Storage};
const TownScreen TownScreen::Equipment{&Hud::UI_conf_equip, HudButtons::btnEquip,
                                       &ConfigPanel::CallEquipment};
const TownScreen TownScreen::Skills{&Hud::UI_conf_skill, HudButtons::btnXP_captain, &ConfigPanel::CallHeroXP};
const TownScreen TownScreen::Tasks{&Hud::UI_conf_qwest, HudButtons::btnQuest, &ConfigPanel::CallQwests};

bool TownScreen::IsOpen() const { return (HudPanels::Instance.Get()->*window)->IsActive(); }

// Calls nothing when the window is active already, so a lesson may ask for it again and again.
void TownScreen::Open() const {
  if (!IsOpen()) (ConfigPanel::Singleton.Get()->*call)();
}

// A small window goes before a large one. The HUD's back button serves when neither is there, or
// when the one found has no cross.
Ref<Object> TownScreen::WayBack() {
  Ref<OverWindow> small = World::First<OverWindow>();
  Ref<InFront> large = InFront::Top();
  Ref<Object> cross = small   ? small->Owner().Child("Box/Close")
                      : large ? large->Owner().Child("Window/Close")
                              : nullptr;
  return cross ? cross : HudButtons::btnBackMobile()->Owner();
}
