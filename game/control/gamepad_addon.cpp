/*
 * Turns free keys and pad buttons into actions of the HUD, and each frame hands the cursor the
 * window it has to walk. OnLate leads through it: shortcuts first, unless InFront holds back
 * orders, then the focus from InFront, which WindowOf turns into an object for the cursor. On the
 * central panel, the panel under the cursor is asked for as well, by raising a flag of the hold's
 * or the crew's management. The singletons of the HUD, the input and the windows concerned must
 * exist by then.
 */
#include "game/control/gamepad_addon.h"

#include <utility>

#include "engine/input/input.h"
#include "engine/input/pad.h"
#include "engine/interface/control.h"
#include "engine/interface/ui_cursor.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/boosters/booster_menu.h"
#include "game/control/in_front.h"
#include "game/control/new_controlling.h"
#include "game/control/v_input.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/crew/team_managment_new.h"
#include "game/onfoot/explore.h"
#include "game/online/v_network.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/trade/trum_managment_new.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/hud/town_offer.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/over_window.h"
#include "game/ui/v_message.h"

static const ComponentClass<GamepadAddon> registered("GamepadAddon");

namespace {

// Entries of the settings' gamepadMap. The one that leaves the map stands in the table of commands.
constexpr int FactionEntry = 10, RumEntry = 11, RoomsEntry = 15;

NEW_UI_aditional& Hud() { return *NEW_UI_aditional::singletne; }
bool IsShown(const Ref<Object>& panel) { return panel && panel->IsActive(); }

// ---- buttons of the pad

void DrinkOrHurry() {
  NewControlling& helm = *NewControlling::singletone;
  // Rum comes first: while it is offered, the same button does not speed up a won fight.
  if (IsShown(helm.moraleDrinkMobile)) return helm.DringRum();
  if (!IsShown(Hud().UI_fight_victory_speedUP)) return;
  V_Core::SetSlowMo(2);
  Hud().UI_fight_victory_speedUP->SetActive(false);
}

void ToggleRooms() {
  V_Network& network = *V_Network::singletone;
  network.Toggle_LIST_ref();
  // When the toggle has closed the list, the regions' panel goes with it and does not stay open
  // alone.
  if (!IsShown(network.MAIN_List) && network.RegionList) network.RegionList->SetActive(false);
}

// Its key has no slot in the settings: one that the player has given to a command is that command's.
bool HasFreeKey(int key) {
  return Input::WentDown(key) && !SavesManager::Instance->Settings().keys.Contains(key);
}

// In peace the cross leads to hold and crew; in a fight it turns the guns.
bool IsAskedFor(int key, int padButton) {
  // A button that the cursor takes is no shortcut, or one press would do two things.
  return HasFreeKey(key) || (Input::PadWentDown(padButton) && !V_input::CursorTakesPadButton(padButton));
}

// With the same button the pad hands out rum, when the crew wants some.
bool IsEquipmentAskedFor() {
  bool isRumOffered = IsShown(NewControlling::singletone->moraleDrinkMobile);
  return isRumOffered ? HasFreeKey('g') : IsAskedFor('g', Pad::RightStick);
}

// The pad gets there from the fights that the chart offers, too, and closes them like a window.
bool AreBoostersAskedFor() {
  // While the menu is expanded, up on the cross does not toggle it; the key still does.
  bool isUp = Input::PadWentDown(Pad::Positive(Pad::CrossY)) && !BoosterMenu::IsExpanded();
  return (HasFreeKey('x') || isUp) && IsShown(Hud().BoosterMenu);
}

// ---- what the cursor walks

Ref<Object> TopOfMenu() {
  Ref<Object> window = GUIWindowsController::Top();
  return window ? window : V_Menu::singletone->Menu;
}

Ref<Object> WindowOf(GamepadAddon::FocusList focus) {
  switch (focus) {
    case GamepadAddon::Network:
      return V_Network::singletone->MAIN_List;
    case GamepadAddon::Journal:
      return Hud().UI_Journal;
    case GamepadAddon::Menu:
      return TopOfMenu();
    case GamepadAddon::QuestMessage:
      return Hud().UI_evnt_revard;
    case GamepadAddon::Goods:
      return Hud().UI_slot_details;
    case GamepadAddon::Message:
      return V_Message::singletone->windowBody;
    // Several panels beside each other, and what leads from one to the next, unless a window lies over them.
    case GamepadAddon::CentralPanel:
      if (Ref<OverWindow> window = World::First<OverWindow>()) return window->Owner();
      // The first one shown wins, and with none of them the cursor gets the whole HUD.
      for (const Ref<Object>& window :
           {Hud().UI_Hold_Window, Hud().UI_conf_team_mobile, Hud().UI_conf_qwest, Hud().UI_conf_equip})
        if (IsShown(window)) return window;
      return Hud().Owner();
    case GamepadAddon::Boarding:
      // Two windows share this focus; the result goes first, as its row does in the table of
      // InFront.
      return Now::BoardingResult() ? NewControlling::singletone->BoardingResult
                                   : Explore::Singletone->UI_PistolsPanel;
    case GamepadAddon::MapBattles:
      return Hud().FightOffers;
    case GamepadAddon::Boosters:
      return BoosterMenu::instance->panel->Owner();
    case GamepadAddon::None:
      break;
  }
  return {};
}

Ref<Object> ScreenBetweenWays() {
  for (const Ref<Object>& screen :
       {Hud().UI_trum_storage_market, Hud().UI_conf_skill, Hud().UI_conf_decor_mobile})
    if (IsShown(screen)) return screen;
  return {};
}

}  // namespace

void GamepadAddon::Fields(FieldList& f) {
  f.Shared("CurrLinkList", &CurrLinkList);
  // This and the four panels below may be left unset, so they are checked before use.
  f.Content("FracBtnSlot", &GamepadAddon::FracBtnSlot).Optional();
  f.Content("Storage", &GamepadAddon::Storage).Optional();
  f.Content("Market", &GamepadAddon::Market).Optional();
  f.Content("Tavern", &GamepadAddon::Tavern).Optional();
  f.Content("Aboard", &GamepadAddon::Aboard).Optional();
}

// Shortcuts go before the focus is asked for, so a window they open can have the cursor in the
// same frame. CurrLinkList has to follow the focus, as WalksCentralPanel reads it.
void GamepadAddon::OnLate() {
  if (!InFront::Holds(InFront::Orders)) TakeShortcuts();

  FocusList focus = InFront::Focus();
  CurrLinkList = focus;
  UiCursor& cursor = *V_input::singletone->Gamepad_Cursor;
  cursor.Walk(WindowOf(focus));
  Ref<Object> now = ScreenBetweenWays();
  // The exchange stores this frame's screen and gives back the last one. So the cursor begins anew
  // just when another screen appears, from none to the skills or from the skills to the market,
  // but not when the skills close and none follows.
  if (std::exchange(screen, now) != now && now) cursor.BeginAnew();
  if (focus == CentralPanel) AskForPanelUnderCursor();
}

void GamepadAddon::TakeShortcuts() const {
  if (IsShown(Hud().WayToHold)) {
    if (IsAskedFor('h', Pad::Negative(Pad::CrossX))) Hud().onHoldPointUP(0);
    if (IsAskedFor('t', Pad::Positive(Pad::CrossX))) ConfigPanel::Singleton->Call_TeamWindow();
    if (IsEquipmentAskedFor()) ConfigPanel::Singleton->CallEquipment();
  }
  if (IsAskedFor('r', Pad::West)) TownOffer::TakeUpNext();
  if (AreBoostersAskedFor()) BoosterMenu::instance->Toggle();
  if (V_input::PadEntryDown(RumEntry)) DrinkOrHurry();
  if (V_input::PadEntryDown(RoomsEntry) && Now::Map()) ToggleRooms();
  // Click is called directly, so what a pointer would need is checked here: the button is shown,
  // with all above it, and can be pressed.
  bool offersFaction = FracBtnSlot && FracBtnSlot->Owner().IsActiveInHierarchy() && FracBtnSlot->interactable;
  if (offersFaction && (V_input::PadEntryDown(FactionEntry) || HasFreeKey('f'))) FracBtnSlot->Click();
}

void GamepadAddon::AskForPanelUnderCursor() const {
  const UiCursor& cursor = *V_input::singletone->Gamepad_Cursor;
  if (!cursor.IsShown()) return;
  // Pairs each panel with the static flag that asks for it. Flags are raised here and not lowered;
  // if one panel lay within another, both flags would rise.
  const std::pair<Ref<Object>, bool*> requests[] = {{Storage, &Trum_managment_new::SetTrumAndStorage},
                                                    {Market, &Trum_managment_new::SetTrumAndMarket},
                                                    {Tavern, &Team_managment_new::SetTabern},
                                                    {Aboard, &Team_managment_new::SetShipOnly}};
  for (const auto& [panel, request] : requests)
    if (panel && cursor.Under()->IsBelow(*panel)) *request = true;
}
