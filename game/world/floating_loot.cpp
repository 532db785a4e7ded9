/*
 * Carries floating goods between the saved game and the sea. Now lists them in map coordinates,
 * Await keeps a loaded list, and PutBack turns that list into pickups in the world. Until then the
 * waiting list stands for what floats.
 */
#include "game/world/floating_loot.h"

#include <optional>
#include <utility>

#include "engine/app/fresh_start.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/v_core.h"
#include "game/save/save_data_events.h"
#include "game/ships/b_core.h"
#include "game/ships/pick_up.h"
#include "game/world/new_global_map.h"

namespace {

std::optional<List<FloatingGoods>> awaited;  // until the ship has come to the sea
const FreshStart fresh([] { awaited.reset(); });

// What a location hides belongs to that place.
bool IsOurs(const Ref<Object>& loot) {
  return !loot->IsLeaving() && !loot->Get<PickUp>()->spawnedFromLocation;
}

bool IsLeftBehind() { return NewGlobalMap::MapShowed && NewGlobalMap::AnyMapMovement; }

}  // namespace

List<FloatingGoods> FloatingLoot::Now() {
  if (IsLeftBehind()) return {};
  // Saving before PutBack has run thus returns the loaded goods, not those still in the world.
  if (awaited) return *awaited;
  List<FloatingGoods> floating;
  for (const Ref<Object>& object : PickUp::lst_go) {
    if (!IsOurs(object)) continue;
    const PickUp& loot = *object->Get<PickUp>();
    Vec3 place = NewGlobalMap::ToMap(object->Position());
    floating.push_back({loot.Type, loot.Count, place.x, place.z});
  }
  return floating;
}

void FloatingLoot::Await(const List<FloatingGoods>& loaded) {
  awaited = loaded;
  // Otherwise the list waits until PutBack is called.
  if (V_Core::Main_Gameplay && !NewGlobalMap::MapShowed) PutBack();
}

void FloatingLoot::PutBack() {
  if (!awaited) return;
  List<FloatingGoods> floating = IsLeftBehind() ? List<FloatingGoods>() : *awaited;
  // Emptied once copied, so a second call changes nothing.
  awaited.reset();
  // That of the game which was played before this one.
  for (const Ref<Object>& object : PickUp::lst_go)
    if (IsOurs(object)) World::Destroy(object);
  for (auto [goods, count, x, z] : floating)
    if (goods < TowarListLoad::singletone->Tovars.Count())
      B_Core::MySelf->Put_PickUp(NewGlobalMap::ToWorld({x, 0, z}), goods, count, false, {});
}
