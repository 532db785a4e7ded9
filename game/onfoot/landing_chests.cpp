/*
 * Decides how many chests a landing gets, then draws stretches of the road without putting them
 * back, and in each one a spot that no switched-on KeptFree thing reaches. A copy of the chest is
 * set there at ground height. A stretch without a free spot is passed over, so fewer chests may
 * stand than were counted.
 */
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

// Beside the road from the beach to the gate, a stretch after the other; each has one chest at most.
const List<Spot> Stretches[] = {
    {{{0.52f, 1.12f}, 225}, {{-0.36f, 1.15f}, 150}},                         // the beach
    {{{-0.06f, 1.72f}, 225}, {{-0.41f, 1.72f}, 135}, {{0.03f, 1.8f}, 200}},  // above it
    {{{-0.1f, 2.2f}, 225}, {{0.14f, 2.2f}, 160}, {{-0.07f, 2.36f}, 225}},  // between the stairs and the fork
    {{{-0.4f, 2.68f}, 135}, {{0.04f, 2.7f}, 200}, {{0.08f, 2.84f}, 225}},  // before the gorge
    {{{0.0f, 3.92f}, 225}, {{-0.36f, 3.86f}, 135}, {{0.1f, 3.86f}, 200}},  // before the gate
};

// At most 5, as many as there are stretches. Each chest uses one up, so a higher count could not
// be met.
int CountOnLand() {
  bool isRich = Explore::Level_Type == ExploreLevelName::TheValleyOfDeath;
  return ExploreLandingTotems::HasKeys() ? 5 : isRich ? 4 : 3;
}

// Stops short of the mainland, which is itself still switched off at this time; if it were asked
// too, nothing would count as shown.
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

// Takes the list by value because it strikes out blocked spots, and the table must stay whole.
// Empty if none is left.
std::optional<Spot> DrawSpot(List<Spot> spots, Object& mainland) {
  std::erase_if(spots, [&](const Spot& spot) { return !IsFree(spot.place, mainland); });
  if (spots.empty()) return {};
  return spots[Chance::land.Range(0, spots.Count())];
}

}  // namespace

void LandingChests::LayOut(Object& mainland) {
  const Template& chest = *Assets::Load<Template>("Ashore/chest");
  List<int> stretches;
  for (int i = 0; i < static_cast<int>(std::size(Stretches)); ++i) stretches.push_back(i);
  for (int left = CountOnLand(); left > 0 && !stretches.empty();) {
    int drawn = Chance::land.Range(0, stretches.Count());
    std::optional<Spot> spot = DrawSpot(Stretches[stretches[drawn]], mainland);
    // Only after the draw, which still needed this index. A blocked stretch goes as well, or the
    // loop might never end.
    stretches.erase(stretches.begin() + drawn);
    if (!spot) continue;
    World::Copy(chest, Pose{LandingGround::On(spot->place), Quat::Yaw(spot->yaw)}, mainland);
    --left;
  }
}
