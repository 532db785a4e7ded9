#include "engine/text/text_layout.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

#include "engine/base/text.h"
#include "engine/text/font.h"
#include "engine/text/font_face.h"
#include "engine/text/line_break.h"

namespace {

constexpr float Unlimited = std::numeric_limits<float>::infinity();

// Until a text is placed, its measures are shares of the font size: every size has the same lines to choose
// from.
struct Letter {
  const FontGlyph* glyph;
  float left, right;  // as if all stood in one line
  char32_t character;
  int place;  // in the text
  int tag;    // of the colour, -1 for none
  bool mayStartLine;
};

struct Line {
  int first, end;  // letters
  float width;
  bool cutsWord;  // at its end
};

struct Letters {
  std::vector<Letter> list;
  std::vector<Color> tags;

  float Width(int first, int end) const { return end > first ? list[end - 1].right - list[first].left : 0; }
};

// What the last text used serves the next one.
Letters letters;
std::vector<int> openTags;
std::vector<Line> lines;

// What steers text without being seen: joiners, direction and variation signs, the byte order mark.
bool IsHidden(char32_t c) {
  return (c < ' ' && c != '\n' && c != '\t') || c == 0xAD || (c >= 0x200B && c <= 0x200F) ||
         (c >= 0x202A && c <= 0x202E) || c == 0x2060 || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF;
}

// Moves `text` behind a known tag at its start and notes the colour. Anything else is text.
bool TakeTag(std::string_view& text) {
  size_t end = text.find('>');
  if (end == text.npos) return false;
  std::string_view tag = text.substr(1, end - 1);

  constexpr std::string_view color = "color=";
  if (tag.starts_with(color)) {
    std::optional<Color> value = ParseColor(tag.substr(color.size()));
    if (!value) return false;
    openTags.push_back(static_cast<int>(letters.tags.size()));
    letters.tags.push_back(*value);
  } else if (tag == "/color") {
    if (!openTags.empty()) openTags.pop_back();
  } else if (tag != "b" && tag != "/b" && tag != "i" && tag != "/i") {
    return false;
  }
  text.remove_prefix(end + 1);
  return true;
}

// The blank in front of a letter holds it to what stands before: "5 950", and in French "« Oui".
bool IsHeldByBlank(char32_t next) {
  auto isDigit = [](char32_t c) { return c >= '0' && c <= '9'; };
  int count = static_cast<int>(letters.list.size());
  if (count < 2 || letters.list[count - 1].character != ' ') return false;
  char32_t before = letters.list[count - 2].character;
  return before == U'«' || (isDigit(before) && isDigit(next));
}

void AddLetter(const Font& font, char32_t character, int place) {
  constexpr float blanksPerTab = 4;
  const FontGlyph& glyph = font.Find(character == '\t' || character == '\n' ? ' ' : character);
  float left = 0;
  bool mayStartLine = false;
  if (!letters.list.empty()) {
    Letter& before = letters.list.back();
    left = before.right;
    if (before.glyph->face == glyph.face) left += glyph.face->Kerning(before.glyph->glyph, glyph.glyph);
    mayStartLine = MayBreakBetween(before.character, character) && !IsHeldByBlank(character);
    // "One — two" keeps its dash behind the first word, "uno —dos" before the second.
    if (before.mayStartLine && IsDash(before.character))
      (IsBlank(character) ? before.mayStartLine : mayStartLine) = false;
  }
  float width = character == '\n' ? 0 : character == '\t' ? glyph.advance * blanksPerTab : glyph.advance;
  int tag = openTags.empty() ? -1 : openTags.back();
  letters.list.push_back({&glyph, left, left + width, character, place, tag, mayStartLine});
}

void ReadLetters(std::string_view text, const Font& font, bool colorTags) {
  letters.list.clear();
  letters.tags.clear();
  openTags.clear();
  size_t length = text.size();
  while (!text.empty()) {
    if (colorTags && text[0] == '<' && TakeTag(text)) continue;
    int place = static_cast<int>(length - text.size());
    char32_t character = NextCharacter(text);
    if (!IsHidden(character)) AddLetter(font, character, place);
  }
}

// The line that starts at this letter. Blanks where it is broken take no room.
Line TakeLine(int first, float width) {
  int count = static_cast<int>(letters.list.size());
  int lastStart = first;
  int end = first;
  for (; end < count && letters.list[end].character != '\n'; ++end) {
    const Letter& letter = letters.list[end];
    if (letter.mayStartLine && end > first) lastStart = end;
    if (end == first || IsBlank(letter.character) || letters.Width(first, end + 1) <= width) continue;

    bool cutsWord = lastStart == first;
    if (!cutsWord) end = lastStart;
    int seen = end;
    while (seen > first && IsBlank(letters.list[seen - 1].character)) --seen;
    return {first, end, letters.Width(first, seen), cutsWord};
  }
  return {first, end, letters.Width(first, end), false};
}

void BreakLines(float width) {
  lines.clear();
  int count = static_cast<int>(letters.list.size());
  for (int next = 0;;) {
    lines.push_back(TakeLine(next, width));
    next = lines.back().end;
    if (next == count) return;
    if (letters.list[next].character == '\n') ++next;
  }
}

// Sums of measures differ in their last digits: a text fits the box that was made for it.
constexpr float Tolerance = 0.01f;

void BreakLines(const TextFormat& format, float size, float width) {
  bool wraps = format.wrap && width > 0 && size > 0;
  BreakLines(wraps ? (width + Tolerance) / size : Unlimited);
}

Vec2 UsedSize(const TextFormat& format, float size) {
  float width = 0;
  for (const Line& line : lines) width = std::max(width, line.width);
  float height = 1 + static_cast<float>(lines.size() - 1) * format.lineSpacing;
  return Vec2{width, height * Font::LineHeight} * size;
}

bool CutsWord() {
  return std::any_of(lines.begin(), lines.end(), [](const Line& line) { return line.cutsWord; });
}

bool Fits(const TextFormat& format, float size, Vec2 box) {
  BreakLines(format, size, box.x);
  Vec2 used = UsedSize(format, size);
  return !CutsWord() && used.x <= box.x + Tolerance && used.y <= box.y + Tolerance;
}

// What has to shrink anyway may as well shrink a little more, and stay in one line.
float OneLineSize(const TextFormat& format, float size, Vec2 box) {
  constexpr float Least = 0.85f;
  BreakLines(format, size, box.x);
  if (lines.size() == 1) return size;
  BreakLines(Unlimited);
  float fitting = std::floor(box.x / UsedSize(format, 1).x * 2) / 2;
  return lines.size() == 1 && fitting >= std::max(size * Least, format.smallestSize) ? fitting : size;
}

float LargestFittingSize(const TextFormat& format, Vec2 box) {
  constexpr float step = 0.5f;
  float largest = format.largestSize > 0 ? format.largestSize : format.size;
  int low = 0;
  int high = std::max(0, static_cast<int>((largest - format.smallestSize) / step));
  while (low < high) {
    int middle = (low + high + 1) / 2;
    if (Fits(format, format.smallestSize + static_cast<float>(middle) * step, box))
      low = middle;
    else
      high = middle - 1;
  }
  float size = format.smallestSize + static_cast<float>(low) * step;
  return size + step > largest ? size : OneLineSize(format, size, box);
}

// Lines of about the same length, instead of a last one with a single word.
void BalanceLines(const TextFormat& format, float size, float width) {
  size_t count = lines.size();
  if (count < 2 || !format.wrap || format.horizontal != HorizontalAlign::Center) return;
  float enough = width, tooNarrow = 0;
  while (enough - tooNarrow > size / 2) {
    float middle = (enough + tooNarrow) / 2;
    BreakLines(format, size, middle);
    (lines.size() == count && !CutsWord() ? enough : tooNarrow) = middle;
  }
  BreakLines(format, size, enough);
}

void LeaveOutLinesBelow(const TextFormat& format, float size, float height) {
  float pitch = Font::LineHeight * format.lineSpacing * size;
  float room = height + Tolerance - Font::LineHeight * size;
  size_t fitting = room > 0 && pitch > 0 ? static_cast<size_t>(room / pitch) + 1 : 1;
  if (lines.size() > fitting) lines.resize(fitting);
}

// 0 at the start of the free room, 1 at its end.
float Share(HorizontalAlign align) { return static_cast<float>(align) / 2; }
float Share(VerticalAlign align) { return static_cast<float>(align) / 2; }

void PlaceLine(TextBlock& block, const Line& line, Vec2 start) {
  for (int i = line.first; i < line.end; ++i) {
    const Letter& letter = letters.list[i];
    if (IsBlank(letter.character)) continue;
    float left = (letter.left - letters.list[line.first].left) * block.fontSize;
    TextGlyph& glyph = block.glyphs.emplace_back();
    glyph.face = letter.glyph->face;
    glyph.glyph = letter.glyph->glyph;
    glyph.position = {start.x + left, start.y};
    glyph.advance = letter.glyph->advance * block.fontSize;
    glyph.size = block.fontSize;
    glyph.line = block.lines;
    glyph.character = letter.place;
    glyph.colored = letter.tag >= 0;
    if (glyph.colored) glyph.tag = letters.tags[letter.tag];
  }
  ++block.lines;
}

Asset<Font> FontOf(const TextFormat& format) {
  return format.font ? format.font : Assets::Load<Font>("text");
}

}  // namespace

TextBlock LayOutText(std::string_view text, const TextFormat& format, Vec2 box) {
  TextBlock block;
  Asset<Font> font = FontOf(format);
  if (!font) return block;

  ReadLetters(text, *font, format.colorTags);
  block.fontSize = format.bestFit ? LargestFittingSize(format, box) : format.size;
  BreakLines(format, block.fontSize, box.x);
  BalanceLines(format, block.fontSize, box.x);
  if (format.truncate) LeaveOutLinesBelow(format, block.fontSize, box.y);
  block.size = UsedSize(format, block.fontSize);
  block.cutsWord = CutsWord();

  block.glyphs.reserve(letters.list.size());
  float baseline = box.y - (box.y - block.size.y) * Share(format.vertical) - font->Ascent() * block.fontSize;
  for (const Line& line : lines) {
    float left = (box.x - line.width * block.fontSize) * Share(format.horizontal);
    PlaceLine(block, line, {left, baseline});
    baseline -= Font::LineHeight * format.lineSpacing * block.fontSize;
  }
  return block;
}

Vec2 PreferredTextSize(std::string_view text, const TextFormat& format, float width) {
  Asset<Font> font = FontOf(format);
  if (!font) return {};
  ReadLetters(text, *font, format.colorTags);
  BreakLines(width > 0 ? (width + Tolerance) / format.size : Unlimited);
  return UsedSize(format, format.size);
}
