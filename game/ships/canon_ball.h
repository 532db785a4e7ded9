#pragma once

#include "engine/assets/asset.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Ship;
class Template;
struct Tovar;

// One shot. Whoever fires it has decided whether it hits; its damage is dealt when it arrives. Its flight,
// and what a shield does to it, will live here.
class CanonBall : public Component {
 public:
  Ref<Ship> Owner_;
  const Tovar* CanonTovar = nullptr;  // the ammunition, which has the damage

  Vec3 FlyFrom;
  // It follows this point of the target. For a miss it is the target itself, and gives only the distance.
  Ref<Object> FlyTo;

  // A hit.
  Ref<Object> target;
  Ref<Ship> targetAsShip;
  Asset<Template> HitFX_layer1, HitFX_layer2, HitFX_layer3;

  // A miss.
  bool ToWater = false, ToWaterNoSoundOrFx = false;
  Vec3 FlyToMiss;

  // To the target's hull, before its defence.
  int DamageCase() const;
};
