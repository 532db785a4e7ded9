#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

class Body;
class Figure;
class SpriteRenderer;

// Who fights on foot, and thinks for himself: a man of either crew, a skeleton, a crab.
class Skeleton : public Component {
 public:
  static constexpr float Scaler = 0.238f;

  bool HumanMode = false;  // a man, who blocks and has a pistol
  bool IsCrabe = false;
  bool Allay = false;  // on the player's side
  int Rank = 0;        // of the player's men, 1 to 5
  float HP = 140;
  float Victory = 0;                    // seconds of cheering; 1 begins it
  Ref<SpriteRenderer> NimbusHighlight;  // on the ground below him
  Ref<Figure> MyAnim;
  Ref<Body> MyRigid;

  // `ouch` lets him reel, block and look for who it was.
  void DamageIt(float value, bool isShoot, bool swordSound, Ref<Object> fromWho, bool ouch);

  static void Fields(FieldList& f);
};
