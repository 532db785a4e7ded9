/*
 * Beats two ships by setting case_HP to 0, a spawned one and the player's own, and lets frames run
 * until it is over. The first must go down on the spot together with its body, and its fire must
 * die out. The player's must get its pose, wake and flag back.
 */
#include "game/ships/wreck.h"
#include "game/ships/ship.h"

#include "engine/picture/particles.h"
#include "engine/sea/wake.h"
#include "game/ships/v_flag.h"
#include "tests/ships/fleet_test.h"

using WreckTest = FleetTest;

TEST_F(WreckTest, GoesDownWhereItWasBeatenAndLeavesNoSmokeOverTheSea) {
  Ref<Ship> ship = Spawn(Class("Brig"), {.Flag = 105, .SpounX = 12, .TargetSpped = 1});
  Frames(300);
  Vec3 beaten = ship->Owner().Position();
  ship->case_HP = 0;
  ship->FireOnShip = true;
  const Object& model = *ship->Get<Wreck>()->Model;
  // Sixty frames make a second. After 6 seconds the model is still above -0.25 and the fire has
  // living particles; after 17 it is below -1.5 and none is left.
  Frames(6 * 60);
  EXPECT_GT(model.Position().y, -0.25f);
  EXPECT_NEAR(ship->Owner().Position().y, model.Position().y, 0.05f) << "it stops others where it is seen";
  EXPECT_GT(ship->MyFirePFX->LivingCount(), 0);
  Frames(11 * 60);
  EXPECT_LT(model.Position().y, -1.5f);
  EXPECT_LT(ship->Owner().Position().y, -1.3f);
  EXPECT_LT(std::hypot(model.Position().x - beaten.x, model.Position().z - beaten.z), 0.5f);
  EXPECT_EQ(ship->MyFirePFX->LivingCount() + ship->MySmokePFX->LivingCount(), 0);
}

TEST_F(WreckTest, ThePlayersShipComesBackAsItWas) {
  Ref<Object> model = Me().Get<Wreck>()->Model;
  Quat upright = model->LocalRotation();
  Me().case_HP = 0;
  Frames(19 * 60);
  ASSERT_FALSE(Me().DEFEATED);
  EXPECT_EQ(model->LocalPosition(), Vec3{});
  EXPECT_EQ(model->LocalRotation(), upright);
  EXPECT_EQ(Me().Get<Wake>()->left, 1);
  EXPECT_TRUE(Me().FlagsArray[0]->Get<Renderer>()->IsEnabled());
  EXPECT_FALSE(Me().MyFirePFX->emits);
}
