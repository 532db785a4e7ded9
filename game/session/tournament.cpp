/*
 * Takes the player into a tournament and home again, each way inside a callback of the black
 * screen. SetOut writes the real game to disk before it alters anything, and ComeHome loads it
 * back once the mode is off.
 */
#include "game/online/tournament.h"

#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/online/v_network.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/session/save_load_utils.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_black_screen.h"
#include "game/ui/v_message.h"

namespace {

// Until the saved game is back, nothing may take its place.
void SetOut() {
  if (!SaveLoadUtils::SaveAndWait()) {
    V_Message::ShowMessage("tournament_not_saved", "ok");
    return;
  }
  V_Network::TournamentMode = true;
  SavesManager::Instance->Settings().networkAllAlly = false;  // flags say who is whose friend
  // The real hours went to disk above, so they are emptied only for the tournament; RefreshBufs
  // must come after.
  for (int_z& hours : SavesManager::Profile()->totemBuffs) hours = 0;
  ConfigPanel::Singleton->RefreshBufs();
  Events::Singletone->DisableAllFightBars();
  Events::Singletone->NEW_DisablingEnablingEventsPoint();
  V_Network::singletone->EnterAnew();
}

void ComeHome() {
  Tournament::Watch(false);
  // Done while the mode is still on, so that only achievements are kept from what is marked, not
  // the tournament's whole profile.
  SaveLoadUtils::NoteWhatIsDue();
  V_Network::TournamentMode = false;
  V_Core::STRICT_LOAD_INSTANT(false, false, false, false);
  V_Network::singletone->EnterAnew();
}

}  // namespace

void Tournament::Begin() { V_blackScreen::CallBlackScreen(SetOut); }
void Tournament::End() { V_blackScreen::CallBlackScreen(ComeHome); }

void Tournament::Watch(bool on) {
  V_Network::TournamentSpectator = on;
  MyShip()->Owner().SetActive(!on);
  MyShip()->DEFEATED = on;
}
