/*
 * Lays out short texts and checks where lines break, how colour tags act, which size best fit
 * picks and where the glyphs stand. Most tests compare the result of LayOutText with an expected
 * string built by Lines, or with the size that PreferredTextSize announced. Box sizes are chosen
 * close to the limit, so that a small change in measuring or breaking shows.
 */
#include "engine/text/text_layout.h"

#include <gtest/gtest.h>

#include <string>

#include "engine/base/text.h"
#include "engine/text/font.h"

namespace {

// The lines as they can be read, blanks left out.
std::string Lines(std::string_view text, const TextBlock& block) {
  std::string lines;
  int line = 0;
  for (const TextGlyph& glyph : block.glyphs) {
    // One stroke for each line begun, so an empty line leaves two in a row: "a\n\nb" reads as
    // "a//b".
    for (; line < glyph.line; ++line) lines += '/';
    // The glyph's character is an offset in bytes, so the whole UTF-8 character has to be decoded
    // from there.
    std::string_view rest = text.substr(static_cast<size_t>(glyph.character));
    AppendCharacter(lines, NextCharacter(rest));
  }
  return lines;
}

}  // namespace

TEST(TextLayout, BreaksLinesWhereReadersExpectIt) {
  // Widths lie just above or below what a break needs. At 4.1 the box is 82 units wide and would
  // hold four Chinese characters of 20, but then the full stop would begin the next line, so the
  // character before it moves down as well. In the same way an opening bracket does not end a line
  // and a closing one does not begin it.
  struct Case {
    const char* text;
    float width;  // in font sizes
    const char* lines;
  };
  // At 20 units a Chinese character is as wide as the font size.
  for (const Case& c : std::initializer_list<Case>{
           {"one  two\nthree", 99, "onetwo/three"},
           {"sail on, mate", 4, "sailon,/mate"},
           {"privateer", 2.6f, "priva/teer"},
           {"north-east", 3.5f, "north-/east"},
           {"minus -5", 3.8f, "minus/-5"},
           {"ход — и мат", 3.3f, "ход—/имат"},
           {"hola —dijo", 3.8f, "hola/—dijo"},
           {"about 5 950 gold", 4, "about/5950/gold"},
           {"Ho Vite !", 3.2f, "Ho/Vite!"},
           {"dit « Oui »", 4, "dit/«Oui»"},
           {"風が強い。港へ", 4.1f, "風が強/い。港へ"},
           {"船「海賊」", 2.1f, "船/「海/賊」"},
           {"船とフリゲート", 5.1f, "船と/フリゲート"},
           {"a\n\nb", 99, "a//b"},
           {"a\r\nb", 99, "a/b"},
       }) {
    TextFormat format;
    format.size = 20;
    EXPECT_EQ(Lines(c.text, LayOutText(c.text, format, {c.width * 20, 200})), c.lines);
  }
}

TEST(TextLayout, TagsColourWithoutTakingRoom) {
  TextFormat format;
  // Holds nested colours, a closing tag too many, which vanishes, and an unknown tag, which stays
  // as text.
  std::string_view text = "a<color=red>b<color=#00FF0080>c</color>d</color>e<b>f</b></color><colour>";
  TextBlock block = LayOutText(text, format, {900, 50});
  EXPECT_EQ(Lines(text, block), "abcdef<colour>");
  // Half transparent, to show that a plain red tag takes over the label's transparency.
  Color label{1, 1, 1, 0.5f};
  EXPECT_EQ(PrintColor(block.glyphs[0].In(label)), PrintColor(label));
  EXPECT_EQ(block.glyphs[1].In(label), (Color{1, 0, 0, 0.5f}));
  EXPECT_EQ(PrintColor(block.glyphs[2].tag), "#00FF0080");
  // Closing the inner colour brings back the outer one, not the label's.
  EXPECT_EQ(block.glyphs[3].tag, (Color{1, 0, 0, 1}));
  EXPECT_FALSE(block.glyphs[4].colored);
  EXPECT_EQ(PreferredTextSize("a<color=red>b</color>c", format), PreferredTextSize("abc", format));

  format.colorTags = false;
  EXPECT_EQ(Lines("<b>", LayOutText("<b>", format, {900, 50})), "<b>");
}

TEST(TextLayout, ATextFitsTheBoxThatItAskedFor) {
  std::string words;
  for (int i = 0; i < 40; ++i) {
    words += (i ? " " : "") + std::string("Ветер ") + ToText(i * 37) + " WAVE";
    TextFormat format;
    // Uneven sizes from 11.3 to about 25.7 bring out rounding errors. If the measured box were a
    // hair too narrow, the last word would wrap.
    format.size = 11.3f + static_cast<float>(i) * 0.37f;
    Vec2 one = PreferredTextSize(words, format);
    EXPECT_EQ(LayOutText(words, format, one).lines, 1) << words;
    Vec2 several = PreferredTextSize(words, format, 300);
    EXPECT_EQ(LayOutText(words, format, several).size, several) << words;
    format.bestFit = true;
    format.smallestSize = 5.3f, format.largestSize = format.size;
    // Best fit in a box measured for this very size may lose less than half a unit.
    EXPECT_GT(LayOutText(words, format, several).fontSize, format.size - 0.5f) << words;
  }
}

TEST(TextLayout, BestFitTakesTheLargestSizeThatCutsNoWord) {
  TextFormat format;
  format.bestFit = true;
  std::string_view text = "Harbourmaster of Veldt";
  TextBlock block = LayOutText(text, format, {120, 60});
  EXPECT_EQ(Lines(text, block), "Harbourmaster/ofVeldt");
  EXPECT_GT(block.fontSize, format.smallestSize);
  EXPECT_LE(block.size.x, 120);
  EXPECT_LE(block.size.y, 60);

  // A box with room to spare gives the largest size, and one far too small stops at the smallest,
  // even though the text does not fit.
  EXPECT_EQ(LayOutText(text, format, {2000, 900}).fontSize, format.largestSize);
  EXPECT_EQ(LayOutText(text, format, {5, 5}).fontSize, format.smallestSize);
  // With no largest size set, the format's own size is the upper limit.
  format.largestSize = 0;
  EXPECT_EQ(LayOutText(text, format, {2000, 900}).fontSize, format.size);
  EXPECT_EQ(LayOutText("Sink the ship", format, {130, 50}).lines, 1)
      << "rather than two lines, hardly larger";
}

TEST(TextLayout, CentredLinesAreAboutEquallyLong) {
  TextFormat format;
  format.horizontal = HorizontalAlign::Center;
  std::string_view text = "Do you want to let the ship go";
  // The break leaves 11 letters above and 12 below.
  EXPECT_EQ(Lines(text, LayOutText(text, format, {320, 100})), "Doyouwantto/lettheshipgo");
}

TEST(TextLayout, StandsWhereTheFormatSays) {
  TextFormat format;
  format.size = 20;
  Vec2 size = PreferredTextSize("H", format);
  auto place = [&](HorizontalAlign horizontal, VerticalAlign vertical) {
    format.horizontal = horizontal, format.vertical = vertical;
    return LayOutText("H", format, {100, 100}).glyphs[0].position;
  };
  Vec2 top = place(HorizontalAlign::Left, VerticalAlign::Top);
  Vec2 middle = place(HorizontalAlign::Center, VerticalAlign::Middle);
  Vec2 bottom = place(HorizontalAlign::Right, VerticalAlign::Bottom);
  EXPECT_EQ(top.x, 0);
  EXPECT_FLOAT_EQ(middle.x, (100 - size.x) / 2);
  EXPECT_FLOAT_EQ(bottom.x, 100 - size.x);
  // Heights grow upwards, so the top position is the larger one and the difference is the free
  // room.
  EXPECT_FLOAT_EQ(top.y - bottom.y, 100 - size.y);
  // A capital is some 0.68 of the size high and stands in the middle of its box.
  EXPECT_NEAR(middle.y, 50 - 0.34f * 20, 0.1f);
}

TEST(TextLayout, LeavesOutLinesBelowTheBoxButNeverAll) {
  TextFormat format;
  format.size = 10;  // a line is 12 high
  format.truncate = true;
  // At 35 the third line would not fit whole and is left out, while a box of 3 still shows the
  // first.
  for (auto [height, lines] : {std::pair{36.f, 3}, {35.f, 2}, {12.f, 1}, {3.f, 1}})
    EXPECT_EQ(LayOutText("a\nb\nc\nd", format, {100, height}).lines, lines) << height;
}

TEST(TextLayout, EveryLanguageOfTheGameHasItsSigns) {
  for (const char* name : {"text", "title"}) {
    Asset<Font> font = Assets::Load<Font>(name);
    std::string_view signs = "AzÀßçñőŁşğıİЁЫэюяЇҐ«»—…“„’№€×→•0123456789海賊船港风帆炮弹ぁんァン。、！";
    while (!signs.empty()) {
      char32_t character = NextCharacter(signs);
      // Glyph 0 is what a font has for characters it does not know.
      EXPECT_NE(font->Find(character).glyph, 0u) << name << ' ' << static_cast<int>(character);
    }
  }
}
