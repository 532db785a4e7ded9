#include "bench/living/career.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <deque>
#include <set>

#include "bench/living/record.h"

// What a captain lives on: hours of play on the game's own chart, with its own scripts and prices. Whoever
// writes a quest, an encounter or a price sees here what that does to a purse, and to the next ship.
//
//   living              three hours on each sea, by each way of life
//   living 1 nearest    only that one, on the second sea, and what each script has paid him for his time
//   living 1 nearest 3  the same for three seeds instead of twelve
//   living early        new captains, who sail straight to a far sea on their first day
//   living voyage       twenty hours of one who does everything in turn, and sails on from sea to sea

namespace {

constexpr int Seas = 4, Seeds = 12;
constexpr float Hour = 3600;

constexpr WayOfLife Livings[] = {
    {.name = "trader", .trades = true},
    {.name = "far trader", .trades = true, .carriesFar = true},
    {.name = "hunter", .fights = true},
    {.name = "boarder", .fights = true, .boards = true},
    {.name = "quest-taker", .serves = true},
    {.name = "nearest", .trades = true, .fights = true, .serves = true, .lands = true, .leisure = 1.5f},
    {.name = "all in turn",
     .trades = true,
     .fights = true,
     .boards = true,
     .serves = true,
     .lands = true,
     .followsNews = true,
     .reads = true,
     .inTurn = true}};

// One captain's play.
struct Course {
  WayOfLife living;
  int sea = 0;
  bool isTooEarly = false;
  float hours = 3;
};

// ---- seeds side by side, each in a process of its own

Record PlayOnce(const Course& course, int seed) {
  Career career(course.living, course.sea, seed, course.isTooEarly);
  while (career.captain.seconds < course.hours * Hour) career.DoNextThing();
  return Record::Of(career);
}

// Its end tells the record.
std::FILE* Begin(const Course& course, int seed) {
  int ends[2];
  if (pipe(ends) != 0) throw GameError("no pipe");
  if (fork() == 0) {
    std::FILE* out = fdopen(ends[1], "w");
    PlayOnce(course, seed).Write(out);
    std::fclose(out);
    _exit(0);
  }
  close(ends[1]);
  return fdopen(ends[0], "r");
}

List<Record> PlayAll(const Course& course, int seeds) {
  constexpr size_t atOnce = 4;
  List<Record> records;
  std::deque<std::FILE*> playing;
  for (int seed = 1; seed <= seeds || !playing.empty(); ++seed) {
    if (seed <= seeds) playing.push_back(Begin(course, seed));
    if (seed <= seeds && playing.size() < atOnce) continue;
    records.push_back(Record::Read(playing.front()));
    std::fclose(playing.front());
    playing.pop_front();
    wait(nullptr);
  }
  return records;
}

// ---- the report

using Sums = Record::Sums;

template <class Measure>
float Median(const List<Record>& records, Measure measure) {
  List<float> values;
  for (const Record& record : records) values.push_back(std::invoke(measure, record));
  std::ranges::sort(values);
  return values[values.Count() / 2];
}

float Mean(const List<Record>& records, Sums Record::*sums, const std::string& name) {
  float sum = 0;
  for (const Record& record : records)
    if (auto found = (record.*sums).find(name); found != (record.*sums).end()) sum += found->second;
  return sum / static_cast<float>(records.Count());
}

std::set<std::string> Names(const List<Record>& records, Sums Record::*sums) {
  std::set<std::string> names;
  for (const Record& record : records)
    for (const auto& [name, sum] : record.*sums) names.insert(name);
  return names;
}

// The first one first.
void PrintTimes(const char* what, const List<Record>& records, Sums Record::*sums) {
  List<std::pair<float, std::string>> times;
  for (const std::string& name : Names(records, sums)) {
    List<float> all;
    for (const Record& record : records)
      if (auto found = (record.*sums).find(name); found != (record.*sums).end()) all.push_back(found->second);
    std::ranges::sort(all);
    times.push_back({all[all.Count() / 2], name + " (" + std::to_string(all.Count()) + ")"});
  }
  std::ranges::sort(times);
  std::printf("  %s:", what);
  for (const auto& [time, name] : times) std::printf(" %s after %.0f min", name.c_str(), time / 60);
  std::printf("\n");
}

void Print(const Course& course, const List<Record>& records) {
  auto one = [&](const char* name) {
    return Median(records, [name](const Record& record) { return record.numbers.at(name); });
  };
  std::printf(
      "sea %d, %-11s %6.0f gold an hour, next ship after %3.0f min, %.0f defeats, %2.0f s with nothing to "
      "decide, more than a minute %.0f times\n",
      course.sea, course.living.name, one("earned") / course.hours, one("first ship") / 60, one("defeats"),
      one("wait"), one("long waits"));
  std::printf("  an hour:");
  for (const std::string& source : Names(records, &Record::gold))
    std::printf(" %s %.0f", source.c_str(), Mean(records, &Record::gold, source) / course.hours);
  std::printf("\n");
  PrintTimes("ships", records, &Record::ships);
  std::fflush(stdout);
}

// What each kind of work brings, for the time that he has spent on it.
void PrintWork(const List<Record>& records) {
  for (const std::string& work : Names(records, &Record::spent)) {
    float gold = Mean(records, &Record::brought, work), time = Mean(records, &Record::spent, work),
          times = Mean(records, &Record::times, work);
    if (time > 0)
      std::printf("  %-16s %3.0f times, %4.0f min, %6.0f gold: %6.0f an hour\n", work.c_str(), times,
                  time / 60, gold, gold / time * Hour);
  }
}

// Gold for five minutes that he has spent on it.
void PrintScripts(const List<Record>& records) {
  constexpr float fiveMinutes = 300;
  for (const std::string& script : Names(records, &Record::timeFor)) {
    float gold = Mean(records, &Record::paid, script), time = Mean(records, &Record::timeFor, script);
    std::printf("  %-24s %6.0f gold in %5.0f s: %6.0f in five minutes\n", script.c_str(), gold, time,
                gold / time * fiveMinutes);
  }
}

void PlayVoyage(int seeds) {
  Course course{.living = Livings[std::size(Livings) - 1], .hours = 20};
  course.living.sailsOn = true;
  course.living.leisure = 1.5f;  // nobody plays like clockwork for so long
  List<Record> records = PlayAll(course, seeds);
  Print(course, records);
  PrintTimes("seas", records, &Record::seas);
  PrintWork(records);
  std::printf("  he still can want:");
  for (const std::string& wish : Names(records, &Record::wishes))
    std::printf(" %s %.0f", wish.c_str(), Mean(records, &Record::wishes, wish));
  std::printf("\n");
}

}  // namespace

int main(int count, char** arguments) {
  std::string what = count > 1 ? arguments[1] : "";
  bool isEarly = what == "early";
  if (what == "voyage") return PlayVoyage(count > 2 ? std::atoi(arguments[2]) : Seeds), 0;
  int seeds = count > 3 ? std::atoi(arguments[3]) : Seeds;
  for (int sea = isEarly ? 1 : 0; sea < Seas; ++sea)
    for (const WayOfLife& living : Livings) {
      if (!what.empty() && !isEarly && std::atoi(arguments[1]) != sea) continue;
      if (count > 2 && std::strcmp(arguments[2], living.name) != 0) continue;
      Course course{.living = living, .sea = sea, .isTooEarly = isEarly};
      List<Record> records = PlayAll(course, seeds);
      Print(course, records);
      if (living.inTurn) PrintWork(records);
      if (count > 2 && !isEarly) PrintScripts(records);
    }
}
