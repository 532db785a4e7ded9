/*
 * Drags goods with a finger or a mouse from a list to a slot of the ship and checks what the slot
 * then holds. Carry turns the thing and the slot into pixels and plays press, moves and release
 * through one of the two hands, with frames between them for the interface to follow. This is done
 * with cannons from the hold and with figureheads from the row of looks.
 */
#include "engine/input/input.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/ui_rect.h"
#include "game/outfit/config_customize_mobile.h"
#include "game/outfit/goods_list.h"
#include "game/outfit/showpiece_row.h"
#include "game/ui/drag.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "tests/outfit/outfit_test.h"

namespace {

// A captain who carries things from a list to the place on his ship that takes them.
class Carrying : public OutfitTest {
 protected:
  using Hand = void (*)(Touch::Phase phase, Vec2 pixel);
  static constexpr int Cannons = 36, Figurehead = 49;

  Carrying() {
    EnterTown();
    Frames(60);
  }

  static void Finger(Touch::Phase phase, Vec2 pixel) { InputFeed::Finger(1, phase, pixel); }
  // The pointer is moved first, so that a press or release happens at the new pixel. The button
  // goes down for Began and up for whatever else is not Moved.
  static void Mouse(Touch::Phase phase, Vec2 pixel) {
    InputFeed::MouseMoved(pixel, pixel - Input::MousePosition());
    if (phase != Touch::Phase::Moved) InputFeed::MouseButton(0, phase == Touch::Phase::Began);
  }

  static void Carry(Hand hand, const Object& thing, int slot) {
    Vec2 from = UiRect::Of(thing)->PixelArea().Center();
    Vec2 to = UiRect::Of(Slot(slot).Owner())->PixelArea().Center();
    hand(Touch::Phase::Began, from);
    // The press rests before it moves, and half the way is a step of its own, so the thing does
    // not leap to the slot.
    Frames(20);
    for (Vec2 pixel : {(from + to) / 2, to}) {
      hand(Touch::Phase::Moved, pixel);
      Frames(2);
    }
    hand(Touch::Phase::Ended, to);
    Frames(30);
  }
  static std::string Held(int slot) { return Slot(slot).GetEquippedTovar()->_ID; }
};

}  // namespace

TEST_F(Carrying, EquipmentAndLooksLieWhereTheHandLeavesThem) {
  Stow("Cannons02", 1);
  Stow("Nose_1", 1);
  Stow("Nose_2", 1);
  // What he uses at the start. Once the finger has put Cannons02 in its place, these are what the
  // mouse finds in the hold and brings back.
  std::string cannons = Held(Cannons);
  ConfigPanel::Singleton->CallEquipment();
  Frames(30);
  Object& hold = NEW_UI_aditional::singletne->UI_conf_equip->GetBelow<GoodsList>()->Owner();
  for (auto [hand, goods] : {std::pair<Hand, std::string>{Finger, "Cannons02"}, {Mouse, cannons}}) {
    Carry(hand, hold.GetBelow<Drag>()->Owner(), Cannons);
    EXPECT_EQ(Held(Cannons), goods);
  }

  ConfigPanel::Singleton->Call_BACK_All();
  ConfigPanel::Singleton->CallDecor();
  ConfigCustomizeMobile::Instance->SetCustomizeView();
  Frames(30);
  ShowpieceRow& looks = *World::First<ShowpieceRow>();
  for (auto [hand, id] : {std::pair<Hand, const char*>{Finger, "Nose_1"}, {Mouse, "Nose_2"}}) {
    ShowpieceRow::Tile tile = looks.TileOf(&Goods(id));
    // The tile is brought to the beginning of the row before Carry reads its place on the screen.
    looks.BeginWith(*tile);
    Frames(2);
    Carry(hand, tile->Owner(), Figurehead);
    EXPECT_EQ(Held(Figurehead), id);
  }
}
