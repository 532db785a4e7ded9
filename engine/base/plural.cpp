/*
 * Puts the right form of a word beside a number that is already written out as text. ChooseForms
 * finds the choices that belong to one placeholder and asks FormFor for the place of the form;
 * FormFor has Read turn the text back into a whole part and a fraction mark, then applies the rule
 * of the language.
 */
#include "engine/base/plural.h"

#include <algorithm>

#include "engine/base/culture.h"
#include "engine/base/list.h"
#include "engine/base/text.h"

namespace {

struct Count {
  long long whole = 0;
  bool isNumber = false, hasFraction = false;
};

bool IsDigit(char sign) { return sign >= '0' && sign <= '9'; }

// Behind the colour tags and the sign. Blanks part the thousands.
Count Read(std::string_view text) {
  // Once the number has reached this, further digits are dropped, so it stays below 10^13 and
  // cannot overflow.
  constexpr long long most = 1'000'000'000'000;
  while (text.starts_with('<')) text.remove_prefix(std::min(text.find('>'), text.size() - 1) + 1);
  if (text.starts_with('+') || text.starts_with('-')) text.remove_prefix(1);
  Count count;
  for (size_t i = 0; i < text.size(); ++i) {
    bool goesOn = i + 1 < text.size() && IsDigit(text[i + 1]);
    if (IsDigit(text[i])) {
      count.isNumber = true;
      if (count.whole < most) count.whole = count.whole * 10 + (text[i] - '0');
    } else if (text[i] != ' ' || !goesOn) {
      count.hasFraction = count.isNumber && goesOn && (text[i] == '.' || text[i] == ',');
      break;
    }
  }
  return count;
}

}  // namespace

int FormFor(Plural plural, std::string_view number) {
  const int last = FormsOf(plural) - 1;
  auto [whole, isNumber, hasFraction] = Read(number);
  if (!isNumber) return last;
  switch (plural) {
    case Plural::None:
      return 0;
    case Plural::One:
      return whole == 1 && !hasFraction ? 0 : last;
    case Plural::UpToOne:
      return whole < 2 ? 0 : last;
    case Plural::OneFewMany:
      break;
  }
  if (hasFraction) return 1;
  long long unit = whole % 10;
  // 112 / 10 % 10 is 1, so 112 takes the last form as 12 does; 22 has unit 2 and takes form 1.
  bool isTeen = whole / 10 % 10 == 1;
  if (isTeen || unit == 0 || unit > 4) return last;
  return unit == 1 ? 0 : 1;
}

std::string ChooseForms(std::string text, int placeholder, std::string_view number) {
  const std::string opening = "{" + ToText(placeholder) + ":";
  for (size_t at = 0; (at = text.find(opening, at)) != std::string::npos;) {
    size_t first = at + opening.size(), end = text.find('}', first);
    if (end == std::string::npos) break;
    List<std::string> forms = Split(std::string_view(text).substr(first, end - first), '/');
    // A text with too few forms falls back on its last one. Split returns at least one part, so
    // the index is not negative.
    const std::string& form = forms[std::min(FormFor(Culture::device.plural, number), forms.Count() - 1)];
    text.replace(at, end + 1 - at, form);
    at += form.size();
  }
  return text;
}
