// The ship's way over the map while it sails at sea: the cell that it is in, the hours that pass, and the
// dots that it leaves behind.

#include "engine/base/time.h"
#include "engine/scene/object.h"
#include "game/control/new_controlling.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/ship_news.h"
#include "game/ships/ship_state.h"
#include "game/world/fog_of_war_system.h"
#include "game/world/new_global_map.h"

namespace {

constexpr float HoursPerSecond = 0.019f;
constexpr float BetweenDots = 95;  // squared

void LeaveDot(NewGlobalMap& map, const ShipState& ship) {
  Vec3 place = NewGlobalMap::ToMap(ship.Owner().Position());
  map.ShipPointVirtual = {place.x, 0, place.z};
  map.ShipPoint->SetPosition(map.ShipPointVirtual);
  // The dots are a ring, without the first one.
  int &cursor = NewGlobalMap::WriteFromOpenWorld, last = map.WayPoints.Count() - 1;
  if (cursor >= last) cursor = 0;
  if (cursor < last) ++cursor;
  map.LeaveDot(cursor, map.ShipPointVirtual, 90 - ship.Ship_RotationCurr360);
  int_z& sailed = SavesManager::Profile()->statistics.distancePassed;
  sailed = CappedSum(sailed, 1);
  FogOfWarSystem::Instance->ExternalUpdate(place);
  NewGlobalMap::OpenWrldLastCrd = ship.Owner().Position();
  ShipNews::CameFarther.Raise();
}

}  // namespace

void NewControlling::ProcessSeaMovement() {
  if (!MyShip()) return Log::OutError("NewControlling::ProcessSeaMovement() B_Core.MyShip is null...");
  NewGlobalMap& map = *NewGlobalMap::singletone;

  Vec3 place = NewGlobalMap::ToMap(MyShip()->Owner().Position());
  int column = NewGlobalMap::WrldToGridX(place.x), row = NewGlobalMap::WrldToGridY(place.z);
  bool isNewCell =
      (PrevOWcrdX != UnknownCell && column != PrevOWcrdX) || (PrevOWcrdY != UnknownCell && row != PrevOWcrdY);
  PrevOWcrdX = column;
  PrevOWcrdY = row;
  if (isNewCell && !Whereabouts::OnFoot()) map.OpenWorld(false, true, false);

  // At a quay and in a fight on deck the hours stand still, and only the weather goes on.
  bool isSailing = !Now::Town() && !Whereabouts::OnFoot();
  NewGlobalMap::DayProcAdd(isSailing ? Time::Frame() * HoursPerSecond : 0, !EnemyInVISION);

  const ShipState& ship = *MyShip();
  if (V_math::FindDistance3D_opt(ship.Owner().Position(), NewGlobalMap::OpenWrldLastCrd) > BetweenDots)
    LeaveDot(map, ship);
}
