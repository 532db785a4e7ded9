#include <algorithm>
#include <utility>

#include "engine/assets/picture.h"
#include "engine/base/list.h"
#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/query.h"
#include "engine/scene/fields.h"
#include "engine/sound/sound.h"
#include "game/core/v_sound_music.h"
#include "game/ships/buoyancy.h"
#include "game/ships/ship.h"
#include "game/ui/v_notify.h"

// The water before a shore. It stops a ship softly, and turns her along the coast. Where she is caught all
// the same, as between two rocks, the next great wave lifts her off; so the helm alone brings her free.
class Backwash : public Component {
 public:
  Asset<Sound> touching;

  static void Fields(FieldList& f) { f.Content("touching", &Backwash::touching); }

  void OnFirstRun() override {
    ship = Get<Ship>();
    size = Get<Buoyancy>()->size;
  }

  void OnFrame() override {
    sinceWarning += Time::Frame();
    if (!ship->rigidBody || ship->DEFEATED || ship->IsMirror()) return;
    if (!IsNearLand()) {
      wayIn.clear();
      waves = 0;
      return;
    }
    NoteWay();
    float firmest = 0;
    for (float offBow : {0.0f, 20.0f, -20.0f, 90.0f, -90.0f, 180.0f})
      firmest = std::max(firmest, HoldOff(offBow));
    AwaitWave(firmest > 0);
    if (!ship->is_Me) return;
    if (firmest > Felt && IsHeld()) Warn();
    freeFor = firmest > 0 || IsHeld() ? 0 : freeFor + Time::Frame();
    if (freeFor > Free) V_Notify::TakeBack(Assets::Load<Sprite>("icons/island"));
  }

 private:
  static constexpr float Reach = 0.35f, Felt = 0.4f, Free = 1, SteerageWay = 0.2f;

  static bool IsLand(const Collider& collider) { return !collider.IsTrigger() && !collider.Carrier(); }

  // Looked up now and then: most ships are on the open sea.
  bool IsNearLand() {
    constexpr float period = 0.4f, wayInThat = 0.5f;
    untilLook -= Time::Frame();
    if (untilLook > 0) return isNear;
    untilLook = period;
    float around = size.y / 2 + Reach + wayInThat;
    isNear = std::ranges::any_of(Physics::InSphere(Owner().Position(), around, Physics::RayLayers),
                                 [](const Ref<Collider>& collider) { return IsLand(*collider); });
    return isNear;
  }

  Vec3 Toward(float offBow) const { return Quat::Yaw(ship->Ship_RotationCurr360 + offBow) * -Forward; }
  // From the middle to the planks on that side.
  float HullToward(float offBow) const {
    float aside = std::fabs(std::sin(offBow * DegToRad)), along = std::fabs(std::cos(offBow * DegToRad));
    return std::min(size.x / 2 / std::max(aside, 0.001f), size.y / 2 / std::max(along, 0.001f));
  }

  // The ship's sails no longer move her.
  bool IsHeld() const { return ship->Ship_TargetSpeed > 0 && ship->Speed < SteerageWay; }

  // Whether a push at this place of the hull would turn her the other way than her helmsman does.
  bool IsAgainstRudder(const Vec3& at, const Vec3& push) const {
    constexpr float clearly = 0.3f;
    float clockwise = at.z * push.x - at.x * push.z, rudder = ship->Ship_RotationChange;
    return std::fabs(rudder) > clearly && clockwise * rudder < 0;
  }

  // How firmly the water presses on that side of the hull, from 0 to 1; not at all while she leaves the land.
  float HoldOff(float offBow) {
    constexpr float spring = 1.6f, thickness = 3;  // a second, each second, and a share of the speed
    float hull = HullToward(offBow);
    Vec3 way = Toward(offBow);
    Physics::Hit hit = Physics::CastRay({Owner().Position(), way}, hull + Reach, Physics::RayLayers, Owner());
    if (!hit || !IsLand(*hit.collider)) return 0;
    float firmness = Clamp01(1 - (hit.distance - hull) / Reach);
    Vec3 away = Vec3{hit.normal.x, 0, hit.normal.z}.Normalized();
    float approach = std::max(-Dot(ship->rigidBody->velocity, away), 0.0f);
    float push = spring * firmness * firmness + thickness * firmness * approach;
    // At her stern it would turn her back to the land.
    Vec3 pushed = std::fabs(offBow) < 90 ? way * hull : Vec3{};
    if (IsAgainstRudder(pushed, away)) pushed = {};
    ship->rigidBody->PushAt(away * (push * Time::Frame()), Owner().Position() + pushed, By::Velocity);
    bool isLeaving = Dot(ship->rigidBody->velocity, away) > 0.01f;
    return isLeaving ? 0 : firmness;
  }

  // From open water to where she is now.
  void NoteWay() {
    constexpr float step = 0.3f;
    const Vec3 here = Owner().Position();
    if (wave > 0)
      while (!wayIn.empty() && (wayIn.back() - here).Length() < step) wayIn.pop_back();
    else if (wayIn.empty() || (wayIn.back() - here).Length() > step)
      wayIn.push_back(here);
  }

  // The wave carries the ship back on the way on which she has come in, and the rudder brings her round. The
  // next one carries her further. With torn sails she may crawl along a coast that does not hold her.
  void AwaitWave(bool isPressed) {
    constexpr float patience = 1.8f, crawl = 0.04f, length = 1.6f, lift = 1.3f, turn = 1.2f, free = 0.5f;
    bool isHeldByOthers = ship->UnderAbordage || ship->OctoOnMe;
    const float slow = isPressed ? SteerageWay : crawl;
    bool isStuck = ship->Ship_CurrentSpeed > 0.1f && ship->Speed < slow && !isHeldByOthers;
    stranded = isStuck ? stranded + Time::Frame() : 0;
    if (stranded > patience && wave <= 0) {
      wave = length * static_cast<float>(++waves);
      toOpenWater = ToOpenWater();
    }
    if (wave <= 0 && ship->Speed > free) waves = 0;
    if (wave <= 0) return;
    wave -= Time::Frame();
    const Vec3 way = wayIn.empty() ? toOpenWater : (wayIn.back() - Owner().Position()).Normalized();
    ship->rigidBody->Push(way * (lift * Time::Frame()), By::Velocity);
    ship->rigidBody->TurnLocal(Up * (turn * ship->Ship_RotationChange * Time::Frame()), By::Velocity);
  }

  // A narrow gap is none.
  Vec3 ToOpenWater() const {
    constexpr int ways = 12;
    constexpr float sight = 3;
    float room[ways];
    for (int i = 0; i < ways; ++i) {
      float offBow = 360.0f * static_cast<float>(i) / ways;
      Physics::Hit hit =
          Physics::CastRay({Owner().Position(), Toward(offBow)}, sight, Physics::RayLayers, Owner());
      room[i] = (hit ? hit.distance : sight) - HullToward(offBow);
    }
    auto breadth = [&](int i) {
      return std::min({room[(i + ways - 1) % ways], room[i], room[(i + 1) % ways]});
    };
    int best = ways / 2;  // astern, from where she came
    for (int i = 0; i < ways; ++i)
      if (breadth(i) > breadth(best)) best = i;
    return Toward(360.0f * static_cast<float>(best) / ways);
  }

  void Warn() {
    constexpr float pause = 8;
    if (std::exchange(sinceWarning, 0.0f) < pause) return;
    V_Sound_Music::PlayClipAt(touching, Owner().Position(), 0.7f, 2, 12);
    V_Notify::AddNotify({.view = Assets::Load<Sprite>("icons/island"),
                         .ReplaceSame = true,
                         .text = "notf_aground",
                         .ColorRed = true});
  }

  Ref<Ship> ship;
  Vec2 size;  // of the hull
  float untilLook = 0, sinceWarning = 100, stranded = 0, freeFor = 0;
  float wave = 0;  // seconds for which it still lifts her
  int waves = 0;   // since she was on open water
  List<Vec3> wayIn;
  Vec3 toOpenWater;
  bool isNear = false;
};

static const ComponentClass<Backwash> registered("Backwash");
