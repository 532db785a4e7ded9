#pragma once

#include "engine/base/math.h"
#include "engine/scene/ref.h"

class Collider;
class Object;

// Two things begin to touch. Both hear of it: all components on the object of each one's body, and on that of
// the collider that was met.
struct Contact {
  Ref<Collider> collider;  // the other one's
  Ref<Object> object;      // the other one: its body's object, or the collider's when it has no body
  Vec3 point;
  Vec3 normal;     // away from the other one
  Vec3 velocity;   // of the other one as seen from here, before the hit
  bool isTrigger;  // one of both is a trigger: nobody is stopped
};
