#pragma once

#include <BulletCollision/BroadphaseCollision/btDbvt.h>
#include <BulletCollision/CollisionShapes/btCollisionShape.h>

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/math.h"

class Body;
class Collider;

// A collider as it stands in the simulation. Bullet's own types hold enlarged lengths (bullet.h).
struct Solid {
  explicit Solid(Collider& collider) : collider(collider) {}

  Collider& collider;
  uint32_t number = 0;  // a new one each time that somebody else carries it
  uint32_t whole = 0;  // the number of what touches as one: its body with all solid colliders, or only itself
  Body* body = nullptr;  // that carries it
  std::unique_ptr<btCollisionShape> shape;
  Vec3 scale;   // of the shape
  Pose within;  // the body, or else the world
  btTransform place;
  btDbvtVolume box;
  btDbvtNode* leaf = nullptr;
  bool settled = true;
};

// Merged with boxes it gives the box around them all.
inline btDbvtVolume NoBox() {
  btVector3 far(BT_LARGE_FLOAT, BT_LARGE_FLOAT, BT_LARGE_FLOAT);
  return btDbvtVolume::FromMM(far, -far);
}

// Who takes part in the simulation, and where. Include this file in .cpp files only.
class Space {
 public:
  static void Join(Body& body);
  static void Leave(Body& body);
  static void Join(Collider& collider);
  static void Leave(Collider& collider);
  // In the order in which they joined.
  static const std::vector<Body*>& Bodies();

  // Asks for another look at it before the next query or step.
  static void Unsettle(Body& body);
  static void Unsettle(Solid& solid);
  // Takes over whatever has changed.
  static void Settle();
  // Where its body now is.
  static void Place(Solid& solid);

  // Calls `visit(Solid&)` for all whose boxes may reach into this one.
  template <class Visit>
  static void Near(const btDbvtVolume& box, Visit visit) {
    Visitor<Visit> visitor(visit);
    Tree().collideTV(Tree().m_root, box, visitor);
  }
  // The same for all that a line may meet.
  template <class Visit>
  static void Along(const btVector3& from, const btVector3& to, Visit visit) {
    Visitor<Visit> visitor(visit);
    btDbvt::rayTest(Tree().m_root, from, to, visitor);
  }

  static void Reset();

 private:
  template <class Visit>
  struct Visitor final : btDbvt::ICollide {
    explicit Visitor(Visit& visit) : visit(visit) {}
    void Process(const btDbvtNode* leaf) override { visit(*static_cast<Solid*>(leaf->data)); }
    Visit& visit;
  };

  static btDbvt& Tree();
  static void Settle(Solid& solid);
  static void Attach(Solid& solid, Body* body);
  static void Remove(Solid& solid);
  static void Measure(Body& body);
};
