#include "game/control/v_camera.h"
#include "game/core/v_math.h"
#include "game/ui/hud/pirate_animation.h"
#include "tests/game_test.h"

namespace {

class CaptainOnQuay : public GameTest {
 protected:
  CaptainOnQuay() {
    atSea = true;
    Start();
    Frames(5);
  }

  static PirateAnimation& Captain() { return *PirateAnimation::singletone; }
};

}  // namespace

TEST_F(CaptainOnQuay, WaitsOutOfSightAndLooksAtThePlayerInATalk) {
  EXPECT_FALSE(Captain().Owner().IsActive());
  Captain().Owner().SetActive(true);
  V_camera::ChangeCamera("CameraNPC");
  Frames(5);
  ASSERT_TRUE(Captain().Owner().IsActive());
  Vec3 face = Captain().Owner().Child("Figure/Hips/Case/Head")->Position();
  Vec3 seen = V_math::WorldToScreenPos(face);
  EXPECT_GT(seen.z, 0);
  EXPECT_LT(std::max(std::fabs(seen.x), std::fabs(seen.y)), 0.35f);
}

TEST_F(CaptainOnQuay, HangsOutFlagsOnHolidays) {
  const struct {
    int day, month, town;
    bool isHoliday;
  } cases[] = {
      {8, 8, -1, true}, {29, 10, -1, true}, {10, 29, -1, false}, {9, 8, -1, false}, {9, 8, 2105, true}};
  for (auto [day, month, town, isHoliday] : cases) {
    Profile().map.day = day;
    Profile().map.month = month;
    Events::InTown_SAVEINDEX = town;
    Captain().Owner().SetActive(true);
    EXPECT_EQ(Captain().Festive->IsActive(), isHoliday) << day << "." << month;
    Captain().Owner().SetActive(false);
  }
}
