/*
 * Asks the physics what rays and spheres meet, in scenes where no frame runs, so a query must take
 * in changes by itself. Most things stand along the x axis, and the first name along a ray tells
 * which of them it sees. The tests cover where a shape is struck, what a ray passes because of its
 * layer, trigger, side or body, and how moving, switching off or destroying things changes the
 * next answer.
 */
#include "engine/physics/query.h"

#include "engine/scene/world.h"
#include "tests/physics/physics_test.h"

namespace {

class QueryTest : public PhysicsTest {
 protected:
  // What a ray along +x meets first.
  static std::string Ahead(const Vec3& from = {-10, 0, 0}) {
    Physics::Hit hit = Physics::CastRay({from, Right}, INFINITY);
    return hit ? hit.object->Name() : "";
  }
};

}  // namespace

TEST_F(QueryTest, ARayTellsWhereItMeetsEachShape) {
  // Far out, turned and stretched; each shape then reaches one unit to the left.
  Ref<Object> thing = Make("thing", {700, 0, 700});
  thing->SetEuler({0, 90, 0});
  thing->SetLocalScale({1, 1, 2});
  // The collider is destroyed at the end, so that the next shape stands alone. Its surface is at
  // 700 - 1 = 699, which is 9 from the start. The direction has a length of 2, so the distance is
  // in units and not in multiples of it.
  auto check = [](Ref<Collider> collider) {
    const char* shape = collider->Type().Name();
    Physics::Hit hit = Physics::CastRay({{690, 0, 700.01f}, {2, 0, 0}}, 100);
    EXPECT_EQ(hit.collider, collider) << shape;
    EXPECT_NEAR(hit.distance, 9, 1e-3f) << shape;
    EXPECT_LT((hit.normal + Right).Length(), 0.05f) << shape;
    EXPECT_FALSE(Physics::RayHits({{690, 0, 700.01f}, Right}, 8.9f)) << shape;
    World::DestroyNow(collider);
  };
  List<Vec3> corners;
  for (float x : {-1.0f, 1.0f})
    for (float y : {-1.0f, 1.0f})
      for (float z : {-0.5f, 0.5f}) corners.push_back({x, y, z});
  check(thing->Add<BoxCollider>());
  check(thing->Add<SphereCollider>());
  check(thing->Add<CapsuleCollider>());
  Ref<HullCollider> hull = thing->Add<HullCollider>();
  hull->SetPoints(corners);
  check(hull);
  Ref<WallCollider> wall = thing->Add<WallCollider>();
  // A corner's index adds 4, 2 and 1 for the higher x, y and z, so 0, 2, 4 and 6 are the face at z
  // = -0.5. Turn and stretch bring it one unit to the left, and the order of its corners makes it
  // face the ray.
  wall->SetTriangles(corners, {0, 2, 4, 4, 2, 6});
  check(wall);
}

TEST_F(QueryTest, ARayPassesWhatItShouldNotSee) {
  // A ship of two hulls with a wide zone around it, and the player in one of the hulls.
  Ref<Body> ship = MakeBox("ship", {});
  Ref<Object> bow = Make("bow", {2, 0, 0}, ship->Owner());
  bow->Add<BoxCollider>();
  Ref<Object> zone = Make("zone", {}, ship->Owner());
  zone->Add<SphereCollider>()->SetRadius(8);
  zone->Get<SphereCollider>()->SetTrigger(true);
  // From behind, a wall is not seen.
  Make("back", {3, 0, 0})->Add<WallCollider>()->SetTriangles({{0, -1, -1}, {0, 1, -1}, {0, 0, 1}}, {0, 1, 2});
  Ref<Object> unseen = Make("unseen", {4, 0, 0});
  unseen->Add<BoxCollider>();
  unseen->SetLayer(Physics::UnseenLayer);
  Make("island", {6, 0, 0})->Add<BoxCollider>();

  // The ray starts inside the ship's own box, and the bow is passed too, as it belongs to the same
  // body.
  EXPECT_EQ(Ahead({0.1f, 0, 0}), "island");
  EXPECT_EQ(Ahead({1, 0, 0}), "ship") << "between the hulls it is outside of both";
  EXPECT_EQ(Physics::CastRay({{1, 0, 0}, Right}, 9).collider, bow->Get<Collider>());
  // It ends at x = 5, and the island begins at 5.5.
  EXPECT_FALSE(Physics::RayHits({{-10, 0, 0}, Right}, 15, Physics::RayLayers, ship->Owner()));
  EXPECT_EQ(Physics::CastRay({{2.9f, 0, 0}, Right}, 9, 1 << Physics::UnseenLayer).object, unseen);
  // Without layer 0 it passes the island, and it ends at 3.1, before the wall.
  EXPECT_EQ(Physics::CastRay({{10, 0, 0}, -Right}, 6.9f, ~1).object, unseen);
  EXPECT_EQ(Physics::CastPointer({{-10, 0, 0}, Right}, Physics::AllLayers).collider, zone->Get<Collider>());
}

TEST_F(QueryTest, QueriesSeeWhatTheSameCallHasChanged) {
  Ref<Object> far = Make("far", {5, 0, 0});
  far->Add<BoxCollider>();
  Ref<Body> body = MakeBox("ship", {});
  EXPECT_EQ(Ahead(), "ship");
  body->Owner().SetPosition({0, 3, 0});
  EXPECT_EQ(Ahead(), "far");
  body->Owner().SetPosition({});
  body->Owner().SetActive(false);
  EXPECT_EQ(Ahead(), "far");
  body->Owner().SetActive(true);
  EXPECT_EQ(Ahead(), "ship");
  body->Get<BoxCollider>()->SetEnabled(false);
  EXPECT_EQ(Ahead(), "far");
  body->Get<BoxCollider>()->SetEnabled(true);
  body->Get<BoxCollider>()->SetCenter({0, 5, 0});
  EXPECT_EQ(Ahead(), "far");
  // The half turn brings the box's center from 5 above the object to 5 below, so at height 5 it is
  // on the ray again.
  body->Owner().SetEuler({0, 0, 180});
  body->Owner().SetPosition({0, 5, 0});
  EXPECT_EQ(Ahead(), "ship");
  body->SetEnabled(false);
  EXPECT_EQ(Ahead(), "ship") << "the collider now stands by itself";
  World::Destroy(Ref<Object>(body->Owner()));
  EXPECT_EQ(Ahead(), "far") << "though it is still there for this frame";
  Ref<Object> island = Make("island", {1, 9, 0});
  Make("tower", {2, 0, 0}, island)->Add<BoxCollider>();
  EXPECT_EQ(Ahead(), "tower");
  // The tower goes along by 8 to x = 10, behind far.
  island->SetPosition({9, 9, 0});
  EXPECT_EQ(Ahead(), "far");
  Ref<WallCollider> wall = Make("wall", {})->Add<WallCollider>();
  wall->SetTriangles({{0, -1, -1}, {0, 0, 1}, {0, 1, -1}}, {0, 1, 2});
  EXPECT_EQ(Ahead(), "wall");
  wall->SetTriangles({}, {});
  EXPECT_EQ(Ahead(), "far");
}

TEST_F(QueryTest, ASphereFindsAllThatReachIntoIt) {
  MakeBox("c", {0.9f, 0, 0});
  MakeBox("a", {0, 0, 0});
  // Its corner is near, its box nearer.
  MakeBox("beyond", {1.1f, 1.1f, 0})->Owner().SetEuler({0, 0, 45});
  Make("wall", {0, -0.45f, 0})
      ->Add<WallCollider>()
      ->SetTriangles({{-9, 0, -9}, {0, 0, 9}, {9, 0, -9}}, {0, 1, 2});
  std::string names;
  for (Ref<Collider>& collider : Physics::InSphere({0.1f, 0, 0}, 0.5f))
    names += collider->Owner().Name() + " ";
  // The order is that of their making and not of distance: a holds the middle of the sphere and
  // comes second. The bounds of the turned box come within 0.49 of that middle, but its side stays
  // almost a unit away.
  EXPECT_EQ(names, "c a wall ");
}
