// What artefacts do from frame to frame while they are at work, and where a crippled ship can be boarded.
// All ships come here in every frame, and most have nothing to do.

#include "engine/base/time.h"
#include "engine/scene/world.h"
#include "game/catalogue/tovar.h"
#include "game/core/chance.h"
#include "game/core/is_due.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/save/saves_manager.h"
#include "game/ships/artefacts/artefact_kind.h"
#include "game/ships/artefacts/deck_artefact.h"
#include "game/ships/artefacts/fx_tex_trans.h"
#include "game/ships/b_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/canon_ball.h"
#include "game/ships/prize.h"
#include "game/ships/shaking.h"
#include "game/ships/ship.h"
#include "game/ships/ship_rules.h"
#include "game/ships/v_anim_rotation.h"
#include "game/ships/v_light.h"
#include "game/ui/introductions.h"

namespace {

constexpr float Tick = 0.1f;

// ---- repair and reload

void Glow(const Ref<FxTexTrans>& aura, float paleness) {
  if (!aura) return;
  V_math::Fade(aura->GBcolors, paleness, 0.7f, false);
  aura->Sustain();
}

void GlowPale(Ship& ship) { Glow(ship.MyHealer, 1); }

void Mend(Ship& ship) {
  if (ship.case_HP < 0 || ship.DEFEATED) return;
  if (!ship.IsDrivenHere()) return;  // her own game tells what she has gained
  auto gain = [](int_z& points, int by, int most) { points.Set(std::min(CappedSum(points, by), most)); };
  gain(ship.case_HP, 7, ship.Max_HP_case);
  gain(ship.parus_HP, 5, ship.Max_HP_parus);
  gain(ship.team_HP, 2, ship.Max_HP_team);
  ship.OnMended();
  ship.RefreshShipDamageView();
}

void HurryGunners(Ship& ship) {
  Glow(ship.MyReload, 0);
  for (Broadside* side : {&ship.left, &ship.right}) side->Hurry(3);
}

// ---- the flame

void Scorch(Ship& ship) {
  constexpr float afterburn = 7.7f;
  if (!ship.FlameThisShip) return;
  Ship& victim = *ship.FlameThisShip;
  victim.DamageShip(4, 10, 10, ShipDamageType::Plain, true, ship.is_Me);
  victim.lastHitedBy = ship;
  victim.UnfireAuto = afterburn;
}

void AimFlame(Ship& ship) {
  if (!ship.FlameThisShip) return;
  Ship& victim = *ship.FlameThisShip;
  if (ship.FlameCache) ship.FlameCache->Get<DeckArtefact>()->AimAt(victim.Owner().Position());
  if (ship.is_Me || victim.is_Me) Shaking::ShakeRegular(4);
  if (ship.Artef_Flamethrow <= 0 && !victim.DEFEATED) victim.FireOnShip = true;
}

// ---- the magnet

void Catch(Ship& ship, CanonBall& ball) {
  if (ship.is_Me) {
    if (const Tovar* shot = ball.CanonTovar)
      SavesManager::Profile()->AddTovarUNIVERSAL(shot->_SysIndex, 1, SaveDataProfile::Hold, false, true);
    Shaking::ShakeRegular(3);
  }
  if (ship.MagnCache) {
    V_light::PutLight(ship.MagnCache->Position(), 0.35f, Chance::show.Range(8.0f, 11.0f),
                      V_light::colorCanonFire);
    ship.MagnCache->Get<DeckArtefact>()->Emit(5, 1, 1);
  }
  B_Core::MySelf->PutCatchCanonball(ball.Owner().Position());
  World::DestroyNow(Ref<Object>(ball.Owner()));
}

void CatchBalls(Ship& ship) {
  constexpr float reach = 1.1f;
  Vec3 here = ship.Owner().Position();
  for (CanonBall& ball : World::All<CanonBall>()) {
    Vec3 gap = ball.Owner().Position() - here;
    if (std::abs(gap.x) >= reach || std::abs(gap.z) >= reach) continue;
    // One that has struck in this frame is still found.
    if (ball.Owner_ != &ship && !ball.Owner().IsLeaving()) Catch(ship, ball);
  }
}

// ---- the rotor

void SpinRotor(Ship& ship) {
  if (ship.PropellerCache) V_math::Fade(ship.PropellerCache->SpeedZ, 1000, 36000, false);
}

// ---- all that runs down

struct Spell {
  ArtefactKind kind;
  float Ship::*timer;
  void (*work)(Ship&) = nullptr;  // in each frame, that in which it runs out too
  void (*act)(Ship&) = nullptr;   // ten times a second
  float pace = 1;
};

constexpr Spell Spells[] = {
    {ArtefactKind::Shield, &Ship::Artef_Shld},
    {ArtefactKind::Repair, &Ship::Artef_Heal, GlowPale, Mend},
    {ArtefactKind::Flamethrower, &Ship::Artef_Flamethrow, AimFlame, Scorch},
    {ArtefactKind::FastReload, &Ship::Artef_Reload, HurryGunners, nullptr, 1.2f},
    {ArtefactKind::Octopus, &Ship::Artef_Octo},
    {ArtefactKind::Kraken, &Ship::Artef_OctoKraken},
    {ArtefactKind::Meteor, &Ship::Artef_Meteor},
    {ArtefactKind::Lightning, &Ship::Artef_Flash},
    {ArtefactKind::Speed, &Ship::Artef_speedUP},
    {ArtefactKind::Magnet, &Ship::Artef_magnetto, CatchBalls},
    {ArtefactKind::Rotor, &Ship::Artef_Rotor, SpinRotor},
    {ArtefactKind::Freeze, &Ship::Artef_Freez},
    {ArtefactKind::Poison, &Ship::Artef_Poison},
};

void Run(Ship& ship, const Spell& spell, bool isTimeToAct) {
  float& left = ship.*spell.timer;
  left = std::max(left - spell.pace * Time::Frame(), 0.0f);
  if (isTimeToAct && spell.act) spell.act(ship);
  if (spell.work) spell.work(ship);
  if (left <= 0) ship.SetArtefactPFX_OFF(static_cast<int>(spell.kind));
}

void RunSpells(Ship& ship) {
  bool isTimeToAct = IsDue(ship.Artef_01_period, Tick);
  for (const Spell& spell : Spells)
    if (ship.*spell.timer > 0) Run(ship, spell, isTimeToAct);
}

// ---- boarding

bool IsAdrift(const Ship& ship) {
  // Of what another game drives only the points arrive.
  if (ship.IsDrivenHere()) return ship.debuf_P_freez;
  return ShipRules::IsBelow(ship.parus_HP, 0.15f, ship.Max_HP_parus);
}

// By the other one, who has to come there.
bool MayBeBoarded(const Ship& ship, const Ship& other) {
  if (Ship::isDisabledAbordage || ship.DEFEATED || ship.team_HP < 1) return false;
  if (ship.UnderAbordage || other.UnderAbordage) return false;
  if (!ship.IsEnemyOf(other) || (ship.is_Me && other.debuf_P_freez)) return false;
  if (ship.isBoardedElsewhere || BoardingRing::IsLeftToGuns(ship)) return false;
  if (!B_Core::MyShip || B_Core::MyShip->DEFEATED) return false;
  return !ship.IsNamed() && !Now::BoardingResult();
}

// On the side from which the boarders would come. The ring stays there until they are much nearer to the
// other side, or it would jump from under their bow.
void OfferBoarding(Ship& ship) {
  if (ship.IsTower || !ship.BoardingArea1 || !ship.BoardingArea2) return;
  Ref<Ship> other = ship.is_Me ? ship.NearestEnemyShip : B_Core::MyShip;
  if (!other || !MayBeBoarded(ship, *other)) return ship.HideBoardingAreas();
  // A newcomer hears of one thing at a time.
  bool isWanted = ship.is_Me || Prize::IsWanted(ship);
  if (!isWanted && !Introductions::MayTell(Topic::Boarding)) return ship.HideBoardingAreas();
  // He has heard of it once he has seen a ring: she may go down in the very moment in which it appears.
  if (BoardingRing::IsShown(ship)) Introductions::Meet(Topic::Boarding);
  auto distance = [from = other->Owner().Position()](const Ref<Object>& area) {
    return V_math::FindDistance3D_opt(area->Position(), from);
  };
  constexpr float muchNearer = 0.25f;  // of distances squared
  float toFirst = distance(ship.BoardingArea1), toSecond = distance(ship.BoardingArea2);
  if (ship.BoardingArea1->IsActive()) toFirst *= muchNearer;
  if (ship.BoardingArea2->IsActive()) toSecond *= muchNearer;
  ship.BoardingArea1->SetActive(toFirst <= toSecond);
  ship.BoardingArea2->SetActive(toFirst > toSecond);
}

}  // namespace

void Ship::UpdateArtefacts() {
  RunSpells(*this);
  if (IsAdrift(*this)) OfferBoarding(*this);
}
