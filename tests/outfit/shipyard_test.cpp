/*
 * Tests the screen where ships are shown, bought, sold and chosen. The fixture enters a town with
 * three ships for sale, fills the purse and opens the screen. Its helpers act as a player would:
 * choose a tile, press a button, answer the message, with frames in between so that the screen can
 * follow. The tests then read the tiles' states, the ship he sails and the camera.
 */
#include "engine/app/screen.h"
#include "engine/interface/control.h"
#include "engine/picture/camera.h"
#include "engine/picture/mesh_renderer.h"
#include "game/control/auto_camera.h"
#include "game/control/v_camera.h"
#include "game/outfit/config_customize_mobile.h"
#include "game/outfit/ship_stage.h"
#include "game/outfit/showpiece_row.h"
#include "game/ships/buoyancy.h"
#include "game/ships/ship.h"
#include "game/ui/v_message.h"
#include "tests/outfit/outfit_test.h"

namespace {

using State = CustomizeItemMobile::States;

// In a town that sells a few ships and refits them.
class Shipyard : public OutfitTest {
 protected:
  Shipyard() {
    EnterTown();
    for (const char* id : {"ShipCutter", "ShipS3", "ShipL2"}) Events::InTown_sale_list.push_back(&Goods(id));
    Profile().piastresAmount = 500000;
    Open();
  }

  static void Open() {
    ConfigPanel::Singleton->CallDecor();
    Frames(2);
  }
  static ConfigCustomizeMobile& Screen() { return *ConfigCustomizeMobile::Instance; }
  static ShowpieceRow& Row() { return *World::First<ShowpieceRow>(); }
  // Follows the tile without a check, so the goods must have one in the row.
  static State StateOf(std::string_view id) { return Row().TileOf(&Goods(id))->State(); }
  static void LookAt(std::string_view id) {
    Row().Choose(Row().TileOf(&Goods(id)));
    Frames(2);
  }
  // Button 0 agrees and button 1 declines.
  static void Answer(int button) {
    V_Message::singletone->Btns[button]->Click();
    Frames(2);
  }
  // Leaves the new ship in the hold; he sails it only after ChooseButtonClick.
  static void Buy(std::string_view id) {
    LookAt(id);
    Screen().BuySellButtonOnClick();
    Answer(0);
  }
  static std::string Sailed() { return ConfigPanel::Singleton->GetMyShipTovar()->_ID; }
};

// In pixels: her hull at the waterline, her bowsprit and the top of her masts.
Rect AreaOf(const Ship& ship) {
  // The size is a flat one: its x lies across the ship and its y along her, on the z axis.
  Vec2 half = ship.Get<Buoyancy>()->size / 2;
  float masts = 0;
  for (const Ref<MeshRenderer>& part : ship.CaseLOD->GetAllBelow<MeshRenderer>())
    if (part->mesh) masts = std::max(masts, part->mesh->Box().Max().y);
  Rect area;
  // The bowsprit is taken to reach 1.6 half lengths towards negative z: a hull 2 long ends at -1,
  // her bowsprit at -1.6.
  for (Vec3 place : {Vec3{half.x, 0, 0}, Vec3{-half.x, 0, 0}, Vec3{0, 0, half.y}, Vec3{0, 0, -half.y},
                     Vec3{0, 0.1f, -half.y * 1.6f}, Vec3{0, masts, 0}}) {
    Vec3 pixel = V_camera::CurCamera->CameraComponent->WorldToScreen(ship.Owner().ToWorld(place));
    area = area.With({{pixel.x, pixel.y}, {1, 1}});
  }
  return area;
}

}  // namespace

TEST_F(Shipyard, ShowsEveryShipWholeAboveTheList) {
  // A 16:9 screen and a longer one of 19.5:9.
  for (Vec2 size : {Vec2{1280, 720}, Vec2{2340, 1080}}) {
    ::Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
    Frames(180);
    for (const ShowpieceRow::Tile& tile : Row().All()) {
      Row().Choose(tile);
      Frames(30);
      const ShipStage& stage = *World::First<ShipStage>();
      Rect room = stage.Rectangle().PixelArea(), ship = AreaOf(*stage.Shown());
      // The union of both equals the room only if the ship adds nothing to it, which means that
      // she lies wholly inside.
      EXPECT_EQ(room.With(ship), room) << tile->goods.Tovar_->_ID << " at " << size.x;
    }
  }
}

TEST_F(Shipyard, SellsAShipThatCanBeSailedAtOnce) {
  EXPECT_EQ(StateOf("ShipS3"), State::CanBuy);
  Buy("ShipS3");
  EXPECT_EQ(StateOf("ShipS3"), State::CanSellOrEquip);
  EXPECT_EQ(Sailed(), "ShipS0");
  Screen().ChooseButtonClick();
  Frames(2);
  EXPECT_EQ(Sailed(), "ShipS3");
  EXPECT_EQ(Mine().hullNumber(), 4);
  // His own ship is hidden while another is on show, so she must be back once he has chosen.
  EXPECT_TRUE(B_Core::MyShip->MyVisualTransform->IsActive());
  EXPECT_EQ(StateOf("ShipS3"), State::Equipped);
  EXPECT_EQ(StateOf("ShipS0"), State::CanSellOrEquip);
}

TEST_F(Shipyard, AsksBeforeHeTakesASmallerShip) {
  Buy("ShipCutter");
  Screen().ChooseButtonClick();
  Frames(1);
  EXPECT_EQ(Sailed(), "ShipS0");
  // A refusal changes nothing, and the next press must ask again.
  Answer(1);
  EXPECT_EQ(Sailed(), "ShipS0");
  Screen().ChooseButtonClick();
  Answer(0);
  EXPECT_EQ(Sailed(), "ShipCutter");
}

TEST_F(Shipyard, NeverSellsTheShipThatHeSails) {
  // Now he has two of the kind that he sails, and only the spare one may go.
  Stow("ShipS0", 1);
  int gold = Profile().piastresAmount;
  // The first round can sell the spare; the second tries again when only the ship under him is
  // left.
  for (int i = 0; i < 2; ++i) {
    Screen().SetShipsView();
    for (const ShowpieceRow::Tile& tile : Row().All())
      if (tile->State() == State::CanSellOrEquip) {
        Row().Choose(tile);
        break;
      }
    Screen().BuySellButtonOnClick();
    // Not every press leads to a question.
    if (V_Message::singletone->IsOpened()) Answer(0);
  }
  EXPECT_EQ(Sailed(), "ShipS0");
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL("ShipS0", SaveDataProfile::Hold), 1);
  EXPECT_GT(Profile().piastresAmount, gold);
}

TEST_F(Shipyard, LeavesViewAndSailsAsTheyWere) {
  // Leaves the screen that the fixture opened, to start from the ordinary view.
  ConfigPanel::Singleton->Call_BACK_All();
  V_camera& rig = *V_camera::CurCamera;
  // The target is set with the angle, or the camera would turn back to its former one.
  rig.Rot_Z = rig.Targ_Rot_Z = 77;
  Frames(30);
  // Read after the frames, since the camera may have settled elsewhere than at 77.
  float yaw = rig.Rot_Z, pitch = rig.Rot_X;
  Open();
  LookAt("ShipL2");
  EXPECT_FALSE(B_Core::MyShip->MyVisualTransform->IsActive());
  ConfigPanel::Singleton->Call_BACK_All();
  // The way back is a glide, so it gets time before the angles are compared.
  Frames(120);
  EXPECT_NEAR(rig.Rot_Z, yaw, 0.1f);
  EXPECT_NEAR(rig.Rot_X, pitch, 0.1f);
  EXPECT_LT(rig.CameraComponent->aside.Length(), 0.01f);
  EXPECT_FALSE(B_Core::MyShip->AlwaysShowFullSails);
  EXPECT_TRUE(B_Core::MyShip->MyVisualTransform->IsActive());
  EXPECT_FALSE(rig.previewShip);
}
