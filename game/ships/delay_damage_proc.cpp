/*
 * Counts a timer down, then damages the target once and shows a hit at one of its marks.
 */
#include "game/ships/delay_damage_proc.h"

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"

static const ComponentClass<DelayDamageProc> registered("DelayDamageProc");

void DelayDamageProc::Fields(FieldList& f) { f.Game("Timer", &DelayDamageProc::Timer); }

void DelayDamageProc::OnFirstRun() { isPlayers = OwnerShip && OwnerShip->is_Me; }

void DelayDamageProc::OnFrame() {
  Timer -= Time::Frame();
  // A lost target ends the wait at once, and the object goes without striking.
  if (TargetShip && Timer > 0) return;
  // Strike still reads this component's fields afterwards, so DestroyNow would not do here.
  World::Destroy(Ref<Object>(Owner()));
  if (TargetShip) Strike(*TargetShip);
}

void DelayDamageProc::Strike(Ship& ship) const {
  ship.DamageShip(DAMAGE_case, DAMAGE_parus, DAMAGE_team, ShipDamageType::Plain, true, isPlayers);
  ship.lastHitedBy = OwnerShip;
  Vec3 spot = ship.AnyPlaceOf(ship.MyShootTargets)->Position();
  MiddleHit ? B_Core::MySelf->PutMiddleBoom(spot) : B_Core::MySelf->PutSmallHit(spot);
}
