/*
 * Parses JSON text into a tree of Json values, prints such a tree, and gives typed access to it.
 * JsonReader goes through the text once with a single position, and its methods call each other
 * for nested values; the first mistake throws a FormatError with line and column. Append walks the
 * tree the same way to print it. The As methods throw when a value is of another kind, while
 * looking up a missing member gives null.
 */
#include "engine/data/json.h"

#include <charconv>
#include <cmath>
#include <limits>

#include "engine/base/error.h"
#include "engine/base/text.h"

class JsonReader {
 public:
  explicit JsonReader(std::string_view text) : text(text) {
    // A byte order mark in front of the text is skipped.
    if (text.substr(0, 3) == "\xEF\xBB\xBF") at = 3;
  }

  Json ReadAll() {
    Json value = Value();
    Blank();
    // Only blanks may follow the value: "1 2" fails at the 2.
    if (at != text.size()) Fail("the end");
    return value;
  }

 private:
  static constexpr int MaxDepth = 200;

  [[noreturn]] void Fail(const char* wanted) const {
    // Counted only when something fails. Both numbers start at 1, and a column is a byte, not a
    // character.
    size_t line = 1, column = 1;
    for (size_t i = 0; i < at && i < text.size(); ++i) {
      ++column;
      if (text[i] == '\n') ++line, column = 1;
    }
    throw FormatError("JSON line " + std::to_string(line) + ", column " + std::to_string(column) + ": " + wanted + " was expected");
  }

  void Blank() {
    while (at < text.size() && (text[at] == ' ' || text[at] == '\n' || text[at] == '\t' || text[at] == '\r')) ++at;
  }
  bool Take(char c) {
    // Blanks are skipped even if the sign is not there, which does no harm because they mean
    // nothing between values.
    Blank();
    if (at >= text.size() || text[at] != c) return false;
    ++at;
    return true;
  }
  bool TakeWord(std::string_view word) {
    // Skips no blanks, so that it can also look for the second half of a pair inside a text.
    if (text.substr(at, word.size()) != word) return false;
    at += word.size();
    return true;
  }

  Json Value() {
    Blank();
    if (at >= text.size()) Fail("a value");
    // Keeps hostile or broken nesting from using up the stack. Depth counts the open lists and
    // records, so the 200th may be there but must be empty.
    if (depth == MaxDepth) Fail("less nesting");
    switch (text[at]) {
      case '{': return Record();
      case '[': return ItemList();
      case '"': return Json(Text());
      case 't': if (TakeWord("true")) return Json(true); break;
      case 'f': if (TakeWord("false")) return Json(false); break;
      case 'n': if (TakeWord("null")) return Json(); break;
      default: return Number();
    }
    Fail("a value");
  }

  Json Record() {
    ++at, ++depth;
    Json record = Json::NewRecord();
    // The empty record is settled first. After a comma a member has to follow, so {"a":1,} fails.
    if (!Take('}')) {
      do {
        Blank();
        if (at >= text.size() || text[at] != '"') Fail("a member's name");
        std::string name = Text();
        if (!Take(':')) Fail("':'");
        // A name that comes twice is kept twice; Find picks the later one.
        record.members.emplace_back(std::move(name), Value());
      } while (Take(','));
      if (!Take('}')) Fail("',' or '}'");
    }
    --depth;
    return record;
  }

  Json ItemList() {
    ++at, ++depth;
    Json list = Json::NewList();
    if (!Take(']')) {
      do list.Add(Value());
      while (Take(','));
      if (!Take(']')) Fail("',' or ']'");
    }
    --depth;
    return list;
  }

  Json Number() {
    size_t end = text.find_first_not_of("+-.0123456789eE", at);
    // The span is cut generously; from_chars must then use all of it, so that "1-2" is refused.
    std::string_view digits = text.substr(at, end == std::string_view::npos ? end : end - at);
    const char* last = digits.data() + digits.size();
    long long whole;
    auto [wholeEnd, wholeError] = std::from_chars(digits.data(), last, whole);
    // Whole numbers stay exact as long long. "12.0", "1e3" and whole numbers too large for that
    // type are read as real numbers below.
    if (!digits.empty() && wholeError == std::errc() && wholeEnd == last) return at += digits.size(), Json(whole);
    double real;
    auto [realEnd, realError] = std::from_chars(digits.data(), last, real);
    if (digits.empty() || realError != std::errc() || realEnd != last) Fail("a value");
    // The position moves only after success, so Fail points at the beginning of the number.
    return at += digits.size(), Json(real);
  }

  std::string Text() {
    std::string result;
    // Starts on the opening quote. Everything up to the next quote or backslash is copied in one
    // piece; a text that ends before its closing quote leaves the loop and fails.
    for (++at; at < text.size();) {
      size_t end = text.find_first_of("\"\\", at);
      if (end == std::string_view::npos) break;
      result.append(text, at, end - at);
      at = end + 1;
      if (text[end] == '"') return result;
      if (at < text.size()) Escape(result);
    }
    Fail("'\"'");
  }

  void Escape(std::string& result) {
    // The two strings belong together by position: 'n' is at index 5 of the first, and the line
    // feed at index 5 of the second.
    static constexpr std::string_view signs = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
    char sign = text[at++];
    if (size_t i = signs.find(sign); i != std::string_view::npos) {
      result += meanings[i];
      return;
    }
    // Steps back so that the message points at the wrong sign.
    if (sign != 'u') --at, Fail("an escape sign");
    char32_t c = Hex();
    if (c >= 0xD800 && c < 0xDC00 && TakeWord("\\u")) {
      char32_t low = Hex();
      // Two halves make one character: D83D and DE00 give 0x10000 + (0x3D << 10) + 0x200 =
      // 0x1F600. If the second escape is no low half, one U+FFFD stands for both.
      c = low >= 0xDC00 && low < 0xE000 ? 0x10000 + ((c - 0xD800) << 10) + (low - 0xDC00) : 0xFFFD;
    }
    // A half without its partner is no character and becomes U+FFFD.
    AppendCharacter(result, c >= 0xD800 && c < 0xE000 ? 0xFFFD : c);
  }

  char32_t Hex() {
    unsigned value = 0;
    std::string_view digits = text.substr(at, 4);
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    // from_chars stops at the first sign that is no digit, so both the length and the end have to
    // be checked.
    if (digits.size() != 4 || error != std::errc() || end != digits.data() + 4) Fail("four hexadecimal digits");
    at += 4;
    return value;
  }

  std::string_view text;
  size_t at = 0;
  int depth = 0;
};

namespace {

template <class T>
void AppendReal(std::string& out, T value) {
  // JSON has no word for these.
  if (!std::isfinite(value)) value = 0;
  char buffer[64];
  // Writes the shortest digits that read back as the same value of type T.
  char* end = std::to_chars(buffer, buffer + sizeof buffer, value).ptr;
  std::string_view digits(buffer, end - buffer);
  out += digits;
  // So that it reads back as a real number.
  if (digits.find_first_of(".e") == std::string_view::npos) out += ".0";
}

[[noreturn]] void FailKind(const char* wanted) { throw FormatError(std::string("JSON: ") + wanted + " was expected"); }

}  // namespace

Json Json::Parse(std::string_view text) { return JsonReader(text).ReadAll(); }

std::string Json::Print() const {
  std::string out;
  Append(out);
  return out;
}

void Json::Append(std::string& out) const {
  switch (kind) {
    case Kind::Null: out += "null"; break;
    // A Bool keeps its value in `whole`.
    case Kind::Bool: out += whole ? "true" : "false"; break;
    case Kind::Int: out += std::to_string(whole); break;
    case Kind::Real: AppendNumber(out, real); break;
    case Kind::Text: AppendText(out, text); break;
    case Kind::List: {
      out += '[';
      for (const Json& item : items) {
        // Compares addresses, not values: each item but the first gets a comma before it.
        if (&item != &items.front()) out += ',';
        item.Append(out);
      }
      out += ']';
      break;
    }
    case Kind::Record: {
      out += '{';
      for (const Member& member : members) {
        if (&member != &members.front()) out += ',';
        AppendText(out, member.first);
        out += ':';
        member.second.Append(out);
      }
      out += '}';
      break;
    }
  }
}

bool Json::AsBool() const {
  if (kind != Kind::Bool) FailKind("true or false");
  return whole;
}

long long Json::AsLong() const {
  if (kind == Kind::Int) return whole;
  // Within these bounds every whole number of a real one is exact.
  if (kind == Kind::Real && std::fabs(real) < 9e15 && real == std::trunc(real)) return static_cast<long long>(real);
  FailKind("a whole number");
}

int Json::AsInt() const {
  long long value = AsLong();
  // Checked before the cast: 3000000000 throws and does not turn into a negative number.
  if (value < std::numeric_limits<int>::min() || value > std::numeric_limits<int>::max()) throw OverflowError("JSON: " + std::to_string(value) + " does not fit an int");
  return static_cast<int>(value);
}

double Json::AsReal() const {
  if (!IsNumber()) FailKind("a number");
  // A whole number beyond 2^53 may be rounded here.
  return kind == Kind::Int ? static_cast<double>(whole) : real;
}

const std::string& Json::AsText() const {
  if (kind != Kind::Text) FailKind("a text");
  return text;
}

const Json& Json::operator[](int index) const {
  if (index < 0 || static_cast<size_t>(index) >= items.size()) ThrowIndexOutOfRange(index, static_cast<long>(items.size()));
  return items[static_cast<size_t>(index)];
}

const Json* Json::Find(std::string_view name) const {
  // Where a text names a member twice, the later one holds.
  for (auto member = members.rbegin(); member != members.rend(); ++member)
    if (member->first == name) return &member->second;
  return nullptr;
}

const Json& Json::operator[](std::string_view name) const {
  // Shared by all lookups that find nothing, so the reference stays valid. Whoever must tell a
  // missing member from one that is null uses Find.
  static const Json null;
  const Json* found = Find(name);
  return found ? *found : null;
}

void Json::Set(std::string_view name, Json value) {
  for (Member& member : members)
    if (member.first == name) {
      member.second = std::move(value);
      return;
    }
  // A new name goes to the end, and Append prints the members in this order.
  members.emplace_back(name, std::move(value));
}

void Json::Remove(std::string_view name) {
  // Removes every member of this name; otherwise an earlier one would show up in Find again.
  std::erase_if(members, [&](const Member& member) { return member.first == name; });
}

void Json::AppendText(std::string& out, std::string_view text) {
  out += '"';
  for (char c : text) {
    if (c == '"' || c == '\\') {
      out += '\\', out += c;
    } else if (static_cast<unsigned char>(c) >= 0x20) {
      out += c;
    } else if (c == '\n') {
      out += "\\n";
    } else if (c == '\r') {
      out += "\\r";
    } else if (c == '\t') {
      out += "\\t";
    } else {
      static constexpr char digits[] = "0123456789abcdef";
      out += "\\u00", out += digits[c >> 4], out += digits[c & 15];
    }
  }
  out += '"';
}

void Json::AppendNumber(std::string& out, double value) { AppendReal(out, value); }
// Not passed on as a double: 0.1f prints as 0.1 here, but as 0.10000000149011612 once it is
// widened.
void Json::AppendNumber(std::string& out, float value) { AppendReal(out, value); }
