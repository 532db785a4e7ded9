#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "engine/data/network.h"

// News of other games and of sales, from the server of the line `promo` in services.txt.
namespace MVDSDK::Promo {

// Who asks. What is empty is not sent.
struct Data {
  std::string port, gameVer, gameID, product, provider, lang, deviceID, userID;
};

struct Resource {
  std::string url, resID, cache;
};
struct Item {
  std::string id, text;
  List<Resource> resources;
};

// None where no server is named.
Network::Answer Get(const Data& data);
// What it has answered; nothing, and a line in the log, when that is no XML.
List<Item> Parse(std::string_view xml);

}  // namespace MVDSDK::Promo
