#include <algorithm>

#include "engine/base/text.h"
#include "engine/data/preferences.h"
#include "engine/scene/fields.h"
#include "engine/scene/routine.h"
#include "game/core/analytics.h"
#include "game/core/log.h"
#include "game/services/services.h"

namespace {

// Whatever else comes is no country: a hotel's page for signing in, for one.
bool IsCode(std::string_view text) {
  return text.size() == 2 && std::ranges::all_of(text, [](char c) { return 'a' <= c && c <= 'z'; });
}

}  // namespace

// Asks the server of the line `country` in services.txt, once in the life of an installation, from which
// country the question comes.
class CountryLookup : public Component {
 public:
  void OnFirstRun() override { Start(GetCountryByIP()); }

 private:
  static Routine GetCountryByIP() {
    constexpr const char* key = "detected_country";
    std::string address = Services::Address("country");
    if (address.empty()) co_return;
    std::string country = Preferences::GetText(key);
    while (!IsCode(country)) {
      Network::Answer answer = Network::Get(Services::Request(address, "", 60, 1000));
      while (!answer->IsDone()) co_await NextFrame();
      const NetworkReply& reply = answer->Reply();
      if (reply.status == 200 && reply.error.empty()) country = ToLower(Trim(reply.body));
      if (IsCode(country)) break;
      Log::OutDebug(Log::Lvl::Analytics, "GetCountryByIP waitfor300sec");
      co_await GameSeconds(300);
    }
    Analytics::country = country;
    Preferences::SetText(key, country);
    Preferences::Save();
    Log::Out(Log::Lvl::Analytics, "GetCountryByIP country: " + country);
  }
};

static const ComponentClass<CountryLookup> registered("CountryLookup");
