/*
 * Puts single things from the shore beside the ship and checks how they behave: a gate that opens,
 * lamps that change with the holidays, and sounds that follow the hour. Put makes a fresh copy for
 * each check, so the hour or the holiday has to be set before it.
 */
#include "engine/physics/query.h"
#include "engine/scene/template.h"
#include "engine/sound/source.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/events/m_event_result_win.h"
#include "game/world/life/gates.h"
#include "tests/ships/fleet_test.h"

namespace {

class ShoreLife : public FleetTest {
 protected:
  static Object& Put(const char* name) {
    Vec3 place = Beside(6, 0);
    Object& thing =
        *World::Copy(*Assets::Load<Template>(std::string("LocationsTemplates/") + name), Pose{place});
    Frames(2);
    return thing;
  }
};

}  // namespace

TEST_F(ShoreLife, AGateLetsShipsThroughOnceTheTaleIsTold) {
  Object& gate = Put("gates");
  // The ray starts one unit behind the gate and is two long, so it crosses the gate and ends one
  // unit beyond.
  auto isShut = [&] { return Physics::RayHits({gate.ToWorld({0.3f, 0.2f, -1}), gate.ForwardAxis()}, 2); };
  EXPECT_TRUE(isShut());
  // While the window with the result is up, the gate must stay shut although Opened is already
  // set.
  M_Event_ResultWin::singletone->MySelf->SetActive(true);
  gate.Get<Gates>()->Opened = true;
  Frames(600);
  EXPECT_TRUE(isShut());
  M_Event_ResultWin::singletone->MySelf->SetActive(false);
  Frames(600);
  EXPECT_FALSE(isShut());
}

TEST_F(ShoreLife, HolidaysHangTheirOwnLampsOnThePosts) {
  const struct {
    bool halloween, newYear;
    const char* hangs;
  } years[] = {
      {false, false, "Lantern"}, {true, false, "pumpkin(Clone)"}, {false, true, "red-lantern(Clone)"}};
  for (auto [halloween, newYear, hangs] : years) {
    NimbusRemoteSettings::halloweenIsActive = halloween;
    NimbusRemoteSettings::IsActiveChineseNewYear = newYear;
    // Earlier lamps remain standing at the same spot, so only the new copy's own hook is looked
    // at.
    EXPECT_EQ(Put("lamp").Child("Post/Hook/Swing/Hanging")->Child(0)->Name(), hangs);
  }
}

TEST_F(ShoreLife, AShoreHasItsVoicesByDayAndByNight) {
  // The day includes 7 itself and ends between 17.9 and 17.95.
  for (auto [hour, isDay] : {std::pair{6.9f, false}, {7, true}, {17.9f, true}, {17.95f, false}}) {
    Profile().map.time = hour;
    Object& shore = Put("nature");
    EXPECT_EQ(shore.Child("Birds")->Get<SoundSource>()->IsPlaying(), isDay) << hour;
    EXPECT_EQ(shore.Child("Crickets")->Get<SoundSource>()->IsPlaying(), !isDay) << hour;
  }
}
