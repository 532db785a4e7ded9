/*
 * Checks shares in a town's shops: where they are sold, what they pay, how the captain's standing
 * changes the payment, and how one share is exchanged for another. The fixture gives him just
 * enough gold for one purchase and a good standing. Tests then enter towns, answer the questions
 * and count hours by calling HourPass themselves, and read the outcome from the profile and the
 * open message.
 */
#include "engine/interface/graphic.h"
#include "game/events/new_event_loader.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_params.h"
#include "game/town/part_in_shop_manager.h"
#include "tests/town/town_test.h"

namespace {

// Quiet Bay is the traders' city, High Keel a town of the Seekers.
class SharesTest : public TownTest {
 protected:
  using Shop = SaveDataPartInShopManager::Shop;
  // Week is the number of HourPass calls between two payments, 164 and not the 168 hours of a
  // calendar week.
  static constexpr int Price = 4000, Payment = 160, Poor = 50, Week = 164;

  SharesTest() {
    Profile().piastresAmount = Price;
    SetReputation(60);
  }
  static PartInShopManager& Shares() { return *PartInShopManager::Singleton; }
  static List<Shop>& Owned() { return Profile().partInShopManager.ShopsList; }
  static void Enter(const char* town) {
    TownDetector::SysEnterTown(Harbour(town), 0);
    Frames(2);
  }
  // The click only opens a question; the first answer agrees to it. If he already holds a share, a
  // second question is left open for the caller.
  static void Buy(const char* town) {
    Enter(town);
    Shares().OnPurchaseClick();
    Choose(0);
  }
  static void Pass(int hours) {
    while (hours-- > 0) Shares().HourPass();
  }
  static std::string Read() { return V_Message::singletone->MessageText->Text(); }
  static bool Says(std::string_view words) { return Read().find(words) != std::string::npos; }
};

}  // namespace

// Stars are the town's size less one, so Town1 has 0 and Town3 has 2. In sea 3 only the Dlc towns
// sell, and factions below zero do not sell at all.
TEST_F(SharesTest, AreSoldWhereSomebodyHoldsATownOfSomeSize) {
  using enum EventIcons;
  const struct {
    EventIcons icon;
    int faction, sea, stars;  // -1 where none is sold
  } cases[] = {{Town, Traders, 0, -1},    {Town1, Traders, 0, 0},  {Town3, Traders, 2, 2},
               {Academy, Traders, 0, -1}, {Town1, -1, 0, -1},      {Town1, -2, 0, -1},
               {Town2, Traders, 3, -1},   {Town3, Traders, 3, -1}, {DlcTown1, Traders, 3, 0},
               {DlcTown3, Traders, 3, 2}};
  for (const auto& [icon, faction, sea, stars] : cases) {
    SCOPED_TRACE(static_cast<int>(icon));
    Harbour("t_quiet_bay")->SCR[0].param_int = {sea, faction, static_cast<int>(icon)};
    // The captain must be in the same sea as the town, so both are set from the row.
    Profile().map.currentMapNumber = sea;
    Enter("t_quiet_bay");
    EXPECT_EQ(Shares().ShouldShowBuyButton(), stars >= 0);
    EXPECT_TRUE(stars < 0 || stars == PartInShopManager::CurCityStars());
    Shares().OnPurchaseClick();
    EXPECT_EQ(IsAsked(), stars >= 0);
    // Closed by hand, or a question from this row would count as asked in the next.
    V_Message::singletone->Close();
  }
}

TEST_F(SharesTest, CostOnceAndPayEveryWeekWhateverIsSavedBetween) {
  Buy("t_quiet_bay");
  EXPECT_EQ(Gold(), 0);
  EXPECT_FALSE(Shares().ShouldShowBuyButton());
  // The 100 hours must outlive the restart: 100 and 63 make 163, which pays nothing, and the next
  // hour pays.
  Pass(100);
  Restart();
  Pass(Week - 101);
  EXPECT_EQ(Gold(), 0);
  Pass(1);
  EXPECT_EQ(Gold(), Payment);
  Pass(Week);
  EXPECT_EQ(Gold(), 2 * Payment);
}

TEST_F(SharesTest, PayByWhatTheirTownThinksOfTheCaptain) {
  Buy("t_quiet_bay");
  // The rows depend on their order, since news comes only when the payment differs from the row
  // before: 46 to 45 drops it from 160 to 50 and is told, 45 to 1 keeps 50 and is silent.
  const struct {
    int regard, payment;
    const char* news;
  } cases[] = {{46, Payment, ""}, {45, Poor, "fallen"}, {1, Poor, ""},           {0, 0, "fallen"},
               {-200, 0, ""},     {7, Poor, "better"},  {900, Payment, "better"}};
  for (const auto& [regard, payment, news] : cases) {
    SCOPED_TRACE(regard);
    // From 0 the change equals the wanted standing. No frame runs between the two calls, so the 0
    // itself makes no news.
    SetReputation(0);
    SavesManager::Fractions().ChangeFrac2Player(Traders, regard);
    Frames(2);
    EXPECT_EQ(Owned()[0].ammountOfPayment, payment);
    EXPECT_EQ(IsAsked(), *news != 0);
    EXPECT_TRUE(!IsAsked() || Says(news)) << Read();
    V_Message::singletone->Close();
  }
}

TEST_F(SharesTest, TellNoNewsInAFight) {
  Buy("t_quiet_bay");
  Events::LeaveTown();
  Vec3 near = Mine().Owner().Position() + Forward * 7;
  B_Core::MySelf->InitShipAsPlayer(*ShipListLoader::FindLast("Brig"),
                                   {.Flag = 105, .SpounX = near.x, .SpounY = near.z, .isAI = true});
  Frames(60);
  // Without a real fight the silence below would prove nothing, so the test stops here if none has
  // begun.
  ASSERT_TRUE(Now::Combat());
  SavesManager::Fractions().ChangeFrac2Player(Traders, -100);
  Frames(2);
  EXPECT_FALSE(IsAsked());
  ShipState::ClearShips();
  Frames(60);
  // The news was kept back, not dropped, and comes when the fight is over.
  EXPECT_TRUE(IsAsked());
}

TEST_F(SharesTest, AreExchangedWhenTheCaptainWantsIt) {
  Buy("t_highkeel");
  Profile().piastresAmount = Price;
  Buy("t_quiet_bay");
  EXPECT_TRUE(Says("50") && Says("160")) << Read();
  // Refusing the exchange keeps the old share and the gold.
  Choose(1);
  EXPECT_EQ(Owned()[0].city, "t_highkeel");
  EXPECT_EQ(Gold(), Price);
  Buy("t_quiet_bay");
  Choose(0);
  ASSERT_EQ(Owned().Count(), 1);
  EXPECT_EQ(Owned()[0].city, "t_quiet_bay");
  // The exchange costs the full 4000, with nothing given back for the old share.
  EXPECT_EQ(Gold(), 0);
  Enter("t_highkeel");
  EXPECT_TRUE(Shares().ShouldShowBuyButton());
}

// The question is opened while all is well and the change comes before the answer. A lack of gold
// or standing is explained to him, but once he is elsewhere the answer is dropped without a word.
TEST_F(SharesTest, AreNotSoldWhenSomethingHasChangedBeforeTheAnswer) {
  const struct {
    const char* what;
    void (*change)();
    bool isToldWhy;
  } cases[] = {{"gold is spent", [] { Profile().piastresAmount = Price - 1; }, true},
               {"regard is lost", [] { SetReputation(44); }, true},
               {"another town", [] { Enter("t_highkeel"); }, false},
               {"at sea", [] { Events::LeaveTown(); }, false}};
  for (const auto& [what, change, isToldWhy] : cases) {
    SCOPED_TRACE(what);
    // Gold, standing and town are restored for each row, because the row before has spoilt one of
    // them.
    Profile().piastresAmount = Price;
    SetReputation(45);
    Enter("t_quiet_bay");
    Shares().OnPurchaseClick();
    change();
    Choose(0);
    EXPECT_EQ(IsAsked(), isToldWhy);
    EXPECT_TRUE(Owned().empty());
    V_Message::singletone->Close();
  }
}
