#include "bench/living/career.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "engine/app/engine.h"

// What a captain lives on: three hours of play on the game's own chart, with its own scripts and prices.
// Whoever writes a quest, an encounter or a price sees here what that does to a purse.
//
//   living           a trader, a hunter, one who boards, a quest-taker, a newcomer who does what is nearest, and
//                    one who also reads every handbill for gold
//   living nearest   only that one, and what each script has paid him for his time
//   living nearest 3 the same for three seeds instead of twenty

namespace {

int seeds = 20;
constexpr float Hour = 3600, Play = 3 * Hour;

constexpr WayOfLife Livings[] = {
    {.name = "trader", .trades = true, .fights = false, .serves = false},
    {.name = "hunter", .trades = false, .fights = true, .serves = false},
    {.name = "boarder", .trades = false, .fights = true, .serves = false, .boards = true},
    {.name = "quest-taker", .trades = false, .fights = false, .serves = true},
    {.name = "nearest", .trades = true, .fights = true, .serves = true, .leisure = 1.5f},
    {.name = "reader", .trades = true, .fights = true, .serves = true, .leisure = 1.5f, .reads = true}};

// Of all seeds.
struct Report {
  std::map<std::string, float> gold, paid, timeFor;  // sums
  std::map<std::string, List<float>> ships;
  List<float> earned, defeats, waits;
};

float Median(List<float> values) {
  std::ranges::sort(values);
  return values[values.Count() / 2];
}

void PlayOnce(const WayOfLife& living, int seed, Report& report) {
  Career career(living, seed);
  while (career.captain.seconds < Play) career.DoNextThing();
  for (const auto& [source, gold] : career.captain.gold) report.gold[source] += static_cast<float>(gold);
  for (const auto& [script, gold] : career.captain.paid) report.paid[script] += static_cast<float>(gold);
  for (const auto& [script, time] : career.timeFor) report.timeFor[script] += time;
  for (const auto& [ship, time] : career.ships) report.ships[ship].push_back(time);
  report.earned.push_back(static_cast<float>(career.captain.Earned()));
  report.defeats.push_back(static_cast<float>(career.captain.defeats));
  report.waits.push_back(career.captain.longestWait);
}

Report PlayAll(const WayOfLife& living) {
  Report report;
  for (int seed = 1; seed <= seeds; ++seed) {
    PlayOnce(living, seed, report);
    Engine::Reset();
  }
  return report;
}

void Print(const WayOfLife& living, const Report& report) {
  std::printf("%s: %.0f gold an hour, %.0f defeats, %.0f s with nothing to decide\n", living.name,
              Median(report.earned) * Hour / Play, Median(report.defeats), Median(report.waits));
  std::printf("  an hour:");
  for (const auto& [source, gold] : report.gold)
    std::printf(" %s %.0f", source.c_str(), gold / seeds * Hour / Play);
  std::printf("\n  better ships:");
  for (const auto& [ship, times] : report.ships)
    std::printf(" %s after %.0f min (%d of %d)", ship.c_str(), Median(times) / 60, times.Count(), seeds);
  std::printf("\n");
}

// Gold for five minutes that he has spent on it.
void PrintScripts(const Report& report) {
  constexpr float fiveMinutes = 300;
  for (const auto& [script, time] : report.timeFor) {
    auto paid = report.paid.find(script);
    float gold = paid == report.paid.end() ? 0 : paid->second;
    std::printf("  %-24s %5.0f gold in %5.0f s: %5.0f in five minutes\n", script.c_str(), gold / seeds,
                time / seeds, gold / time * fiveMinutes);
  }
}

}  // namespace

int main(int count, char** arguments) {
  if (count > 2) seeds = std::atoi(arguments[2]);
  for (const WayOfLife& living : Livings) {
    if (count > 1 && std::strcmp(arguments[1], living.name) != 0) continue;
    Report report = PlayAll(living);
    Print(living, report);
    if (count > 1) PrintScripts(report);
  }
}
