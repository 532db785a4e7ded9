#include "game/ui/hud/land_ahead.h"

#include "engine/scene/template.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_state.h"
#include "tests/control/helm_test.h"

namespace {

class LandAheadTest : public HelmTest {
 protected:
  // To whichever side the mate wants her turned.
  static std::string Cry() {
    Frames(20);
    std::string cry;
    for (const char* name : {"TurnLeft", "TurnRight"})
      if (World::Find(name)) cry += name;
    return cry;
  }
  static Vec3 FromBow(float ahead, float toRight) { return Mine().Owner().ToWorld({-toRight, 0, -ahead}); }
};

}  // namespace

TEST_F(LandAheadTest, IsCriedWithTheSideThatLeadsClearOfIt) {
  Helm().OrderSails(100);
  Frames(600);
  EXPECT_EQ(Cry(), "");
  B_Core::MySelf->InitShipAsPlayer(0, {.SpounX = FromBow(4, 0).x, .SpounY = FromBow(4, 0).z});
  EXPECT_EQ(Cry(), "") << "a ship is no land";
  ShipState::ClearShips();

  Ref<Object> isle = World::Copy(*Assets::Load<Template>("LocationsTemplates/isle-crown"), Pose{});
  const struct {
    float ahead, toRight;
    const char* cry;
  } places[] = {{60, 0, ""}, {10, 2, "TurnLeft"}, {60, 0, ""}, {10, -2, "TurnRight"}, {10, -7, ""}};
  for (auto [ahead, toRight, cry] : places) {
    isle->SetPosition(FromBow(ahead, toRight));
    EXPECT_EQ(Cry(), cry) << ahead << " ahead, " << toRight << " to the right";
  }
  isle->SetPosition(FromBow(10, 0));
  Helm().OrderSails(0);
  EXPECT_EQ(Cry(), "") << "she will stop";
}

TEST_F(LandAheadTest, DoesNotLeadHerOntoTheNextRock) {
  Helm().OrderSails(100);
  Frames(720);
  const Template& land = *Assets::Load<Template>("LocationsTemplates/isle-crown");
  World::Copy(land, Pose{FromBow(8, -2), {}});
  World::Copy(land, Pose{FromBow(5, 8), {}});
  EXPECT_EQ(Cry(), "TurnLeft");
}

TEST_F(LandAheadTest, TurnsHerTowardWhomSheWantsToBoard) {
  Profile().topicsTold = -1;
  Helm().OrderSails(100);
  Frames(600);
  Vec3 place = FromBow(3, -7);
  Ref<ShipState> prize = StateOf(B_Core::MySelf->InitShipAsPlayer(
      *ShipListLoader::FindLast("Brig"), {.Flag = 105, .SpounX = place.x, .SpounY = place.z}));
  Frames(1);
  prize->parus_HP = 0;
  prize->RefreshDebuffs();
  Frames(1);
  World::Copy(*Assets::Load<Template>("LocationsTemplates/isle-crown"), Pose{FromBow(9, -2), {}});
  EXPECT_EQ(Cry(), "TurnLeft");
}

TEST_F(LandAheadTest, CallsNobodyBackWhomTheMateHasJustTurned) {
  Helm().OrderSails(100);
  Frames(600);
  World::Copy(*Assets::Load<Template>("LocationsTemplates/isle-crown"), Pose{FromBow(8, 2), {}});
  LandAhead::Advise(LandAhead::Right);
  EXPECT_EQ(Cry(), "TurnRight");
}
