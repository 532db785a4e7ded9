/*
 * Decides when and where the creature strikes. In each frame the player's place on the map sets
 * AttackCount; while strikes are due and none is running, the timer counts down to StartAtack,
 * which draws a ship and tells the room. The creature reports back through OnAttackFinish, which
 * starts the next wait. One creature serves for all strikes, so a new one has to wait until it is
 * free.
 */
#include "game/ships/monsters/colossus_attack.h"

#include "engine/base/time.h"
#include "engine/physics/body.h"
#include "engine/scene/fields.h"
#include "engine/scene/template.h"
#include "game/core/chance.h"
#include "game/core/map_scale.h"
#include "game/core/now.h"
#include "game/core/weather.h"
#include "game/save/saves_manager.h"
#include "game/ships/monsters/colossus.h"
#include "game/ships/room_calls.h"
#include "game/ships/ship_state.h"

static const ComponentClass<ColossusAttack> registered("ColossusAttack");

namespace {

// Places on the map, in the world's units.
constexpr Vec2 SafeWaters{760, 381};  // to either side of its middle
constexpr int SeaWithWayOut = 2, SeaWithoutColossus = 3;
constexpr float WayOut = 870;  // to the east

constexpr int StrikesInARow = 2;

// Beyond the safe waters the count is set back to two in each frame, so strikes use it up only
// once he is inside again: from 2 to 1 to 0.
int CountOfStrikes(int pending) {
  int sea = SavesManager::Profile()->map.currentMapNumber;
  if (Now::Town() || sea == SeaWithoutColossus) return 0;
  Vec3 place = MyShip()->Owner().Position() + MapScale::OFFSET;
  if (std::abs(place.x) <= SafeWaters.x && std::abs(place.z) <= SafeWaters.y)
    return Now::Awaited() ? 0 : pending;
  if (sea == SeaWithWayOut && place.x > WayOut) return 0;
  return Now::Spectator() ? pending : StrikesInARow;
}

void BringRain() {
  // The sky is drawn once, as the rain starts, and not again in each frame.
  if (std::exchange(Weather::RAIN, true)) return;
  Weather::TargetSkyBox = Chance::weather.Range(0, 4);
}

// About where it will be if it keeps its course.
Vec3 PlaceAhead(const ShipState& ship) {
  constexpr float seconds = 4, scatter = 0.9f;
  Vec3 off{Chance::monsters.Range(-scatter, scatter), 0, Chance::monsters.Range(-scatter, scatter)};
  // At a velocity of 2 along x this is a place 8 ahead, give or take 0.9.
  return ship.Owner().Position() + off + (ship.rigidBody ? ship.rigidBody->velocity * seconds : Vec3{});
}

}  // namespace

void ColossusAttack::Fields(FieldList& f) {
  f.Shared("AttackCount", &AttackCount);
  f.Shared("collosus_attack_timer", &collosus_attack_timer);
  f.Content("Collosus_Seconds_min", &ColossusAttack::Collosus_Seconds_min);
  f.Content("Collosus_Seconds_max", &ColossusAttack::Collosus_Seconds_max);
  f.Content("templateID", &ColossusAttack::templateID);
  f.Game("colosus", &ColossusAttack::colosus);
}

void ColossusAttack::OnCreated() {
  SingletonBehaviour::OnCreated();
  if (Instance != this) return;
  Preload();
  Pause();
}

void ColossusAttack::Preload() {
  Asset<Template> creature = Assets::Find<Template>(templateID);
  // Without the template colosus stays empty, and OnFrame then does nothing.
  if (colosus || !creature) return;
  colosus = World::Copy(*creature, Owner())->Get<Colossus>();
  colosus->Hide();
}

void ColossusAttack::Unload() {
  if (colosus) World::DestroyNow(Ref<Object>(colosus->Owner()));
}

void ColossusAttack::OnFrame() {
  if (!colosus || !MyShip()) return;
  if (Now::Map()) return CallOff();
  AttackCount = CountOfStrikes(AttackCount);
  if (AttackCount < 1 || colosus->attacking) return;
  BringRain();
  collosus_attack_timer -= Time::Frame();
  if (collosus_attack_timer < 0) StartAtack();
}

void ColossusAttack::StartAtack() {
  if (PutsOff() || ShipState::ShipsArray.empty()) return;
  const List<Ref<Ship>>& all = ShipState::ShipsArray;
  Ref<ShipState> ship = StateOf(all[Chance::monsters.Range(0, all.Count())]);
  // The timer is still below zero after this, so OnFrame draws again in the next frame.
  if (!ship || ship->IsTower || ship->DEFEATED) return;
  Vec3 place = PlaceAhead(*ship);
  colosus->Atack(ship == MyShip(), place);
  RoomCalls::CallCollosus(place + MapScale::OFFSET, AttackCount);
}

void ColossusAttack::PutCollosus(Vec3 coord) {
  // No map offset is taken off here, so coord must already be a place in the scene. While the
  // creature is busy, the strike is dropped.
  if (!PutsOff()) colosus->Atack(false, coord);
}

void ColossusAttack::OnAttackFinish() {
  Pause();
  // Strikes from PutCollosus end here too, when the count may already be 0.
  AttackCount = std::max(AttackCount - 1, 0);
}

float ColossusAttack::LoomsOver(const Vec3& place) {
  constexpr float near = 6, far = 12;
  if (!Instance || !Instance->colosus) return 0;
  const Colossus& creature = *Instance->colosus;
  // Full within 6 and nothing from 12 on: at a distance of 9, half of Looming is left.
  return creature.Looming() * Clamp01((far - (creature.Owner().Position() - place).Length()) / (far - near));
}

void ColossusAttack::Pause(float longerBy) const {
  collosus_attack_timer = Chance::monsters.Range(Collosus_Seconds_min, Collosus_Seconds_max) + longerBy;
}

bool ColossusAttack::PutsOff() const {
  if (colosus && !colosus->attacking) return false;
  Pause(10);
  return true;
}

// Hide does not report back, so the count has to be cleared here.
void ColossusAttack::CallOff() const {
  if (colosus->attacking) colosus->Hide();
  AttackCount = 0;
}
