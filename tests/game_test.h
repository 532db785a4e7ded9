#pragma once

#include <gtest/gtest.h>

#include "engine/app/application.h"
#include "engine/app/engine.h"
#include "engine/assets/asset.h"
#include "engine/base/log.h"
#include "engine/data/temporary_folder.h"
#include "engine/scene/world.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"
#include "game/ui/menu/v_menu.h"
#include "game/world/new_global_map.h"

// The real game scene, on a data folder that outlasts its restarts. An exception that the game does not catch
// fails the test.
class GameTest : public testing::Test {
 protected:
  GameTest();
  ~GameTest() override;

  void Start();
  // As the player does it.
  void Close();
  void Restart();

  static void Frames(int count, double seconds = 1 / 60.0);
  // From the menu to the sea.
  static void Play();
  static void CloseChart();
  static SaveDataProfile& Profile() { return *SavesManager::Profile(); }
  static SaveDataSettings& Settings() { return SavesManager::Instance->Settings(); }
  static NewEvent& Script(std::string_view id);
  static List<NewEvent> CopiesOf(const List<NewEvent>& events);
  // Of the charts: no story comes between. Towns within islands need the scripts of these.
  static List<NewEvent> HarboursAndForts();

  // For the next start.
  Date now{2030, 5, 1, 12};
  List<NewEvent> scripts;
  // Play begins, or the menu is open; else the game is loaded and no more.
  bool atSea = false, inMenu = false;

  TemporaryFolder data;
  int exceptions;  // raised by a test that expects one
};
