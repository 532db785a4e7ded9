/*
 * Shows an aura that lives on its Alpha. It is copied at a ship's pose and follows her, while
 * every frame takes a little Alpha away and Sustain() gives it back. Once nobody does, the sparks
 * stop first, then the object destroys itself at 0.
 */
#include "game/ships/artefacts/fx_tex_trans.h"

#include "engine/picture/mesh_renderer.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/v_math.h"
#include "game/ships/buoyancy.h"
#include "game/ships/ship_state.h"

static const ComponentClass<FxTexTrans> registered("FxTexTrans");

void FxTexTrans::Fields(FieldList& f) {
  f.Game("attachto", &FxTexTrans::attachto);
  f.Game("Alpha", &FxTexTrans::Alpha);
  f.Game("GBcolors", &FxTexTrans::GBcolors);
}

Ref<FxTexTrans> FxTexTrans::PutAround(const ShipState& ship, const Template& aura) {
  Object& hull = ship.Owner();
  Object& object = *World::Copy(aura, Pose{hull.Position(), hull.Rotation()});
  object.SetName("ArtefactAura");
  // By the length of the hull; a ship without Buoyancy keeps the size of the template.
  if (Ref<Buoyancy> floats = ship.Get<Buoyancy>()) object.SetLocalScale(Vec3{1, 1, 1} * floats->size.y);
  if (ship.is_Me)
    for (const Ref<Renderer>& part : object.GetAllBelow<Renderer>())
      part->Owner().SetLayer(ShipState::PlayersLayer);
  Ref<FxTexTrans> effect = object.Get<FxTexTrans>();
  effect->attachto = hull;
  return effect;
}

void FxTexTrans::Sustain() { V_math::Flow(Alpha, 0.8f, 4.0f, false); }

void FxTexTrans::OnCreated() {
  meshes = Owner().GetAllBelow<MeshRenderer>();
  sparks = Owner().GetAllBelow<ParticleSystem>();
  // Sets tint and sparks at once, so that the template's own look is not left standing until the
  // first frame.
  Show();
}

void FxTexTrans::OnFrame() {
  // Without a ship it stays where it was last and fades there.
  if (attachto) {
    Owner().SetPosition(attachto->Position());
    Owner().SetRotation(attachto->Rotation());
  }
  V_math::Flow(offset, -0.75f, 14, 15, false);
  // Shown before Alpha sinks, so the frame that brings it to 0 destroys the object without drawing
  // that value.
  Show();
  V_math::Fade(GBcolors, 0, 0.3f, false);
  V_math::Flow(Alpha, -0.05f, 5, 6, false);
  if (Alpha <= 0) World::DestroyNow(Ref<Object>(Owner()));
}

void FxTexTrans::Show() {
  // From here it has another second, in which the last sparks go out.
  constexpr float waning = 0.25f;
  for (const Ref<ParticleSystem>& system : sparks) system->emits = Alpha > waning;
  for (const Ref<MeshRenderer>& mesh : meshes) {
    Material& look = mesh->OwnLook();
    look.SetOffset("_MainTex", {0, offset});
    look.Set("_TintColor", Color{0.7f, GBcolors, GBcolors, Alpha});
  }
}
