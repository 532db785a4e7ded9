#include <gtest/gtest.h>

#include "engine/picture/mesh_renderer.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"

// The bow is narrow and looks along -z, port is at +x.
TEST(Model, AShipsPartsStandWhereTheyBelong) {
  Asset<Model> ship = Assets::Load<Model>("rank5");
  const Model::Node *left = ship->Find("GunLeft_0"), *right = ship->Find("GunRight_0");
  ASSERT_TRUE(left && right);
  EXPECT_GT(left->position.x, 0.1f);
  EXPECT_LT(right->position.x, -0.1f);

  Asset<Mesh> hull = Assets::Load<Mesh>("rank5/HullNear"), whole = Assets::Load<Mesh>("rank5");
  EXPECT_GT(hull->Box().extents.z, hull->Box().extents.x);
  EXPECT_GT(whole->Box().extents.y, hull->Box().extents.y) << "masts are higher";
  int count = 0;
  for (const Mesh::Part& part : whole->parts) count += part.count;
  EXPECT_EQ(count, static_cast<int>(whole->triangles.size()));
  EXPECT_FALSE(Assets::Find<Mesh>("rank5/nothing"));
}

TEST(Model, ItsPartsBecomeObjects) {
  Object* ship = Assets::Load<Model>("rank5")->NewPrototype("ship", nullptr);
  EXPECT_TRUE(ship->Child("Sails")->Get<MeshRenderer>());
  Ref<Object> gun = ship->Child("GunLeft_0");
  EXPECT_GT(gun->LocalPosition().x, 0.1f);
  EXPECT_FALSE(gun->Get<MeshRenderer>());
  Template::Delete(ship);
}

TEST(Model, FacesLookOutwards) {
  Asset<Mesh> ball = Assets::Load<Mesh>("ball");
  for (size_t i = 0; i < ball->triangles.size(); i += 3) {
    const MeshVertex* corner[3];
    for (size_t c = 0; c < 3; ++c) corner[c] = &ball->vertices[ball->triangles[i + c]];
    Vec3 out = corner[0]->position - ball->Box().center;
    // Clockwise seen from outside.
    Vec3 facing = Cross(corner[1]->position - corner[0]->position, corner[2]->position - corner[0]->position);
    EXPECT_GT(Dot(facing, out), 0);
    EXPECT_GT(Dot(corner[0]->normal, out), 0);
  }
}
