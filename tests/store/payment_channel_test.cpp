/*
 * Tests the two payment channels and the web shop by themselves, without the game's purchaser. A
 * request goes out through the scripted Network, and its answer comes back to the caller's
 * function while frames run and Poll() is called, which Wait() does by turns for the channel. What
 * those functions are told piles up in heard, which Buy() and Paid() clear first. Scripts that a
 * test adds take the place of the fixture's for their addresses.
 */
#include "game/store/partners/payment_channel.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/app/application.h"
#include "engine/app/engine.h"
#include "engine/base/date.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "game/services/services.h"
#include "game/store/pack.h"
#include "game/store/partners/open_pages.h"
#include "game/store/partners/payment_server_api.h"
#include "game/store/partners/web_shop.h"
#include "tests/core/frames_test.h"
#include "tests/data/server.h"
#include "tools/payment_server/over_http.h"
#include "tools/payment_server/payment_page.h"
#include "tools/payment_server/payment_server.h"

namespace {

using Mood = PaymentServer::Mood;

// The id under which the payment channels sell; the web shop is asked by the pack's id instead.
constexpr const char* Gold = "com.vandrelok.game.brisvel.300";

// A game with a payment server, whose answers it tells in short words.
class PaymentChannelTest : public FramesTest {
 protected:
  PaymentChannelTest() {
    EngineLog::SetListener(
        [this](std::string_view text, std::string_view, EngineLog::Kind) { log.append(text).append("\n"); });
    Open("https://till.example", "payments");
  }

  void Open(const std::string& address, const std::string& way) {
    // The line has to be written first: without one the calls below give no channel.
    Name(server.Lines(address, way));
    Network::Script(address + "/*", [this](const NetworkRequest& request) { return server.Answer(request); });
    channel = way == "payments" ? PaymentChannel::YMoneyCore() : PaymentChannel::YandexPaySDK();
  }
  static void Name(const std::string& lines) {
    Files::Write(Application::DataFolder() + Services::File, lines);
  }

  void Wait(double seconds) {
    // Ten frames a second, with a Poll() after each, since nobody else polls the channel here.
    for (double i = 0; i < seconds * 10; ++i) {
      Engine::RunFrame(0.1);
      channel->Poll();
    }
  }
  PaymentChannel::Failure Fail() {
    return [this](const std::string& why) { heard += why; };
  }

  void Buy(const std::string& item = Gold) {
    heard.clear();
    // One of the two functions is called at the end, and neither while the player still takes his
    // time.
    channel->Pay(
        {item, "RUB", "mate@example.org"}, [this] { heard += "paid"; },
        [this](const std::string& why, const std::string&) { heard += why; });
  }
  // What was paid and not consumed.
  List<std::string> Paid() {
    List<std::string> paid;
    // A test that cares what Buy() said has to look before it calls this.
    heard.clear();
    channel->GetInventory(
        [&](const List<PaymentChannel::InventoryItem>& items) {
          for (const auto& item : items)
            if (item.status == "SUCCESS") paid.push_back(item.payment_id);
        },
        Fail());
    Wait(1);
    return paid;
  }
  void Press(const char* button) {
    // The server learns of it at once, the channel only when it asks for the status.
    server.Answer({.address = Application::OpenedAddress(), .body = PaymentPage::Press(button)});
  }
  static List<std::string> Asked(std::string_view path) {
    List<std::string> addresses;
    // Each try counts, also one that got no answer, in the order of sending.
    for (const NetworkRequest& request : Network::Sent())
      if (request.address.find(path) != std::string::npos) addresses.push_back(request.address);
    return addresses;
  }

  PaymentServer server{PaymentBook()};
  std::unique_ptr<PaymentChannel> channel;
  std::string heard, log;
};

}  // namespace

TEST_F(PaymentChannelTest, AQuestionIsSignedAsTheServerReckons) {
  const std::string salt = "0123456789abcdefghijklmnopqrstuvwxyzAB";
  EXPECT_EQ(PaymentServerApi::GetSign(R"({"request_id":"ab12c","game_id":7,"user_id":"u"})", 7, salt),
            "0DDB9E044069689717489C61F15835A2");
  // Each letter outside ASCII is reckoned as one question mark: six letters, twelve bytes in
  // UTF-8, six marks.
  EXPECT_EQ(PaymentServerApi::GetSign("матрос", 7, salt), PaymentServerApi::GetSign("??????", 7, salt));
}

TEST_F(PaymentChannelTest, WhatIsPaidOnThePageIsInTheInventoryUntilItIsConsumed) {
  for (const char* way : {"payments", "pay-form"}) {
    Open("https://till.example", way);
    std::string price;
    channel->GetShopItems(
        "RUB",
        [&](const List<PaymentChannel::ShopItem>& items) {
          price = std::ranges::find(items, Gold, &PaymentChannel::ShopItem::item_id)->price;
        },
        Fail());
    Wait(1);
    EXPECT_EQ(channel->Country(), "RU");
    EXPECT_EQ(price, "249.00") << heard;

    Buy();
    Wait(5);
    // Five seconds on a page not yet paid bring neither success nor failure.
    EXPECT_EQ(heard, "");
    Press(PaymentPage::Pay);
    Wait(3);
    EXPECT_EQ(heard, "paid");
    List<std::string> paid = Paid();
    ASSERT_EQ(paid.Count(), 1) << heard;
    channel->ConsumeItem(
        paid[0], [this] { heard += "consumed"; }, Fail());
    Wait(1);
    EXPECT_EQ(heard, "consumed");
    EXPECT_EQ(Paid(), List<std::string>());
  }
}

TEST_F(PaymentChannelTest, NobodyPaysTwiceForWhatHeWantedOnce) {
  Buy();
  // After this long the channel stops waiting and reports the last status, but it keeps the page.
  Wait(70);
  EXPECT_EQ(heard, "YMoney payment status:PENDING") << "he takes his time";
  EXPECT_TRUE(channel->IsOpen(Gold));
  std::string page = Application::OpenedAddress();
  Application::OpenAddress("https://elsewhere.example");
  // The new channel shares no memory with the old one, so it must find the page in what was
  // stored.
  channel = PaymentChannel::YMoneyCore();  // the game has ended, and begins anew
  Buy();
  Wait(1);
  EXPECT_EQ(Application::OpenedAddress(), page);
  Press(PaymentPage::Pay);
  Wait(3);
  EXPECT_EQ(heard, "paid");
  EXPECT_FALSE(channel->IsOpen(Gold));
  EXPECT_EQ(server.book.payments.Count(), 1);

  Buy();
  Wait(1);
  Press(PaymentPage::Leave);
  Wait(3);
  EXPECT_EQ(heard, "YMoney payment status:CANCELED");
  Buy();
  Wait(1);
  // One was paid, one was left, and the third is new.
  EXPECT_EQ(server.book.payments.Count(), 3) << "the page that he left is no use any more";
}

TEST_F(PaymentChannelTest, AServerThatMisbehavesSellsNothingTwiceAndIsNotBelieved) {
  const struct {
    Mood mood;
    const char* why;
  } cases[] = {{Mood::Silent, "no answer in time"},
               {Mood::Refusing, "the till is closed for a moment (8)"},
               {Mood::Half, "Service Unavailable!"},
               {Mood::OthersId, "Request IDs are different!"}};
  for (auto [mood, why] : cases) {
    server.mood = [mood] { return mood; };
    Buy();
    Wait(1);
    // Checked before Paid(), which clears heard and then hears the same from its own request.
    EXPECT_EQ(heard, why);
    EXPECT_EQ(Paid(), List<std::string>());
    EXPECT_EQ(heard, why);
  }
  EXPECT_EQ(Application::OpenedAddress(), "");
}

TEST_F(PaymentChannelTest, WhatOneAddressDoesNotAnswerTheNextOneIsAskedWordForWord) {
  // Puts four addresses before the good one. The first has no script, the second answers with
  // something that is not the server's, the third is 1000 seconds late and the fourth redirects;
  // each must lead on to the next.
  Name(ReplaceAll(server.Lines("https://e.example", "payments"), "payments https",
                  "payments https://a.example https://b.example https://c.example https://d.example https"));
  Network::Script("https://e.example/*",
                  [this](const NetworkRequest& request) { return server.Answer(request); });
  Network::Script("https://b.example/*", {.status = 200, .body = "Sign in to the hotel"});
  Network::Script("https://c.example/*", {.status = 200}, 1000);
  Network::Script("https://d.example/*", {.status = 302});
  channel = PaymentChannel::YMoneyCore();
  Buy();
  Wait(6);
  // Each address is asked once, and only the last makes a payment.
  EXPECT_EQ(Asked("/payment/new").Count(), 5);
  EXPECT_EQ(Asked("/payment/new").back(), "https://e.example/api/ymoney/payment/new");
  EXPECT_EQ(server.book.payments.Count(), 1);
  Wait(5);
  EXPECT_EQ(Asked("/payment/status")[0], "https://e.example/api/ymoney/payment/status")
      << "it has answered last";
  // The log tells the path and the status, but no host, no payment and no payer.
  EXPECT_NE(log.find("Received: /payment/new, status 200, "), std::string::npos) << log;
  EXPECT_EQ(log.find(".example"), std::string::npos) << log;
  EXPECT_EQ(log.find(server.book.payments[0].id), std::string::npos) << log;
  EXPECT_EQ(log.find(Payer::Now().id), std::string::npos) << log;
}

TEST_F(PaymentChannelTest, PricesAreAskedForInThreePasses) {
  Name("payments https://a.example https://b.example");
  channel = PaymentChannel::YMoneyCore();
  channel->GetShopItems("RUB", {}, Fail());
  // Two addresses in three passes make 2, 4 and 6 requests: one pass within the first second, one
  // in the next two and one in the last ten.
  Wait(1);
  EXPECT_EQ(Asked("/shop_items").Count(), 2);
  Wait(2);
  EXPECT_EQ(Asked("/shop_items").Count(), 4);
  Wait(10);
  EXPECT_EQ(Asked("/shop_items").Count(), 6);
  EXPECT_EQ(heard, "nothing answers at the server/shop_items");
}

TEST_F(PaymentChannelTest, OnlyAPageOfTheWebIsOpened) {
  std::string page;
  for (const char* status : {"PENDING", "SUCCESS"}) {
    Network::Script("https://till.example/*/new", [&, status](const NetworkRequest& request) {
      Json answer = Json::NewRecord();
      answer.Set("payment_id", "TestGroup");
      answer.Set("status", status);
      answer.Set("confirm_url", page);
      // Must repeat the request's own id, or the answer is refused before its address is looked
      // at.
      answer.Set("request_id", Json::Parse(request.body)["request_id"]);
      return NetworkReply{.status = 200, .body = answer.Print()};
    });
    // In the second, the host is example.org and localhost is merely the user's name; the last is
    // a proper address, but plain http.
    for (const char* address :
         {"file:///usr/bin/xterm", "http://localhost@example.org/", "steam:x", "http://example.org"}) {
      page = address;
      // The first time it may wait for the status, which nobody knows; then he wants to see the page.
      for (int press = 0; press < 2 && heard != "The page's address is not safe"; ++press) {
        Buy();
        Wait(3);
      }
      EXPECT_EQ(heard, "The page's address is not safe") << page;
      EXPECT_EQ(Application::OpenedAddress(), "");
      // The inner loop does not begin while this text is there, so the next address would go
      // untried.
      heard.clear();
    }
  }
}

TEST_F(PaymentChannelTest, APageIsOpenForADayWhateverTheClockHasSaid) {
  const Date begun(2030, 5, 1, 12);
  Clock::Set(begun);
  OpenPages("Somebody").Add("rum", "7", "https://till.example/7");
  // The page is added at noon on 1 May. An hour before that it still counts as open, as when the
  // clock is set back a little; 70 000 hours back, nearly eight years, it does not. As -1 comes
  // after 25, a look at an old page must not delete it.
  const std::pair<double, bool> hours[] = {{23, true}, {25, false}, {-1, true}, {-70'000, false}};
  for (auto [later, isOpen] : hours) {
    Clock::Set(begun + TimeSpan::FromHours(later));
    EXPECT_EQ(OpenPages("Somebody").Find("rum") != nullptr, isOpen) << later;
  }
  EXPECT_FALSE(OpenPages("Somebody else").Find("rum"));
}

TEST_F(PaymentChannelTest, AnAnswerCountsAsFarAsItMakesSense) {
  const std::string tooLong(2000, 'x');
  Network::Script("https://till.example/*/shop_items", [&](const NetworkRequest& request) {
    // Only the broken items are dropped: an id with a space, a name that is a number and one of
    // 2000 letters. The word "error" in a description means no failure, and tea, with nothing in
    // it, stays without a price.
    return NetworkReply{.status = 200,
                        .body = R"({"items":{"rum":{"description":"An error of taste","price":"9.90"},)"
                                R"("a b":{},"gin":{"name":7},"ale":{"name":")" +
                                tooLong + R"("},"tea":{}},"request_id":)" +
                                Json::Parse(request.body)["request_id"].Print() + "}"};
  });
  channel->GetShopItems(
      "RUB",
      [this](const List<PaymentChannel::ShopItem>& items) {
        for (const auto& item : items) heard += item.item_id + item.price + " ";
      },
      Fail());
  Wait(1);
  EXPECT_EQ(heard, "rum9.90 tea ");
}

TEST_F(PaymentChannelTest, WhoLeavesThePageLateMayBuyAgain) {
  Buy();
  Wait(70);
  // The wait is over, so the channel does not hear of this until Paid() makes it look at its open
  // pages again.
  Press(PaymentPage::Leave);
  EXPECT_TRUE(channel->IsOpen(Gold));
  Paid();
  Wait(1);
  EXPECT_FALSE(channel->IsOpen(Gold));
}

TEST_F(PaymentChannelTest, WhoHasNoIdWouldGetTheGoodsOfOthers) {
  const std::string file = Application::DataFolder() + Payer::File;
  Files::Delete(file);
  Files::MakeFolder(file);  // which nobody can read
  // No channel at all, rather than one that pays and fetches without an id.
  EXPECT_FALSE(PaymentChannel::YMoneyCore());
  EXPECT_FALSE(WebShop::Find());
}

TEST_F(PaymentChannelTest, AnswersComeOverARealConnectionToo) {
  Application::JoinDesktop();
  Server real([this](const std::string& request) { return AnswerOverHttp(server, request); });
  Name(server.Lines(real.Address(""), "payments"));
  channel = PaymentChannel::YMoneyCore();
  int prices = 0;
  channel->GetShopItems(
      "RUB", [&](const List<PaymentChannel::ShopItem>& items) { prices = items.Count(); }, Fail());
  // Here the answers take real time, so each turn sleeps for 5 ms; 1000 turns give them at least
  // five seconds before the test fails.
  for (int i = 0; i < 1000 && (prices == 0 || channel->Country().empty()); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    Wait(0.1);
  }
  EXPECT_EQ(prices, Pack::All().Count()) << heard;
  EXPECT_EQ(channel->Country(), "RU");
}

TEST_F(PaymentChannelTest, TheWebShopSellsByOrders) {
  Name(server.Lines("https://till.example", "web-shop"));
  std::unique_ptr<WebShop> shop = WebShop::Find();
  // Wait() polls the channel, not this shop.
  auto wait = [&] {
    for (int i = 0; i < 5; ++i) {
      Engine::RunFrame(0.1);
      shop->Poll();
    }
  };
  WebShop::Order order;
  WebShop::OrderStatus status;
  List<WebShop::StoreItem> catalog;
  List<WebShop::InventoryItem> owned;
  auto takeOwned = [&](const List<WebShop::InventoryItem>& items) { owned = items; };
  shop->SignIn([this] { heard += "welcome "; }, Fail());
  wait();
  // Asks for up to five, but the offset leaves just two.
  shop->GetCatalog(
      "RU", 5, Pack::All().Count() - 2, [&](const List<WebShop::StoreItem>& items, bool) { catalog = items; },
      Fail());
  shop->CreateOrder(
      "cash_bundle_1m", [&](const WebShop::Order& made) { order = made; }, Fail());
  wait();
  EXPECT_EQ(catalog.Count(), 2) << "the last ones";
  shop->OpenPage(order);
  Press(PaymentPage::Pay);
  shop->GetOrderStatus(
      order, [&](const WebShop::OrderStatus& told) { status = told; }, Fail());
  shop->GetInventory(50, 0, takeOwned, Fail());
  wait();
  EXPECT_EQ(status.status + status.sku + status.amount, "paidcash_bundle_1m699.00");
  ASSERT_EQ(owned.Count(), 1);
  EXPECT_EQ(owned[0].quantity, 1);
  shop->Consume(
      owned[0], [this] { heard += "consumed"; }, Fail());
  wait();
  shop->GetInventory(50, 0, takeOwned, Fail());
  wait();
  EXPECT_EQ(owned.Count(), 0);
  EXPECT_EQ(heard, "welcome consumed");
}

TEST_F(PaymentChannelTest, AnOddItemDoesNotEndTheWebShopsCatalogue) {
  Name(server.Lines("https://till.example", "web-shop"));
  Network::Script("https://till.example/*/catalog", [](const NetworkRequest& request) {
    return NetworkReply{.status = 200,
                        .body = R"({"items":[{"sku":"rum","amount":"9.90","currency":"RUB"},{"sku":7}],)"
                                R"("request_id":)" +
                                Json::Parse(request.body)["request_id"].Print() + "}"};
  });
  std::unique_ptr<WebShop> shop = WebShop::Find();
  shop->GetCatalog(
      "RU", 2, 0,
      [this](const List<WebShop::StoreItem>& items, bool goesOn) {
        // More is expected because two came, as many as were asked for, though the second has a
        // number for its sku.
        heard = items[0].sku + (goesOn ? " and more" : "");
      },
      Fail());
  for (int i = 0; i < 3; ++i) {
    Engine::RunFrame(0.1);
    shop->Poll();
  }
  EXPECT_EQ(heard, "rum and more");
}

TEST_F(PaymentChannelTest, WhoHasPaidInTheWebShopHasOneAtLeast) {
  Name(server.Lines("https://till.example", "web-shop"));
  std::unique_ptr<WebShop> shop = WebShop::Find();
  Network::Script("https://till.example/*/inventory", [](const NetworkRequest& request) {
    return NetworkReply{
        .status = 200,
        .body = R"({"items":[{"sku":"a","instance_id":"1","consumable":true},)"
                R"({"sku":"b","instance_id":"2","consumable":true,"quantity":null},)"
                R"({"sku":"c","instance_id":"3","consumable":true,"quantity":0},)"
                R"({"sku":"d","instance_id":"4","consumable":true,"quantity":3}],"request_id":)" +
                Json::Parse(request.body)["request_id"].Print() + "}"};
  });
  shop->GetInventory(
      50, 0,
      [this](const List<WebShop::InventoryItem>& items) {
        // No quantity, null and 0 all count as 1, since something was paid for; 3 stays 3.
        for (const auto& item : items) heard += item.sku + ToText(item.quantity) + " ";
      },
      Fail());
  for (int frame = 0; frame < 2; ++frame) {
    shop->Poll();
    Engine::RunFrame(0.1);
  }
  shop->Poll();
  EXPECT_EQ(heard, "a1 b1 c1 d3 ");
}

TEST_F(PaymentChannelTest, WithoutALineNobodyIsAsked) {
  // One line is a comment, and the other has a plain http address; neither makes a channel.
  Name("# payments https://till.example\npay-form http://till.example");
  EXPECT_FALSE(PaymentChannel::YMoneyCore());
  EXPECT_FALSE(PaymentChannel::YandexPaySDK());
}
