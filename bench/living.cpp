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

// What a captain lives on: three hours of play on one sea, on the game's own chart, with its own scripts and
// prices. Whoever writes a quest, an encounter or a price sees here what that does to a purse, and to the
// next ship.
//
//   living              each way of life on each sea: a trader, a hunter, one who boards and sells her, a
//   quest-taker,
//                       and a newcomer who does what is nearest
//   living 1 nearest    only that one, on the second sea, and what each script has paid him for his time
//   living 1 nearest 3  the same for three seeds instead of twelve
//   living 0 reader     a newcomer who also reads every handbill for gold

namespace {

constexpr int Seas = 4;
constexpr float Hour = 3600, Play = 3 * Hour;

constexpr WayOfLife Livings[] = {
    {.name = "trader", .trades = true, .fights = false, .serves = false},
    {.name = "hunter", .trades = false, .fights = true, .serves = false},
    {.name = "boarder", .trades = false, .fights = true, .serves = false, .boards = true},
    {.name = "quest-taker", .trades = false, .fights = false, .serves = true},
    {.name = "nearest", .trades = true, .fights = true, .serves = true, .leisure = 1.5f},
    {.name = "reader", .trades = true, .fights = true, .serves = true, .leisure = 1.5f, .reads = true}};

// ---- seeds side by side, each in a process of its own

Record PlayOnce(const WayOfLife& living, int sea, int seed) {
  Career career(living, sea, seed);
  while (career.captain.seconds < Play) career.DoNextThing();
  return Record::Of(career);
}

// Its end tells the record.
std::FILE* Begin(const WayOfLife& living, int sea, int seed) {
  int ends[2];
  if (pipe(ends) != 0) throw GameError("no pipe");
  if (fork() == 0) {
    std::FILE* out = fdopen(ends[1], "w");
    PlayOnce(living, sea, seed).Write(out);
    std::fclose(out);
    _exit(0);
  }
  close(ends[1]);
  return fdopen(ends[0], "r");
}

List<Record> PlayAll(const WayOfLife& living, int sea, int seeds) {
  constexpr size_t atOnce = 4;
  List<Record> records;
  std::deque<std::FILE*> playing;
  for (int seed = 1; seed <= seeds || !playing.empty(); ++seed) {
    if (seed <= seeds) playing.push_back(Begin(living, sea, seed));
    if (seed <= seeds && playing.size() < atOnce) continue;
    records.push_back(Record::Read(playing.front()));
    std::fclose(playing.front());
    playing.pop_front();
    wait(nullptr);
  }
  return records;
}

// ---- the report

template <class Measure>
float Median(const List<Record>& records, Measure measure) {
  List<float> values;
  for (const Record& record : records) values.push_back(std::invoke(measure, record));
  std::ranges::sort(values);
  return values[values.Count() / 2];
}

float Mean(const List<Record>& records, std::map<std::string, float> Record::*sums, const std::string& name) {
  float sum = 0;
  for (const Record& record : records)
    if (auto found = (record.*sums).find(name); found != (record.*sums).end()) sum += found->second;
  return sum / static_cast<float>(records.Count());
}

std::set<std::string> Names(const List<Record>& records, std::map<std::string, float> Record::*sums) {
  std::set<std::string> names;
  for (const Record& record : records)
    for (const auto& [name, sum] : record.*sums) names.insert(name);
  return names;
}

void Print(const WayOfLife& living, int sea, const List<Record>& records) {
  auto one = [&](const char* name) {
    return Median(records, [name](const Record& record) { return record.numbers.at(name); });
  };
  std::printf(
      "sea %d, %-11s %6.0f gold an hour, next ship after %3.0f min, %.0f defeats, %2.0f s with nothing to "
      "decide\n",
      sea, living.name, one("earned") * Hour / Play, one("first ship") / 60, one("defeats"), one("wait"));
  std::printf("  an hour:");
  for (const std::string& source : Names(records, &Record::gold))
    std::printf(" %s %.0f", source.c_str(), Mean(records, &Record::gold, source) * Hour / Play);
  std::printf("\n  ships:");
  for (const std::string& ship : Names(records, &Record::ships)) {
    List<float> times;
    for (const Record& record : records)
      if (auto bought = record.ships.find(ship); bought != record.ships.end())
        times.push_back(bought->second);
    std::ranges::sort(times);
    std::printf(" %s after %.0f min (%d of %d)", ship.c_str(), times[times.Count() / 2] / 60, times.Count(),
                records.Count());
  }
  std::printf("\n");
  std::fflush(stdout);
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

}  // namespace

int main(int count, char** arguments) {
  int seeds = count > 3 ? std::atoi(arguments[3]) : 12;
  for (int sea = 0; sea < Seas; ++sea)
    for (const WayOfLife& living : Livings) {
      if (count > 1 && std::atoi(arguments[1]) != sea) continue;
      if (count > 2 ? std::strcmp(arguments[2], living.name) != 0 : living.reads) continue;
      List<Record> records = PlayAll(living, sea, seeds);
      Print(living, sea, records);
      if (count > 2) PrintScripts(records);
    }
}
