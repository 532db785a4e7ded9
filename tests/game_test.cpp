/*
 * Runs the real game for the tests, frame by frame, on a data folder of their own. Start sets the
 * folder, the clock and the scripts before it opens the scene, and then the switches that the
 * first frame is to find. Close shuts the game down and resets the engine, and Restart follows it
 * with Start on the same folder.
 */
#include "tests/game_test.h"

#include "engine/app/application.h"
#include "engine/app/engine.h"
#include "engine/assets/asset.h"
#include "engine/base/log.h"
#include "engine/scene/scenes.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/events/events_data_asset.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/ships/hazards/tornado.h"
#include "game/ui/menu/v_menu.h"
#include "game/world/new_global_map.h"
#include "tests/opened_by_press.h"

GameTest::GameTest() : exceptions(EngineLog::ExceptionCount()) { openedByPress.emplace(); }

GameTest::~GameTest() {
  openedByPress.reset();
  // The engine is torn down before the count is compared, so an exception on the way down fails
  // the test as well.
  Engine::Reset();
  EXPECT_EQ(EngineLog::ExceptionCount(), exceptions) << EngineLog::LastException();
}

void GameTest::Start() {
  Application::SetDataFolder(data.Path());
  Clock::Set(now);
  // The game gets copies, so scripts is still there for the next start.
  Events::SetAsset(scripts.empty() ? HarboursAndForts() : CopiesOf(scripts));
  Scenes::Open("Game");
  using enum V_Menu::Opening;
  V_Menu::opening = atSea ? AtSea : inMenu ? InMenu : Nowhere;
  EventShipSpawner::sendsSquadrons = false;
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = true;
  Tornado::isDisabledTornado = true;  // or it would wander through tests that sail far out
  Frames(1);
}

void GameTest::Close() {
  Application::Close();
  Frames(1);
  Engine::Reset();
}

void GameTest::Restart() {
  Close();
  Start();
}

void GameTest::Frames(int count, double seconds) {
  while (count-- > 0) Engine::RunFrame(seconds);
}

void GameTest::Play() {
  // The wait that follows has no limit: if play does not begin, the test hangs.
  V_Menu::singletone->MM_Play();
  while (!V_Core::Main_Gameplay) Frames(1);
  CloseChart();
}

void GameTest::CloseChart() {
  if (Now::Map()) V_Menu::singletone->BeginAtSea();
  while (Now::Map()) Frames(1);
}

NewEvent& GameTest::Script(std::string_view id) {
  return *Events::NewEventsList()[Events::GetEventIndex(id)];
}

List<NewEvent> GameTest::CopiesOf(const List<NewEvent>& events) {
  List<NewEvent> copies;
  for (const NewEvent& event : events) copies.push_back(event.Copy());
  return copies;
}

List<NewEvent> GameTest::HarboursAndForts() {
  List<NewEvent> events = EventsDataAsset::Read(Assets::Load<TextFile>(EventsDataAsset::Path)->text);
  std::erase_if(events, [](const NewEvent& event) {
    // The first step is read without a check, so each event in the asset needs at least one.
    bool isHarbour = event.SaveIndex >= 0 && event.SCR[0].param_event_ids.empty();
    return !isHarbour && event.SCR[0].type != CommandTypes::Fort;
  });
  return events;
}
