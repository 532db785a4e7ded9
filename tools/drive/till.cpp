/*
 * Puts a payment server into the scripted network and lets a script set its mood and press buttons
 * of its page. The functions share one server, so OpenTill has to come before the other two.
 */
#include "tools/drive/till.h"

#include <optional>

#include "engine/app/application.h"
#include "engine/base/error.h"
#include "engine/data/files.h"
#include "game/services/services.h"
#include "tools/drive/words.h"
#include "tools/payment_server/payment_page.h"
#include "tools/payment_server/payment_server.h"

namespace {

std::optional<PaymentServer> till;

}  // namespace

void OpenTill(Words& way) {
  constexpr const char* address = "https://till.example";
  constexpr float seconds = 0.2f;
  till.emplace(PaymentBook(Application::DataFolder() + "payment-server.txt"));
  Files::Write(Application::DataFolder() + Services::File, till->Lines(address, way.Next("a way to pay")));
  Network::Script(
      address + std::string("/*"), [](const NetworkRequest& request) { return till->Answer(request); },
      seconds);
}

void SetTillMood(Words& mood) {
  if (!till) throw GameError("there is no till");
  till->mood = [now = PaymentServer::MoodCalled(mood.Next("a mood"))] { return now; };
}

void PressInBrowser(Words& button) {
  std::string name = button.Rest("a button"), page = Application::OpenedAddress();
  if (!till || page.empty()) throw GameError("no page is open");
  // The page is asked for first, and the name must fill the button from tag to tag, so `Pay` does
  // not match `Pay now`.
  if (till->Answer({.address = page}).body.find(">" + name + "</button>") == std::string::npos)
    throw GameError("the page has no such button");
  till->Answer({.address = page, .body = PaymentPage::Press(name)});
}
