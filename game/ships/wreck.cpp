#include "game/ships/wreck.h"

#include "engine/base/curve.h"
#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
#include "engine/sea/wake.h"
#include "engine/sound/sound.h"
#include "game/core/v_sound_music.h"
#include "game/ships/ship.h"

static const ComponentClass<Wreck> registered("Wreck");

// With its middle so deep, the sea has closed over its deck.
constexpr float Awash = 0.22f;
// With its middle so deep, its sides no longer stand where its wake has them.
constexpr float Heels = 0.07f;

void Wreck::Fields(FieldList& f) {
  f.Content("Model", &Wreck::Model);
  f.Content("depths", &Wreck::depths);
  f.Content("pitches", &Wreck::pitches);
  f.Content("lists", &Wreck::lists);
  f.Content("seconds", &Wreck::seconds).AtLeast(0.1f);
  f.Content("blast", &Wreck::blast);
  f.Content("groans", &Wreck::groans);
  f.Content("groanInterval", &Wreck::groanInterval);
}

// Nobody is left to look after them.
static void ShowLamps(const Ship& ship, bool areSeen) {
  if (ship.MyNightLightsPFX) ship.MyNightLightsPFX->SetEnabled(areSeen);
  if (!ship.CaseLOD) return;
  for (const Ref<MeshRenderer>& wood : ship.CaseLOD->GetAllBelow<MeshRenderer>(Among::All))
    wood->OwnLook().Set("_Lit", areSeen ? 1.0f : 0.0f);
}

void Wreck::OnEnabled() {
  ship = Get<Ship>();
  upright = Model->LocalRotation();
  adrift = sinking = list = 0;
  groaned = 0;
  ship->ShowColours(false);
  if (!isManned) ShowLamps(*ship, false);
}

void Wreck::OnLate() {
  if (!ship->DEFEATED) return Raise();
  ship->sinkin > 0 ? Founder() : Wallow();
}

// Not all ships go over to the same side.
static float SideOf(const Ship& ship) { return Truncate(ship.Ship_RotationCurr360) % 2 ? 1.0f : -1.0f; }

void Wreck::Wallow() {
  constexpr float mostList = 11, settling = 4;
  if (isManned) return;
  adrift += Time::Frame();
  list = Clamp01(adrift / settling) * (mostList + 4 * std::sin(adrift * 0.9f));
  Model->SetLocalRotation(Quat::AxisAngle(Forward, list * SideOf(*ship)) * upright);
}

void Wreck::Founder() {
  sinking += Time::Frame();
  float share = sinking / seconds, depth = Along(depths, share, 0.0f);
  list = std::max(list, Along(lists, share, 0.0f));
  // The body keels over by chance: none of that is taken.
  Model->SetRotation(Quat::Yaw(ship->Ship_RotationCurr360) *
                     Quat::AxisAngle(Right, -Along(pitches, share, 0.0f)) *
                     Quat::AxisAngle(Forward, list * SideOf(*ship)) * upright);
  Vec3 place = Owner().Position();
  Ref<Sea> sea = World::First<Sea>();
  float height = (sea ? sea->Height(place.x, place.z) : 0) - depth;
  Model->SetPosition({place.x, height, place.z});
  Get<Wake>()->left = Clamp01(1 - depth / Heels);
  SinkBody(height);
  Burn(depth > Awash);
  if (groaned < groans.Count() && sinking > groanInterval * static_cast<float>(groaned + 1)) Groan();
}

// It goes down in its own whirl, and beside its loot. Whoever sails there is stopped by what he sees, and as
// long as he sees it.
void Wreck::SinkBody(float height) const {
  constexpr float lostInASecond = 2, pace = 4;
  Body& hull = *Get<Body>();
  float left = 1 - Clamp01(lostInASecond * Time::Frame());
  hull.velocity = {hull.velocity.x * left, (height - Owner().Position().y) * pace, hull.velocity.z * left};
  hull.spin *= left;
}

void Wreck::Groan() {
  const Ref<Object>& points = ship->MyShootTargets;
  Vec3 place = points->Child(groaned * 3 % points->ChildCount())->Position();
  V_Sound_Music::PlayClipAt(groans[groaned++], place, 0.8f, 2, 14);
  if (ship->case_HP < 1 && ship->MyFirePFX->emits) World::Copy(*blast, Pose{place, {}});
}

void Wreck::Burn(bool isAwash) const {
  ship->MyFirePFX->emits = !isAwash && (ship->case_HP < 1 || ship->IsFireOnShip);
  if (!isAwash) return;
  ship->FireOnShip = ship->MySmokePFX->emits = false;
  ship->PoisonTimer = ship->BlindTimer = 0;
}

void Wreck::Raise() {
  Model->SetLocalPosition({});
  Model->SetLocalRotation(upright);
  ship->ShowColours(true);
  ShowLamps(*ship, true);
  ship->MyFirePFX->emits = ship->IsFireOnShip;
  ship->RefreshShipDamageView();
  Get<Wake>()->left = 1;
  SetEnabled(false);
}
