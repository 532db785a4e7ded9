/*
 * Switches a mark on or off by the captain's state, and compares his straight distance from it,
 * height included, with a radius.
 */
#include "game/onfoot/foot_mark.h"

#include "engine/scene/object.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/ui/v_black_screen.h"

namespace {

float WayTo(const Object& mark) {
  return (CaptainOnFoot::Singletone->Owner().Position() - mark.Position()).Length();
}

bool IsFree() {
  Ref<CaptainOnFoot> captain = CaptainOnFoot::Singletone;
  return captain && !captain->Weapon && !captain->LockForChest && !CaptainOnFoot::PlayerDied() &&
         V_blackScreen::IsClear();
}

}  // namespace

bool FootMark::IsSteppedOn(Object& mark, bool isOffered, float radius) {
  mark.SetActive(isOffered && IsFree());
  // A mark that is on proves that IsFree found a captain, so WayTo may reach through the
  // singleton.
  return mark.IsActive() && WayTo(mark) < radius;
}

bool FootMark::IsNear(const Object& mark) {
  constexpr float radius = 0.08f;
  return CaptainOnFoot::Singletone && WayTo(mark) < radius;
}
