// What a ship does in each frame, and in which order.

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/ships/b_core.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/helm_state.h"
#include "game/ships/ship.h"
#include "game/ships/ship_news.h"
#include "game/ships/telegraph.h"

namespace {

// ---- artefacts

void CoolArtefacts(const Ship& ship) {
  for (int slot = 0; slot < ship.ArtefactSlotCount(); ++slot) {
    // A slot at or below zero is skipped, so the news goes out once, in the frame where the wait
    // runs out: 0.010 left and a frame of 0.016 give -0.006 and one Raise.
    float& wait = FittedShip::ArtefactACTIVATION[slot];
    if (wait <= 0) continue;
    wait -= Time::Frame();
    if (wait <= 0) ShipNews::ArtefactsChanged.Raise();
  }
}

// ---- friends and foes

void EndTruce(Ship& ship) {
  // This mark has to be cleared, or the next frame would add another hundred. Faction 5 becomes
  // 105, which TileOfFlag still turns into tile 5.
  ship.DetectEnemyExitFromTown = false;
  ship.FracIndex += 100;
  ship.SetAllayOrEnemyView();
}

void HaulAlongside(Ship& ship) {
  // The push grows with the gap and is scaled by the length of the frame, so it weakens as the two
  // hulls close.
  Vec3 gap = ship.UnderAbordage->Owner().Position() - ship.Owner().Position();
  if (ship.rigidBody) ship.rigidBody->Push(gap * (30 * Time::Frame()));
  ship.Ship_TargetSpeed = 0;
}

// ---- aim zones and guns follow the hull

constexpr Vec3 AboveWater{0, 0.05f, 0};

// The player's zones are parts of his ship; all others stand in the world.
void CarryZone(const Ref<Telegraph>& zone, const Vec3& place, float yaw) {
  if (!zone) return;
  zone->Owner().SetLocalPosition(place);
  zone->Owner().SetLocalRotation(Quat::Yaw(yaw));
}

void TurnPlayersZones(const Ship& ship) {
  // The left side lies at positive x, as it does in LockOnTarget, hence the signs of the offsets
  // and of the quarter turns.
  constexpr float rail = 0.088f;
  bool isOnDeck = Whereabouts::DeckView() && ship.FirstPersonCampos;
  float along = isOnDeck ? 0.4f * ship.FirstPersonCampos->LocalPosition().y : 0;
  CarryZone(ship.left.Telegraph_, {rail, 0, along}, HelmState::ShootRotationL + 90);
  CarryZone(ship.right.Telegraph_, {-rail, 0, along}, HelmState::ShootRotationR - 90);
}

void RunOutGuns(Ship& ship) {
  for (int i = 0; i < ship.Canons.Count(); ++i) {
    Object& gun = *ship.Canons[i];
    if (ship.Otbros[i] != 0) {
      gun.SetLocalPosition(Right * ship.Otbros[i]);
      V_math::Fade(ship.Otbros[i], 0, 0.2f, false);
    }
    if (!Whereabouts::DeckView()) continue;
    // The first half of the list stands on the right: of ten guns, 0 to 4 take ShootRotationR and
    // 5 to 9 take ShootRotationL.
    bool isRight = i < ship.Canons.Count() / 2;
    gun.SetLocalEuler({0, 0, isRight ? HelmState::ShootRotationR : HelmState::ShootRotationL});
  }
}

}  // namespace

void Ship::MyUpdate() {
  // Without a class it is a mere model, as in a gallery.
  if (is_Preview || (!is_Me && !ParamsLink)) return;
  if (!Now::Map()) UpdateSails();
  if (is_Me) CoolArtefacts(*this);
  UpdateArtefacts();
  bool fireBites = FireFreqUpdate();
  if (DetectEnemyExitFromTown && !Now::Town()) EndTruce(*this);
  if (is_AI) UpdateAI();

  UpdateFire(fireBites);
  // Stands after UpdateFire, so that sails found below zero are back at 0 before the ship's logic
  // and the marker's bars are updated.
  if (parus_HP < 0) parus_HP.Set(0);
  if (UnderAbordage) HaulAlongside(*this);
  // The `||` binds tighter than the `?`, so on the map ships take the tower's path too, and the
  // guns, sinking and volleys of UpdateShipLogic do not run there.
  IsTower || Now::Map() ? UpdateTowerLogic() : UpdateShipLogic();
  RefreshMarkerBars();

  // A boarding is fought out in the game of the player who is in it.
  if (UnderAbordage && !is_Me) is_AI = UnderAbordage == B_Core::MyShip;
  UpdateMultiplayer();
}

void Ship::UpdateShipLogic() {
  UpdateGuns();
  CheckForDestroing_And_SWIM();
  MoveSails();
  ReleaseVolley(left);
  ReleaseVolley(right);
}

void Ship::OnFrame() {
  // OnFrame and OnStep test the same switch in opposite ways, so MyUpdate runs from one of them
  // and its timers are not counted twice.
  if (!isEnableFixedUpdate) MyUpdate();
}

void Ship::OnStep() {
  if (isEnableFixedUpdate) MyUpdate();
  if (IsMirror()) FollowOwner();
}

void Ship::OnLate() {
  if (is_Preview) return;
  if (BlockRam > 0) BlockRam -= Time::Frame();
  if (Now::Spectator()) EnableShipMarker();

  Vec3 place = Owner().Position() + AboveWater;
  if (IsTower) {
    // SetUpTower gives a tower a zone on the left alone, so the right one needs no move.
    if (left.Telegraph_) left.Telegraph_->Owner().SetPosition(place);
  } else if (is_Me) {
    TurnPlayersZones(*this);
    RunOutGuns(*this);
    ShowAims();
  } else {
    // The heading has to go into the yaw of these zones: at 30 degrees the left one points to 120
    // and the right one to -60.
    CarryZone(left.Telegraph_, place, Ship_RotationCurr360 + 90);
    CarryZone(right.Telegraph_, place, Ship_RotationCurr360 - 90);
  }
}
