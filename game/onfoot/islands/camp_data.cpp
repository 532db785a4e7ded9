/*
 * Collects what stands below a camp into its fields, so that others needn't search the scene for
 * it.
 */
#include "game/onfoot/islands/camp_data.h"

#include "engine/scene/object.h"
#include "game/onfoot/cage_opening.h"
#include "game/onfoot/chest_opening.h"
#include "game/onfoot/totem.h"
#include "game/world/points_list.h"

static const ComponentClass<CampData> registered("CampData");

template <class T>
static List<Ref<T>> AllBelow(const Object& place) {
  // Among::All also finds what is switched off, as the whole scene still is when Survey runs.
  std::vector<Ref<T>> found = place.GetAllBelow<T>(Among::All);
  return {found.begin(), found.end()};
}

void CampData::Survey() {
  AllCages = AllBelow<CageOpening>(Owner());
  AllChests = AllBelow<ChestOpening>(Owner());
  AllEnemies = Owner().GetBelow<PointsList>(Among::All);
  totem = Owner().GetBelow<Totem>(Among::All);
}
