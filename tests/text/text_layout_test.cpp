#include "engine/text/text_layout.h"

#include <gtest/gtest.h>

#include "engine/text/font.h"

TEST(TextLayout, Prints) {
  TextFormat format;
  for (const char* text : {"", "Sail", "one two three four five", "a\n\nb\n"}) {
    TextBlock block = LayOutText(text, format, {100, 60});
    printf("%s: %d glyphs %d lines %g x %g\n", text, block.glyphs.Count(), block.lines, block.size.x, block.size.y);
  }
}
