/*
 * Answers two questions from one table of what can be open: whether something holds back orders,
 * camera, zoom or time, and which list the pad's cursor walks. Each row joins a test of the
 * present state with the bits it holds back and a focus. For Holds any open row is enough, so the
 * order of rows does not change its answer; Focus takes the first open row that has a focus, so
 * there the order decides. Nothing is kept between calls.
 */
#include "game/control/in_front.h"

#include <algorithm>
#include <array>

#include "engine/scene/object.h"
#include "game/boosters/booster_menu.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/onfoot/explore.h"
#include "game/online/v_network.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/store/ads/advertising.h"
#include "game/store/shop_dialog_new.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/v_message.h"
#include "game/ui/wait_locker.h"

namespace {

constexpr unsigned Nothing = 0, Everything = ~0u;

bool IsShown(const Ref<Object>& panel) { return panel && panel->IsActive(); }

bool IsAdRunning() {
  return Advertising::isADPlaying || (Advertising::singleton && Advertising::singleton->isAdShown);
}

// Without its singleton the window counts as closed; the tests below that check theirs do the
// same.
bool IsWaiting() { return WaitLocker::Instance && WaitLocker::Instance->IsShown(); }
bool IsMessageOpen() { return V_Message::singletone && V_Message::singletone->IsOpened(); }
bool IsChoosingPistol() { return Explore::Singletone && IsShown(Explore::Singletone->UI_PistolsPanel); }
bool IsInMenu() { return V_Menu::UnderMainMenu; }
bool IsListOfRoomsOpen() { return V_Network::singletone && IsShown(V_Network::singletone->MAIN_List); }
bool IsChoosingFlag() {
  return NEW_UI_aditional::singletne && IsShown(NEW_UI_aditional::singletne->UI_faction_change_mobile);
}
bool IsFightOffered() { return Events::FightBAR_cnt() > 0; }

bool IsDescribingGoods() {
  return NEW_UI_aditional::singletne && IsShown(NEW_UI_aditional::singletne->UI_slot_details);
}

// UI_conf_decor_mobile is not among these: it has a row of its own, which holds back orders and
// zoom, while this one holds nothing.
bool IsOutfitShown() {
  if (!NEW_UI_aditional::singletne) return false;
  const NEW_UI_aditional& hud = *NEW_UI_aditional::singletne;
  return std::ranges::any_of(std::array{hud.UI_conf_decor, hud.UI_conf_artef, hud.UI_conf_team,
                                        hud.UI_conf_skill, hud.UI_conf_team_mobile, hud.UI_conf_equip,
                                        hud.UI_conf_qwest, hud.UI_trum_storage_market, hud.UI_Hold_Window},
                             IsShown);
}

bool IsAtShipyard() {
  return NEW_UI_aditional::singletne && IsShown(NEW_UI_aditional::singletne->UI_conf_decor_mobile);
}
// Standing lower in the table is not enough to yield to the shipyard, since Holds asks all rows:
// without the exception this one would hold the camera with which the ship is turned there.
bool IsScreenOpen() { return Now::Back() && !IsAtShipyard(); }

// As soon as the town's ways are there, on which the cursor begins, and until she sets sail: then her rudder
// wants the same keys.
bool IsAtQuay() {
  const Ref<NEW_UI_aditional>& hud = NEW_UI_aditional::singletne;
  return Now::Town() && hud && IsShown(hud->UI_conf) && IsShown(hud->OutfitTabs) && B_Core::MyShip &&
         B_Core::MyShip->Ship_TargetSpeed == 0;
}

struct Row {
  bool (*isOpen)();
  unsigned holds;
  GamepadAddon::FocusList focus;
};

using enum InFront::Held;
using enum GamepadAddon::FocusList;

// From the top down.
// clang-format off
constexpr Row rows[] = {
  // what is open                      holds back             the cursor walks
  {IsAdRunning,                        Time,                  None},
  {IsWaiting,                          Orders | Camera | Zoom, None},  // the pause menu may open behind it
  {IsMessageOpen,                      Everything,            Message},
  {Now::BoardingResult,                Orders,                Boarding},
  {IsChoosingPistol,                   Nothing,               Boarding},
  {ShopDialogNew::IsShopActive,        Everything,            None},
  {IsInMenu,                           Everything,            Menu},
  {GUIWindowsController::IsAnyOpen,    Everything,            Menu},
  {IsDescribingGoods,                  Nothing,               Goods},
  {Now::Result,                        Orders | Zoom | Time,  QuestMessage},
  {IsListOfRoomsOpen,                  Nothing,               Network},
  {Now::Journal,                       Everything,            Journal},
  {IsChoosingFlag,                     Everything,            CentralPanel},
  {IsAtShipyard,                       Orders | Zoom,         CentralPanel},  // the ship is turned there
  {IsScreenOpen,                       Orders | Camera,       None},
  {IsOutfitShown,                      Nothing,               CentralPanel},
  {IsAtQuay,                           Nothing,               CentralPanel},
  {BoosterMenu::IsExpanded,            Nothing,               Boosters},
  {IsFightOffered,                     Nothing,               MapBattles},
};
// clang-format on

}  // namespace

bool InFront::Holds(Held what) {
  // Bits are compared before isOpen is called. The row of Now::Result holds 1 + 4 + 8 = 13: asked
  // for Camera, 13 & 2 is 0 and the row is passed over; asked for Zoom, 13 & 4 is 4, and whether
  // it is open decides.
  return std::ranges::any_of(rows, [what](const Row& row) { return (row.holds & what) && row.isOpen(); });
}

GamepadAddon::FocusList InFront::Focus() {
  // Open rows without a focus are passed over, so a message keeps the cursor while the wait locker
  // is shown. With goods described over the outfit both rows are open, and the higher one gives
  // Goods.
  const Row* top = std::ranges::find_if(
      rows, [](const Row& row) { return row.focus != GamepadAddon::None && row.isOpen(); });
  return top == std::end(rows) ? GamepadAddon::None : top->focus;
}
