/*
 * Takes UTF-8 texts apart and puts them together again, and turns numbers into text and back.
 * NextCharacter and AppendCharacter are the pair that decodes and encodes; length, prefix and
 * change of case are loops around them. The number functions go through std::from_chars and
 * std::to_chars, which ignore the locale. FillPlaceholder joins this with the choice of word
 * forms.
 */
#include "engine/base/text.h"

#include <charconv>
#include <cmath>

#include "engine/base/plural.h"

namespace {

template <class T>
std::optional<T> Parse(std::string_view text) {
  text = Trim(text);
  // from_chars refuses a plus, so "+5" loses it here. "+-5" keeps its plus and is therefore
  // refused.
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  T value{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // A number too large for T is an error too, as is anything left over behind the number: "12a"
  // gives nothing.
  if (error != std::errc() || end != text.data() + text.size() || text.empty()) return std::nullopt;
  if constexpr (std::is_floating_point_v<T>)
    if (!std::isfinite(value)) return std::nullopt;
  return value;
}

template <class T>
std::string Print(T value) {
  char buffer[64];
  return {buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr};
}

// Letters whose two cases lie a fixed distance apart, or beside each other.
char32_t ChangeCase(char32_t c, bool upper) {
  struct Range {
    char32_t first, last;  // of the lower case
    int distance;          // to the upper case
  };
  // The gaps are deliberate limits of the table: 0xF7 is a sign, and 0x3C2 has no capital 32
  // places below it, so both pass unchanged. 0x451 lies in the last range and becomes 0x451 - 80 =
  // 0x401.
  static constexpr Range ranges[] = {{'a', 'z', 32},     {0xE0, 0xF6, 32},   {0xF8, 0xFE, 32},
                                     {0x3B1, 0x3C1, 32}, {0x3C3, 0x3C9, 32}, {0x430, 0x44F, 32},
                                     {0x450, 0x45F, 80}};
  for (const Range& r : ranges) {
    if (upper && c >= r.first && c <= r.last) return c - r.distance;
    if (!upper && c >= r.first - r.distance && c <= r.last - r.distance) return c + r.distance;
  }
  bool evenIsUpper = (c >= 0x100 && c <= 0x137) || (c >= 0x14A && c <= 0x177) || (c >= 0x460 && c <= 0x481) ||
                     (c >= 0x48A && c <= 0x4BF);
  bool oddIsUpper = (c >= 0x139 && c <= 0x148) || (c >= 0x179 && c <= 0x17E);
  if (evenIsUpper || oddIsUpper) {
    // In the first group of ranges even means upper case, in the second odd does. 0x139 is odd and
    // so upper case there; its lower case is the next one, 0x13A.
    bool isUpper = (c % 2 == 0) == evenIsUpper;
    if (isUpper != upper) return upper ? c - 1 : c + 1;
  }
  return c;
}

std::string ChangeCase(std::string_view text, bool upper) {
  std::string result;
  result.reserve(text.size());
  while (!text.empty()) AppendCharacter(result, ChangeCase(NextCharacter(text), upper));
  return result;
}

}  // namespace

int TextLength(std::string_view text) {
  int length = 0;
  for (; !text.empty(); ++length) NextCharacter(text);
  return length;
}

// The result points into `text` and lives no longer than the characters there. A count beyond the
// end gives the whole text, a negative one nothing.
std::string_view TextPrefix(std::string_view text, int count) {
  std::string_view rest = text;
  for (int i = 0; i < count && !rest.empty(); ++i) NextCharacter(rest);
  return text.substr(0, text.size() - rest.size());
}

// `text` must not be empty, as its first byte is read at once.
char32_t NextCharacter(std::string_view& text) {
  auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
  unsigned char first = byte(0);
  size_t length = first < 0x80                    ? 1
                  : first >= 0xC2 && first < 0xE0 ? 2
                  : first >= 0xE0 && first < 0xF0 ? 3
                  : first >= 0xF0 && first < 0xF5 ? 4
                                                  : 0;
  // The mask keeps the payload of the first byte, five bits for a length of 2. C3 A9 gives 3, then
  // 3 << 6 | 0x29 = 0xE9.
  char32_t character = length == 1 ? first : first & (0x7F >> length);
  bool good = length != 0 && length <= text.size();
  for (size_t i = 1; good && i < length; ++i) {
    good = (byte(i) & 0xC0) == 0x80;
    character = character << 6 | (byte(i) & 0x3F);
  }
  // Refuses what a shorter sequence could have said, and the surrogates, which are no characters
  // in UTF-8.
  if (good && length == 3) good = character >= 0x800 && (character < 0xD800 || character > 0xDFFF);
  if (good && length == 4) good = character >= 0x10000 && character <= 0x10FFFF;
  // After a broken sequence one byte is skipped, not the whole announced length, so that a good
  // character right behind it is still read.
  text.remove_prefix(good ? length : 1);
  return good ? character : 0xFFFD;
}

void AppendCharacter(std::string& text, char32_t c) {
  auto tail = [&](int shift) { text += static_cast<char>(0x80 | (c >> shift & 0x3F)); };
  if (c < 0x80) {
    text += static_cast<char>(c);
  } else if (c < 0x800) {
    text += static_cast<char>(0xC0 | c >> 6), tail(0);
  } else if (c < 0x10000) {
    text += static_cast<char>(0xE0 | c >> 12), tail(6), tail(0);
  } else {
    text += static_cast<char>(0xF0 | c >> 18), tail(12), tail(6), tail(0);
  }
}

std::string ToUpper(std::string_view text) { return ChangeCase(text, true); }
std::string ToLower(std::string_view text) { return ChangeCase(text, false); }

std::string_view Trim(std::string_view text) {
  constexpr std::string_view blank = " \t\r\n";
  size_t first = text.find_first_not_of(blank);
  if (first == std::string_view::npos) return {};
  return text.substr(first, text.find_last_not_of(blank) - first + 1);
}

// There is one part more than there are separators, and empty parts are kept: "a//b" gives "a", ""
// and "b", and an empty text gives one empty part.
List<std::string> Split(std::string_view text, char separator) {
  List<std::string> parts;
  while (true) {
    size_t end = text.find(separator);
    parts.emplace_back(text.substr(0, end));
    if (end == std::string_view::npos) return parts;
    text.remove_prefix(end + 1);
  }
}

List<std::string> SplitLines(std::string_view text) {
  constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
  if (text.starts_with(byteOrderMark)) text.remove_prefix(byteOrderMark.size());
  List<std::string> lines = Split(text, '\n');
  for (std::string& line : lines) {
    // For a line of nothing but "\r" the search gives npos, and npos + 1 is 0, so the whole line
    // is erased.
    line.erase(line.find_last_not_of('\r') + 1);
    line.erase(0, line.find_first_not_of('\r'));
  }
  return lines;
}

std::string ReplaceAll(std::string text, std::string_view what, std::string_view with) {
  // An empty text is found at every position, and the loop below would not end.
  if (what.empty()) return text;
  // The search goes on behind what was put in, so replacing "a" by "aa" ends.
  for (size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += with.size())
    text.replace(at, what.size(), with);
  return text;
}

std::string FillPlaceholder(std::string text, int number, std::string_view value) {
  // The forms are chosen before the value goes in, so that a "{0:" within the value is not taken
  // for a choice.
  text = ChooseForms(std::move(text), number, value);
  return ReplaceAll(std::move(text), "{" + ToText(number) + "}", value);
}

std::optional<int> ParseInt(std::string_view text) { return Parse<int>(text); }
std::optional<long long> ParseLong(std::string_view text) { return Parse<long long>(text); }
std::optional<double> ParseDouble(std::string_view text) { return Parse<double>(text); }
std::optional<float> ParseFloat(std::string_view text) { return Parse<float>(text); }

std::string ToText(float value) { return Print(value); }
std::string ToText(double value) { return Print(value); }
std::string ToText(long long value) { return Print(value); }
