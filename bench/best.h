/*
 * Times work by the calling thread's processor clock, so sleeping and other threads' work do not
 * count.
 */
#pragma once

#include <algorithm>
#include <ctime>

#include "engine/app/engine.h"

// Processor time of this thread.
template <class Work>
double Milliseconds(Work work) {
  timespec start, end;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &start);
  work();
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &end);
  // The nanosecond part may be negative: from 1.9 s to 2.1 s gives 1000 - 800 = 200 ms.
  return static_cast<double>(end.tv_sec - start.tv_sec) * 1e3 +
         static_cast<double>(end.tv_nsec - start.tv_nsec) / 1e6;
}

// Of the best of five runs, for each round.
template <class Work>
double Best(int rounds, Work work) {
  auto allRounds = [&] {
    for (int i = 0; i < rounds; ++i) work();
  };
  double best = 1e9;
  for (int run = 0; run < 5; ++run) best = std::min(best, Milliseconds(allRounds) / rounds);
  return best;
}

// The step passed is fixed, however long the frame really takes.
inline void Frame() { Engine::RunFrame(1 / 60.0); }
