// What is put on the water, with its sound and its jolt of the camera. Effects remove themselves.

#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sea/sea.h"
#include "engine/sound/sound.h"
#include "game/core/chance.h"
#include "game/core/v_sound_music.h"
#include "game/core/weather.h"
#include "game/ships/b_core.h"
#include "game/ships/hazards/mine_on_waves.h"
#include "game/ships/pick_up.h"
#include "game/ships/shaking.h"
#include "game/ships/ship_state.h"

namespace {

// Heights over the calm sea.
constexpr float Awash = -0.01f, OfWhirl = 0.03f, OfGeyser = 0.048f;
// Seconds until they are heard again.
constexpr float CollisionPause = 3, CrewPause = 5;

// In full up to `near`, and no more from `far` on.
struct Loudness {
  float volume, near, far;
};

void Play(Asset<Sound> sound, Vec3 where, Loudness loudness) {
  V_Sound_Music::PlayClipAt(sound, where, loudness.volume, loudness.near, loudness.far);
}

// Counts on Range leaving out its upper bound: of 3 sounds it draws 0, 1 or 2. The list must hold
// at least one sound.
Asset<Sound> OneOf(const List<Asset<Sound>>& sounds) { return sounds[Chance::show.Range(0, sounds.Count())]; }

// The effect stands unturned. PutFlash makes its own copy because its effect needs a turn.
Ref<Object> Put(Asset<Template> effect, Vec3 where) { return World::Copy(*effect, Pose{where, {}}); }

// Drops the height that the caller gives, so the effect sits at the water even when the blow fell
// high on a hull.
Vec3 AtHeight(Vec3 where, float y) { return {where.x, y, where.z}; }

}  // namespace

// Called from Fields, so these entries join the same list as the ones registered there.
void B_Core::EffectFields(FieldList& f) {
  f.Content("Pref_Artefacts", &B_Core::Pref_Artefacts);
  f.Content("FastRepair_Pref", &B_Core::FastRepair_Pref);
  f.Content("FastRELOADER_Pref", &B_Core::FastRELOADER_Pref);
  f.Content("Pref_PickUp", &B_Core::Pref_PickUp);
  f.Content("MineTemplate", &B_Core::MineTemplate);
  f.Content("AllSnarTypeList", &B_Core::AllSnarTypeList);
  f.Content("SmallWaterSplash", &B_Core::SmallWaterSplash);
  f.Content("EpicWaterSplash", &B_Core::EpicWaterSplash);
  f.Content("Flash", &B_Core::Flash);
  f.Content("Meteor", &B_Core::Meteor);
  f.Content("IceRain", &B_Core::IceRain);
  f.Content("SinkinPFX_template", &B_Core::SinkinPFX_template);
  f.Content("SinkinFast", &B_Core::SinkinFast);
  f.Content("EpicBoomPFX_template", &B_Core::EpicBoomPFX_template);
  f.Content("EpicBoomPFX_template_small", &B_Core::EpicBoomPFX_template_small);
  f.Content("MiddleBoomPFX_template", &B_Core::MiddleBoomPFX_template);
  f.Content("SmallBoomPFX_template", &B_Core::SmallBoomPFX_template);
  f.Content("CollidePFX_template", &B_Core::CollidePFX_template);
  f.Content("CatchCanonball", &B_Core::CatchCanonball);
  f.Content("HitFX_Shield", &B_Core::HitFX_Shield);
  f.Content("DelayAttak", &B_Core::DelayAttak);
  f.Content("Octopus_", &B_Core::Octopus_);

  f.Content("WaterSplashes", &B_Core::WaterSplashes);
  f.Content("WaterSplashSound", &B_Core::WaterSplashSound);
  f.Content("FlashSnd", &B_Core::FlashSnd);
  f.Content("IceRainSound", &B_Core::IceRainSound);
  f.Content("SinkinSound", &B_Core::SinkinSound);
  f.Content("BigExplose", &B_Core::BigExplose);
  f.Content("MiddleExplose", &B_Core::MiddleExplose);
  f.Content("SmallHit", &B_Core::SmallHit);
  f.Content("HitShip", &B_Core::HitShip);
  f.Content("TeamScreem", &B_Core::TeamScreem);
  f.Content("magicShieldFX", &B_Core::magicShieldFX);
  f.Content("FlameThrower", &B_Core::FlameThrower);
  f.Content("treashuresound", &B_Core::treashuresound);
  f.Content("DeployingSails", &B_Core::DeployingSails);
  f.Content("Healer", &B_Core::Healer);
  f.Content("CustomShooting", &B_Core::CustomShooting);
  f.Content("Shooting", &B_Core::Shooting);
  f.Content("Hit", &B_Core::Hit);
  f.Content("AlarmBell", &B_Core::AlarmBell);
  f.Operation("GetTreashure", &B_Core::GetTreashure);
}

// ---- what stays afloat

void B_Core::Put_PickUp(Vec3 where, int TowarIndex, int counts, bool localPickup, Ref<Object> ItParent) {
  // Gold has look 0. Goods get look 1 or 2 at nearly even odds, by chance alone: what is inside is
  // told by Type, not by the look.
  int look = TowarIndex < 0 ? 0 : Chance::show.Range(0, 100) > 50 ? 1 : 2;
  PickUp& pickup = *World::Copy(*Pref_PickUp[look], Pose{where, {}}, ItParent)->Get<PickUp>();
  pickup.Type = TowarIndex;
  pickup.Count = counts;
  // A pickup dropped on the open sea is finished here. LocaLoad alone is enough to mark the
  // others, so code that runs while a location is being built need not pass localPickup.
  if (!localPickup && !LocaLoad) return;
  // What a location hides has to be found: it does not call from afar.
  pickup.spawnedFromLocation = true;
  pickup.DestroyParticleSystem(1);
  pickup.DestroyParticleSystem(2);
}

void B_Core::PutMine(Vec3 where, Ref<Ship> owner, float power) {
  MineOnWaves& mine = *Put(MineTemplate, AtHeight(where, Awash))->Get<MineOnWaves>();
  // A mine may have no owner. StateOf is asked only when there is one, and MyMine is null
  // otherwise.
  mine.MyMine = owner ? &StateOf(owner)->Owner() : nullptr;
  mine.Immortal = false;
  mine.ItPower = power;
  // Two splashes, each up to 0.05 aside on x and z, and only the first is heard, so the sound is
  // not doubled.
  for (bool withSound : {true, false})
    PutSmallWaterSplash(where + Vec3{Chance::show.Range(-0.05f, 0.05f), 0, Chance::show.Range(-0.05f, 0.05f)},
                        withSound);
}

// ---- water

void B_Core::PutSmallWaterSplash(Vec3 where, bool WithSound) {
  // The caller's y is not used. The height of the sea at this very x and z is added to the calm
  // level, so the splash rides on the wave. In a world without a sea it lies at -0.01.
  Ref<Sea> sea = World::First<Sea>();
  where.y = Awash + (sea ? sea->Height(where.x, where.z) : 0);
  Put(SmallWaterSplash, where);
  if (WithSound) Play(OneOf(WaterSplashes), where, {1, 1.2f, 11});
}

void B_Core::PutEpicWaterSplash(Vec3 where, float volume) {
  // The sound comes from the place as given, while the geyser is moved to its fixed height over
  // the calm sea.
  Play(WaterSplashSound, where, {volume, 3.8f, 25});
  Put(EpicWaterSplash, AtHeight(where, OfGeyser));
  Shaking::ShakeRegular(12);
}

void B_Core::PutSinkin(Vec3 where) {
  Play(SinkinSound, where, {1.2f, 2, 12});
  Put(SinkinPFX_template, AtHeight(where, OfWhirl));
}

void B_Core::PutSinkinFast(Vec3 where) {
  // The sound of PutSinkin again, but it is gone at a distance of 10 instead of 12.
  Play(SinkinSound, where, {1.2f, 2, 10});
  Put(SinkinFast, AtHeight(where, OfWhirl));
}

// ---- fire and wood

void B_Core::PutFlash(Vec3 where) {
  Play(OneOf(FlashSnd), where, {1.2f, 2, 20});
  // Tipped a quarter turn about Right, which Put has no way to ask for.
  World::Copy(*Flash, Pose{where, Quat::AxisAngle(Right, -90)});
  Weather::FlashLight(0.5f, 1);
}

void B_Core::PutEpicBoom(Vec3 where) {
  Play(OneOf(BigExplose), where, {1, 1, 12});
  Put(EpicBoomPFX_template, where);
  Shaking::ShakeRegular(12);
}

// Plays no sound of its own: a caller that wants a bang has to add it.
void B_Core::PutEpicBoomSmall(Vec3 where) {
  Put(EpicBoomPFX_template_small, where);
  Shaking::ShakeRegular(5);
}

void B_Core::PutMiddleBoom(Vec3 where) {
  Put(MiddleBoomPFX_template, where);
  Play(OneOf(MiddleExplose), where, {1, 1.2f, 12});
  // The single jolt comes on top of the regular shaking. The other booms here have only the
  // latter.
  Shaking::ShakeOnce(4);
  Shaking::ShakeRegular(10);
}

void B_Core::PutSmallHit(Vec3 where) {
  Put(SmallBoomPFX_template, where);
  Play(OneOf(SmallHit), where, {0.9f, 1.2f, 10});
  Shaking::ShakeRegular(3);
}

void B_Core::PutCollision(Vec3 where) {
  // The wait is static, so one collision silences those of all ships for 3 seconds, and their
  // effect is left out as well. B_Core::OnFrame runs it down.
  if (OneColisSound > 0) return;
  OneColisSound = CollisionPause;
  Put(CollidePFX_template, where);
  // The first sound is taken each time, so HitShip must not be empty. It is gone at a distance of
  // 2, where a small hit still carries to 10.
  Play(HitShip[0], where, {1, 0.7f, 2});
}

void B_Core::PutCatchCanonball(Vec3 where) { Put(CatchCanonball, where); }

// ---- what is only heard

void B_Core::PutTeamScreem(Vec3 where) {
  if (TeamTimer > 0) return;
  // Added and not set, because the wait ends at zero or a little below. From -0.01 it becomes
  // 4.99, so a long frame does not stretch the next pause.
  TeamTimer += CrewPause;
  Play(OneOf(TeamScreem), where, {1, 1, 12});
}

// The volume is drawn anew for each hit, so a run of them on the shield does not sound quite the
// same.
void B_Core::PutShieldHit(Vec3 where) { Play(magicShieldFX, where, {Chance::show.Range(0.8f, 1.0f), 2, 12}); }
void B_Core::PutFlamethrower(Vec3 where) { Play(FlameThrower, where, {1, 2, 12}); }
void B_Core::GetTreashure() { Play(treashuresound, {}, {1, 3, 10}); }
