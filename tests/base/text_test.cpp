/*
 * Checks how text is counted, changed in case, read as numbers and filled into placeholders.
 * Lengths go by characters of UTF-8, not by bytes. The choice of a word form depends on
 * Culture::device, which is shared, so that test sets the plural rule before each fill and
 * restores the default at its end.
 */
#include "engine/base/text.h"
#include "engine/base/culture.h"

#include <gtest/gtest.h>

TEST(Text, CountsCharactersNotBytes) {
  EXPECT_EQ(TextLength("Бриг 海賊"), 7);
  EXPECT_EQ(TextPrefix("Бриг", 2), "Бр");
  EXPECT_EQ(TextPrefix("ab", 9), "ab");
  EXPECT_EQ(TextLength("a\xC0\xFF"), 3) << "broken bytes count one each";
  EXPECT_EQ(ToUpper("straße, čaj, ёлка, ÿ"), "STRAßE, ČAJ, ЁЛКА, ÿ");
  EXPECT_EQ(ToLower("ÀŽБ"), "àžб");
}

TEST(Text, ReadsWholeNumbersOnly) {
  EXPECT_EQ(ParseInt(" +12 "), 12);
  for (const char* bad : {"", "1x", "1.5", "99999999999", "--1", "+-1", "0x10"})
    EXPECT_FALSE(ParseInt(bad)) << bad;
  EXPECT_EQ(ParseFloat("-1.25e2"), -125.0f);
  EXPECT_EQ(ToText(0.1f), "0.1");
  // A float cannot hold 16777217, which is 2^24 + 1, so the literal itself is already 16777216.
  EXPECT_EQ(ParseFloat(ToText(16777217.0f)), 16777216.0f);
}

TEST(Text, PlaceholdersAreNoFormatStrings) {
  EXPECT_EQ(FillPlaceholder("{0} of {1}, 100 %s {", 1, "{1}"), "{0} of {1}, 100 %s {");
  // What was put in is not searched again, or the new "a" would be replaced without end.
  EXPECT_EQ(ReplaceAll("aaa", "a", "ba"), "bababa");
}

TEST(Text, WordsFollowTheirNumberAsEachLanguageWants) {
  struct Case {
    Plural plural;
    const char *text, *numbers, *words;
  };
  for (const Case& one : {
           Case{Plural::One, "{0:day/days}", "0|1|2|21|1.5|+1|1 001", "days|day|days|days|days|day|days"},
           {Plural::UpToOne, "{0:jour/jours}", "0|1|1,9|2|1 000", "jour|jour|jour|jours|jours"},
           {Plural::OneFewMany, "{0:день/дня/дней}", "0|1|-3|5|11|12|21|22|111|1 001|2,5",
            "дней|день|дня|дней|дней|дней|день|дня|дней|день|дня"},
           {Plural::None, "{0:日}", "1|2", "日|日"},
           {Plural::One, "{0:day/days}", "<color=#B02A20>1</color>|Anne", "day|days"},
       }) {
    // The rule decides, not the number alone: 21 takes the plural in English but the singular in
    // Russian, where 11 does not.
    Culture::device.plural = one.plural;
    List<std::string> numbers = Split(one.numbers, '|'), words = Split(one.words, '|');
    for (int i = 0; i < numbers.Count(); ++i)
      EXPECT_EQ(FillPlaceholder(one.text, 0, numbers[i]), words[i]) << numbers[i];
  }
  Culture::device = {};
  // Only index 1 is filled; everything for index 0 stays as it was, its word choice included.
  EXPECT_EQ(FillPlaceholder("{1} of {0} {0:ball/balls} {1:hits/hit}", 1, "1"),
            "1 of {0} {0:ball/balls} hits");
}
