/*
 * Buys packs in the shop of a running game and checks what the player holds afterwards. Purchases
 * go either through the test store, whose message has to be answered with a click, or through a
 * PaidStore working on a list of orders that the test keeps. Frames run between the steps, since
 * messages open and goods arrive only as the game goes on. The disk tests make one file call after
 * another fail, kill the game, start it again and compare the gold. The remaining tests cover late
 * reports, new games and goods that wait for a harbour.
 */
#include <functional>

#include "engine/data/files.h"
#include "engine/interface/control.h"
#include "game/catalogue/towar_list_load.h"
#include "game/online/v_network.h"
#include "game/save/save_folder.h"
#include "game/session/save_load_utils.h"
#include "game/store/purchaser.h"
#include "game/store/test_store.h"
#include "game/ui/gui_windows_controller.h"
#include "game/ui/v_message.h"
#include "tests/crash-saves/failing_disk.h"
#include "tests/game_test.h"
#include "tests/store/paid_store.h"

// What is bought is there once, whatever happens.

namespace {

using FailingDisk::Fault;

class Buying : public GameTest {
 protected:
  Buying() {
    Begin();
    Profile().tutorialAsked = true;
    Purchaser::BeginVisit();
  }
  // The planned fault lives in FailingDisk, not in the fixture, so it would otherwise pass on to
  // the next test.
  ~Buying() override { FailingDisk::Repair(); }

  void Begin() {
    Start();
    Play();
  }

  static Purchaser& Shop() { return *Purchaser::Instance; }
  static const Pack& Find(const char* id) { return *Pack::Find(id); }

  // On the page of the test store, as a player does it.
  static void Buy(const char* id) {
    // The store answers with a message that needs two frames to open. Button 0 agrees to the
    // purchase, button 1 declines it.
    Shop().BuyProduct(Find(id));
    Frames(2);
    V_Message::singletone->Btns[0]->Click();
    Frames(3);
  }
  static int Gold() { return Profile().piastresAmount; }
  // Aboard, or on the way.
  static int Has(std::string_view id) {
    // Gold is no stack in the hold, so it is read from the balance. That way one function can
    // check every item of a pack.
    if (id == Tovar::PiastresId) return Gold();
    int count = Profile().GetTowarCountUNIVERSAL(id, SaveDataProfile::Hold);
    // Goods not yet loaded already belong to the player. Without them a pack bought at sea would
    // look incomplete.
    for (const PendingGood& goods : Profile().purchases.pendingGoods)
      if (goods.itemId == id) count += goods.count;
    return count;
  }
  static void EnterHarbour(bool hasWarehouse) {
    Events::townState.hasWarehouse = hasWarehouse;
    // Unloading is called directly here, since no ship really arrives.
    if (hasWarehouse) Purchaser::FlushPendingGoods(true);
  }
};

TEST_F(Buying, EachCardHoldsWhatItShowsAndMakesRoomForTheNext) {
  int bought = 0;
  for (const Pack& pack : Pack::All()) {
    // Asked anew at each pack, because a purchase can change what is offered. A pack that an
    // earlier one makes room for is still bought if it comes later in the list.
    if (!Purchaser::IsOffered(pack) || !Purchaser::IsInStock(pack)) continue;
    SCOPED_TRACE(pack.id);
    ++bought;
    // Contents and counts are taken before the purchase, so that the comparison is with what the
    // card showed at that time.
    List<Pack::Item> contents = Purchaser::ContentsOf(pack);
    List<int> before;
    for (const Pack::Item& item : contents) before.push_back(Has(item.id));
    Buy(pack.id);
    for (int i = 0; i < contents.Count(); ++i) EXPECT_EQ(Has(contents[i].id), before[i] + contents[i].count);
    // A pack without a limit stays on offer, one with any limit is gone after a single purchase.
    EXPECT_EQ(Purchaser::IsOffered(pack), pack.limit == Pack::Limit::None);
  }
  // Without this count the test would also pass if nothing were on offer.
  EXPECT_EQ(bought, 15);
}

TEST_F(Buying, EachWayOffTheStoresPageEndsThePurchase) {
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"its second button", [] { V_Message::singletone->Btns[1]->Click(); }},
      {"the back key", [] { GUIWindowsController::Instance->CloseAndPop(); }},
      {"a new game", [] { V_Core::STRICT_LOAD_INSTANT(false, true, false, false); }},
  };
  for (auto& [name, leave] : ways) {
    SCOPED_TRACE(name);
    Shop().BuyProduct(Find("cash_bundle_300k"));
    Frames(2);
    // Makes sure that a purchase is really under way, or the check after leaving would prove
    // nothing.
    EXPECT_TRUE(Purchaser::isBuyProcessing && V_Message::singletone->IsOpened());
    leave();
    Frames(2);
    EXPECT_FALSE(Purchaser::isBuyProcessing);
    EXPECT_EQ(Gold(), SaveDataProfile::STARTING_PIASTRES);
  }
}

// ---- the game ends, or the disk does

// The test store has its orders on the same disk. A purchase costs nothing and brings 300,000 gold, or it
// does not come about.
class BuyingOnBadDisk : public Buying, public testing::WithParamInterface<Fault> {
 protected:
  static constexpr int Bought = 300'000;

  // A missing file counts as an empty one: either way no order is left over.
  static std::string Orders() {
    return Files::Exists(TestStore::OrdersPath()) ? Files::Read(TestStore::OrdersPath()) : "";
  }
};

TEST_P(BuyingOnBadDisk, EachCallMayFailAndThenTheGameIsKilled) {
  // Starts as true so that the first round runs. Each round lets the fault strike one call later,
  // until a purchase is through before its fault is reached.
  bool hasStruck = true;
  int calls = 0, gold = Gold();
  for (; hasStruck && !HasFailure(); ++calls) {
    SCOPED_TRACE(calls);
    // Only one capture of stderr may be open at a time, so each round has to end its own before
    // the next begins.
    testing::internal::CaptureStderr();
    FailingDisk::Plan(GetParam(), calls);
    Buy("cash_bundle_300k");
    // What the player saw before the game was killed. Gold once shown must still be there after
    // the restart.
    bool isThere = Gold() > gold;
    // Asked before the next Plan, so that the answer concerns this round's fault.
    hasStruck = FailingDisk::HasStruck();
    // No call comes through any more, so nothing is left of what the game still does.
    FailingDisk::Plan(Fault::NoRights, 0);
    Engine::Reset();
    FailingDisk::Repair();
    testing::internal::GetCapturedStderr();
    Begin();
    Frames(3);
    // Starting from 300,000, the restart may show 600,000, or 300,000 if the purchase had not been
    // seen to succeed. Any other amount means gold lost or given twice.
    EXPECT_TRUE(Gold() == gold + Bought || (Gold() == gold && !isThere)) << Gold() - gold;
    // The save carries over, so the next round counts from here.
    gold = Gold();
    Frames(3);
    EXPECT_EQ(Orders(), "") << "the store has not heard of it";
  }
  // If faults never struck, the loop would end after one round with calls at 1 and nothing would
  // have been tested.
  EXPECT_GT(calls, 10) << "the disk's calls are not seen";
}

// Even if his save is lost after all that.
TEST_P(BuyingOnBadDisk, WhatIsPaidOutlastsTheDiskAndTheGame) {
  // Kept by the test and therefore untouched by Engine::Reset, as a real store's records would be.
  // PaidStore works on this very list.
  List<Store::Order> orders;
  auto open = [&] {
    Shop().GoTo(std::make_unique<PaidStore>(orders));
    Frames(5);
  };
  bool hasStruck = true;
  for (int calls = 0; hasStruck && !HasFailure(); ++calls) {
    SCOPED_TRACE(calls);
    testing::internal::CaptureStderr();
    open();
    FailingDisk::Plan(GetParam(), calls);
    // PaidStore needs no click in a message, unlike the test store in Buy.
    Shop().BuyProduct(Find("cash_bundle_300k"));
    Frames(3);
    hasStruck = FailingDisk::HasStruck();
    FailingDisk::Plan(Fault::NoRights, 0);
    Engine::Reset();
    FailingDisk::Repair();
    for (const std::string& folder : SaveFolder(data.Path()).Backups()) Files::Delete(data.Path() + folder);
    // The first start may still have to deliver the order. The second shows that this was saved
    // and does not happen again.
    for (int start = 0; start < 2; ++start) {
      Begin();
      open();
      // Here no purchase may be missing: in the round with calls at 2 three have been paid, which
      // makes 900,000 above the starting gold.
      EXPECT_EQ(Gold(), SaveDataProfile::STARTING_PIASTRES + Bought * (calls + 1));
      EXPECT_TRUE(orders.empty());
      Close();
    }
    Begin();
    testing::internal::GetCapturedStderr();
  }
}

INSTANTIATE_TEST_SUITE_P(Each, BuyingOnBadDisk, testing::Values(Fault::Full, Fault::Hiccup));

// ---- the store reports late

class BuyingForMoney : public Buying {
 protected:
  BuyingForMoney() { Open(); }

  void Open() {
    Shop().GoTo(std::make_unique<PaidStore>(orders));
    Frames(2);
  }
  void Report(const char* product) {
    // A new id each time, so that the same product reported twice counts as two payments and not
    // as one order repeated.
    orders.push_back({"late-" + std::to_string(++count), product});
    Shop().CheckPurchases();
    Frames(3);
  }

  List<Store::Order> orders;
  int count = 0;
};

TEST_F(BuyingForMoney, WhatIsReportedAtABadTimeWaitsForTheCaptain) {
  const std::pair<const char*, std::function<void(bool)>> times[] = {
      {"in the menu", [](bool on) { V_Core::Main_Gameplay = !on; }},
      {"in a lesson", [](bool on) { SaveLoadUtils::isDisabledSave = on; }},
      {"in a tournament", [](bool on) { V_Network::TournamentMode = on; }},
  };
  for (auto& [name, begin] : times) {
    SCOPED_TRACE(name);
    int gold = Gold();
    begin(true);
    Report("cash_bundle_100k");
    EXPECT_EQ(Gold(), gold);
    EXPECT_EQ(orders.Count(), 1);
    begin(false);
    // CheckPurchases is not called again: the shop has to come back to the waiting order by
    // itself.
    Frames(3);
    EXPECT_EQ(Gold(), gold + 100'000);
    EXPECT_TRUE(orders.empty());
  }
}

TEST_F(BuyingForMoney, WhoHasPaidTwiceForAPackThatIsThereOnceGetsTheNextOne) {
  Report("temporaryoffer2");
  Report("temporaryoffer2");
  // The two reports bring 325,000 gold together but a single ship, so the second is not the same
  // pack again.
  EXPECT_EQ(Gold(), SaveDataProfile::STARTING_PIASTRES + 150'000 + 175'000);
  EXPECT_EQ(Has("ShipM1"), 1);
}

TEST_F(BuyingForMoney, AnOrderForSomethingUnknownWaitsForALaterVersion) {
  exceptions = EngineLog::ExceptionCount();
  testing::internal::CaptureStderr();
  Report("bundle_of_next_year");
  testing::internal::GetCapturedStderr();
  // The order must stay in the list, as dropping it would lose what was paid.
  EXPECT_EQ(orders.Count(), 1);
}

// ---- a new game

TEST_F(Buying, WhatTheTestStoreGaveEndsWithThatGame) {
  for (const char* id : {"bundle_starter_pack", "cash_bundle_300k", "temporaryoffer2"}) Buy(id);
  V_Core::STRICT_LOAD_INSTANT(false, true, false, false);
  Frames(5);
  EXPECT_EQ(Gold(), SaveDataProfile::STARTING_PIASTRES);
  EXPECT_EQ(Has("ShipS3") + Has("ShipM1") + Has("Hull03"), 0);
  // With the gifts gone, the limits they had used up are lifted too.
  EXPECT_TRUE(Purchaser::IsOffered(Find("temporaryoffer2")));
  EXPECT_TRUE(Purchaser::IsOffered(Find("cash_bundle_100k")));
}

TEST_F(BuyingForMoney, WhatWasPaidForOutlastsAReset) {
  Shop().BuyProduct(Find("bundle_starter_pack"));
  Frames(4);
  V_Core::STRICT_LOAD_INSTANT(false, true, false, false);
  Frames(5);
  EXPECT_EQ(Gold(), SaveDataProfile::STARTING_PIASTRES + 35'000);
  EXPECT_EQ(Has("ShipS3"), 1);
  // The pack has been given again after the reset, and its limit still counts as used.
  EXPECT_FALSE(Purchaser::IsOffered(Find("bundle_starter_pack")));
}

TEST_F(BuyingForMoney, WhatIsPaidAndWaitsForAHarbourOutlastsAResetWhateverTheTestStoreGave) {
  // The fixture has opened the PaidStore already. One pack comes from the test store, then Open()
  // switches back for the paid one, so that one Hull03 of each kind is waiting.
  Shop().GoTo(std::make_unique<TestStore>());
  Buy("bundle_starter_pack");
  Open();
  Report("bundle_starter_pack_2");
  EXPECT_EQ(Has("Hull03"), 2);
  V_Core::STRICT_LOAD_INSTANT(false, true, false, false);
  Frames(5);
  EXPECT_EQ(Has("Hull03"), 1);
}

// ---- goods on their way

TEST_F(Buying, GoodsWaitForAHarbourWithAWarehouseAndForRoom) {
  Buy("bundle_starter_pack");
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL("ShipS3", 0), 1) << "a ship comes at sea";
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL("Hull03", 0), 0);
  Profile().purchases.pendingGoods.push_back({"goods_of_next_year", 1});

  EnterHarbour(false);
  // Four entries from the pack and the unknown one.
  EXPECT_EQ(Profile().purchases.pendingGoods.Count(), 5);
  // Giving every empty stack one piece leaves no free place in the hold. The real counts are kept
  // to be put back afterwards.
  List<int_z> counts = Profile().itemCount;
  for (int_z& stack : Profile().itemCount)
    if (stack == 0) stack = 1;
  EnterHarbour(true);
  EXPECT_EQ(Profile().purchases.pendingGoods.Count(), 5) << "the hold is full";
  Profile().itemCount = counts;
  EnterHarbour(true);
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL("Hull03", 0), 1);
  EXPECT_EQ(Profile().purchases.pendingGoods.Count(), 1) << "nobody knows these yet";
}

}  // namespace
