/*
 * Gives fights on foot their sounds, effects and floating texts. Callers don't hand over an asset
 * but a pointer to a member of FightEffects, and Play and Put look it up in the one Singletone,
 * which therefore has to exist by then. StepsAt returns such a pointer, ready to be passed to
 * Play.
 */
#include "game/onfoot/fight_effects.h"

#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "game/core/chance.h"
#include "game/core/v_sound_music.h"
#include "game/core/whereabouts.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/underfoot.h"
#include "game/ships/b_core.h"

static const ComponentClass<FightEffects> registered("FightEffects");

// The compiler doesn't check that a name and the member beside it agree, so a mix-up here shows
// only in the game.
void FightEffects::Fields(FieldList& f) {
  f.Content("Might", &FightEffects::Might);
  f.Content("Hurt", &FightEffects::Hurt);
  f.Content("MightWoman", &FightEffects::MightWoman);
  f.Content("HurtWoman", &FightEffects::HurtWoman);
  f.Content("SkelHrrr", &FightEffects::SkelHrrr);
  f.Content("SkelIdle", &FightEffects::SkelIdle);
  f.Content("SkelDestroy", &FightEffects::SkelDestroy);
  f.Content("ClawHit", &FightEffects::ClawHit);
  f.Content("SkelSpoun", &FightEffects::SkelSpoun);
  f.Content("Knives", &FightEffects::Knives);
  f.Content("Saw", &FightEffects::Saw);
  f.Content("FireBurst", &FightEffects::FireBurst);
  f.Content("Fuse", &FightEffects::Fuse);
  f.Content("Cutting", &FightEffects::Cutting);
  f.Content("SkelSpounPref", &FightEffects::SkelSpounPref);
  f.Content("SwordWhoos", &FightEffects::SwordWhoos);
  f.Content("SwordHit", &FightEffects::SwordHit);
  f.Content("BoardingSword", &FightEffects::BoardingSword);
  f.Content("BlockHit", &FightEffects::BlockHit);
  f.Content("BoardingShoot", &FightEffects::BoardingShoot);
  f.Content("BoardingHit", &FightEffects::BoardingHit);
  f.Content("FootstepBoarding", &FightEffects::FootstepBoarding);
  f.Content("FootstepBridge", &FightEffects::FootstepBridge);
  f.Content("FootstepSand", &FightEffects::FootstepSand);
  f.Content("Footstep", &FightEffects::Footstep);
  f.Content("FootstepStone", &FightEffects::FootstepStone);
  f.Content("SkelStep", &FightEffects::SkelStep);
  f.Content("BlockSparks", &FightEffects::BlockSparks);
  f.Content("ShootPFX", &FightEffects::ShootPFX);
  f.Content("BulletTrail", &FightEffects::BulletTrail);
  f.Content("BulletHit", &FightEffects::BulletHit);
}

List<Asset<Sound>> FightEffects::*FightEffects::StepsAt(const Vec3& place) {
  // The deck is asked about first, since the surfaces below are those of a landing's ground.
  if (Whereabouts::OnDeck()) return &FightEffects::FootstepBoarding;
  switch (Underfoot::SurfaceAt(place)) {
    case LandingGround::Surface::Sand:
      return &FightEffects::FootstepSand;
    case LandingGround::Surface::Stone:
      return &FightEffects::FootstepStone;
    case LandingGround::Surface::Planks:
      return &FightEffects::FootstepBridge;
    // Any surface without sounds of its own gets the common footstep.
    default:
      return &FightEffects::Footstep;
  }
}

void FightEffects::Play(List<Asset<Sound>> FightEffects::*sounds, const Vec3& where, float volume,
                        float least, float most) {
  // The star in front binds first: Singletone is dereferenced, then the member is picked from it.
  // The list is only referred to, not copied.
  const List<Asset<Sound>>& all = *Singletone.*sounds;
  // While the captain doesn't fight, the player listens from far above.
  float farther = Hero::IsFighting() ? 1 : 6;
  // An empty list stays silent; without this test there would be no valid index to draw. Outside
  // of a fight, distances of 1 and 3 become 6 and 18.
  if (!all.empty())
    V_Sound_Music::PlayClipAt(all[Chance::show.Range(0, all.Count())], where, volume, least * farther,
                              most * farther);
}

void FightEffects::Put(Asset<Template> FightEffects::*effect, const Vec3& where, const Vec3& direction) {
  // An effect for which no template is set is passed over quietly.
  if (Asset<Template> look = *Singletone.*effect)
    World::Copy(*look, Pose{where, Quat::LookRotation(direction)});
}

void FightEffects::Write(const Vec3& head, const std::string& text, const Color& color, float size) {
  constexpr float tooNear = 0.12f;  // to the eye: it would cover half of the picture
  const Object& eye = Camera::Main()->Owner();
  if ((head - eye.Position()).Length() < tooNear) return;
  // Only the turn about the upright axis is taken from the camera, so the text stays upright when
  // the camera looks down.
  Quat towards = Quat::Yaw(eye.Euler().y);
  Ref<Label> sign = World::Copy(*B_Core::MySelf->HPDamage, Pose{head, towards})->Get<Label>();
  sign->SetText(text);
  sign->color = color;
  // Multiplies the template's own scale instead of replacing it: a size of 1 leaves the sign as it
  // was made, and 2 turns a scale of 0.5 into 1.
  sign->Owner().SetLocalScale(sign->Owner().LocalScale() * size);
}
