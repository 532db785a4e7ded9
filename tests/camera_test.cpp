/*
 * Checks that the camera's mappings between world, screen and view ray undo one another, in
 * perspective and orthographic projection, for a camera that is moved and turned.
 */
#include "engine/picture/camera.h"

#include <gtest/gtest.h>

#include "engine/app/screen.h"
#include "engine/scene/life.h"
#include "engine/scene/object.h"

TEST(Camera, ScreenAndWorldAgree) {
  Screen::SetSize(1280, 720);
  Ref<Camera> camera = Object::Create("camera")->Add<Camera>();
  camera->Owner().SetPosition({3, 2, -4});
  camera->Owner().SetEuler({10, 30, 0});
  for (bool orthographic : {false, true}) {
    camera->orthographic = orthographic;
    Vec3 point = camera->Owner().ToWorld({0.5f, 0.25f, 6});
    Vec3 seen = camera->WorldToScreen(point);
    EXPECT_GT(seen.x, 640) << "what is on the right is seen on the right";
    EXPECT_GT(seen.y, 360) << "pixels grow upwards";
    EXPECT_NEAR(seen.z, 6, 1e-4f);
    Ray ray = camera->ScreenToRay({seen.x, seen.y});
    // The second point is the foot of the perpendicular on the ray, which is the point itself only
    // if the ray passes through it.
    for (Vec3 back : {camera->ScreenToWorld(seen), ray.origin + ray.direction * Dot(point - ray.origin, ray.direction)})
      EXPECT_LT((back - point).Length(), 1e-3f) << orthographic;
  }
  // The loop leaves the camera orthographic, so negative depth behind it is checked for that
  // projection.
  EXPECT_LT(camera->WorldToScreen(camera->Owner().ToWorld({0, 0, -3})).z, 0);
  Life::Clear();
}
