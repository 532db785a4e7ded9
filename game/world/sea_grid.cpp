/*
 * Holds the current sea's cells in one static list, row after row, and converts between cells and
 * places on the map. IsWater is the test for sailing, and WayOffShore builds on it to push a place
 * away from land.
 */
#include "game/world/sea_grid.h"

#include <algorithm>

#include "engine/app/fresh_start.h"
#include "engine/base/list.h"
#include "engine/base/text.h"
#include "game/save/saves_manager.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"

namespace {

List<SeaCell> cells(SeaGrid::Columns* SeaGrid::Rows);
// Fills the cells in place, so the list keeps the size that At relies on.
const FreshStart fresh([] { std::ranges::fill(cells, SeaCell()); });

}  // namespace

SeaCell& SeaGrid::At(GridPlace place) {
  if (!Has(place))
    throw GameError("There is no such cell: " + ToText(place.column) + ", " + ToText(place.row));
  return cells[place.row * Columns + place.column];
}

bool SeaGrid::IsWater(GridPlace place) {
  // Asked first because At throws beyond the edge.
  if (!Has(place)) return false;
  if (At(place).grid == 0) return true;
  // The straits count as water in this one sea; elsewhere the same cells go by their grid alone.
  return SavesManager::Profile()->map.currentMapNumber == static_cast<int>(MapTypes::GhostlySeas) &&
         std::ranges::find(Straits, place) != std::end(Straits);
}

GridPlace SeaGrid::Of(const Vec3& onMap) {
  return {NewGlobalMap::WrldToGridX(onMap.x), NewGlobalMap::WrldToGridY(onMap.z)};
}

Vec3 SeaGrid::MiddleOf(GridPlace place) {
  return {NewGlobalMap::GridToWrldX(static_cast<float>(place.column) + 0.5f), 0,
          NewGlobalMap::GridToWrldY(static_cast<float>(place.row) + 0.5f)};
}

Vec3 SeaGrid::InFrame(const Vec3& onMap) {
  return {Clamp(onMap.x, -2.2044f, 2.2044f), onMap.y, Clamp(onMap.z, -1.066f, 1.066f)};
}

Vec3 SeaGrid::WayOffShore(const Vec3& onMap, float reach) {
  constexpr float strength = 1.7f;
  const GridPlace here = Of(onMap);
  // One more than the whole cells in reach, so a reach of 2.5 cell heights searches 3 cells each
  // way.
  const int cells = 1 + Truncate(reach / (NewGlobalMap::GridToWrldY(1) - NewGlobalMap::GridToWrldY(0)));
  Vec3 way;
  float all = 0;
  for (int row = here.row - cells; row <= here.row + cells; ++row)
    for (int column = here.column - cells; column <= here.column + cells; ++column) {
      const Vec3 from = onMap - MiddleOf({column, row});
      // Falls from 1 at the place itself to 0 at full reach; a cell half the reach away weighs
      // 0.5.
      const float nearness = 1 - from.Length() / reach;
      if (nearness <= 0) continue;
      all += nearness;
      // Cells beyond the edge are no water either, which is how the frame pushes back.
      if (!IsWater({column, row})) way += from.Normalized() * nearness;
    }
  // Water cells count in the divisor too, so a little land pushes weakly. The way is never longer
  // than 1.7 times the reach, and with no cell in reach it is zero instead of a division by zero.
  return all > 0 ? way * (strength * reach / all) : Vec3{};
}
