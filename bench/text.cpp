#include <algorithm>
#include <cstdio>
#include <ctime>
#include <string>

#include "engine/base/text.h"
#include "engine/text/text_layout.h"

// What it costs to lay out a label whose text has changed.
int main() {
  constexpr int Labels = 10000, Runs = 5;
  TextFormat format;
  format.bestFit = true;
  double best = 1e9;
  int glyphs = 0;
  for (int run = 0; run < Runs; ++run) {
    clock_t start = clock();
    for (int i = 0; i < Labels; ++i)
      glyphs += LayOutText("Repair hull: " + ToText(i), format, {120, 30}).glyphs.Count();
    best = std::min(best, static_cast<double>(clock() - start) / CLOCKS_PER_SEC / Labels);
  }
  std::printf("text: %.2f microseconds a label (%d glyphs)\n", best * 1e6, glyphs / Labels / Runs);
}
