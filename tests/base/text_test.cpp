#include "engine/base/text.h"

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
  for (const char* bad : {"", "1x", "1.5", "99999999999", "--1", "+-1", "0x10"}) EXPECT_FALSE(ParseInt(bad)) << bad;
  EXPECT_EQ(ParseFloat("-1.25e2"), -125.0f);
  EXPECT_EQ(ToText(0.1f), "0.1");
  EXPECT_EQ(ParseFloat(ToText(16777217.0f)), 16777216.0f);
}

TEST(Text, PlaceholdersAreNoFormatStrings) {
  EXPECT_EQ(FillPlaceholder("{0} of {1}, 100 %s {", 1, "{1}"), "{0} of {1}, 100 %s {");
  EXPECT_EQ(ReplaceAll("aaa", "a", "ba"), "bababa");
}
