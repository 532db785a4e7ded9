/*
 * Checks a whole number whose copies share one counter: writing through one copy shows in the
 * others, while assigning a computed value parts them. The rest covers its JSON form, the copying
 * of content and the text form in saves.
 */
#include "game/core/int_z.h"

#include <gtest/gtest.h>

#include "engine/base/text.h"
#include "game/core/int_z_field.h"

namespace {

struct Purse {
  int_z gold = 5;
  List<int_z> counts;

  static void Fields(FieldList& f) {
    f.Game("gold", &Purse::gold);
    f.Game("counts", &Purse::counts);
  }
};

}  // namespace

TEST(IntZ, IsSharedUntilItIsComputedAnew) {
  int_z a = 3, b = a;
  b.Set(7);
  EXPECT_EQ(a, 7);
  a = a + 1;
  EXPECT_EQ(a, 8);
  EXPECT_EQ(b, 7);
  // 7 + 2147483647 is 2147483654, which wraps round by 2 to the 32nd to -2147483642.
  b.Add(2147483647);
  EXPECT_EQ(b, -2147483642);
}

TEST(IntZ, IsAPlainNumberInJson) {
  Purse purse;
  int_z holder = purse.gold;
  // Fractions round to the nearest number and halves to the even one, so 12.5 and 11.5 both give
  // 12. True counts as 1 and null as 0.
  FromJson(purse, Json::Parse(R"({"gold":12,"counts":[12.5,"12",true,null,11.5]})"));
  EXPECT_EQ(holder, 12) << "reading keeps the counter that others hold";
  EXPECT_EQ(ToJson(purse), R"({"gold":12,"counts":[12,12,1,0,12]})");
  // Wrapped to 32 bits this would quietly become 0, so it has to be refused.
  EXPECT_THROW(FromJson(purse, Json::Parse(R"({"gold":4294967296})")), GameError);
  EXPECT_THROW(FromJson(purse, Json::Parse(R"({"gold":1e300})")), GameError);
}

TEST(IntZ, CopiesOfContentCountForThemselves) {
  Purse purse{.counts = {1, 2}}, copy;
  ValueTypeOf<Purse>().Copy(&copy, &purse);
  copy.gold.Set(9);
  copy.counts[1].Set(9);
  EXPECT_EQ(ToJson(purse), R"({"gold":5,"counts":[1,2]})");
}

TEST(IntZ, TextSavesReadBackOrAreNothing) {
  std::string text;
  for (int value : {0, -5, 2147483647}) int_z(value).Save(text);
  List<std::string> lines = Split(text, '\n');
  int at = 0;
  int_z value;
  for (int expected : {0, -5, 2147483647}) {
    value.Load(lines, at);
    EXPECT_EQ(value, expected);
  }
  EXPECT_THROW(value.Load(lines, at), FormatError) << "a save that is cut off";
  EXPECT_EQ(value.LoadOldSave(lines, at), 0);
  EXPECT_EQ(at, 24) << "too few lines are not touched";
  // A saved number takes 8 lines, so the second one, -5, begins here.
  at = 8;
  EXPECT_EQ(value.LoadOldSave(lines, at), -5);
  lines[0] = "1000000";
  at = 0;
  value.Load(lines, at);
  EXPECT_EQ(value, 0);
  lines[3] = "x";
  at = 0;
  EXPECT_THROW(value.Load(lines, at), FormatError);
}
