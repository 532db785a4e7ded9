/*
 * Asks the lookup addresses in turn, one question at a time, until a reply is a country code, and
 * then asks no more.
 */
#include "game/store/partners/payer_country.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "game/services/services.h"
#include "game/store/partners/payment_server_api.h"

void PayerCountry::Poll() {
  constexpr float patience = 60, untilNextRound = 30;  // seconds
  if (answer && answer->IsDone()) {
    // Take has to come before the step to the next lookup, for it removes the address of
    // lookups[current] from its warning.
    Take(std::exchange(answer, nullptr)->Reply());
    current = (current + 1) % lookups.Count();
    // With two lookups, current goes 0, 1, 0, and only then do the 30 seconds begin. The second is
    // asked in the same frame in which the first has failed.
    if (current == 0) nextLook = Time::Real() + untilNextRound;
  }
  bool isDue = !answer && code.empty() && !lookups.empty() && Time::Real() >= nextLook;
  if (isDue) answer = Network::Get(Services::Request(lookups[current], "", patience, 1000));
}

void PayerCountry::Take(const NetworkReply& reply) {
  if (!reply.error.empty())
    return EngineLog::Warning("Server does not respond : " + WithoutAddress(reply.error, lookups[current]));
  std::string told = ToUpper(Trim(reply.body));
  // A hotel's page for signing in is no country.
  bool isCode = told.size() == 2 && std::ranges::all_of(told, [](char c) { return 'A' <= c && c <= 'Z'; });
  if (isCode) code = told;
  EngineLog::Message("getCountry = " + (isCode ? code : "none"));
}
