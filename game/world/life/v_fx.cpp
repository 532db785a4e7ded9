/*
 * Turns a particle system's emission on and off by a countdown. OnCreated leaves the component
 * disabled; PlayFX starts the emission and enables it just when there is time to count or an
 * object to destroy afterwards, and OnLate sees to both.
 */
#include "game/world/life/v_fx.h"

#include "engine/base/time.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sound/source.h"
#include "game/core/chance.h"

static const ComponentClass<V_FX> registered("V_FX");

void V_FX::Fields(FieldList& f) {
  f.Content("PlayOnAwake", &V_FX::PlayOnAwake);
  f.Content("PlayOnAwake_Sec", &V_FX::PlayOnAwake_Sec);
  f.Content("FxPercentWithSound", &V_FX::FxPercentWithSound);
  f.Content("DeleteWhenNoParticles", &V_FX::DeleteWhenNoParticles);
  f.Operation("PlayFX", &V_FX::PlayFX);
}

void V_FX::OnCreated() {
  particles = Get<ParticleSystem>();
  particles->emits = false;
  mySFX = Get<SoundSource>();
  // Kept because OnLate clears the loop, and the next PlayFX must put it back.
  if (mySFX) SndLoop = mySFX->loop;
  SetEnabled(false);
  if (PlayOnAwake) PlayFX(PlayOnAwake_Sec);
}

void V_FX::PlayFX(float Sec) {
  seconds = Sec;
  // With Sec at 0 no countdown runs, and the emission goes on until a later timed call ends it.
  if (Sec > 0 || DeleteWhenNoParticles) SetEnabled(true);
  particles->emits = true;
  if (!mySFX || Chance::show.Range(0, 100) > FxPercentWithSound) return;
  mySFX->loop = SndLoop;
  mySFX->Play();
}

void V_FX::OnLate() {
  if (seconds > 0) {
    seconds -= Time::Frame();
    if (seconds > 0) return;
    particles->emits = false;
    // The sound ends after the present pass.
    if (mySFX) mySFX->loop = false;
    SetEnabled(DeleteWhenNoParticles);
  }
  if (DeleteWhenNoParticles && !particles->emits && particles->LivingCount() == 0)
    World::Destroy(Ref<Object>(Owner()));
}
