#pragma once

#include <memory>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/object.h"

class Body;
class btCollisionShape;
struct Solid;

// The outline of an object for collisions and rays. The nearest body above carries it, together with all the
// others there; without one it stands still, and may yet be moved. The object's scale stretches it. Whatever
// happens to it, queries see it at once.
class Collider : public Component, private PoseWatcher {
 public:
  Collider();
  ~Collider() override;

  // A trigger lets everything pass, and only gives notice.
  bool IsTrigger() const { return isTrigger; }
  void SetTrigger(bool on);
  Vec3 Center() const { return center; }
  void SetCenter(const Vec3& local);

  Ref<Body> Carrier() const;
  // What others call the thing that they have met: the carrier's object, else its own.
  Object& Thing() const;

 protected:
  static void CommonFields(FieldList& f);
  // None when there is nothing to touch.
  virtual std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) const = 0;
  void Reshape();

 private:
  friend class Space;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnFieldsSet() override { Reshape(); }
  void OnPoseChanged() override;

  Vec3 center;
  bool isTrigger = false;
  std::unique_ptr<Solid> solid;  // while it is switched on
};

class BoxCollider : public Collider {
 public:
  static void Fields(FieldList& f);
  Vec3 Size() const { return size; }
  void SetSize(const Vec3& newSize);

 private:
  std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) const override;

  Vec3 size{1, 1, 1};
};

class SphereCollider : public Collider {
 public:
  static void Fields(FieldList& f);
  float Radius() const { return radius; }
  void SetRadius(float newRadius);

 private:
  std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) const override;

  float radius = 0.5f;
};

enum class Axis { X, Y, Z };

class CapsuleCollider : public Collider {
 public:
  static void Fields(FieldList& f);
  float Radius() const { return radius; }
  // From tip to tip.
  float Height() const { return height; }
  void SetSize(float newRadius, float newHeight, Axis newAxis = Axis::Y);

 private:
  std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) const override;

  float radius = 0.5f;
  float height = 2;
  Axis axis = Axis::Y;
};

// The tightest skin without dents around some points.
class HullCollider : public Collider {
 public:
  static void Fields(FieldList& f);
  void SetPoints(List<Vec3> newPoints);
  const List<Vec3>& Points() const { return points; }

 private:
  std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) const override;

  List<Vec3> points;
};

// Triangles, for land and for walls made at run time. They stop what comes from either side; rays meet only
// their front, where the corners go round clockwise.
class WallCollider : public Collider {
 public:
  static void Fields(FieldList& f);
  // Three corners for each triangle, as places in the list of points.
  void SetTriangles(List<Vec3> newPoints, List<int> newCorners);

 private:
  std::unique_ptr<btCollisionShape> MakeShape(const Vec3& scale) const override;

  List<Vec3> points;
  List<int> corners;
};
