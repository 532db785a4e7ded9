/*
 * Runs a payment server on this machine until Return is pressed, and prints the lines that lead
 * the game to it. Each request goes as raw text through AnswerOverHttp to one PaymentServer, whose
 * book lies in the data folder. Any exception that reaches main ends the program with its message,
 * the usage and the result 2.
 */
#include <iostream>
#include <mutex>
#include <random>

#include "engine/app/application.h"
#include "engine/base/random.h"
#include "game/loc/v_localization.h"
#include "game/services/services.h"
#include "tests/data/server.h"
#include "tools/payment_server/over_http.h"
#include "tools/payment_server/payment_server.h"

namespace {

constexpr int UsualPort = 8457;

constexpr const char* Usage =
    R"(payment_server [WAY] [MOOD] lets you buy in the running game, for no money, from this machine alone.

WAY   payments, pay-form or web-shop: by which of the game's ways to pay; else payments
MOOD  how it treats the game: silent, refusing, half, others-id, repeating or wrong-quantity; else honest

Write the lines that it prints into the file services.txt of the game's data folder, leave it running, and
start the game. The shop then has its prices, and "Buy" opens its page in your browser. What was paid is kept
beside services.txt, in payment-server.txt. Without those lines the game asks nobody.
)";

void Serve(const std::string& way, PaymentServer::Mood mood) {
  PaymentServer till{PaymentBook(Application::DataFolder() + "payment-server.txt")};
  till.mood = [mood] { return mood; };
  std::mutex one;
  // The handler holds till and one by reference, so both are declared before the server and
  // outlive it.
  Server server(
      [&](const std::string& request) {
        // Requests are answered one at a time, for each may change the book and the remembered
        // answers, which have no lock of their own.
        std::lock_guard lock(one);
        return AnswerOverHttp(till, request);
      },
      UsualPort);
  std::cout << "# " << Application::DataFolder() << Services::File << '\n'
            << till.Lines(server.Address(""), way) << "\nOpen until you press Return." << std::endl;
  std::cin.get();
}

}  // namespace

int main(int count, char** arguments) {
  try {
    // Seeding comes first because a new PaymentBook draws its salt at once. The languages have to
    // be there before a page or a list asks for the name of a pack.
    Random::Seed(std::random_device()());
    Application::JoinDesktop();
    V_Localization::LoadLanguages(false);
    Serve(count > 1 ? arguments[1] : "payments",
          PaymentServer::MoodCalled(count > 2 ? arguments[2] : "honest"));
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n\n" << Usage;
    return 2;
  }
}
