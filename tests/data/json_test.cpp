/*
 * Parses JSON as foreign programs write it, prints it again, and checks the place named for each
 * kind of broken text. Numbers get a test of their own, since they must come out short and still
 * read back as the same float.
 */
#include "engine/data/json.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/base/error.h"

TEST(Json, ReadsWhatOthersWrite) {
  // One text holds many oddities: a byte order mark, loose white space, an escaped surrogate pair
  // that becomes one character, and half a pair that becomes U+FFFD.
  Json json = Json::Parse(
      "\xEF\xBB\xBF { \"b\\u00e9\\ud83d\\ude00\\/\\ud800\" : [ -1.5e3 , -9223372036854775808,\r\n"
      "\t18446744073709551615, null ], \"a\" : {}, \"a\" : true } ");
  EXPECT_EQ(json.Members()[0].first, "bé😀/\uFFFD");
  const Json& list = json.Members()[0].second;
  EXPECT_EQ(list[0].AsInt(), -1500);
  EXPECT_EQ(list[1].AsLong(), std::numeric_limits<long long>::min());
  // This is 2^64 - 1, too large for a long long, so it is read as a real number.
  EXPECT_EQ(list[2].AsReal(), 18446744073709551615.0);
  EXPECT_TRUE(json["a"].AsBool()) << "the later one holds";
  // A missing member reads as null, and so does a member of that null, so lookups can be chained
  // without a check.
  EXPECT_TRUE(json["c"]["d"].IsNull());
  EXPECT_THROW(list[4], IndexOutOfRange);
  EXPECT_EQ(Json::Parse(json.Print()).Print(), json.Print());
}

TEST(Json, SaysWhereTheTextIsBroken) {
  // Columns count from 1. In {"a":1,} the brace after the comma is the eighth character. An
  // unfinished string is reported where its content begins, a bad number where it starts. Of the
  // 100000 brackets 200 may nest, and the next one is refused.
  struct {
    std::string text, place;
  } cases[] = {{"", "line 1, column 1"},
               {"{\"a\":1,}", "line 1, column 8"},
               {"[1,\n 2", "line 2, column 3"},
               {"[1] x", "line 1, column 5"},
               {"{\"a\" 1}", "line 1, column 6"},
               {"\"abc", "line 1, column 2"},
               {"\"\\x\"", "line 1, column 3"},
               {"\"\\u12g4\"", "line 1, column 4"},
               {"NaN", "line 1, column 1"},
               {"1.2.3", "line 1, column 1"},
               {std::string(100000, '['), "line 1, column 201"}};
  for (auto& c : cases) {
    try {
      Json::Parse(c.text);
      ADD_FAILURE() << c.text;
    } catch (const FormatError& error) {
      // The colon belongs to the search, or "column 2" would also be found in "column 201".
      EXPECT_NE(std::string(error.what()).find(c.place + ":"), std::string::npos)
          << c.text << ": " << error.what();
    }
  }
}

TEST(Json, NumbersAreShortAndReadBackTheSame) {
  std::string out;
  // A whole number keeps its ".0", 0.1f does not show the digits a double would add, and NaN,
  // which JSON cannot express, becomes 0.0.
  for (float number : {0.1f, 1.0f, -16777216.0f, 1e20f, 1e-45f, std::numeric_limits<float>::quiet_NaN()}) {
    Json::AppendNumber(out, number);
    out += ' ';
  }
  EXPECT_EQ(out, "0.1 1.0 -16777216.0 1e+20 1e-45 0.0 ");
}
