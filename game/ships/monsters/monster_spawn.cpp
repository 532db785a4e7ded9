// How a monster comes into the sea.

#include <algorithm>
#include <cmath>

#include "engine/picture/ahead.h"
#include "engine/scene/filled_copy.h"
#include "engine/scene/template.h"
#include "game/ships/growth.h"
#include "game/ships/sea_monsters.h"
#include "game/ships/ship.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/telegraph.h"

namespace {

// The first whose beginning fits the id of the class.
struct Build {
  // Matched as a plain prefix, so a longer id that merely continues it fits as well.
  std::string_view idBegins;
  const char* model;
  float scale = 1;
  float might = 1;  // of its strikes, against those of the model
};
// Longer beginnings have to stand before the shorter ones that they continue. SYS_kraken also fits
// SYS_kraken_low, and placed above it would give that beast scale 1 and might 1 instead of 0.9 and
// 0.85.
constexpr Build Builds[] = {
    {"SYS_kraken_child", "Monsters/kraken", 0.72f, 0.45f},
    {"SYS_kraken_small", "Monsters/kraken", 0.82f, 0.7f},
    {"SYS_kraken_low", "Monsters/kraken", 0.9f, 0.85f},
    {"SYS_kraken_medium", "Monsters/kraken", 1, 1.2f},
    {"SYS_kraken_high", "Monsters/kraken", 1.08f, 1.5f},
    {"SYS_kraken_qween", "Monsters/kraken", 1.16f, 1.8f},
    {"SYS_kraken", "Monsters/kraken"},
    {"SYS_crab_small", "Monsters/crab", 0.82f},
    {"SYS_crab", "Monsters/crab"},
    {"SYS_dragon_small", "Monsters/dragon", 0.85f, 0.6f},
    {"SYS_dragon", "Monsters/dragon"},
    {"SYS_unicorn", "Monsters/serpent"},
};

const Build* BuildOf(std::string_view classId) {
  for (const Build& build : Builds)
    if (classId.starts_with(build.idBegins)) return &build;
  return nullptr;
}

// The stronger, the farther it reaches: else nobody who sails a fast ship would ever feel it.
void Strengthen(Telegraph& strike, float might, float growth) {
  // Reach grows with the root and stops at half as much again, which is reached at growth 2.25.
  // Damage has no such limit: 100 with might 0.45 and growth 2 becomes 90.
  constexpr float farthest = 1.5f;
  strike.Radius *= std::min(std::sqrt(growth), farthest);
  for (int* damage : {&strike.DmgCase, &strike.DmgPars, &strike.DmgTeam})
    *damage = RoundEven(static_cast<float>(*damage) * might * growth);
}

}  // namespace

bool SeaMonsters::IsMonster(std::string_view classId) { return BuildOf(classId) != nullptr; }

void SeaMonsters::Expect(std::string_view classId) {
  if (const Build* build = BuildOf(classId)) Ahead::Ask(Assets::Load<Template>(build->model));
}

Ref<Ship> SeaMonsters::Spawn(std::string_view classId, const Vec3& place) {
  const Build* build = BuildOf(classId);
  // An id needs both a build and an entry in the ship list; lacking either, the caller gets an
  // empty Ref and nothing is copied.
  const ShipParams* params = build ? ShipListLoader::FindLast(classId) : nullptr;
  if (!params) return {};
  Asset<Template> model = Assets::Load<Template>(build->model);
  Ref<Object> beast = World::Copy(*model, Pose{place}, {}, [&](const Object& copy) {
    copy.GetBelow<Ship>(Among::All)->Sys_config = classId;
  });
  // The hunt looks for it by this name.
  beast->SetName(classId);
  beast->SetLocalScale(Vec3{1, 1, 1} * build->scale);
  // The template must hold a Telegraph below its root, for it is used here unchecked. A kraken
  // multiplies the radius by its own scale besides, in its first run.
  Strengthen(*beast->GetBelow<Telegraph>(), build->might, GrowthOf(*params));
  return beast->GetBelow<Ship>();
}

void SeaMonsters::LeaveSea() {
  for (Ship& ship : World::All<Ship>()) {
    if (!IsMonster(ship.Sys_config)) continue;
    // The host hangs below the beast, so its parent is destroyed and takes the host along. Where
    // the serpent loses only its host, its head coil notices the empty MyShip and removes the
    // rest.
    Ref<Object> holder = ship.Owner().Parent();
    World::Destroy(holder ? holder : Ref<Object>(ship.Owner()));
  }
}
