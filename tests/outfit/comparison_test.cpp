/*
 * Chooses goods in the trading window and reads what the comparison panel says of them. The tests
 * first set what the captain uses, owns and can buy, then Open selects the goods, and TextOf and
 * LineOf turn the labels into text. The last test needs no window and holds the prices of the
 * whole catalogue against its numbers.
 */
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "game/outfit/compare_panel.h"
#include "game/outfit/goods_list.h"
#include "game/outfit/goods_numbers.h"
#include "game/trade/ui_hold.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "tests/outfit/outfit_test.h"

namespace {

// In the window of goods.
class Comparison : public OutfitTest {
 protected:
  Comparison() {
    EnterTown();
    Events::InTown_serv_market = Events::InTown_serv_storage = true;
  }

  static void Open(GoodsPlace place, std::string_view id) {
    NEW_UI_aditional::singletne->onHoldPointUP(static_cast<int>(place));
    Frames(2);
    GoodsList& list = *UI_Hold::singletne->ItemList->GetAbove<GoodsList>();
    // Entries point to goods of the catalogue, so addresses are compared. The goods must be in the
    // list, otherwise the index is one past its end.
    auto found = std::ranges::find(list.Entries(), &Goods(id), &GoodsEntry::goods);
    list.Choose(static_cast<int>(found - list.Entries().begin()));
    Frames(1);
  }
  // Among::All finds the panel while it is closed too, and some tests ask about just that.
  static ComparePanel& Panel() { return *UI_Hold::singletne->Owner().GetBelow<ComparePanel>(Among::All); }
  static std::string TextOf(std::string_view path) {
    return Panel().Owner().Child(path)->Get<Label>()->Text();
  }

  // "+1 sec" with a star behind when it is the better one, and a minus when it does harm.
  static std::string Told(const Label& label, const Object& isBetter) {
    // An exclamation mark stands for harm. It is given when the label has exactly this colour, so
    // the two must stay the same, and a star goes before it.
    Color worse{1, 0x8A / 255.0f, 0x70 / 255.0f, 1};
    return label.Text() + (isBetter.IsActive() ? "*" : label.color == worse ? "!" : "");
  }
  // The chosen goods stand before the bar and their rival behind it. A name that has no row gives
  // an empty text, which fits none of the expected lines.
  static std::string LineOf(std::string_view name) {
    for (const Ref<ComparedNumber>& row : Panel().Owner().GetAllBelow<ComparedNumber>())
      if (row->Name->Text() == name)
        return Told(*row->One, *row->OneIsBetter) + " | " + Told(*row->Other, *row->OtherIsBetter);
    return "";
  }
};

}  // namespace

TEST_F(Comparison, JudgesEachNumberByWhatItDoes) {
  // The sign does not decide what is better: a reload shorter by a second gets the star, while
  // turning that is less by 1 does harm.
  const struct {
    int slot;
    const char *used, *chosen, *number, *line;
  } cases[] = {
      {Sails, "Sails01", "Sails02", "Sails", "+220* | +150"},
      {Sails, "Sails01", "Sails02", "Sail setting", "+3* | –"},
      {Sails, "Sails02", "Sails01", "Speed", "+1 | +2*"},
      {Plating, "Hull03", "Hull04", "Turning", "-1! | –"},
      {36, "Cannons02", "Cannons03", "Reload", "-1 sec* | –"},
      {36, "Cannons02", "Cannons03", "Range", "-1 | +1*"},
      {Spyglass, "Zoom01", "Zoom02", "Spying out a ship", "3.0 sec* | 4.0 sec"},
  };
  for (const auto& one : cases) {
    Equip(one.slot, one.used);
    Events::InTown_sale_list = {&Goods(one.chosen)};
    Open(GoodsPlace::Market, one.chosen);
    EXPECT_EQ(LineOf(one.number), one.line) << one.chosen << " beside " << one.used;
  }
}

TEST_F(Comparison, SaysWhereTheOthersAreAndWhatWouldChangeOnTheShip) {
  Equip(Sails, "Sails01");
  Stow("Sails02", 1);
  Profile().AddTovarUNIVERSAL(Goods("Sails04")._SysIndex, 1, Warehouse, false, false);
  Events::InTown_sale_list = {&Goods("Sails03")};
  Open(GoodsPlace::Market, "Sails03");
  EXPECT_EQ(TextOf("First/Word"), "Better");
  std::string seen;
  // Three rivals and four rounds, so the last round shows that the row begins again with the
  // first.
  for (int i = 0; i < 4; ++i) {
    seen += TextOf("Second/Title") + ": " + TextOf("Second/Word") + ", ";
    Panel().ShowNextItem2();
  }
  EXPECT_EQ(seen,
            "Linen sails: In the hold, Patched sails: In use, Silk sails: In the warehouse, "
            "Linen sails: In the hold, ")
      << "the best that he has comes first";
  // Reckoned with Sails03 instead of the Sails01 on the ship, which makes 190 more.
  EXPECT_EQ(TextOf("Effect/Effects_0"), "Sails  500 → 690") << "in the place of what he uses";
}

TEST_F(Comparison, OffersToEquipWhatIsBoughtAlready) {
  Stow("Sails02", 1);
  Events::InTown_sale_list = {&Goods("Sails02")};
  Open(GoodsPlace::Market, "Sails02");
  EXPECT_EQ(TextOf("First/Word") + ", " + TextOf("Second/Word"), "You have it, In the hold");
  Object& equip = *UI_Hold::singletne->Owner().Child("Window/Content/SellWindow/Deals/EquipBoughtBTN");
  equip.Get<Button>()->Click();
  Frames(2);
  EXPECT_EQ(Slot(Sails).GetEquippedTovar(), &Goods("Sails02"));
  // The slot now holds the same goods that are chosen, so they are compared with themselves, and
  // nothing is left to equip.
  EXPECT_EQ(TextOf("First/Word") + ", " + TextOf("Second/Word"), "Just as good, In use");
  EXPECT_FALSE(equip.IsActive());
}

TEST_F(Comparison, IsThereForWhatCanBeCompared) {
  // Gives the artefact on sale a rival in use. It can then be compared, but the panel still waits
  // to be asked.
  Equip(24, "Artef_shield");
  Events::InTown_sale_list = {&Goods("Goods03"), &Goods("AmmoB03"), &Goods("Artef_speed"), &Goods("Sails02")};
  const struct {
    const char* id;
    bool isOffered, opensByItself;
  } cases[] = {{"Goods03", false, false},
               {"AmmoB03", true, false},
               {"Artef_speed", true, false},
               {"Sails02", true, true}};
  for (const auto& one : cases) {
    Open(GoodsPlace::Market, one.id);
    EXPECT_EQ(UI_Hold::singletne->Owner().Child("Window/Content/CompareBtn")->IsActive(), one.isOffered);
    EXPECT_EQ(Panel().Owner().IsActive(), one.opensByItself) << one.id;
  }
  // The last round has left the panel open, so this closes it. Choosing the same sails again must
  // not bring it back.
  Panel().ButtonClick();
  EXPECT_FALSE(Panel().Owner().IsActive());
  Open(GoodsPlace::Market, "Sails02");
  EXPECT_FALSE(Panel().Owner().IsActive()) << "he has closed it";
}

TEST_F(Comparison, WhatCostsMoreIsBetterInMoreWays) {
  const List<Tovar>& all = TowarListLoad::singletone->Tovars;
  for (const Tovar& one : all)
    for (const Tovar& other : all) {
      // Both orders of a pair come by, but the higher price lets one of them through at most.
      // Equal prices are passed over, and so is a thing beside itself.
      bool isRival = one.IsEquip() && one._Type != KOR_global::SlotType::Artefact &&
                     ComparePanel::CanCompare(one, other) && one._Price > other._Price;
      if (!isRival) continue;
      // A perk for a small slot adds 1, so it may cost more with a lead of 0, though not with one
      // of -1. Anything else needs a lead of its own.
      EXPECT_GT(*LeadOf(one, &other) + one.IsSmallSlotPerk(), 0) << one._ID << " beside " << other._ID;
    }
}
