// A tower loads, turns its cone after the nearest enemy, narrows it for two seconds, and fires.

#include "engine/base/time.h"
#include "engine/scene/object.h"
#include "game/catalogue/adv_cnfg.h"
#include "game/catalogue/tovar.h"
#include "game/core/chance.h"
#include "game/core/v_math.h"
#include "game/ships/b_core.h"
#include "game/ships/canon_ball.h"
#include "game/ships/ship.h"
#include "game/ships/ship_params.h"
#include "game/ships/telegraph.h"

namespace {

constexpr float AimingTime = 2;

// A plain distance, not a squared one; without ammunition the base range alone counts.
float RangeOf(const ShipParams& params) {
  int ofAmmunition = params.Amunition_case ? params.Amunition_case->_distance : 0;
  return AdvCnfg::DistanceEtalon * static_cast<float>(params.Base_Range + ofAmmunition);
}

// In radians, as a yaw.
float BearingOf(const Vec3& target, const Vec3& from) {
  return V_math::GetAngle2D(target.x, target.z, from.x, from.z);
}

// Needs a NearestEnemyShip. Euler gives degrees while the bearing and the turning are in radians,
// hence the conversion there and back.
void TurnCone(const Ship& tower, Object& cone) {
  float yaw = cone.Euler().y * DegToRad;
  float bearing = BearingOf(tower.NearestEnemyShip->Owner().Position(), tower.Owner().Position());
  V_math::AngularInterpol_RAD(yaw, bearing, 0.4f, false);
  cone.SetRotation(Quat::Yaw(yaw * RadToDeg));
}

// The player sees only a cone that is meant for him.
void ShowCone(const Ship& tower, Telegraph& cone) {
  const Ship& player = *B_Core::MyShip;
  if (tower.NearestEnemyShip != &player) return cone.SetVisible(false);
  // A cone already shown keeps its width, which AimAndFire narrows; the full width is set only as
  // it appears.
  if (cone.GetVisiblity || player.NearestEnemyShip_dst >= Ship::WarningRange) return;
  cone.SetVisible(true);
  cone.SetParams_Cone(RangeOf(*tower.ParamsLink), static_cast<float>(tower.ParamsLink->Base_Width));
}

void AimAndFire(Ship& tower, Telegraph& cone) {
  const ShipParams& params = *tower.ParamsLink;
  Broadside& guns = tower.left;
  // Held at 2, so a shot that fails is tried again at the next call with the aim kept. The width
  // factor goes from 1 at the start over 0.6 after one second to 0.2.
  guns.PrecissionTime = std::min(guns.PrecissionTime + Time::Frame(), AimingTime);
  cone.aim = guns.PrecissionTime / AimingTime;
  if (cone.Cone)
    cone.SetParams_Cone(RangeOf(params),
                        static_cast<float>(params.Base_Width) * (1 - 0.4f * guns.PrecissionTime));
  if (guns.PrecissionTime < AimingTime || !params.Amunition_case) return;
  if (tower.CTRL_Shoot(*params.Amunition_case, true, false, 1, false) == 0) return;
  cone.SetVisible(false);
  guns.PrecissionTime = 0;
  // Below zero the loading takes longer: from -5 it needs five more seconds to pass Base_Reload.
  guns.AUTO_reload = tower.debuf_C_reload ? -5 : 0;
}

// A gun that looks away from the target loses its ball.
void ReleaseBall(Ship& ship) {
  Broadside& guns = ship.left;
  // Counted before the gun is judged, so one that looks away still uses up a ball.
  --guns.Zalp;
  guns.ReloadBetweenSame = Chance::gunnery.Range(0.04f, 0.12f);
  Vec3 muzzle = ship.MyShootPoints->Child(Chance::gunnery.Range(0, 2 * ship.MyShootPointCount))->Position();
  Vec3 centre = ship.Owner().Position(), target = guns.Target->Position();
  // With the centre 10 from the target, a tower's gun fires from less than 10.6 away, any other's
  // only from less than 9.4.
  float margin = ship.IsTower ? 0.6f : -0.6f;
  if ((target - muzzle).Length() >= (target - centre).Length() + margin) return;
  if (Ref<CanonBall> ball = guns.CurrentBall())
    ball->Leave(
        muzzle,
        {.isHeard = guns.Zalp % 2 == 1, .flashRange = 1.5f, .dimmestFlash = 12, .brightestFlash = 24});
}

}  // namespace

// Loading and turning go on while the cone is hidden, so it can already bear on the enemy when the
// guns are ready. FindNearesShip compares squares, hence range times range.
void Ship::AimTower() {
  left.AUTO_reload += Time::Frame();
  float range = RangeOf(*ParamsLink);
  FindNearesShip(false, range * range, false, false);
  Ref<Telegraph> cone = left.Telegraph_;
  if (NearestEnemyShip && cone)
    TurnCone(*this, cone->Owner());
  else
    V_math::Fade(left.PrecissionTime, 0, 0.7f, false);

  if (!HasGuns() || !cone) return;
  if (left.AUTO_reload <= static_cast<float>(ParamsLink->Base_Reload)) return cone->SetVisible(false);
  ShowCone(*this, *cone);
  if (NearestEnemyShip)
    AimAndFire(*this, *cone);
  else
    V_math::Fade(left.PrecissionTime, 0.25f, 0.7f, false);
}

void Ship::UpdateTowerLogic() {
  CheckForDestroing_TOWER();
  if (left.Zalp <= 0 || !left.Target || !B_Core::MySelf || !HasGuns()) return;
  left.ReloadBetweenSame -= Time::Frame();
  // At most one ball leaves in a call, however long the frame was.
  if (left.ReloadBetweenSame < 0) ReleaseBall(*this);
}
