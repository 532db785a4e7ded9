/*
 * Switches off the owner of each such part below a place, without destroying it.
 */
#include "game/world/life/taken_along.h"

#include "engine/scene/object.h"

static const ComponentClass<TakenAlong> registered("TakenAlong");

void TakenAlong::From(const Object& place) {
  for (const Ref<TakenAlong>& part : place.GetAllBelow<TakenAlong>()) part->Owner().SetActive(false);
}
