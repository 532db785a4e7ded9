/*
 * Looks up settings by name in a text file in the data folder, checks the addresses among them,
 * and builds requests and unpacks replies for the other services. Setting and Address give the
 * first match or an empty text, which callers take as "not configured". The file is read anew for
 * each question, so nothing is cached.
 */
#include "game/services/services.h"

#include <algorithm>

#include "engine/app/application.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"

namespace {

constexpr size_t LargestFile = 64 << 10;

// A file that is missing or cannot be read counts as empty, so all settings are then unset.
std::string ReadFile() {
  std::string path = Application::DataFolder() + Services::File;
  if (!Files::Exists(path)) return "";
  try {
    return Files::Read(path, LargestFile);
  } catch (const IoError& error) {
    EngineLog::Warning(error.what());
    return "";
  }
}

// Leaves out blanks, control characters, quotes, backslashes and all that is not ASCII, whether
// `char` is signed or not.
bool IsPlain(char c) { return c > ' ' && c < 127 && c != '"' && c != '\\'; }

}  // namespace

std::string Services::Setting(std::string_view name) {
  List<std::string> all = Settings(name);
  return all.empty() ? "" : all[0];
}

List<std::string> Services::Settings(std::string_view name) {
  List<std::string> found;
  for (const std::string& line : SplitLines(ReadFile())) {
    std::string_view text = Trim(line);
    // The name reaches to the first blank and has to match as a whole: "reports-file a.txt" is no
    // answer to "reports". A line with a name alone is passed over.
    size_t end = text.find_first_of(" \t");
    if (end != std::string_view::npos && text.substr(0, end) == name)
      found.emplace_back(Trim(text.substr(end)));
  }
  return found;
}

std::string Services::Address(std::string_view name) {
  List<std::string> addresses = Addresses(name);
  return addresses.empty() ? "" : addresses[0];
}

List<std::string> Services::Addresses(std::string_view name) {
  List<std::string> addresses;
  // Only the first line of that name counts, but it may hold several addresses. Two blanks in a
  // row give an empty part, which is skipped without a warning; a refused address does not affect
  // the others.
  for (const std::string& address : Split(ReplaceAll(Setting(name), "\t", " "), ' ')) {
    if (IsSafe(address))
      addresses.push_back(address);
    else if (!address.empty())
      EngineLog::Warning("The address of \"" + std::string(name) + "\" in " + File +
                         " has to begin with https://, or to be on this machine; nobody is asked");
  }
  return addresses;
}

bool Services::IsSafe(std::string_view address) {
  if (!std::all_of(address.begin(), address.end(), &IsPlain)) return false;
  size_t behindScheme = address.find("://");
  if (behindScheme == std::string_view::npos) return false;
  std::string_view scheme = address.substr(0, behindScheme);
  std::string_view place = address.substr(behindScheme + 3);
  // Cuts off path, query and fragment: "localhost:8080/x?y" leaves "localhost:8080".
  place = place.substr(0, place.find_first_of("/?#"));
  if (scheme == "https") return !place.empty();
  // Whatever stands before an "@" is a user, though it may look like a machine.
  if (scheme != "http" || place.find('@') != std::string_view::npos) return false;
  // An IPv6 address has colons of its own, so in "[::1]:8080" the search starts at the bracket's
  // end. Without a port it finds nothing, and `host` is the whole place.
  size_t port = place.find(':', place.starts_with('[') ? place.find(']') : 0);
  std::string_view host = place.substr(0, port);
  return host == "localhost" || host == "127.0.0.1" || host == "[::1]";
}

NetworkRequest Services::Request(std::string address, std::string body, float timeOut, size_t maxSize) {
  return {.address = std::move(address),
          .body = std::move(body),
          .headers = {},
          .timeOut = timeOut,
          .maxSize = maxSize,
          .mayBeSentOn = false};
}

// Gives the body only for a reply without error and with status 200, and throws IoError otherwise.
// The result refers into `answer`, so it must not be used after that is gone.
const std::string& Services::Body(const NetworkAnswer& answer) {
  const NetworkReply& reply = answer.Reply();
  if (!reply.error.empty()) throw IoError(reply.error);
  if (reply.status != 200) throw IoError("the server answered with status " + ToText(reply.status));
  return reply.body;
}
