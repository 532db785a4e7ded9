/*
 * Plays whole purchases against a PaymentServer that lives in the same process and is reached
 * through scripted addresses. Buy() lets the game ask for a page, Press() answers that page
 * straight to the server as a browser would, and the frames of Wait() are where the game finds
 * out. The server's book belongs to the fixture and so outlasts Engine::Reset(), and the gold in
 * the profile is held against what was paid. The mood of the server decides how it behaves at each
 * moment.
 */
#include <map>
#include <span>

#include "engine/base/random.h"
#include "engine/data/files.h"
#include "engine/data/network.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/input_field.h"
#include "game/catalogue/tovar.h"
#include "game/loc/v_localization.h"
#include "game/services/services.h"
#include "game/services/vandrelok_properties.h"
#include "game/shop/shop_dialog_new.h"
#include "game/store/partners/receipt_window.h"
#include "game/store/purchaser.h"
#include "game/ui/v_message.h"
#include "game/ui/wait_locker.h"
#include "tests/crash-saves/failing_disk.h"
#include "tests/game_test.h"
#include "tools/payment_server/payment_page.h"
#include "tools/payment_server/payment_server.h"

// What is paid on a page in the player's browser comes into the game: once, and however late that was.

namespace {

using Mood = PaymentServer::Mood;

// SellBy() takes an index into this list: 0 and 1 each switch on one setting, and any other number
// leaves both off, which means the web shop.
constexpr const char* Ways[] = {"payments", "pay-form", "web-shop"};

class PaidElsewhere : public GameTest {
 protected:
  PaidElsewhere() { Begin(); }

  // The server outlasts the game, and can be paid by each of its ways.
  void Begin() {
    const std::string address = "https://till.example";
    Network::Script(address + "/*", [this](const NetworkRequest& request) { return server.Answer(request); });
    std::string lines;
    for (const char* way : Ways) lines += server.Lines(address, way);
    Files::Write(data.Path() + Services::File, lines);
    Start();
    Play();
    Profile().tutorialAsked = true;
    Purchaser::BeginVisit();
    V_Core::Pause = true;
    Wait(32);
  }
  void KillAndBegin() {
    // The disk refuses writes while the engine ends, so nothing is saved on the way out, as when
    // the process is killed. It has to be repaired before Begin(), which writes a file.
    FailingDisk::Plan(FailingDisk::Fault::NoRights, 0);
    Engine::Reset();
    FailingDisk::Repair();
    Begin();
  }
  static void Wait(double seconds) {
    // Half a second a frame: Wait(2) runs four, and a rest of less than half a second still gets a
    // whole one.
    for (; seconds > 0; seconds -= 0.5) Frames(1, 0.5);
  }

  // As our constants do it.
  static void SellBy(int way) {
    VandrelokProperties::yoomoneyEnabled = way == 0;
    VandrelokProperties::paysys = way == 1 ? 1 : 0;
  }
  // Without a receipt.
  static void Buy(const char* id) {
    Purchaser::Instance->BuyProduct(*Pack::Find(id));
    if (Ref<Object> none = World::Find("UI_email_cancle_btn")) none->Get<Button>()->Click();
  }
  void Press(const char* button) {
    // This does not pass through Network, so the game knows nothing of it until it asks. The
    // page's address has to be there already, and that takes some frames after Buy().
    server.Answer({.address = Application::OpenedAddress(), .body = PaymentPage::Press(button)});
  }
  static int Gold() { return Profile().piastresAmount; }
  static bool IsOpen(const char* id) { return Purchaser::IsPageOpen(*Pack::Find(id)); }

  PaymentServer server{PaymentBook()};
};

TEST_F(PaidElsewhere, AThousandTimesWhateverFailsAndEnds) {
  testing::internal::CaptureStderr();
  Random luck("luck");
  // Range() leaves out its upper bound, as packs[luck.Range(0, 4)] below needs, so happens(15) is
  // true for 0 to 14.
  auto happens = [&](int percent) { return luck.Range(0, 100) < percent; };
  // Draws the moods numbered 1 to 6; the 7 has to grow with the enum.
  server.mood = [&] { return happens(15) ? static_cast<Mood>(luck.Range(1, 7)) : Mood::Honest; };
  const char* packs[] = {"cash_bundle_300k", "cash_bundle_500k", "cash_bundle_1m", "bundle_starter_pack"};
  for (int i = 0; i < 1000; ++i) {
    SellBy(luck.Range(0, 3));
    Buy(packs[luck.Range(0, 4)]);
    Wait(luck.Range(0, 4) * 0.5);
    // So about 64 rounds in 100 pay, 16 leave the page and 20 let it stay open.
    if (happens(80)) Press(happens(80) ? PaymentPage::Pay : PaymentPage::Leave);
    Wait(luck.Range(0, 3) * 0.5);
    if (happens(10)) Wait(4);
    if (happens(1)) KillAndBegin();
  }
  // What was paid in the last rounds may not have been fetched yet; an honest server and a minute
  // of frames let it all come in.
  server.mood = [] { return Mood::Honest; };
  KillAndBegin();
  Wait(60);
  testing::internal::GetCapturedStderr();

  std::map<std::string, int> paid;  // by the way
  int gold = SaveDataProfile::STARTING_PIASTRES;
  for (const PaymentBook::Payment& payment : server.book.payments) {
    if (payment.status != "SUCCESS") continue;
    ++paid[payment.way];
    // The ways differ in what they call an item: the pack's id or its id in the store.
    const Pack* pack = Pack::Find(payment.item) ? Pack::Find(payment.item) : Pack::FindItem(payment.item);
    for (const Pack::Item& item : pack->items)
      if (item.id == Tovar::PiastresId) gold += item.count;
    // A pack that is kept forever must stay unconsumed at the server, and the others must be
    // consumed.
    EXPECT_EQ(payment.isConsumed, !pack->isForever) << payment.item;
  }
  EXPECT_EQ(Gold(), gold);
  for (const char* way : Ways) EXPECT_GT(paid[way], 20) << way;
}

// He has paid long after the game has stopped to wait, or has gone; or he comes back without having paid.
TEST_F(PaidElsewhere, APageStaysOpenAndNothingElseWaitsForIt) {
  for (int way = 0; way < 3; ++way) {
    SCOPED_TRACE(Ways[way]);
    SellBy(way);
    int gold = Gold(), payments = server.book.payments.Count();
    Buy("cash_bundle_300k");
    // Coming back before the page has opened must not count as giving up, so the wheel stays.
    Application::SetFocused(false);
    Application::SetFocused(true);
    Frames(1);
    EXPECT_TRUE(WaitLocker::Instance->IsShown() && Purchaser::isBuyProcessing) << "its page is not open yet";
    Wait(2);
    EXPECT_FALSE(WaitLocker::Instance->IsShown() || Purchaser::isBuyProcessing);
    Wait(100);
    EXPECT_TRUE(IsOpen("cash_bundle_300k"));
    KillAndBegin();
    // The open page belongs to the way before: 0 is followed by 1, 1 by 2 and 2 by 0. With the
    // server silent, the game has to go by what it remembers of that page.
    SellBy((way + 1) % 3);
    server.mood = [] { return Mood::Silent; };
    Buy("cash_bundle_300k");
    Wait(2);
    server.mood = [] { return Mood::Honest; };
    EXPECT_EQ(server.book.payments.Count(), payments + 1) << "he would pay twice";
    Press(PaymentPage::Pay);
    Wait(32);
    EXPECT_EQ(Gold(), gold + 300'000);
    EXPECT_FALSE(IsOpen("cash_bundle_300k"));
    V_Message::singletone->Btns[0]->Click();
  }
}

TEST_F(PaidElsewhere, EachThingThatWasPaidForMeanwhileIsNamed) {
  SellBy(0);
  List<std::string> pages;
  for (const char* id : {"cash_bundle_300k", "bundle_starter_pack"}) {
    Buy(id);
    Wait(2);
    // Kept here because the next purchase opens another page in its place.
    pages.push_back(Application::OpenedAddress());
  }
  for (const std::string& page : pages)
    server.Answer({.address = page, .body = PaymentPage::Press(PaymentPage::Pay)});
  Wait(32);
  // Found at 0, the names open the message, the later purchase first.
  const std::string& told = V_Message::singletone->MessageText->Text();
  EXPECT_EQ(told.find(V_Localization::GetTextLang("bundle_starter_pack") + "\n" +
                      V_Localization::GetTextLang("cash_bundle_300k")),
            0u)
      << told;
}

// The wheel is there as long as he cannot buy, and then he hears why nothing has come of it.
TEST_F(PaidElsewhere, ASilentServerKeepsNobodyWaitingLongNorWithoutAWord) {
  constexpr float never = 1000;
  for (int way = 0; way < 3; ++way) {
    SCOPED_TRACE(Ways[way]);
    SellBy(way);
    Buy("cash_bundle_500k");
    Wait(2);
    std::string page = Application::OpenedAddress();
    // Some other page is opened, so that the check below can tell that the game has opened the old
    // one again.
    Application::OpenAddress("https://elsewhere.example");
    Network::Script("https://till.example/*", NetworkReply(), never);
    // The first has no page, so it ends in a message; the second still has one, which is shown
    // instead.
    for (const char* id : {"cash_bundle_300k", "cash_bundle_500k"}) {
      Buy(id);
      double waited = 0;
      for (; Purchaser::isBuyProcessing && waited < 60; waited += 0.5) {
        Wait(0.5);
        EXPECT_EQ(WaitLocker::Instance->IsShown(), Purchaser::isBuyProcessing);
      }
      EXPECT_LT(waited, 10);
      if (!IsOpen(id)) V_Message::singletone->Btns[0]->Click();
    }
    EXPECT_EQ(Application::OpenedAddress(), page) << "which was open before";
    KillAndBegin();
  }
}

TEST_F(PaidElsewhere, AStoreThatIsSilentGivesNothingAwayAndIsAskedAgain) {
  server.mood = [] { return Mood::Silent; };
  // Begun anew under this mood, the game gets no prices at its start.
  KillAndBegin();
  int gold = Gold();
  Buy("cash_bundle_300k");
  Frames(3);
  EXPECT_TRUE(V_Message::singletone->IsOpened() && !Purchaser::isBuyProcessing);
  V_Message::singletone->Btns[0]->Click();
  Frames(3);
  EXPECT_FALSE(V_Message::singletone->IsOpened());
  EXPECT_EQ(Gold(), gold);
  EXPECT_EQ(Purchaser::PriceOf(*Pack::Find("cash_bundle_300k")),
            V_Localization::GetTextLang("store_no_answer"));
  server.mood = [] { return Mood::Honest; };
  Wait(70);
  EXPECT_EQ(Purchaser::PriceOf(*Pack::Find("cash_bundle_300k")), "249 RUB");
}

// The menu shows the device's id, and players send it to others.
TEST_F(PaidElsewhere, OnlyWhoHasPaidGetsIt) {
  const std::string shown = "0123456789abcdef0123456789abcdef";
  auto beginAnew = [&](const std::string& preferences) {
    // The engine ends first, so that it cannot write into the folder after it is deleted.
    Engine::Reset();
    Files::Delete(data.Path());
    Files::Write(data.Path() + "device-id", shown);
    Files::Write(data.Path() + "preferences.json", preferences);
    Begin();
  };
  for (int way = 0; way < 3; ++way) {
    SCOPED_TRACE(Ways[way]);
    beginAnew("{}");
    SellBy(way);
    Buy("cash_bundle_300k");
    Wait(2);
    Press(PaymentPage::Pay);
    // Paid, but not yet fetched, when the device is emptied: having the shown id is not enough to
    // get it.
    beginAnew("{}");
    EXPECT_EQ(Gold(), SaveDataProfile::STARTING_PIASTRES);

    // Earlier versions have paid by that id, and have left their traces.
    server.book.payments.back().user = shown;
    // Now the payment stands under the shown id, and the preferences hold the trace that makes the
    // game ask by it.
    beginAnew(R"({"web_shop_orders": ""})");
    EXPECT_EQ(Gold(), SaveDataProfile::STARTING_PIASTRES + 300'000);
    EXPECT_TRUE(server.book.payments.back().isConsumed);
  }
}

TEST_F(PaidElsewhere, WithoutALineAnHourInTheShopAsksForNothingButTheTime) {
  Engine::Reset();
  Files::Delete(data.Path() + Services::File);
  Start();
  Play();
  // Requests from the fixture's own start may be in the list too, and do not count.
  size_t before = Network::Sent().size();
  ShopDialogNew::Activate(ECategory::Cash);
  Wait(3600);
  for (const NetworkRequest& request : std::span(Network::Sent()).subspan(before))
    EXPECT_TRUE(request.address.starts_with("udp://")) << request.address;
}

TEST_F(PaidElsewhere, AReceiptGoesWhereHeSaysOrNowhere) {
  using Asked = std::pair<const char*, const char*>;  // what he writes, and what the server hears
  auto button = [](const char* name) { return World::Find(name)->Get<Button>(); };
  for (auto [written, heard] :
       {Asked{"mate@example.org", ""}, Asked{"mate@example.org", "mate@example.org"}}) {
    World::First<ReceiptWindow>()->Ask([](bool) {});
    Frames(1);
    // This looks at the button in the first round only, before anything is written; in the second,
    // heard has text and the check holds anyway.
    EXPECT_FALSE(button("UI_email_confirm_btn")->interactable && !*heard);
    World::Find("UI_email_field")->Get<InputField>()->SetText(written);
    Frames(1);
    EXPECT_TRUE(button("UI_email_confirm_btn")->interactable);
    button(*heard ? "UI_email_confirm_btn" : "UI_email_cancle_btn")->Click();
    EXPECT_EQ(ReceiptWindow::Address(), heard);
  }
}

}  // namespace
