/*
 * Answers questions about the present moment of the game, nearly all of them yes or no, by reading
 * flags and windows that other classes own. It keeps no state, so an answer holds for the moment
 * of the call. The narrower questions are built on the wider ones: Underway and Pointing need Map,
 * Combat needs its opposite, and Fight begins with Combat and strikes out the cases in which no
 * fight is to be shown.
 */
#include "game/core/now.h"

#include "engine/interface/control.h"
#include "game/control/new_controlling.h"
#include "game/events/events.h"
#include "game/events/m_event_result_win.h"
#include "game/events/micro_event.h"
#include "game/online/v_network.h"
#include "game/outfit/config_panel.h"
#include "game/session/save_load_utils.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ships/ship_state.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/hud_panels.h"
#include "game/ui/in_front.h"
#include "game/ui/v_black_screen.h"
#include "game/world/new_global_map.h"

// Whether a window that somebody keeps is open. Neither has to be there.
template <class Keeper, class Window>
static bool IsOpen(const Ref<Keeper>& keeper, Window Keeper::*window) {
  // Keeper first, then its window, then IsActive: each test guards the next, so a missing one
  // simply gives false.
  return keeper && (*keeper).*window && ((*keeper).*window)->IsActive();
}

bool Now::Map() { return NewGlobalMap::MapShowed; }
// Holds on the chart as well as off it; it fails only while the shown state and the target differ.
bool Now::Settled() { return NewGlobalMap::MapShowed == NewGlobalMap::MapTargetShowed; }
bool Now::Underway() { return Map() && NewGlobalMap::IsSailing(); }
bool Now::Pointing() {
  return Map() && NewGlobalMap::MyWay.empty() && NewGlobalMap::singletone->MySelection->IsActive();
}
bool Now::Town() { return Events::InTown; }

bool Now::Awaited() { return MicroEvent::ANY_MICRO_EVENT; }
int Now::FightOffers() { return Events::FightBAR_cnt(); }

// Who was near when the map was opened is left behind, and still known at the helm.
bool Now::Combat() { return !Map() && (NewControlling::EnemyInAGR || ColossusAttack::AttackCount > 0); }

bool Now::Fight() {
  // A missing hud does not count as hidden; the other tests then decide alone.
  Ref<NEW_UI_aditional> hud = NEW_UI_aditional::singletne;
  bool isHidden = hud && hud->hideFight;
  return Combat() && !Boarding() && !Defeated() && !Spectator() && !isHidden;
}

// Without a ship this and Defeated are both false, so neither of them holds back Fight.
bool Now::Boarding() { return MyShip() && MyShip()->UnderAbordage; }
bool Now::Defeated() { return MyShip() && MyShip()->DEFEATED; }
bool Now::Zoom() { return NewControlling::zoom; }

bool Now::Tournament() { return V_Network::TournamentMode; }
bool Now::Spectator() { return V_Network::TournamentSpectator; }

bool Now::Journal() { return IsOpen(HudPanels::Instance, &HudPanels::UI_Journal); }
bool Now::Result() { return IsOpen(M_Event_ResultWin::singletone, &M_Event_ResultWin::MySelf); }
bool Now::BoardingResult() { return IsOpen(NewControlling::singletone, &NewControlling::BoardingResult); }
bool Now::Offer() { return IsOpen(HudPanels::Instance, &HudPanels::UI_slot_predlog); }
bool Now::Back() { return InFront::Covers(InFront::Sea); }

bool Now::BackMobile() {
  Ref<ConfigPanel> outfit = ConfigPanel::Singleton;
  return outfit && outfit->BackBtnMobile && outfit->BackBtnMobile->Owner().IsActive();
}

bool Now::Clear() { return V_blackScreen::IsClear(); }
bool Now::Unsaved() { return SaveLoadUtils::isDisabledSave; }
