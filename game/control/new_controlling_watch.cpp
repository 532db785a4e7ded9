// What is done at sea from frame to frame and from time to time: the look-out for enemies and for a boarding,
// and the coming and going of other ships.

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/app/fresh_start.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/scene/world.h"
#include "game/catalogue/tovar.h"
#include "game/control/auto_camera.h"
#include "game/control/grapples.h"
#include "game/control/new_controlling.h"
#include "game/control/v_camera.h"
#include "game/control/v_input.h"
#include "game/core/is_due.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/onfoot/boarding_crews.h"
#include "game/onfoot/explore.h"
#include "game/save/saves_manager.h"
#include "game/ships/aim.h"
#include "game/ships/b_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ships/prize.h"
#include "game/ships/readiness.h"
#include "game/ships/sea_room.h"
#include "game/ships/ship.h"
#include "game/ships/ship_rules.h"
#include "game/ships/ship_search.h"
#include "game/ui/in_front.h"
#include "game/ui/v_black_screen.h"
#include "game/world/new_global_map.h"

namespace {

// Distances, squared.
constexpr float Alongside = 0.3f, Near = 400;

void RunCinematicView() {
  if (NewControlling::cinematic_culldown > 0) NewControlling::cinematic_culldown -= Time::Frame();
  float& left = NewControlling::cinematic;
  if (left <= 0) return;
  left -= Time::Frame();
  // The view shows the guns first, and then turns after their balls.
  V_camera& rig = *V_camera::CurCamera;
  rig.Rot_As_Fallow_Active = left < 1.95f && rig.Rot_As_Fallow_object;
  if (left <= 0) Auto_camera::OffRakurs();
}

// ---- boarding

bool CanFight(const Ship& ship) { return ship.case_HP > 0 && ship.team_HP > 0; }

// Squared, from whoever would come over to the place beside the other ship. When both offer one, the enemy's
// counts.
float WayOver(const Ship& mine, const Ship& enemy) {
  constexpr float never = std::numeric_limits<float>::max();
  if (mine.DEFEATED || enemy.DEFEATED || enemy.BoardedOnce || enemy.UnderAbordage) return never;
  if (enemy.isBoardedElsewhere) return never;
  if (BoardingRing::IsShown(enemy) && CanFight(mine)) return BoardingRing::WayTo(enemy, mine);
  return BoardingRing::IsShown(mine) && !enemy.IsCaptains() ? BoardingRing::WayTo(mine, enemy) : never;
}

// Whoever only passes a prize throws none before he lies alongside.
bool IsGrappled(const Ship& mine, const Ship& enemy) {
  bool areOurs = BoardingRing::IsShown(enemy);
  bool isBound = HelmState::BoundFor && HelmState::BoundFor->IsBelow(enemy.Owner());
  float reach = areOurs && !isBound ? 0 : BoardingRing::HowFarMenThrow(areOurs ? mine : enemy);
  return WayOver(mine, enemy) < std::max(reach * reach, Alongside);
}

// The nearest one, or another one in whose ring he lies.
Ref<Ship> GrappledEnemy(const Ship& mine) {
  if (IsGrappled(mine, *mine.NearestEnemyShip)) return mine.NearestEnemyShip;
  auto isGrappled = [&](const Ref<Ship>& ship) {
    return ship && ship->IsEnemy() && BoardingRing::IsShown(*ship) && IsGrappled(mine, *ship);
  };
  auto found = std::ranges::find_if(Ship::ShipsArray, isGrappled);
  return found == Ship::ShipsArray.end() ? nullptr : *found;
}

// Close by, he may have her on one bow and her ring on the other: whoever turns to either wants her.
bool TurnsAwayFromRing(const Object& ring, const Ship& mine) {
  return TurnsAwayFrom(mine, ring.Position()) &&
         TurnsAwayFrom(mine, ring.GetAbove<Ship>()->Owner().Position());
}

float turnAway = 0;  // the rudder with which he has turned away from a ring
const FreshStart freshRudder([] { turnAway = 0; });

// Until he lets go of the rudder: meanwhile she may come to lie on his other side.
bool KeepsAwayFrom(const Ref<Object>& ring, const Ship& mine) {
  float rudder = mine.Ship_RotationChange;
  if (!ring || std::abs(rudder) < SteadyRudder) turnAway = 0;
  if (ring && TurnsAwayFromRing(*ring, mine)) turnAway = rudder;
  return turnAway * rudder > 0;
}

// Whoever goes round a wreck to fire at her does so as soon as he can.
bool HoldsFire(const Ship& mine) {
  constexpr float longEnough = 4;
  return std::min(mine.left.AUTO_reload, mine.right.AUTO_reload) > Ship::PlayersReloadTime() + longEnough;
}

// Whoever only fires at her keeps farther off, or goes on with what sinks her.
bool ComesAlongside(const Object& ring, const Ship& mine) {
  constexpr float close = 0.75f;  // of a throw
  const Tovar* shot = HelmState::SelectedAmunition;
  const bool sinksHer = shot && shot->_damage_case > std::max(shot->_damage_parus, shot->_damage_team);
  if (sinksHer && !HoldsFire(mine)) return false;
  return (ring.Position() - mine.Owner().Position()).Length() < close * BoardingRing::HowFarMenThrow(mine);
}

// Whoever steers by hand heads for the ring, comes alongside, or takes in sail beside it. Whom he has to
// board he wants as long as he does not turn away. With neither canvas nor shot nothing else is left to do.
bool WantsInto(const Object& ring, const Ship& mine) {
  if (mine.Ship_TargetSpeed == 0 || (mine.debuf_P_freez && Readiness::Shot() == 0)) return true;
  if (TurnsAwayFromRing(ring, mine)) return false;
  const Ship& prize = *ring.GetAbove<Ship>();
  bool isThinned = BoardingRing::IsCrewThinned(prize), wouldLose = BoardingCrews::WouldBeat(mine, prize);
  if (Prize::IsWanted(prize) && !isThinned) return true;
  if (wouldLose) return false;
  Vec3 way = mine.Owner().ToLocal(ring.Position());
  float rudder = mine.Ship_RotationChange, ahead = -way.z, aside = std::abs(way.x);
  // Nobody is drawn by chance away from another one whom he fights.
  const Ref<Ship>& opponent = HelmState::Opponent;
  bool fightsAnother = opponent && !BoardingRing::IsShown(*opponent);
  if (isThinned || fightsAnother) return ahead > 2 * aside && std::abs(rudder) < SteadyRudder;
  if (ComesAlongside(ring, mine)) return true;
  bool turnsThere = way.x > 0 ? rudder < 0 : rudder > 0, isUnderFullSail = mine.Ship_TargetSpeed == 1;
  return ahead > 2 * aside || (turnsThere && (HoldsFire(mine) || ahead > (isUnderFullSail ? aside : 0)));
}

// Whoever has loaded what thins out a crew wants to do so, while they might still beat his.
bool ThinsThemOut(const Ship& mine, const Ship& enemy) {
  const Tovar* shot = HelmState::SelectedAmunition;
  bool isForCrew = shot && shot->_damage_team > std::max(shot->_damage_case, shot->_damage_parus);
  return isForCrew && !HoldsFire(mine) && BoardingCrews::MightBeat(mine, enemy);
}

// Nobody slips into a fight that he would lose, or has yet to make easier: he taps the ring, or takes in sail
// beside it.
bool SlipsIntoHardFight(const Ship& mine, const Ship& enemy) {
  return BoardingRing::IsShown(enemy) && !HelmState::BoundFor && mine.Ship_TargetSpeed > 0 &&
         (ThinsThemOut(mine, enemy) ||
          (!Prize::IsWanted(enemy) && BoardingCrews::WouldBeat(mine, enemy)));
}

// Whoever is on his way to another place, or steers away from a prize, does not board her, however close he
// still is.
bool StaysAtSea(const Ship& mine, const Ship& enemy) {
  return BoardingRing::IsShown(enemy) && !HelmState::BoundFor &&
         (NewControlling::PointTarget || TurnsAwayFrom(mine, enemy.Owner().Position()));
}

void CheckBoarding(Ship& mine) {
  if (mine.UnderAbordage || !mine.NearestEnemyShip) return Grapples::LetGo();
  Ship& nearest = *mine.NearestEnemyShip;
  // Who was boarded and let go has had enough. Where a hull or a crew is gone, that ship's own frame decides.
  if (nearest.BoardedOnce && nearest.IsDrivenHere() && CanFight(mine) && CanFight(nearest))
    nearest.DEFEATED = true;
  Ref<Ship> enemy = Ship::isDisabledAbordage ? nullptr : GrappledEnemy(mine);
  if (!enemy || SlipsIntoHardFight(mine, *enemy) || StaysAtSea(mine, *enemy)) return Grapples::LetGo();
  Grapples::Throw(*enemy, BoardingRing::IsShown(*enemy));
  // Nobody boards behind a page that has just opened.
  if (!Grapples::HaveHeld() || WayOver(mine, *enemy) >= Alongside || Now::Result()) return;
  if (!enemy->IsDrivenHere()) enemy->TakeHelm();
  mine.UnderAbordage = enemy;
  enemy->UnderAbordage = enemy->lastHitedBy = mine;
  enemy->BoardedOnce = true;
  BoardingRing::NoteBoarding();
  V_blackScreen::CallBlackScreen(Explore::InitBoarding);
}

// Where both lie adrift, neither could end it: his men set what is left of the canvas.
void RigJurySails(Ship& mine, const Ship& enemy) {
  constexpr float inHalfSecond = 0.004f;
  if (!mine.debuf_P_freez || !enemy.debuf_P_freez || mine.UnderAbordage || mine.DEFEATED) return;
  mine.parus_HP.Add(std::max(ShipRules::PartOf(inHalfSecond, mine.Max_HP_parus), 1));
  mine.OnMended();
}

// ---- other ships

Ref<Ship> NearestEnemy(Ship& mine, bool withTowers, float within) {
  mine.FindNearesShip(withTowers, within, false, true);
  return mine.NearestEnemyShip;
}

constexpr float Drifted = 28 * 28;
double lastNear = 0;  // in game time, when he was not far from whom he fights
const FreshStart freshWatch([] { lastNear = 0; });

float SquaredWayTo(const Ship& enemy) {
  return (enemy.Owner().Position() - B_Core::MyShip->Owner().Position()).LengthSquared();
}

// A bottled gale has carried her off, or him: she will be back, and so will a beast. To a fort he comes back
// himself.
bool IsBlownAway(const Ship& enemy) {
  constexpr double longEnough = 8;  // seconds
  bool isMoored = enemy.IsTower && enemy.HasGuns() && !IsOfAttackedFort(enemy);
  bool fightsOn = !enemy.DEFEATED && !enemy.ESC_SURREND && enemy.IsEnemy() && !isMoored;
  return fightsOn && Time::Game() - lastNear < longEnough && SquaredWayTo(enemy) < NewControlling::InSight;
}

// Both have only drifted apart: the fight goes on, unless the captain runs. From a tower that he has hit he
// may only sail off to load, and to come about for his next broadside.
Ref<Ship> EnemyAfar(Ship& mine) {
  Ref<Ship> fought = NewControlling::EnemyInAGR;
  if (!fought) return {};
  Ref<Ship> tower = AttackedTower(Drifted);
  if (NewControlling::singletone->IsRunning()) return tower;
  mine.FindNearesShip(false, Drifted, false, false);
  if (mine.NearestEnemyShip) return mine.NearestEnemyShip;
  return !tower && IsBlownAway(*fought) ? fought : tower;
}

// Who has given up, and is out of reach of the captain's guns, may go, unless she lies there to be boarded
// while they still fight. A wreck that his men leave to the guns is no less his, if nobody else comes. She
// counts again when he has clearly come nearer.
Ref<Ship> EnemyToFight(Ship& mine) {
  Ref<Ship> nearest = NearestEnemy(mine, true, Ship::searchRadius());
  if (!nearest) return EnemyAfar(mine);
  bool isPrize = NewControlling::EnemyInAGR && BoardingRing::IsShown(*nearest);
  if (!nearest->ESC_SURREND || isPrize) return nearest;
  constexpr float clearly = 0.9f;
  float reach = Aim::ReachOf(mine);
  if (nearest != NewControlling::EnemyInAGR) reach *= clearly;
  if (mine.NearestEnemyShip_dst < reach * reach) return nearest;
  mine.FindNearesShip(true, Ship::searchRadius(), false, false);
  if (Ref<Ship> other = mine.NearestEnemyShip ? mine.NearestEnemyShip : EnemyAfar(mine)) return other;
  return NewControlling::EnemyInAGR && nearest->debuf_P_freez ? nearest : nullptr;
}

// Whoever has given up hides nobody who still comes.
Ref<Ship> EnemyInSight(Ship& mine) {
  mine.FindNearesShip(false, NewControlling::InSight, false, false);
  return mine.NearestEnemyShip ? mine.NearestEnemyShip : NearestEnemy(mine, false, NewControlling::InSight);
}

bool IsSeenByOtherPlayer(const Vec3& place) {
  return std::ranges::any_of(Ship::MapShipsArray, [&](const Ref<Object>& marker) {
    if (!marker) return false;
    Vec3 player = NewGlobalMap::ToWorld(marker->Position());
    return V_math::FindDistance2D_opt(player.x, player.z, place.x, place.z) < NewControlling::InSight;
  });
}

void CullFarShip(const Ship& mine) {
  Ref<Object> far = mine.FindFarShip(NewControlling::OutOfSight);
  if (far && far->Get<Ship>()->is_AI && !IsSeenByOtherPlayer(far->Position())) World::Destroy(far);
}

}  // namespace

// Once the men have thrown their grapples he may run past: he is bound for her until he turns away, or is
// well away.
Ref<Object> NewControlling::RingHeadedFor() const {
  if (!Now::Fight()) return {};
  const Ship& mine = *B_Core::MyShip;
  Vec3 here = mine.Owner().Position();
  float reach = BoardingRing::HowFarMenThrow(mine);
  Ref<Object> ring = BoardingRing::NearestTo(here, reach);
  if (KeepsAwayFrom(ring, mine)) return {};
  if (ring && WantsInto(*ring, mine)) return ring;
  if (!BoundFor || TurnsAwayFromRing(*BoundFor, mine)) return {};
  ring = BoardingRing::NearestTo(here, reach + BoardingRing::WayBack);
  return ring && ring->GetAbove<Ship>() == BoundFor->GetAbove<Ship>() ? ring : nullptr;
}

void NewControlling::UpdateMyShip() {
  ShowSails();
  ShowSpeed();
  if (SoundScreamBlock > 0) SoundScreamBlock -= Time::Frame();
  LookForLoot();
  B_Core::MyShip->ShootPrecission_z = static_cast<float>(FittedShip::__ShootZone_Precis);
  ShowRudder();
  LowerSpyglassOnClick();
  ShowArtefactPower();
  ShowReloadAndAim();
  RunCinematicView();
  if (IsDue(timer05, 0.5f)) Update2PerSec();
  if (IsDue(timer01, 0.1f)) CheckBoarding(*B_Core::MyShip);
}

void NewControlling::ShowArtefactPower() {
  if (FittedShip::ActiveArtefacts == -1) return;
  ArtefactPower->SetValue(
      V_math::Share(SavesManager::Profile()->currentArtefactPower, FittedShip::__ArtefMagicMax));
}

void NewControlling::LookForLoot() {
  CheckPickUp -= Time::Frame();
  if (CheckPickUp >= 0) return;
  CheckPickUp = 0.5f;
  ProcessPickup();
}

void NewControlling::LowerSpyglassOnClick() {
  if (zoom && BlockUnzoomOneFrame == 0 && (V_input::Click[0] || Commands::KeyWentDown(Command::Spyglass))) {
    if (!InFront::Holds(InFront::Orders)) SetZoom(false);
  }
  if (BlockUnzoomOneFrame > 0) --BlockUnzoomOneFrame;
}

void NewControlling::Update2PerSec() {
  bool wasAtPeace = !EnemyInAGR;
  EnemyInAGR = EnemyToFight(*B_Core::MyShip);
  if (wasAtPeace && EnemyInAGR) ShootRotationL = ShootRotationR = 0;
  if (!EnemyInAGR) BoardingRing::NoteFightIsOver();
  SetSailAgain();
  if (EnemyInAGR) {
    if (SquaredWayTo(*EnemyInAGR) < Drifted) lastNear = Time::Game();
    RigJurySails(*B_Core::MyShip, *EnemyInAGR);
    EnemyMet.Raise();
    for (int entry = 0; entry < CamShipLink.Count(); ++entry) ShowCamHP(entry);
  }

  Ship& mine = *B_Core::MyShip;
  EnemyInVISION = EnemyInSight(mine);
  // The ship remembers what it has found last: this is the one that it may board.
  NearestEnemy(mine, false, Near);
  CullFarShip(mine);
  LookedAround.Raise();
  // Nobody hurries past what needs his eyes.
  bool isBusy = zoom || EnemyInAGR || ColossusAttack::AttackCount > 0 || Now::Town();
  if (isBusy && V_Core::UserSlowMo > 1) V_Core::SetSlowMo(1);
}
