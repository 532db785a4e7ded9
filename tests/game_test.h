#pragma once

#include <gtest/gtest.h>

#include "engine/app/application.h"
#include "engine/app/engine.h"
#include "engine/assets/asset.h"
#include "engine/base/log.h"
#include "engine/data/temporary_folder.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/events/events_data_asset.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"
#include "game/ships/hazards/tornado.h"
#include "game/ui/menu/v_menu.h"
#include "game/world/new_global_map.h"

// The real game scene, on a data folder that outlasts its restarts. An exception that the game does not catch
// fails the test.
class GameTest : public testing::Test {
 protected:
  ~GameTest() override {
    Engine::Reset();
    EXPECT_EQ(EngineLog::ExceptionCount(), exceptions) << EngineLog::LastException();
  }

  void Start() {
    Application::SetDataFolder(data.Path());
    Clock::Set(now);
    Events::SetAsset(scripts.empty() ? HarboursAndForts() : CopiesOf(scripts));
    Scenes::Open("Game");
    using enum V_Menu::Opening;
    V_Menu::opening = atSea ? AtSea : inMenu ? InMenu : Nowhere;
    EventShipSpawner::sendsSquadrons = false;
    NewGlobalMap::isDisabledOpenWorldResourcesLoading = true;
    Tornado::isDisabledTornado = true;  // or it would wander through tests that sail far out
    Frames(1);
  }
  // As the player does it.
  void Close() {
    Application::Close();
    Frames(1);
    Engine::Reset();
  }
  void Restart() {
    Close();
    Start();
  }

  static void Frames(int count, double seconds = 1 / 60.0) {
    while (count-- > 0) Engine::RunFrame(seconds);
  }
  // From the menu to the sea.
  static void Play() {
    V_Menu::singletone->MM_Play();
    while (!V_Core::Main_Gameplay) Frames(1);
    CloseChart();
  }
  static void CloseChart() {
    if (Now::Map()) V_Menu::singletone->BeginAtSea();
    while (Now::Map()) Frames(1);
  }
  static SaveDataProfile& Profile() { return *SavesManager::Profile(); }
  static SaveDataSettings& Settings() { return SavesManager::Instance->Settings(); }
  static NewEvent& Script(std::string_view id) { return *Events::NewEventsList()[Events::GetEventIndex(id)]; }

  static List<NewEvent> CopiesOf(const List<NewEvent>& events) {
    List<NewEvent> copies;
    for (const NewEvent& event : events) copies.push_back(event.Copy());
    return copies;
  }
  // Of the charts: no story comes between. Towns within islands need the scripts of these.
  static List<NewEvent> HarboursAndForts() {
    List<NewEvent> events = EventsDataAsset::Read(Assets::Load<TextFile>(EventsDataAsset::Path)->text);
    std::erase_if(events, [](const NewEvent& event) {
      bool isHarbour = event.SaveIndex >= 0 && event.SCR[0].param_event_ids.empty();
      return !isHarbour && event.SCR[0].type != CommandTypes::Fort;
    });
    return events;
  }

  // For the next start.
  Date now{2030, 5, 1, 12};
  List<NewEvent> scripts;
  // Play begins, or the menu is open; else the game is loaded and no more.
  bool atSea = false, inMenu = false;

  TemporaryFolder data;
  int exceptions = EngineLog::ExceptionCount();  // raised by a test that expects one
};
