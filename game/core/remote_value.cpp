/*
 * Checks a server's text against one row of a table and stores it only if it fits. Take finds the
 * key and Read converts by the type of the place kept; a refusal leaves the old value and warns.
 */
#include "game/core/remote_value.h"

#include <cmath>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/fields.h"

namespace {

std::optional<bool> ParseBool(std::string_view text) {
  std::string word = ToLower(text);
  if (word == "true" || word == "1") return true;
  if (word == "false" || word == "0") return false;
  return std::nullopt;
}

}  // namespace

void RemoteValue::Take(const RemoteAnswer& answer, char group) const {
  // "gold_*" with group 'a' looks for "gold_a"; a key without a star stays as it is.
  auto found = answer.find(ReplaceAll(key, "*", std::string(1, group)));
  if (found == answer.end() || Read(found->second)) return;
  EngineLog::Warning("Server property <" + found->first + "> has invalid value <" +
                     std::string(TextPrefix(found->second, 80)) + ">, keeping what was");
}

bool RemoteValue::Read(std::string text) const {
  if (auto* kept = std::get_if<std::string*>(&value)) {
    // The rule sees the text untrimmed and may change it, so it must run before the move.
    if (rule && !rule(text)) return false;
    **kept = std::move(text);
    return true;
  }
  text = Trim(text);
  if (auto* kept = std::get_if<bool*>(&value)) {
    std::optional<bool> read = ParseBool(text);
    if (read) **kept = *read;
    return read.has_value();
  }
  auto fits = [this](double number) { return lowest <= number && number <= highest; };
  if (auto* kept = std::get_if<int*>(&value)) {
    std::optional<int> read = ParseInt(text);
    if (!read || !fits(*read)) return false;
    **kept = *read;
    return true;
  }
  // A decimal comma is accepted: "0,5" is 0.5.
  std::optional<float> read = ParseFloat(ReplaceAll(std::move(text), ",", "."));
  // With Endless as the highest, infinity would pass the limits, hence the check for finite
  // numbers.
  if (!read || !std::isfinite(*read) || !fits(*read)) return false;
  *std::get<float*>(value) = *read;
  return true;
}

void RemoteValue::List(FieldList& f) const {
  std::visit([&](auto* kept) { f.Shared(key, kept); }, value);
}

bool RemoteRules::IsWebPage(std::string& text) {
  constexpr std::string_view scheme = "https://";
  auto isPlain = [](char c) { return c > ' ' && c < 127; };
  return text.empty() ||
         (text.size() > scheme.size() && text.starts_with(scheme) && std::ranges::all_of(text, isPlain));
}
