/*
 * Answers whether a point of a sea lies in lifted fog. The first question about a sea gets its
 * mask through Look, from the live fog for the current sea and from the save for another, and
 * keeps it for later questions.
 */
#include "game/world/map_discovery.h"

#include "engine/app/application.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/save/save_folder.h"
#include "game/save/saves_manager.h"
#include "game/world/fog_of_war_system.h"

namespace {

constexpr float WindowRadius = 2, OpenThreshold = 0.35f;

// Checks five by five pixels, from -2 to 2 each way. One that the mask does not have, or that is
// below 0.35, is enough for a no.
bool IsOpenAround(const FogMask& mask, Vec2 place) {
  for (float up = -WindowRadius; up <= WindowRadius; ++up)
    for (float right = -WindowRadius; right <= WindowRadius; ++right) {
      Vec2 near = place + Vec2{right, up};
      if (!mask.Has(near) || mask.LevelAt(near) < OpenThreshold) return false;
    }
  return true;
}

}  // namespace

MapDiscovery::Sea MapDiscovery::Look(int map) {
  const FogOfWarSystem& fog = *FogOfWarSystem::Instance;
  if (map == SavesManager::Profile()->map.currentMapNumber)
    return {.mask = FogMask{fog.Resolution(), fog.GetPersistentData()}};
  try {
    SavesManager::Instance->Flush();
    std::optional<MapStateFile> state = SaveFolder(Application::DataFolder()).PeekMap(map);
    if (!state) return {};
    FogMask mask{state->resolution, std::move(state->fog)};
    if (state->form == MapStateFile::Form::Current && mask.IsWhole()) return {.mask = std::move(mask)};
  } catch (const GameError& error) {
    EngineLog::Warning("[MapDiscovery] fog save of map " + ToText(map) + " unreadable: " + error.what());
  }
  // Reached after an error, but also when the state has another form or its mask is not whole.
  return {.isUnreadable = true};
}

bool MapDiscovery::IsDiscovered(int map, float x, float z) {
  if (!FogOfWarSystem::Instance || !FogOfWarSystem::initialized) return false;
  if (!seas.contains(map)) seas[map] = Look(map);
  const Sea& sea = seas[map];
  if (!sea.mask) return sea.isUnreadable;
  return IsOpenAround(*sea.mask, FogOfWarSystem::Instance->PixelOf({x, 0, z}, *sea.mask));
}
