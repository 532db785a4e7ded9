#include <algorithm>
#include <functional>

#include "engine/base/random.h"
#include "engine/data/files.h"
#include "engine/data/network.h"
#include "engine/data/preferences.h"
#include "game/services/services.h"
#include "game/services/vandrelok_properties.h"
#include "game/session/save_load_utils.h"
#include "game/store/partners/receipt_window.h"
#include "game/store/purchaser.h"
#include "game/ui/v_message.h"
#include "game/ui/wait_locker.h"
#include "tests/game_test.h"
#include "tools/payment_server/payment_page.h"
#include "tools/payment_server/payment_server.h"

// What is paid on a page in the player's browser comes into the game: once, and whenever that was.

namespace {

using Mood = PaymentServer::Mood;

class PaidElsewhere : public GameTest, public testing::WithParamInterface<const char*> {
 protected:
  // The server outlasts the game.
  void Begin(const std::string& way) {
    const std::string address = "https://till.example";
    Network::Script(address + "/*",
                    [this](const NetworkRequest& request) { return server.Answer(request); });
    Files::Write(data.Path() + Services::File, server.Lines(address, way));
    Start();
    Play();
    Profile().tutorialAsked = true;
    VandrelokProperties::xsollaActivationTime = 0;
    V_Core::Pause = true;
    Wait(1);
  }
  void Kill(const std::string& way) {
    Engine::Reset();
    Begin(way);
  }
  static void Wait(double seconds) {
    for (; seconds > 0; seconds -= 0.5) Frames(1, 0.5);
  }

  static void Buy(const char* id) { Purchaser::Instance->BuyProduct(*Pack::Find(id)); }
  void Press(const char* button) {
    server.Answer({.address = Application::OpenedAddress(), .body = PaymentPage::Press(button)});
  }
  static int Gold() { return Profile().piastresAmount; }
  static std::string Told() {
    return V_Message::singletone->IsOpened() ? V_Message::singletone->MessageText->Text() : "";
  }

  PaymentServer server{PaymentBook()};
};

TEST_P(PaidElsewhere, Works) {
  Begin(GetParam());
  Preferences::SetInt("email_for_receipts_first_time", 1);
  int gold = Gold();
  std::cerr << Purchaser::PriceOf(*Pack::Find("cash_bundle_300k")) << "\n";
  Buy("cash_bundle_300k");
  Wait(3);
  std::cerr << Application::OpenedAddress() << Purchaser::isBuyProcessing << "\n";
  Press(PaymentPage::Pay);
  Wait(40);
  EXPECT_EQ(Gold(), gold + 300'000);
  auto t = std::chrono::steady_clock::now();
  Kill(GetParam());
  std::cerr << std::chrono::duration<double>(std::chrono::steady_clock::now() - t).count() << "\n";
  t = std::chrono::steady_clock::now();
  Wait(100);
  std::cerr << std::chrono::duration<double>(std::chrono::steady_clock::now() - t).count() << "\n";
}
INSTANTIATE_TEST_SUITE_P(Each, PaidElsewhere, testing::Values("payments", "pay-form", "web-shop"));

}  // namespace
