// A volley: when it is fired, each ball is decided as a hit or a miss; then they leave the guns one by one.

#include <algorithm>

#include "engine/base/time.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/catalogue/tovar.h"
#include "game/core/chance.h"
#include "game/core/in_game_events.h"
#include "game/core/v_sound_music.h"
#include "game/core/whereabouts.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ships/aim.h"
#include "game/ships/b_core.h"
#include "game/ships/canon_ball.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/gunnery.h"
#include "game/ships/helm_state.h"
#include "game/ships/room_calls.h"
#include "game/ships/shaking.h"
#include "game/ships/ship.h"
#include "game/ships/ship_news.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_rules.h"
#include "game/ships/telegraph.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/v_notify.h"

namespace {

// ---- firing

struct FireOrder {
  // Held by reference, and Fire stores its address in Zalp_CANON_TOVAR, so the goods must outlive
  // the volley and not just this order.
  const Tovar& ammunition;
  float aimFactor;
  bool isRelayed;
  // As another player's game has worked them out.
  std::optional<float> precision;
  // Empty lets Fire ask BallsOf. A given 0 is kept as 0.
  std::optional<int> balls;
};

// Only for shots decided in this game; a repeated one needs no more than somebody aimed at.
bool HasEnemyInZone(const Ship& ship, const Broadside& side) {
  Ref<Ship> target = side.AimedAt();
  return target && !target->DEFEATED && ship.IsEnemyOf(*target);
}

// The ship's own men are aboard one of her targets.
bool WouldHitBoarders(const Ship& ship, const Broadside& side) {
  // UnderAbordage is tested first because unused slots of MyTargets are empty too: searching for
  // an empty reference would find one of those.
  return ship.UnderAbordage && std::ranges::count(side.Telegraph_->MyTargets, ship.UnderAbordage) > 0;
}

// The player cannot fire more than his hold has: with 12 guns and 5 balls he gets 5. Other ships
// have no stock to run out of, so their number comes from their parameters or, without these, from
// their shoot points.
int BallsOf(const Ship& ship, const Tovar& ammunition) {
  if (ship.is_Me)
    return std::min(FittedShip::__CanonsShootCount, SavesManager::Profile()->GetTowarCountUNIVERSAL(
                                                        ammunition._SysIndex, SaveDataProfile::Hold));
  return ship.ParamsLink ? ship.ParamsLink->Base_Shoot_count : ship.MyShootPointCount;
}

// Reads side.Zalp as the size of the volley, so it has to run before the first ball leaves and
// lowers it. The expected hits are a percentage of it: at a precision of 40, 12 balls give 4.8,
// which is saved as 5.
void CountInStatistics(const Broadside& side) {
  SaveDataStatistics& statistics = SavesManager::Profile()->statistics;
  const Tovar& ammunition = *side.Zalp_CANON_TOVAR;
  statistics.canonballsShoot.Add(side.Zalp);
  if (static_cast<ShipDamageType>(ammunition._damage_TYPE) == ShipDamageType::Poison)
    statistics.SNAKE_pois_canonb.Add(side.Zalp);
  if (ammunition._damage_parus > std::max(ammunition._damage_case, ammunition._damage_team))
    statistics.SPIDER_knipp_canonb.Add(side.Zalp);
  if (side.Band() == Gunnery::Far) statistics.HAWK_far_shoot.Add(side.Zalp);
  // Whatever its name says, saved games hold the hits that were to be expected here.
  statistics.canonballsMiss.Add(RoundEven(side.Zalp_Precission * static_cast<float>(side.Zalp) / 100));
}

// In broadsides, and what is none any more in balls.
std::string WhatIsLeft(const Tovar& ammunition, int balls) {
  // With 10 guns, 25 balls are told as 2 broadsides, while 7 make none and are told by name and
  // number. The max keeps a ship without guns from dividing by zero.
  auto words = [](std::string_view key) { return V_Localization::GetTextLang(key); };
  int broadsides = balls / std::max(FittedShip::__CanonsShootCount, 1);
  if (broadsides > 0) return FillPlaceholder(words("notf_few_shot"), 0, ToText(broadsides));
  std::string line = FillPlaceholder(words("named_number"), 0, words(ammunition._ID));
  return FillPlaceholder(line, 1, ToText(balls));
}

// In time to load another kind, or to get away.
void WarnOfLastShot(const Ship& ship, const Tovar& ammunition) {
  constexpr int few = 3;
  // Spend takes a ball from the hold only when it leaves, so those still waiting on both sides are
  // in the hold's count and have to come off: 30 in the hold with 10 waiting on each side leave
  // 10.
  int left = SavesManager::Profile()->GetTowarCountUNIVERSAL(ammunition._SysIndex, SaveDataProfile::Hold) -
             ship.left.Zalp - ship.right.Zalp;
  // With 10 guns he is warned from 30 balls down to 1. At none he is not: Spend tells of that when
  // the last one goes.
  if (left < 1 || left > few * FittedShip::__CanonsShootCount) return;
  V_Notify::AddNotify({.view = GoodsPictures::GetIconTovar(&ammunition),
                       .HideTime = 4,
                       .ReplaceSame = true,
                       .text = WhatIsLeft(ammunition, left),
                       .ColorRed = true});
}

void NotePlayersVolley(const Ship& ship, const Broadside& side) {
  HelmState::NoShootsYet = false;
  B_Core::MySelf->PutTeamScreem(ship.Owner().Position());
  CountInStatistics(side);
  WarnOfLastShot(ship, *side.Zalp_CANON_TOVAR);
}

void RingAlarm(const Ship& player) {
  constexpr float pause = 7;
  // Several ships that fire at the player within the pause ring the bell once.
  if (B_Core::AlarmBellT > 0) return;
  B_Core::AlarmBellT = pause;
  V_Sound_Music::PlayClipAt(B_Core::MySelf->AlarmBell, player.Owner().Position(),
                            Chance::show.Range(0.18f, 0.23f), 3, 20);
}

void Relay(const Ship& ship, const Broadside& side, const Ship& target) {
  // Also keeps the percentage below from dividing by zero.
  if (side.Zalp < 1) return;
  auto send = side.isLeft ? RoomCalls::ShootRPC_call_Left : RoomCalls::ShootRPC_call_Right;
  // The share of hits as drawn, not the precision they were drawn with: 3 hits among 12 balls are
  // sent as 25.
  float hits = 100.0f * static_cast<float>(side.Hits()) / static_cast<float>(side.Zalp);
  send(ship.UniqueID, target.UniqueID, side.Zalp_CANON_TOVAR->_SysIndex, side.Band(), hits, side.Zalp);
}

// Balls leave from the end of the list.
void LetFirstHitTell(const Broadside& side, int damage) {
  // Searched from the back, so that the damage of the whole volley goes to the hit that leaves
  // first: with hits at places 1 and 3 of five, the ball at 3 carries it. If all miss, none does.
  auto hits = [](const Ref<CanonBall>& ball) { return !ball->ToWater; };
  auto first = std::find_if(side.canonBalls.rbegin(), side.canonBalls.rend(), hits);
  if (first != side.canonBalls.rend()) (*first)->volleysDamage = damage;
}

// The side must be aiming at somebody, which CTRL_Shoot checks. Zalp, the kind and the precision
// are set first because the player's notes read them; the balls are filled before LetFirstHitTell
// looks for a hit among them.
void Fire(Ship& ship, Broadside& side, const FireOrder& order) {
  Ship& target = *side.AimedAt();
  side.Target = target.Owner();
  // Zalp falls with each ball that leaves. ZalpMAX keeps the size of the volley, from which
  // ReleaseVolley takes its pace and DeckGunFor the number of balls gone.
  side.Zalp = side.ZalpMAX = order.balls.value_or(BallsOf(ship, order.ammunition));
  side.Zalp_CANON_TOVAR = &order.ammunition;
  side.Zalp_Precission =
      order.precision.value_or(Aim::PrecisionOn(ship, target, side.Band(), order.aimFactor));

  if (ship.is_Me) NotePlayersVolley(ship, side);
  if (target.is_Me) RingAlarm(target);

  int damage = 0;
  ship.FillCanonBalls(side.canonBalls, side.Zalp, side.Zalp_Precission, order.ammunition, target, damage);
  if (order.isRelayed) Relay(ship, side, target);
  if (!ship.is_Me) return;
  LetFirstHitTell(side, damage);
  HelmState::ballsFired += side.ZalpMAX;
  HelmState::ballsHit += side.Hits();
}

// ---- releasing

// The helm has loaded another kind by now, if there is one.
std::string WhatIsLeftAfter(const Tovar& ammunition) {
  const Tovar* next = HelmState::SelectedAmunition;
  if (!next || next == &ammunition) return "notf_empty";
  return FillPlaceholder(V_Localization::GetTextLang("notf_next_shot"), 0,
                         V_Localization::GetTextLang(next->_ID));
}

// False when the hold has no more of it.
bool Spend(Ship& ship, const Tovar& ammunition) {
  SaveDataProfile& profile = *SavesManager::Profile();
  // A refusal has taken nothing from the hold, and ReleaseBall then ends the volley without firing
  // this ball.
  if (!profile.DecTowarUNIVERSAL(ammunition._SysIndex, 1, SaveDataProfile::Hold)) return false;
  // Raised before the notice is written, since WhatIsLeftAfter reads what the helm has selected by
  // then.
  ShipNews::AmmunitionSpent.Raise();
  if (profile.GetTowarCountUNIVERSAL(ammunition._SysIndex, SaveDataProfile::Hold) > 0) return true;

  V_Notify::AddNotify({.view = GoodsPictures::GetIconTovar(&ammunition),
                       .HideTime = 7,
                       .ReplaceSame = true,
                       .text = WhatIsLeftAfter(ammunition),
                       .ColorRed = true});
  // The ball just paid for still flies, hence true below; the rest of this kind, on either side,
  // has nothing left to be paid with.
  for (Broadside* side : {&ship.left, &ship.right})
    if (side->Zalp_CANON_TOVAR == &ammunition) side->Zalp = 0;
  return true;
}

Vec3 AnyMuzzle(const Ship& ship, const Broadside& side) {
  if (!ship.HasGuns()) return ship.Owner().Position();
  // The left side's muzzles come first among the children, the right side's start at
  // MyShootPointCount: at 6 with six a side.
  int first = side.isLeft ? 0 : ship.MyShootPointCount;
  return ship.MyShootPoints->Child(first + Chance::gunnery.Range(0, ship.MyShootPointCount))->Position();
}

// The guns that a captain sees from his deck fire the first balls, one each.
std::optional<int> DeckGunFor(const Ship& ship, const Broadside& side) {
  // Here the right side's guns come first and the left side's after them, the other way round than
  // in AnyMuzzle. ReleaseBall has already lowered Zalp, so the first of 10 balls finds 9 and
  // counts 0 gone. With 4 guns a side it gets gun 0 on the right or gun 4 on the left; the fifth
  // ball gets none.
  int guns = std::min(ship.Canons.Count(), ship.ShootPoint.Count()) / 2;
  int gone = side.ZalpMAX - 1 - side.Zalp;
  if (!ship.is_Me || !Whereabouts::DeckView() || gone >= guns) return {};
  return (side.isLeft ? guns : 0) + gone;
}

// Not every ball is heard and has its smoke, and the player's more of them than others.
Discharge DischargeOf(const Ship& ship, const Broadside& side, bool isDeckGun) {
  // Reckoned from the balls still waiting. Of 12 balls that no deck gun fires, the player's are
  // heard 6 times and smoke 8 times, another ship's 4 and 6 times.
  bool isOdd = side.Zalp % 2 == 1, isThird = side.Zalp % 3 == 1;
  Discharge discharge;
  discharge.isHeard = isDeckGun || (ship.is_Me ? isOdd : isThird);
  discharge.smokes = isDeckGun || (ship.is_Me ? !isThird : isOdd);
  return discharge;
}

void ReleaseBall(Ship& ship, Broadside& side) {
  constexpr float recoil = -0.54f;
  // Lowered even if the ball turns out to be gone, otherwise the loops that call this would not
  // end.
  --side.Zalp;
  Ref<CanonBall> ball = side.CurrentBall();
  if (!ball) return;
  // Gun and discharge are settled before Spend, which can set Zalp to 0 and so would change both.
  std::optional<int> gun = DeckGunFor(ship, side);
  Discharge discharge = DischargeOf(ship, side, gun.has_value());
  if (ship.is_Me && !Spend(ship, *side.Zalp_CANON_TOVAR)) return void(side.Zalp = 0);
  // A lighter hold may have put another ship in the place of this one, and its balls went with it.
  if (!ball) return void(side.Zalp = 0);

  // Only a deck gun is thrown back; a ball without one leaves from a muzzle picked by chance.
  if (gun) ship.Otbros[*gun] = recoil;
  ball->Leave(gun ? ship.ShootPoint[*gun]->Position() : AnyMuzzle(ship, side), discharge);
  if (ship.is_Me) Shaking::ShakeRegular(3);
}

}  // namespace

// Returns 1 if the left side has fired, -1 for the right and 0 for none; when both fire, the right
// one is told. A negative MultiplayerPrecission means a shot of this game's own, and a ShootCount
// of -1 leaves the number to BallsOf.
int Ship::CTRL_Shoot(const Tovar& CanonTovar, bool LeftBort, bool RightBort, float Prec_mul,
                     bool SendMultiplayer, float MultiplayerPrecission, int ShootCount) {
  if (is_Me) ShipNews::FireOrdered.Raise();
  const List<Asset<Template>>& kinds = B_Core::MySelf->AllSnarTypeList;
  // The goods' index picks the template of the ball, so goods that have none are refused before
  // anything is changed.
  if (CanonTovar._UnvrsalSysIndex < 0 || CanonTovar._UnvrsalSysIndex >= kinds.Count()) return 0;
  // Has to be set before Fire, because FillCanonBalls loads each ball from it.
  CanonBall_pref = kinds[CanonTovar._UnvrsalSysIndex];

  FireOrder order{CanonTovar, Prec_mul, SendMultiplayer, {}, {}};
  bool isRepeated = MultiplayerPrecission >= 0;
  if (isRepeated) order.precision = MultiplayerPrecission;
  if (ShootCount != -1) order.balls = ShootCount;

  int fired = 0;
  for (Broadside* side : {&left, &right}) {
    if (!(side->isLeft ? LeftBort : RightBort)) continue;
    // Whom another player has fired at needs not be an enemy in this game.
    if (isRepeated ? !side->AimedAt() : !HasEnemyInZone(*this, *side)) continue;
    side->telegrCulldown = Broadside::ZoneCulldown;
    if (WouldHitBoarders(*this, *side)) return 0;
    // No gun is loaded before it has fired.
    while (side->Zalp > 0 && side->Target) ReleaseBall(*this, *side);
    // Fire overwrites the side's target, kind and count, and FillCanonBalls destroys balls that
    // have not left. That is why those still waiting were released just before.
    Fire(*this, *side, order);
    fired = side->isLeft ? 1 : -1;
  }
  if (is_Me) InGameEventManager::SendEvent(InGameEvents::OnPlayerShoot);
  return fired;
}

void Ship::FillCanonBalls(List<Ref<CanonBall>>& canonBallsCollection, int zalpCount, float zalpPrecission,
                          const Tovar& canonTovar, Ship& target, int& damageDeal) {
  // Those in the air fly on.
  for (const Ref<CanonBall>& ball : canonBallsCollection)
    if (ball && !ball->Owner().IsActive()) World::Destroy(Ref<Object>(ball->Owner()));
  // Drops only the references: balls that are active were not destroyed above and no longer belong
  // to the list.
  canonBallsCollection.clear();
  damageDeal = 0;

  // One chance for the whole volley, but each ball draws for itself. At 35, a draw of 60 misses
  // and one of 20 hits.
  float chance = Gunnery::HitChance(zalpPrecission, is_Me && target.Spoted_weak_areas, BlindTimer > 0);
  for (int i = 0; i < zalpCount; ++i) {
    CanonBall& ball =
        *canonBallsCollection.emplace_back(CanonBall::Load(*CanonBall_pref, *this, &canonTovar));
    if (Chance::gunnery.Range(0.0f, 100.0f) > chance) {
      ball.AimToMiss(target);
    } else {
      ball.AimToHit(target);
      damageDeal += target.GetDmgCaseWithDefence(ball.DamageCase());
    }
  }
  // Hits beyond what the hull can lose are not told: with 500 left and 420 reckoned after the
  // volley, at most 80. A tower's sum stays as it is.
  if (!target.IsTower)
    damageDeal = std::min(damageDeal, target.case_HP.Get() - Aim::HullAfterVolley(target, &canonTovar));
}

void Ship::ReleaseVolley(Broadside& side) {
  // More guns hurry, or great ships would still be firing when they are loaded again.
  constexpr float unhurried = 20;
  // The pause does not run down while nothing waits to be fired.
  if (side.Zalp <= 0 || !side.Target) return;
  side.ReloadBetweenSame -= Time::Frame();
  while (side.Zalp > 0 && side.ReloadBetweenSame < 0) {
    // Added to what is left instead of replacing it, so a long frame releases several balls and
    // the pace does not hang on the frame rate. A volley of 40 halves the pauses to between 0.02
    // and 0.08 seconds; up to 20 balls they stay whole.
    side.ReloadBetweenSame +=
        Chance::gunnery.Range(0.04f, 0.16f) * std::min(unhurried / static_cast<float>(side.ZalpMAX), 1.0f);
    ReleaseBall(*this, side);
  }
}
