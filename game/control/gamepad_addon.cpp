#include "game/control/gamepad_addon.h"

#include <algorithm>
#include <utility>

#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/control/in_front.h"
#include "game/control/new_controlling.h"
#include "game/control/v_input.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/crew/team_managment_new.h"
#include "game/events/journal.h"
#include "game/onfoot/explore.h"
#include "game/online/v_network.h"
#include "game/trade/trum_managment_new.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/menu/v_menu.h"

static const ComponentClass<GamepadAddon> registered("GamepadAddon");

namespace {

// Entries of the settings' gamepadMap. The one that leaves the map stands in the table of commands.
constexpr int FactionEntry = 10, RumEntry = 11, JournalEntry = 12, RoomsEntry = 15;
constexpr Vec3 IntoMenuEntry{10, 0, 0};

NEW_UI_aditional& Hud() { return *NEW_UI_aditional::singletne; }
V_input& Hub() { return *V_input::singletone; }
bool IsShown(const Ref<Object>& panel) { return panel && panel->IsActive(); }

// ---- buttons of the pad

void ToggleJournal() {
  if (NewControlling::isDisabledJournalCall) return;
  if (InFront::Focus() == GamepadAddon::Journal)
    Journal::singletone->Close_Journal();
  else if (!InFront::Holds(InFront::Orders) && IsShown(Hud().UI_journBtn))
    Hud().Call_Journal();
}

void DrinkOrHurry() {
  NewControlling& helm = *NewControlling::singletone;
  if (IsShown(helm.moraleDrinkMobile)) return helm.DringRum();
  if (!IsShown(Hud().UI_fight_victory_speedUP)) return;
  V_Core::SetSlowMo(2);
  Hud().UI_fight_victory_speedUP->SetActive(false);
}

void ToggleRooms() {
  V_Network& network = *V_Network::singletone;
  network.Toggle_LIST_ref();
  if (!IsShown(network.MAIN_List) && network.RegionList) network.RegionList->SetActive(false);
}

// ---- what the cursor walks

// By GamepadAddon::FocusList.
constexpr List<Ref<Object>> V_input::*Controls[] = {
    nullptr,
    &V_input::LinkNetwork,
    &V_input::LinkJournal,
    &V_input::LinkMenu,
    &V_input::LinkQwestMessage,
    &V_input::LinkTowDescribe,
    &V_input::LinkSysMegssage,
    &V_input::LinkMapBattles,
    &V_input::LinkCentralPanel,
    &V_input::LinkBoarding,
};

void Enter(GamepadAddon::FocusList focus) {
  GamepadAddon::CurrLinkList = focus;
  List<Ref<Object>> controls = Controls[focus] ? Hub().*Controls[focus] : List<Ref<Object>>();
  if (Ref<Object> pistols = Explore::Singletone->UI_PistolsPanel; pistols && focus == GamepadAddon::Boarding)
    for (const Ref<Button>& pistol : pistols->GetAllBelow<Button>(Among::All))
      controls.push_back(pistol->Owner());
  Hub().Walk(controls);
  if (focus == GamepadAddon::Menu && !controls.empty())
    Hub().PutCursorAt(controls[0]->Position() + IntoMenuEntry);
}

// The controls of LinkCentralPanel, from `first` to `last`, that lie on a tab of a screen.
struct Tab {
  Ref<Object> NEW_UI_aditional::*screen;
  int first, last;
  bool* request;
};

constexpr auto Trade = &NEW_UI_aditional::UI_trum_storage_market, Crew = &NEW_UI_aditional::UI_conf_team;
constexpr Tab Tabs[] = {
    {Trade, 164, 172, &Trum_managment_new::SetTrumAndStorage},
    {Trade, 173, 183, &Trum_managment_new::SetTrumAndMarket},
    {Trade, 184, 185, &Trum_managment_new::SetTrumAndStorage},
    {Crew, 112, 113, &Team_managment_new::SetShipOnly},
    {Crew, 137, 144, &Team_managment_new::SetTabern},
    {Crew, 145, 154, &Team_managment_new::SetShipOnly},
    {Crew, 172, 172, &Team_managment_new::SetTabern},
    {Crew, 184, 185, &Team_managment_new::SetTabern},
};

void AskForTabUnderCursor() {
  const V_input& hub = Hub();
  if (!hub.IsCursorShown() || !hub.UnderCursorBtn) return;
  auto place = std::ranges::find(hub.LinkCentralPanel, Ref<Object>(hub.UnderCursorBtn->Owner())) -
               hub.LinkCentralPanel.begin();
  for (const Tab& tab : Tabs)
    if (place >= tab.first && place <= tab.last && IsShown(Hud().*tab.screen)) *tab.request = true;
}

}  // namespace

void GamepadAddon::Fields(FieldList& f) {
  f.Shared("CurrLinkList", &CurrLinkList);
  f.Content("FracBtnSlot", &GamepadAddon::FracBtnSlot).Optional();
}

void GamepadAddon::OnLate() {
  if (V_input::PadEntryDown(JournalEntry)) ToggleJournal();
  if (!InFront::Holds(InFront::Orders)) TakeShortcuts();

  FocusList focus = InFront::Focus();
  if (focus != CurrLinkList)
    Enter(focus);
  else if (focus == Menu)
    KeepPlaceInMenu();
  else if (focus == CentralPanel)
    AskForTabUnderCursor();
  Hub().PlaceCursor();
}

void GamepadAddon::TakeShortcuts() const {
  if (V_input::PadEntryDown(RumEntry)) DrinkOrHurry();
  if (V_input::PadEntryDown(RoomsEntry) && Now::Map()) ToggleRooms();
  bool offersFaction = FracBtnSlot && FracBtnSlot->Owner().IsActive() && FracBtnSlot->interactable;
  if (V_input::PadEntryDown(FactionEntry) && offersFaction) FracBtnSlot->Click();
}

void GamepadAddon::KeepPlaceInMenu() {
  if (!V_Menu::singletone->Menu->IsActive()) {
    LastCoordReturn = true;
    return;
  }
  if (std::exchange(LastCoordReturn, false)) Hub().PutCursorAt(LastCoord + IntoMenuEntry);
  LastCoord = Hub().Gamepad_Cursor->Position();
}
