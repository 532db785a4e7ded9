#include "game/store/partners/payer_country.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/services/services.h"
#include "game/store/partners/payment_server_api.h"

PayerCountry::PayerCountry(List<std::string> asked) : lookups(std::move(asked)) { AskNext(); }

void PayerCountry::AskNext() {
  constexpr float patience = 60;
  if (!lookups.empty()) answer = Network::Get(Services::Request(lookups[0], "", patience, 1000));
}

void PayerCountry::Poll() {
  if (!answer || !answer->IsDone()) return;
  const NetworkReply reply = std::exchange(answer, nullptr)->Reply();
  std::string address = lookups[0];
  lookups.RemoveAt(0);
  if (!reply.error.empty()) {
    EngineLog::Warning("Server does not respond : " + WithoutAddress(reply.error, address));
    return AskNext();
  }
  std::string told = ToUpper(Trim(reply.body));
  // A hotel's page for signing in is no country.
  bool isCode = told.size() == 2 && std::ranges::all_of(told, [](char c) { return 'A' <= c && c <= 'Z'; });
  if (isCode) code = told;
  EngineLog::Message("getCountry = " + (isCode ? code : "none"));
}
