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
#include "tools/drive/play.h"

namespace {

using enum CommandTypes;

// False when one of them cannot be done, as when a page has come between.
bool Do(std::initializer_list<const char*> commands) {
  try {
    for (const char* command : commands) RunCommand(command);
    return true;
  } catch (const GameError&) {
    return false;
  }
}

bool Do(const std::string& command) { return Do({command.c_str()}); }

// What a player does in a harbour and on his ship, from the first tap to the last. He sells shot and guns,
// and never a treasure that he was paid.
struct Deal {
  bool isInHarbour;
  std::initializer_list<const char*> taps;
};

const Deal Deals[] = {
    {true,
     {"tap buttonsCONFIG_6", "seconds 0.4", "tap Market/Open", "seconds 0.4", "tap AmountRightBTN",
      "frames 2", "tap SellOneBTN", "seconds 0.4"}},
    {true,
     {"tap buttonsCONFIG_6", "seconds 0.4", "tap Trum/Open", "seconds 0.4", "tap Kinds/Trum_Categories_1",
      "frames 3", "tap SellOneBTN", "frames 3", "tap SellOneBTN", "seconds 0.4"}},
    {true, {"tap buttonsCONFIG_6", "seconds 0.4", "tap UI_RepairServ/Repair", "seconds 0.4"}},
    {true,
     {"tap buttonsCONFIG_4", "seconds 0.6", "tap tavernButton", "seconds 0.4",
      "hold teamHirable_0/actionButton 0.7", "seconds 0.3"}},
    {true,
     {"tap buttonsCONFIG_4", "seconds 0.6", "tap teamCanon_0/actionButton", "seconds 0.4",
      "tap Promotion/Box/Content/Promote", "seconds 0.3"}},
    {true,
     {"tap buttonsCONFIG_4", "seconds 0.6", "tap decksStats_2/Leaders/officerSlots_0", "seconds 0.4",
      "tap Officers/Box/Content/Action", "seconds 0.3"}},
    {true, {"tap buttonsCONFIG_5", "seconds 0.5", "tap EquipBTN", "seconds 0.3"}},
    {true, {"tap buttonsCONFIG_5", "seconds 0.5", "tap UnequipBTN", "seconds 0.3"}},
    {true,
     {"tap buttonsCONFIG_0", "seconds 0.6", "tap Ships/Tiles/Tile_2", "seconds 0.5", "tap BuyButton",
      "seconds 0.4", "tap Yes", "seconds 0.5", "tap ChooseButton", "seconds 0.5"}},
    {true,
     {"tap buttonsCONFIG_0", "seconds 0.6", "tap ToLooks", "seconds 0.6", "tap Looks/Paint", "seconds 0.4",
      "tap Row/Tiles/Tile_3", "seconds 0.4", "tap BuyIt", "seconds 0.4"}},
    {false,
     {"call ConfigPanel.CallHeroXP", "seconds 0.6", "tap ButtonsPos_4", "frames 3", "tap LearnBtn",
      "seconds 0.4"}},
};

// ---- what has come up

void CloseAll() {
  V_Message::singletone->Close();
  ConfigPanel::Singleton->Call_BACK_All();
  Play::Frames(2);
}

// Two of three times.
bool LikesToRead() { return Time::FrameCount() % 3 != 0; }

bool ReadHandbill() {
  bool likesTo = LikesToRead();
  if (HandbillWindow::singleton->IsOpened())
    return Do({likesTo ? "seconds 7" : "seconds 2", likesTo ? "tap Take" : "tap Leave", "frames 5"});
  if (!DoubleRewardDialog::singleton->IsOpened()) return false;
  return Do({likesTo ? "tap DoubleRewardDialog/windowBody/window/Content/Read"
                     : "tap DoubleRewardDialog/windowBody/window/Content/No",
             "frames 5"});
}

bool Answer() {
  if (ReadHandbill()) return true;
  if (V_Message::singletone->IsOpened()) return Do({"tap Yes", "frames 5"}) || (CloseAll(), true);
  if (Now::Result())
    return (LikesToRead() && Do({"tap ForMore/Read", "frames 5"})) ||
           Do({"seconds 1", "tap 5 400", "frames 5"});
  if (!GUIWindowsController::IsAnyOpen()) return false;
  GUIWindowsController::Instance->CloseAndPop();
  return true;
}

bool FightWhoComes() {
  if (Now::Map() || !NewControlling::EnemyInVISION || !Now::Clear()) return false;
  Do({"captain keys 20 fight"});
  // The captain shall not need the whole evening.
  for (const Ref<ShipState>& ship : AllShips())
    if (ship && ship->IsEnemy() && !ship->DEFEATED)
      ship->DamageShip(90, 10, 10, ShipDamageType::Plain, true, true);
  return true;
}

bool GatherLoot() { return NewControlling::AnyLootAround && Do({"tap TakeLoot", "seconds 1"}); }

// ---- his tasks

const CMD* NextStep(const NewEvent& script) {
  bool isOpen = script.SaveIndex < 0 && script.ENABLE == 1 && script.EXE < script.SCR.Count();
  return isOpen && script.SCR[0].type != Fort ? &script.SCR[script.EXE] : nullptr;
}

void SailTo(float x, float z) {
  Do({"tap OpenMap", "until NewGlobalMap.MapShowed = true 120",
      "until Blackscreen Object.active = false 120"});
  if (!Now::Map()) return;
  NewGlobalMap::singletone->PutShipAt({x, z});
  NewGlobalMap::AnyMapMovement = true;
  Do({"tap ToSea", "until NewGlobalMap.MapShowed = false 300",
      "until Blackscreen Object.active = false 120"});
}

// On the chart the hours fly.
void Cruise() {
  Do({"town", "tap OpenMap", "until NewGlobalMap.MapShowed = true 120",
      "until Blackscreen Object.active = false 120", "tap 640 160", "seconds 4"});
  Do({"tap ToSea", "until NewGlobalMap.MapShowed = false 600",
      "until Blackscreen Object.active = false 120"});
  Play::Seconds(5);
}

void Serve(const CMD& step) {
  bool isFight = step.type == MultiPhaseSeaBattle || step.type == Fight;
  if (isFight && SavesManager::Profile()->map.currentMapNumber != step.param_int[0]) Do("town Mothers_CAP");
  if (step.type == IfVisitOneTown || step.type == IfVisitAnyTown) {
    Do("town " + step.param_event[0].lock()->ID);
    Do({"seconds 1", "tap Task/Caller/TakeUp", "frames 10"});
  } else if (step.type == MultiPhaseSeaBattle) {
    Do("town");
    SailTo(step.param_flo[0], step.param_flo[1]);
    Play::Seconds(8);
  } else {
    Cruise();
    // Nobody comes right after another fight.
    if (isFight) Do({"until NewControlling.EnemyInVISION != none 7200"});
  }
}

}  // namespace

std::string PersistentCaptain::WhatIsLeft() {
  std::string left;
  for (const auto& script : Events::NewEventsList())
    if (NextStep(*script)) left += " " + script->ID;
  return left;
}

bool PersistentCaptain::ServeTasks() {
  List<const CMD*> steps;
  for (const auto& script : Events::NewEventsList())
    if (const CMD* step = NextStep(*script)) steps.push_back(step);
  if (steps.empty()) return false;
  Serve(*steps[Draw(steps.Count())]);
  return true;
}

void PersistentCaptain::MakeDeal() {
  const Deal& deal = Deals[Draw(static_cast<int>(std::size(Deals)))];
  if (deal.isInHarbour && !Now::Town()) Do({"town Mothers_CAP", "seconds 1"});
  Do(deal.taps);
  // Now and then he leaves the page open, and the power fails.
  if (Draw(3) == 0) Play::Seconds(10);
  CloseAll();
}

void PersistentCaptain::DoNextThing() {
  Play::Frames(5);
  if (Answer() || FightWhoComes() || GatherLoot()) return;
  // With its last enemy a battle is not over yet, and whoever leaves has to fight it again.
  if (Events::Singletone->battle) return Play::Seconds(1);
  if (Now::Map())
    return SailTo(NewGlobalMap::singletone->ShipPointVirtual.x, NewGlobalMap::singletone->ShipPointVirtual.z);
  Draw(2) == 0 && ServeTasks() ? void() : MakeDeal();
}
