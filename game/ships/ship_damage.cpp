// What a hit takes from a ship, and what else it does. Whether the ship is beaten by it is asked in its next
// frame.

#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/scene/object.h"
#include "game/core/chance.h"
#include "game/core/now.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/boosters_at_work.h"
#include "game/ships/crew_losses.h"
#include "game/ships/fighting_style.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/prize.h"
#include "game/ships/ship.h"
#include "game/ships/ship_news.h"
#include "game/ships/ship_rules.h"
#include "game/ui/introductions.h"
#include "game/ui/v_message.h"
#include "game/ui/v_notify.h"

namespace {

using enum ShipDamageType;
using ShipRules::IsBelow;
using ShipRules::PartOf;

struct Damage {
  int hull, sails, crew;
};

// What a lesson leaves of sails and crew, at the least.
constexpr float LockedRest = 0.16f;

int AfterDefence(int damage, int defence) { return std::max(CappedInt(0LL + damage - defence), 0); }

void HoldAt(float share, int_z& points, int most) {
  if (IsBelow(points, share, most)) points.Set(PartOf(share, most));
}

bool CatchesFire(const Ship& ship, int hullDamage) {
  return hullDamage >= 1 && IsBelow(ship.case_HP, 0.35f, ship.Max_HP_case) &&
         Chance::gunnery.Range(0, 100) < 20;
}

// Else a volley too many would take from the captain what a story has sent him for. Whoever is left sets no
// sails: so grapeshot, too, brings her to where she can be boarded. There she stays afloat: a fire, or what
// he has called down on her before, would be a volley too many as well.
void LeaveSomebodyToBoard(Ship& ship) {
  bool isHelpless = IsBelow(ship.parus_HP, ShipRules::InRags, ship.Max_HP_parus);
  bool isLost = ship.team_HP < 1 || (ship.case_HP < 1 && isHelpless);
  if (!isLost || !Prize::IsWanted(ship)) return;
  if (isHelpless) ship.case_HP = std::max<int>(ship.case_HP, 1);
  if (ship.team_HP >= 1) return;
  ship.team_HP = 1;
  ship.parus_HP = std::min<int>(ship.parus_HP, PartOf(ShipRules::InRags, ship.Max_HP_parus) - 1);
}

void ApplyLessonToEnemy(Ship& ship) {
  if (Ship::isLockedEnemyShipCaseHP) HoldAt(ShipRules::LeftByLesson, ship.case_HP, ship.Max_HP_case);
  if (Ship::isLockedEnemyShipParusHP) HoldAt(LockedRest, ship.parus_HP, ship.Max_HP_parus);
  if (Ship::isLockedEnemyShipTeamHP) HoldAt(LockedRest, ship.team_HP, ship.Max_HP_team);
}

// A beginner never loses his whole crew.
void SpareBeginnersCrew(Ship& ship) {
  constexpr int ofFirstBoat = 20;
  if (ship.Max_HP_team == ofFirstBoat || IsBelow(ship.team_HP, ShipRules::LastOfCrew, ship.Max_HP_team))
    ship.team_HP.Set(PartOf(ShipRules::LastOfCrew, ship.Max_HP_team));
}

void ChargePlayer(Ship& ship, Damage taken) {
  if (Ship::isLockedMyShipHP) {
    HoldAt(ShipRules::LeftByLesson, ship.case_HP, ship.Max_HP_case);
    HoldAt(ShipRules::LeftByLesson, ship.parus_HP, ship.Max_HP_parus);
  }
  ship.StoreHP();

  bool isBeginner = !SavesManager::Profile()->tutorialFinished || Introductions::AwaitsFirstVictory();
  if (isBeginner && taken.crew != 0) SpareBeginnersCrew(ship);
  FittedShip::DamageAccumP = CappedSum(FittedShip::DamageAccumP, taken.sails);
  FittedShip::DamageAccumC =
      CappedInt(0LL + FittedShip::DamageAccumC + taken.hull + (isBeginner ? 0 : 2LL * taken.crew));
  if (!Ship::isLockedMyShipHP) PayDamageInMen();
}

void WarnOfDebuffs(const Ship& ship) {
  auto warn = [](Asset<Sprite> icon, const char* text) {
    V_Notify::AddNotify({.view = icon, .HideTime = 7, .ReplaceSame = true, .text = text, .ColorRed = true});
  };
  const V_Notify& icons = *V_Notify::singletone;
  if (ship.debuf_C_reload) warn(icons.Debuf_reload, "notf_reload");
  if (ship.debuf_P_freez)
    warn(icons.Freez, "notf_freez");
  else if (ship.debuf_P_slow)
    warn(icons.Slower, "notf_slow");
}

void TakeBackWarnings(const ShipState& ship) {
  if (!V_Notify::singletone) return;
  const V_Notify& icons = *V_Notify::singletone;
  if (!ship.debuf_C_reload) V_Notify::TakeBack(icons.Debuf_reload);
  if (!ship.debuf_P_freez) V_Notify::TakeBack(icons.Freez);
  if (!ship.debuf_P_slow) V_Notify::TakeBack(icons.Slower);
}

void TakeHit(Ship& ship, Damage hit) {
  if (CatchesFire(ship, hit.hull)) ship.FireOnShip = true;
  Damage taken{ship.GetDmgCaseWithDefence(hit.hull), ship.GetDmgParusWithDefence(hit.sails),
               ship.GetDmgTeamWithDefence(hit.crew)};
  ship.case_HP.Add(-taken.hull);
  ship.parus_HP.Add(-taken.sails);
  ship.team_HP.Add(-taken.crew);
  ship.is_Me ? ChargePlayer(ship, taken) : ApplyLessonToEnemy(ship);
  if (!ship.is_Me) LeaveSomebodyToBoard(ship);
  ship.RefreshDebuffs();
  if (ship.is_Me && ship.case_HP > 0 && !ship.DEFEATED) WarnOfDebuffs(ship);
}

void Afflict(Ship& ship, ShipDamageType type, bool isPlayers) {
  if (type == Poison) ship.PoisonTimer += isPlayers && FightingStyle::IsGift(captainsStyle.snake) ? 1 : 0.5f;
  if (type == Blindness) ship.BlindTimer += 0.7f;
  if (type == Fire) ship.FireOnShip = true;
}

// ---- what the player gains by some of his hits

void ChargeArtefacts() {
  int& power = SavesManager::Profile()->currentArtefactPower;
  power = std::min(CappedSum(power, Chance::loot.Range(0, 100) >= 76 ? 2 : 1), FittedShip::__ArtefMagicMax);
  ShipNews::ArtefactsChanged.Raise();
}

// What the player drains raises no wreck, and no dead crew.
void FeedPlayersShip() {
  Ship& ship = *B_Core::MyShip;
  auto gain = [](int_z& points, int by, int most) { points.Set(std::min(CappedSum(points, by), most)); };
  if (ship.case_HP > 0) gain(ship.case_HP, 5, ship.Max_HP_case);
  if (ship.team_HP > 0) gain(ship.team_HP, 1, ship.Max_HP_team);
  gain(ship.parus_HP, 2, ship.Max_HP_parus);
  ship.OnMended();
}

}  // namespace

void ShipState::DamageShip(int _case, int _parus, int _team, ShipDamageType _type, bool RefreshView,
                           bool FromUs) {
  if (!SavesManager::Profile()) throw ArgumentNull("Profile is null");
  if (!B_Core::MyShip) throw ArgumentNull("MyShip is null");
  bool isPlayersPrey = FromUs && !is_Me;
  if (isPlayersPrey)
    for (int* damage : {&_case, &_parus, &_team}) *damage = BoostersAtWork::ApplyBlackMarkToDamage(*damage);
  if (UnderAbordage || (is_Me && Now::Town())) return;
  // Balls that are still in the air spare the prize that he has kept.
  if (BoardedOnce && DEFEATED && case_HP > 0) return;

  // In a room she is hurt in the game that drives her.
  if (IsDrivenHere()) {
    Ship& ship = Whole();
    TakeHit(ship, {_case, _parus, _team});
    Afflict(ship, _type, FromUs);
  }
  if (FromUs && _type == ArtefactEnergy) ChargeArtefacts();
  if (FromUs && _type == Drain) FeedPlayersShip();
  if (isPlayersPrey) {
    lastHitedBy = B_Core::MyShip;
    wasHitByPlayer = true;
  }
  if (RefreshView) RefreshShipDamageView();
}

int Ship::GetDmgCaseWithDefence(int baseDmgCase) const {
  return AfterDefence(baseDmgCase, is_Me ? FittedShip::__Def_case : DefenceCase);
}

int Ship::GetDmgParusWithDefence(int baseDmgParus) const {
  return AfterDefence(baseDmgParus, is_Me ? FittedShip::__Def_pars : DefenceParus);
}

int Ship::GetDmgTeamWithDefence(int baseDmgTeam) const {
  return AfterDefence(baseDmgTeam, is_Me ? FittedShip::__Def_team : DefenceTeam);
}

void ShipState::RefreshDebuffs() {
  debuf_C_reload = IsBelow(case_HP, 0.5f, Max_HP_case);
  debuf_P_slow = IsBelow(parus_HP, 0.6f, Max_HP_parus);
  debuf_P_freez = IsBelow(parus_HP, ShipRules::InRags, Max_HP_parus);
}

void ShipState::OnMended() {
  if (is_Me) StoreHP();
  RefreshDebuffs();
  if (is_Me) TakeBackWarnings(*this);
  if (!debuf_P_freez) Whole().HideBoardingAreas();
}

void Ship::HideBoardingAreas() {
  for (const Ref<Object>& area : {BoardingArea1, BoardingArea2})
    if (area) area->SetActive(false);
}

void Ship::ShowDamageDeal(int damageDeal, Ref<Object> parent) {
  if (parent) V_Message::ShowPopupMessage(ToText(damageDeal), {1, 0, 0, 1}, parent, {0, 30, -75});
}
