/*
 * Decides which commands the player gives by keyboard, mouse or pad, and what they do to ship, HUD
 * and camera. One constant table joins a command to its key slots, pad entry, way of testing,
 * condition and action. Counts tells whether a command is open just now, IsGiven and Strength
 * whether the player gives it; neither side asks the other, so a caller has to join them before it
 * runs an action.
 */
#include "game/control/commands.h"

#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "game/control/new_controlling.h"
#include "game/control/offer.h"
#include "game/control/unready_artefact.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/whereabouts.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_state.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/open_screens.h"
#include "game/ui/v_notify.h"

namespace {

using Helm = NewControlling;

NEW_UI_aditional& Hud() { return *NEW_UI_aditional::singletne; }
float Sails() { return MyShip()->Ship_TargetSpeed; }

// ---- when a command counts

bool OffMap(const Helm&) { return !Now::Map(); }
// In a lesson Escape leads out.
bool MayPause(const Helm& helm) {
  return OffMap(helm) && !Whereabouts::InCompany() && !Whereabouts::InLesson();
}
// It would take the ring and the way out along.
bool MayHideHud(const Helm&) { return !Whereabouts::InLesson() || !Hud().Owner().IsActive(); }
bool MaySail(const Helm&) { return !Helm::isDisabledShipSails; }
bool MaySteer(const Helm&) { return !Helm::isDisabledShipRotation; }
// While the ways to hold and crew are shown, the pad's cross belongs to them.
bool MayTurnGuns(const Helm&) {
  // Both must hold: with a keyboard in use the shown ways take nothing from the guns.
  bool isCrossTaken = Hud().WayToHold->IsActive() && Input::LastDevice() == InputDevice::Pad;
  return !Helm::isDisabledCannonRotation && !isCrossTaken;
}
bool NotBoarding(const Helm&) { return !Now::Boarding(); }
// On the pad guns and shot have the keys of loot, chart and journal.
bool IsForOthers() { return Input::LastDevice() == InputDevice::Pad && Hud().AreKeysNew(); }
bool MayFire(const Helm& helm) { return NotBoarding(helm) && !IsForOthers(); }
// Pad entry 12 serves both this and the journal, so outside the fight panel the press is left to
// the journal.
bool MayReload(const Helm&) {
  bool isForJournal = Input::LastDevice() == InputDevice::Pad && !Hud().UI_fight->IsActive();
  return !Helm::isDisabledAmmmunitionSwitch && !isForJournal && !IsForOthers();
}
bool MayRead(const Helm&) { return HudPanels::IsOffered(Hud().UI_journBtn) && !Helm::isDisabledJournalCall; }
// An open glass can be put down even when its button is no longer offered.
bool MaySpy(const Helm& helm) { return Helm::zoom || HudPanels::IsOffered(helm.BTTN_ZOOM); }

// In a fight no button leads to the chart. Whoever presses its key is told why.
bool AsksForMapInFight() {
  // Asks the keyboard alone, so a press on the pad brings no explanation.
  return Commands::KeyWentDown(Command::Map) && Now::Combat() && !Now::Map() && !Now::Defeated();
}

// The key does what a button on the screen offers just now.
bool MayUseMap(const Helm&) {
  const Object& town = *Hud().UI_town;
  // A fresh offer of the town shuts out everything below, even a pickup.
  if (town.IsActive() && town.Get<Offer>()->IsFresh()) return false;
  // While a pickup is shown it alone decides; the chart is not considered. UseMap keeps the same
  // order.
  if (Hud().UI_fight_pickup->IsActive()) return HudPanels::IsOffered(Hud().UI_fight_pickup);
  return HudPanels::IsOffered(Hud().UI_SwitchToMap) || HudPanels::IsOffered(Hud().UI_map) ||
         AsksForMapInFight();
}

// Place counts from 0, so Artefact1 has Place 0. As a template argument it gives each place a
// plain function that fits into the constant table.
template <int Place>
bool MayUse(const Helm& helm) {
  if (Helm::isDisabledArtefact || !NotBoarding(helm)) return false;
  // The pad's buttons for them have other work while the cursor walks a window.
  bool isPad = Input::LastDevice() == InputDevice::Pad;
  if (isPad && V_input::CursorTakesKey(Keys::Return)) return false;
  // In peace nothing on the screen says that this key would drop a mine. In a fight the list of shot may lie
  // there.
  const bool isFight = Hud().UI_artefact_btns->IsActive() || helm.AmunList_group->IsActive();
  // Whether the icon is interactable is not asked here, so that a press on an unready artefact
  // still reaches Use and is explained.
  return isFight && helm.Artefact_ICON[Place]->Owner().IsActive();
}

// ---- what it does

void MoreSail(Helm& helm) { helm.OrderSails(Sails() <= 0.1f ? 50 : 100); }
// Full sail drops to 50 and anything less to 0: from a target of 0.5 this strikes the sails, while
// MoreSail sets 100.
void LessSail(Helm& helm) { helm.OrderSails(Sails() > 0.9f ? 50 : 0); }
// One button goes round: 0 leads to 50, 0.5 to 100, and above 0.9 back to 0.
void NextSail(Helm& helm) { Sails() > 0.9f ? helm.OrderSails(0) : MoreSail(helm); }

// Passes on whether a Shift key is held together with the command's own.
void NextAmmunition(Helm& helm) {
  helm.ChangeAmmunition(Input::IsHeld(Keys::LeftShift) || Input::IsHeld(Keys::RightShift));
}

void UseSpyglass(Helm& helm) { Helm::zoom ? Helm::SetZoom(false) : helm.Zoom_Btn_Act(); }

void UseMap(Helm& helm) {
  if (Hud().UI_fight_pickup->IsActive()) {
    // Comes before the test for Settled, so a pickup does not wait for it. The offer is hidden at
    // once, and the same press never goes on to the chart.
    helm.PickUP();
    return Hud().UI_fight_pickup->SetActive(false);
  }
  if (!Now::Settled()) return;
  // Has to precede the switch below, which would otherwise answer a press that is only to be
  // explained.
  if (AsksForMapInFight())
    return V_Notify::AddNotify(
        {.view = Assets::Load<Sprite>("icons/map"), .ReplaceSame = true, .text = "map_in_fight"});
  Now::Map() ? Hud().Ship_Map_TimeGoStop_nodelegat() : OpenScreens::Call_Exit();
}

template <int Place>
void Use(Helm& helm) {
  helm.Artefact_ICON[Place]->interactable ? helm.DownArtefacet(Place) : UnreadyArtefact::Explain(Place);
}

// ---- the table

constexpr int None = CommandRule::None;
// Press counts in the frame when a key goes down, Hold as long as it is down. In the table the two
// key columns are positions in the player's list of keys, not keys themselves; rows may share
// them, as MoreSail and StepAhead share 0 and 10.
constexpr CommandRule::Test Press = CommandRule::Press, Hold = CommandRule::Hold;

// clang-format off
constexpr CommandRule rules[] = {
  // command                keys        pad
  {Command::MoreSail,       0,    10,   None, Press, MaySail,     MoreSail},
  {Command::LessSail,       1,    11,   None, Press, MaySail,     LessSail},
  {Command::NextSail,       None, None, 15,   Press, MaySail,     NextSail},
  {Command::RudderLeft,     2,    12,   18,   Hold,  MaySteer,    [](Helm&) { Helm::Rot_LEFT(); }},
  {Command::RudderRight,    3,    13,   19,   Hold,  MaySteer,    [](Helm&) { Helm::Rot_RIGHT(); }},
  {Command::Fire,           4,    14,   13,   Press, MayFire,     [](Helm& helm) { helm.Manual_Shoot(); }},
  {Command::NextAmmunition, 5,    15,   12,   Press, MayReload,   NextAmmunition},
  {Command::GunsUp,         6,    16,   9,    Hold,  MayTurnGuns, [](Helm&) { Helm::PressedDEC_keyb = true; }},
  {Command::GunsDown,       7,    17,   8,    Hold,  MayTurnGuns, [](Helm&) { Helm::PressedINC_keyb = true; }},
  {Command::Journal,        8,    18,   12,   Press, MayRead,     [](Helm&) { Hud().Call_Journal(); }},
  {Command::Map,            9,    19,   13,   Press, MayUseMap,   UseMap},
  {Command::Spyglass,       20,   21,   14,   Press, MaySpy,      UseSpyglass},
  {Command::LookUp,         22,   23,   23,   Hold},
  {Command::LookDown,       24,   25,   22,   Hold},
  {Command::LookLeft,       26,   27,   21,   Hold},
  {Command::LookRight,      28,   29,   20,   Hold},
  {Command::Artefact1,      30,   31,   3,    Press, MayUse<0>,   Use<0>},
  {Command::Artefact2,      32,   33,   5,    Press, MayUse<1>,   Use<1>},
  {Command::Artefact3,      34,   35,   2,    Press, MayUse<2>,   Use<2>},
  {Command::Artefact4,      36,   37,   4,    Press, MayUse<3>,   Use<3>},
  {Command::HideHud,        38,   39,   None, Press, MayHideHud,  [](Helm&) { Hud().ToggleUiDisplay(); }},
  {Command::Pause,          40,   41,   None, Press, MayPause,    [](Helm&) { V_Core::ToggleSlowMo(); }},
  {Command::FreeCamera,     42,   43,   None, Press, OffMap,      [](Helm&) { V_camera::ToggleFreeCamera(); }},
  {Command::Drink,          None, None, 11,   Press},
  // on foot                                                     mouse
  {Command::StepAhead,      0,    10,   16,   Hold},
  {Command::StepBack,       1,    11,   17,   Hold},
  {Command::StepLeft,       2,    12,   18,   Hold},
  {Command::StepRight,      3,    13,   19,   Hold},
  {Command::Strike,         6,    16,   13,   Hold,  {},    {},  0},
  {Command::StrikeOnDeck,   4,    14,   None, Hold},
  // The same keys, ashore.
  {Command::CallGuns,       4,    14,   12,   Press},
  {Command::Block,          20,   21,   14,   Hold,  {},    {},  1},
  {Command::BlockToo,       None, None, 5,    Hold},
  {Command::Aim,            7,    17,   15,   Hold,  {},    {},  2},
  {Command::LandMap,        5,    15,   10,   Press},
};
// clang-format on

bool AnyKey(const CommandRule& rule, bool (*test)(int key)) {
  // Only the first slot is tested for None, so a row that has one must have a valid second. While
  // the player types, no key is a command.
  if (rule.slot == None || Interface::IsTyping()) return false;
  const List<int>& keys = SavesManager::Instance->Settings().keys;
  // A key that the cursor claims for a window does not count as a command too.
  auto gives = [test](int key) { return test(key) && !V_input::CursorTakesKey(key); };
  return gives(keys[rule.slot]) || gives(keys[rule.otherSlot]);
}

bool MouseGives(const CommandRule& rule) {
  // With a free cursor, clicks are left to the screen.
  if (rule.mouseButton == None || Input::GetCursorLock() != CursorLock::Locked) return false;
  return rule.test == Hold ? Input::IsMouseHeld(rule.mouseButton) : Input::MouseWentDown(rule.mouseButton);
}

}  // namespace

std::span<const CommandRule> Commands::All() { return rules; }
// The enumerator's value is the row's index, unchecked, so rows must stand in the order of the
// enum: Map is the eleventh row and needs the value 10. A row inserted elsewhere shifts all that
// follow.
const CommandRule& Commands::RuleOf(Command command) { return rules[static_cast<int>(command)]; }

bool Commands::Counts(Command command) {
  const CommandRule& rule = RuleOf(command);
  // On foot the conditions are skipped, since they ask about the helm; the short circuit also
  // keeps singletone from being read then.
  return !rule.condition || Whereabouts::OnFoot() || rule.condition(*NewControlling::singletone);
}

// Ignores the row's own test: a Hold command too is reported just in the frame when its key goes
// down.
bool Commands::KeyWentDown(Command command) { return AnyKey(RuleOf(command), Input::WentDown); }

bool Commands::IsGiven(Command command) {
  const CommandRule& rule = RuleOf(command);
  if (MouseGives(rule)) return true;
  // The pad may give a part of full strength, and any part above 0 counts as held.
  if (rule.test == Hold) return Strength(command) > 0;
  return KeyWentDown(command) || V_input::PadEntryDown(rule.padEntry);
}

float Commands::Strength(Command command) {
  const CommandRule& rule = RuleOf(command);
  // A held key gives the full 1 and outweighs a half-pushed stick. The mouse is left out: a Strike
  // by button alone makes IsGiven true while this stays with the pad's value.
  return AnyKey(rule, Input::IsHeld) ? 1 : V_input::PadEntryStrength(rule.padEntry);
}
