// What goes on after a hit: blindness, poison and fire. They bite ten times a second.

#include <algorithm>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/picture/particles.h"
#include "engine/scene/object.h"
#include "engine/sound/source.h"
#include "game/core/is_due.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/core/weather.h"
#include "game/loc/v_localization.h"
#include "game/ships/b_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/held_fire.h"
#include "game/ships/pfx_officers.h"
#include "game/ships/prize.h"
#include "game/ships/ship.h"
#include "game/ships/ship_rules.h"
#include "game/ui/v_notify.h"

namespace {

constexpr float Tick = 0.1f;

void ShowCountdown(Asset<Sprite> V_Notify::*icon, float seconds) {
  // What is over brings no toast down any more; the one that shows it leaves by itself. A wreck burns unread.
  if (seconds <= 0 || Now::Defeated()) return;
  int told = std::max(RoundEven(seconds), 1);
  V_Notify::AddNotify({.view = *V_Notify::singletone.*icon,
                       .HideTime = seconds,
                       .ReplaceSame = true,
                       .text = ToText(told) + " " + V_Localization::GetTextLang("sec"),
                       .ColorRed = true});
}

// ---- blindness and poison

// Tells whether it has lasted through this tick. A ship that cannot show it does not get it.
bool WearOff(const Ship& ship, float& seconds, const Ref<ParticleSystem>& effect,
             Asset<Sprite> V_Notify::*icon) {
  if (!effect) seconds = 0;
  if (seconds <= 0) {
    if (effect) effect->emits = false;
    return false;
  }
  seconds -= Tick;
  effect->emits = seconds > 0;
  if (ship.is_Me) ShowCountdown(icon, seconds);
  return true;
}

void KillByPoison(Ship& ship) {
  ship.team_HP.Add(-1);
  if (ShipRules::IsBelow(ship.team_HP, ShipRules::LastOfCrew, ship.Max_HP_team))
    ship.team_HP.Set(ShipRules::PartOf(ShipRules::LastOfCrew, ship.Max_HP_team));
}

// ---- what else needs no more than ten looks a second

// The computer's ships of this faction never tire of using a pair of these.
void HurryTwinArtefacts(Ship& ship) {
  constexpr int faction = 3, kind = 6;
  if (!ship.is_AI || ship.FracIndex != faction) return;
  if (ship.ArtefactOnBoard[0] != kind || ship.ArtefactOnBoard[1] != kind) return;
  ship.ArtefUseCount = 3;
  ship.ArtefUseTimer -= 0.37f;
}

bool IsLastEnemy(const Ship& ship) {
  return std::ranges::none_of(Ship::ShipsArray, [&](const Ref<Ship>& other) {
    return other && other != &ship && other->IsEnemy() && !other->DEFEATED && !other->ESC_SURREND;
  });
}

// Nobody has to come about for a wreck: the last one that can neither sail nor fight for long goes down by
// herself, unless he wants her deck. Where it can be had he has time to make up his mind.
void TakeInWater(Ship& ship) {
  constexpr float nearlySunk = 0.2f, patience = 20;
  bool isWreck = ship.is_AI && ship.IsEnemy() && ship.wasHitByPlayer && ship.debuf_P_freez &&
                 ShipRules::IsBelow(ship.case_HP, nearlySunk, ship.Max_HP_case);
  if (!isWreck || ship.DEFEATED || ship.UnderAbordage || !IsLastEnemy(ship)) return;
  if (Prize::IsWanted(ship) || BoardingRing::IsAboutToBoard(ship) || IsVictoryHeld()) return;
  if (BoardingRing::IsShown(ship) && (ship.waitsAsPrize += Tick) < patience) return;
  ship.case_HP.Add(-1);
  ship.RefreshShipDamageView();
}

void ShowFiguresWhenNear(const Ship& ship) {
  constexpr float sight = 50;
  Ref<Camera> eye = Camera::Main();
  if (!ship.Officers1 || !ship.AllowOffixerSprite || !eye) return;
  Vec3 away = ship.Owner().Position() - eye->Owner().Position();
  bool isManned = !ship.is_Me || ship.Max_HP_team != 0;
  ship.Officers1->Owner().SetActive(isManned && away.LengthSquared() < sight * sight);
}

// ---- fire

void CountDownFire(Ship& ship) {
  if (ship.UnfireAuto <= 0) return;
  ship.UnfireAuto -= Time::Frame();
  if (ship.UnfireAuto <= 0) ship.FireOnShip = false;
  if (!ship.is_Me || RoundEven(ship.UnfireAuto) == ship.UnfireInt) return;
  ship.UnfireInt = RoundEven(ship.UnfireAuto);
  ShowCountdown(&V_Notify::Fire, ship.UnfireAuto);
}

void Burn(Ship& ship, bool bites) {
  if (!ship.IsFireOnShip) ship.CatchFire(ship.UnfireAuto > 0 ? ship.UnfireAuto : Weather::WEA_FireTime);
  if (!bites) return;
  if (Now::Map())
    ship.UnfireAuto = 0.01f;
  else
    ship.DamageShip(2, 2, 2, ShipDamageType::Plain, true, false);
}

void DieAway(SoundSource& sound) {
  V_math::Fade(sound.volume, 0, 0.15f, false);
  if (sound.volume <= 0) sound.Pause();
}

}  // namespace

bool Ship::FireFreqUpdate() {
  if (!IsDue(FireFreq, Tick)) return false;
  HurryTwinArtefacts(*this);
  ShowFiguresWhenNear(*this);
  if (!IsTower && IsDrivenHere()) TakeInWater(*this);
  WearOff(*this, BlindTimer, MyBlindness, &V_Notify::Blinded);
  if (WearOff(*this, PoisonTimer, MyPoison, &V_Notify::Poisoned)) KillByPoison(*this);
  return true;
}

void Ship::UpdateFire(bool bites) {
  CountDownFire(*this);
  if (FireOnShip && MyFirePFX) {
    Burn(*this, bites);
  } else if (IsFireOnShip) {
    IsFireOnShip = false;
    UnfireAuto = 0;
    if (MyFirePFX) MyFirePFX->emits = false;
    if (is_Me) V_Notify::TakeBack(V_Notify::singletone->Fire);
  } else if (MyFireSound && MyFireSound->IsPlaying()) {
    DieAway(*MyFireSound);
  }
}

void Ship::CatchFire(float seconds) {
  FireOnShip = IsFireOnShip = MyFirePFX->emits = true;
  UnfireAuto = seconds;
  if (!MyFireSound) return;
  MyFireSound->volume = 0.97f;
  MyFireSound->Play();
}
