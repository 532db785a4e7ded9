/*
 * Reads the islands that have models and tells how high they stand at a place of the chart.
 */
#include "tools/make_charts/islands.h"

#include "engine/assets/asset.h"
#include "engine/data/files.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"
#include "tools/make_charts/sea_source.h"

std::vector<Land> IslandsOf(const SeaSource& sea) {
  // Other seas get an empty list, for which HeightOf gives -1 everywhere.
  if (sea.number != static_cast<int>(MapTypes::NewWorld)) return {};
  std::vector<Land> lands = Land::Read(Files::Read(Assets::Root() + "models/lands.txt"));
  std::erase_if(lands, [](const Land& land) { return !land.IsExplored(); });
  return lands;
}

float HeightOf(const std::vector<Land>& islands, Vec2 onMap) {
  // The first island whose square holds the place answers for it, even with a height below the
  // sea, so where squares overlap the order of the list decides.
  for (const Land& island : islands)
    if (Vec2 place = (onMap - island.OnChart()) * NewGlobalMap::SCALE_COORD;
        std::max(std::fabs(place.x), std::fabs(place.y)) < island.Reach())
      return island.SurfaceAt(place);
  return -1;
}
