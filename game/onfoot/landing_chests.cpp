#include "game/onfoot/landing_chests.h"

#include <algorithm>
#include <optional>

#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/explore_landing_totems.h"
#include "game/onfoot/kept_free.h"
#include "game/onfoot/landing_ground.h"

namespace {

struct Spot {
  Vec2 place;
  float yaw;  // where its lock looks
};

// The corners of a terrace or a height; one of them at most has a chest.
const List<Spot> Regions[] = {
    {{{-0.75f, 1.13f}, 135}, {{0.65f, 1.12f}, 225}},                        // the beach
    {{{-0.49f, 1.37f}, 90}, {{0.47f, 1.4f}, 270}, {{0.47f, 1.86f}, 225}},   // above it
    {{{0.91f, 2.09f}, 315}, {{-0.73f, 2.09f}, 45}, {{0.48f, 2.89f}, 180}},  // before the gorge
    {{{-1.15f, 2.4f}, 45}, {{-1.15f, 2.62f}, 90}},                          //
    {{{-0.48f, 4.1f}, 135}, {{-0.48f, 3.53f}, 45}, {{0.25f, 4.11f}, 225}},  // before the gate
    {{{-1.43f, 3.84f}, 135}, {{-1.43f, 3.54f}, 45}},                        // the left height
    {{{1.2f, 3.84f}, 225}, {{1.2f, 3.54f}, 315}},                           // the right one
};

int CountOnLand() {
  bool isRich = Explore::Level_Type == ExploreLevelName::TheValleyOfDeath;
  return ExploreLandingTotems::HasKeys() ? 5 : isRich ? 4 : 3;
}

bool IsSwitchedOn(const Object& thing, const Object& mainland) {
  for (const Object* above = &thing; above && above != &mainland; above = above->Parent().Get())
    if (!above->IsActive()) return false;
  return true;
}

bool IsFree(Vec2 place, Object& mainland) {
  constexpr float room = 0.06f;
  return std::ranges::none_of(mainland.GetAllBelow<KeptFree>(Among::All), [&](const Ref<KeptFree>& free) {
    Vec3 other = free->Owner().Position();
    return IsSwitchedOn(free->Owner(), mainland) &&
           (Vec2{other.x, other.z} - place).Length() < free->radius + room;
  });
}

std::optional<Spot> DrawSpot(List<Spot> spots, Object& mainland) {
  std::erase_if(spots, [&](const Spot& spot) { return !IsFree(spot.place, mainland); });
  if (spots.empty()) return {};
  return spots[Chance::land.Range(0, spots.Count())];
}

}  // namespace

void LandingChests::LayOut(Object& mainland) {
  const Template& chest = *Assets::Load<Template>("Ashore/chest");
  List<int> regions;
  for (int region = 0; region < static_cast<int>(std::size(Regions)); ++region) regions.push_back(region);
  for (int left = CountOnLand(); left > 0 && !regions.empty();) {
    int drawn = Chance::land.Range(0, regions.Count());
    std::optional<Spot> spot = DrawSpot(Regions[regions[drawn]], mainland);
    regions.erase(regions.begin() + drawn);
    if (!spot) continue;
    World::Copy(chest, Pose{LandingGround::On(spot->place), Quat::Yaw(spot->yaw)}, mainland);
    --left;
  }
}
