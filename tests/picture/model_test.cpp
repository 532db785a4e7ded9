#include <gtest/gtest.h>

#include "engine/assets/shelf.h"
#include "engine/base/text.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "tests/content/folder.h"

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

TEST(Model, ABrokenFileIsOneErrorWhereverItBreaks) {
  std::string whole = Assets::ReadFile(Assets::Root() + "models/ball.glb");
  ContentFolder content;
  for (size_t length : {4u, 30u, 900u, 3000u})
    content.Write("models/torn" + ToText(static_cast<int>(length)) + ".glb", whole.substr(0, length));
  std::string wrong = whole;
  // The first corner of the first triangle lies in the last part of the file.
  std::fill(wrong.end() - 40, wrong.end(), '\xff');
  content.Write("models/torn0.glb", wrong);
  for (const char* name : {"torn0", "torn4", "torn30", "torn900", "torn3000"})
    EXPECT_THROW(Assets::Find<Model>(name), FormatError) << name;
}
