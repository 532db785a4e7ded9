/*
 * Bends a two-bone limb so that its end takes the pose of the component's object. OnCreated finds
 * the nearest parent that also has the limb below it and notes the limb's rest pose there; OnFrame
 * relies on both, solves the triangle in that parent's space and writes the bones' local poses.
 */
#include "engine/scene/reach.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/fields.h"

// After Animation.
static const ComponentClass<Reach> registered("Reach", 910);

namespace {

Pose PoseIn(const Object* top, const Object* part) {
  Pose pose;
  for (; part != top; part = part->Parent().Get())
    pose = Pose{part->LocalPosition(), part->LocalRotation()} * pose;
  return pose;
}

// In a triangle, between the sides a and b, in degrees.
float Corner(float a, float b, float opposite) {
  // Law of cosines: sides 3 and 4 opposite 5 give 0, so 90 degrees. The clamp keeps rounding from
  // pushing acos out of its range into NaN.
  return std::acos(std::clamp((a * a + b * b - opposite * opposite) / (2 * a * b), -1.0f, 1.0f)) * RadToDeg;
}

}  // namespace

void Reach::Fields(FieldList& f) {
  f.Content("upper", &Reach::upper);
  f.Content("lower", &Reach::lower);
  f.Content("end", &Reach::end);
  f.Content("shoulder", &Reach::shoulder).Optional();
  f.Content("bend", &Reach::bend);
  f.Content("shrug", &Reach::shrug);
  f.Content("carried", &Reach::isCarried);
  f.Game("lift", &Reach::lift);
}

void Reach::OnCreated() {
  top = Owner().Parent();
  while (!upper->IsBelow(*top)) top = top->Parent();
  bodyAtRest = PoseIn(top.Get(), upper->Parent().Get());
  jointAtRest = upper->LocalPosition();
}

void Reach::OnFrame() {
  Pose body = isCarried ? bodyAtRest : PoseIn(top.Get(), upper->Parent().Get());
  Pose goal = PoseIn(top.Get(), &Owner());
  goal.position.y += lift;
  Quat toBody = body.rotation.Inverse();
  Vec3 way = toBody * (goal.position - body.position) - jointAtRest;
  // None of the shrug when the goal is straight below, half when level, all when straight above.
  Vec3 shrugged = shrug * (0.5f + way.Normalized().y * 0.5f);
  way -= shrugged;

  // Never quite straight, or the joint would jump.
  float thigh = lower->LocalPosition().Length(), shin = end->LocalPosition().Length();
  float far = std::clamp(way.Length(), std::abs(thigh - shin) * 1.01f, (thigh + shin) * 0.999f);
  float atUpper = Corner(thigh, far, shin), atEnd = Corner(shin, far, thigh);

  // Straight to the goal, and then bent.
  Vec3 hinge = Cross(Up * -1, bend);
  Quat upperTurn = Quat::FromTo(Up * -1, way) * Quat::AxisAngle(hinge, atUpper);
  // The lower bone turns back by both angles: with 30 and 40 the joint's inner angle is 110, so it
  // turns by -70.
  Quat lowerTurn = Quat::AxisAngle(hinge, -atUpper - atEnd);
  upper->SetLocalPosition(jointAtRest + shrugged);
  upper->SetLocalRotation(upperTurn);
  lower->SetLocalRotation(lowerTurn);
  if (shoulder) {
    shoulder->SetLocalPosition(upper->LocalPosition());
    shoulder->SetLocalRotation(Blend({}, upperTurn, 0.5f));
  }
  // Undoes the turns of both bones and the body, so that only the goal's rotation is left.
  end->SetLocalRotation((upperTurn * lowerTurn).Inverse() * toBody * goal.rotation);
}
