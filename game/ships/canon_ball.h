#pragma once

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Ship;
class Template;
struct Tovar;

// What is seen and heard at the muzzle when a ball leaves it.
struct Discharge {
  bool isHeard = true;
  float heardInFullTo = 3, heardTo = 24;
  bool smokes = true;
  float flashRange = 0.5f;
  int dimmestFlash = 9, brightestFlash = 13;
};

// One shot. Whoever fires it has decided whether it hits; it then flies by itself, follows its target, and
// deals its damage when it arrives, unless a shield stops it.
class CanonBall : public Component {
 public:
  Ref<Ship> Owner_;
  const Tovar* CanonTovar = nullptr;  // the ammunition, which has the damage

  Vec3 FlyFrom;
  // The ball follows this point of the target; for a miss, the target itself, which gives only the distance.
  Ref<Object> FlyTo;

  // A hit.
  Ref<Object> target;
  Ref<Ship> targetAsShip;
  Asset<Template> HitFX_layer1, HitFX_layer2, HitFX_layer3;

  // What the volley leaves of the target's hull and crew.
  int hullLeft = 0, crewLeft = 0;
  // Of the whole volley. It is told over the target when this ball, the first one to hit, strikes her.
  int volleysDamage = 0;

  // A miss.
  bool ToWater = false, ToWaterNoSoundOrFx = false;
  Vec3 FlyToMiss;
  Asset<Template> HitFX_land;

  // To the target's hull, before its defence.
  int DamageCase() const;

  // ---- firing it (canon_ball_shot.cpp): load it, aim it, let it leave

  // The ball waits, switched off.
  static Ref<CanonBall> Load(const Template& kind, Ship& owner, const Tovar* ammunition);
  // At one of the ship's hit points, or among the men on its deck while they are fought there.
  void AimToHit(Ship& ship);
  // The ball will fall short of the ship.
  void AimToMiss(Ship& ship);
  // The smoke is that of its owner's guns.
  void Leave(const Vec3& muzzle, const Discharge& discharge);

  // ---- its flight

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnFrame() override;

 private:
  void Fly(const Vec3& onLine, float dst);
  void Arrive(const Vec3& onLine);
  bool IsWithinShield(const Vec3& place) const;
  bool StrikeShield(const Vec3& place) const;
  void StrikeShip(Ship& ship) const;
  void ShowHit(const Ship& ship, const Vec3& spot) const;
  void DealDamage(Ship& ship) const;

  float FlyProc = 0;  // how far it has flown
  // Whose it is: it may outlive its owner.
  bool isPlayers = false, isComputers = false;
  bool isCaptains = false;  // another player's
};
