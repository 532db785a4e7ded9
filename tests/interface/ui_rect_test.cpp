/*
 * Checks where a UiRect lies when its place is given as text, and whether it follows changes
 * around it. Make sets the fields from such a text, and the tests compare WorldArea, Corners or
 * Size with numbers worked out by hand. No frame runs between a change and its check, so each
 * result has to be there at once.
 */
#include "engine/interface/ui_rect.h"

#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/interface/layout.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"

namespace {

class UiRectTest : public testing::Test {
 protected:
  ~UiRectTest() override { Engine::Reset(); }

  // `place` as content writes it: "at=right bottom; size=20 10".
  static UiRect& Make(const char* name, const char* place, Ref<Object> parent = {}) {
    Ref<UiRect> rect = Object::Create(name, parent)->Add<UiRect>();
    for (const std::string& part : Split(place, ';')) {
      List<std::string> pair = Split(part, '=');
      // The parts are set in the order in which they are written, and a value that does not fit
      // its field throws out of here.
      const Field* field = rect->Type().Fields().Find(Trim(pair[0]));
      field->type->Parse(field->In(rect.Get()), Trim(pair[1]));
    }
    return *rect;
  }
};

void ExpectRect(const Rect& rect, Vec2 min, Vec2 size) {
  EXPECT_NEAR(rect.min.x, min.x, 1e-3f);
  EXPECT_NEAR(rect.min.y, min.y, 1e-3f);
  EXPECT_NEAR(rect.size.x, size.x, 1e-3f);
  EXPECT_NEAR(rect.size.y, size.y, 1e-3f);
}

}  // namespace

TEST_F(UiRectTest, HangsWhereItsPlaceSays) {
  UiRect& parent = Make("parent", "size=200 100; position=10 0");  // from -90, -50 to 110, 50
  // Hung at the right bottom, 110, -50, and moved by -5, 5, a width of 20 begins at 85. Margins
  // count left, bottom, right, top, so 1 2 3 4 leave 196 by 94. Where the anchors lie apart, size
  // is added to their distance: half of 200 plus 10 gives 110.
  struct Case {
    const char* place;
    Vec2 min, size;
  } cases[] = {
      {"at=center middle; size=20 10", {0, -5}, {20, 10}},
      {"at=right bottom; size=20 10; position=-5 5", {85, -45}, {20, 10}},
      {"at=left top; size=20 10", {-90, 40}, {20, 10}},
      {"at=fill", {-90, -50}, {200, 100}},
      {"at=fill; margins=1 2 3 4", {-89, -48}, {196, 94}},
      {"at=fill; margins=5", {-85, -45}, {190, 90}},
      {"at=top wide; size=0 30", {-90, 20}, {200, 30}},
      {"at=left high; size=40 -20", {-90, -40}, {40, 80}},
      {"anchorMin=0.25 0; anchorMax=0.75 0.5; pivot=0 0; size=10 0; position=2 0", {-38, -50}, {110, 50}},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(one.place);
    ExpectRect(Make("child", one.place, parent.Owner()).WorldArea(), one.min, one.size);
  }
  EXPECT_THROW(Make("child", "at=somewhere", parent.Owner()), FormatError);
}

TEST_F(UiRectTest, FollowsItsParentAtOnce) {
  UiRect& parent = Make("parent", "size=200 100");
  UiRect& child = Make("child", "at=fill; margins=10", parent.Owner());
  UiRect& corner = Make("corner", "at=right top; size=10 10", child.Owner());
  Ref<Object> plain = Object::Create("plain", corner.Owner());
  ExpectRect(corner.WorldArea(), {80, 30}, {10, 10});
  EXPECT_EQ(plain->Position().x, 90);

  parent.SetSize(0, 300);
  EXPECT_EQ(plain->Position().x, 140) << "also what has no rectangle itself";
  ExpectRect(corner.WorldArea(), {130, 30}, {10, 10});
  parent.SetAnchoredPosition({1, 2});
  ExpectRect(corner.WorldArea(), {131, 32}, {10, 10});
  child.SetSize({50, 40});
  ExpectRect(child.WorldArea(), {-24, -18}, {50, 40});

  corner.Owner().SetParent(Ref<Object>(parent.Owner()));
  ExpectRect(corner.WorldArea(), {16, 12}, {10, 10});
  // This move does not hold the place in the world as the one before did, so the offset is cleared
  // to hang the corner at the child's right top again.
  corner.Owner().SetParent(Ref<Object>(child.Owner()), Keep::Local);
  corner.SetAnchoredPosition({});
  ExpectRect(corner.WorldArea(), {16, 12}, {10, 10});
}

TEST_F(UiRectTest, MeasuresWhatIsScaledAndTurned) {
  UiRect& parent = Make("parent", "size=100 100");
  UiRect& child = Make("child", "size=20 10; pivot=0 0", parent.Owner());
  child.Owner().SetLocalScale({2, 2, 1});
  child.Owner().SetLocalEuler({0, 0, 90});
  auto corners = child.Corners();
  // The order is left bottom, left top, right top, right bottom. The left top, 0, 20 when doubled,
  // lands at -20, 0 after the quarter turn.
  Vec2 expected[] = {{0, 0}, {-20, 0}, {-20, 40}, {0, 40}};
  for (size_t i = 0; i < 4; ++i) {
    EXPECT_NEAR(corners[i].x, expected[i].x, 1e-3f) << i;
    EXPECT_NEAR(corners[i].y, expected[i].y, 1e-3f) << i;
  }
  EXPECT_TRUE(child.Overlaps(parent));
}

TEST_F(UiRectTest, KeepsItsShape) {
  UiRect& parent = Make("parent", "size=200 100");
  struct Case {
    AspectMode mode;
    Vec2 size;
  } cases[] = {{AspectMode::WidthGivesHeight, {40, 80}},
               {AspectMode::HeightGivesWidth, {15, 30}},
               {AspectMode::FitInParent, {50, 100}},
               {AspectMode::CoverParent, {200, 400}}};
  for (const Case& one : cases) {
    UiRect& child = Make("child", "size=40 30", parent.Owner());
    Ref<AspectFitter> fitter = child.Owner().Add<AspectFitter>();
    fitter->ratio = 0.5f;
    fitter->mode = one.mode;
    fitter->OnFieldsSet();
    ExpectRect({{}, child.Size()}, {}, one.size);
  }
  // This is the child that covers its parent. A width of 100 would give a height of only 200, so
  // now the height of 300 leads and the width becomes 150.
  UiRect& last = *UiRect::Of(*parent.Owner().Child(3));
  parent.SetSize({100, 300});
  ExpectRect({{}, last.Size()}, {}, {150, 300});
}
