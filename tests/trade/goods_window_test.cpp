/*
 * Works the goods window as a player would, with taps, keys and the cursor, and then reads the
 * profile to see what was really traded. Towns, services and sale lists are set before Open,
 * because the list is filled from them. Choose makes an entry the current one, which
 * PredlogItem::CURRENT holds, and SellOne acts on that entry whether the deal is to sell, to buy
 * or to throw away. Frames run after most steps so that the list, the cursor and any message can
 * catch up before they are read.
 */
#include <set>

#include "engine/base/text.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/slider.h"
#include "engine/interface/ui_cursor.h"
#include "game/control/v_input.h"
#include "game/outfit/goods_list.h"
#include "game/outfit/predlog_item.h"
#include "game/trade/ui_hold.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/v_message.h"
#include "tests/outfit/outfit_test.h"

namespace {

class GoodsWindow : public OutfitTest {
 protected:
  static void Open(GoodsPlace place) {
    NEW_UI_aditional::singletne->onHoldPointUP(static_cast<int>(place));
    Frames(2);
  }
  static UI_Hold& Window() { return *UI_Hold::singletne; }
  static GoodsList& Shown() { return *Window().ItemList->GetAbove<GoodsList>(); }
  static std::string Chosen() { return PredlogItem::CURRENT ? PredlogItem::CURRENT->_ID : ""; }
  // The goods must be in the list: if they are not, the search ends past the last entry and that
  // index is handed on.
  static void Choose(std::string_view id) {
    auto found = std::ranges::find(Shown().Entries(), &Goods(id), &GoodsEntry::goods);
    Shown().Choose(static_cast<int>(found - Shown().Entries().begin()));
  }
  static int Aboard(std::string_view id) {
    return Profile().GetTowarCountUNIVERSAL(id, SaveDataProfile::Hold);
  }

  static UiCursor& Cursor() { return *V_input::singletone->Gamepad_Cursor; }
  static void Press(int key) {
    for (bool down : {true, false}) InputFeed::Key(key, down);
    Frames(2);
  }
  // Null means that the cursor has left the goods, for instance for a button. There must be
  // something under the cursor, as it is followed without a check.
  static const Tovar* Framed() {
    Ref<PredlogItem> item = Cursor().Under()->Get<PredlogItem>();
    return item ? item->GetTovar() : nullptr;
  }

  // As many different stacks as a profile has room for.
  static int FillHold() {
    int stacks = 0;
    for (int i = 0; i < Profile().StackCount(); ++i) {
      if (Profile().itemCount[i] > 0) continue;
      // Six neighbouring goods take turns, and each stack gets its own size, i + 1. Stacks that
      // the profile already had are left alone and not counted, so the list may be longer than the
      // returned number.
      Profile().itemProduct[i] = Goods("Goods01")._SysIndex + i % 6;
      Profile().itemCount[i] = i + 1;
      ++stacks;
    }
    return stacks;
  }
};

}  // namespace

TEST_F(GoodsWindow, ShowsTwelveHundredStacksInFewCompartments) {
  int stacks = FillHold();
  Open(GoodsPlace::Hold);
  EXPECT_GE(Shown().Entries().Count(), stacks);
  // Compartments are used again while the list scrolls, so there are far fewer of them than
  // stacks. The child at index 1 shows entry 0, which is why a column is later reached with 1 +
  // column.
  EXPECT_LT(Window().ItemList->ChildCount(), 120);
  EXPECT_EQ(Window().ItemList->Child(1)->Get<PredlogItem>()->MyIndex_Item, 0);

  std::set<int> seen;
  Ref<ScrollView> view = Shown().Get<ScrollView>();
  for (int i = 0; i <= 200; ++i) {
    // Goes from 1 to 0 in steps of 1/200, with a frame each time for the compartments to be filled
    // anew. Every filled one must match its entry, and the set counts a stack once however often
    // it comes by.
    view->SetVerticalPosition(1 - static_cast<float>(i) / 200);
    Frames(1);
    for (const Object* cell : Window().ItemList->Children()) {
      const PredlogItem& item = *cell->Get<PredlogItem>();
      if (!cell->IsActive() || !item.GetTovar()) continue;
      const GoodsEntry& entry = Shown().Entries()[item.MyIndex_Item];
      ASSERT_EQ(item.GetTovar(), entry.goods);
      ASSERT_EQ(item.MyIndex_Slot, entry.index);
      seen.insert(item.MyIndex_Slot);
    }
  }
  EXPECT_EQ(static_cast<int>(seen.size()), Shown().Entries().Count());
}

TEST_F(GoodsWindow, KeysWalkToTheEndOfALongListInEveryColumn) {
  FillHold();
  Open(GoodsPlace::Hold);
  Frames(30);
  const List<GoodsEntry>& all = Shown().Entries();
  for (int column : {0, 7}) {
    Press(Keys::Tab);
    Cursor().StepOn(Window().ItemList->Child(1 + column));
    int last = 0;
    // Down leads out of the goods after the last row, which makes Framed null and ends the walk.
    // The bound of 200 stops a cursor that never gets out.
    for (int i = 0; i < 200 && Framed(); ++i) {
      last = Cursor().Under()->Get<PredlogItem>()->MyIndex_Item;
      Press(Keys::Down);
    }
    // Rows hold eight. With 1203 entries the last row starts at 1200 and has three, so the walk
    // down column 7 must still reach it although nothing lies straight below.
    EXPECT_GE(last, all.Count() - all.Count() % 8) << "the last row is a short one";
    Shown().Open(all);
  }
}

TEST_F(GoodsWindow, AMarketThatLacksWhatHeLooksForIsNotShownEmpty) {
  EnterTown();
  Events::InTown_serv_market = true;
  Events::InTown_sale_list = {&Goods("Goods02")};
  Open(GoodsPlace::Market);
  // The one thing on sale is not what this slot takes, so showing only fitting goods would leave
  // the list empty.
  Window().ShowGoodsFor(Slot(0));
  EXPECT_FALSE(Shown().Entries().empty());
}

TEST_F(GoodsWindow, NothingComesUnderTheFingerWhenAllIsSold) {
  EnterTown();
  Events::InTown_serv_market = true;
  Stow("Goods02", 12);
  Stow("Goods04", 3);
  Open(GoodsPlace::Hold);
  auto placeOfNext = [] {
    return std::ranges::find(Shown().Entries(), &Goods("Goods04"), &GoodsEntry::goods) -
           Shown().Entries().begin();
  };
  auto before = placeOfNext();
  Choose("Goods02");
  // Choice 1 is ten at a time: the first sale takes 12 down to 2.
  Window().SelectAmount(1);
  Window().SellOne();
  Frames(1);
  EXPECT_EQ(Aboard("Goods02"), 2);
  EXPECT_EQ(Chosen(), "Goods02");
  // The first of these sells the last two. The second finds nothing chosen and must not pass on to
  // Goods04.
  for (int i = 0; i < 2; ++i) {
    Window().SellOne();
    Frames(1);
  }
  EXPECT_EQ(Aboard("Goods02"), 0) << "ten at a time are no longer there, so it was the rest";
  EXPECT_EQ(Chosen(), "");
  Frames(60);
  Window().SellOne();
  EXPECT_EQ(Aboard("Goods04"), 3) << "a tap too many was for the goods before";
  // The place of the sold goods is kept, so what comes after them does not move up under the
  // finger.
  EXPECT_EQ(placeOfNext(), before) << "his finger is already on its way there";
  Choose("Goods04");
  Window().SellOne();
  EXPECT_EQ(Aboard("Goods04"), 0);
}

TEST_F(GoodsWindow, OnceGoodsAreGoneKeysGoOnAtTheNextOnesAndDoNothingInHaste) {
  EnterTown();
  Events::InTown_serv_market = Events::InTown_serv_storage = true;
  Stow("Goods02", 1);
  Stow("Artef_mine", 1);
  Stow("Artef_rotor", 1);
  Stow("Goods04", 1);
  Open(GoodsPlace::Hold);
  Frames(60);
  Press(Keys::Tab);
  // Each row sells one thing by key, and next is where the cursor should land once it is gone. The
  // rows build on each other, since the goods of earlier rows are no longer there.
  const struct {
    const char* goods;
    const Ref<Button>& deal;
    bool isAsked;
    const char* next;
  } cases[] = {{"Goods02", Window().SellOneBTN, false, "Artef_mine"},
               {"Artef_mine", Window().SellOneBTN, true, "Rum"},
               {"Artef_rotor", Window().SellTenBTN, false, "Goods04"}};
  for (const auto& one : cases) {
    const int before = Aboard(one.next);
    Choose(one.goods);
    Cursor().StepOn(one.deal->Owner());
    Press(Keys::Return);
    EXPECT_EQ(V_Message::singletone->IsOpened(), one.isAsked);
    if (one.isAsked) {
      Frames(60);
      Press(Keys::Return);
    }
    // Eight hasty presses follow the sale while the cursor already stands on the next goods, whose
    // count was taken before. Only the longer pause at the end of the row lets keys trade again.
    for (int press = 0; press < 8; ++press) {
      Press(Keys::Return);
      Frames(10);
    }
    EXPECT_EQ(Framed(), &Goods(one.next));
    EXPECT_EQ(Aboard(one.next), before);
    Frames(60);
  }
}

TEST_F(GoodsWindow, WhatHasFoundNoFreeSlotIsOfferedAtOnce) {
  EnterTown();
  Events::InTown_serv_market = true;
  Events::InTown_sale_list = {&Goods("Hull02")};
  Profile().piastresAmount = 900000;
  Equip(Plating, "Hull01");
  Open(GoodsPlace::Market);
  Choose("Hull02");
  Window().SellOne();
  // The purchase does not push out the plating in use. It puts a question, and button 0 makes the
  // exchange.
  EXPECT_EQ(Slot(Plating).GetEquippedTovar(), &Goods("Hull01"));
  ASSERT_TRUE(V_Message::singletone->IsOpened());
  Frames(2);
  V_Message::singletone->Btns[0]->Click();
  EXPECT_EQ(Slot(Plating).GetEquippedTovar(), &Goods("Hull02"));
}

TEST_F(GoodsWindow, LootIsSoldAsAWholeAndWhatHeUsesPieceByPiece) {
  EnterTown();
  Events::InTown_serv_market = true;
  Stow("Pearls", 9);
  Stow("Rum", 9);
  Open(GoodsPlace::Hold);
  // Both numbers are worked out before the first sale. Rum is counted rather than written as 8,
  // because a profile may hold some already.
  for (auto [id, left] : {std::pair{"Pearls", 0}, {"Rum", Aboard("Rum") - 1}}) {
    Choose(id);
    Window().SellOne();
    EXPECT_EQ(Aboard(id), left);
    Frames(2);
  }
}

TEST_F(GoodsWindow, ASecondPressBuysNothingDearAndNothingTwice) {
  EnterTown();
  Events::InTown_serv_reconfig = false;
  Events::InTown_serv_market = true;
  Events::InTown_sale_list = {&Goods("Cannons04"), &Goods("Sails02")};
  Profile().piastresAmount = 900000;
  Open(GoodsPlace::Market);
  // Cannons04 brings up the question at the first press, so none is bought unasked. Sails02 is
  // bought once without a word, and only the second press asks. A yes then adds one to either.
  for (auto [id, unasked] : {std::pair{"Cannons04", 0}, {"Sails02", 1}}) {
    Choose(id);
    for (int press = 0; press < 2 && !V_Message::singletone->IsOpened(); ++press) {
      Window().SellOne();
      Frames(2);
    }
    EXPECT_EQ(Aboard(id), unasked);
    EXPECT_TRUE(V_Message::singletone->Btns[1]->cursorBegins) << "keys answer no by one press too many";
    V_Message::singletone->Btns[0]->Click();
    Frames(2);
    EXPECT_EQ(Aboard(id), unasked + 1);
  }
}

TEST_F(GoodsWindow, AsksBeforeGoodsGoOverboard) {
  Stow("Goods02", 2);
  Open(GoodsPlace::Hold);
  Choose("Goods02");
  // Button 1 is no and keeps both, button 0 is yes and leaves one. The question must come up again
  // after a no.
  for (auto [answer, left] : {std::pair{1, 2}, {0, 1}}) {
    Window().SellOne();
    Frames(2);
    EXPECT_EQ(Aboard("Goods02"), 2);
    V_Message::singletone->Btns[answer]->Click();
    Frames(2);
    EXPECT_EQ(Aboard("Goods02"), left);
  }
}

TEST_F(GoodsWindow, APressOnGoodsLeadsAshoreRatherThanOverboard) {
  EnterTown();
  Events::InTown_serv_market = false;
  Events::InTown_serv_storage = true;
  Stow("Goods02", 2);
  Open(GoodsPlace::Hold);
  Frames(60);
  Press(Keys::Tab);
  Choose("Goods02");
  Frames(2);
  ASSERT_EQ(Framed(), &Goods("Goods02"));
  Press(Keys::Return);
  // The first press only takes the cursor from the goods to this button, so nothing is traded by
  // it yet.
  EXPECT_EQ(Cursor().Under(), &Window().SellTenBTN->Owner());
}

TEST_F(GoodsWindow, TheSliderEndsAtWhatHeCanPayForAndStow) {
  EnterTown();
  Events::InTown_serv_market = true;
  const Tovar& sacks = Goods("Goods03");
  Events::InTown_sale_list = {&sacks};
  const struct {
    // The slider ends at the smaller of the two numbers, but not below 1 and not above the 100
    // that a market has.
    int payable, stowable, most;
  } cases[] = {{7, 500, 7}, {500, 4, 4}, {500, 0, 1}, {500, 500, 100}};
  for (const auto& one : cases) {
    Profile().piastresAmount = ConfigPanel::PriceToBuy(sacks, one.payable);
    // Room is counted in hundreds of mass, and the 99 rounds up: a load of 1250 with four sacks of
    // 30 needs 1370, and 1469 / 100 gives 14.
    ConfigPanel::__TrumExtension = (ConfigPanel::__Mass + one.stowable * sacks._Mass + 99) / 100;
    Open(GoodsPlace::Market);
    EXPECT_EQ(Window().AmountRightBTN->Owner().Parent()->Child("Counter")->Get<Slider>()->Max(),
              static_cast<float>(one.most));
    Window().CloseHold();
  }
}

// Two spare sails, which he could fit here, or only elsewhere.
TEST_F(GoodsWindow, NothingLiesOnTheSlider) {
  Stow("Sails03", 2);
  EnterTown();
  for (bool refits : {true, false}) {
    Events::InTown_serv_reconfig = refits;
    Open(GoodsPlace::Hold);
    Choose("Sails03");
    Frames(1);
    const Object& deals = *Window().Owner().Child("Window/Content/SellWindow/Deals");
    const Object &counter = *deals.Child("Amounts/Counter"), &equip = *deals.Child("EquipBoughtBTN");
    // Where he cannot refit, the label takes the place of both the button and the slider, so an
    // overlap matters only in the other case.
    const bool isTold = !deals.Child("FittedIn")->Get<Label>()->Text().empty();
    EXPECT_EQ(equip.IsActive(), refits);
    EXPECT_EQ(isTold, !refits);
    EXPECT_EQ(counter.IsActive(), refits);
    EXPECT_FALSE(refits && UiRect::Of(counter)->Overlaps(*UiRect::Of(equip)));
    Window().CloseHold();
  }
}

TEST_F(GoodsWindow, WhatFightsHaveUsedUpIsBoughtByOnePress) {
  EnterTown();
  Events::InTown_serv_market = true;
  Events::InTown_sale_list = {&Goods("Goods03"), &Goods("AmmoB02"), &Goods("Medicine")};
  Profile().piastresAmount = 100000;
  // Leaves ten of each kind of shot, so that the shortage is known whatever the profile began
  // with.
  for (const char* shot : {"AmmoB02", "AmmoK02", "AmmoS02"})
    Profile().DecTowarUNIVERSAL(Goods(shot)._SysIndex, Aboard(shot) - 10, SaveDataProfile::Hold);
  Stow("TW_1", Aboard("Medicine") + 4);
  Open(GoodsPlace::Market);
  EXPECT_EQ(Chosen(), "AmmoB02");
  Window().SellOne();
  Frames(2);
  // The 20 are the ten AmmoK02 and ten AmmoS02 still aboard. One press buys as many AmmoB02 as
  // bring all three kinds together to 40 times __CanonsShootCount, and the next press adds a
  // single one.
  EXPECT_EQ(Aboard("AmmoB02") + 20, 40 * ConfigPanel::__CanonsShootCount);
  Window().SellOne();
  Frames(2);
  EXPECT_EQ(Aboard("AmmoB02") + 19, 40 * ConfigPanel::__CanonsShootCount) << "one press too many";
  EXPECT_EQ(Chosen(), "AmmoB02") << "the list keeps its order until the window is closed";
  Choose("Medicine");
  Window().SellOne();
  Frames(2);
  EXPECT_EQ(Aboard("Medicine"), Aboard("TW_1"));
  Window().CloseHold();
  Open(GoodsPlace::Market);
  // Nothing is short any more, so the list opens with the first goods of the sale list again.
  EXPECT_EQ(Chosen(), "Goods03");
}

TEST_F(GoodsWindow, NothingIsTradedOnceTheTownIsLeft) {
  EnterTown();
  Events::InTown_serv_market = true;
  Events::InTown_sale_list = {&Goods("Goods03")};
  Profile().piastresAmount = 100000;
  Open(GoodsPlace::Market);
  Window().SetAmount(100);
  // A hold this small cannot take a hundred sacks, so the press leads to a message and not to a
  // purchase.
  ConfigPanel::__TrumExtension = 1;
  Window().SellOne();
  Frames(2);
  ASSERT_TRUE(V_Message::singletone->IsOpened());

  ConfigPanel::Singleton->Call_BACK_All();
  EXPECT_FALSE(NEW_UI_aditional::singletne->UI_Hold_Window->IsActive());
  // The question was put in town and is answered after leaving. Its yes must buy nothing, and
  // neither may the buttons of the closed window.
  V_Message::singletone->Btns[0]->Click();
  Window().SellOne();
  Window().SellTen();
  EXPECT_EQ(Profile().piastresAmount, 100000);
  EXPECT_EQ(Aboard("Goods03"), 0);
}
