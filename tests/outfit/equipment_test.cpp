/*
 * Works the window in which a ship is fitted out, by list, buttons, cursor and keys, and checks
 * which goods the slots hold afterwards. Choose picks goods in the list that the window shows,
 * Press clicks a button of their description, and Held reads the slot back. The first test leaves
 * the window alone and asks Fitting for places. Tests and window share singletons and static
 * lists, so the town, the hold and the slots are set there directly. The last test touches the
 * window at random and compares the belongings before and after each touch.
 */
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/ui_cursor.h"
#include "game/control/v_input.h"
#include "game/loc/v_localization.h"
#include "game/outfit/compare_panel.h"
#include "game/outfit/fitting.h"
#include "game/outfit/goods_list.h"
#include "game/outfit/predlog_item.h"
#include "game/outfit/ui_equip.h"
#include "game/ui/drag.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "tests/outfit/random_hands.h"

namespace {

class EquipmentScreen : public RandomHands {
 protected:
  // Numbers of main slots. The two numbers after a main slot are the places of its upgrades, so
  // Cannons + 1 and Cannons + 2 belong to the guns.
  static constexpr int Cannons = 36, Artefact = 24;

  static Object& Window() { return *NEW_UI_aditional::singletne->UI_conf_equip; }
  // Does not call the window again when it is active already, but lets two frames pass in either
  // case.
  static void Open() {
    if (!Window().IsActive()) ConfigPanel::Singleton->CallEquipment();
    Frames(2);
  }
  static GoodsList& Shown() { return *Window().GetBelow<GoodsList>(); }
  // Entries are found by the address of their goods. ASSERT_NE leaves only this helper when
  // nothing is found, so the calling test goes on with the old choice.
  static void Choose(std::string_view id) {
    auto found = std::ranges::find(Shown().Entries(), &Goods(id), &GoodsEntry::goods);
    ASSERT_NE(found, Shown().Entries().end()) << id;
    Shown().Choose(static_cast<int>(found - Shown().Entries().begin()));
  }
  static void Press(std::string_view part) {
    Window().Child("Window/Content/Choices/ItemsDescribtion/" + std::string(part))->Get<Button>()->Click();
    Frames(2);
  }
  static void PressKey(int key) {
    // Both events are fed before the next frame runs, so a whole stroke falls between two frames.
    for (bool down : {true, false}) InputFeed::Key(key, down);
    Frames(3);
  }
  // An empty slot reads as "", which lets a test compare full and empty slots alike.
  static std::string Held(int slot) {
    const Tovar* goods = Slot(slot).GetEquippedTovar();
    return goods ? goods->_ID : "";
  }
  // With worse guns in the hold than those that she carries, and a mine that she has room for.
  static void OpenByKeys() {
    OutfitTest::Equip(Cannons, "Cannons02");
    Stow("Cannons01", 1);
    Stow("Artef_mine", 1);
    Open();
    Frames(60);
    PressKey(Keys::Tab);
  }
};

}  // namespace

TEST_F(EquipmentScreen, PutsGoodsWhereTheyBetterTheShipMost) {
  // The main slots for sails are Sails, Sails + 3 and Sails + 6, each with its upgrades in the two
  // numbers that follow.
  OutfitTest::Equip(Hull, "ShipL2");  // three sails, and two artefacts at least
  OutfitTest::Equip(Sails, "Sails02");
  OutfitTest::Equip(Sails + 6, "Sails01");
  OutfitTest::Equip(Sails + 1, "Sail_prk_1");
  const struct {
    const char* goods;
    int place;
    bool isBetter;
  } cases[] = {{"Sails04", Sails + 3, true},  // the first free one
               {"Sail_prk_2", Sails + 2, true},
               {"Artef_prk_1", Artefact + 1, false},  // there is no artefact that it could strengthen
               {"Artef_speed", Artefact, true}};
  for (const auto& one : cases) {
    // PlaceFor is dereferenced unchecked: it has to name a place even for goods that gain nothing,
    // like Artef_prk_1 here. PlaceToBetter comes back empty for those.
    EXPECT_EQ(Fitting::PlaceFor(Goods(one.goods))->Auto_InedxNumber, one.place) << one.goods;
    EXPECT_EQ(static_cast<bool>(Fitting::PlaceToBetter(Goods(one.goods))), one.isBetter) << one.goods;
  }
  // Both places beside the Sails02 are full now. The next upgrade goes to Sails + 4, beside the
  // main slot that is still empty, and not beside the Sails01 at Sails + 6.
  OutfitTest::Equip(Sails + 2, "Sail_prk_1");
  EXPECT_EQ(Fitting::PlaceFor(Goods("Sail_prk_2"))->Auto_InedxNumber, Sails + 4)
      << "what lies beside an empty slot counts, too";
  // The three main slots now hold Sails02, Sails04 and Sails01, so Sails03 has to drive out the
  // last.
  OutfitTest::Equip(Sails + 3, "Sails04");
  EXPECT_EQ(Fitting::PlaceFor(Goods("Sails03"))->Auto_InedxNumber, Sails + 6)
      << "in the place of the weakest";
  // None of the three is worse than Sails01, so another one betters nothing.
  EXPECT_FALSE(Fitting::PlaceToBetter(Goods("Sails01")));
}

TEST_F(EquipmentScreen, AThirdUpgradeReplacesTheOlderOne) {
  Open();
  Stow("Canon_prk_1", 2);
  Stow("Canon_prk_2", 2);
  // These goods came after the window was opened; a frame passes before Choose looks for them in
  // its list.
  Frames(1);
  // Goods to fit in, then what both upgrade places hold afterwards. The first round fills Cannons
  // + 1 and leaves the other empty, the second fills Cannons + 2 and must not touch the first.
  for (auto [id, first, second] :
       {std::array{"Canon_prk_1", "Canon_prk_1", ""}, {"Canon_prk_2", "Canon_prk_1", "Canon_prk_2"}}) {
    Choose(id);
    Press("EquipBTN");
    EXPECT_EQ(Held(Cannons + 1), first);
    EXPECT_EQ(Held(Cannons + 2), second);
  }
  // With both places full, the one that was filled first gives way.
  EXPECT_EQ(Fitting::PlaceFor(Goods("Canon_prk_2"))->Auto_InedxNumber, Cannons + 1);
}

TEST_F(EquipmentScreen, PutsGoodsWhereTheComparisonTells) {
  OutfitTest::Equip(Hull, "ShipL2");
  OutfitTest::Equip(Sails, "Sails03");
  Stow("Sails05", 1);
  Open();
  Choose("Sails05");
  Frames(1);
  ComparePanel& comparison = *Window().GetBelow<ComparePanel>(Among::All);
  EXPECT_EQ(comparison.item2Tovar, nullptr) << "there is a free slot";
  comparison.ShowNextItem2();
  EXPECT_EQ(comparison.item2Tovar, &Goods("Sails03"));
  // The button follows the comparison: as that shows the Sails03 now, the new sails replace them
  // although another slot is free.
  Press("EquipBTN");
  EXPECT_EQ(Held(Sails), "Sails05");
}

TEST_F(EquipmentScreen, AnUpgradeThatIsDroppedOnItsOwnMainSlotStays) {
  Stow("Sail_prk_1", 2);
  // Both upgrade places hold the same goods, so the dropped one finds no free place beside its
  // main slot.
  for (int place : {Sails + 1, Sails + 2}) OutfitTest::Equip(place, "Sail_prk_1");
  Open();
  Slot(Sails).TakeDropped(Slot(Sails + 1).Icon()->Get<Drag>());
  EXPECT_EQ(Held(Sails + 1), "Sail_prk_1");
}

TEST_F(EquipmentScreen, FitsTheShipOutByPressingAlone) {
  Stow("Cannons02", 1);
  Open();
  // A copy is needed, since the static number changes when the guns do.
  int shots = ConfigPanel::__CanonsShootCount;
  EXPECT_EQ(Shown().Chosen()->goods, &Goods("Cannons02")) << "what betters the ship is chosen at once";
  // Pressing the slot fits in what is chosen in the list, without the button.
  Slot(Cannons).Get<Button>()->Click();
  Frames(2);
  EXPECT_EQ(Held(Cannons), "Cannons02");
  EXPECT_EQ(ConfigPanel::__CanonsShootCount, shots + 1);
  EXPECT_EQ(Shown().Entries().Count(), 1) << "the old ones are in the hold again";
  // The guns return to the hold beside the old ones, which makes two entries.
  Press("UnequipBTN");
  EXPECT_EQ(Held(Cannons), "");
  EXPECT_EQ(Shown().Entries().Count(), 2);
}

TEST_F(EquipmentScreen, KeysReadOfWhatTheyFrameAndPutNothingInThatTheyOnlyPass) {
  OpenByKeys();
  UiCursor& cursor = *V_input::singletone->Gamepad_Cursor;
  // Compares the name in the description with the translated name of the goods, after two frames
  // in which the window can follow the cursor.
  auto expectTold = [](std::string_view id) {
    Frames(2);
    Ref<Label> name = Window().Child("Window/Content/Choices/ItemsDescribtion/Telling/Name")->Get<Label>();
    EXPECT_EQ(name->Text(), V_Localization::GetTextLang(id));
  };
  for (const Ref<PredlogItem>& item : Shown().Owner().GetAllBelow<PredlogItem>()) {
    // A row of the list may be without goods.
    if (!item->GetTovar()) continue;
    cursor.StepOn(item->Owner());
    expectTold(item->GetTovar()->_ID);
  }
  Choose("Cannons01");
  cursor.StepOn(Slot(Cannons).Owner());
  expectTold("Cannons02");
  // Cannons01 is chosen in the list while the cursor stands on the slot. Return must not fit it
  // in, but lead the cursor to the list.
  PressKey(Keys::Return);
  EXPECT_EQ(Held(Cannons), "Cannons02");
  EXPECT_TRUE(cursor.Under()->Get<PredlogItem>()) << "what would fit there";
  expectTold("Cannons02");
}

TEST_F(EquipmentScreen, AKeyFitsInAtOnceOnlyWhatBettersTheShip) {
  OpenByKeys();
  V_input::singletone->Gamepad_Cursor->StepOn(Shown().Owner().GetBelow<PredlogItem>()->Owner());
  EXPECT_EQ(Held(Artefact), "") << "it is only framed";
  // The first row is the mine, for which there is room, so a single stroke fits it in.
  PressKey(Keys::Return);
  EXPECT_EQ(Held(Artefact), "Artef_mine");
  Frames(30);
  // Only the worse guns are left in the hold. For them the same key goes no further than the
  // button, and the slot keeps its Cannons02.
  PressKey(Keys::Return);
  EXPECT_EQ(Held(Cannons), "Cannons02");
  EXPECT_EQ(V_input::singletone->Gamepad_Cursor->Under()->Name(), "EquipBTN")
      << "he may still think better of it";
}

TEST_F(EquipmentScreen, LeadsToWhatTheMarketHasForAnEmptySlot) {
  Events::InTown_serv_market = true;
  // Just one of these suits the spyglass slot, and it stands last, so a market that opened on its
  // first goods would fail. None is an artefact, which the end of the test relies on.
  Events::InTown_sale_list = {&Goods("Goods03"), &Goods("Guns01"), &Goods("Zoom01")};
  Open();
  Frames(60);
  PressKey(Keys::Tab);
  UiCursor& cursor = *V_input::singletone->Gamepad_Cursor;
  cursor.StepOn(Slot(Spyglass).Owner());
  PressKey(Keys::Return);
  Ref<Object> toMarket = Window().Child("Window/Content/Choices/Fitting/Nothing/ToMarket");
  EXPECT_EQ(cursor.Under(), toMarket);
  EXPECT_TRUE(cursor.StepBack());
  EXPECT_EQ(cursor.Under(), &Slot(Spyglass).Owner());
  // Clicked directly, because the cursor has stepped back to the slot by now.
  toMarket->Get<Button>()->Click();
  Frames(2);
  EXPECT_EQ(PredlogItem::CURRENT, &Goods("Zoom01"));
  Open();
  Slot(Artefact).Get<Button>()->Click();
  Frames(2);
  EXPECT_FALSE(toMarket->IsActiveInHierarchy()) << "the market has none";
}

TEST_F(EquipmentScreen, OnlyShowsWhereNoTownRefitsShips) {
  Stow("Cannons02", 1);
  Events::InTown_serv_reconfig = false;
  Compute();
  Open();
  // A click on the slot, Equip and Unequip each change a slot in a town that refits ships. Here
  // all three must leave the old guns where they are.
  Slot(Cannons).Get<Button>()->Click();
  Frames(1);
  Press("EquipBTN");
  Press("UnequipBTN");
  EXPECT_EQ(Held(Cannons), "Cannons01");
}

TEST_F(EquipmentScreen, LosesNothingUnderTenThousandTouches) {
  for (const char* id : {"Sails02", "Cannons02", "Hull03", "Guns01", "Zoom02", "Artef_speed", "Sail_prk_1",
                         "Hull_prk_2", "Canon_prk_1", "Artef_prk_1"})
    Stow(id, 3);
  // Trade comes before the belongings are noted, so that its changes are not blamed on the touch.
  // Range leaves out its upper bound: about every tenth step trades, and about every fourth lets a
  // frame pass, so several touches may share one frame. A touch may also close the window, which
  // is then opened again.
  for (int step = 0; step < 10000; ++step) {
    SCOPED_TRACE("step " + std::to_string(step));
    if (!Window().IsActive()) Open();
    if (chance.Range(0, 10) == 0) Trade();
    auto before = Belongings();
    Touch(Window());
    ASSERT_EQ(Belongings(), before);
    if (chance.Range(0, 4) == 0) Frames(1);
    // A fatal failure inside ExpectSound would end only that function; the macro makes it end the
    // test at the first bad step.
    ASSERT_NO_FATAL_FAILURE(ExpectSound());
  }
}
