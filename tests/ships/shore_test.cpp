#include "engine/physics/ground.h"
#include "engine/scene/template.h"
#include "game/ships/ship.h"
#include "tests/control/helm_test.h"

namespace {

// A mountain lies ahead of the player.
class ShoreTest : public HelmTest {
 protected:
  void SetUp() override {
    Vec3 place = Mine().Owner().ToWorld({0, 0, -11});
    World::Copy(*Assets::Load<Template>("LocationsTemplates/isle-volcano"), Pose{{place.x, 0, place.z}});
    Helm().OrderSails(100);
    Frames(45 * 60);
  }
  // At a place within the hull's length.
  static float GroundAt(float alongHull) {
    Vec3 place = Mine().Owner().ToWorld({0, 0, alongHull});
    return Ground::HeightAt(place.x, place.z);
  }
};

}  // namespace

TEST_F(ShoreTest, StopsAShipSoftlyAndLetsTheHelmAloneBringHerFree) {
  EXPECT_LT(GroundAt(-0.5f), 0.05f) << "she has sailed up the beach";
  EXPECT_GT(GroundAt(-1.5f), 0) << "she lies before it";
  EXPECT_EQ(Mine().case_HP, Mine().Max_HP_case);
  for (int frame = 0; frame < 8 * 60; ++frame) {
    NewControlling::Rot_RIGHT();
    Frames(1);
  }
  EXPECT_GT(Mine().Speed, 0.15f);
}

TEST_F(ShoreTest, TheCameraLooksOverTheHillsBehindTheShip) {
  V_camera& rig = *V_camera::CurCamera;
  rig.Rot_Z = Mine().Ship_RotationCurr360;  // back over the bow, from above the land
  Frames(4 * 60);
  Vec3 eye = rig.Owner().Position(), ship = Mine().Owner().Position() + Up * 0.3f;
  for (float way : {0.2f, 0.4f, 0.6f, 0.8f, 1.0f}) {
    Vec3 place = Lerp(ship, eye, way);
    EXPECT_LT(Ground::HeightAt(place.x, place.z), place.y) << way;
  }
}
