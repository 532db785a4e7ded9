/*
 * Pins down how dates and spans are written, read, stored, calculated and moved between time
 * zones. Many cases stand in tables and are run in both directions, so that printing and parsing,
 * or ToLocal and ToUtc, check each other. The zone comes from Clock::Set or from the TZ variable,
 * and a set clock moves on with FrameClock. All of these belong to the whole process, so the
 * fixture puts them back after each of its tests.
 */
#include "engine/base/date.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "engine/base/error.h"
#include "engine/base/time.h"

namespace {

using Kind = Date::Kind;

class DateTest : public testing::Test {
 protected:
  ~DateTest() override {
    Clock::Reset();
    FrameClock::Reset();
    // The C library keeps the zone it has read, so tzset has to follow each change of the
    // variable.
    unsetenv("TZ");
    tzset();
  }

  static void SetZone(const char* zone) {
    setenv("TZ", zone, 1);
    tzset();
  }
};

// Central Europe, without the machine's own tables.
constexpr char Berlin[] = "CET-1CEST,M3.5.0,M10.5.0/3";
// POSIX counts offsets westward: EST5 is five hours behind UTC. Summer time runs from the second
// Sunday of March to the first of November, changing at two o'clock, the default hour.
constexpr char NewYork[] = "EST5EDT,M3.2.0,M11.1.0";

}  // namespace

TEST_F(DateTest, TextsHoldTimeAndKind) {
  Clock::Set(Date(), TimeSpan::FromMinutes(-210));
  // A tick is a ten-millionth of a second: 1'200'000 of them print as .12, without trailing zeros,
  // and 9'999'999 fill all seven digits.
  struct {
    Date date;
    const char* text;
  } cases[] = {
      {Date(), "0001-01-01T00:00:00"},
      {Date(2024, 2, 29, 23, 59, 58, Kind::Utc), "2024-02-29T23:59:58Z"},
      {Date(2030, 5, 1, 12, 0, 0, Kind::Local), "2030-05-01T12:00:00-03:30"},
      {Date(2030, 5, 1) + TimeSpan(1'200'000), "2030-05-01T00:00:00.12"},
      {Date(9999, 12, 31, 23, 59, 59, Kind::Utc) + TimeSpan(9'999'999), "9999-12-31T23:59:59.9999999Z"}};
  for (auto& c : cases) {
    EXPECT_EQ(c.date.Print(), c.text);
    auto read = Date::Parse(c.text);
    ASSERT_TRUE(read) << c.text;
    EXPECT_EQ(*read, c.date) << c.text;
    EXPECT_EQ(read->GetKind(), c.date.GetKind()) << c.text;
    Date stored = Date::FromStored(c.date.ToStored());
    EXPECT_EQ(stored, c.date) << c.text;
    EXPECT_EQ(stored.GetKind(), c.date.GetKind()) << c.text;
  }
  // Noon at +02:00 is 10:00 UTC, and the clock's offset of -210 minutes makes that 06:30.
  EXPECT_EQ(Date::Parse("2030-05-01T12:00:00+02:00"), Date(2030, 5, 1, 6, 30)) << "from another zone";
  for (const char* bad :
       {"", "2030-02-30T00:00:00Z", "2030-05-01T24:00:00", "2030-05-01T12:00:00.", "2030-05-01 12:00:00",
        "2030-05-01T12:00:00Zx", "2030-05-01T12:00:00+2", "10000-01-01T00:00:00"})
    EXPECT_FALSE(Date::Parse(bad)) << bad;
}

TEST_F(DateTest, AStoredMomentOfUtcHasItsMarkInBit62) {
  // From year 1 to 1970 there are 719162 days of 864'000'000'000 ticks. Even the ticks of the year
  // 9999 stay below bit 62, so the mark never mixes with them.
  EXPECT_EQ(Date(1970, 1, 1, 0, 0, 0, Kind::Utc).ToStored(), 621355968000000000LL + (1LL << 62));
}

TEST_F(DateTest, PatternsAreReadStrictly) {
  EXPECT_EQ(Date(2030, 5, 1, 9, 8, 7).Print("yyyy-MM-dd-HH-mm-ss"), "2030-05-01-09-08-07");
  EXPECT_EQ(Date(2030, 5, 1, 9, 8, 7).Print("d.M.yyyy H:m:s"), "1.5.2030 9:8:7");
  // An empty date means that the text must be refused. Doubled letters want two digits, so MM
  // refuses "5", while a single M takes both "5" and "12".
  struct {
    const char *text, *pattern;
    std::optional<Date> date;
  } cases[] = {{"2030-05-01-09-08-07", "yyyy-MM-dd-HH-mm-ss", Date(2030, 5, 1, 9, 8, 7)},
               {"2030-5-01-09-08-07", "yyyy-MM-dd-HH-mm-ss", {}},
               {"2030.05.01.09.08.07", "yyyy-MM-dd-HH-mm-ss", {}},
               {"2030-05-01-09-08-07 ", "yyyy-MM-dd-HH-mm-ss", {}},
               {"Settings", "yyyy-MM-dd-HH-mm-ss", {}},
               {"1.12.2030 08:00:00", "d.M.yyyy H:m:s", Date(2030, 12, 1, 8)},
               {"31.4.2030 8:0:0", "d.M.yyyy H:m:s", {}},
               {"1.5.2030", "d.M.yyyy H:m:s", {}}};
  for (auto& c : cases) EXPECT_EQ(Date::Parse(c.text, c.pattern), c.date) << c.text;
}

TEST_F(DateTest, TheCalendarIsRight) {
  // An hour and a half after 23:00 leads into the leap day, a Thursday, which is 4 when Sunday is
  // 0.
  Date date(2024, 2, 28, 23, 0, 0, Kind::Utc);
  date += TimeSpan::FromHours(1.5);
  EXPECT_EQ(date.Print(), "2024-02-29T00:30:00Z");
  EXPECT_EQ(date.DayOfWeek(), 4);
  EXPECT_EQ(Date(2030, 5, 5).DayOfWeek(), 0) << "a Sunday";
  EXPECT_EQ(date.Midnight(), Date(2024, 2, 29));
  EXPECT_EQ(Date(2030, 1, 1) - Date(2029, 1, 1), TimeSpan::FromDays(365));
  // Date() is the first moment of the calendar, so one tick less must throw, as must ten million
  // days more, which end far beyond the year 9999.
  EXPECT_THROW(Date() - TimeSpan(1), OverflowError);
  EXPECT_THROW(Date(1900, 1, 1) + TimeSpan::FromDays(1e7), OverflowError);
  EXPECT_THROW(Date(2030, 2, 29), OverflowError);
}

TEST_F(DateTest, SummerTimeIsKnownOnBothSidesOfItsChange) {
  struct {
    const char* zone;
    // Berlin jumps from 2:00 to 3:00 at 01:00 UTC, so 0:59 UTC is 1:59 there and a minute later it
    // is 3:00. The autumn cases keep clear of the hour that occurs twice, which has no single way
    // back to UTC.
    Date utc, local;
  } cases[] = {{Berlin, {2030, 3, 31, 0, 59}, {2030, 3, 31, 1, 59}},
               {Berlin, {2030, 3, 31, 1, 0}, {2030, 3, 31, 3, 0}},
               {Berlin, {2030, 10, 26, 23, 0}, {2030, 10, 27, 1, 0}},
               {Berlin, {2030, 10, 27, 2, 0}, {2030, 10, 27, 3, 0}},
               {NewYork, {2030, 3, 10, 6, 59}, {2030, 3, 10, 1, 59}},
               {NewYork, {2030, 3, 10, 7, 0}, {2030, 3, 10, 3, 0}},
               {NewYork, {2030, 11, 3, 4, 0}, {2030, 11, 3, 0, 0}},
               {NewYork, {2030, 11, 3, 7, 0}, {2030, 11, 3, 2, 0}}};
  for (auto& c : cases) {
    SetZone(c.zone);
    EXPECT_EQ(c.utc.ToLocal(), c.local) << c.zone << " " << c.utc.Print();
    EXPECT_EQ(c.local.ToUtc(), c.utc) << c.zone << " " << c.local.Print();
  }
  EXPECT_EQ(Date().ToUtc().ToLocal().ToUtc(), Date().ToUtc()) << "the ends of the calendar hold";
}

TEST_F(DateTest, ASetClockMovesWithTheFrames) {
  Clock::Set(Date(2030, 5, 1, 12), TimeSpan::FromHours(2));
  FrameClock::BeginFrame(90);
  EXPECT_EQ(Clock::UtcNow().Print(), "2030-05-01T12:01:30Z");
  EXPECT_EQ(Clock::Now().Print(), "2030-05-01T14:01:30+02:00");
  Clock::Reset();
  // Two seconds allow for the gap between the readings and for the whole seconds of std::time.
  EXPECT_NEAR((Clock::UtcNow() - Date(1970, 1, 1)).TotalSeconds(), static_cast<double>(std::time(nullptr)),
              2);
}

TEST(TimeSpan, TextsHoldAllTicks) {
  // Unlike a Date, a span writes its fraction with seven digits or not at all: a quarter second is
  // .2500000. Days come before a point, so 25.5 hours are 1.01:30:00.
  struct {
    TimeSpan span;
    const char* text;
  } cases[] = {{TimeSpan(), "00:00:00"},
               {TimeSpan::FromHours(25.5), "1.01:30:00"},
               {TimeSpan(5), "00:00:00.0000005"},
               {TimeSpan::FromSeconds(-61.25), "-00:01:01.2500000"},
               {TimeSpan::FromDays(9'999'999), "9999999.00:00:00"}};
  for (auto& c : cases) {
    EXPECT_EQ(c.span.Print(), c.text);
    EXPECT_EQ(TimeSpan::Parse(c.text), c.span);
  }
  for (const char* bad :
       {"", "12", "1:2", "1.1", "24:00:00", "00:60:00", "00:00:00.", "99999999.00:00:00", "1,5"})
    EXPECT_FALSE(TimeSpan::Parse(bad)) << bad;
  EXPECT_THROW(TimeSpan::FromSeconds(1e300), OverflowError);
}
