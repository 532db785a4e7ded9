/*
 * Checks how groups place and size their children, and how a fitted rectangle grows with its
 * content. The tests build rectangles in code, add a group with options and compare the resulting
 * places with sums done by hand. Most checks follow a change without a frame between them, so a
 * layout has to be right as soon as it is read; one test runs frames on purpose to see when a
 * misplaced child is brought back.
 */
#include "engine/interface/layout.h"

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/scene/world.h"

namespace {

class LayoutTest : public testing::Test {
 protected:
  ~LayoutTest() override { Engine::Reset(); }

  static UiRect& Make(Vec2 size, Ref<Object> parent = {}) {
    Ref<UiRect> rect = Object::Create("rect", parent)->Add<UiRect>();
    rect->SetSizeDelta(size);
    return *rect;
  }
  // Left edge and width of each child, or top edge (downwards) and height.
  static std::vector<std::pair<float, float>> Spans(const UiRect& parent, int axis) {
    // Both axes are measured from the parent's top left corner. World y grows upwards, so the
    // vertical distance is taken from the upper edges.
    std::vector<std::pair<float, float>> spans;
    Rect whole = parent.WorldArea();
    for (Object* child : parent.Owner().Children()) {
      Rect area = UiRect::Of(*child)->WorldArea();
      spans.emplace_back(axis == 0 ? area.min.x - whole.min.x : whole.Max().y - area.Max().y,
                         area.size[axis]);
    }
    return spans;
  }
  using Expected = std::vector<std::pair<float, float>>;
};

}  // namespace

TEST_F(LayoutTest, LinesShareTheirRoom) {
  // The children are 30 and 50 wide, want 40 and 60, and need at least 20 each. "Expands" shares
  // the spare 200 - 100 evenly, 50 to each, giving 90 and 110. "Spreads their places" shares 180 -
  // 80 the same way but keeps the sizes: places of 80 and 100, with the children centred at 25 and
  // 80 + 25. "Shrinks" has 70 between the least 40 and the wanted 100, which is half of the way,
  // so 30 and 40.
  struct Case {
    const char* name;
    float width;
    LineOptions options;
    Expected spans;
  } cases[] = {
      {"keeps sizes", 200, {.padding = {5, 0, 0, 0}, .spacing = 10}, {{5, 30}, {45, 50}}},
      {"aligns", 200, {.spacing = 10, .align = {1, 1}}, {{110, 30}, {150, 50}}},
      {"reversed", 200, {.spacing = 10, .reversed = true}, {{60, 30}, {0, 50}}},
      {"gives what they want", 200, {.controlWidth = true}, {{0, 40}, {40, 60}}},
      {"expands", 200, {.controlWidth = true, .expandWidth = true}, {{0, 90}, {90, 110}}},
      {"spreads their places", 180, {.align = {0.5f, 1}, .expandWidth = true}, {{25, 30}, {105, 50}}},
      {"shrinks to the least", 70, {.controlWidth = true}, {{0, 30}, {30, 40}}},
      {"and no further", 20, {.controlWidth = true}, {{0, 20}, {20, 20}}},
  };
  UiRect& parent = Make({200, 100});
  for (auto [size, min, preferred] : {std::tuple(30.0f, 20.0f, 40.0f), {50.0f, 20.0f, 60.0f}}) {
    UiRect& child = Make({size, 10}, parent.Owner());
    Ref<LayoutElement> element = child.Owner().Add<LayoutElement>();
    element->SetMin({min, -1});
    element->SetPreferred({preferred, -1});
  }
  Ref<HorizontalGroup> group = parent.Owner().Add<HorizontalGroup>();
  for (const Case& one : cases) {
    SCOPED_TRACE(one.name);
    parent.SetSize(0, one.width);
    group->SetOptions(one.options);
    // Cases with controlWidth overwrite the children's widths, so these are put back before each
    // check; otherwise a case would depend on the one before it.
    for (Object* child : parent.Owner().Children())
      UiRect::Of(*child)->SetSize(0, child->SiblingIndex() == 0 ? 30 : 50);
    EXPECT_EQ(Spans(parent, 0), one.spans);
  }
}

TEST_F(LayoutTest, GridsFillRowAfterRow) {
  UiRect& parent = Make({100, 100});
  for (int i = 0; i < 5; ++i) Make({7, 7}, parent.Owner());
  Ref<GridGroup> grid = parent.Owner().Add<GridGroup>();
  // Three cells and two gaps fill the width exactly: 3 * 30 + 2 * 5 = 100. Five children thus make
  // two rows, 2 * 20 + 2 = 42 high, and their own size of 7 does not count.
  grid->SetOptions({.cell = {30, 20}, .spacing = {5, 2}});
  EXPECT_EQ(Spans(parent, 0), (Expected{{0, 30}, {35, 30}, {70, 30}, {0, 30}, {35, 30}}));
  EXPECT_EQ(Spans(parent, 1), (Expected{{0, 20}, {0, 20}, {0, 20}, {22, 20}, {22, 20}}));
  EXPECT_EQ(parent.PreferredSize(1), 42);

  // Two columns are 60 wide, so the block starts at (100 - 60) / 2 = 20. The lone fifth child
  // starts there too: the block is centred, not each row.
  grid->SetOptions({.cell = {30, 20}, .align = {0.5f, 1}, .columns = 2});
  EXPECT_EQ(Spans(parent, 0), (Expected{{20, 30}, {50, 30}, {20, 30}, {50, 30}, {20, 30}}));
  EXPECT_EQ(parent.PreferredSize(1), 60);
  grid->SetOptions({.cell = {30, 20}, .rows = 1});
  EXPECT_EQ(parent.PreferredSize(0), 150);
}

TEST_F(LayoutTest, AListGrowsWithItsRowsAndIsRightAfterEachOfThem) {
  UiRect& list = Make({100, 0});
  list.Owner().Add<VerticalGroup>()->SetOptions(
      {.padding = {0, 4, 0, 4}, .spacing = 2, .controlWidth = true, .expandWidth = true});
  Ref<SizeFitter> fitter = list.Owner().Add<SizeFitter>();
  fitter->height = Fit::Preferred;
  fitter->OnFieldsSet();
  UiRect& below = Make({10, 10}, list.Owner());
  // This child takes no part in the rows. It hangs by its top left corner from the list's lower
  // left one, so it shows whether things anchored to the list follow its growth.
  below.Owner().Add<LayoutElement>()->SetIgnoreLayout(true);
  below.SetPlace({{0, 0}, {0, 0}, {0, 1}, {}, {10, 10}});
  Ref<Object> first;
  for (int i = 0; i < 20; ++i) {
    UiRect& row = Make({30, 10}, list.Owner());
    if (!first) first = row.Owner();
    // Rows of 10, gaps of 2 and a padding of 4 above and below: 10n + 2(n - 1) + 8 = 12n + 6, so
    // 18 for the first row and 246 for all twenty.
    float height = static_cast<float>(i + 1) * 12 + 6;
    EXPECT_EQ(list.Height(), height);
    EXPECT_EQ(row.Width(), 100);
    EXPECT_EQ(row.WorldArea().min.y, list.WorldArea().min.y + 4);
    EXPECT_EQ(below.WorldArea().Max().y, list.WorldArea().min.y);
  }
  // An inactive row gives up its room and its gap: 19 * 12 + 6 = 234.
  first->SetActive(false);
  EXPECT_EQ(list.Height(), 234);
  list.Owner().Add<Canvas>()->SetOwnOrder(true);
  Object::Create("canvas")->Add<Canvas>();
  list.Owner().SetParent(World::Find("canvas"));
  EXPECT_EQ(list.Height(), 234) << "lifted out of its place, it keeps its size";
  // Child 0 is the one outside the layout and child 1 the inactive row, so child 2 is a row that
  // counts. Its room is gone without waiting for a frame: 18 * 12 + 6 = 222.
  World::Destroy(list.Owner().Child(2));
  EXPECT_EQ(list.Height(), 222);
  // The row moved to the front takes the top place, with its middle at 4 + 10 / 2 = 9 below the
  // list's upper edge.
  list.Owner().Child(5)->SetSiblingIndex(0);
  EXPECT_EQ(UiRect::Of(*list.Owner().Child(0))->AnchoredPosition().y, -9);
}

TEST_F(LayoutTest, WhatCodeMovesGoesBackAtTheEndOfTheFrameThatChangedTheList) {
  UiRect& list = Make({100, 100});
  list.Owner().Add<VerticalGroup>();
  UiRect& stray = Make({10, 10});
  stray.SetAnchoredPosition({300, 300});
  // The new child keeps its place in the world at first: centred on 300 and 10 wide, it starts at
  // 295. The frame then moves it to the list's top left corner, (-50, 50 - 10).
  stray.Owner().SetParent(Ref<Object>(list.Owner()));
  EXPECT_EQ(stray.WorldArea().min, (Vec2{295, 295}));
  Engine::RunFrame(0.02);
  EXPECT_EQ(stray.WorldArea().min, (Vec2{-50, 40}));
  // Moving a child does not count as a change of the list, so the next frame leaves it where code
  // put it. Only RebuildNow brings it back.
  stray.SetAnchoredPosition({0, 0});
  Engine::RunFrame(0.02);
  EXPECT_EQ(stray.AnchoredPosition(), Vec2());
  list.RebuildNow();
  EXPECT_EQ(stray.WorldArea().min, (Vec2{-50, 40}));
}

TEST_F(LayoutTest, AWordTakesItsWidthAndALongTextGoesOnBelow) {
  UiRect& note = Make({10, 10});
  note.Owner().Add<VerticalGroup>()->SetOptions({.controlWidth = true, .controlHeight = true});
  Ref<SizeFitter> fitter = note.Owner().Add<SizeFitter>();
  fitter->width = fitter->height = Fit::Preferred;
  // One word stays narrower than this and sets the width itself. The long text would be wider, so
  // it is held at 200 and wraps to two lines or more.
  fitter->widest = 200;
  fitter->OnFieldsSet();
  Ref<Label> text = Make({0, 0}, note.Owner()).Owner().Add<Label>();
  text->SetText("Rum");
  float line = note.Height();
  EXPECT_LT(note.Width(), 100);
  text->SetText("Rum sells well in all harbours of the north");
  EXPECT_EQ(note.Width(), 200);
  EXPECT_GE(note.Height(), 2 * line);
}

TEST_F(LayoutTest, GroupsInGroupsMeasureFromTheInsideOut) {
  UiRect& outer = Make({10, 10});
  outer.Owner().Add<VerticalGroup>()->SetOptions({.spacing = 1, .controlWidth = true, .controlHeight = true});
  Ref<SizeFitter> fitter = outer.Owner().Add<SizeFitter>();
  fitter->width = fitter->height = Fit::Preferred;
  fitter->OnFieldsSet();
  // After the loops this is the last leaf of the lower row, the one whose change has to travel up
  // through both groups.
  Ref<LayoutElement> leaf;
  for (int i = 0; i < 2; ++i) {
    UiRect& inner = Make({0, 0}, outer.Owner());
    inner.Owner().Add<HorizontalGroup>()->SetOptions({.controlWidth = true, .controlHeight = true});
    for (int k = 0; k < 3; ++k) {
      leaf = Make({0, 0}, inner.Owner()).Owner().Add<LayoutElement>();
      leaf->SetPreferred({20, 5});
    }
  }
  // Each row is 3 * 20 wide and 5 high; two rows and the gap make 5 + 1 + 5 = 11.
  EXPECT_EQ(outer.Size(), (Vec2{60, 11}));
  // The lower row becomes 20 + 20 + 30 = 70 wide and 15 high, the whole 5 + 1 + 15 = 21. Centred
  // on the origin it spans -35 to 35, so the last leaf starts at 35 - 30 = 5, and at -10.5 from
  // below.
  leaf->SetPreferred({30, 15});
  EXPECT_EQ(outer.Size(), (Vec2{70, 21}));
  EXPECT_EQ(UiRect::Of(leaf->Owner())->WorldArea(), (Rect{{5, -10.5f}, {30, 15}}));
}
