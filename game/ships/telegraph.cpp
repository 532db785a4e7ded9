/*
 * Watches a lane, a cone or a circle on the water, lists the ships in it and, if it is made to,
 * hurts them over time. OnFrame scans at intervals, then strikes, then paints, so a strike meets
 * the ships of the latest scan. MyTargets and MyTargZone are filled side by side: a slot in one
 * belongs to the same slot in the other. In a lane, slot 0 is the ship aimed at.
 */
#include "game/ships/telegraph.h"

#include <utility>

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sea_patch.h"
#include "game/core/is_due.h"
#include "game/ships/helm_state.h"
#include "game/ships/ship.h"
#include "game/ships/zone_rules.h"

static const ComponentClass<Telegraph> registered("Telegraph");

void Telegraph::Fields(FieldList& f) {
  f.Shared("areSeen", &areSeen);
  f.Content("WithDamage", &Telegraph::WithDamage);
  f.Game("DmgTimer", &Telegraph::DmgTimer);
  f.Content("DmgStartAfterSec", &Telegraph::DmgStartAfterSec);
  f.Content("DmgFrecSec", &Telegraph::DmgFrecSec);
  f.Content("DmgEndAfterSec", &Telegraph::DmgEndAfterSec);
  f.Content("DmgCase", &Telegraph::DmgCase);
  f.Content("DmgPars", &Telegraph::DmgPars);
  f.Content("DmgTeam", &Telegraph::DmgTeam);
  f.Game("DmgFromMe", &Telegraph::DmgFromMe);
  f.Content("DmdDestroyAfter", &Telegraph::DmdDestroyAfter);
  f.Content("Linear", &Telegraph::Linear);
  f.Content("Cone", &Telegraph::Cone);
  f.Content("Radius", &Telegraph::Radius);
  f.Content("WideGrad", &Telegraph::WideGrad);
  f.Content("StartVisiblity", &Telegraph::StartVisiblity);
  f.Game("GetVisiblity", &Telegraph::GetVisiblity);
  f.Game("aim", &Telegraph::aim);
  f.Content("Tel_Cone_RAD", &Telegraph::Tel_Cone_RAD).Optional();
  f.Game("MyTargets", &Telegraph::MyTargets);
  f.Game("MyTargZone", &Telegraph::MyTargZone);
  f.Operation("SetVisible", &Telegraph::SetVisible);
  f.Operation("AllowShow", &Telegraph::AllowShow);
}

void Telegraph::OnFirstRun() {
  bearer = Owner().GetAbove<Ship>();
  // Fetched before the shape is set, because SetParams_Circle puts its material on this patch.
  r = Get<SeaPatch>();
  if (IsCircle())
    SetParams_Circle(Radius);
  else if (!Linear)
    SetParams_Cone(Radius, WideGrad);
  SetVisible(StartVisiblity);
  SetColor();
}

void Telegraph::OnFrame() {
  if (IsDue(TimerScan, ScanPeriod)) Scan();
  if (WithDamage && GetVisiblity) RunDamage();
  if ((strength > 0 || Strength() > 0) && r) Paint();
}

// ---- shape

void Telegraph::SetParams_Cone(float radius, float WideGraduses) {
  // An opening of 0 is widened to 0.5.
  constexpr float thinnest = 0.5f;
  Radius = radius;
  WideGrad = std::max(thinnest, WideGraduses);
}

void Telegraph::SetParams_Circle(float radius) {
  // Without this BandOf would go on measuring a cone.
  Cone = false;
  Radius = radius;
  if (r && Tel_Cone_RAD) r->material.Own() = *Tel_Cone_RAD;
}

void Telegraph::SetParams_Line(float length, float width) {
  Radius = length;
  // For a lane this field holds a width instead of an angle: 20 becomes 2.
  WideGrad = width * 0.1f;
}

float Telegraph::YawRadians() const {
  Vec3 ahead = Owner().ForwardAxis();
  // Zero looks along z, and a quarter turn along x.
  return std::atan2(ahead.x, ahead.z);
}

// ---- who is in it

void Telegraph::Scan() {
  // Kept before the list is emptied, to tell afterwards whether the lane has lost its ship.
  Ref<Ship> aimedAt = MyTargets[0];
  MyTargets = {};
  MyTargZone = {};
  // A lane that is not shown lists nobody and so lets go of its ship; cones and circles go on
  // looking unseen.
  if (!Linear || GetVisiblity) ListShips();
  if (Linear) PutMeantFirst();
  // Only a ship that it has lost: the ring of one that it still holds would blink with every scan.
  if (Linear && aimedAt != MyTargets[0]) HideAimMark(aimedAt);
}

void Telegraph::ListShips() {
  Vec3 here = Owner().Position();
  float yaw = YawRadians();
  // A coarse circle that spares distant ships the exact test. A lane's far corners lie beyond its
  // length, hence the addition.
  float reach = Radius + (Linear ? WideGrad + ZoneRules::LaneMargin : 0);
  int found = 0;
  for (const Ref<Ship>& ship : Ship::ShipsArray) {
    if (!ship) continue;
    Vec3 away = ship->Owner().Position() - here;
    Vec2 offset{away.x, away.z};
    if (offset.LengthSquared() > reach * reach || !MayList(*ship)) continue;
    std::optional<int> band = BandOf(offset, yaw);
    if (!band) continue;
    MyTargets[found] = ship;
    MyTargZone[found] = *band;
    // Full slots end the search before it writes past the last one. Ships are taken in the order
    // of ShipsArray, not by distance.
    if (++found == MyTargets.Count()) return;
  }
}

// The captain's guns fire at whom he means, but sooner at one that is much nearer.
void Telegraph::PutMeantFirst() {
  constexpr float muchNearer = 0.5f;
  // The opponent counts as half as far away: at 40 he is preferred to a ship at 25, but not to one
  // at 15.
  auto wayTo = [&](const Ref<Ship>& ship) {
    float way = (ship->Owner().Position() - Owner().Position()).Length();
    return ship == HelmState::Opponent ? way * muchNearer : way;
  };
  for (int i = 1; i < MyTargets.Count() && MyTargets[i]; ++i) {
    if (wayTo(MyTargets[i]) >= wayTo(MyTargets[0])) continue;
    std::swap(MyTargets[0], MyTargets[i]);
    // The bands have to move along with their ships.
    std::swap(MyTargZone[0], MyTargZone[i]);
  }
}

bool Telegraph::MayList(const Ship& ship) const {
  if (ship.DEFEATED || !ship.canBeTargeted || &ship == bearer.Get()) return false;
  // Without a ship of its own to ask, the zone lists friend and foe alike.
  return !myShip || myShip->IsEnemyOf(ship);
}

std::optional<int> Telegraph::BandOf(Vec2 offset, float yaw) const {
  // Asked first, so a lane stays one whatever Cone says.
  if (Linear) return ZoneRules::BandInLane(offset, yaw, Radius, WideGrad);
  if (Cone) return ZoneRules::BandInCone(offset, yaw, Radius, WideRadians());
  return ZoneRules::BandInCircle(offset, Radius);
}

void Telegraph::HideAimMark(Ref<Ship> ship) {
  if (ship && ship->MyMarker) ship->ChangeMyAimState(false);
}

// ---- damage

void Telegraph::RunDamage() {
  DmgTimer += Time::Frame();
  if (DmgTimer <= DmgStartAfterSec) return;
  // The extra start runs once in each round, not with every strike.
  if (!std::exchange(hasStruck, true)) DmgStartAditionalFunc();
  // Starts each new round at 0, so the first strike falls in the very frame that passes
  // DmgStartAfterSec. The end is checked only afterwards, so even a zone that ends as it starts
  // strikes once.
  DmgFrecTimer -= Time::Frame();
  if (DmgFrecTimer < 0) {
    DmgFrecTimer = DmgFrecSec;
    HurtTargets();
  }
  if (DmgTimer <= DmgEndAfterSec) return;
  if (DmdDestroyAfter) return World::Destroy(Ref<Object>(Owner()));
  SetVisible(false);
  // Wound back so that the zone, when shown again, waits and strikes from the beginning.
  DmgTimer = DmgFrecTimer = 0;
  hasStruck = false;
}

// MyTargets outlasts the strike: another one before the next scan hits the same ships, even if
// they have sailed out.
void Telegraph::HurtTargets() {
  for (const Ref<Ship>& ship : MyTargets)
    if (ship) ship->DamageShip(DmgCase, DmgPars, DmgTeam, ShipDamageType::Plain, true, DmgFromMe);
  MyTargZone = {};
}
