/*
 * Opens the shop window, or makes the game open it, and checks what the cards say and whether a
 * purchase goes through. A game starts with a store that gives everything away; Charge swaps in
 * one that takes money, and several tests compare the two. Cards are read through their object
 * paths, so renaming a part of a card breaks these tests.
 */
#include "engine/app/screen.h"
#include "engine/input/input.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/core/utc_time.h"
#include "game/session/save_load_utils.h"
#include "game/shop/pack_card.h"
#include "game/shop/shop_dialog_new.h"
#include "game/store/purchaser.h"
#include "game/ui/carousel.h"
#include "game/ui/v_message.h"
#include "tests/game_test.h"
#include "tests/store/paid_store.h"

namespace {

class ShopWindow : public GameTest {
 protected:
  ShopWindow() {
    Start();
    Play();
    Profile().tutorialAsked = true;
  }
  static void Open(ECategory category) {
    ShopDialogNew::Activate(category);
    Frames(2);
  }
  static Object& Card(const char* name) { return *World::Find("Strip")->Child(name); }
  // The plain pointer is taken before the move, since the Purchaser owns the store afterwards. It
  // serves to see what was sold, and is good only while the Purchaser keeps that store.
  void Charge() {
    auto paid = std::make_unique<PaidStore>(orders);
    store = paid.get();
    Purchaser::Instance->GoTo(std::move(paid));
  }
  // Of any card, near or far; none when it does not show that.
  static std::string Text(const Object& card, const char* path) {
    Ref<Object> label = card.Child(path);
    // A label can be active itself and still be hidden by a parent, so each part up to the card is
    // asked. The card is left out, and the path must exist.
    for (Ref<Object> part = label; part != &card; part = part->Parent())
      if (!part->IsActive()) return "";
    return label->Get<Label>()->Text();
  }

  List<Store::Order> orders;
  PaidStore* store = nullptr;
};

TEST_F(ShopWindow, OnlyWhatCostsMoneyIsCheaperThanBefore) {
  Open(ECategory::Bundle);
  EXPECT_EQ(Text(Card("Ships/Offer_2"), "SaleStar/SaleStarText"), "");
  EXPECT_EQ(Text(Card("Ships/Offer_2"), "Sheet/BtnBuy/Plate/price"), "Free");
  EXPECT_TRUE(World::Find("Note"));

  Charge();
  Frames(3);
  EXPECT_EQ(Text(Card("Ships/Offer_2"), "SaleStar/SaleStarText"), "-60%");
  EXPECT_EQ(Text(Card("Ships/Offer_2"), "Sheet/BtnBuy/Plate/price"), "1 235 RUB");
  EXPECT_FALSE(World::Find("Note"));
}

TEST_F(ShopWindow, WhoLacksGoldIsLedThereOnlyWhereItCostsMoney) {
  auto lackGold = [] {
    // Asks for one piastre more than he has, so the message comes whatever he starts with.
    Profile().IsEnoughPiastres(Profile().piastresAmount + 1, true);
    V_Message::singletone->Btns[0]->Click();
    Frames(2);
    return ShopDialogNew::IsShopActive();
  };
  EXPECT_FALSE(lackGold());
  Charge();
  EXPECT_TRUE(lackGold());
}

TEST_F(ShopWindow, ASaleShowsBothPricesAndSellsForTheLowerOne) {
  UTCTime::timeFromNetwork = true;
  // The three parts are the usual product, the one sold in its place and the text of the star. The
  // card therefore shows -30% and the old price, and the store must be asked for
  // cash_bundle_1m_sale30.
  NimbusRemoteSettings::useSalesInShop = "cash_bundle_1m:cash_bundle_1m_sale30:30%";
  EXPECT_FALSE(World::Find("Sale"));
  Charge();
  Frames(1, 1.5);
  EXPECT_TRUE(World::Find("Sale")) << "beside his gold";
  Open(ECategory::Cash);
  const Object& card = Card("Gold_3");
  EXPECT_EQ(Text(card, "SaleStar/SaleStarText"), "-30%");
  EXPECT_EQ(Text(card, "Sheet/BtnBuy/Plate/priceOld"), "1 235 RUB");
  card.Get<PackCard>()->OnButtonBuyClick();
  Frames(1);
  EXPECT_EQ(store->lastSold, "cash_bundle_1m_sale30");
}

TEST_F(ShopWindow, WhoHasTwoFingersOnTheScreenBuysNothing) {
  Open(ECategory::Cash);
  Button& buy = *Card("Gold_0").Child("Sheet/BtnBuy")->Get<Button>();
  // Both fingers stay down until one is lifted below. The button is clicked directly, so the
  // refusal does not hang on where the touches land.
  for (int finger : {1, 2}) InputFeed::Finger(finger, Touch::Phase::Began, {5, 5});
  Frames(60);
  buy.Click();
  EXPECT_FALSE(Purchaser::isBuyProcessing);
  InputFeed::Finger(2, Touch::Phase::Ended, {5, 5});
  Frames(2);
  buy.Click();
  EXPECT_TRUE(Purchaser::isBuyProcessing);
}

// Those of the hunt, too.
TEST_F(ShopWindow, CardsCanBeReadHoweverWideTheScreenIs) {
  for (int width : {1440, 2340, 3840, 5760}) {
    SCOPED_TRACE(width);
    Screen::SetSize(width, 1080);
    for (Carousel& row : World::All<Carousel>(Among::All)) {
      // Called by hand because no frame runs after the change of size, and the scale would still
      // be that of the last width.
      row.OnLate();
      float scale = row.Owner().Child("Strip")->LocalScale().x;
      EXPECT_TRUE(0.65f <= scale && scale <= 1.3f) << row.Owner().Name() << " " << scale;
    }
  }
}

TEST_F(ShopWindow, WhereNothingIsSavedItSaysWhyItIsClosed) {
  SaveLoadUtils::isDisabledSave = true;
  // The window must stay shut here and a message must open in its place.
  Open(ECategory::Cash);
  EXPECT_FALSE(ShopDialogNew::IsShopActive());
  EXPECT_TRUE(V_Message::singletone->IsOpened());
}

}  // namespace
