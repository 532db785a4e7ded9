#pragma once

#include "engine/assets/asset.h"
#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Animation;
class Camera;
class ParticleSystem;
class ShipState;
class Telegraph;
struct Sound;

// The leviathan. It cannot be fought, only dodged: a zone on the water warns for three seconds, then it
// breaks out of the sea some way off, flies toward the eye in an arc, and comes down on the zone with its
// jaws. Its body turns around an axle deep under the water, and all else follows from how far it has turned.
class Colossus : public Component {
 public:
  static constexpr float RestingRot = 68;

  Ref<Object> MyCollosus;  // the body
  Ref<Animation> Breach;   // what it does with its limbs on the way
  Ref<Telegraph> MyTelegraph;
  List<Ref<Object>> Mouth;  // each turns around its y
  List<Ref<ParticleSystem>> splashes;
  Asset<Sound> LeviAttack;
  List<Ref<Camera>> MyCinematic;

  bool attacking = false;
  bool AttackMe = false;             // the colossus is after the player
  float TelegraphShowingBefore = 0;  // seconds
  // Degrees: of the body, of the jaws with even numbers, and of the others.
  float Rot = RestingRot, Opening1 = 0, Opening2 = 0;

  // Unless it is at it already.
  void Atack(bool attackMe, Vec3 pos);
  void Hide();
  // From 0 to 1: it grows during the warning, and goes as the creature sinks.
  float Looming() const;

  static void Fields(FieldList& f);
  void OnFrame() override;

 private:
  void Warn();
  void Rise();
  void OfferView() const;
  void Fly();
  void CloseJaws();
  void Hit(ShipState& ship) const;
};
