/*
 * Checks how a card is lifted, carried, dropped and brought home. The fixture writes the start,
 * the end and the name of whatever was taken into one string, so a single comparison proves both
 * which events came and in what order. The tests feed touches by hand and let frames pass between
 * them, since a card is lifted by holding and not by the touch itself.
 */
#include "game/ui/drag.h"

#include "engine/interface/layout.h"
#include "engine/scene/world.h"
#include "tests/interface/interface_test.h"

namespace {

// Two cards in a list, of which the first can be carried, and a place beside them.
class DragTest : public InterfaceTest {
 protected:
  DragTest() {
    list->Add<HorizontalGroup>();
    drag->makeCopy = true;
    drag->setParent = hand;
    drag->dragColor = {1, 0.5f, 0, 1};
    drag->highlightTargets = {place->Get<Image>()};
    drag->onDragStartEvent.Add(drag, [this] { heard += "start "; });
    drag->onDragEndEvent.Add(drag, [this] { heard += "end "; });
    place->Add<AcceptDrop>()->onDropEvent.Add(place,
                                              [this](Ref<Drag> what) { heard += what->Owner().Name(); });
    // The group has to lay out its cards before the home area is measured, or later comparisons
    // would use a stale place.
    Frames();
    home = AreaOf(first);
  }

  static Rect AreaOf(const Ref<Object>& object) { return UiRect::Of(*object)->WorldArea(); }
  // Holds for 30 frames, because a touch of 9 is still too short to lift.
  void Lift(int finger = 1) {
    Touch(Touch::Phase::Began, home.Center(), finger);
    Frames(30);
  }
  bool IsLit() const { return place->Get<Image>()->color != Color(); }
  // In its list, in front of the other card.
  void ExpectHome() const {
    EXPECT_EQ(first->Parent(), list);
    EXPECT_EQ(first->SiblingIndex(), 0);
    EXPECT_EQ(AreaOf(first), home);
    EXPECT_EQ(hand->ChildCount(), 0);
    EXPECT_FALSE(IsLit());
  }

  // Members are built in this order, so the list must stand before its cards and the first card
  // before its `Drag`.
  Ref<Object> list = Make("list", {-200, 0}, {300, 100}), place = Make("place", {200, 0}),
              hand = Make("hand", {0, -250}, {10, 10});
  Ref<Object> first = Make("first", {}, {80, 80}, list), second = Make("second", {}, {80, 80}, list);
  Ref<Drag> drag = first->Add<Drag>();
  Rect home;
  std::string heard;
};

}  // namespace

TEST_F(DragTest, AShortTouchLiftsNothingNorDoesOneInAPause) {
  Touch(Touch::Phase::Began, home.Center());
  Frames(9);
  Touch(Touch::Phase::Ended, home.Center());
  Time::SetScale(0);
  Lift();
  EXPECT_EQ(heard, "");
}

TEST_F(DragTest, LiesUnderTheFingerAndComesHomeOrStaysWhereItIsTaken) {
  Rect beside = AreaOf(second);
  Lift();
  EXPECT_TRUE(IsLit());
  Touch(Touch::Phase::Moved, {30, 150});
  Vec2 off = AreaOf(first).Center() - Vec2{30, 150} - drag->positionOffset;
  EXPECT_LT(off.Length(), 3);
  EXPECT_EQ(AreaOf(second), beside) << "a copy keeps its place";
  Touch(Touch::Phase::Ended, {30, 150});
  Frames(30);
  EXPECT_EQ(heard, "start end ");
  ExpectHome();

  Lift();
  Touch(Touch::Phase::Ended, {200, 0});
  // The first trip left "start end "; the second adds "start end first", so the end is heard
  // before the drop.
  EXPECT_EQ(heard, "start end start end first");
}

TEST_F(DragTest, WhatIsSwitchedOffInMidAirIsBackAtOnce) {
  Lift();
  first->SetActive(false);
  EXPECT_FALSE(IsLit());
  first->SetActive(true);
  Frames();
  ExpectHome();
  // The finger is released over the place, yet the broken-off drag must neither drop nor end
  // twice.
  Touch(Touch::Phase::Ended, {200, 0});
  EXPECT_EQ(heard, "start end ");
}

TEST_F(DragTest, WhatHasNoHomeAnyMoreIsGone) {
  Lift();
  World::Destroy(list);
  Touch(Touch::Phase::Ended, {});
  EXPECT_FALSE(first);
  EXPECT_FALSE(IsLit());
}

TEST_F(DragTest, WhoeverTakesItMaySayWhereItFlies) {
  // The man fills his place, and stays as large when he leaves that.
  Ref<Object> berth = Make("berth", {0, 250}, {60, 60}), man = Make("man", {}, {}, berth);
  UiRect::Of(*man)->Fill();
  Ref<Drag> carried = man->Add<Drag>();
  carried->makeCopy = true;
  carried->setParent = hand;
  place->Get<AcceptDrop>()->onDropEvent.Add(place,
                                            [this](Ref<Drag> what) { what->FlyTo(*UiRect::Of(*second)); });
  Frames();
  Touch(Touch::Phase::Began, {0, 250});
  Frames(30);
  EXPECT_EQ(UiRect::Of(*man)->Size(), (Vec2{60, 60}));
  Touch(Touch::Phase::Ended, {200, 0});
  Frames(10);
  // The man is already back in his berth, so what still flies is another object below `hand`.
  ASSERT_EQ(hand->ChildCount(), 1);
  EXPECT_LT((AreaOf(hand->Child(0)).Center() - AreaOf(second).Center()).Length(), 30);
  EXPECT_EQ(man->Parent(), berth);
}
