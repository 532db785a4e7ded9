/*
 * Runs extra guns that aim and fire by themselves. Each frame first handles aiming: an enemy must
 * stay in the cone for over two seconds, which then sets the target, the reload and the number of
 * balls. The firing step spends those balls one by one, in the same frame and the following ones.
 * The two halves share only these counters and the target.
 */
#include "game/ships/aditional_canons.h"

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/log.h"
#include "game/core/now.h"
#include "game/ships/b_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/canon_ball.h"
#include "game/ships/shaking.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"

static const ComponentClass<AditionalCanons> registered("AditionalCanons");

namespace {

constexpr float Range = 7.5f, ConeDegrees = 7;
constexpr float AimTime = 2, BetweenBalls = 0.25f, ReloadTime = 10;
constexpr int PlayersSalvo = 4, OthersSalvo = 3;
constexpr int ChainShot = 1;  // among the kinds of balls

}  // namespace

void AditionalCanons::Fields(FieldList& f) {
  f.Shared("isDisabledAdditionalCannons", &isDisabledAdditionalCannons);
  f.Content("FrontCanons", &AditionalCanons::FrontCanons);
  f.Content("MyShootPoints", &AditionalCanons::MyShootPoints);
  f.Game("Reload", &AditionalCanons::Reload);
  f.Game("PrecisProc", &AditionalCanons::PrecisProc);
  f.Game("shoots", &AditionalCanons::shoots);
}

void AditionalCanons::OnFirstRun() {
  MyShip = Owner().GetAbove<Ship>();
  MyTeleg = Get<Telegraph>();
  MyTeleg->SetParams_Cone(Range, ConeDegrees);
}

void AditionalCanons::OnFrame() {
  // A defeated ship returns before the firing step, so balls left in her salvo stay unfired. Where
  // merely aiming is forbidden, a salvo already begun goes on.
  if (MyShip->DEFEATED) return StandDown();
  MayAim() ? Aim() : StandDown();
  if (shoots > 0) FireSalvo();
}

// ---- aiming

bool AditionalCanons::MayAim() const {
  return Now::Fight() && !isDisabledAdditionalCannons && !MyShip->is_Preview;
}

// So they are ready when a fight begins.
void AditionalCanons::StandDown() {
  MyTeleg->SetVisible(false);
  Reload = 0;
}

void AditionalCanons::Aim() {
  // The zone is shown just for the player's own ship and for the enemy nearest to him.
  bool concernsPlayer = MyShip->is_Me || (B_Core::MyShip && B_Core::MyShip->NearestEnemyShip == MyShip);
  MyTeleg->SetVisible(Reload <= 0 && concernsPlayer);
  if (Reload > 0) Reload -= Time::Frame();
  Ref<Ship> enemy = Reload > 0 ? nullptr : EnemyInCone();
  // Aim is not saved up: one frame without an enemy starts it again from 0.
  PrecisProc = enemy ? PrecisProc + Time::Frame() : 0;
  MyTeleg->aim = PrecisProc / AimTime;
  if (PrecisProc <= AimTime) return;

  TargetLinkSeconShoot = enemy;
  Reload = ReloadTime;
  // With SeconsShoot at 0 the first ball leaves in this very frame. Four balls then need three
  // pauses of 0.25, well within the reload of 10.
  PrecisProc = SeconsShoot = 0;
  shoots = MyShip->is_Me ? PlayersSalvo : OthersSalvo;
  MyTeleg->SetVisible(false);
}

// The chasers' zone has no owner and lists friends too. They fire past one of these, but not past two.
Ref<Ship> AditionalCanons::EnemyInCone() const {
  // Fractions count as hostile from a difference of 50: 10 and 60 are enemies, 10 and 40 are not.
  // The 0LL widens the sum before anything is subtracted. The first enemy decides, so if she is
  // spared the second is not tried.
  for (const Ref<Ship>& ship : {MyTeleg->MyTargets[0], MyTeleg->MyTargets[1]})
    if (ship && std::llabs(0LL + ship->FracIndex - MyShip->FracIndex) >= 50)
      return Spares(*ship) ? nullptr : ship;
  return {};
}

// The captain may want to board whoever has lost her sails.
bool AditionalCanons::Spares(const Ship& enemy) const { return MyShip->is_Me && BoardingRing::IsShown(enemy); }

// ---- firing

void AditionalCanons::FireSalvo() {
  if (!TargetLinkSeconShoot) {
    Log::OutError("TargetLinkSeconShoot is null");
    shoots = 0;
    return;
  }
  // Asked again before each ball, since her sails may go in the middle of a salvo.
  if (Spares(*TargetLinkSeconShoot)) return void(shoots = 0);
  SeconsShoot -= Time::Frame();
  if (SeconsShoot > 0) return;
  FireBall(*TargetLinkSeconShoot);
  SeconsShoot = BetweenBalls;
  // Counted down after the shot, so FireBall() still sees 1 for the last ball.
  if (--shoots == 0) TargetLinkSeconShoot = nullptr;
}

void AditionalCanons::FireBall(Ship& target) {
  const Template& kind = *B_Core::MySelf->AllSnarTypeList[ChainShot];
  CanonBall& ball = *CanonBall::Load(kind, *MyShip, TowarListLoad::FreeAmmoKnippel);
  // The last ball of a salvo is meant to miss: three of the player's four are aimed to hit, and
  // two of the others' three.
  shoots == 1 ? ball.AimToMiss(target) : ball.AimToHit(target);
  ball.Leave(MyShip->AnyPlaceOf(MyShootPoints)->Position(), {.heardInFullTo = 1.5f, .heardTo = 15});
  if (MyShip->is_Me) Shaking::ShakeRegular(2);
}
