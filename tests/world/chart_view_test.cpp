/*
 * Sets up the map camera, feeds it mouse input and measures on the plane y = 0 what lies under a
 * pixel or within view. The tests set zoom and pan directly and run many frames before they
 * measure, since the camera needs time to settle. The last one goes through the seas by way of the
 * loader.
 */
#include "engine/base/text.h"
#include "engine/picture/camera.h"
#include "engine/picture/mesh_renderer.h"
#include "game/control/v_camera.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"
#include "tests/control/helm_test.h"

// How the captain looks at his chart.

namespace {

class ChartView : public HelmTest {
 protected:
  ChartView() {
    NewGlobalMap::MapShowed = NewGlobalMap::MapTargetShowed = true;
    V_camera::ChangeCamera(V_camera::MapCamera);
    Frames(2);
  }

  static V_camera& Rig() { return *V_camera::CurCamera; }
  // On the map, below a pixel.
  static Vec3 PlaceAt(Vec2 pixel) {
    Ray ray = Rig().CameraComponent->ScreenToRay(pixel);
    // Slides along the ray to height 0. From y = 10 with a direction of y = -0.5 the factor is
    // -20, so the point lies 20 directions ahead. A level ray has no such point.
    return ray.origin - ray.direction * (ray.origin.y / ray.direction.y);
  }
};

TEST_F(ChartView, WhatAFingerHasTouchedStaysBelowIt) {
  for (float zoom : {Rig().Zoom_min, 2.2f}) {
    Rig().Zoom = Rig().Zoom_targ = zoom;
    Rig().PanAtOnce({});
    Frames(60);
    const Vec2 from{500, 300}, way{160, 90};
    InputFeed::MouseMoved(from, {});
    Vec3 touched = PlaceAt(from);
    InputFeed::MouseButton(0, true);
    Frames(2);
    for (int i = 0; i < 10; ++i) {
      MoveBy(way / 10);
      Frames(1);
    }
    Frames(60);
    // The tolerance grows with the zoom: at 2.2 it is 0.066.
    EXPECT_LT((PlaceAt(from + way) - touched).Length(), 0.03f * zoom) << zoom;
    InputFeed::MouseButton(0, false);
    Frames(2);
  }
}

TEST_F(ChartView, ShowsAllOfItFromAfarWhereverTheCaptainWas) {
  Rig().Zoom = Rig().Zoom_min;
  Rig().PanAtOnce({2.2f, 0, 1.1f});
  Frames(60);
  Rig().Zoom = Rig().Zoom_max;
  Frames(300);
  for (float x : {-2.2f, 2.2f})
    for (float z : {-1.07f, 1.07f})
      EXPECT_TRUE(Rig().CameraComponent->HasInView({x, 0, z}, 0)) << x << " " << z;
}

TEST_F(ChartView, EachSeaHasItsOwnSheetAndNames) {
  const NewGlobalMap& map = *NewGlobalMap::singletone;
  // Neighbours in this order differ, so every later load is a real change of sea.
  for (int sea : {2, 0, 3, 1}) {
    MapLoader::singletone->LOAD_MAP(sea);
    EXPECT_EQ(MapLoader::singletone->MapBG->LookOf().path, "chart/" + ToText(sea));
    for (int i = 0; i < map.MapSignatures.Count(); ++i)
      EXPECT_EQ(map.MapSignatures[i]->IsActive(), i == sea) << i;
  }
}

}  // namespace
