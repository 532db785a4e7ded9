/*
 * Gives objects the shapes with which they meet others in the simulation. Setters store new
 * numbers and call Reshape, which drops the finished shape and reports the solid to Space; the
 * MakeShape methods build one from the fields and a scale, in Bullet's enlarged lengths. From
 * OnEnabled to OnDisabled a collider is joined to Space and watches its object's pose.
 */
#include "engine/physics/collider.h"

#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/CollisionShapes/btBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btCapsuleShape.h>
#include <BulletCollision/CollisionShapes/btConvexHullShape.h>
#include <BulletCollision/CollisionShapes/btSphereShape.h>
#include <BulletCollision/CollisionShapes/btTriangleMesh.h>

#include <algorithm>

#include "engine/physics/body.h"
#include "engine/physics/bullet.h"
#include "engine/physics/space.h"
#include "engine/scene/fields.h"

template <>
struct EnumNames<Axis> {
  static constexpr std::pair<const char*, Axis> values[] = {{"x", Axis::X}, {"y", Axis::Y}, {"z", Axis::Z}};
};

static const ComponentClass<Collider> registeredAll("Collider");
static const ComponentClass<BoxCollider, Collider> registeredBox("BoxCollider");
static const ComponentClass<SphereCollider, Collider> registeredSphere("SphereCollider");
static const ComponentClass<CapsuleCollider, Collider> registeredCapsule("CapsuleCollider");
static const ComponentClass<HullCollider, Collider> registeredHull("HullCollider");
static const ComponentClass<WallCollider, Collider> registeredWall("WallCollider");

namespace {

// How far beyond a hull's true outline others are held off.
constexpr float Skin = 0.0005f * Enlargement;

// A mirrored object has negative scales, but Bullet needs positive lengths.
Vec3 Positive(const Vec3& v) { return {std::fabs(v.x), std::fabs(v.y), std::fabs(v.z)}; }

struct Triangles {
  btTriangleMesh mesh;

  Triangles(const List<Vec3>& points, const Vec3& scale) {
    // Points left over at the end are dropped: 7 points make 2 triangles.
    for (int i = 0; i + 2 < points.Count(); i += 3)
      mesh.addTriangle(Enlarge(scale * points[i]), Enlarge(scale * points[i + 1]),
                       Enlarge(scale * points[i + 2]));
  }
};

// Keeps its triangles itself.
class WallShape final : Triangles, public btBvhTriangleMeshShape {
 public:
  // Bullet's shape keeps a pointer to the mesh and reads it while being built, so Triangles has to
  // stay the first base: it is made before the shape and destroyed after it.
  WallShape(const List<Vec3>& points, const Vec3& scale)
      : Triangles(points, scale), btBvhTriangleMeshShape(&mesh, true) {}
};

}  // namespace

std::unique_ptr<btCollisionShape> MakeWalls(const List<Vec3>& points, const Vec3& scale) {
  return std::make_unique<WallShape>(points, scale);
}

Collider::Collider() = default;
Collider::~Collider() = default;

void Collider::CommonFields(FieldList& f) {
  f.Content("center", &Collider::center);
  f.Content("isTrigger", &Collider::isTrigger);
}

void Collider::SetTrigger(bool on) {
  isTrigger = on;
  Reshape();
}

void Collider::SetCenter(const Vec3& local) {
  center = local;
  Reshape();
}

Ref<Body> Collider::Carrier() const {
  // Starts at the collider's own object and takes the nearest body that is running, passing over
  // others. Without one the result is empty, and Thing falls back to the collider's object.
  for (Object* above = &Owner(); above; above = above->Parent().Get()) {
    Ref<Body> body = above->Get<Body>();
    if (body && body->IsRunning()) return body;
  }
  return {};
}

Object& Collider::Thing() const {
  Ref<Body> body = Carrier();
  return body ? body->Owner() : Owner();
}

void Collider::Reshape() {
  // Without a solid there is no shape to drop; the fields alone hold the change.
  if (!solid) return;
  solid->shape.reset();
  Space::Unsettle(*solid);
}

void Collider::OnEnabled() {
  Owner().Watch(*this);
  Space::Join(*this);
}

void Collider::OnDisabled() {
  Space::Leave(*this);
  Owner().Unwatch(*this);
}

void Collider::OnPoseChanged() {
  // While a body writes its pose, its colliders' objects move along, but their solids are placed
  // by Body::PlaceSolids. Without this test every written pose would unsettle them.
  if (!solid->body || !solid->body->isWriting) Space::Unsettle(*solid);
}

// ---- the shapes

void BoxCollider::Fields(FieldList& f) {
  CommonFields(f);
  f.Content("size", &BoxCollider::size);
}

void BoxCollider::SetSize(const Vec3& newSize) {
  size = newSize;
  Reshape();
}

std::unique_ptr<btCollisionShape> BoxCollider::MakeShape(const Vec3& scale) const {
  // Bullet takes half sizes: 2 at a scale of -3 gives 6 / 2 = 3, enlarged to 60.
  return std::make_unique<btBoxShape>(Enlarge(Positive(size * scale) / 2));
}

void SphereCollider::Fields(FieldList& f) {
  CommonFields(f);
  f.Content("radius", &SphereCollider::radius);
}

void SphereCollider::SetRadius(float newRadius) {
  radius = newRadius;
  Reshape();
}

std::unique_ptr<btCollisionShape> SphereCollider::MakeShape(const Vec3& scale) const {
  // A sphere stays round under uneven scales and follows the largest: radius 0.5 at 1, 2, 1
  // becomes 1.
  Vec3 stretched = Positive(scale * radius);
  return std::make_unique<btSphereShape>(std::max({stretched.x, stretched.y, stretched.z}) * Enlargement);
}

void CapsuleCollider::Fields(FieldList& f) {
  CommonFields(f);
  f.Content("radius", &CapsuleCollider::radius);
  f.Content("height", &CapsuleCollider::height);
  f.Content("axis", &CapsuleCollider::axis);
}

void CapsuleCollider::SetSize(float newRadius, float newHeight, Axis newAxis) {
  radius = newRadius;
  height = newHeight;
  axis = newAxis;
  Reshape();
}

std::unique_ptr<btCollisionShape> CapsuleCollider::MakeShape(const Vec3& scale) const {
  Vec3 s = Positive(scale);
  auto [along, across] = axis == Axis::X   ? std::pair(s.x, std::max(s.y, s.z))
                         : axis == Axis::Y ? std::pair(s.y, std::max(s.x, s.z))
                                           : std::pair(s.z, std::max(s.x, s.y));
  float thickness = std::fabs(radius) * across * Enlargement;
  // Here height includes the round ends, in Bullet only the part between them: radius 0.5 and
  // height 2 at scale 1 give thickness 10 and 40 - 20 = 20. A height of no more than twice the
  // radius leaves 0, a sphere.
  float straight = std::max(0.0f, std::fabs(height) * along * Enlargement - 2 * thickness);
  if (axis == Axis::X) return std::make_unique<btCapsuleShapeX>(thickness, straight);
  if (axis == Axis::Z) return std::make_unique<btCapsuleShapeZ>(thickness, straight);
  return std::make_unique<btCapsuleShape>(thickness, straight);
}

void HullCollider::Fields(FieldList& f) {
  CommonFields(f);
  f.Content("points", &HullCollider::points);
}

void HullCollider::SetPoints(List<Vec3> newPoints) {
  points = std::move(newPoints);
  Reshape();
}

std::unique_ptr<btCollisionShape> HullCollider::MakeShape(const Vec3& scale) const {
  if (points.empty()) return nullptr;
  auto shape = std::make_unique<btConvexHullShape>();
  // The false puts off measuring the box around the points, which would otherwise happen for each
  // of them. That makes recalcLocalAabb below necessary.
  for (const Vec3& point : points) shape->addPoint(Enlarge(scale * point), false);
  shape->setMargin(Skin);
  shape->optimizeConvexHull();
  shape->recalcLocalAabb();
  return shape;
}

void WallCollider::Fields(FieldList& f) {
  CommonFields(f);
  f.Content("points", &WallCollider::points);
  f.Content("corners", &WallCollider::corners);
}

void WallCollider::SetTriangles(List<Vec3> newPoints, List<int> newCorners) {
  points = std::move(newPoints);
  corners = std::move(newCorners);
  Reshape();
}

std::unique_ptr<btCollisionShape> WallCollider::MakeShape(const Vec3& scale) const {
  // Corners are indices into points, three for each triangle, and have to lie within them. Points
  // can be shared: 0 1 2 0 2 3 makes two triangles of four points. Fewer than three corners give
  // no shape.
  if (corners.Count() < 3) return nullptr;
  List<Vec3> each;
  for (int corner : corners) each.push_back(points[corner]);
  return MakeWalls(each, scale);
}
