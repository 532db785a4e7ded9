#include "game/session/legend_sight.h"

#include <cmath>
#include <optional>

#include "engine/scene/object.h"
#include "game/core/now.h"
#include "game/events/events.h"
#include "game/events/m_event_result_win.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/v_message.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_grid.h"

namespace {

// What chance has put there belongs to no story, and a harbour has told its own.
bool IsSight(GridPlace place) {
  if (!SeaGrid::Has(place)) return false;
  const std::string& name = SeaGrid::At(place).prefLocation;
  return !name.empty() && !name.starts_with("loc_") && !name.starts_with("t_");
}

// The ship is still on her way there when the page opens.
std::optional<Vec3> NearestSight(const Vec3& ship) {
  constexpr int near = 5;  // cells
  GridPlace here = SeaGrid::Of(ship);
  std::optional<GridPlace> nearest;
  for (int column = -near; column <= near; ++column)
    for (int row = -near; row <= near; ++row) {
      GridPlace away{column, row};
      if (IsSight(here + away) && (!nearest || away.Length() < (*nearest - here).Length()))
        nearest = here + away;
    }
  if (!nearest) return {};
  return SeaGrid::MiddleOf(*nearest);
}

// Or nothing stands at sea just now.
bool IsCalledAway() {
  return NewGlobalMap::isDisabledOpenWorldResourcesLoading || !Now::Map() || !Now::Settled() ||
         M_Event_ResultWin::singletone->MySelf->IsActive() || V_Message::singletone->IsOpened();
}

void ComeBefore(const Vec3& sight) {
  constexpr float away = 8;  // so that all of it is seen
  NewGlobalMap& map = *NewGlobalMap::singletone;
  Vec3 way = map.ShipPointVirtual - sight;
  Vec2 fromSight{way.x, way.z};
  fromSight = fromSight.Length() > 0 ? fromSight / fromSight.Length() : Vec2{0, -1};
  map.PutShipAt(Vec2{sight.x, sight.z} + fromSight * (away / NewGlobalMap::SCALE_COORD));
  NewGlobalMap::TurnShip(std::atan2(fromSight.x, fromSight.y) * RadToDeg);
  NEW_UI_aditional::singletne->Ship_Map_TimeGoStop({});
}

}  // namespace

void ComeBeforeSightOfLegend() {
  if (IsCalledAway()) return;
  if (std::optional<Vec3> sight = NearestSight(NewGlobalMap::singletone->ShipPointVirtual))
    ComeBefore(*sight);
}
