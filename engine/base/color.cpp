/*
 * Reads and writes colours as text. Parsing tries a table of names first, then hash notation with
 * six or eight hex digits. Printing gives hash notation in capitals and no names, so "green" comes
 * back as "#008000".
 */
#include <algorithm>
#include <charconv>
#include <string>

#include "engine/base/math.h"
#include "engine/base/text.h"

namespace {

struct Known {
  std::string_view name;
  Color color;
};

constexpr Known known[] = {
    {"white", {1, 1, 1, 1}},        {"black", {0, 0, 0, 1}},          {"clear", {0, 0, 0, 0}},
    {"red", {1, 0, 0, 1}},          {"green", {0, 0.5f, 0, 1}},       {"lime", {0, 1, 0, 1}},
    {"blue", {0, 0, 1, 1}},         {"yellow", {1, 1, 0, 1}},         {"orange", {1, 0.647f, 0, 1}},
    {"grey", {0.5f, 0.5f, 0.5f, 1}}, {"gray", {0.5f, 0.5f, 0.5f, 1}}, {"cyan", {0, 1, 1, 1}},
    {"magenta", {1, 0, 1, 1}},      {"brown", {0.647f, 0.165f, 0.165f, 1}}, {"purple", {0.5f, 0, 0.5f, 1}},
};

}  // namespace

std::optional<Color> ParseColor(std::string_view text) {
  text = Trim(text);
  for (const Known& one : known)
    if (one.name == text) return one.color;
  if (text.empty() || text[0] != '#' || (text.size() != 7 && text.size() != 9)) return std::nullopt;
  // Alpha stays 1 when only six digits follow the sign. Below, i runs 1, 3, 5, 7, so i / 2 picks
  // parts 0 to 3.
  float parts[4] = {0, 0, 0, 1};
  for (size_t i = 1; i < text.size(); i += 2) {
    unsigned value = 0;
    const char* end = text.data() + i + 2;
    // Comparing with end refuses half-read pairs: in "1G" the reading stops behind the 1.
    if (auto [at, error] = std::from_chars(text.data() + i, end, value, 16); error != std::errc() || at != end) return std::nullopt;
    parts[i / 2] = static_cast<float>(value) / 255;
  }
  return Color{parts[0], parts[1], parts[2], parts[3]};
}

std::string PrintColor(const Color& color) {
  std::string text = "#";
  for (float part : {color.r, color.g, color.b, color.a}) {
    constexpr char digits[] = "0123456789ABCDEF";
    // 0.5 becomes 127.5, rounds to 128 and prints as "80".
    int value = RoundEven(Clamp01(part) * 255);
    text += digits[value / 16], text += digits[value % 16];
  }
  // The text has nine characters here, so a final "FF" is an opaque alpha and not blue.
  return text.ends_with("FF") ? text.substr(0, 7) : text;
}
