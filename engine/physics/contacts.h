#pragma once

class Body;
class btCollisionObject;
class btRigidBody;
struct Solid;

// Who touches whom, and what comes of it.
class Contacts {
 public:
  // Bodies that touch stop or push each other.
  static void Resolve();
  // Tells both sides of what has begun to touch. They may destroy anything.
  static void Tell();
  // The solid has another shape or place: the points where it touched others are none any more.
  static void Loosen(const Solid& solid);
  static void Reset();

 private:
  // A fast body does not jump over what is thinner than its way of one step.
  static void StopAtObstacle(Body& body);
  static void Find(const Body& body);
  // What Bullet knows of a body, brought up to date once a step.
  static btRigidBody& Counterpart(Body& body);
  static void TakeOver(const btRigidBody& counterpart);
  static btCollisionObject& Side(const Solid& solid);
};
