/*
 * Loads models and checks their geometry, the objects that are made of them and the error that a
 * torn file gives. A mesh is found by the name of its model, or by model and part, as in
 * "rank5/Sails". Where single corners or triangles are read, Whole is called on the mesh before.
 */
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
  ASSERT_TRUE(ship->Find("Sails"));
  Asset<Mesh> sails = Assets::Load<Mesh>("rank5/Sails");
  // The first corner of the first sail is at the left arm of its yard, its last one at the right of its foot.
  const MeshVertex &first = sails->Whole().vertices[0], &last = sails->vertices[41];
  EXPECT_GT(first.position.x, 0.1f);
  EXPECT_LT(last.position.x, -0.1f);
  EXPECT_NEAR(last.position.y + last.morph.y, first.position.y, 0.01f) << "furled, the foot lies at the yard";

  Asset<Mesh> hull = Assets::Load<Mesh>("rank5/HullNear"), whole = Assets::Load<Mesh>("rank5");
  EXPECT_GT(hull->Box().extents.z, hull->Box().extents.x);
  EXPECT_GT(whole->Box().extents.y, hull->Box().extents.y) << "masts are higher";
  int count = 0;
  for (const Mesh::Part& part : whole->parts) count += part.count;
  // Parts count corners, three to a triangle, as the list of triangles does.
  EXPECT_EQ(count, static_cast<int>(whole->Whole().triangles.size()));
  EXPECT_FALSE(Assets::Find<Mesh>("rank5/nothing"));
}

TEST(Model, ItsPartsBecomeObjects) {
  Object* ship = Assets::Load<Model>("rank5")->NewPrototype("ship", nullptr);
  EXPECT_TRUE(ship->Child("Sails")->Get<MeshRenderer>());
  Object* guns = Assets::Load<Model>("tower-guns")->NewPrototype("guns", ship);
  Ref<Object> gun = guns->Child("Gun_1");
  EXPECT_GT(gun->LocalPosition().x, 0.1f);
  // It has a place of its own but nothing to draw.
  EXPECT_FALSE(gun->Get<MeshRenderer>());
  Template::Delete(ship);
}

TEST(Model, FacesLookOutwards) {
  Asset<Mesh> ball = Assets::Load<Mesh>("ball");
  // Called for what it does to the mesh, as its result is not used; the lists are read after it.
  ball->Whole();
  for (size_t i = 0; i < ball->triangles.size(); i += 3) {
    const MeshVertex* corner[3];
    for (size_t c = 0; c < 3; ++c) corner[c] = &ball->vertices[ball->triangles[i + c]];
    // Away from the middle is outwards on a ball. For a shape with hollows this test would not
    // hold.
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
  // A glb starts with a header of 12 bytes, and its first chunk with 8 more. So 4 breaks off
  // within the header, and 30 leaves ten bytes of the first chunk's data. The file must be longer
  // than 3000 bytes, or the last piece would be whole and throw nothing.
  for (size_t length : {4u, 30u, 900u, 3000u})
    content.Write("models/torn" + ToText(static_cast<int>(length)) + ".glb", whole.substr(0, length));
  for (const char* name : {"torn4", "torn30", "torn900", "torn3000"})
    EXPECT_THROW(Assets::Find<Model>(name), FormatError) << name;
}
