#include "game/onfoot/side_by_side.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/sound/source.h"
#include "game/core/whereabouts.h"
#include "game/onfoot/gangway.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"

namespace {

void SetSolid(Ship& ship, bool isSolid) {
  if (Ref<HullCollider> hull = ship.Get<HullCollider>()) hull->SetEnabled(isSolid);
}

void ShowMarker(const Ship& ship, bool on) {
  if (ship.MyMarker) ship.MyMarker->SetActive(on);
}

void LetGo(Ship& ship) {
  ship.UnderAbordage = nullptr;
  ship.HideBoardingAreas();
  if (ship.IsEnabled()) return;
  ship.SetEnabled(true);
  ship.rigidBody->kinematic = false;
  SetSolid(ship, true);
  ship.SetShipView(Ship::ViewType::Default);
  ShowMarker(ship, true);
  if (ship.FireOnShip && ship.MyFireSound) ship.MyFireSound->Play();
}

}  // namespace

void SideBySide::Hold(Ship& ship, const Pose& pose) {
  for (Broadside* side : {&ship.left, &ship.right}) {
    side->ShowZone(false);
    // Else the rest of a volley would leave her guns when all is over.
    side->Zalp = 0;
  }
  ship.HideBoardingAreas();
  ship.Ship_CurrentSpeed = ship.Ship_TargetSpeed = 0;
  ship.SailsRefresh();

  ship.rigidBody->kinematic = true;
  ship.rigidBody->velocity = ship.rigidBody->spin = {};
  SetSolid(ship, false);
  ship.Owner().SetPosition(pose.position);
  ship.Owner().SetRotation(pose.rotation);
  ship.SetShipView(Ship::ViewType::Boarding);
  ShowMarker(ship, false);
  if (ship.MyFireSound) ship.MyFireSound->Pause();
  ship.SetEnabled(false);
}

float SideBySide::SideOf(const Object& other, const Object& mine) {
  return mine.ToLocal(other.Position()).x < 0 ? -1.0f : 1.0f;
}

float SideBySide::ClearingPastMasts(const Object& eye, float wanted, float height) {
  constexpr float girthAndRake = 0.06f, clear = 1.01f * girthAndRake;
  const Ref<Ship>& mine = B_Core::MyShip;
  if (!Whereabouts::OnDeck() || !mine) return wanted;
  std::vector<float> masts;  // how far away they stand
  for (const Ref<Ship>& ship : {mine, mine->UnderAbordage}) {
    if (!ship) continue;
    for (const Ref<Object>& thing : ship->WithCollisionsOrRigid) {
      if (!thing || !thing->Name().starts_with("Mast")) continue;
      const Vec3 foot = thing->Position();
      masts.push_back(eye.ToLocal({foot.x, height, foot.z}).z);
    }
  }
  // Those of two ships may stand side by side.
  auto past = [&](float side) {
    float place = wanted;
    auto isCut = [&place](float mast) { return std::abs(mast - place) < girthAndRake; };
    for (auto cut = masts.begin(); (cut = std::ranges::find_if(masts, isCut)) != masts.end();)
      place = *cut + side * clear;
    return place;
  };
  const float nearer = past(-1), farther = past(1);
  return wanted - nearer < farther - wanted ? nearer : farther;
}

void SideBySide::Lash(Ship& mine, Ship& enemy) {
  // Her gangway lies at this place; that of a ship which heads the other way is mirrored.
  Vec3 own = mine.BoardingSizer->LocalPosition(), other = enemy.BoardingSizer->LocalPosition();
  float side = SideOf(enemy.Owner(), mine.Owner());
  Quat heading = Quat::Yaw(mine.Ship_RotationCurr360);
  Vec3 place = mine.Owner().Position();
  place.y = 0;
  Hold(mine, {place, heading});
  Hold(enemy, Pose{place, heading} * Pose{{side * (own.x + other.x), 0, own.z + other.z}, Quat::Yaw(180)});
  Gangway::Lay(mine, enemy);
}

void SideBySide::Release(Ship& mine) {
  Gangway::Remove();
  if (Ref<Ship> enemy = std::exchange(mine.UnderAbordage, nullptr)) LetGo(*enemy);
  LetGo(mine);
}
