#include "engine/picture/picture.h"

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/app/screen.h"
#include "engine/picture/camera.h"
#include "engine/picture/gl.h"
#include "engine/scene/object.h"

namespace {

class PictureTest : public testing::Test {
 protected:
  PictureTest() {
    Screen::SetSize(80, 40);
    if (!Graphics::OpenHidden()) std::abort();
    camera = Object::Create("camera")->Add<Camera>();
    camera->clear = ClearMode::Colour;
  }
  ~PictureTest() override { Engine::Reset(); }

  struct Pixel {
    int red, green, blue;
    bool operator==(const Pixel&) const = default;
    friend std::ostream& operator<<(std::ostream& out, const Pixel& p) {
      return out << p.red << ' ' << p.green << ' ' << p.blue;
    }
  };
  void Draw() { pixels = Picture::Read(); }
  Pixel At(int x, int y) const {
    const uint8_t* p = &pixels[static_cast<size_t>(y * Screen::Width() + x) * 4];
    return {p[0], p[1], p[2]};
  }

  Ref<Camera> camera;
  std::vector<uint8_t> pixels;
};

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
  camera->overlays = {over};
  Draw();
  EXPECT_EQ(At(5, 5), (Pixel{0, 255, 0}));
  EXPECT_EQ(At(5, 35), (Pixel{0, 0, 0}));
  EXPECT_EQ(At(60, 5), (Pixel{255, 0, 0}));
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
  Picture::SetPainter(Picture::Stage::Sea, nullptr);
  EXPECT_EQ(At(30, 10), (Pixel{255, 0, 255})) << "its front side is clockwise";
  EXPECT_EQ(At(50, 30), (Pixel{0, 0, 0}));
}
