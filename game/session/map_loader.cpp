/*
 * Changes the sea on which the game is played. LOAD_MAP first reads the chart, builds the
 * navigation mesh and gathers the places of scripts into locals, and only then touches the running
 * scene. After that it loads the player's progress there, swaps the islands and signs, fills the
 * shared grid and lays out the sea on it. If the chart cannot be read, a sea already in play
 * stays.
 */
#include "game/world/map_loader.h"

#include <malloc.h>

#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/log.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/deck_chart.h"
#include "game/ui/v_message.h"
#include "game/world/fog_of_war_system.h"
#include "game/world/lct_nav_mesh.h"
#include "game/world/map_controller.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_chart.h"
#include "game/world/sea_layout.h"

static const ComponentClass<MapLoader> registered("MapLoader");

void MapLoader::Fields(FieldList& f) {
  f.Shared("Ship_StartX", &Ship_StartX);
  f.Shared("Ship_StartY", &Ship_StartY);
  f.Content("DLCMapController", &MapLoader::DLCMapController);
  f.Content("MapBG", &MapLoader::MapBG);
  f.Content("SideMaps", &MapLoader::SideMaps);
  f.Operation("LOAD_MAP", &MapLoader::LOAD_MAP);
}

namespace {

// The sea's number is set first, because SaveLoadUtils::LoadMap takes it from the profile. Once
// initialized is set, a later chart that fails leaves the player on his present sea.
void TakeUpProgress(int sea) {
  SavesManager::Profile()->map.currentMapNumber = sea;
  FogOfWarSystem::Instance->ClearPersistenFog();
  FogOfWarSystem::initialized = true;
  V_Core::GLOBAL_LOAD(false, false, true, false);
}

// The list runs row by row: index Columns + 2 is column 2 of row 1.
void TakeGrid(const List<int>& grid) {
  for (int i = 0; i < grid.Count(); ++i)
    SeaGrid::At({i % SeaGrid::Columns, i / SeaGrid::Columns}).grid = grid[i];
}

std::shared_ptr<LctNavMesh> MeshOf(const SeaChart& chart) {
  auto mesh = std::make_shared<LctNavMesh>();
  mesh->createDomain(chart.edges);
  mesh->CreateMesh(chart.coasts);
  return mesh;
}

// Of this sea, in the order of the scripts.
List<GridPlace> HarboursAndForts(int sea) {
  List<GridPlace> harbours;
  if (!Events::IsLoaded()) return harbours;
  for (const auto& event : Events::NewEventsList()) {
    // Only enabled scripts without a quest count, and only by their first step.
    if (event->ENABLE != 1 || event->HAVE_QWEST || event->SCR.empty()) continue;
    const CMD& step = event->SCR[0];
    bool isOne = step.type == CommandTypes::Town || step.type == CommandTypes::Fort;
    if (isOne && step.visualComponent && step.param_int[0] == sea)
      harbours.push_back(SeaGrid::Of(step.visualComponent->Position()));
  }
  return harbours;
}

// The water stays free where scripts put places of their own.
void KeepFreeForScripts(int sea, List<FixedPlace>& places) {
  if (!Events::IsLoaded()) return;
  for (const auto& event : Events::NewEventsList())
    for (const CMD& step : event->SCR)
      if (step.type == CommandTypes::IfVisitLocationInOpenWorld && step.visualComponent &&
          step.param_int[0] == sea)
        places.push_back({SeaGrid::Of(step.visualComponent->Position()), {}});
}

// Scripts show and hide only the signs of what they ask for now: a story that lacks its goods again would
// leave the seal of its waters on the next sea.
void HideSignsOfOtherSeas(int sea) {
  if (!Events::IsLoaded()) return;
  for (const auto& event : Events::NewEventsList())
    for (const CMD& step : event->SCR)
      if (step.visualComponent && step.param_int[0] != sea) step.ShowMarker(false);
}

// The old islands go whichever sea comes next, and at once, so that they are gone before new ones
// are copied. Only the New World gets any from here.
void BringIslands(MapTypes sea, const Asset<Template>& islands) {
  if (MapController::Instance) {
    MapController::Instance->UnloadResources();
    World::DestroyNow(Ref<Object>(&MapController::Instance->Owner()));
  }
  if (sea == MapTypes::NewWorld) World::Copy(*islands, Pose{-NewGlobalMap::OFFSET, {}});
}

}  // namespace

void MapLoader::LOAD_MAP(int MapNumber) {
  SeaChart chart;
  std::shared_ptr<LctNavMesh> mesh;
  List<GridPlace> harbours;
  // Whatever may throw here works on locals, so the return below leaves the present sea untouched.
  try {
    chart = SeaChart::Read(MapNumber);
    mesh = MeshOf(chart);
    harbours = HarboursAndForts(MapNumber);
    KeepFreeForScripts(MapNumber, chart.places);
  } catch (const GameError& error) {
    Log::OutError(error.what());
    V_Message::ShowMessage("sea_unread", "ok");
    if (FogOfWarSystem::initialized) return;
    // Play begins, and there is no sea to stay on: his own is open water then.
    MapNumber = SavesManager::Profile()->map.currentMapNumber;
  }

  NewGlobalMap::ClearMapTrack();
  TakeUpProgress(MapNumber);
  HideSignsOfOtherSeas(MapNumber);
  BringIslands(static_cast<MapTypes>(MapNumber), DLCMapController);
  if (B_Core::MyShip) ShowSeaOnDeck(*B_Core::MyShip);
  ShowSideMaps();
  LoadMapTexture();
  ShowSignatures();

  TakeGrid(chart.grid);
  // Null if, on the first load, the chart could not be read or its mesh not built.
  NewGlobalMap::mesh = mesh;
  // Comes after the grid has been taken from the chart.
  LayOutSea(static_cast<MapTypes>(MapNumber), harbours, chart.places);
  Ship_StartX = chart.shipStart.x;
  Ship_StartY = chart.shipStart.y;
  NewGlobalMap::FallowShip = NewGlobalMap::AnyMapMovement = true;
  malloc_trim(0);  // what the last sea has needed
}
