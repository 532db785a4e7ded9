#include <cstdio>

#include "bench/best.h"
#include "engine/base/text.h"
#include "engine/text/text_layout.h"

// What it costs to lay out a label whose text has changed.
int main() {
  TextFormat format;
  format.bestFit = true;
  int label = 0, glyphs = 0;
  double time = Best(10000, [&] {
    glyphs += LayOutText("Repair hull: " + ToText(label++), format, {120, 30}).glyphs.Count();
  });
  std::printf("text: %.4f ms a label (%d glyphs)\n", time, glyphs / label);
}
