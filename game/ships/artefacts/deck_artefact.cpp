/*
 * Plays the sights and sounds of an artefact at work. Waking starts sparks and sound and enables
 * the component, whose frames then keep the aura alive; resting undoes this. Aiming and firing are
 * called from outside and need no waking.
 */
#include "game/ships/artefacts/deck_artefact.h"

#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "game/core/v_sound_music.h"
#include "game/ships/artefacts/fx_tex_trans.h"
#include "game/ships/artefacts/lob.h"
#include "game/ships/ship.h"

static const ComponentClass<DeckArtefact> registered("DeckArtefact");

void DeckArtefact::Fields(FieldList& f) {
  f.Content("sound", &DeckArtefact::sound).Optional();
  f.Content("aura", &DeckArtefact::aura).Optional();
  f.Content("shot", &DeckArtefact::shot).Optional();
}

void DeckArtefact::Wake() {
  for (const Object* child : Owner().Children())
    if (Ref<ParticleSystem> sparks = child->Get<ParticleSystem>()) sparks->PlayAlone();
  if (sound) V_Sound_Music::PlayClipAt(sound, Owner().Position(), 0.7f, 3, 15);
  SetEnabled(true);
}

void DeckArtefact::Rest() {
  for (const Object* child : Owner().Children())
    if (Ref<ParticleSystem> sparks = child->Get<ParticleSystem>()) sparks->StopAlone();
  // The aura is only let go, not destroyed: no longer sustained, it fades out by itself.
  shown = nullptr;
  SetEnabled(false);
}

void DeckArtefact::Emit(int count, int first, int last) {
  // `last` may lie beyond the children, as All does. Children without particles still count in the
  // numbering.
  for (int i = first; i <= last && i < Owner().ChildCount(); ++i)
    if (Ref<ParticleSystem> sparks = Owner().Child(i)->Get<ParticleSystem>()) sparks->Emit(count);
}

void DeckArtefact::AimAt(const Vec3& target) {
  // Reckoned in the parent's space, so the ship's own heading drops out. Height is ignored: a
  // target straight to the +x side gives a yaw of 90.
  Vec3 way = Owner().Parent()->ToLocal(target) - Owner().LocalPosition();
  Owner().SetLocalRotation(Quat::Yaw(std::atan2(way.x, way.z) * RadToDeg));
}

void DeckArtefact::FireAt(Object& target, float seconds) {
  AimAt(target.Position());
  // An artefact without a shot has still turned to its target.
  if (!shot) return;
  Lob& flight = *World::Copy(*shot, Pose{Owner().Position(), {}})->Get<Lob>();
  flight.target = target;
  flight.seconds = seconds;
}

void DeckArtefact::OnFrame() {
  if (!aura) return;
  // At first, and again after a view in which the deck was hidden.
  if (!shown) shown = FxTexTrans::PutAround(*Owner().GetAbove<Ship>(), *aura);
  // Needed in each frame, as the aura loses Alpha in each of its own.
  shown->Sustain();
}
