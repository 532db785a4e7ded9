#include "game/onfoot/islands/terrian_initer.h"

#include <algorithm>

#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/world/relief.h"

static const ComponentClass<TerrianIniter> registered("TerrianIniter");

void TerrianIniter::Fields(FieldList& f) {
  f.Content("MapIndex", &TerrianIniter::MapIndex);
  f.Content("IslDetailsTemplate", &TerrianIniter::IslDetailsTemplate);
  f.Game("InitedDetail", &TerrianIniter::InitedDetail);
  f.Shared("currentIsland", &currentIsland);
}

const Relief& TerrianIniter::Ground() const {
  if (!ground) ground = &Relief::Of(IslDetailsTemplate);
  return *ground;
}

Vec2 TerrianIniter::OnIsland(const Vec3& place) const {
  Vec3 middle = Owner().Position();
  return {place.x - middle.x, place.z - middle.z};
}

float TerrianIniter::HeightAt(const Vec3& place) {
  return currentIsland->Ground().HeightAt(currentIsland->OnIsland(place));
}

int TerrianIniter::NearestPlace(const Vec3& place) {
  Vec2 here = currentIsland->OnIsland(place);
  const std::vector<Vec2>& places = currentIsland->Ground().Places();
  auto nearest = std::ranges::min_element(places, {}, [here](Vec2 spot) { return (spot - here).Length(); });
  return static_cast<int>(nearest - places.begin());
}
