/*
 * Finds what a ray or a sphere meets. The public calls have Space settle first; then Space offers
 * the solids near by, and Bullet tests these exactly in its enlarged numbers, in Cast for rays and
 * in Around for spheres. CastRay uses both: Around finds the bodies that the ray starts in, so
 * that Cast can pass them over. Hits are given in the engine's own units.
 */
#include "engine/physics/query.h"

#include <BulletCollision/CollisionDispatch/btCollisionWorld.h>
#include <BulletCollision/CollisionShapes/btConcaveShape.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

#include <algorithm>

#include "engine/physics/body.h"
#include "engine/physics/bullet.h"
#include "engine/physics/collider.h"
#include "engine/physics/space.h"

namespace {

// Beyond every sea; a ray without end would have no middle.
constexpr float LongestRay = 10000;

// Keeps the smallest fraction met so far. Bullet ignores what lies beyond it, so one of these
// serves a whole ray through many shapes.
class NearestHit final : public btCollisionWorld::RayResultCallback {
 public:
  btVector3 normal;

  // The default test of convex shapes is off by up to 0.0005 units, and by degrees.
  NearestHit() {
    m_flags =
        btTriangleRaycastCallback::kF_FilterBackfaces | btTriangleRaycastCallback::kF_UseGjkConvexCastRaytest;
  }
  btScalar addSingleResult(btCollisionWorld::LocalRayResult& hit, bool) override {
    // The ray starts inside.
    if (hit.m_hitFraction <= 0) return m_closestHitFraction;
    normal = hit.m_hitNormalLocal;
    return m_closestHitFraction = hit.m_hitFraction;
  }
};

// The nearest of those that `isSeen` lets through.
template <class Test>
Physics::Hit Cast(const Ray& ray, float length, Test isSeen) {
  Vec3 direction = ray.direction.Normalized();
  length = std::min(length, LongestRay);
  // Put this way round, the test also turns away a length that is not a number.
  if (!(length > 0) || direction == Vec3{}) return {};
  btTransform from(btMatrix3x3::getIdentity(), Enlarge(ray.origin));
  btTransform to(btMatrix3x3::getIdentity(), Enlarge(ray.origin + direction * length));
  NearestHit nearest;
  const Solid* met = nullptr;
  Space::Along(from.getOrigin(), to.getOrigin(), [&](const Solid& solid) {
    if (!solid.collider.IsRunning() || !isSeen(solid)) return;
    // The first solid offered need not be the nearest; only a smaller fraction shows that this one
    // lies in front. Fractions of 0.5 and then 0.25 on a length of 20 give the second solid, at
    // distance 5.
    float before = nearest.m_closestHitFraction;
    btCollisionWorld::rayTestSingle(from, to, nullptr, solid.shape.get(), solid.place, nearest);
    if (nearest.m_closestHitFraction < before) met = &solid;
  });
  if (!met) return {};
  float distance = length * nearest.m_closestHitFraction;
  Vec3 point = ray.origin + direction * distance;
  return {met->collider, met->collider.Thing(), point, FromBullet(nearest.normal), distance};
}

// Bit n of `layers` stands for layer n: 5 lets through 0 and 2.
bool IsInLayers(const Solid& solid, int layers) { return layers >> solid.collider.Owner().Layer() & 1; }

bool Reaches(const btVector3& center, float radius, const btConvexShape& shape, const btTransform& place) {
  btGjkEpaSolver2::sResults unused;
  return btGjkEpaSolver2::SignedDistance(center, radius, &shape, place, unused) <= 0;
}

// What is not convex must be a btConcaveShape, or the cast below is wrong; a compound is neither.
// Triangles are only a skin: a sphere between walls that reaches none of them is not found.
bool Reaches(const btVector3& center, float radius, const Solid& solid) {
  if (solid.shape->isConvex())
    return Reaches(center, radius, static_cast<const btConvexShape&>(*solid.shape), solid.place);
  struct : btTriangleCallback {
    btVector3 center;
    float radius;
    bool any = false;
    void processTriangle(btVector3* corners, int, int) override {
      any = any || Reaches(center, radius, btTriangleShape(corners[0], corners[1], corners[2]),
                           btTransform::getIdentity());
    }
  } triangles;
  // The triangles come in the shape's own frame, so the sphere is moved there once, and they are
  // tested where they are.
  triangles.center = solid.place.invXform(center);
  triangles.radius = radius;
  btVector3 reach(radius, radius, radius);
  static_cast<const btConcaveShape&>(*solid.shape)
      .processAllTriangles(&triangles, triangles.center - reach, triangles.center + reach);
  return triangles.any;
}

// Calls `visit` for all that reach into the sphere.
template <class Visit>
void Around(const Vec3& center, float radius, Visit visit) {
  btVector3 middle = Enlarge(center);
  Space::Near(btDbvtVolume::FromCR(middle, radius * Enlargement), [&](const Solid& solid) {
    if (solid.collider.IsRunning() && Reaches(middle, radius * Enlargement, solid)) visit(solid);
  });
}

}  // namespace

Physics::Hit Physics::CastRay(const Ray& ray, float length, int layers, Ref<Object> ignored) {
  Space::Settle();
  static std::vector<const Body*> around;  // keeps its memory for the next ray
  around.clear();
  // A radius of 0 asks which solids hold the starting point. Their bodies are then passed over
  // whole, with their other solids too. Solids without a body are not gathered here.
  Around(ray.origin, 0, [](const Solid& solid) {
    if (solid.body && !solid.collider.IsTrigger()) around.push_back(solid.body);
  });
  return Cast(ray, length, [&](const Solid& solid) {
    const Object& object = solid.collider.Owner();
    return !solid.collider.IsTrigger() && IsInLayers(solid, layers) &&
           std::find(around.begin(), around.end(), solid.body) == around.end() &&
           !(ignored && (ignored == &object || object.IsBelow(*ignored)));
  });
}

bool Physics::RayHits(const Ray& ray, float length, int layers, Ref<Object> ignored) {
  return static_cast<bool>(CastRay(ray, length, layers, ignored));
}

// Unlike CastRay this meets triggers too, and passes over no body for being around the start.
Physics::Hit Physics::CastPointer(const Ray& ray, int layers) {
  Space::Settle();
  return Cast(ray, LongestRay, [&](const Solid& solid) { return IsInLayers(solid, layers); });
}

std::vector<Ref<Collider>> Physics::InSphere(const Vec3& center, float radius, int layers) {
  Space::Settle();
  std::vector<const Solid*> solids;
  Around(center, radius, [&](const Solid& solid) {
    if (IsInLayers(solid, layers)) solids.push_back(&solid);
  });
  // Sorted by number, so that the order depends neither on addresses nor on how Space searches.
  std::sort(solids.begin(), solids.end(),
            [](const Solid* a, const Solid* b) { return a->number < b->number; });
  std::vector<Ref<Collider>> found;
  for (const Solid* solid : solids) found.emplace_back(solid->collider);
  return found;
}
