#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

class ParticleSystem;

// A piece of a trail of pitch, or what such trails lead to. Fire runs along it in three seconds, and lights
// what its ends touch. Of a trail only embers are left soon. It lies along its z axis, with its place in the
// middle.
class FireTrail : public Component {
 public:
  bool Trail = false;   // it only leads on: quietly, and without harm to anybody
  bool Final = false;   // a pyre, one of those that have to burn
  bool Burned = false;  // or burning: it is lit only once
  float length = 0;
  Ref<ParticleSystem> MyFire;
  Ref<Object> MyFireFinal;  // seen from when it is lit
  Ref<Object> Front;        // sparks, where the fire runs on

  void BurnIt();
  // All that is so near to a blast.
  static void LightNear(const Vec3& place, float reach);
  // How many pyres burn.
  static int BurnedFinal();
  // Fire runs toward it along other pieces, or it burns.
  bool IsReachedByFire() const;

  static void Fields(FieldList& f);
  void OnFirstRun() override;
  void OnStep() override;

 private:
  void Light(const Vec3& from);
  void Spread();
  void BurnDown();
  void Harm();
  Vec3 End(float side) const;
  float WayFrom(const Vec3& place) const;

  float fireTimeToBurnNext = 0;
  float FireDamage = 0;
  float from = 0;  // where along it the fire has begun, from -1 to 1
  float density = 0;
  float flames = 1;  // how high they still are
};
