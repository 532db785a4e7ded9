/*
 * Moves a shot along an arc to a target that may itself move, then destroys it.
 */
#include "game/ships/artefacts/lob.h"

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"

static const ComponentClass<Lob> registered("Lob");

void Lob::Fields(FieldList& f) { f.Content("height", &Lob::height); }

void Lob::OnFirstRun() { from = Owner().Position(); }

void Lob::OnFrame() {
  constexpr float deck = 0.12f;
  age += Time::Frame();
  if (!target || age >= seconds) return World::Destroy(Ref<Object>(Owner()));
  float share = age / seconds;
  // The arc is 0 at both ends and exactly `height` at half time: 4 * 0.5 * 0.5 = 1.
  Owner().SetPosition(Lerp(from, target->Position() + Up * deck, share) +
                      Up * (4 * height * share * (1 - share)));
}
