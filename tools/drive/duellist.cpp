#include "tools/drive/duellist.h"

#include "engine/base/random.h"
#include "engine/physics/body.h"
#include "engine/physics/query.h"
#include "engine/scene/world.h"
#include "game/control/new_controlling.h"
#include "game/outfit/config_panel.h"
#include "game/ships/b_core.h"
#include "game/ships/monsters/octopus_kraken.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"
#include "tools/drive/play.h"

namespace {

constexpr float TooNear = 2.5f;

constinit Random unsteadyHand("unsteady hand");

float Distance(const Ship& a, const Ship& b) { return (PlaceOf(a.Owner()) - PlaceOf(b.Owner())).Length(); }

const Ship* NearestEnemy(const Ship& mine) {
  const Ship* nearest = nullptr;
  for (const Ref<Ship>& ship : Ship::ShipsArray) {
    if (!ship || !ship->IsEnemyOf(mine) || ship->DEFEATED || ship->ESC_SURREND) continue;
    if (!nearest || Distance(mine, *ship) < Distance(mine, *nearest)) nearest = ship.Get();
  }
  return nearest;
}

// That of his guns; but the kraken dives when he is further away than it can reach.
float RangeAgainst(const Ship& enemy, const Broadside& guns) {
  float range = guns.Telegraph_->Radius;
  return enemy.Get<Octopus_kraken>() ? std::min(range, std::sqrt(Octopus_kraken::Reach)) : range;
}

// How many degrees off the bow he wants the enemy: ahead while she is far, abeam when his guns are ready.
// While they are loaded he edges nearer, because few balls hit at the end of a lane.
float WantedBearing(float distance, float range, const Broadside& guns) {
  if (distance > range * 1.25f) return 10;
  if (distance < TooNear) return 140;
  bool isLoading = guns.AUTO_reload < static_cast<float>(ConfigPanel::__ReloadSpeed) - 3;
  if (distance > range * (isLoading ? 0.55f : 0.9f)) return 45;
  return distance > range * 0.4f ? 82 : 95;
}

bool IsClear(const Ship& mine, float heading) {
  constexpr float sight = 4, margin = 12;
  for (float look : {heading - margin, heading, heading + margin}) {
    Ray ray{mine.Owner().Position(), Quat::Yaw(look) * -Forward};
    if (Physics::RayHits(ray, sight, Physics::RayLayers, mine.Owner())) return false;
  }
  return true;
}

}  // namespace

// He looks first to the side on which his bow lies.
float ClearHeading(const Ship& ship, float wanted) {
  float first = SignedDegrees(ship.Ship_RotationCurr360 - wanted) < 0 ? -1 : 1;
  for (float off = 0; off < 180; off += 15)
    for (float side : {first, -first})
      if (IsClear(ship, wanted + side * off)) return wanted + side * off;
  return wanted;
}

namespace {

float ChooseHeading(const Ship& mine, const Ship& enemy) {
  float bearing = HeadingTo(PlaceOf(enemy.Owner()));
  bool isToLeft = SignedDegrees(mine.Ship_RotationCurr360 - bearing) > 0;
  const Broadside& guns = isToLeft ? mine.left : mine.right;
  float off = WantedBearing(Distance(mine, enemy), RangeAgainst(enemy, guns), guns);
  return ClearHeading(mine, isToLeft ? bearing + off : bearing - off);
}

// Where something is about to strike, and he is or would be by then.
const Telegraph* ThreatTo(const Ship& mine) {
  for (const Telegraph& zone : World::All<Telegraph>()) {
    float left = zone.DmgStartAfterSec - zone.DmgTimer;
    if (!zone.WithDamage || !zone.GetVisiblity || left <= 0 || zone.OwnerShip() == &mine) continue;
    Vec3 gap = mine.Owner().Position() + mine.rigidBody->velocity * left - zone.Owner().Position();
    if (gap.Length() < zone.Radius + 0.3f) return &zone;
  }
  return nullptr;
}

// Hard over, to the side on which he would pass it anyway; and no sail, unless he is in it already.
Intent Dodge(const Ship& mine, const Telegraph& zone) {
  float bearing = HeadingTo(PlaceOf(zone.Owner()));
  float aside = SignedDegrees(mine.Ship_RotationCurr360 - bearing) > 0 ? 100 : -100;
  bool isInIt = (PlaceOf(mine.Owner()) - PlaceOf(zone.Owner())).Length() < zone.Radius;
  return {.heading = ClearHeading(mine, bearing + aside), .sails = isInIt ? 1.0f : 0.0f, .fires = true};
}

// Under half sail he does not run past her. Against a monster he needs his way, to dodge.
float ChooseSails(const Ship& mine, const Ship& enemy) {
  if (enemy.Get<Monster>()) return 1;
  float distance = Distance(mine, enemy);
  bool isNear = distance > TooNear && distance < 0.65f * mine.left.Telegraph_->Radius;
  return isNear && !mine.debuf_P_slow ? 0.5f : 1;
}

bool IsWellAimed(const Broadside& side) {
  return side.Telegraph_->MyTargets[0] && side.PrecissionTime >= 0.8f * NewControlling::PrecissionShootTime;
}

}  // namespace

void Duellist::Think(const Ship& mine, const Ship& enemy) {
  const Telegraph* threat = ThreatTo(mine);
  intent = threat ? Dodge(mine, *threat) : Intent{ChooseHeading(mine, enemy), ChooseSails(mine, enemy), true};
  *intent.heading += unsteadyHand.Range(-skill.astray, skill.astray);
  if (!skill.shortensSail) intent.sails = skill.sails;
  course = *intent.heading;
}

void Duellist::HoldRudder(const Ship& mine) {
  constexpr float nearEnough = 30, mistakes = 0.15f, hardOver = 90;
  float off = SignedDegrees(course - mine.Ship_RotationCurr360);
  if (rudder != 0) {
    if (rudder * off < 0) tooLong += 1.0f / Play::FramesPerSecond;
    if (tooLong > skill.holdsOn) rudder = 0;
  } else if (untilNextThought == 1 && std::abs(off) > nearEnough) {
    rudder = (off > 0) == (unsteadyHand.Range(0.0f, 1.0f) > mistakes) ? 1.0f : -1.0f;
    tooLong = 0;
  }
  intent.heading.reset();
  if (rudder != 0) intent.heading = mine.Ship_RotationCurr360 + rudder * hardOver;
}

std::optional<Intent> Duellist::Fight() {
  const Ship& mine = *B_Core::MyShip;
  if (mine.UnderAbordage) return Intent{};
  const Ship* enemy = NearestEnemy(mine);
  if (!enemy || mine.DEFEATED) return {};
  if (--untilNextThought <= 0) {
    untilNextThought = static_cast<int>(skill.pause * Play::FramesPerSecond);
    Think(mine, *enemy);
  }
  if (skill.holdsOn > 0) HoldRudder(mine);
  bool isAimed = NewControlling::SelectedAmunition && (IsWellAimed(mine.left) || IsWellAimed(mine.right));
  // Once he has pressed, the aim is gone.
  intent.fires &= skill.waitsForAim ? isAimed : NewControlling::singletone->FireCue->IsActive();
  return intent;
}
