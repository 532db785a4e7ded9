/*
 * Joins the island as the ship sees it to the island on which the captain walks. At sea OnFrame
 * puts a sign at the landing nearest to the ship, and Berth and BringBoat later rely on that same
 * choice. GoLandingAditionalSetup swaps the sea view for the walkable land and restores its
 * places, KeepLand records them, and ExitLandingAditionalSetup swaps back; KeepLand does nothing
 * once `InitedDetail` is gone. The static questions about the ground go through `currentIsland`
 * without testing it, so it has to be set before they are asked.
 */
#include "game/onfoot/islands/terrian_initer.h"

#include <algorithm>
#include <utility>

#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/now.h"
#include "game/onfoot/islands/isl_location.h"
#include "game/onfoot/islands/terrian_initer_det.h"
#include "game/save/saves_manager.h"
#include "game/ships/ship_state.h"
#include "game/world/points_list.h"
#include "game/world/recources_factories_manager.h"
#include "game/world/relief.h"
#include "game/world/resources_factory.h"

static const ComponentClass<TerrianIniter> registered("TerrianIniter");

void TerrianIniter::Fields(FieldList& f) {
  f.Content("MapIndex", &TerrianIniter::MapIndex);
  f.Content("IslDetailsTemplate", &TerrianIniter::IslDetailsTemplate);
  f.Content("LandingComplex", &TerrianIniter::LandingComplex);
  f.Content("ExitLandingComplex", &TerrianIniter::ExitLandingComplex);
  f.Content("meshTerrain", &TerrianIniter::meshTerrain);
  f.Content("terrain", &TerrianIniter::terrain);
  f.Game("NearestLanding", &TerrianIniter::NearestLanding);
  f.Game("InitedDetail", &TerrianIniter::InitedDetail);
  f.Shared("currentIsland", &currentIsland);
}

// ---- its ground

const Relief& TerrianIniter::Land() const {
  // Looked up once and then kept, so a later change of IslDetailsTemplate would have no effect
  // here.
  if (!land) land = &Relief::Of(IslDetailsTemplate);
  return *land;
}

Vec2 TerrianIniter::OnIsland(const Vec3& place) const {
  Vec3 middle = Owner().Position();
  return {place.x - middle.x, place.z - middle.z};
}

float TerrianIniter::HeightAt(const Vec3& place) {
  return currentIsland->Land().HeightAt(currentIsland->OnIsland(place));
}

float TerrianIniter::PathAt(const Vec3& place) {
  return currentIsland->Land().PathAt(currentIsland->OnIsland(place));
}

Vec2 TerrianIniter::SlopeAt(const Vec3& place) {
  constexpr float aside = 0.03f;
  auto rise = [&](const Vec3& way) {
    return (HeightAt(place + way * aside) - HeightAt(place - way * aside)) / (2 * aside);
  };
  return {rise(Right), rise(Forward)};
}

// Ground at this height or lower counts as deep water. Being a little under zero, it still lets
// him wade at the shore.
static constexpr float Knee = -0.02f;

bool TerrianIniter::IsWalkable(const Vec3& place) {
  constexpr float steepest = 1.2f;
  return HeightAt(place) > Knee && SlopeAt(place).Length() < steepest;
}

// As water runs: to the low land, and into no hollow among the hills.
static bool RunsToLowLand(Vec3 place) {
  // Eighty steps of 0.05 follow the slope for at most 4 units.
  constexpr float low = 0.3f, step = 0.05f;
  constexpr int farthest = 80;
  for (int i = 0; i < farthest; ++i) {
    if (TerrianIniter::HeightAt(place) < low) return true;
    const Vec2 slope = TerrianIniter::SlopeAt(place);
    // The slope points uphill, so it is taken away. In a hollow the steps go to and fro until they
    // are used up, and the answer is no.
    place = place - Vec3{slope.x, 0, slope.y}.Normalized() * step;
  }
  return false;
}

bool TerrianIniter::LeadsDown(const Vec3& from, const Vec3& to) {
  const float after = HeightAt(to);
  // The cheap tests come first; the long run downhill is only followed for a step that doesn't
  // rise and doesn't end in deep water.
  return after > Knee && after <= HeightAt(from) && RunsToLowLand(to);
}

// Whoever is in deep water gets out as he likes.
bool TerrianIniter::MayStep(const Vec3& from, const Vec3& to) {
  // From walkable ground he can't step onto a slope of 1.5 at all, not even downwards; the last
  // case only helps somebody who is on such a slope already.
  return IsWalkable(to) || HeightAt(from) <= Knee || (!IsWalkable(from) && LeadsDown(from, to));
}

// ---- where one lands

static Ref<Object> Bring(const std::string& id, const Pose& place, Object& parent) {
  Ref<Object> kept = RecourcesFactoriesManager::GetDLCResourcesFactory()->GetAsset(id, true);
  if (!kept) return {};
  Ref<Object> copy = World::Copy(*kept, place, parent);
  copy->SetActive(true);
  return copy;
}

// There is one sign, which goes along with the ship from landing to landing.
void TerrianIniter::OnFrame() {
  // Once somebody walks on an island the sign stays as it is, and so does the index that BringBoat
  // uses.
  if (currentIsland || Now::Map() || !MyShip() || LandingComplex->Count() == 0) return;
  int nearest = LandingComplex->GetClosestPoint(MyShip()->Owner().Position());
  if (nearest == previousClosestPoint) return;
  // Noted even if no sign can be brought, so that it isn't tried again each frame.
  previousClosestPoint = nearest;
  if (NearestLanding) World::DestroyNow(Ref<Object>(NearestLanding->Owner()));
  Pose place{LandingComplex->GetPointPosition(nearest), LandingComplex->GetPointRotation(nearest)};
  if (Ref<Object> sign = Bring(LandingComplex->GetPointAssetID(nearest), place, LandingComplex->Owner()))
    NearestLanding = sign->Get<LandingPoint>();
}

// Needs a sign: NearestLanding must have been set by OnFrame.
Pose TerrianIniter::Berth() const {
  const Object& berth = *NearestLanding->ShipPoint;
  return {berth.Position(), berth.Rotation()};
}

Ref<Object> TerrianIniter::BringBoat(Object& mainland) const {
  const PointsList& exits = *ExitLandingComplex;
  // The index was found in LandingComplex, so both lists must name their landings in the same
  // order.
  return Bring(exits.GetPointAssetID(previousClosestPoint),
               {exits.GetPointPosition(previousClosestPoint), exits.GetPointRotation(previousClosestPoint)},
               mainland);
}

// ---- the walk

void TerrianIniter::ShowFromSea(bool on) const {
  meshTerrain->SetActive(on);
  terrain->SetActive(!on);
  // The sign hangs below this object and comes and goes with it.
  LandingComplex->Owner().SetActive(on);
}

void TerrianIniter::GoLandingAditionalSetup(Object& detail) {
  InitedDetail = detail;
  detail.SetPosition(Owner().Position());
  ShowFromSea(false);
  std::optional<LandSaveFile> saved = SavesManager::Instance->LoadLand(MapIndex);
  if (!saved) return;
  auto& places = detail.Get<TerrianIniterDet>()->AllIslLocationComplex;
  // Places are matched by their order alone. If the save has three and the scene five, the first
  // three are restored and the others stay as the scene has them. The cast limits the copy to the
  // saved part of a location.
  for (int i = 0; i < std::min(places.Count(), saved->places.Count()); ++i)
    static_cast<LandSaveFile::Place&>(*places[i]) = saved->places[i];
}

void TerrianIniter::KeepLand() const {
  if (!InitedDetail) return;
  LandSaveFile land;
  // Only the Place part of each location is kept, in the order that GoLandingAditionalSetup counts
  // on.
  for (const Ref<IslLocation>& place : InitedDetail->Get<TerrianIniterDet>()->AllIslLocationComplex)
    land.places.push_back(*place);
  SavesManager::Instance->SetLand(MapIndex, std::move(land));
}

void TerrianIniter::ExitLandingAditionalSetup() {
  // This comes first, because leaving a town saves the game, and at that moment `InitedDetail` and
  // `currentIsland` still name the island.
  if (InitedDetail) InitedDetail->Get<TerrianIniterDet>()->UnloadAllLocations();
  InitedDetail = nullptr;
  ShowFromSea(true);
  currentIsland = nullptr;
}
