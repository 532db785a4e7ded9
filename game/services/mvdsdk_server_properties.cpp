/*
 * Writes the fields of a request as a query and reads the binary answer into keys and values. The
 * reader walks from record to record by their lengths, so one with unreadable text is logged and
 * skipped, while a wrong length ends the reading.
 */
#include "game/services/mvdsdk_server_properties.h"

#include <cctype>

#include "engine/base/log.h"
#include "engine/base/text.h"

namespace {

// Percent-encodes byte by byte: a space becomes "%20", and "é" in UTF-8 becomes "%C3%A9". The
// bytes have to be unsigned, or those above 127 would give negative indices into `digits`.
std::string Escape(std::string_view text) {
  constexpr const char* digits = "0123456789ABCDEF";
  constexpr std::string_view plain = "-_.~";
  std::string escaped;
  for (unsigned char c : text) {
    if (c < 128 && (std::isalnum(c) || plain.find(static_cast<char>(c)) != std::string_view::npos))
      escaped += static_cast<char>(c);
    else
      escaped.append({'%', digits[c >> 4], digits[c & 15]});
  }
  return escaped;
}

// "key: value", with exactly one ": " between two texts.
void ReadRecord(std::string_view record, RemoteAnswer& answer) {
  constexpr std::string_view between = ": ";
  std::string_view text = Trim(record);
  size_t end = text.find(between);
  // "a: 1:2" passes, but "a:1", ": 1" and "a: b: c" are refused. An empty value is refused too,
  // since trimming has taken the blank from "a: ".
  if (end == 0 || end == std::string_view::npos || text.find(between, end + 1) != std::string_view::npos)
    return EngineLog::Warning("Failed to parse string:" + std::string(TextPrefix(record, 80)));
  answer.emplace(text.substr(0, end), text.substr(end + between.size()));
}

}  // namespace

std::string MVDSDK::BuildPostBody(
    std::initializer_list<std::pair<std::string_view, std::string_view>> parametrs) {
  std::string body;
  for (const auto& [key, value] : parametrs) {
    // Keys are appended as they are; only values are escaped.
    if (key.empty() || value.empty()) continue;
    if (!body.empty()) body += '&';
    body.append(key).append("=").append(Escape(value));
  }
  return body;
}

RemoteAnswer MVDSDK::ReadServerProperties(std::string_view answer) {
  RemoteAnswer properties;
  while (!answer.empty()) {
    auto byte = [&](size_t at) { return static_cast<unsigned char>(answer[at]); };
    // Where the next record begins: the bytes 1 and 4 mean a length of 260, so 262. A single byte
    // left over gives `npos`, which counts as too long below. Even an empty record moves on by two
    // bytes, so the loop comes to an end.
    size_t end = answer.size() < 2 ? std::string_view::npos : 2 + (byte(0) << 8 | byte(1));
    if (end > answer.size()) {
      EngineLog::Warning("The constants end in the midst of a record");
      break;
    }
    ReadRecord(answer.substr(2, end - 2), properties);
    answer.remove_prefix(end);
  }
  return properties;
}
