/*
 * Checks that the hold's window fits on three screens, and that the button for comparing makes way
 * for the shop's button when the HUD's column slides down.
 */
#include "engine/app/screen.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/scenes.h"
#include "tests/game_test.h"

namespace {

class HoldLayout : public GameTest {
 protected:
  HoldLayout() {
    Scenes::Open("gallery/Gold");
    Frames(2);
  }
  static UiRect& Part(const char* name) { return *UiRect::Of(*World::Find(name)); }
};

}  // namespace

TEST_F(HoldLayout, TheWindowFitsIntoItsRoomWithItsCaption) {
  for (Vec2 size : {Vec2{1280, 720}, Vec2{2340, 1080}, Vec2{1024, 768}}) {
    Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
    Frames(2);
    Rect room = UiRect::Of(*World::Find("Window")->Parent())->WorldArea();
    // Window and caption are joined into one area, since the caption may reach beyond the window.
    Rect whole = Part("Window").WorldArea().With(Part("Header").WorldArea());
    EXPECT_GE(whole.min.y, room.min.y);
    EXPECT_LE(whole.Max().y, room.Max().y);
  }
}

TEST_F(HoldLayout, TheButtonForComparingYieldsToTheShopAndStaysAboveTheEdgeOfTheTabs) {
  UiRect &column = Part("HudRightColumn"), &shop = Part("ShopHudButton"), &compare = Part("Compare");
  float usual = compare.Width();
  // Moves the column from 72 to 552 in steps of 20.
  for (float down = 72; down < 560; down += 20) {
    column.SetAnchoredPosition({column.AnchoredPosition().x, -down});
    Frames(1);
    // At a width of 50 or less the button counts as folded and may be overlapped.
    EXPECT_FALSE(compare.Width() > 50 && compare.Overlaps(shop)) << down;
    EXPECT_GE(compare.WorldArea().min.y, Part("Shelf").WorldArea().min.y) << down;
  }
  EXPECT_LT(compare.Width(), usual);
  shop.Owner().SetActive(false);
  Frames(1);
  EXPECT_EQ(compare.Width(), usual);
}
