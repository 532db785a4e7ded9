#include <cstdio>

#include "bench/best.h"
#include "engine/sea/waves.h"

// What a physics step of a large battle asks of the sea: 400 ships with 6 points each.
int main() {
  constexpr int Ships = 400, Points = 6;
  int step = 0;
  double sum = 0;
  double time = Best(500, [&] {
    Waves waves({.time = step++ * 0.02, .storm = 0.5f});
    for (int i = 0; i < Ships * Points; ++i)
      sum += waves.Height(static_cast<float>(i) * 0.7f, static_cast<float>(i % 50));
  });
  std::printf("sea: %.3f ms a step for %d heights (sum %.3f)\n", time, Ships * Points, sum);
}
