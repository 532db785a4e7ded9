#pragma once

#include <LinearMath/btTransform.h>

#include <memory>

#include "engine/base/list.h"
#include "engine/base/math.h"

class btCollisionShape;

// Between our numbers and Bullet's. Its tolerances are made for things about as large as a person is, and
// ours are 0.06 high, so it sees all lengths enlarged. Include this file in .cpp files only.

constexpr float Enlargement = 20;

inline btVector3 Enlarge(const Vec3& v) { return btVector3(v.x, v.y, v.z) * Enlargement; }
inline Vec3 Reduce(const btVector3& v) { return Vec3{v.x(), v.y(), v.z()} / Enlargement; }
inline btVector3 ToBullet(const Vec3& v) { return {v.x, v.y, v.z}; }
inline Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline btTransform Enlarge(const Pose& pose) {
  const Quat& q = pose.rotation;
  return btTransform(btQuaternion(q.x, q.y, q.z, q.w), Enlarge(pose.position));
}

// Of triangles, three points for each.
std::unique_ptr<btCollisionShape> MakeWalls(const List<Vec3>& points, const Vec3& scale);
