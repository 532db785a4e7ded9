#pragma once

#include <memory>
#include <vector>

#include "engine/base/math.h"
#include "engine/scene/object.h"

class btRigidBody;
struct Solid;

// What a push is measured in. The first two act for the length of one step, the others at one stroke; mass
// resists Force and Impulse.
enum class By { Force, Acceleration, Impulse, Velocity };

// A thing that moves by the laws of motion and carries the colliders on its object and below it.
//
// Pushes add up until the next step, act in it and are gone after it. Whoever sets the object's pose moves
// the body, which keeps its velocity. Frames see it between its last two steps; a number of the pose that is
// written back unchanged stays the true one.
class Body : public Component, private PoseWatcher {
 public:
  float mass = 1;
  // In each step velocity and spin lose this share of themselves, times the step's length.
  float drag = 0;
  float turnDrag = 0.05f;
  float friction = 0.5f;  // with 0 it slides along whatever it touches
  bool gravity = false;
  // Nothing moves it but who sets its pose. Others still run into it.
  bool kinematic = false;
  Vec3 centerOfMass;  // in local space
  // By the world's axes: 0 locks one, 1 leaves it free.
  Vec3 canMove{1, 1, 1};
  Vec3 canTurn{1, 1, 1};
  // These two go through each other.
  Ref<Body> letsPass;

  Vec3 velocity;
  Vec3 spin;  // radians a second about each of the world's axes

  Body();
  ~Body() override;
  static void Fields(FieldList& f);

  void Push(const Vec3& push, By by = By::Force);
  void PushAt(const Vec3& push, const Vec3& point, By by = By::Force);
  // Along the body's own axes.
  void PushLocal(const Vec3& push, By by = By::Force);
  void Turn(const Vec3& twist, By by = By::Force);
  void TurnLocal(const Vec3& twist, By by = By::Force);
  // An explosion: an impulse away from the point, weaker with the distance and nothing beyond the radius. It
  // comes from `lift` below the point, which throws things up.
  void Blast(float impulse, const Vec3& point, float radius, float lift = 0);

  Vec3 WorldCenter() const { return Owner().ToWorld(centerOfMass); }
  Vec3 VelocityAt(const Vec3& point) const { return velocity + Cross(spin, point - WorldCenter()); }

 private:
  friend class Collider;
  friend class Contacts;
  friend class Simulation;
  friend class Space;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnPoseChanged() override;

  // What the game has written into the object's pose goes into the simulation, and the other way round.
  void ReadPose();
  void WritePose(const Pose& pose);
  void Accelerate();
  void Move();
  void PlaceSolids();
  // How readily a unit of its mass turns about each of its own axes: as a box does that is as large as its
  // colliders.
  Vec3 InverseInertia() const;
  Vec3 CenterOffset() const { return now.rotation * (scale * centerOfMass); }

  Pose now;     // in the simulation
  Pose before;  // a step earlier
  Pose shown;   // the object's, when it was last read or written
  Vec3 scale{1, 1, 1};
  bool isRead = true;  // nobody has written the object's pose since
  bool isWriting = false;

  // What the next step adds.
  Vec3 newVelocity;
  Vec3 newSpin;
  Vec3 newTwist;  // is resisted by the inertia

  uint32_t number = 0;  // counts all that join the simulation
  std::vector<Solid*> solids;
  Bounds extent;  // of the solids, in its own space

  std::unique_ptr<btRigidBody> counterpart;  // what Bullet sees when it meets others
};
