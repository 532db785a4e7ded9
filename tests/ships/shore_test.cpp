/*
 * Sails the player's ship at land and wrecks put ahead of her, and checks where she stops, when
 * the "Aground" notice shows and that the line from the camera to her stays above the land. Each
 * test copies a template in front of her, sets the sails or the camera and then steps frames,
 * reading the state they leave. Sixty frames count as one second, so the loops run for a fixed
 * playing time.
 */
#include "engine/interface/graphic.h"
#include "engine/physics/ground.h"
#include "engine/scene/template.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_notify.h"
#include "game/world/new_global_map.h"
#include "tests/control/helm_test.h"

namespace {

// An island lies ahead of the player, who sails straight at it.
class ShoreTest : public HelmTest {
 protected:
  // The place is laid to height 0, as only x and z of the point ahead of her matter. The copy
  // takes her rotation, so she meets the same side of it on any heading.
  static void PutAhead(const char* isle, float distance) {
    Vec3 place = Mine().Owner().ToWorld({0, 0, -distance});
    World::Copy(*Assets::Load<Template>(isle), {{place.x, 0, place.z}, Mine().Owner().Rotation()});
  }
  static bool IsCalledAground() {
    for (int slot = 0; slot < V_Notify::singletone->Notify.Count(); ++slot)
      if (V_Notify::singletone->TextOf(slot).Text().starts_with("Aground")) return true;
    return false;
  }
  static float GroundBelowBow() {
    Vec3 place = Mine().Owner().ToWorld({0, 0, -0.5f});
    return Ground::HeightAt(place.x, place.z);
  }
};

}  // namespace

// The horseshoe's arms reach out to the ship on both sides.
TEST_F(ShoreTest, HoldsAShipOffSoftlyAndNeverKeepsHer) {
  PutAhead("LocationsTemplates/isle-horseshoe", 11);
  Helm().OrderSails(100);
  float highest = Ground::None, held = 0, longest = 0;
  for (int frame = 0; frame < 90 * 60; ++frame) {
    Frames(1);
    highest = std::max(highest, GroundBelowBow());
    // Counts one unbroken stretch in seconds: a single frame at 0.05 or faster puts it back to 0.
    // The first five seconds are left out, so getting under way is not taken for being held.
    held = Mine().Speed < 0.05f && frame > 300 ? held + 1 / 60.0f : 0;
    longest = std::max(longest, held);
  }
  EXPECT_GT(highest, -0.6f) << "she has come near";
  EXPECT_LT(highest, 0.1f) << "she has sailed up the beach";
  EXPECT_LT(longest, 5) << "seconds";
  EXPECT_EQ(Mine().case_HP, Mine().Max_HP_case);
}

TEST_F(ShoreTest, SheIsAgroundOnlyWhileTheLandHoldsHer) {
  PutAhead("LocationsTemplates/isle-volcano", 6);
  Helm().OrderSails(100);
  for (int frame = 0; frame < 20 * 60 && !IsCalledAground(); ++frame) Frames(1);
  ASSERT_TRUE(IsCalledAground());

  Helm().OrderSails(0);
  // Half a turn puts the island astern, so the full sails ordered later take her away from it and
  // the notice must not come back.
  NewGlobalMap::TurnShip(Mine().Ship_RotationCurr360 + 180);
  Frames(10 * 60);
  ASSERT_FALSE(IsCalledAground());
  Helm().OrderSails(100);
  for (int frame = 0; frame < 10 * 60; ++frame) {
    Frames(1);
    ASSERT_FALSE(IsCalledAground()) << "at " << Mine().Speed << " after " << frame << " frames";
  }
}

TEST_F(ShoreTest, WhatStandsInTheWaterStopsHerWhereOneSeesIt) {
  struct Case {
    const char* thing;
    float within;  // of its middle it is solid
  };
  for (const Case& c : std::initializer_list<Case>{{"wreck", 0.15f},
                                                   {"sunken-ship", 0.15f},
                                                   {"ribs", 0.1f},
                                                   {"rocks", 0.35f},
                                                   {"stacks", 0.25f},
                                                   {"iceberg", 0.6f},
                                                   {"icebound-ship", 0.6f},
                                                   {"lighthouse", 0.4f}}) {
    SCOPED_TRACE(c.thing);
    PutAhead(("LocationsTemplates/" + std::string(c.thing)).c_str(), 3);
    Ref<Object> thing = World::Find(c.thing + std::string("(Clone)"));
    Helm().OrderSails(100);
    float nearest = 1000;
    for (int frame = 0; frame < 15 * 60; ++frame) {
      Frames(1);
      Vec3 way = Mine().Owner().ToWorld({0, 0, -0.5f}) - thing->Position();
      nearest = std::min(nearest, Vec2{way.x, way.z}.Length());
    }
    EXPECT_GT(nearest, c.within);
    EXPECT_LT(nearest, 1.5f) << "she has come near";
    // The next thing is put ahead of wherever she lies now, so the last one must be gone or it
    // could stop her instead.
    World::DestroyNow(thing);
  }
}

TEST_F(ShoreTest, TheCameraLooksOverTheHillsBehindTheShip) {
  PutAhead("LocationsTemplates/isle-volcano", 6);
  V_camera& rig = *V_camera::CurCamera;
  rig.Rot_Z = Mine().Ship_RotationCurr360;  // back over the bow, from above the land
  Frames(4 * 60);
  Vec3 eye = rig.Owner().Position(), ship = Mine().Owner().Position() + Up * 0.3f;
  // Samples the line from just above the ship to the eye; the last point, at 1.0, is the eye
  // itself.
  for (float way : {0.2f, 0.4f, 0.6f, 0.8f, 1.0f}) {
    Vec3 place = Lerp(ship, eye, way);
    EXPECT_LT(Ground::HeightAt(place.x, place.z), place.y) << way;
  }
}
