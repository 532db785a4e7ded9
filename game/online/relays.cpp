/*
 * Keeps the relay address that the player has typed in his preferences, and reads the list of
 * regions from the settings of the services.
 */
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/preferences.h"
#include "game/online/own_relay.h"
#include "game/services/services.h"
#include "relay/address.h"

static constexpr const char* TypedKey = "relay";

bool Relays::IsAddress(std::string_view text) { return RelayAddress::Parse(text).has_value(); }

std::string Relays::TypedAddress() { return Preferences::GetText(TypedKey); }

void Relays::TypeAddress(std::string_view address) {
  Preferences::SetText(TypedKey, std::string(Trim(address)));
  Preferences::Save();
}

List<Relays::Region> Relays::Regions() {
  List<Region> regions;
  for (const std::string& line : Services::Settings("relay")) {
    // Without a blank the search gives npos, which is cut to the length of the line: all of it is
    // the address, the name is empty, and the address serves as name.
    size_t end = std::min(line.find_first_of(" \t"), line.size());
    std::string address = line.substr(0, end), name(Trim(std::string_view(line).substr(end)));
    if (IsAddress(address))
      regions.push_back({address, name.empty() ? address : name});
    else
      EngineLog::Warning("\"" + address + "\" in " + Services::File + " is no address of a relay");
  }
  return regions;
}
