#pragma once

#include <algorithm>
#include <ctime>

#include "engine/app/engine.h"

// Processor time of the best of five runs, in milliseconds for each round.
template <class Work>
double Best(int rounds, Work work) {
  double best = 1e9;
  for (int run = 0; run < 5; ++run) {
    clock_t start = clock();
    for (int i = 0; i < rounds; ++i) work();
    best = std::min(best, 1000.0 * static_cast<double>(clock() - start) / CLOCKS_PER_SEC / rounds);
  }
  return best;
}

inline void Frame() { Engine::RunFrame(1 / 60.0); }
