#pragma once

#include <vector>

#include "engine/base/math.h"
#include "engine/scene/ref.h"

class Collider;
class Object;

// Questions to the physics. They see what the same call has just created, moved, switched on or off, and
// bodies where they truly are.
namespace Physics {

struct Hit {
  Ref<Collider> collider;
  Ref<Object> object;  // the collider's body's, or its own when it has no body
  Vec3 point;
  Vec3 normal;
  float distance = 0;

  explicit operator bool() const { return static_cast<bool>(collider); }
};

constexpr int AllLayers = -1;
constexpr int UnseenLayer = 2;
constexpr int RayLayers = AllLayers & ~(1 << UnseenLayer);

// The nearest thing that the ray meets within this length, INFINITY too. It passes through triggers and meets
// no back faces. It does not see a body that it starts in, nor the colliders of `ignored` and of what is
// below it.
Hit CastRay(const Ray& ray, float length, int layers = RayLayers, Ref<Object> ignored = {});
bool RayHits(const Ray& ray, float length, int layers = RayLayers, Ref<Object> ignored = {});

// What is under the pointer: triggers count too.
Hit CastPointer(const Ray& ray, int layers);

// All colliders that reach into the sphere, triggers too, in the order in which they came.
std::vector<Ref<Collider>> InSphere(const Vec3& center, float radius, int layers = AllLayers);

}  // namespace Physics
