#include "game/onfoot/sinks_away.h"

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"

static const ComponentClass<SinksAway> registered("SinksAway");

void SinksAway::Fields(FieldList& f) { f.Game("left", &SinksAway::left); }

void SinksAway::Let(Object& thing, float after) { thing.Ensure<SinksAway>()->left = after; }

void SinksAway::OnFrame() {
  // Quickly: of half a man only boots and hat would be seen.
  constexpr float sinksFor = 0.8f, perSecond = 0.04f;
  left -= Time::Frame();
  if (left > 0) return;
  if (left < -sinksFor) return World::Destroy(Owner());
  Owner().SetPosition(Owner().Position() - Up * (perSecond * Time::Frame()));
}
