#include "game/ships/ship_decorative.h"

#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "engine/sea/wake.h"
#include "game/ships/buoyancy.h"

static const ComponentClass<ShipDecorative> registered("ShipDecorative");

void ShipDecorative::Fields(FieldList& f) { f.Content("Parus", &ShipDecorative::Parus); }

void ShipDecorative::OnFirstRun() {
  constexpr Vec2 furled{0, -0.85f};
  Parus->OwnLook().Set("_offset", furled);
  if (Ref<Buoyancy> floats = Get<Buoyancy>()) floats->correction_enabled = true;
}

// She fades before the captain's own ship, and no foam stays around nothing.
void ShipDecorative::OnLate() { Get<Wake>()->left = Parus->opacity; }
