#include "engine/text/line_break.h"

#include <string_view>

namespace {

constexpr std::u32string_view neverFirst =
    U"!%),.:;?]}"
    U"»’”…‥‰′″℃、。々〉》」』】〕〗〟ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ・ーヽヾゝゞ〜！％），．"
    U"：；？］｝～";
constexpr std::u32string_view neverLast = U"([{«‘“〈《「『【〔〖〝（［｛￥＄";

bool IsOneOf(std::u32string_view signs, char32_t character) { return signs.find(character) != signs.npos; }

// Written without blanks: a line may end behind any of them.
bool StandsAlone(char32_t c) {
  return (c >= 0x2E80 && c <= 0x9FFF) || (c >= 0xF900 && c <= 0xFAFF) || (c >= 0xFF00 && c <= 0xFF9F) ||
         (c >= 0x20000 && c <= 0x3FFFF);
}

// In these Japanese writes foreign words, and a line that ends within one is hard to read.
bool IsKatakana(char32_t c) { return c >= 0x30A1 && c <= 0x30FE && c != U'・'; }

// "-5" and "10-20" hold together.
bool DividesWords(char32_t left, char32_t right) {
  bool isHyphen = left == '-' || left == U'‐';
  return (isHyphen || IsDash(left)) && (right > 0xBF || (right >= 'A' && right <= 'z'));
}

}  // namespace

bool IsBlank(char32_t c) { return c == ' ' || c == '\t' || c == 0x3000; }

bool IsDash(char32_t c) { return c == U'–' || c == U'—'; }

bool MayBreakBetween(char32_t left, char32_t right) {
  if (IsBlank(right) || IsOneOf(neverFirst, right) || IsOneOf(neverLast, left)) return false;
  if (IsKatakana(left) && IsKatakana(right)) return false;
  return IsBlank(left) || StandsAlone(left) || StandsAlone(right) || DividesWords(left, right);
}
