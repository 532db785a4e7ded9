/*
 * Keeps a body's pose and motion in the simulation and trades them with its object. Pushes gather
 * in newVelocity, newSpin and newTwist; Accelerate turns them into velocity and spin and clears
 * them, and Move then carries the pose along. ReadPose takes over what the game has written and
 * WritePose hands the simulated pose back, with shown, the object's pose as last seen, to tell
 * what has changed.
 */
#include "engine/physics/body.h"

#include <BulletDynamics/Dynamics/btRigidBody.h>

#include <algorithm>

#include "engine/base/time.h"
#include "engine/physics/collider.h"
#include "engine/physics/space.h"
#include "engine/scene/fields.h"

static const ComponentClass<Body> registered("Body");

namespace {

// A unit of length is about 30 m.
constexpr Vec3 Gravity{0, -9.81f / 30, 0};
constexpr float Vec3::*Axes[] = {&Vec3::x, &Vec3::y, &Vec3::z};

// What a push adds to the velocity of a body.
Vec3 Gain(const Vec3& push, By by, float mass) {
  // With mass 2, a force of 10 adds 5 times the step's length and an impulse of 10 adds 5 at once.
  switch (by) {
    case By::Force:
      return push * (Time::Step / mass);
    case By::Acceleration:
      return push * Time::Step;
    case By::Impulse:
      return push / mass;
    case By::Velocity:
      return push;
  }
  return {};
}

// What has gone through the frame of a parent and back differs by a little noise.
bool Differs(float a, float b, float size) { return std::fabs(a - b) > 3e-7f * size; }

bool Differs(const Quat& a, const Quat& b) {
  return Differs(a.x, b.x, 1) || Differs(a.y, b.y, 1) || Differs(a.z, b.z, 1) || Differs(a.w, b.w, 1);
}

// The numbers that somebody has written, and for the rest the true ones.
Vec3 Merge(const Vec3& truth, const Vec3& shown, const Vec3& written) {
  // Noise grows with the numbers, so the tolerance follows the largest of them. With truth 1.23
  // and shown 1.2, a written 1.2 leaves 1.23, a written 5 makes it 5.
  float size = 1 + std::max({std::fabs(shown.x), std::fabs(shown.y), std::fabs(shown.z)});
  Vec3 merged = truth;
  for (float Vec3::*axis : Axes)
    if (Differs(written.*axis, shown.*axis, size)) merged.*axis = written.*axis;
  return merged;
}

// The same for the three angles.
Quat Merge(const Quat& truth, const Quat& shown, const Quat& written) {
  if (!Differs(written, shown)) return truth;
  constexpr float noise = 0.001f;
  Vec3 old = shown.ToEuler(), wanted = written.ToEuler(), angles = truth.ToEuler();
  int changes = 0;
  for (float Vec3::*axis : Axes) {
    if (std::fabs(SignedDegrees(wanted.*axis - old.*axis)) < noise) continue;
    angles.*axis = wanted.*axis;
    ++changes;
  }
  // With one or two angles changed, the others keep their true values. If all three changed, or
  // none beyond the noise although the quaternions differ, the written rotation counts as a whole.
  return changes == 1 || changes == 2 ? Quat::FromEuler(angles) : written;
}

}  // namespace

Body::Body()
    : counterpart(
          std::make_unique<btRigidBody>(btRigidBody::btRigidBodyConstructionInfo(1, nullptr, nullptr))) {
  counterpart->setFlags(0);
  counterpart->setUserPointer(this);
}
Body::~Body() = default;

void Body::Fields(FieldList& f) {
  f.Content("mass", &Body::mass);
  f.Content("drag", &Body::drag);
  f.Content("turnDrag", &Body::turnDrag);
  f.Content("friction", &Body::friction);
  f.Content("gravity", &Body::gravity);
  f.Content("kinematic", &Body::kinematic);
  f.Content("centerOfMass", &Body::centerOfMass);
  f.Content("canMove", &Body::canMove);
  f.Content("canTurn", &Body::canTurn);
  f.Game("velocity", &Body::velocity);
  f.Game("spin", &Body::spin);
}

// ---- pushes

void Body::Push(const Vec3& push, By by) { newVelocity += Gain(push, by, mass); }

void Body::PushAt(const Vec3& push, const Vec3& point, By by) {
  Vec3 gain = Gain(push, by, mass);
  newVelocity += gain;
  // Where mass counts, gain is already divided by it, which is why InverseInertia leaves mass out.
  // An arm of 2 along x and a gain of 1 along y twist by 2 about z.
  newTwist += Cross(point - WorldCenter(), gain);
}

void Body::PushLocal(const Vec3& push, By by) { Push(Owner().Rotation() * push, by); }

void Body::Turn(const Vec3& twist, By by) {
  bool isResisted = by == By::Force || by == By::Impulse;
  (isResisted ? newTwist : newSpin) += Gain(twist, by, mass);
}

void Body::TurnLocal(const Vec3& twist, By by) { Turn(Owner().Rotation() * twist, by); }

void Body::Blast(float impulse, const Vec3& point, float radius, float lift) {
  Vec3 center = WorldCenter();
  float distance = (center - point).Length();
  // Also keeps a radius of 0 from being divided by. At a quarter of the radius three quarters of
  // the impulse are left; lift changes the direction alone.
  if (distance >= radius) return;
  Vec3 away = (center - point + Up * lift).Normalized();
  Push(away * (impulse * (1 - distance / radius)), By::Impulse);
}

// ---- between the object and the simulation

void Body::OnEnabled() {
  scale = Owner().Scale();
  now = before = shown = {Owner().Position(), Owner().Rotation()};
  Owner().Watch(*this);
  Space::Join(*this);
}

void Body::OnDisabled() {
  Space::Leave(*this);
  Owner().Unwatch(*this);
  newVelocity = newSpin = newTwist = {};
  isRead = true;
}

void Body::OnPoseChanged() {
  // WritePose sets isWriting so that its own changes do not count as the game's.
  if (!isWriting) Space::Unsettle(*this);
}

void Body::ReadPose() {
  Pose written{Owner().Position(), Owner().Rotation()};
  // Both poses take the change, so a body set elsewhere jumps there instead of being seen on the
  // way.
  for (Pose* pose : {&now, &before})
    *pose = {Merge(pose->position, shown.position, written.position),
             Merge(pose->rotation, shown.rotation, written.rotation)};
  shown = written;
  scale = Owner().Scale();
  isRead = true;
  PlaceSolids();
}

void Body::WritePose(const Pose& pose) {
  // What its parent has just carried along stays there if it is kinematic.
  if (isRead ? pose == shown : kinematic) return;
  isWriting = true;
  Owner().SetPosition(pose.position);
  Owner().SetRotation(pose.rotation);
  isWriting = false;
  // Reading also makes the objects tell of the next change.
  shown = {Owner().Position(), Owner().Rotation()};
  for (const Solid* solid : solids) solid->collider.Owner().Position();
}

void Body::PlaceSolids() {
  for (Solid* solid : solids) Space::Place(*solid);
}

// ---- motion

Vec3 Body::InverseInertia() const {
  if (extent.extents == Vec3{}) return {1, 1, 1};
  // In a box each half size h counts h * h / 3, and arm * arm shifts the axis to the center of
  // mass. Half sizes of 3 around that center give 3 each, so 1 / 6 about every axis.
  Vec3 arm = extent.center - scale * centerOfMass;
  Vec3 spread = extent.extents * extent.extents / 3 + arm * arm;
  return {1 / (spread.y + spread.z), 1 / (spread.x + spread.z), 1 / (spread.x + spread.y)};
}

void Body::Accelerate() {
  before = now;
  if (kinematic) {
    velocity = spin = {};
  } else {
    if (gravity) newVelocity += Gravity * Time::Step;
    // InverseInertia holds for the body's own axes, so the twist is turned into them and the
    // result back.
    if (newTwist != Vec3{})
      newSpin += now.rotation * (InverseInertia() * (now.rotation.Inverse() * newTwist));
    // The factor ends at 0, so a large drag stops the body but cannot reverse it.
    velocity = (velocity + newVelocity) * std::max(0.0f, 1 - drag * Time::Step) * canMove;
    spin = (spin + newSpin) * std::max(0.0f, 1 - turnDrag * Time::Step) * canTurn;
  }
  newVelocity = newSpin = newTwist = {};
}

void Body::Move() {
  now.position += velocity * Time::Step;
  if (spin != Vec3{}) {
    // The turn goes about the center of mass, while position is the object's origin. With the
    // center 1 to the right, half a turn would put it 1 to the left, so position moves 2 to the
    // right.
    Vec3 arm = CenterOffset();
    Quat turn = Quat::AxisAngle(spin, spin.Length() * Time::Step * RadToDeg);
    now.rotation = (turn * now.rotation).Normalized();
    now.position += arm - CenterOffset();
  }
  if (now != before) PlaceSolids();
}
