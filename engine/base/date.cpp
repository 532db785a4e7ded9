/*
 * Implements lengths of time, calendar dates and the clock on one unit, the tick. Date parts are
 * derived from the tick count through std::chrono's calendar. Arithmetic that leaves the years 1
 * to 9999 throws, while shifts between UTC and local time are clamped to the calendar's ends.
 * Parsing cuts pieces off the front of a string_view and succeeds only when nothing is left over.
 * Conversions between kinds ask Clock::LocalOffset, which answers from the calendar placed by
 * Clock::Set while there is one, and otherwise from the machine's time zone.
 */
#include "engine/base/date.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>
#include <iterator>

#include "engine/base/error.h"
#include "engine/base/text.h"
#include "engine/base/time.h"

namespace {

constexpr int EpochDay = 719162;  // 1970-01-01, counted from the start of year 1
constexpr long long TicksToEpoch = EpochDay * TimeSpan::TicksPerDay;
constexpr long long CalendarEnd = 3652059 * TimeSpan::TicksPerDay;  // the start of year 10000

// ---- the calendar

std::chrono::year_month_day CalendarDay(const Date& date) {
  // A date's ticks are not negative, so the division simply drops the time of day.
  std::chrono::days day(date.Ticks() / TimeSpan::TicksPerDay - EpochDay);
  return std::chrono::sys_days(day);
}

// The letters of patterns, and the parts of a date that they stand for.
constexpr std::string_view Letters = "yMdHms";
using Parts = int[6];

std::optional<long long> TicksOf(const Parts& parts) {
  auto [year, month, day, hour, minute, second] = parts;
  bool isTime = hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
  if (!isTime || year < 1 || year > 9999 || month < 1 || month > 12 || day < 1 || day > 31)
    return std::nullopt;
  std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
  // The ranges above let day 31 through for every month; ok() refuses those that a month lacks,
  // such as 30 February.
  if (!date.ok()) return std::nullopt;
  long long days = std::chrono::sys_days(date).time_since_epoch().count() + EpochDay;
  return days * TimeSpan::TicksPerDay + (hour * 3600 + minute * 60 + second) * TimeSpan::TicksPerSecond;
}

// Another kind's view of the same moment. Beyond the ends of the calendar there is nothing to show.
Date Shifted(const Date& date, long long ticks, Date::Kind kind) {
  // CalendarEnd is the first tick that Date's constructor refuses, hence the - 1.
  return Date(std::clamp(date.Ticks() + ticks, 0LL, CalendarEnd - 1), kind);
}

// ---- texts

bool Take(std::string_view& text, char sign) {
  // On failure the text stays untouched, so callers can try for a sign that is optional.
  if (text.empty() || text[0] != sign) return false;
  text.remove_prefix(1);
  return true;
}

std::optional<int> TakeNumber(std::string_view& text, size_t least, size_t most) {
  // The search gives npos when only digits remain, so the size has to cap it. With most = 2, "123"
  // yields 12 and leaves "3".
  size_t length = std::min({text.find_first_not_of("0123456789"), text.size(), most});
  if (length < least) return std::nullopt;
  auto number = ParseInt(text.substr(0, length));
  text.remove_prefix(length);
  return number;
}

// The part of a second behind a point, in ticks; 0 when there is no point.
std::optional<int> TakeFraction(std::string_view& text) {
  if (!Take(text, '.')) return 0;
  size_t length = std::min(text.find_first_not_of("0123456789"), text.size());
  if (length == 0) return std::nullopt;
  std::string digits(text.substr(0, length));
  text.remove_prefix(length);
  // Padding or cutting to seven digits turns the fraction into ticks: "5" becomes 5000000, and
  // digits behind the seventh are dropped.
  digits.resize(7, '0');
  return ParseInt(digits);
}

std::string PrintNumber(long long number, size_t digits) {
  std::string text = ToText(number);
  // A number longer than asked is printed whole; the min keeps the unsigned subtraction from
  // wrapping.
  return std::string(digits - std::min(digits, text.size()), '0') + text;
}

std::string PrintFraction(long long ticks) {
  long long fraction = ticks % TimeSpan::TicksPerSecond;
  return fraction == 0 ? "" : "." + PrintNumber(fraction, 7);
}

// Cuts off the same signs at the start of a pattern: "yyyy", "M", ":".
std::string_view TakeRun(std::string_view& pattern) {
  // The pattern must not be empty, since its first sign is read.
  size_t length = std::min(pattern.find_first_not_of(pattern[0]), pattern.size());
  std::string_view run = pattern.substr(0, length);
  pattern.remove_prefix(length);
  return run;
}

}  // namespace

// ---- time spans

TimeSpan TimeSpan::FromSeconds(double seconds) {
  double ticks = std::nearbyint(seconds * TicksPerSecond);
  // The negated comparison refuses NaN as well. 9.2e18 lies just below 2^63, where the cast to
  // long long would stop being defined.
  if (!(std::fabs(ticks) < 9.2e18)) throw OverflowError(ToText(seconds) + " seconds are no time span");
  return TimeSpan(static_cast<long long>(ticks));
}

TimeSpan TimeSpan::operator+(TimeSpan other) const {
  long long sum;
  if (__builtin_add_overflow(ticks, other.ticks, &sum)) throw OverflowError("a time span is too long");
  return TimeSpan(sum);
}

TimeSpan TimeSpan::operator-(TimeSpan other) const {
  long long difference;
  if (__builtin_sub_overflow(ticks, other.ticks, &difference)) throw OverflowError("a time span is too long");
  return TimeSpan(difference);
}

std::string TimeSpan::Print() const {
  std::string text = ticks < 0 ? "-" : "";
  // Each part carries the sign of the whole span, so the sign is written once in front and the
  // parts are printed without it.
  if (Days() != 0) text += ToText(std::abs(Days())) + ".";
  text += PrintNumber(std::abs(Hours()), 2) + ":" + PrintNumber(std::abs(Minutes()), 2) + ":";
  return text + PrintNumber(std::abs(Seconds()), 2) + PrintFraction(std::abs(ticks % TicksPerSecond));
}

std::optional<TimeSpan> TimeSpan::Parse(std::string_view text) {
  // This many days are 8.64e18 ticks, which leaves room below the limit of about 9.22e18 for the
  // time of day added later.
  constexpr int MaxDays = 10'000'000;
  bool isNegative = Take(text, '-');
  std::optional<int> days = 0;
  // A point before the first colon ends the days, as in "3.04:05:06"; in "04:05:06.5" it starts
  // the fraction instead.
  if (text.find('.') < text.find(':')) {
    days = TakeNumber(text, 1, 8);
    if (!days || *days > MaxDays || !Take(text, '.')) return std::nullopt;
  }
  size_t end = std::min(text.find('.'), text.size());
  // A pattern without date letters leaves the date at the first day of year 1, so Ticks() is the
  // time of day alone. Hours above 23 are refused there too.
  auto time = Date::Parse(text.substr(0, end), "H:m:s");
  text.remove_prefix(end);
  auto fraction = TakeFraction(text);
  if (!time || !fraction || !text.empty()) return std::nullopt;
  long long ticks = *days * TicksPerDay + time->Ticks() + *fraction;
  return TimeSpan(isNegative ? -ticks : ticks);
}

// ---- dates

Date::Date(long long ticks, Kind kind) : ticks(ticks), kind(kind) {
  if (ticks < 0 || ticks >= CalendarEnd) throw OverflowError("a date is outside of the years 1 to 9999");
}

Date::Date(int year, int month, int day, int hour, int minute, int second, Kind kind) : kind(kind) {
  auto found = TicksOf({year, month, day, hour, minute, second});
  if (!found) throw OverflowError("the calendar has no such date");
  ticks = *found;
}

int Date::Year() const { return static_cast<int>(CalendarDay(*this).year()); }
int Date::Month() const { return static_cast<int>(static_cast<unsigned>(CalendarDay(*this).month())); }
int Date::Day() const { return static_cast<int>(static_cast<unsigned>(CalendarDay(*this).day())); }
// Year 1 began on a Monday.
int Date::DayOfWeek() const { return static_cast<int>((ticks / TimeSpan::TicksPerDay + 1) % 7); }

// The sum is made as a TimeSpan so that an overflow throws before Date checks the range.
Date Date::operator+(TimeSpan span) const { return Date((TimeSpan(ticks) + span).Ticks(), kind); }
Date Date::operator-(TimeSpan span) const { return Date((TimeSpan(ticks) - span).Ticks(), kind); }

Date Date::ToLocal() const {
  return kind == Kind::Local ? *this : Shifted(*this, Clock::LocalOffset(*this).Ticks(), Kind::Local);
}

Date Date::ToUtc() const {
  if (kind == Kind::Utc) return *this;
  // The offset is known for moments of UTC. The first one found may lie beyond a change to or from summer
  // time.
  Date nearby = Shifted(*this, -Clock::LocalOffset(*this).Ticks(), Kind::Utc);
  // Say the offset rises from +1 to +2 hours at 01:00 UTC. Local 01:30 of that day first gets +2
  // and leads to 23:30 the day before; the offset there is +1, which gives the right 00:30.
  return Shifted(*this, -Clock::LocalOffset(nearby).Ticks(), Kind::Utc);
}

std::string Date::Print() const {
  std::string text = Print("yyyy-MM-ddTHH:mm:ss") + PrintFraction(ticks);
  // ".5000000" becomes ".5". Without a point nothing may be cut, or seconds such as "00" would
  // lose their zeros.
  if (text.find('.') != std::string::npos) text.erase(text.find_last_not_of('0') + 1);
  if (kind == Kind::Unset) return text;
  if (kind == Kind::Utc) return text + "Z";
  // The difference compares bare ticks and ignores the kinds, so it is the local offset. It is
  // then printed as if it were a time of day.
  long long offset = (*this - ToUtc()).Ticks();
  return text + (offset < 0 ? "-" : "+") + Date(std::abs(offset)).Print("HH:mm");
}

std::optional<Date> Date::Parse(std::string_view text) {
  std::optional<Date> date;
  // The longest pattern goes first: "yyyy-MM-dd" would also match the start of a text with a time,
  // and the rest would then be refused as an offset.
  for (std::string_view pattern : {"yyyy-MM-ddTHH:mm:ss", "yyyy-MM-ddTHH:mm", "yyyy-MM-dd"}) {
    date = Parse(text.substr(0, pattern.size()), pattern);
    if (!date) continue;
    text.remove_prefix(pattern.size());
    break;
  }
  auto fraction = TakeFraction(text);
  if (!date || !fraction) return std::nullopt;
  date->ticks += *fraction;
  if (text.empty()) return date;
  if (text == "Z") return Date(date->ticks, Kind::Utc);

  auto offset = Parse(text.substr(1), "HH:mm");
  if (!offset || (text[0] != '+' && text[0] != '-')) return std::nullopt;
  // A time ahead of UTC is moved back: "12:00+02:00" is 10:00 UTC, which is then turned into this
  // device's local time.
  return Shifted(*date, text[0] == '+' ? -offset->ticks : offset->ticks, Kind::Utc).ToLocal();
}

std::string Date::Print(std::string_view pattern) const {
  Parts parts = {Year(), Month(), Day(), Hour(), Minute(), Second()};
  std::string text;
  while (!pattern.empty()) {
    std::string_view run = TakeRun(pattern);
    size_t part = Letters.find(run[0]);
    text += part == std::string_view::npos ? std::string(run) : PrintNumber(parts[part], run.size());
  }
  return text;
}

std::optional<Date> Date::Parse(std::string_view text, std::string_view pattern) {
  // Parts that the pattern doesn't name keep these values.
  Parts parts = {1, 1, 1, 0, 0, 0};
  while (!pattern.empty()) {
    std::string_view run = TakeRun(pattern);
    size_t part = Letters.find(run[0]);
    if (part == std::string_view::npos) {
      if (!text.starts_with(run)) return std::nullopt;
      text.remove_prefix(run.size());
    } else {
      // "yyyy" takes exactly four digits and "HH" exactly two, while "H" takes one or two.
      auto number = TakeNumber(text, run.size(), std::max<size_t>(run.size(), 2));
      if (!number) return std::nullopt;
      parts[part] = *number;
    }
  }
  auto ticks = TicksOf(parts);
  if (!ticks || !text.empty()) return std::nullopt;
  return Date(*ticks);
}

// Ticks stay below CalendarEnd, about 3.16e18, and so below 2^62: the two top bits are free for
// the kind. The shift is unsigned because Local, with the value 2, lands in the sign bit. The
// order of Kind's values is therefore part of the stored format.
long long Date::ToStored() const {
  // A local date is stored as its moment, so that it holds in another time zone too.
  long long moment = kind == Kind::Local ? ToUtc().ticks : ticks;
  return static_cast<long long>(static_cast<unsigned long long>(moment) |
                                static_cast<unsigned long long>(kind) << 62);
}

Date Date::FromStored(long long stored) {
  long long moment = stored & ~(3LL << 62);
  // Only Local sets the top bit, so a negative number is a local date whose moment was stored in
  // UTC.
  if (stored < 0) return Date(moment, Kind::Utc).ToLocal();
  return Date(moment, stored >> 62 == 1 ? Kind::Utc : Kind::Unset);
}

// ---- the clock

namespace {

// While this is set, it replaces both the system clock and the time zone, with one offset for all
// dates.
struct Calendar {
  Date start;
  double startedAt;  // on the frame's clock
  TimeSpan localOffset;
};
std::optional<Calendar> calendar;

}  // namespace

Date Clock::UtcNow() {
  if (calendar) return calendar->start + TimeSpan::FromSeconds(Time::Real() - calendar->startedAt);
  using Ticks = std::chrono::duration<long long, std::ratio<1, TimeSpan::TicksPerSecond>>;
  auto now = std::chrono::system_clock::now().time_since_epoch();
  return Date(std::chrono::duration_cast<Ticks>(now).count() + TicksToEpoch, Date::Kind::Utc);
}

Date Clock::Now() { return UtcNow().ToLocal(); }

TimeSpan Clock::LocalOffset(const Date& utc) {
  if (calendar) return calendar->localOffset;
  time_t seconds = (utc.Ticks() - TicksToEpoch) / TimeSpan::TicksPerSecond;
  tm local{};
  // tm_gmtoff counts seconds east of UTC and includes summer time, so the offset depends on the
  // moment asked for.
  localtime_r(&seconds, &local);
  return TimeSpan(local.tm_gmtoff * TimeSpan::TicksPerSecond);
}

void Clock::Set(const Date& utc, TimeSpan localOffset) {
  // The start and the frame clock's reading are taken together; UtcNow adds only what has passed
  // since.
  calendar = {Date(utc.Ticks(), Date::Kind::Utc), Time::Real(), localOffset};
}

void Clock::Reset() { calendar.reset(); }
