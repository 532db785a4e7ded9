// A ship runs into something. Of two ships, each hears of it and answers for itself.

#include "engine/assets/picture.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/contact.h"
#include "engine/scene/object.h"
#include "game/core/now.h"
#include "game/core/whereabouts.h"
#include "game/save/achievement.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/fighting_style.h"
#include "game/ships/hazards/peril.h"
#include "game/ships/helm_state.h"
#include "game/ships/shaking.h"
#include "game/ships/ship.h"
#include "game/ships/ship_params.h"
#include "game/ships/ship_rules.h"
#include "game/ui/v_notify.h"

namespace {

using ShipRules::PartOf;

// Speeds of the two against each other: from which it is felt, from which it breaks planks, and beyond which
// nothing gets worse.
constexpr float Bump = 0.08f, Crash = 0.18f, Hardest = 0.25f;
constexpr float RamPause = 3;

// Without another ship it is land. A beaten one harms nobody and bears no more: it may be the prize that he
// keeps, and that lies beside him.
void Stave(Ship& ship, int damage, const Ref<Ship>& other) {
  if (ship.DEFEATED || (other && other->DEFEATED)) return;
  bool wasAfloat = ship.case_HP > 0;
  if (!other) return Peril::Rocks.Harm(ship, damage, 0, 0, true);
  ship.DamageShip(damage, 0, 0, ShipDamageType::Plain, true, false);
  if (other->is_Me && wasAfloat && ship.case_HP <= 0)
    SavesManager::Profile()->achievements.UpdateAchievement(static_cast<int>(Achievement::RamKills), 1);
}

// Only a captain with the gift for it does more harm than the other one does to himself.
void RamAsPlayer(Ship& ship, Ship& other) {
  if (ship.BlockRam > 0 || other.UnderAbordage) return;
  int_z& rams = SavesManager::Profile()->statistics.RAM_hits;
  rams = rams + 1;
  if (!FightingStyle::IsGift(captainsStyle.ram)) return;
  Stave(other, std::min(PartOf(0.14f, other.Max_HP_case), 120), ship);
  ship.BlockRam = other.BlockRam = RamPause;
}

void SufferCrash(Ship& ship, const Ref<Ship>& other) {
  if (ship.ParamsLink->hullIndex() == ShipRules::OddHull)
    return Stave(ship, PartOf(0.14f, ship.Max_HP_case), other);
  if (ship.BlockRam > 0) return;
  Stave(ship, std::min(PartOf(0.07f, ship.Max_HP_case), 60), other);
  ship.BlockRam = RamPause;
}

// Land, or what drifts without a crew.
void TellOfObstacle(const Collider& met) {
  bool drifts = static_cast<bool>(met.Carrier());
  V_Notify::AddNotify({.view = Assets::Load<Sprite>(drifts ? "icons/shipwreck" : "icons/island"),
                       .ReplaceSame = true,
                       .text = drifts ? "notf_wreck" : "notf_aground",
                       .ColorRed = true});
}

// With poles, or two that have fouled each other would grind along together. Boarders want just that.
void FendOff(Ship& ship, const Vec3& away) {
  constexpr float shove = 0.3f;
  if (ship.rigidBody && !ship.UnderAbordage && !ship.DEFEATED)
    ship.rigidBody->Push(Vec3{away.x, 0, away.z} * shove, By::Velocity);
}

}  // namespace

void Ship::OnContact(const Contact& contact) {
  if (contact.isTrigger || is_Preview || !ParamsLink || Whereabouts::OnDeck()) return;
  if (is_AI && hasCaptain) FendOff(*this, contact.normal);
  float speed = std::min(contact.velocity.Length(), Hardest);
  Ref<Ship> other = contact.object ? contact.object->Get<Ship>() : nullptr;
  // On the way alongside a prize her men fend her off with poles, for he hardly steers.
  if (is_Me && !other && HelmState::BoundFor) return;
  if (is_Me && !other && !DEFEATED) TellOfObstacle(*contact.collider);
  if (speed > Crash && !isDisabledShipRam) {
    B_Core::MySelf->PutCollision(contact.point);
    if (is_Me && other) RamAsPlayer(*this, *other);
    SufferCrash(*this, other);
  }
  if (is_Me && speed > Bump) Shaking::ShakeRegular(speed * 110);
}
