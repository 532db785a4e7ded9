/*
 * Destroys an effect once its wait is over and its particle systems, gathered once at the start,
 * have run out.
 */
#include "game/ships/auto_destroy_pfx.h"

#include "engine/base/time.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"

static const ComponentClass<AutoDestroyPFX> registered("AutoDestroyPFX");

void AutoDestroyPFX::Fields(FieldList& f) { f.Content("waitSecond", &AutoDestroyPFX::waitSecond); }

void AutoDestroyPFX::OnFirstRun() { systems = Owner().GetAllBelow<ParticleSystem>(); }

void AutoDestroyPFX::OnFrame() {
  waitSecond -= Time::Frame();
  if (waitSecond >= 0) return;
  // The longest remaining time becomes the new wait: with 2.5 seconds left it asks again after
  // those.
  for (const Ref<ParticleSystem>& system : systems)
    if (system) waitSecond = std::max(waitSecond, system->SecondsLeft());
  if (waitSecond <= 0) World::Destroy(Ref<Object>(Owner()));
}
