/*
 * Makes a barrel explode in one of two ways: at once, when Hero::BarrelHit names its object, or
 * after a short fuse that Shake may light and OnFrame counts down. Both end in BlowUp, which shows
 * the blast, deals the damage and removes the barrel.
 */
#include "game/onfoot/powder_barrel.h"

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "game/core/chance.h"
#include "game/core/v_sound_music.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/ships/shaking.h"
#include "game/ships/v_light.h"

static const ComponentClass<PowderBarrel> registered("PowderBarrel");

void PowderBarrel::Fields(FieldList& f) {
  f.Content("ExplosionTemplate", &PowderBarrel::ExplosionTemplate);
  f.Content("sound", &PowderBarrel::sound);
}

void PowderBarrel::OnCreated() {
  Hero::BarrelHit.Add(this, [this](Object& barrel) {
    if (&barrel == &Owner()) BlowUp();
  });
}

void PowderBarrel::Shake() {
  // A fuse of 0 means unlit, so further shaking never restarts one that is burning.
  if (fuse == 0 && Chance::gunnery.Range(0, 2) == 0) fuse = Chance::gunnery.Range(0.12f, 0.4f);
}

bool PowderBarrel::IsStruckBy(const Object& captain) {
  constexpr float blade = 0.065f, ahead = 0.5f;
  for (const PowderBarrel& barrel : World::All<PowderBarrel>()) {
    const Vec3 way = barrel.Owner().Position() - captain.Position();
    // A cosine above 0.5 means less than 60 degrees away from straight ahead.
    if (way.Length() < blade && Dot(way.Normalized(), captain.ForwardAxis()) > ahead) return true;
  }
  return false;
}

void PowderBarrel::OnFrame() {
  if (fuse > 0 && (fuse -= Time::Frame()) <= 0) BlowUp();
}

void PowderBarrel::BlowUp() {
  // Its staves burst out to whoever stands beside it, and meet his side before his middle.
  constexpr float radius = 0.15f, damage = 70, staves = 0.0145f, side = 0.024f;
  // Being switched off marks a barrel that has already blown up, so a second call does nothing.
  if (!Owner().IsActive()) return;
  Owner().SetActive(false);
  Vec3 here = Owner().Position();
  World::Copy(*ExplosionTemplate, Pose{here, {}}, Explore::Singletone->mainland);
  V_light::PutLight(here + Up * 0.01f, 0.595f, 5, V_light::colorBarrelExplosion);
  V_Sound_Music::PlayClipAt(sound, here, 1, 0.4f, 2);
  Shaking::ShakeOnce(20);
  Explore::SplashDamage(here, radius, damage, staves + side);
  World::Destroy(Owner());
}
