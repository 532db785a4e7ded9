/*
 * Copies the menu's view into a running game and destroys it again, checking that it shows the
 * hull of the player's ship and that ship and camera are afterwards as before.
 */
#include "game/ui/menu/menu_view.h"

#include "engine/picture/camera.h"
#include "engine/picture/mesh_renderer.h"
#include "engine/scene/template.h"
#include "game/control/v_camera.h"
#include "game/ships/ship_state.h"
#include "tests/game_test.h"

namespace {

using MenuViewTest = GameTest;

const Mesh* HullBelow(const Object& root) {
  for (const Ref<MeshRenderer>& part : root.GetAllBelow<MeshRenderer>())
    if (part->Owner().Name() == "CaseLOD") return part->mesh.Get();
  return nullptr;
}

}  // namespace

TEST_F(MenuViewTest, ShowsTheCaptainsShipAndLeavesTheSeaAsItWas) {
  Start();
  Ref<ShipState> mine = MyShip();
  Vec3 place = mine->Owner().Position();
  Ref<Object> view = World::Copy(*Assets::Load<Template>("Menu/view"));
  Frames(60);
  // Checked first, because two missing hulls would also be equal.
  EXPECT_TRUE(HullBelow(*view));
  EXPECT_EQ(HullBelow(*view), HullBelow(mine->Owner()));
  EXPECT_LT((mine->Owner().Position() - place).Length(), 0.1f);
  EXPECT_TRUE(Camera::Main()->Owner().IsBelow(*view));

  // The view had taken over the main camera, which must now fall back to that of the sea.
  World::DestroyNow(view);
  Frames(2);
  EXPECT_EQ(Camera::Main(), V_camera::CurCamera->CameraComponent);
  EXPECT_TRUE(mine);
}
