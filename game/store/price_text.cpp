/*
 * Turns amounts from a shop into products with a price text, and drops the fraction from large
 * prices. Both work on the text itself, so signs of currency and grouping are kept.
 */
#include "game/store/price_text.h"

#include <algorithm>

#include "engine/base/text.h"

static bool IsDigit(char sign) { return sign >= '0' && sign <= '9'; }

// Whatever stands between the groups of digits stays there.
static std::string IncrementGroupedNumber(std::string number) {
  // Carries from the right: "1,299" becomes "1,300". If all digits were 9, a 1 goes in front:
  // "999" becomes "1000".
  for (size_t i = number.size(); i-- > 0;) {
    if (!IsDigit(number[i])) continue;
    if (number[i] != '9') return ++number[i], number;
    number[i] = '0';
  }
  return "1" + number;
}

std::string RoundPriceIfLarge(const std::string& price) {
  constexpr const char* digits = "0123456789";
  size_t first = price.find_first_of(digits);
  if (first == std::string::npos) return price;
  size_t end = price.find_last_of(digits) + 1;
  std::string number = price.substr(first, end - first);

  size_t point = number.find_last_of(".,");
  if (point == std::string::npos) return price;
  std::string whole = number.substr(0, point), fraction = number.substr(point + 1);
  bool isFraction = fraction.size() <= 2 && std::ranges::all_of(fraction, IsDigit);
  // "1,299.50 $" becomes "1,300 $", while "12.99" has too few whole digits. In "1,299" three
  // digits follow the comma, so it is taken for grouping.
  if (!isFraction || std::ranges::count_if(whole, IsDigit) < 3) return price;
  // The fraction is not empty, since the number was cut to end in a digit.
  if (fraction[0] >= '5') whole = IncrementGroupedNumber(whole);
  return price.substr(0, first) + whole + price.substr(end);
}

std::optional<Store::Product> ReadPrice(std::string amount, const std::string& currency) {
  std::optional<double> number = ParseDouble(ReplaceAll(amount, ",", "."));
  // Written as a negation so that NaN is refused too.
  if (!number || !(*number > 0) || currency.empty()) return {};
  if (amount.ends_with(".00")) amount.resize(amount.size() - 3);
  return Store::Product{amount + " " + currency, *number, currency};
}
