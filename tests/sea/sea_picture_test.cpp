/*
 * Draws the sea into a small picture and reads single pixels to learn whether water covers them.
 * What must be hidden is drawn in a colour that water does not have: a red plate in one test, the
 * magenta background in the other. The constructor sets up screen, sea and camera, Draw fetches
 * the pixels, and IsRed judges the picture fetched last.
 */
#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/app/screen.h"
#include "engine/picture/camera.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/picture/picture.h"
#include "engine/picture/scenery.h"
#include "engine/scene/object.h"
#include "engine/sea/sea.h"

namespace {

class SeaPictureTest : public testing::Test {
 protected:
  SeaPictureTest() {
    Screen::SetSize(160, 90);
    sea = Object::Create("sea")->Add<Sea>();
    camera = Object::Create("camera")->Add<Camera>();
    camera->clear = ClearMode::Colour;
    camera->background = {1, 0, 1, 1};
    Scenery::fog = FogKind::None;
  }
  ~SeaPictureTest() override { Engine::Reset(); }

  void Draw() {
    pixels = Picture::Read();
    ASSERT_FALSE(pixels.empty());
  }
  // Much red and little green: nothing that water shows.
  bool IsRed(Vec2 at) const {
    // Four bytes for each pixel, row after row: at {10.5, 2.5} on a screen 160 wide the pixel
    // begins at (2 * 160 + 10) * 4 = 1320.
    const uint8_t* pixel =
        &pixels[static_cast<size_t>(static_cast<int>(at.y) * Screen::Width() + static_cast<int>(at.x)) * 4];
    return pixel[0] > 150 && pixel[1] < 100;
  }

  Ref<Sea> sea;
  Ref<Camera> camera;
  std::vector<uint8_t> pixels;
};

}  // namespace

TEST_F(SeaPictureTest, ShowsTheSurfaceWhereItIs) {
  sea->weatherIntensity = 1;
  sea->SetOrigin({300, -200});
  for (int i = 0; i < 300; ++i) Engine::RunFrame(1 / 60.0);
  Ref<MeshRenderer> plate = Object::Create("plate")->Add<MeshRenderer>();
  Mesh& mesh = plate->OwnMesh();
  for (Vec3 corner : {Vec3{-0.1f, 0, -0.1f}, Vec3{-0.1f, 0, 0.1f}, Vec3{0.1f, 0, -0.1f}, Vec3{0.1f, 0, 0.1f}})
    mesh.vertices.push_back({corner, Up, {255, 0, 0, 255}, {}, {}});
  mesh.triangles = {0, 1, 2, 2, 1, 3};
  mesh.parts = {{Material::Standard(), 0, 6}};
  mesh.Update();
  plate->OwnLook().Set("_Glow", 3.0f);
  for (float x = -6; x < 6; x += 1.3f) {
    Vec3 place{x, sea->Height(x, 1), 1};
    // As far above the place as behind it, so a pitch of 45 looks straight at it. No frame is run
    // in this loop, so the height taken above serves for both pictures.
    camera->Owner().SetPosition(place + Vec3{0, 1.5f, -1.5f});
    camera->Owner().SetEuler({45, 0, 0});
    Vec3 seen = camera->WorldToScreen(place);
    plate->Owner().SetPosition(place + Up * 0.04f);
    Draw();
    EXPECT_TRUE(IsRed({seen.x, seen.y})) << "above the water at " << x;
    plate->Owner().SetPosition(place - Up * 0.04f);
    Draw();
    EXPECT_FALSE(IsRed({seen.x, seen.y})) << "under water at " << x;
  }
}

TEST_F(SeaPictureTest, ReachesToTheHorizonWithoutAHole) {
  struct {
    float height, pitch, yaw, fieldOfView;
  } cases[] = {{1, 12, 0, 35},   {0.3f, 0, 200, 60}, {1, 3, 77, 4},
               {4, 50, 130, 60}, {20, 89, 0, 60},    {6, 70, 300, 90}};
  for (auto& c : cases) {
    camera->Owner().SetPosition({0, c.height, 0});
    camera->Owner().SetEuler({c.pitch, c.yaw, 0});
    camera->fieldOfView = c.fieldOfView;
    Draw();
    for (float y = 0.5f; y < 90; ++y)
      for (float x = 0.5f; x < 160; ++x)
        if (camera->ScreenToRay({x, y}).direction.y < -0.03f) {
          // Rays less than about 1.7 degrees below the horizontal are left out, since there the
          // sea may rightly end. ASSERT stops at the first hole instead of reporting up to 160 *
          // 90 pixels.
          ASSERT_FALSE(IsRed({x, y})) << x << " " << y << " at pitch " << c.pitch;
        }
  }
}
