/*
 * Moves a waterspout round a circle, harms the ships near it and fades it by its distance from the
 * player. Its place follows from globalRootation: OnStep advances the angle, MakeWay and Follow
 * may change it, and TakePlace turns it into a position. Lightning and harm come only while showed
 * is set, which WatchPlayer decides afterwards in the same step. OnFrame eases presence and flash,
 * and Paint hands them on to picture and sound.
 */
#include "game/ships/hazards/tornado.h"

#include <utility>

#include "engine/base/time.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sea/sea_patch.h"
#include "engine/sound/source.h"
#include "game/core/chance.h"
#include "game/core/is_due.h"
#include "game/core/map_scale.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/core/whereabouts.h"
#include "game/ships/hazards/peril.h"
#include "game/ships/hazards/ships_around.h"
#include "game/ships/v_light.h"
#include "game/ui/introductions.h"
#include "game/ui/v_notify.h"

static const ComponentClass<Tornado> registered("Tornado");

namespace {

// A full circle takes 2 pi / 0.002, about 3142 seconds or 52 minutes.
constexpr float OrbitSpeed = 0.002f;  // radians a second
// Squares of distances: sight reaches about 59 units, the warning 20.
constexpr float SightSquared = 3500, WarningSquared = 400;
constexpr float BetweenHarms = 0.4f;  // seconds

// Whoever is in the inner ring suffers both.
struct Ring {
  float reachSquared;
  int hull, sails, crew;
};
// Reaches of about 7.1 and 5.5 units. A ship in the inner ring loses 33 hull, 25 sails and 22 crew
// at each harm.
constexpr Ring Outer{50, 3, 20, 7}, Inner{30, 30, 5, 15};

// Lightning has a strength from 2 to 8. The strong ones come down to the water.
constexpr float WeakestFlash = 2, StrongestFlash = 8, WeakestBolt = 6;
constexpr float FlashRange = 20;
constexpr float LightOfFlash = 1.5f;  // for each degree of strength, in the hundredths of V_light

constexpr float FormsWithin = 5;  // units from the edge of sight
constexpr float FormsInASecond = 0.3f, FlashFadesInASecond = 4;

// While the captain is on foot, hull and crew are spared.
void Harm(ShipState& ship, const Ring& ring, bool refresh) {
  bool isAtSea = !Whereabouts::OnFoot();
  Peril::Waterspout.Harm(ship, isAtSea ? ring.hull : 0, ring.sails, isAtSea ? ring.crew : 0, refresh);
}

// MyShip() is not tested here, so callers must know that there is one.
float ToPlayerSquared(const Object& from) {
  return (MyShip()->Owner().Position() - from.Position()).LengthSquared();
}

// Whoever is that near to one has enough to look at.
void WarnPlayer() {
  Introductions::PutOff();
  V_Notify::AddNotify({.view = Assets::Load<Sprite>(Peril::Waterspout.icon),
                       .HideTime = 3,
                       .ReplaceSame = true,
                       .text = "notf_spout",
                       .ColorRed = true});
}

float WholeBetween(int low, int high) { return static_cast<float>(Chance::show.Range(low, high + 1)); }

}  // namespace

void Tornado::Fields(FieldList& f) {
  f.Game("showed", &Tornado::showed);
  f.Content("Mysound", &Tornado::Mysound);
  f.Game("globalRootation", &Tornado::globalRootation);
  f.Content("globalDistance", &Tornado::globalDistance);
  f.Content("Backward", &Tornado::Backward);
  f.Shared("isDisabledTornado", &isDisabledTornado);
  f.Game("timer", &Tornado::timer);
  f.Game("fracDmg", &Tornado::fracDmg);
  f.Content("Funnel", &Tornado::Funnel);
  f.Content("Whirl", &Tornado::Whirl);
  f.Content("bolt", &Tornado::bolt);
  f.Game("isSeaNew", &Tornado::isSeaNew);
  f.Game("presence", &Tornado::presence);
  f.Operation("SetEnabled", &Tornado::SetEnabled);
}

void Tornado::OnCreated() {
  spray = Owner().GetAllBelow<ParticleSystem>();
  // Both sizes come from the reaches that do the harm, so the picture keeps in step when those are
  // changed.
  Whirl->SetFan(std::sqrt(Outer.reachSquared), Pi);
  Whirl->material.Own().Set("_Core", std::sqrt(Inner.reachSquared));
}

void Tornado::OnFirstRun() {
  globalRootation = Chance::weather.Range(0.0f, 2 * Pi);
  Mysound->Stop();
  // Or the first step would find it where the scene has put it.
  TakePlace();
}

// Presence starts from 0, so that OnFrame can fade the waterspout in. Paint is called here because
// OnFrame does nothing while showed is false.
void Tornado::SetEnabled(bool isEnabled) {
  showed = isEnabled;
  isEnabled ? Mysound->Play() : Mysound->Stop();
  Funnel->SetEnabled(isEnabled);
  Whirl->SetEnabled(isEnabled);
  for (const Ref<ParticleSystem>& system : spray) {
    system->emits = isEnabled;
    isEnabled ? system->PlayAlone() : system->StopAlone();
  }
  presence = 0;
  Paint();
}

// ---- what it does

void Tornado::OnStep() {
  if (Now::Map()) {
    isSeaNew = true;
  } else {
    // The ship is tested first, so the flag is not used up before there is one to make way for.
    if (MyShip() && std::exchange(isSeaNew, false)) MakeWay();
    if (showed) {
      ThrowLightning();
      HarmShips();
    }
    if (MyShip()) WatchPlayer();
  }
  globalRootation += (Backward ? -OrbitSpeed : OrbitSpeed) * Time::Frame();
  // Rounding down brings negative angles back into the range too: -0.1 becomes about 6.18.
  globalRootation -= 2 * Pi * std::floor(globalRootation / (2 * Pi));
  TakePlace();
}

void Tornado::ThrowLightning() {
  timer -= Time::Frame();
  if (timer > 0) return;
  Vec3 place = Owner().Position() + Vec3{WholeBetween(-3, 2), WholeBetween(2, 6), WholeBetween(-3, 2)};
  float strength = Chance::show.Range(WeakestFlash, StrongestFlash);
  timer = Chance::show.Range(0.1f, 1.0f);

  V_light::PutLight(place, FlashRange, strength * LightOfFlash, V_light::colorTornado);
  // A strength of 4 leaves a flash of 0.5, and the strongest one of 1.
  flash = strength / StrongestFlash;
  // No bolt falls while the waterspout is still forming or dissolving. It is placed at height 0,
  // whatever the height of the light.
  if (strength >= WeakestBolt && presence == 1) World::Copy(*bolt, Pose{{place.x, 0, place.z}, {}});
}

void Tornado::HarmShips() {
  if (!IsDue(fracDmg, BetweenHarms)) return;
  HarmShipsAround(Owner().Position(), Outer.reachSquared, [](ShipState& ship, float awaySquared) {
    Harm(ship, Outer, Chance::weather.Range(0, 100) > 90);
    // The distance is the one measured before the outer harm. At 6 units its square is 36 and only
    // the outer ring counts; at 5 units it is 25 and both do.
    if (awaySquared < Inner.reachSquared) Harm(ship, Inner, false);
  });
  // The player's ship is looked up again here, since the harm above may have changed which one it
  // is.
  bool isAtHelm = MyShip() && !Now::Defeated() && !Whereabouts::OnFoot();
  if (isAtHelm && ToPlayerSquared(Owner()) < WarningSquared) WarnPlayer();
}

// To the other side of its circle, or a ship could come out of the chart in the middle of it.
void Tornado::MakeWay() {
  TakePlace();
  if (ToPlayerSquared(Owner()) > SightSquared) return;
  // The angle may pass 2 pi here, which OnStep puts right in the same step: 4 becomes 7.14, then
  // 0.86.
  globalRootation += Pi;
  TakePlace();
}

void Tornado::Follow(float rotation) {
  constexpr float drift = 0.01f;  // radians, as much as two games differ after some seconds
  // The remainder measures the shorter way round, so 6.28 and 0.001 are only about 0.004 apart and
  // make no leap. The drift allowed equals five seconds of travel.
  bool isLeap = std::abs(std::remainder(rotation - globalRootation, 2 * Pi)) > drift;
  float before = std::exchange(globalRootation, rotation);
  TakePlace();
  // The new place has to be taken before its distance can be judged. A leap that ends within 20
  // units of the player is undone below; small corrections stay, however near.
  if (!isLeap || !MyShip() || ToPlayerSquared(Owner()) > WarningSquared) return;
  globalRootation = before;
  TakePlace();
}

void Tornado::WatchPlayer() {
  bool isWanted = !isDisabledTornado && ToPlayerSquared(Owner()) < SightSquared &&
                  Introductions::Tell(Topic::Waterspouts);
  // Only a change may call SetEnabled: it sets presence to 0, so calling it at each step would
  // keep the waterspout from ever forming.
  if (isWanted != showed) SetEnabled(isWanted);
}

void Tornado::TakePlace() {
  // Angle 0 points along z and a quarter turn along x. The circle's centre lies at
  // -MapScale::OFFSET.
  Vec3 outwards{std::sin(globalRootation), 0, std::cos(globalRootation)};
  Owner().SetPosition(outwards * globalDistance - MapScale::OFFSET);
}

// ---- how it looks

void Tornado::OnFrame() {
  if (!showed || !MyShip()) return;
  float withinSight = std::sqrt(SightSquared) - std::sqrt(ToPlayerSquared(Owner()));
  // At 2.5 units inside the edge of sight the target is 0.5. At 0.3 a second, forming fully takes
  // over three seconds.
  V_math::Fade(presence, Clamp01(withinSight / FormsWithin), FormsInASecond, false);
  V_math::Fade(flash, 0, FlashFadesInASecond, false);
  Paint();
}

void Tornado::Paint() {
  for (int part = 0; part < std::ssize(Funnel->mesh->parts); ++part) {
    Funnel->OwnLook(part).Set("_Presence", presence);
    Funnel->OwnLook(part).Set("_Flash", flash);
  }
  Whirl->material.Own().Set("_Presence", presence);
  for (const Ref<ParticleSystem>& system : spray) system->color.a = presence;
  Mysound->volume = presence;
}
