/*
 * Finds the spot nearest to the ship, on her present sea, among the marked visit steps that the
 * stories have already passed. Tell notes one story through a weak pointer, which keeps no script
 * alive. Ahead then searches that story alone and drops the note as soon as the search finds
 * nothing.
 */
#include "game/events/story_sight.h"

#include <algorithm>

#include "engine/app/fresh_start.h"
#include "game/core/now.h"
#include "game/events/cmd.h"
#include "game/events/events.h"
#include "game/events/new_event.h"
#include "game/save/saves_manager.h"
#include "game/ships/helm_state.h"
#include "game/world/new_global_map.h"

// Told since the chart was opened.
static std::weak_ptr<NewEvent> justTold;
static const FreshStart freshSight([] { justTold.reset(); });

void StorySight::Tell(const std::shared_ptr<NewEvent>& story) { justTold = story; }
void StorySight::Forget() { justTold.reset(); }

bool StorySight::IsBehind(const CMD& step) {
  constexpr int isSeen = 2;
  // The count is checked before the flag is read, for a step may carry fewer than three.
  return step.type == CommandTypes::IfVisitArea && step.param_bool.Count() > isSeen &&
         step.param_bool[isSeen];
}

std::optional<StorySight> StorySight::Within(float reach, const NewEvent* ofStory) {
  std::optional<StorySight> nearest;
  if (Now::Tournament()) return nearest;
  const Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  const int sea = SavesManager::Profile()->map.currentMapNumber;
  for (const auto& story : Events::NewEventsList()) {
    if (ofStory && story.get() != ofStory) continue;
    // Only steps before EXE count, and never more than the script has.
    for (int i = 0; i < std::min(story->EXE.Get(), story->SCR.Count()); ++i) {
      const CMD& step = story->SCR[i];
      if (!IsBehind(step) || step.param_int[0] != sea) continue;
      for (const Vec3& spot : step.param_vec3) {
        // The spot's y is the map's z, so it is measured against the ship's z.
        const float way = Vec2{spot.x - ship.x, spot.y - ship.z}.Length();
        // Reach shrinks with each hit, so a later spot has to be at least as near; of two equally
        // far, the later one wins.
        if (way > reach) continue;
        reach = way;
        nearest = {story, {spot.x, spot.y}};
      }
    }
  }
  return nearest;
}

std::optional<StorySight> StorySight::Ahead() {
  constexpr float around = 0.12f;
  const std::shared_ptr<NewEvent> told = justTold.lock();
  std::optional<StorySight> nearest = told ? Within(around, told.get()) : std::nullopt;
  if (!nearest) Forget();
  // While the map moves, the spot is answered however near it is. At rest, one 0.09 away is
  // answered and one 0.05 away is not, though the note of it stays.
  if (!nearest || NewGlobalMap::AnyMapMovement) return nearest;
  const Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  const bool isSeen = (nearest->place - Vec2{ship.x, ship.z}).Length() <= InView;
  // What floats around her would be left behind.
  return isSeen || HelmState::AnyLootAround ? std::nullopt : nearest;
}
