// How a ball is fired, be it from a broadside, a tower or a chase gun.

#include "engine/physics/ground.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/chance.h"
#include "game/core/v_sound_music.h"
#include "game/core/whereabouts.h"
#include "game/ships/aim.h"
#include "game/ships/b_core.h"
#include "game/ships/canon_ball.h"
#include "game/ships/ship.h"
#include "game/ships/ship_news.h"
#include "game/ships/ship_rules.h"
#include "game/ships/v_light.h"

namespace {

// Three quarters of the way, and a little astray; on land, if there is any.
Vec3 ShortOf(const Vec3& target, const Vec3& muzzle) {
  // Ground lower than -0.07 is replaced by that height, so over deep ground the mark lies just
  // below 0; where land rises higher, the mark lies on the land.
  constexpr float scatter = 0.7f, depth = -0.07f;
  // Weights target to muzzle three to one: from x 0 to x 40 the spot is x 30, before up to 0.7
  // either way is added to x and z.
  Vec3 spot = (muzzle + target * 3) / 4;
  spot.x += Chance::gunnery.Range(-scatter, scatter);
  spot.z += Chance::gunnery.Range(-scatter, scatter);
  return {spot.x, std::max(depth, Ground::HeightAt(spot.x, spot.z)), spot.z};
}

void Show(const Discharge& discharge, const Vec3& muzzle, const Vec3& target, Asset<Template> smoke) {
  if (discharge.isHeard) {
    const List<Asset<Sound>>& bangs = B_Core::MySelf->Shooting;
    V_Sound_Music::PlayClipAt(bangs[Chance::show.Range(0, bangs.Count())], muzzle, 1, discharge.heardInFullTo,
                              discharge.heardTo);
  }
  Vec3 flight = target - muzzle;
  // The height of the flight is dropped, so the smoke stays level even when the mark lies far
  // below the muzzle.
  if (discharge.smokes && smoke)
    World::Copy(*smoke, Pose{muzzle, Quat::LookRotation({flight.x, 0, flight.z})});
  // The upper end of a whole-number roll is left out, hence the + 1: bounds of 2 and 4 give 2, 3
  // or 4.
  int intensity = Chance::show.Range(discharge.dimmestFlash, discharge.brightestFlash + 1);
  V_light::PutLight(muzzle, discharge.flashRange, static_cast<float>(intensity), V_light::colorCanonFire);
}

}  // namespace

// The copy stays switched off until Leave puts it at the muzzle. In between, AimToHit or AimToMiss
// has to give it a mark.
Ref<CanonBall> CanonBall::Load(const Template& kind, Ship& owner, const Tovar* ammunition) {
  Ref<CanonBall> ball = World::Copy(kind)->Get<CanonBall>();
  ball->Owner().SetActive(false);
  ball->Owner_ = owner;
  ball->CanonTovar = ammunition;
  return ball;
}

void CanonBall::AimToHit(Ship& ship) {
  bool isOnDeck = ship.UnderAbordage && Whereabouts::OnDeck();
  FlyTo = ship.AnyPlaceOf(isOnDeck ? ship.CrewSpounPoints : ship.MyShootTargets);
  // For a hit this only records where the mark is now, for the flash and the deck signal; a miss
  // gets its spot in Leave.
  FlyToMiss = FlyTo->Position();
  target = ship.Owner();
  targetAsShip = ship;
  ToWater = false;
  // For a tower no forecast is made, and hullLeft and crewLeft keep what they held.
  if (!ship.IsTower) {
    hullLeft = Aim::HullAfterVolley(ship, CanonTovar);
    crewLeft = ship.team_HP - ShipRules::PartOf(ShipRules::MostOfVolley, ship.Max_HP_team);
  }
  if (!isOnDeck) return;
  // The mark on the deck has an explosion of its own.
  HitFX_layer1 = HitFX_layer2 = HitFX_layer3 = {};
  ShipNews::DeckAimedAt.Raise(FlyToMiss);
}

// Only the ship is noted here, because the spot also depends on the muzzle, which is not known
// before Leave.
void CanonBall::AimToMiss(Ship& ship) {
  FlyTo = ship.Owner();
  ToWater = true;
}

void CanonBall::Leave(const Vec3& muzzle, const Discharge& discharge) {
  if (ToWater && FlyTo) FlyToMiss = ShortOf(FlyTo->Position(), muzzle);
  Show(discharge, muzzle, FlyToMiss, Owner_ ? Owner_->Shoot : Asset<Template>{});
  Owner().SetPosition(muzzle);
  Owner().SetRotation({});
  Owner().SetActive(true);
}
