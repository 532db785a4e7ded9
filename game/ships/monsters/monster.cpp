/*
 * Holds what the sea monsters share: a Ship on the same object is the host that carries hull and
 * defeat, and these methods find prey, turn, strike and die around it. TakeHost must come first,
 * since the search and Dies use MyShip, which here is the host and not the player's ship in
 * B_Core. FindNearesShip belongs in each frame, because rage and pursuit are timed by its calls.
 */
#include "game/ships/monsters/monster.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/time.h"
#include "engine/physics/collider.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/sound/sound.h"
#include "engine/sound/source.h"
#include "game/core/chance.h"
#include "game/core/now.h"
#include "game/core/v_math.h"
#include "game/core/v_sound_music.h"
#include "game/ships/aim.h"
#include "game/ships/b_core.h"
#include "game/ships/helm_state.h"
#include "game/ships/sea_marker.h"
#include "game/ships/shaking.h"
#include "game/ships/ship.h"
#include "game/ships/telegraph.h"

static const ComponentClass<Monster> registered("Monster");

void Monster::Fields(FieldList& f) {
  f.Content("Attack", &Monster::Attack);
  f.Content("DeathSound", &Monster::DeathSound);
  f.Content("DeathEffect", &Monster::DeathEffect).Optional();
  f.Content("MarkerHeight", &Monster::MarkerHeight);
  f.Content("GoneAfter", &Monster::GoneAfter);
  f.Game("DIED", &Monster::DIED);
  f.Game("NearestEnemyShip", &Monster::NearestEnemyShip);
}

// minDst is squared and shrinks with each nearer ship; of two equally near, the first stays.
// Without prey NearestEnemyShip_dst keeps its old value and must not be relied on.
void Monster::FindNearesShip(float minDst) {
  NearestEnemyShip = nullptr;
  Vec3 here = Owner().Position();
  for (const Ref<Ship>& ship : Ship::ShipsArray) {
    if (!ship || ship == MyShip || ship->DEFEATED || ship->IsTower) continue;
    Vec3 there = ship->Owner().Position();
    float distance = V_math::FindDistance2D_opt(here.x, here.z, there.x, there.z);
    if (distance >= minDst) continue;
    NearestEnemyShip = ship;
    NearestEnemyShip_dst = minDst = distance;
  }
  // Called ahead of the condition, which could skip it, because it also counts the rage down.
  bool isEnraged = IsEnraged();
  // Pursuit of the player goes before any nearer prey; rage sends it after him only when there is
  // no other. Neither heeds minDst.
  if (!TurnsOnPlayer(*MyShip) && (NearestEnemyShip || !isEnraged)) return;
  NearestEnemyShip = B_Core::MyShip;
  Vec3 player = NearestEnemyShip->Owner().Position();
  NearestEnemyShip_dst = V_math::FindDistance2D_opt(here.x, here.z, player.x, player.z);
}

// It stays with him while he fights it, or comes about for his next broadside.
bool Monster::TurnsOnPlayer(Ship& host) {
  constexpr float longEnough = 8, longest = 16;  // seconds
  const Ref<Ship>& player = B_Core::MyShip;
  bool isMeant = HelmState::Opponent == &host || HelmState::EnemyInVISION == &host;
  if (!player || player->DEFEATED || !isMeant) {
    host.outOfReach = 0;
    return false;
  }
  Vec3 way = player->Owner().ToLocal(host.Owner().Position());
  if (way.Length() > Aim::ReachOf(*player)) {
    bool isAhead = -way.z > std::abs(way.x);
    // Within the player's reach the count stands still. Thanks to the cap, 8 seconds of counting
    // down from 16 are enough to end the pursuit.
    host.outOfReach = Clamp(host.outOfReach + (isAhead ? 1 : -1) * Time::Frame(), 0, longest);
  }
  return host.outOfReach > longEnough;
}

bool Monster::IsEnraged() {
  constexpr float longEnough = 30;
  int hull = MyShip->case_HP;
  // The old hull is swapped out in each call, so a loss counts once: going from 500 to 480 starts
  // 30 seconds, and staying at 480 lets them run out.
  bool isHurt = std::exchange(hullSoFar, hull) > hull && MyShip->wasHitByPlayer;
  rage = isHurt ? longEnough : std::max(rage - Time::Frame(), 0.0f);
  return rage > 0 && B_Core::MyShip && !B_Core::MyShip->DEFEATED && !Now::Town();
}

void Monster::ShowWound(const Vec3& spot) {
  World::Copy(*Assets::Load<Template>("effects/hit-flesh"), Pose{spot});
  // Draws 0 or 1, so about every second wound is heard.
  if (Chance::show.Range(0, 2) == 0)
    V_Sound_Music::PlayClipAt(Assets::Load<Sound>("flesh_hit"), spot, 1, 4, 20);
}

void Monster::TakeHost(float height) {
  Vec3 place = Owner().Position();
  Owner().SetPosition({place.x, height, place.z});
  MyShip = Get<Ship>();
  MyShip->FracIndex = Faction;
  Attack->SetOwner(MyShip);
  if (MyShip->MyMarker) MyShip->MyMarker->Get<SeaMarker>()->height = MarkerHeight * Owner().Scale().y;
}

// True only in the call that first finds the host defeated, so a subclass starts its death clip
// once.
bool Monster::Dies() {
  if (DIED || !MyShip->DEFEATED) return false;
  DeathSound->Play();
  if (DeathEffect) DeathEffect->SetActive(true);
  Attack->AllowShow(false);
  // The body stays in the scene until GoneAfter is over, but nothing should collide with it
  // meanwhile.
  for (const Ref<Collider>& body : Owner().GetAllBelow<Collider>()) body->SetEnabled(false);
  World::Destroy(Owner(), GoneAfter);
  return DIED = true;
}

float Monster::Heading() const { return Owner().Euler().y * DegToRad; }

void Monster::SetHeading(float radians) const { Owner().SetRotation(Quat::Yaw(radians * RadToDeg)); }

float Monster::BearingOfPrey() const {
  Vec3 here = Owner().Position(), prey = NearestEnemyShip->Owner().Position();
  return V_math::GetAngle2D(prey.x, prey.z, here.x, here.z);
}

void Monster::TurnToPrey(float pace, float deadBand) const {
  float step = V_math::AngularInterpol_RAD_noTimeFactor(Heading(), BearingOfPrey(), deadBand);
  SetHeading(Heading() + pace * step * Time::Frame());
}

void Monster::Smash(const Vec3& place) const {
  // The blow may land after the prey is lost, so it is tested here.
  Shaking::ShakeOnce(NearestEnemyShip && NearestEnemyShip->is_Me ? 120 : 60);
  B_Core::MySelf->PutEpicWaterSplash(place, 1.2f);
}
