#include "engine/sea/waves.h"

#include <cstdio>
#include <ctime>

// What a physics step of a large battle asks of the sea: 400 ships with 6 points each.
int main() {
  constexpr int Ships = 400, Points = 6, Steps = 500, Runs = 5;
  double best = 1e9, sum = 0;
  for (int run = 0; run < Runs; ++run) {
    clock_t start = clock();
    for (int step = 0; step < Steps; ++step) {
      Waves waves({.time = step * 0.02, .storm = 0.5f});
      for (int i = 0; i < Ships * Points; ++i)
        sum += waves.Height(static_cast<float>(i) * 0.7f, static_cast<float>(i % 50));
    }
    double took = static_cast<double>(clock() - start) / CLOCKS_PER_SEC / Steps;
    if (took < best) best = took;
  }
  std::printf("sea: %.1f microseconds a step for %d heights (sum %.3f)\n", best * 1e6, Ships * Points, sum);
}
