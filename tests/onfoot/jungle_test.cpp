/*
 * Checks the plants that grow around the eye and the squares that carry them. The fixture opens
 * the gallery, puts a chest and the camera in place and then wakes the jungle of one island. Its
 * tests gather the corners of the plants near the eye and hold them against the relief, the paths
 * and the chest, or against themselves after the eye has been away. The first test needs no scene
 * and moves a single square by hand.
 */
#include "engine/picture/camera.h"
#include "engine/scene/scenes.h"
#include "game/onfoot/islands/forest_initer.h"
#include "game/onfoot/islands/tiler.h"
#include "game/onfoot/kept_free.h"
#include "game/world/relief.h"
#include "tests/game_test.h"

namespace {

class Jungles : public GameTest {
 protected:
  void SetUp() override {
    Scenes::Open("gallery/Jungle");
    Frames(1);
    chest = Object::Create("Chest")->Add<KeptFree>();
    chest->Owner().SetPosition({onPath.x + 0.3f, 0, onPath.y + 0.3f});
    chest->radius = 0.25f;
    LookFrom(onPath);
    // The chest and the eye are set before this, so the jungle wakes with both in place. Those
    // still asleep are found through Among::All.
    for (ForestIniter& jungle : World::All<ForestIniter>(Among::All))
      if (jungle.island == "IslLost") jungle.Owner().Parent()->SetActive(true);
    Frames(2);
  }
  static void LookFrom(Vec2 place) { Camera::Main()->Owner().SetPosition({place.x, 0.7f, place.y}); }

  // The foot of each corner of each plant near the eye.
  static std::vector<Vec3> Feet(Vec2 eye) {
    std::vector<Vec3> feet;
    for (const Tiler& square : World::All<Tiler>())
      if (!square.isOld && square.WayTo(eye) < 1)
        for (const MeshVertex& corner : square.plants.vertices)
          feet.push_back(corner.position + corner.morph + square.Owner().LocalPosition());
    return feet;
  }

  const Vec2 onPath{0.3f, -14.4f};
  Ref<KeptFree> chest;
};

}  // namespace

TEST(Tilers, ComeBackToTheEyeAtOnceHoweverFarItHasJumped) {
  Ref<Tiler> square = Object::Create("Island")->Add<Tiler>();
  square->LoopSize = 2;
  square->LoopSize2X = 4;
  // With a loop of 4 the square has to lie within 2 of the eye on both axes. For an eye at 2.6 a
  // square at 0 is too far behind, while one at 4 is 1.4 ahead. The last eye lies just on the
  // border, hence the 0.001 to spare.
  for (Vec2 eye : {Vec2{0, 0}, Vec2{2.6f, 0}, Vec2{-37, 18}, Vec2{1000, -1000}, Vec2{2, 2}}) {
    square->CallUpdate(eye);
    Vec2 away = square->Place() - eye;
    EXPECT_TRUE(away.x > -2.001f && away.x <= 2.001f && away.y > -2.001f && away.y <= 2.001f)
        << "eye at " << eye.x << ' ' << eye.y;
    EXPECT_FALSE(square->CallUpdate(eye)) << "it has nowhere to go";
  }
  Engine::Reset();
}

TEST_F(Jungles, StandOnTheGroundAndLeaveRoomForPathsAndChests) {
  const Relief& land = Relief::Of("IslLost");
  std::vector<Vec3> feet = Feet(onPath);
  ASSERT_GT(feet.size(), 10000u);
  int afloat = 0, onPaths = 0, inTheWay = 0;
  for (const Vec3& foot : feet) {
    Vec2 place{foot.x, foot.z};
    afloat += std::fabs(foot.y - land.HeightAt(place)) > 0.005f || foot.y < 0.02f;
    onPaths += land.PathAt(place) > 0.5f;
    Vec3 chestAt = chest->Owner().Position();
    // The chest keeps 0.25 free, and 0.05 of that is allowed as slack.
    inTheWay += (place - Vec2{chestAt.x, chestAt.z}).Length() < 0.2f;
  }
  EXPECT_EQ(afloat, 0);
  EXPECT_EQ(onPaths, 0);
  EXPECT_EQ(inTheWay, 0);
}

TEST_F(Jungles, AreTheSameWhenTheCaptainComesBack) {
  std::vector<Vec3> before = Feet(onPath);
  Vec2 far{1.8f, 11.3f};
  LookFrom(far);
  Frames(1);
  EXPECT_GT(Feet(far).size(), 10000u) << "he stands in a jungle wherever he is carried";
  LookFrom(onPath);
  Frames(1);
  auto sorted = [](std::vector<Vec3> feet) {
    // The squares may hand over their corners in another order after the journey, so both lists
    // are sorted before they are compared.
    std::ranges::sort(feet, {}, [](const Vec3& foot) { return std::tuple(foot.x, foot.z, foot.y); });
    return feet;
  };
  EXPECT_EQ(sorted(Feet(onPath)), sorted(before));
}
