/*
 * Draws small scenes without a window, 80 by 40 pixels large, and checks the colours of single
 * pixels. The fixture sets up one camera without fog; a test adds signs, sprites or a painter of
 * its own, calls Draw to fill the pixel buffer and asks At for a place in it. At sees what the
 * last Draw left, so a change to the scene needs another Draw first. Row 0 is the bottom of the
 * picture.
 */
#include "engine/picture/picture.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>

#include "engine/app/engine.h"
#include "engine/app/screen.h"
#include "engine/picture/camera.h"
#include "engine/picture/gl.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/scenery.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/object.h"
#include "engine/scene/world.h"

namespace {

class PictureTest : public testing::Test {
 protected:
  PictureTest() {
    Screen::SetSize(80, 40);
    // A fatal assertion cannot be used in a constructor, so a machine without graphics ends the
    // whole program here.
    if (!Graphics::OpenHidden()) std::abort();
    camera = Object::Create("camera")->Add<Camera>();
    camera->clear = ClearMode::Colour;
    Scenery::fog = FogKind::None;
  }
  ~PictureTest() override { Engine::Reset(); }

  struct Pixel {
    int red, green, blue;
    bool operator==(const Pixel&) const = default;
    // With this a failed comparison prints the three colours as numbers.
    friend std::ostream& operator<<(std::ostream& out, const Pixel& p) {
      return out << p.red << ' ' << p.green << ' ' << p.blue;
    }
  };
  void Draw() { pixels = Picture::Read(); }
  Pixel At(int x, int y) const {
    // A pixel takes four bytes, of which the last is left out: (5, 1) starts at byte (80 + 5) * 4
    // = 340. Nothing checks the range, so x and y must lie on the screen and Draw must have run.
    const uint8_t* p = &pixels[static_cast<size_t>(y * Screen::Width() + x) * 4];
    return {p[0], p[1], p[2]};
  }

  Ref<Camera> camera;
  std::vector<uint8_t> pixels;
};

// A square of 2 by 2 that faces -z: red on its left, blue on its right, as one reads it; both above a green
// foot.
Ref<MeshRenderer> AddSign(const Vec3& place) {
  Ref<MeshRenderer> sign = Object::Create("sign")->Add<MeshRenderer>();
  sign->Owner().SetPosition(place);
  Mesh& mesh = sign->OwnMesh();
  auto add = [&](float left, float bottom, float right, float top, std::array<uint8_t, 3> c) {
    // The corners count from the vertices already there, so the second rectangle gets the
    // triangles 4 5 6 and 4 6 7.
    auto first = static_cast<uint32_t>(mesh.vertices.size());
    for (Vec2 p : {Vec2{left, bottom}, Vec2{left, top}, Vec2{right, top}, Vec2{right, bottom}})
      mesh.vertices.push_back({{p.x, p.y, 0}, {0, 0, -1}, {c[0], c[1], c[2], 255}, {}, {}});
    for (uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) mesh.triangles.push_back(first + corner);
  };
  add(-1, 0, 0, 1, {255, 0, 0});
  add(0, 0, 1, 1, {0, 0, 255});
  add(-1, -1, 1, 0, {0, 255, 0});
  // One part spans all three rectangles, 18 indices in one material.
  mesh.parts = {{Material::Standard(), 0, static_cast<int>(mesh.triangles.size())}};
  // This comes after the last change to the mesh; tests that recolour the vertices later call it
  // again.
  mesh.Update();
  return sign;
}

// The lower left half of a square, clockwise when seen from -z; its upper right stays empty.
constexpr Vec3 Corners[] = {{-1, -1, 0}, {-1, 1, 0}, {1, -1, 0}};

}  // namespace

TEST_F(PictureTest, CamerasShareTheScreenAndOverlaysDrawOnTop) {
  Ref<Camera> half = Object::Create("half")->Add<Camera>();
  half->clear = ClearMode::Colour;
  half->background = {1, 0, 0, 1};
  half->viewport = {{0.5f, 0}, {0.5f, 1}};
  half->depth = 1;
  Ref<Camera> over = Object::Create("over")->Add<Camera>();
  over->clear = ClearMode::Colour;
  over->isOverlay = true;
  over->background = {0, 1, 0, 1};
  over->viewport = {{0, 0}, {0.25f, 0.5f}};
  // The overlay covers the pixels 0 to 19 both ways. So (5, 5) lies in it, (5, 35) above it on the
  // first camera's black, and (60, 5) in the right half, which begins at 40.
  camera->overlays = {over};
  Draw();
  EXPECT_EQ(At(5, 5), (Pixel{0, 255, 0}));
  EXPECT_EQ(At(5, 35), (Pixel{0, 0, 0}));
  EXPECT_EQ(At(60, 5), (Pixel{255, 0, 0}));
}

TEST_F(PictureTest, WhatFacesTheCameraIsNotMirrored) {
  AddSign({0, 0, 3});
  Draw();
  Pixel left = At(30, 25), right = At(50, 25), foot = At(40, 10);
  // Shading may change the exact values, so the test compares the channels with each other.
  EXPECT_GT(left.red, 2 * left.blue) << left;
  EXPECT_GT(right.blue, 2 * right.red) << right;
  EXPECT_GT(foot.green, 2 * foot.red) << foot;
  camera->Owner().SetPosition({0, 0, 6});
  // From z = 6 the camera looks back at the sign's far side, whose triangles turn away from it.
  camera->Owner().SetEuler({0, 180, 0});
  Draw();
  EXPECT_EQ(At(30, 25), (Pixel{0, 0, 0})) << "its back is not drawn";
}

TEST_F(PictureTest, WhatLiesRightBehindAnotherThingStaysHiddenFarFromTheWorldsMiddle) {
  const Vec3 there{400, 0, 400};
  AddSign(there + Forward * 1.5f);
  // The gap is 0.0007, while neighbouring floats near 400 are about 0.00003 apart. Small errors in
  // the positions are enough to let the rear sign through.
  Ref<MeshRenderer> behind = AddSign(there + Forward * 1.5007f);
  // White is high in all three channels and the front sign's colours in one, so the smallest
  // channel tells which sign a pixel shows.
  for (MeshVertex& vertex : behind->OwnMesh().vertices) std::ranges::fill(vertex.color, 255);
  behind->OwnMesh().Update();
  // A little smaller, so that it does not stick out past the front sign's edges.
  behind->Owner().SetLocalScale({0.9f, 0.9f, 1});
  camera->Owner().SetPosition(there);
  camera->Owner().SetEuler({12, 25, 0});
  Draw();
  int shown = 0;
  for (int y = 0; y < Screen::Height(); ++y)
    for (int x = 0; x < Screen::Width(); ++x) {
      auto [red, green, blue] = At(x, y);
      shown += std::min({red, green, blue}) > 40;
    }
  EXPECT_LE(shown, 2) << "the sign has a seam";
}

TEST_F(PictureTest, WhatIsSmallOnTheScreenIsDrawnCoarselyOrNotAtAll) {
  // The coarse sign stands behind the camera and is not seen itself; it just lends its mesh.
  Ref<MeshRenderer> sign = AddSign({0, 0, 3}), coarse = AddSign({0, 0, -9});
  for (MeshVertex& vertex : coarse->OwnMesh().vertices) std::ranges::fill(vertex.color, 255);
  coarse->OwnMesh().Update();
  sign->farGrain = 0.08f;
  Draw();
  // So small and with no far mesh to take its place, the sign is left out.
  EXPECT_EQ(At(40, 15), (Pixel{0, 0, 0}));
  sign->farMesh = Asset<Mesh>(&coarse->OwnMesh());
  Draw();
  // The fine sign's foot is green without red, so red here comes from the white coarse mesh.
  EXPECT_GT(At(40, 15).red, 0);
  // A narrower view makes the sign larger on the screen without moving it.
  camera->fieldOfView = 30;
  Draw();
  EXPECT_GT(At(40, 15).green, 2 * At(40, 15).red) << "a spyglass brings the fine one back";
}

TEST_F(PictureTest, OnlyWhatACameraDrawsAndHasInViewIsVisible) {
  Ref<MeshRenderer> sign = AddSign({0, 0, 3});
  EXPECT_TRUE(sign->IsVisible());
  sign->Owner().SetLayer(5);
  camera->cullingMask = ~(1 << 5);
  EXPECT_FALSE(sign->IsVisible());
  Draw();
  EXPECT_EQ(At(30, 25), (Pixel{0, 0, 0}));
  // With all bits set layer 5 is drawn again, so from here on just the place can hide the sign:
  // behind the camera, beside the view or below it.
  camera->cullingMask = -1;
  for (Vec3 outside : {Vec3{0, 0, -3}, Vec3{9, 0, 3}, Vec3{0, -5, 3}}) {
    sign->Owner().SetPosition(outside);
    EXPECT_FALSE(sign->IsVisible()) << outside.x << ' ' << outside.y << ' ' << outside.z;
  }
}

TEST_F(PictureTest, ASpriteShowsWhatCodePaints) {
  // Two pixels beside each other: red and green.
  Texture painted{.width = 2, .height = 1, .painted = {255, 0, 0, 255, 0, 255, 0, 255}};
  painted.Changed();
  Sprite sprite{.texture = Asset<Texture>(&painted), .area = {{0, 0}, {2, 1}}, .pixelsPerUnit = 1};
  Ref<SpriteRenderer> shown = Object::Create("sprite")->Add<SpriteRenderer>();
  shown->Owner().SetPosition({0, 0, 2});
  shown->sprite = Asset<Sprite>(&sprite);
  auto look = [&] {
    Draw();
    return At(25, 20).red > 200 && At(55, 20).green > 200   ? "red green"
           : At(25, 20).green > 200 && At(55, 20).red > 200 ? "green red"
                                                            : "else";
  };
  EXPECT_STREQ(look(), "red green");
  shown->flipX = true;
  EXPECT_STREQ(look(), "green red");
  // Four bytes are one pixel, so this swaps the two. Still flipped, the sprite then reads red and
  // green again, provided that Changed makes the new paint count.
  std::rotate(painted.painted.begin(), painted.painted.begin() + 4, painted.painted.end());
  painted.Changed();
  EXPECT_STREQ(look(), "red green");
  // The sprite and the texture are local and die before the fixture resets the engine, so the
  // component that shows them must go first.
  World::DestroyNow(Ref<Component>(shown));
}

TEST_F(PictureTest, WhatCannotBeCompiledDrawsInAShrillColour) {
  VertexArray triangle({{VertexPart::Position, VertexPart::Float, 3, 0}}, sizeof(Vec3));
  triangle.SetVertices(Corners, sizeof Corners, VertexArray::Use::Once);
  const uint32_t order[] = {0, 1, 2};
  triangle.SetIndices(order);
  Picture::SetPainter(Picture::Stage::Sea, [&](const View&) {
    const ShaderProgram& shader = ShaderProgram::Load("no such shader");
    shader.Use();
    shader.Set("world", Mat4::Pose({0, 0, 2}, {}, {1, 1, 1}));
    Graphics::Set({});
    triangle.Draw();
  });
  Draw();
  // The painter holds a reference to the local triangle and must not outlast it.
  Picture::SetPainter(Picture::Stage::Sea, nullptr);
  EXPECT_EQ(At(30, 10), (Pixel{255, 0, 255})) << "its front side is clockwise";
  EXPECT_EQ(At(50, 30), (Pixel{0, 0, 0}));
}
