/*
 * Runs bodies through the simulation and compares their speed, spin and place with values worked
 * out by hand. Time moves in steps of a fixed length, and the picture shows a moving body one step
 * behind, while queries see it where it is. So a test that reads a moving body's pose allows for
 * that step, and one that reads its velocity need not. Pushes are gathered and spent in the next
 * step.
 */
#include "engine/physics/query.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "tests/physics/physics_test.h"

namespace {

// Sails as ships do: it adds an acceleration in each frame.
class Sail : public Component {
 public:
  float push = 0;

  static void Fields(FieldList& f) { f.Content("push", &Sail::push); }
  // A push lasts for one step, so it must be given again in each for the speed to hold.
  void OnStep() override { Get<Body>()->PushLocal({0, 0, push}, By::Acceleration); }
};
const ComponentClass<Sail> registeredSail("PhysicsTestSail");

class MotionTest : public PhysicsTest {};

}  // namespace

TEST_F(MotionTest, AShipReachesTheSpeedThatItsDragAllowsAndLosesItAgain) {
  Ref<Body> ship = MakeBox("ship", {});
  ship->Owner().SetEuler({0, 90, 0});
  ship->mass = 3;
  ship->drag = 2;
  Ref<Sail> sail = ship->Owner().Add<Sail>();
  sail->push = -0.5f;
  Run(10);
  // The speed at which a step of drag takes what a step of push gives.
  float top = 0.5f * 0.02f * 0.96f / 0.04f;
  // A step makes (v + 0.01) * 0.96 of v, which leaves 0.24 as it is. The mass of 3 has no part in
  // it, as the push is an acceleration. After the turn by 90 degrees the ship's -z points to -x.
  EXPECT_NEAR(ship->velocity.x, -top, 1e-5f);
  EXPECT_NEAR(ship->velocity.z, 0, 1e-6f);
  sail->push = 0;
  RunSteps(50);
  EXPECT_NEAR(ship->velocity.x, -top * std::pow(0.96f, 50.0f), 1e-5f);
}

TEST_F(MotionTest, PushesAddUpActInTheNextStepAndAreGone) {
  // The speeds come from two pushes of 1 on a mass of 4 in a step of 0.02: a force gives 2 * 0.02
  // / 4 = 0.01, an acceleration 0.04, an impulse 2 / 4 and a velocity the full 2.
  struct {
    By by;
    float velocity;
  } cases[] = {{By::Force, 0.01f}, {By::Acceleration, 0.04f}, {By::Impulse, 0.5f}, {By::Velocity, 2}};
  for (auto [by, velocity] : cases) {
    Ref<Body> body = MakeBox("thing", {}, {2, 2, 2});
    body->mass = 4;
    body->turnDrag = 0;
    body->Push({1, 0, 0}, by);
    body->Push({1, 0, 0}, by);
    // Twice at the front, to the right: it turns clockwise, seen from above.
    body->PushAt({1, 0, 0}, {0, 0, 0.5f}, by);
    body->PushAt({-1, 0, 0}, {0, 0, -0.5f}, by);
    EXPECT_EQ(body->velocity, Vec3{});
    RunSteps(1);
    EXPECT_NEAR(body->velocity.x, velocity, 1e-6f);
    // A cube of this size resists with 2/3 of its mass.
    EXPECT_NEAR(body->spin.y, velocity / 2 * 1.5f, 1e-5f);
    RunSteps(5);
    EXPECT_NEAR(body->velocity.x, velocity, 1e-6f);
    World::DestroyNow(Ref<Object>(body->Owner()));
  }
}

TEST_F(MotionTest, ABodyTurnsAboutItsCenterOfMassAndNotAboutLockedAxes) {
  Ref<Body> body = MakeBox("thing", {5, 0, 0});
  body->centerOfMass = {0, 0, 1};
  body->turnDrag = 0;
  body->canTurn = {0, 1, 0};
  body->canMove = {1, 0, 1};
  body->gravity = true;
  body->spin = {1, Pi / 2, 1};
  // Fifty of the 51 steps show, which is one second and a quarter turn. The center of mass stays
  // at (5, 0, 1) while its offset of 1 swings from z to x, and that puts the object at (4, 0, 1).
  RunSteps(51);
  EXPECT_NEAR(body->Owner().Euler().y, 90, 0.1f);
  EXPECT_LT((body->Owner().Position() - Vec3{4, 0, 1}).Length(), 1e-2f);
  EXPECT_LT((body->VelocityAt({4, 0, 1}) - Vec3{0, 0, Pi / 2}).Length(), 1e-2f);
}

TEST_F(MotionTest, AnExplosionThrowsWhatIsNearAwayAndUp) {
  Ref<Body> near = MakeBox("near", {0.1f, 0, 0}, {0.01f, 0.01f, 0.01f}), far = MakeBox("far", {0, 0, 0.3f});
  // The distance counts from a body's middle: the box of far reaches over the blast, yet its
  // middle is 0.3 away, beyond the radius of 0.2.
  for (const Ref<Body>& body : {near, far}) body->Blast(0.4f, {}, 0.2f, 0.05f);
  RunSteps(1);
  EXPECT_NEAR(near->velocity.Length(), 0.2f, 1e-5f) << "half the impulse at half the radius";
  EXPECT_NEAR(near->velocity.y / near->velocity.x, 0.5f, 1e-4f);
  EXPECT_EQ(far->velocity, Vec3{});
}

TEST_F(MotionTest, FramesSeeABodyBetweenItsLastTwoSteps) {
  Ref<Body> body = MakeBox("thing", {});
  body->velocity = {1, 0, 0};
  float last = -1;
  for (int frame = 1; frame <= 100; ++frame) {
    Engine::RunFrame(0.003);
    float shown = body->Owner().Position().x;
    if (frame > 8) {
      EXPECT_NEAR(shown, 0.003f * static_cast<float>(frame) - Time::Step, 1e-5f);
      EXPECT_GT(shown, last);
    }
    last = shown;
  }
  // Queries see the truth, which is ahead.
  Physics::Hit hit = Physics::CastRay({{5, 0, 0}, {-1, 0, 0}}, 10);
  EXPECT_NEAR(hit.point.x - 0.5f, 0.3f, 1e-4f);
}

TEST_F(MotionTest, WritingAPoseInAFrameChangesOnlyWhatDiffersAndShowsAtOnce) {
  Ref<Body> body = MakeBox("thing", {});
  Object& object = body->Owner();
  body->velocity = {1, 0, 0};
  body->spin = {0, 1, 0};
  body->turnDrag = 0;
  // The ray runs at height 3, so it misses a box that the simulation still has at height 0.
  auto truth = [] { return Physics::CastRay({{9, 3, 0}, {-1, 0, 0}}, 20).object; };
  for (int frame = 0; frame < 60; ++frame) {
    Engine::RunFrame(1 / 60.0);
    // As a walker puts himself on the ground, and a ship rights itself.
    object.SetPosition({object.Position().x, 3, object.Position().z});
    // The angles read here are the shown ones, a step behind. If they were taken over as they are,
    // each frame would hold the turn back.
    object.SetEuler({object.Euler().x, object.Euler().y, 10});
    EXPECT_EQ(object.Position().y, 3);
    EXPECT_TRUE(truth()) << "the simulation has it too";
  }
  // Neither the way nor the turn has suffered.
  EXPECT_NEAR(object.Position().x, 0.98f, 1e-3f);
  EXPECT_NEAR(object.Euler().y, 0.98f * RadToDeg, 0.2f);
  EXPECT_NEAR(object.Euler().z, 10, 0.01f);
  EXPECT_EQ(body->velocity, (Vec3{1, 0, 0}));

  // A leap is no slide, and what moves goes on from there.
  object.SetPosition({50, 0, 50});
  Engine::RunFrame(0.001);
  EXPECT_EQ(object.Position().z, 50);
  EXPECT_NEAR(object.Position().x, 50, 1e-3f);
  // Two steps move it by 0.04, of which the picture shows the first 0.02.
  RunSteps(2);
  EXPECT_NEAR(object.Position().x, 50.02f, 0.01f);
}

TEST_F(MotionTest, AKinematicBodyStaysWhereItIsPut) {
  Ref<Body> body = MakeBox("thing", {});
  body->velocity = {1, 0, 0};
  RunSteps(10);
  body->kinematic = true;
  body->Push({100, 0, 0}, By::Velocity);
  body->Owner().SetPosition({2, 0, 0});
  RunSteps(10);
  EXPECT_EQ(body->Owner().Position(), (Vec3{2, 0, 0}));
  body->kinematic = false;
  RunSteps(10);
  EXPECT_EQ(body->Owner().Position(), (Vec3{2, 0, 0})) << "it has neither kept its speed nor the push";
}
