/*
 * Keeps a captain busy with tasks and deals, chosen by Draw. Each call of DoNextThing first deals
 * with what has come up: windows, enemies, loot. Only when nothing of that is left, no battle is
 * going on and he is off the chart does he serve a task or make a deal. NextStep decides which
 * scripts count as tasks, both for ServeTasks and for the list that WhatIsLeft gives.
 */
#include "tools/drive/persistent_captain.h"

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "game/control/double_reward_dialog.h"
#include "game/control/new_controlling.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/outfit/config_panel.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_state.h"
#include "game/store/ads/handbill_window.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/v_message.h"
#include "game/world/new_global_map.h"
#include "tools/drive/commands.h"
#include "tools/drive/deals.h"
#include "tools/drive/play.h"
#include "tools/drive/scripts.h"

namespace {

using enum CommandTypes;

// ---- what has come up

void CloseAll() {
  V_Message::singletone->Close();
  AcceptPages();
  ConfigPanel::Singleton->Call_BACK_All();
  Play::Frames(2);
}

// Two of three times.
bool LikesToRead() { return Time::FrameCount() % 3 != 0; }

bool ReadHandbill() {
  // Asked once, so that the wait and the button fit together. In frame 301 he reads, in frame 300
  // he declines.
  bool likesTo = LikesToRead();
  if (HandbillWindow::singleton->IsOpened())
    return TryCommand({likesTo ? "seconds 7" : "seconds 2", likesTo ? "tap Take" : "tap Leave", "frames 5"});
  if (!DoubleRewardDialog::singleton->IsOpened()) return false;
  return TryCommand({likesTo ? "tap DoubleRewardDialog/windowBody/window/Content/Read"
                             : "tap DoubleRewardDialog/windowBody/window/Content/No",
                     "frames 5"});
}

bool Answer() {
  if (ReadHandbill()) return true;
  // True in either case: if Yes cannot be tapped, everything is closed instead.
  if (V_Message::singletone->IsOpened()) return TryCommand({"tap Yes", "frames 5"}) || (CloseAll(), true);
  if (Now::Result())
    return (LikesToRead() && TryCommand({"tap ForMore/Read", "frames 5"})) ||
           TryCommand({"seconds 1", "tap 5 400", "frames 5"});
  if (!GUIWindowsController::IsAnyOpen()) return false;
  // One window a call; those beneath it wait for the next.
  GUIWindowsController::Instance->CloseAndPop();
  return true;
}

bool FightWhoComes() {
  if (Now::Map() || !NewControlling::EnemyInVISION || !Now::Clear()) return false;
  // Whether this succeeds does not matter: the enemies that are left are damaged below in any
  // case.
  TryCommand({"captain keys 20 fight"});
  // The captain shall not need the whole evening.
  for (const Ref<ShipState>& ship : AllShips())
    if (ship && ship->IsEnemy() && !ship->DEFEATED)
      ship->DamageShip(90, 10, 10, ShipDamageType::Plain, true, true);
  return true;
}

bool GatherLoot() { return NewControlling::AnyLootAround && TryCommand({"tap TakeLoot", "seconds 1"}); }

// ---- his tasks

const CMD* NextStep(const NewEvent& script) {
  // EXE is the step that is due. It must lie within SCR, which also makes sure that there is an
  // SCR[0] to ask for below.
  bool isOpen = script.SaveIndex < 0 && script.ENABLE == 1 && script.EXE < script.SCR.Count();
  return isOpen && script.SCR[0].type != Fort ? &script.SCR[script.EXE] : nullptr;
}

void SailTo(float x, float z) {
  TryCommand({"tap OpenMap", "until NewGlobalMap.MapShowed = true 120",
              "until Blackscreen Object.active = false 120"});
  // Where the chart did not open there is no ship to move on it.
  if (!Now::Map()) return;
  // The ship is put there and does not sail, so the sign of movement is set by hand.
  NewGlobalMap::singletone->PutShipAt({x, z});
  NewGlobalMap::AnyMapMovement = true;
  TryCommand({"tap ToSea", "until NewGlobalMap.MapShowed = false 300",
              "until Blackscreen Object.active = false 120"});
}

// On the chart the hours fly.
void Cruise() {
  TryCommand({"town", "tap OpenMap", "until NewGlobalMap.MapShowed = true 120",
              "until Blackscreen Object.active = false 120", "tap 640 160", "seconds 4"});
  TryCommand({"tap ToSea", "until NewGlobalMap.MapShowed = false 600",
              "until Blackscreen Object.active = false 120"});
  Play::Seconds(5);
}

void Serve(const CMD& step) {
  bool isFight = step.type == MultiPhaseSeaBattle || step.type == Fight;
  // A fight belongs to one sea, whose number is the first parameter. From another one he goes to
  // town first.
  if (isFight && SavesManager::Profile()->map.currentMapNumber != step.param_int[0])
    TryCommand("town Mothers_CAP");
  if (step.type == IfVisitOneTown || step.type == IfVisitAnyTown) {
    // The step's event has to be alive still, for the result of lock is used unasked.
    TryCommand("town " + step.param_event[0].lock()->ID);
    TryCommand({"seconds 1", "tap Task/Caller/TakeUp", "frames 10"});
  } else if (step.type == MultiPhaseSeaBattle) {
    TryCommand("town");
    SailTo(step.param_flo[0], step.param_flo[1]);
    Play::Seconds(8);
  } else {
    Cruise();
    // Nobody comes right after another fight.
    if (isFight) TryCommand({"until NewControlling.EnemyInVISION != none 7200"});
  }
}

}  // namespace

std::string PersistentCaptain::WhatIsLeft() {
  std::string left;
  // Each ID has a space before it, as in " A B"; without open tasks the text is empty.
  for (const auto& script : Events::NewEventsList())
    if (NextStep(*script)) left += " " + script->ID;
  return left;
}

bool PersistentCaptain::ServeTasks() {
  // Collected before any is served, because serving plays the game on and the list may change
  // under a loop. The pointers lead into the scripts, so they are gathered anew for each call.
  List<const CMD*> steps;
  for (const auto& script : Events::NewEventsList())
    if (const CMD* step = NextStep(*script)) steps.push_back(step);
  // Tells DoNextThing to make a deal instead.
  if (steps.empty()) return false;
  Serve(*steps[Draw(steps.Count())]);
  return true;
}

void PersistentCaptain::MakeDeal() {
  // There must be at least one deal to draw from.
  const Deal& deal = Deals()[static_cast<size_t>(Draw(static_cast<int>(Deals().size())))];
  if (deal.isInHarbour && !Now::Town()) TryCommand({"town Mothers_CAP", "seconds 1"});
  deal.Make();
  // Now and then he leaves the page open, and the power fails.
  if (Draw(3) == 0) Play::Seconds(10);
  CloseAll();
}

void PersistentCaptain::DoNextThing() {
  Play::Frames(5);
  // The first that finds something to do ends the call, so a window is answered before a fight and
  // a fight comes before loot.
  if (Answer() || FightWhoComes() || GatherLoot()) return;
  // With its last enemy a battle is not over yet, and whoever leaves has to fight it again.
  if (Events::Singletone->battle) return Play::Seconds(1);
  if (Now::Map())
    return SailTo(NewGlobalMap::singletone->ShipPointVirtual.x, NewGlobalMap::singletone->ShipPointVirtual.z);
  // ServeTasks is asked only in the half of the calls where 0 is drawn. A deal follows in the
  // other half, and also when no task is open.
  Draw(2) == 0 && ServeTasks() ? void() : MakeDeal();
}
