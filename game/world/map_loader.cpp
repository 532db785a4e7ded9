/*
 * Moves the game to another sea: stores its number, clears the fog, loads the state, then renews
 * side maps, chart and names.
 */
#include "game/world/map_loader.h"

#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "game/core/v_core.h"
#include "game/save/saves_manager.h"
#include "game/world/fog_of_war_system.h"

static const ComponentClass<MapLoader> registered("MapLoader");

void MapLoader::Fields(FieldList& f) {
  f.Content("MapBG", &MapLoader::MapBG);
  f.Content("SideMaps", &MapLoader::SideMaps);
  f.Operation("LOAD_MAP", &MapLoader::LOAD_MAP);
}

void MapLoader::LOAD_MAP(int MapNumber) {
  // Goes first, because the side maps, the sheet and the names read this number from the profile.
  SavesManager::Profile()->map.currentMapNumber = MapNumber;
  FogOfWarSystem::Instance->ClearPersistenFog();
  FogOfWarSystem::initialized = true;
  V_Core::GLOBAL_LOAD(false, false, true, false);
  ShowSideMaps();
  LoadMapTexture();
  ShowSignatures();
}
