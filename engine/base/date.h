#pragma once

#include <compare>
#include <optional>
#include <string>
#include <string_view>

// A length of time, in ticks of 100 nanoseconds.
class TimeSpan {
 public:
  static constexpr long long TicksPerSecond = 10'000'000;
  static constexpr long long TicksPerDay = 86400 * TicksPerSecond;

  constexpr TimeSpan() = default;
  constexpr explicit TimeSpan(long long ticks) : ticks(ticks) {}
  // To the nearest tick.
  static TimeSpan FromSeconds(double seconds);
  static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
  static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
  static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

  constexpr long long Ticks() const { return ticks; }
  constexpr double TotalSeconds() const { return static_cast<double>(ticks) / TicksPerSecond; }
  constexpr double TotalMilliseconds() const { return static_cast<double>(ticks) / (TicksPerSecond / 1000); }
  // Its parts, as the text shows them.
  constexpr int Days() const { return static_cast<int>(ticks / TicksPerSecond / 86400); }
  constexpr int Hours() const { return static_cast<int>(ticks / TicksPerSecond / 3600 % 24); }
  constexpr int Minutes() const { return static_cast<int>(ticks / TicksPerSecond / 60 % 60); }
  constexpr int Seconds() const { return static_cast<int>(ticks / TicksPerSecond % 60); }

  // "3.04:05:06.5000000"; days and fraction only where there are any.
  std::string Print() const;
  static std::optional<TimeSpan> Parse(std::string_view text);

  constexpr auto operator<=>(const TimeSpan&) const = default;
  TimeSpan operator+(TimeSpan other) const;
  TimeSpan operator-(TimeSpan other) const;
  TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
  TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }

 private:
  long long ticks = 0;
};

// A moment of the calendar, in ticks since the start of year 1. A new one is that start, which stands for
// "never". Results outside of the years 1 to 9999 are an OverflowError.
class Date {
 public:
  enum class Kind { Unset, Utc, Local };

  constexpr Date() = default;
  explicit Date(long long ticks, Kind kind = Kind::Unset);
  Date(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, Kind kind = Kind::Unset);

  constexpr long long Ticks() const { return ticks; }
  constexpr Kind GetKind() const { return kind; }
  int Year() const;
  int Month() const;
  int Day() const;
  int Hour() const { return TimeOfDay().Hours(); }
  int Minute() const { return TimeOfDay().Minutes(); }
  int Second() const { return TimeOfDay().Seconds(); }
  // Sunday is 0.
  int DayOfWeek() const;
  TimeSpan TimeOfDay() const { return TimeSpan(ticks % TimeSpan::TicksPerDay); }
  Date Midnight() const { return *this - TimeOfDay(); }

  // One of unset kind is taken for the other of the two.
  Date ToUtc() const;
  Date ToLocal() const;

  // "2030-05-01T12:00:00Z", as records store it. The end tells the kind: "Z", the distance from UTC, or
  // nothing.
  std::string Print() const;
  static std::optional<Date> Parse(std::string_view text);
  // By a pattern such as "yyyy-MM-dd HH:mm:ss". Read strictly: a sign that stands alone takes one or two
  // digits.
  std::string Print(std::string_view pattern) const;
  static std::optional<Date> Parse(std::string_view text, std::string_view pattern);

  // One number that holds the kind too, in its two highest bits.
  long long ToStored() const;
  static Date FromStored(long long stored);

  // What calendar and clock show decides, not the kind.
  constexpr std::strong_ordering operator<=>(const Date& other) const { return ticks <=> other.ticks; }
  constexpr bool operator==(const Date& other) const { return ticks == other.ticks; }
  Date operator+(TimeSpan span) const;
  Date operator-(TimeSpan span) const;
  TimeSpan operator-(const Date& other) const { return TimeSpan(ticks - other.ticks); }
  Date& operator+=(TimeSpan span) { return *this = *this + span; }
  Date& operator-=(TimeSpan span) { return *this = *this - span; }

 private:
  long long ticks = 0;
  Kind kind = Kind::Unset;
};

// The device's clock and calendar.
namespace Clock {

Date UtcNow();
Date Now();
// How far local time is ahead of UTC at that moment.
TimeSpan LocalOffset(const Date& utc);

// From now on the calendar starts here and moves with the frames, so that a test or a replay sees the same
// dates.
void Set(const Date& utc, TimeSpan localOffset = {});
// Back to the machine's own.
void Reset();

}  // namespace Clock
