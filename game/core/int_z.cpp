/*
 * Stores int_z counters as text with check lines, and teaches the field system to copy, compare,
 * print and read them. Save and ReadLines both rely on Witness, so they must agree on its formula
 * and on LineCount. The text form is for saves; JSON holds just the number.
 */
#include "game/core/int_z.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/core/int_z_field.h"

namespace {

constexpr int LineCount = 8;

// What the lines behind the number have to say for it to be believed.
int Witness(int value, int line) {
  // Unsigned arithmetic wraps without harm, and the shift by at least 1 keeps the result within a
  // positive int. Any change here makes existing saves fail their check, and Load then gives 0.
  return static_cast<int>(
      (static_cast<unsigned>(value) ^ 0x5bd1e995u * static_cast<unsigned>(line)) * 2654435761u >> line);
}

// None when the lines do not belong together.
std::optional<int> ReadLines(const List<std::string>& lines, int& at) {
  // Checked before anything is read, so `at` has not moved when this throws.
  if (lines.Count() < at + LineCount) throw FormatError("the text ends within a stored counter");
  int read[LineCount];
  for (int& number : read) {
    auto parsed = ParseInt(lines[at++]);
    if (!parsed) throw FormatError("\"" + lines[at - 1] + "\" is no number of a stored counter");
    number = *parsed;
  }
  // By now `at` is behind all eight lines, so even after a mismatch the next counter is read from
  // its proper place.
  for (int line = 1; line < LineCount; ++line)
    if (read[line] != Witness(read[0], line)) return {};
  return read[0];
}

class IntZType final : public ValueType {
  static int_z& Of(void* value) { return *static_cast<int_z*>(value); }
  static const int_z& Of(const void* value) { return *static_cast<const int_z*>(value); }

 public:
  // Copies of an object or a record count for themselves.
  void Copy(void* to, const void* from) const override { Of(to) = int_z(Of(from).Get()); }
  bool IsEqual(const void* a, const void* b) const override { return Of(a).Get() == Of(b).Get(); }
  std::string Print(const void* value) const override { return Of(value).ToString(); }
  void Parse(void* value, std::string_view text) const override {
    int number = 0;
    ValueTypeOf<int>().Parse(&number, text);
    Of(value).Set(number);
  }
  void Write(std::string& json, const void* value) const override { json += Of(value).ToString(); }
  void Read(void* value, const Json& json) const override { Of(value).Set(ToInt(json)); }
  void Mend(void* value, const Limits& limits) const override {
    int kept = limits.Keep(Of(value).Get());
    if (kept != Of(value).Get()) Of(value) = kept;
  }

 private:
  static int Rounded(double real) {
    // In the usual rounding mode halves go to the even number: 2.5 gives 2 and 3.5 gives 4. The
    // range is checked before the cast, which is undefined outside it; NaN fails both comparisons
    // and throws.
    double whole = std::nearbyint(real);
    if (whole >= INT32_MIN && whole <= INT32_MAX) return static_cast<int>(whole);
    throw OverflowError(ToText(real) + " is too large for a counter");
  }

  static int ToInt(const Json& json) {
    switch (json.GetKind()) {
      case Json::Kind::Null:
        return 0;
      case Json::Kind::Bool:
        return json.AsBool();
      case Json::Kind::Real:
        return Rounded(json.AsReal());
      case Json::Kind::Text: {
        int number = 0;
        ValueTypeOf<int>().Parse(&number, json.AsText());
        return number;
      }
      default:
        return json.AsInt();
    }
  }
};

}  // namespace

const ValueType& Values::Custom<int_z>::Get() {
  static const IntZType type;
  return type;
}

std::string int_z::ToString() const { return ToText(*value); }

void int_z::Save(std::string& text) const {
  text += ToString() + "\n";
  for (int line = 1; line < LineCount; ++line) text += ToText(Witness(*value, line)) + "\n";
}

void int_z::Load(const List<std::string>& lines, int& at) {
  std::optional<int> read = ReadLines(lines, at);
  if (!read) EngineLog::Error("int_z value is failed to load!");
  Set(read.value_or(0));
}

int int_z::LoadOldSave(const List<std::string>& lines, int& at) {
  // With 12 lines and `at` at 8, 16 would be needed: the counter becomes 0 and `at` stays 8.
  Set(lines.Count() < at + LineCount ? 0 : ReadLines(lines, at).value_or(0));
  return Get();
}
