/*
 * Lowers the opacity of a cloud by distance, in each frame from the ship or, with ManualSetAlpha,
 * only when called from outside. Neither way raises it again.
 */
#include "game/world/map_hider.h"

#include <algorithm>

#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "game/core/v_math.h"
#include "game/world/new_global_map.h"

static const ComponentClass<MapHider> registered("MapHider");

void MapHider::Fields(FieldList& f) { f.Content("ManualSetAlpha", &MapHider::ManualSetAlpha); }

void MapHider::OnCreated() {
  sprite = Get<SpriteRenderer>();
  sprite->color = {0.882f, 0.862f, 0.862f, 1};
}

void MapHider::OnFrame() {
  if (!ManualSetAlpha) SetAlphaByShip(Owner().Position());
}

void MapHider::SetAlphaByShip(Vec3 origin) {
  if (!NewGlobalMap::singletone) return;
  constexpr float reach = 0.8f;
  float away = V_math::FindDistance3D(NewGlobalMap::singletone->ShipPoint->Position(), origin);
  // At 0.3 away this allows 1 - 0.5 * 0.8 = 0.6, and even at 0 it leaves 0.36.
  sprite->color.a = std::min(sprite->color.a, Clamp01(1 - (reach - away) * 0.8f));
}

void MapHider::ManualUpdate(Vec3 coordCheck) {
  constexpr float step = 0.3f;
  float& alpha = sprite->color.a;
  // Zero up to 0.2 away, one from 0.6 on. With the point right here alpha goes 1, 0.7, 0.4, 0.1,
  // and the fourth call switches the cloud off.
  float wanted = Clamp01(V_math::FindDistance3D(coordCheck, Owner().Position()) * 2.5f - 0.5f);
  if (alpha <= wanted) return;
  if (alpha <= step) Owner().SetActive(false);
  alpha = std::max(alpha - step, wanted);
}
