// The way into the screens of ship, hold and crew, and back out of whatever is open.

#include <utility>

#include "engine/base/time.h"
#include "engine/interface/by_press.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/world.h"
#include "game/captain/skills.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/core/analytics.h"
#include "game/core/now.h"
#include "game/core/save_game.h"
#include "game/core/whereabouts.h"
#include "game/events/events.h"
#include "game/events/m_event_result_win.h"
#include "game/events/new_event.h"
#include "game/events/pirate_animation.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/explore.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/info_ship_params_mobile.h"
#include "game/session/save_load_utils.h"
#include "game/ships/ship_state.h"
#include "game/ui/back_stack.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/help_content.h"
#include "game/ui/hud_panels.h"
#include "game/ui/in_front.h"
#include "game/ui/menu/credits_window.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/open_screens.h"
#include "game/ui/v_message.h"
#include "game/world/new_global_map.h"

namespace {

// Of buttonsCONFIG.
constexpr int ShipyardTab = 0, SkillsTab = 1, QuestsTab = 2, CrewTab = 4, EquipmentTab = 5, HoldTab = 6;

const HudPanels& Hud() { return *HudPanels::Instance; }

bool IsAnyScreenOpen() { return InFront::Covers(InFront::Sea); }

// In a town whatever was bought or fitted is saved as soon as the player has left its screen.
void SaveInTown() {
  if (!Events::InTown || IsAnyScreenOpen()) return;
  Analytics::PushTransactionList();
  if (SaveLoadUtils::isDisabledSave || SaveLoadUtils::isDisabledSavePreviewQuest) return;
  SaveGame();
}

}  // namespace

// ---- back out

void ConfigPanel::PushBackActionMobile(Object& window, V_delegate back) {
  BackStack::Push(window, std::move(back));
}

V_delegate ConfigPanel::PopBackActionMobile(Object& window) { return BackStack::Take(window); }

bool OpenScreens::AnyBackButtonsActive() { return IsAnyScreenOpen() || !BackStack::IsEmpty(); }

void ConfigPanel::OnFrame() {
  if (InTownRefreshQwests < 0 || !Events::InTown || Now::Result() || AnyBackButtonsActive()) return;
  InTownRefreshQwests -= Time::Frame();
  if (InTownRefreshQwests < 0) Events::Singletone->NEW_DisablingEnablingEventsPoint();
}

void ConfigPanel::OnLate() {
  if (bufsStay -= Time::RealFrame(); bufsStay <= 0) RefreshBufs();
  // The page of a story has a cross of its own.
  BackBtnMobile->Owner().SetActive(AnyBackButtonsActive() && !Now::Result());
  bool isOfNoUse = Whereabouts::OnFoot() && CurrentHelpDataMobile == ShipControllingHelpData;
  helpButtonMobile->Owner().SetActive(CurrentHelpDataMobile && !isOfNoUse);
  // That page lies over it.
  helpButtonMobile->Owner().Parent()->Get<CanvasGroup>()->interactable = !Now::Result();
}

void OpenScreens::Call_BACK(bool& result) {
  result = AnyBackButtonsActive();
  V_delegate back = BackStack::TakeNewest();
  back ? back() : ConfigPanel::Singleton->CloseScreens();
}

void OpenScreens::Call_BACK() {
  bool wasOpen = false;
  // First: what it closes may lead to the next text, with a hint of its own.
  M_Event_ResultWin::HideCloseWinText();
  Call_BACK(wasOpen);
  SaveInTown();
}

// But for the page of a story, which may have opened as one of these closed: he has not read it yet.
void OpenScreens::Call_BACK_All() {
  while (V_delegate back = BackStack::TakeNewest(false)) back();
  ConfigPanel::Singleton->CloseScreens();
}

// ---- the screens

Button& ConfigPanel::BackBtnSelf() const { return *BackBtn->Child(0)->Get<Button>(); }
bool ConfigPanel::BackBtnInteractable() const { return BackBtnSelf().interactable; }

void ConfigPanel::SetBackBtnInteractableMobile(bool interactable) {
  BackBtnSelf().interactable = interactable;
}

void ConfigPanel::ShowSheet(bool on) const { BackBtnSelf().Get<Image>()->SetEnabled(on); }

void ConfigPanel::EnterSubWindow() {
  Call_BACK_All();
  HideScreens();
  RefreshAllSlotsIcons();
  BackBtn->SetActive(true);
  ShowSheet(true);
  ShowRepairOrNot();
}

void ConfigPanel::MarkTab(int tab) const {
  SelectorCONFIG->SetPosition(buttonsCONFIG[tab]->Position());
  SelectorCONFIG->SetActive(true);
}

bool ConfigPanel::OpenScreen(Object& screen, int tab) {
  if (screen.IsActive()) {
    Call_BACK();
    return false;
  }
  EnterSubWindow();
  MarkTab(tab);
  CalculateShipParametrs(false, true);
  screen.SetActive(true);
  // A screen is swiped, and a swipe may begin beside it.
  SetBackBtnInteractableMobile(false);
  return true;
}

void ConfigPanel::Call_Trum_Store_Storage() {
  Analytics::UseTransactionBuffer();
  OpenScreen(*Hud().UI_trum_storage_market, HoldTab);
}

void ConfigPanel::Call_TeamWindow() {
  Analytics::UseTransactionBuffer();
  OpenScreen(*Hud().UI_conf_team_mobile, CrewTab);
}

void ConfigPanel::CallEquipment() { OpenScreen(*Hud().UI_conf_equip, EquipmentTab); }

// The ship is seen behind it, and turned.
void ConfigPanel::CallDecor() {
  if (OpenScreen(*Hud().UI_conf_decor_mobile, ShipyardTab)) ShowSheet(false);
}

void ConfigPanel::CallQwests() { OpenScreen(*Hud().UI_conf_qwest, QuestsTab); }

void ConfigPanel::CallFactionChange() {
  Call_BACK_All();
  Hud().UI_faction_change_mobile->SetActive(true);
  V_Menu::MM_ResumeOrPause(true);
}

void ConfigPanel::CallHeroXP() {
  if (!OpenScreen(*Hud().UI_conf_skill, SkillsTab)) return;
  // The captain stands behind it.
  ShowSheet(false);
  ShowShipParameters();
  Skills::Instance->OnSkillWindowOpened();
}

void ConfigPanel::HideScreens() {
  for (InFront& window : World::All<InFront>())
    if (window.covers.Contains(InFront::Sea)) window.Owner().SetActive(false);
}

void ConfigPanel::CloseScreens() {
  // Only a lesson locks both.
  if (!BackBtnInteractable() && !BackBtnMobile->interactable) return;
  SelectorCONFIG->SetActive(false);
  if (IsAnyScreenOpen()) {
    HideScreens();
    Info_ship_mobile->Owner().SetActive(false);
    RestoreBackBtnInteractableMobile();
    if (PirateAnimation::singletone) PirateAnimation::singletone->Owner().SetActive(false);
    // Who was looking through his glass or flying a free camera goes on where he was.
    bool hasOwnView = NewControlling::zoom || V_camera::FreeCameraMode;
    if (!NewGlobalMap::MapShowed && !Explore::ExploreMode && !hasOwnView)
      V_camera::ChangeCamera(V_camera::SeaCamera);
  }
  InTownRefreshQwests = 0.01f;
  TellPlace();
}

void ConfigPanel::TellPlace() const {
  Hud().SetTopTitleOnMobile(Events::Town_Event ? Events::Town_Event->NAME : "");
  // A raised glass explains itself.
  CurrentHelpDataMobile = NewGlobalMap::MapShowed ? NewGlobalMap::singletone->HelpData
                          : NewControlling::zoom  ? nullptr
                          : Events::InTown        ? TownButtonsHelpData
                                                  : ShipControllingHelpData;
}

static void ShowChart() { NewGlobalMap::singletone->ShowMap(true, {}, false); }

void OpenScreens::Call_Exit() {
  if (Now::BoardingResult()) return;
  Call_BACK_All();
  const std::shared_ptr<NewEvent> fight = Events::Singletone->UnfinishedFight();
  if (!fight) return ShowChart();
  ByPress byPress;  // in the journal, a moment ago
  V_Message::ShowMessage("leave_fight", "yes", "no", ShowChart).Entitle(fight->NAME).BeginOnSecond();
}

void ConfigPanel::CallSettings() {
  if (GUIWindowsController::wayOut) return GUIWindowsController::wayOut();
  if (Hud().UI_evnt_revard->IsActive()) return;
  V_Menu::singletone->MM_CallMenu();
  CreditsWindow::cheatCounter = 0;
}
