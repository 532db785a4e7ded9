#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Ship;
class SoundSource;
class Telegraph;

// What the beasts of the sea have in common. Each stands beside its host, a Ship that is hit, counted and
// paid for like any other. The beast moves it, and strikes with a zone on the water. It looks along +z.
class Monster : public Component {
 public:
  static constexpr int Faction = 500;  // everybody's enemy

  Ref<Ship> MyShip;
  Ref<Telegraph> Attack;
  Ref<SoundSource> DeathSound;
  Ref<Object> DeathEffect;    // switched on then, if it has one
  float MarkerHeight = 1.8f;  // over the host, in the beast's own measure
  float GoneAfter = 30;       // seconds from its defeat until nothing is left of it
  bool DIED = false;
  Ref<Ship> NearestEnemyShip;
  float NearestEnemyShip_dst = 0;  // squared, along the water

  // Of whatever flag, but neither a tower nor beaten, and nearer than that; or the player, if he chases it,
  // or has wounded it and sailed on.
  void FindNearesShip(float minDst);
  // Nobody has to chase a beast for long that is after others: then it turns on him. Asked in each frame.
  static bool TurnsOnPlayer(Ship& host);
  // Where a ball has struck it.
  static void ShowWound(const Vec3& spot);

  static void Fields(FieldList& f);

 protected:
  // The player has wounded it, and has hardly had the time to come about and fire again. Asked in each frame.
  bool IsEnraged();
  // In the first run.
  void TakeHost(float height);
  // True once, when the host is found beaten: then it roars for the last time, and is in nobody's way any
  // more.
  bool Dies();

  // In radians: where it looks, and where its prey is.
  float Heading() const;
  void SetHeading(float radians) const;
  float BearingOfPrey() const;
  // By `pace` times `deadBand` radians in a second, while its prey is further to the side than the dead band.
  void TurnToPrey(float pace, float deadBand) const;
  // A limb comes down on the water there.
  void Smash(const Vec3& place) const;

 private:
  float rage = 0;     // seconds for which it still goes after him
  int hullSoFar = 0;  // of the host, to feel the next wound
};
