/*
 * Tries flags, paint, figureheads and other looks on the ship, and checks what is seen against
 * what is worn. Touching a tile shows the look on the ship at once, while the slot changes only
 * when it is bought, put on or taken off. Leaving the view therefore has to bring back what the
 * slots hold. Further tests check that the parts fit into the picture for each hull, that random
 * presses leave the slots sound, and that a faction is taken by its flag.
 */
#include "engine/app/screen.h"
#include "engine/base/random.h"
#include "engine/interface/control.h"
#include "engine/picture/camera.h"
#include "engine/picture/mesh_renderer.h"
#include "game/control/v_camera.h"
#include "game/outfit/config_customize_looks.h"
#include "game/outfit/config_customize_mobile.h"
#include "game/outfit/faction_change_mobile.h"
#include "game/outfit/ship_stage.h"
#include "game/outfit/showpiece_row.h"
#include "game/ships/ship.h"
#include "game/ships/v_flag.h"
#include "game/ui/v_message.h"
#include "tests/outfit/outfit_test.h"

namespace {

using State = CustomizeItemMobile::States;

// The looks fill the slots from Arms to Figurehead without a gap, and the tests below walk that
// range. The faction stands apart from them.
constexpr int Arms = 42, Paint = 45, Figurehead = 49, Faction = 63;

// Before his ship, in a town that sells a few looks.
class Looks : public OutfitTest {
 protected:
  // The town and its goods must be set before the view opens on them.
  Looks() {
    EnterTown();
    for (const char* id : {"Flag_11", "Herb_2", "Paint_0", "Nose_1", "Bort_1", "Aura_1"})
      Events::InTown_sale_list.push_back(&Goods(id));
    Profile().piastresAmount = 10000;
    Open();
  }

  // Leaves all windows first, so that a test can call it again after a change of hull or screen.
  static void Open() {
    ConfigPanel::Singleton->Call_BACK_All();
    ConfigPanel::Singleton->CallDecor();
    ConfigCustomizeMobile::Instance->SetCustomizeView();
    Frames(2);
  }
  static ConfigCustomizeLooks& View() { return *World::First<ConfigCustomizeLooks>(); }
  static ShowpieceRow& Row() { return *World::First<ShowpieceRow>(); }
  static ShowpieceRow::Tile Tile(std::string_view id) { return Row().TileOf(&Goods(id)); }
  // A whole press is a touch, which shows the look, and then the click. Tests that only want the
  // look to be seen raise the touch alone.
  static void Press(std::string_view id) {
    Row().touched.Raise(Tile(id));
    Tile(id)->ClickOnMe();
  }
  // The slot must not be empty, since its goods are read unchecked.
  static std::string Worn(int slot) { return Slot(slot).GetEquippedTovar()->_ID; }
};

// The part counts as whole when all eight corners of its box fall into the area on the screen. The
// box may be larger than the part, so the check is rather too strict than too lax.
bool IsWholeIn(const Rect& area, const MeshRenderer& part) {
  const Camera& eye = *V_camera::CurCamera->CameraComponent;
  Bounds box = part.mesh->Box();
  for (int corner = 0; corner < 8; ++corner) {
    // The three bits of the number choose the sides: corner 5 is 101 in binary and gives +x, -y,
    // +z.
    Vec3 side{corner & 1 ? 1.0f : -1.0f, corner & 2 ? 1.0f : -1.0f, corner & 4 ? 1.0f : -1.0f};
    Vec3 pixel = eye.WorldToScreen(part.Owner().ToWorld(box.center + box.extents * side));
    if (!area.Contains({pixel.x, pixel.y})) return false;
  }
  return true;
}

}  // namespace

TEST_F(Looks, AreSeenAtATouchAndGoneWhenHeLeavesWithoutThem) {
  Row().touched.Raise(Tile("Nose_1"));
  Row().touched.Raise(Tile("Paint_0"));
  // The figureheads count one lower than their ids, so Nose_1 shows as 0 and Nose_0 as -1. Paint_0
  // is 0 and Paint_2 is 2.
  EXPECT_EQ(B_Core::MyShip->DecoInx_Nose, 0);
  EXPECT_EQ(B_Core::MyShip->CaseColor, 0);
  ConfigPanel::Singleton->Call_BACK();
  Frames(1);
  EXPECT_TRUE(ConfigCustomizeMobile::isShipsView);
  EXPECT_EQ(B_Core::MyShip->DecoInx_Nose, -1);
  EXPECT_EQ(B_Core::MyShip->CaseColor, 2);
}

TEST_F(Looks, AreToldAsTheyAreSeen) {
  Row().touched.Raise(Tile("Paint_0"));
  EXPECT_EQ(Row().Chosen(), Tile("Paint_0")) << "the finger may go on and swipe the row";
  // Pressing the slot leads the row back to the paint that is worn, and the ship shows it again.
  View().PressSlot(Slot(Paint));
  EXPECT_EQ(Row().Chosen(), Tile("Paint_2"));
  EXPECT_EQ(B_Core::MyShip->CaseColor, 2);
}

TEST_F(Looks, AreWornWhenTheyAreBoughtAndCanBeTakenOff) {
  Press("Nose_1");
  EXPECT_EQ(Worn(Figurehead), "Nose_0") << "it is only looked at";
  View().Buy();
  // The figurehead costs 2500 of the 10000 that the fixture gives him.
  EXPECT_EQ(Profile().piastresAmount, 7500);
  EXPECT_EQ(Worn(Figurehead), "Nose_1");

  // Leads the row away from the figureheads, so the next press on their slot only leads back, and
  // the one after takes the figurehead off.
  Press("Paint_2");
  View().PressSlot(Slot(Figurehead));
  EXPECT_EQ(Worn(Figurehead), "Nose_1") << "the first press leads there";
  View().PressSlot(Slot(Figurehead));
  EXPECT_EQ(Worn(Figurehead), "Nose_0");
  EXPECT_EQ(B_Core::MyShip->DecoInx_Nose, -1);
  Press("Nose_1");
  EXPECT_EQ(B_Core::MyShip->DecoInx_Nose, 0);

  // One press may merely lead to the paint; the further ones would take it off if that were
  // allowed.
  for (int i = 0; i < 3; ++i) View().PressSlot(Slot(Paint));
  EXPECT_EQ(Worn(Paint), "Paint_2") << "a ship is never without paint";
}

TEST_F(Looks, MayBeOfAKindThatNobodyHas) {
  Row().Choose(nullptr);
  EXPECT_FALSE(Row().Chosen());
}

TEST_F(Looks, OfTheBlackShipAreHerOwn) {
  // He has both already, so the refusal below has nothing to do with the price.
  Stow("Herb_3", 1);
  Stow("Herb_4", 1);
  Equip(Arms, "Herb_3");
  Equip(Hull, "ShipLs1");
  Open();
  // She shows her own arms, although the slot holds Herb_3, which would be 2.
  EXPECT_EQ(B_Core::MyShip->HerbIndex, 0);
  Press("Herb_4");
  EXPECT_TRUE(V_Message::singletone->IsOpened());
  EXPECT_EQ(B_Core::MyShip->HerbIndex, 0);
  EXPECT_EQ(Worn(Arms), "Herb_3");
  Equip(Hull, "ShipS0");
  EXPECT_EQ(B_Core::MyShip->HerbIndex, 2) << "what he had stays his";
}

TEST_F(Looks, StandWholeBeforeEveryShip) {
  for (Vec2 size : {Vec2{1280, 720}, Vec2{2340, 1080}})
    for (int hull = 0; hull < 14; ++hull) {
      ::Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
      // The hulls are found by their index, so each of the 14 comes before both screens.
      Equip(Hull, TowarListLoad::singletone->Find(Tovar::SlotType::SHIP, hull)->_ID);
      Open();
      auto isWhole = [](const char* id, const Object& part) {
        Press(id);
        // The press changes what is seen, and the part is measured only twenty frames later.
        Frames(20);
        return IsWholeIn(World::First<ShipStage>()->Rectangle().PixelArea(), *part.Get<MeshRenderer>());
      };
      EXPECT_TRUE(isWhole("Flag_10", B_Core::MyShip->FlagsArray[0]->Owner())) << hull << " at " << size.x;
      // On such a ship no figurehead can be chosen, so only her flag is measured.
      if (B_Core::MyShip->LockSetDecor) continue;
      EXPECT_TRUE(isWhole("Nose_1", *B_Core::MyShip->Decor_NOSE[0])) << hull << " at " << size.x;
    }
}

TEST_F(Looks, SurviveTenThousandPresses) {
  Random chance("looks");
  Profile().piastresAmount = 1'000'000;
  for (int round = 0; round < 10'000; ++round) {
    ShowpieceRow::Tile tile = Row().All()[chance.Range(0, Row().All().Count())];
    // Six equal chances, of which clicking has two. The default changes the hull in one of fifty
    // cases, which makes about 33 changes in all 10,000 rounds.
    switch (chance.Range(0, 6)) {
      case 0:
        Row().touched.Raise(tile);
        break;
      case 1:
      case 2:
        tile->ClickOnMe();
        break;
      case 3:
        // Buying is tried only where the tile offers it. A message that is open, perhaps from an
        // earlier round, is answered with one of its two buttons.
        if (Row().Chosen() && Row().Chosen()->State() == State::CanBuy) View().Buy();
        if (V_Message::singletone->IsOpened()) V_Message::singletone->Btns[chance.Range(0, 2)]->Click();
        break;
      case 4:
        // The upper bound is left out, hence the 1 that brings in the last slot.
        View().PressSlot(Slot(chance.Range(Arms, Figurehead + 1)));
        break;
      default:
        if (chance.Range(0, 50) > 0) break;
        Equip(Hull, chance.Range(0, 2) ? "ShipS0" : "ShipL1");
        Open();
    }
  }
  // After all this each slot must still hold something, and of its own kind.
  for (int slot = Arms; slot <= Figurehead; ++slot)
    EXPECT_EQ(Slot(slot).GetEquippedTovar()->_Type, Slot(slot).EquipType) << slot;
}

TEST_F(Looks, HisFactionIsTheOneWhoseFlagHePicks) {
  Stow("Faction_kingdom", 1);
  ConfigPanel::Singleton->CallFactionChange();
  Frames(1);
  EXPECT_TRUE(V_Core::Pause);
  FactionChangeMobile& window = *World::First<FactionChangeMobile>();
  EXPECT_EQ(window.Owner().GetAllBelow<FactionFlag>().size(), 9u);
  // Hoist takes the place of the stack in the hold, not the number of the goods.
  window.Hoist(Profile().FindStack(Goods("Faction_kingdom")._SysIndex, SaveDataProfile::Hold));
  EXPECT_EQ(Worn(Faction), "Faction_kingdom");
  EXPECT_EQ(Mine().FracIndex, 5);
  ConfigPanel::Singleton->Call_BACK();
  Frames(1);
  EXPECT_FALSE(V_Core::Pause);
}
