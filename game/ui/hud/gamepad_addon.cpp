#include "game/ui/hud/gamepad_addon.h"

#include <algorithm>
#include <utility>

#include "engine/base/time.h"
#include "engine/input/input.h"
#include "engine/input/pad.h"
#include "engine/interface/by_press.h"
#include "engine/interface/control.h"
#include "engine/interface/interface.h"
#include "engine/interface/ui_cursor.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/boosters/booster_menu.h"
#include "game/control/commands.h"
#include "game/control/new_controlling.h"
#include "game/control/offer.h"
#include "game/control/v_input.h"
#include "game/core/now.h"
#include "game/crew/team_managment_new.h"
#include "game/events/events.h"
#include "game/events/town_offer.h"
#include "game/outfit/config_panel.h"
#include "game/ships/ship_state.h"
#include "game/trade/trum_managment_new.h"
#include "game/ui/highlight_interface.h"
#include "game/ui/hud_panels.h"
#include "game/ui/in_front.h"
#include "game/world/new_global_map.h"

static const ComponentClass<GamepadAddon> registered("GamepadAddon");

namespace {

constexpr int CrossUp = Pad::Positive(Pad::CrossY), CrossDown = Pad::Negative(Pad::CrossY);

const HudPanels& Hud() { return *HudPanels::Instance; }
bool IsShown(const Ref<Object>& panel) { return panel && panel->IsActive(); }

// ---- keys, and buttons of the pad

void Drink() {
  NewControlling& helm = *NewControlling::singletone;
  if (IsShown(helm.moraleDrinkMobile)) helm.DringRum();
}

bool HasFreeKey(int key) { return !Interface::IsTyping() && Input::WentDown(key) && V_input::IsFreeKey(key); }

// Not by a press that was still meant for the guns, or for an artefact.
bool CanBeOpened(const InFront& window) {
  const Button& way = IsShown(Hud().OutfitTabs) && window.tab ? *window.tab : *window.way;
  return way.IsInteractable() && way.Owner().IsActiveInHierarchy();
}

// ---- what the cursor walks

// As soon as the town's ways are there, on which the cursor begins, and until she sets sail: then her rudder
// wants the same keys.
bool IsAtQuay() {
  return Now::Town() && IsShown(Hud().UI_conf) && IsShown(Hud().OutfitTabs) && MyShip() &&
         MyShip()->Ship_TargetSpeed == 0;
}

// It has a light behind it.
Ref<Object> OpenTab() {
  const ConfigPanel& outfit = *ConfigPanel::Singleton;
  if (!outfit.SelectorCONFIG->IsActive()) return {};
  auto tab = std::ranges::find(outfit.buttonsCONFIG, outfit.SelectorCONFIG->Position(),
                               [](const Ref<Object>& button) { return button->Position(); });
  return tab == outfit.buttonsCONFIG.end() ? nullptr : *tab;
}

// In a lesson the cursor lies where the ring does, also beside the window on top.
Ref<Object> OrWanted(const Ref<Object>& walked) {
  Ref<Control> wanted = Hud().highlightInterface->Wanted();
  return walked && wanted && Interface::FindTap(wanted->Owner()) ? wanted->Owner() : walked;
}

}  // namespace

void GamepadAddon::Fields(FieldList& f) {
  f.Content("Storage", &GamepadAddon::Storage).Optional();
  f.Content("Market", &GamepadAddon::Market).Optional();
  f.Content("Tavern", &GamepadAddon::Tavern).Optional();
  f.Content("Aboard", &GamepadAddon::Aboard).Optional();
}

Ref<Object> GamepadAddon::WhatToWalk(const Ref<InFront>& top) {
  if (top) return top->cursor == InFront::Walk::Hud ? Hud().Owner() : top->Owner();
  if (IsAtQuay()) return Hud().Owner();
  // The pad's button that presses there also sends the ship somewhere. Its own stand beside the answers.
  bool isFree = NewGlobalMap::IsSailing() && Input::LastDevice() != InputDevice::Pad;
  return Events::FightBAR_cnt() > 0 && isFree ? Hud().FightOffers : nullptr;
}

// Held, the cross zooms up and down. There a press counts when it was short.
bool GamepadAddon::IsPressed(int padButton) const {
  constexpr double longPress = 0.3;
  if (padButton != CrossUp && padButton != CrossDown) return Input::PadWentDown(padButton);
  return V_input::Gamepad_Up[padButton] && Time::Real() - pushedSince < longPress;
}

// In peace the cross leads to hold, crew and skills; in a fight it turns the guns.
bool GamepadAddon::IsAskedFor(int key, int padButton) const {
  return HasFreeKey(key) || (IsPressed(padButton) && !V_input::CursorTakesPadButton(padButton));
}

bool GamepadAddon::IsAskedFor(const InFront& window) const {
  if (window.key == 0) return false;
  if (window.HasRival()) return HasFreeKey(window.key);
  return IsAskedFor(window.key, window.padButton) || V_input::PadEntryDown(window.padEntry);
}

void GamepadAddon::OpenWindows() const {
  for (InFront& window : World::All<InFront>(Among::All)) {
    if (!IsAskedFor(window)) continue;
    if (!window.way) return window.Owner().SetActive(true);
    if (CanBeOpened(window)) return window.way->Click();
  }
}

// Beside a screen that leaves the ways to the others in sight, their keys lead there as on the quay.
void GamepadAddon::OpenScreenByKey() {
  if (!IsShown(Hud().OutfitTabs)) return;
  ByPress byPress;
  for (const InFront& window : World::All<InFront>(Among::All))
    if (window.tab && HasFreeKey(window.key) && CanBeOpened(window)) return window.tab->Click();
}

void GamepadAddon::TakeShortcuts() {
  ByPress byPress;
  if (Input::PadWentDown(CrossUp) || Input::PadWentDown(CrossDown))
    pushedSince = BoosterMenu::IsExpanded() ? 0 : Time::Real();
  OpenWindows();
  // On the pad that button had other work until now, while nothing else has the key.
  bool isHeard = Now::Clear() && HasFreeKey('r');
  if (isHeard || (!Hud().UI_town->Get<Offer>()->IsFresh() && IsAskedFor('r', Pad::West)))
    TownOffer::TakeUpNext();
  // The pad gets there from the fights that the chart offers, too, and closes them like a window.
  if ((HasFreeKey('x') || IsPressed(CrossUp)) && HudPanels::IsOffered(Hud().BoosterMenu))
    BoosterMenu::instance->Toggle();
  if (Commands::IsGiven(Command::Drink)) Drink();
  // Beside the guns the cross leads nowhere else.
  if (IsPressed(CrossDown) && IsShown(Hud().UI_fight) && Commands::Counts(Command::NextAmmunition))
    NewControlling::singletone->ChangeAmmunition(true);
}

void GamepadAddon::OnLate() {
  bool isHeld = InFront::Holds(InFront::Orders);
  if (!isHeld) TakeShortcuts();

  Ref<InFront> top = InFront::Top();
  if (isHeld && top && top->cursor == InFront::Walk::Hud) OpenScreenByKey();
  UiCursor& cursor = *V_input::singletone->Gamepad_Cursor;
  Ref<Object> walked = OrWanted(WhatToWalk(top)), page = top ? Ref<Object>(top->Owner()) : nullptr;
  const bool isLed = walked && walked != page && walked != Hud().Owner();  // by a lesson
  // Over the sea the open chest leaves letters and stick to the helm, over the chart it takes them.
  const bool isChest = top && !isHeld, isChart = Now::Map();
  cursor.Walk(walked, page, page && !isLed ? Hud().BASE_PANEL_UP : nullptr,
              {.letters = isHeld || (isChest && isChart), .stick = !isChest || isChart});
  // Whoever has closed the screens of a town goes on from the way there, whatever has led him in.
  if (Ref<Object> tab = OpenTab()) wayIn = tab;
  if (!Now::Town()) wayIn = nullptr;
  if (wayIn && !top && walked == Hud().Owner()) cursor.StepOn(std::exchange(wayIn, {}));
  // Whoever closes a window over the screen goes on where he has opened it.
  bool isCovered = top && top->cursor != InFront::Walk::Hud;
  if (!isCovered && std::exchange(screen, top) != top && top) cursor.BeginAnew();
  AskForPanelUnderCursor();
}

void GamepadAddon::AskForPanelUnderCursor() const {
  const UiCursor& cursor = *V_input::singletone->Gamepad_Cursor;
  Ref<Object> under = cursor.IsShown() ? cursor.Under() : nullptr;
  const std::pair<Ref<Object>, bool*> requests[] = {{Storage, &Trum_managment_new::SetTrumAndStorage},
                                                    {Market, &Trum_managment_new::SetTrumAndMarket},
                                                    {Tavern, &Team_managment_new::SetTabern},
                                                    {Aboard, &Team_managment_new::SetShipOnly}};
  for (const auto& [panel, request] : requests)
    if (panel && under && under->IsBelow(*panel)) *request = true;
}
