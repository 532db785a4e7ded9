/*
 * Moves the sign of another ship about the chart while the captain sails. A frame either carries
 * her along shipPath or counts down waitTimer, and when that runs out SetCourse looks for a new
 * path. Her place is set through PutAt, which keeps the scene object and its PointOnMap at the
 * same spot.
 */
#include "game/events/map_ship_ghost.h"

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/chance.h"
#include "game/events/new_event_loader.h"
#include "game/save/saves_manager.h"
#include "game/world/new_global_map.h"
#include "game/world/place_of_ship.h"
#include "game/world/point_on_map.h"
#include "game/world/sea_grid.h"

static const ComponentClass<MapShipGhost> registered("MapShipGhost");

void MapShipGhost::Fields(FieldList& f) {
  f.Game("ship", &MapShipGhost::ship);
  f.Game("UniquieID", &MapShipGhost::UniquieID);
}

static std::optional<Vec2> DrawPlace() {
  constexpr float berth = 0.13f;  // so that nobody takes her for a harbour beside her
  return New_Event_Loader::FreePlace(SavesManager::Profile()->map.currentMapNumber, berth);
}

static float DrawWait() { return Chance::encounters.Range(8.0f, 66.0f); }

void MapShipGhost::PutSomewhere() {
  shipPath.clear();
  swimTo = 0;
  waitTimer = DrawWait();
  // The nearest of a few: he shall not have to cross the whole sea for each of them.
  constexpr int draws = 4;
  Vec3 ship = PlaceOfShip();
  auto distance = [&ship](Vec2 place) { return (place - Vec2{ship.x, ship.z}).Length(); };
  std::optional<Vec2> nearest;
  for (int i = 0; i < draws; ++i)
    if (std::optional<Vec2> place = DrawPlace(); place && (!nearest || distance(*place) < distance(*nearest)))
      nearest = place;
  // If none of the four draws finds a free place, she stays where she is.
  if (nearest) PutAt(*nearest);
}

void MapShipGhost::ComeAlongside() {
  shipPath.clear();
  waitTimer = DrawWait();
  Vec3 ship = PlaceOfShip();
  PutAt({ship.x, ship.z});
}

bool MapShipGhost::IsAlongside() const {
  return (Owner().Position() - PlaceOfShip()).Length() < PointOnMap::Reach;
}

void MapShipGhost::PutAt(Vec2 place) {
  Owner().SetPosition({place.x, 0, place.y});
  Get<PointOnMap>()->mypos = place;
}

void MapShipGhost::OnFrame() {
  // The hours stand still for her too.
  if (!NewGlobalMap::IsSailing() || NewGlobalMap::IsOutOfReach()) return;
  const List<Vec3>& way = NewGlobalMap::MyWay;
  // His path ends within reach of her, so both her voyage and her wait stand still.
  bool isAwaitingHim = !way.empty() && (way.back() - Owner().Position()).Length() < PointOnMap::Reach;
  if (isAwaitingHim) return;
  if (swimTo < shipPath.Count()) return SailOn();
  waitTimer -= Time::Frame();
  if (waitTimer < 0) SetCourse();
}

void MapShipGhost::SetCourse() {
  // Drawn before the target is known: a failed draw, or an empty path, costs another wait of 8 to
  // 66 seconds instead of a search in each frame.
  waitTimer = DrawWait();
  std::optional<Vec2> target = DrawPlace();
  if (!target) return;
  shipPath = NewGlobalMap::FindPath(SeaGrid::Of(Owner().Position()), SeaGrid::Of({target->x, 0, target->y}));
  swimTo = 0;
}

void MapShipGhost::SailOn() {
  constexpr float moveSpeed = 0.02f;  // of the map, in a second
  Vec3 way = shipPath[swimTo] - Owner().Position();
  float step = moveSpeed * Time::Frame();
  // With a frame of 0.05 seconds the step is 0.001. When no more than that is left, she is put on
  // the point itself and swimTo moves on, so a way of no length is never normalized.
  Vec3 place = step < way.Length() ? Owner().Position() + way.Normalized() * step : shipPath[swimTo++];
  PutAt({place.x, place.z});
}
