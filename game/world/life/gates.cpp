/*
 * Once Opened is set, slides two wings apart by equal and opposite offsets along x, frame by
 * frame. Gates opened through Follow move in the same way, but do not report it to the room.
 */
#include "game/world/life/gates.h"

#include "engine/base/time.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/sound/source.h"
#include "game/core/map_scale.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/ships/room_calls.h"

static const ComponentClass<Gates> registered("Gates");

void Gates::Fields(FieldList& f) {
  f.Content("Opened", &Gates::Opened);
  f.Content("OpeningSound", &Gates::OpeningSound);
  f.Game("OpenProc", &Gates::OpenProc);
}

void Gates::OnFrame() {
  constexpr float wide = 0.439f, pace = 0.05f;
  if (!Opened || OpenProc >= wide || Now::Result() || Time::Frame() <= 0) return;
  if (OpenProc == 0) Begin();
  V_math::Fade(OpenProc, wide, pace, false);
  Owner().Child(0)->SetLocalPosition({OpenProc, 0, 0});
  Owner().Child(1)->SetLocalPosition({-OpenProc, 0, 0});
  // From the next frame on the check at the top returns early, so the wings' particles have to be
  // stopped here.
  if (OpenProc >= wide) Stir(false);
}

void Gates::Begin() {
  Stir(true);
  OpeningSound->Play();
  // After Follow the others already know, and telling them again would only repeat the news.
  if (!Whereabouts::OnFoot() && !isToldOf) RoomCalls::SetOpenDoor(Owner().Position() + MapScale::OFFSET);
}

void Gates::Follow() {
  if (Opened) return;
  Opened = isToldOf = true;
}

void Gates::Stir(bool on) {
  for (int wing : {0, 1})
    for (const Ref<ParticleSystem>& system : Owner().Child(wing)->GetAllBelow<ParticleSystem>())
      system->emits = on;
}
