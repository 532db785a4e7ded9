#include "game/ships/v_flag.h"

#include <algorithm>

#include "engine/picture/mesh_renderer.h"
#include "engine/scene/fields.h"
#include "game/core/map_scale.h"
#include "game/core/now.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship_state.h"

static const ComponentClass<V_Flag> registered("V_Flag");

void V_Flag::Fields(FieldList& f) {
  f.Content("AutoSet", &V_Flag::AutoSet);
  f.Content("FlagIndex", &V_Flag::FlagIndex);
  f.Operation("SetFlag", &V_Flag::SetFlag);
}

V_Flag::Tile V_Flag::TileOf(int index) {
  constexpr int smallTiles = 32;
  if (index < smallTiles)
    return {
        0,
        {0.125f * static_cast<float>(index % 8) + 0.002f, -0.25f * static_cast<float>(index / 8) - 1.503f}};
  index -= smallTiles;
  return {1,
          {0.25f * static_cast<float>(index % 4) + 0.002f, -0.5f * static_cast<float>(index / 4) - 4.003f}};
}

void V_Flag::SetFlag(int index) {
  FlagIndex = std::max(index, 0);
  Ref<MeshRenderer> cloth = Get<MeshRenderer>();
  if (!cloth) return;
  Tile tile = TileOf(FlagIndex);
  // Away from the game's sea it keeps the picture that it came with.
  if (B_Core::MySelf && tile.atlas < B_Core::MySelf->Ship_Flags_Mtrl.Count())
    cloth->Wear(B_Core::MySelf->Ship_Flags_Mtrl[tile.atlas]);
  cloth->OwnLook().SetOffset("_BaseMap", tile.offset);
}

void V_Flag::OnCreated() {
  if (FlagIndex < 0) FlagIndex = FittedShip::FlagIndex;
  SetFlag(FlagIndex);
}

// In degrees. At sea all flags show the wind that the player has to reckon with.
static float WindAt(const Object& flag) {
  if (Now::Map()) return (flag.Position().x + flag.Position().z) * MapScale::SCALE_COORD;
  return MyShip() ? MyShip()->GetWindDirection() : 0;
}

void V_Flag::OnFrame() {
  if (!glance.IsDue(Owner())) return;
  // Only the heading of what carries it is taken back: it leans with a heeling mast, and stays tied to it.
  Ref<Object> staff = Owner().Parent();
  Quat carried = staff ? staff->Rotation() : Quat{};
  Quat heading = Quat{0, carried.y, 0, carried.w}.Normalized();
  Owner().SetLocalRotation(heading.Inverse() * Quat::Yaw(WindAt(Owner())));
}
