/*
 * Checks that a Burst shows its particle where a living copy of the same template has it, and that
 * its object goes when the particle ends. Both are seen by the same camera after 60 frames, and
 * the middles of the bright pixels are compared. The fixture builds the template, and Put makes a
 * burst that looks like it.
 */
#include "engine/picture/burst.h"

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/app/screen.h"
#include "engine/picture/camera.h"
#include "engine/picture/particles.h"
#include "engine/picture/picture.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"

namespace {

class BurstTest : public testing::Test {
 protected:
  // One white square that is thrown to the right a little late, and slowed, blown and pulled down.
  BurstTest() : look("thrown", Template::NewPrototype("thrown")) {
    Screen::SetSize(200, 200);
    Ref<Camera> camera = Object::Create("camera")->Add<Camera>();
    camera->clear = ClearMode::Colour;
    camera->background = {0, 0, 0, 1};
    camera->Owner().SetPosition({0, 0, -4});

    Object* layer = Template::NewPrototype("layer", &look.Root());
    // Turns the throw from z to x, which is to the right for this camera.
    layer->SetLocalRotation(Quat::Yaw(90));
    ParticleSystem& system = *layer->Add<ParticleSystem>();
    system.loops = system.lit = false;
    system.rate = system.spread = 0;
    system.shapeSize = {};
    system.burst = 1;
    system.delay = 0.2f;
    system.drag = 2;
    system.gravity = 1.5f;
    system.wind = {0.3f, 0, 0};
  }
  // The bursts refer to look, a member, so the world is emptied before the members go.
  ~BurstTest() override { Engine::Reset(); }

  Ref<Object> Put() {
    Ref<Object> object = Object::Create("burst");
    // It stays inactive until it has its look, so that it does not wake without one.
    object->SetActive(false);
    object->Add<Burst>()->look = Asset<Template>(&look);
    object->SetActive(true);
    return object;
  }
  static void Frames(int count) {
    while (count-- > 0) Engine::RunFrame(1 / 60.0);
  }
  // The middle of all that is bright, in pixels.
  static Vec2 Seen() {
    std::vector<uint8_t> pixels = Picture::Read();
    Vec2 sum;
    float count = 0;
    for (size_t i = 0; i < pixels.size() / 4; ++i) {
      if (pixels[i * 4] < 128) continue;
      sum += Vec2{static_cast<float>(i % 200), static_cast<float>(i / 200)};
      ++count;
    }
    return sum / count;
  }

  Template look;
};

}  // namespace

TEST_F(BurstTest, IsSeenWhereItsParticlesWouldBeIfTheyLived) {
  Ref<Object> living = World::Copy(look);
  Frames(60);
  Vec2 expected = Seen();
  // The particle must have left the middle of the picture, or a burst that stood still would pass.
  ASSERT_GT((expected - Vec2{100, 100}).Length(), 20);
  World::DestroyNow(living);

  Put();
  Frames(60);
  EXPECT_LT((Seen() - expected).Length(), 2.5f);
}

TEST_F(BurstTest, GoesWithItsLastParticle) {
  Ref<Object> burst = Put();
  // 70 frames are 1.17 seconds and 75 are 1.25, so the end must lie between them.
  Frames(70);
  EXPECT_TRUE(burst);
  Frames(5);
  EXPECT_FALSE(burst);
}
