#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "engine/data/network.h"

// The servers that the player has named in the file `services.txt` of the data folder. Each has a line there,
// with the name of the service in front:
//
//   constants  https://example.org/constants
//   # Mine, while I try things out:
//   reports    http://localhost:8080/reports
//
// Whoever has no line is never asked, and the game answers for him.
//
//   std::string address = Services::Address("constants");
//   if (address.empty()) co_return;
//   auto answer = Network::Post(Services::Request(address));
//   while (!answer->IsDone()) co_await NextFrame();
//   Read(Services::Body(*answer));
namespace Services {

inline constexpr const char* File = "services.txt";

// What stands behind the name, if only a path or a key; empty without such a line. Reads the file anew, so
// ask when something is to be done, and not in every frame.
std::string Setting(std::string_view name);
// Of all lines with that name.
List<std::string> Settings(std::string_view name);

// The same for an address. One that is not safe counts as none, and is told in the log.
std::string Address(std::string_view name);
// The same for several in one line, with blanks between them.
List<std::string> Addresses(std::string_view name);

// `https`, or `http` to this very machine.
bool IsSafe(std::string_view address);

// A request that ends in any case. Whoever is asked may not send it on to another server.
NetworkRequest Request(std::string address, std::string body = "", float timeOut = 60,
                       size_t maxSize = 1 << 20);

// What the server has sent, once it is there. An IoError says why there is nothing: no connection, half an
// answer, or a page that tells of a failure.
const std::string& Body(const NetworkAnswer& answer);

}  // namespace Services
