/*
 * Reads a sea's chart from two assets: a text with the grid, the ship's start and the fixed
 * places, and a binary one with the coasts and the edges. The text readers cut words off the front
 * of one shared view, and the byte reader moves on likewise, so the order of the reads is the file
 * format. Errors surface as exceptions, and ReadFile puts the file's name in front of them.
 */
#include "game/world/sea_chart.h"

#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/data/bytes.h"

namespace {

// The next number of a text in which single blanks and line ends part them.
std::string_view NextWord(std::string_view& text) {
  // Two separators in a row give an empty word, which Expect then refuses as a number.
  std::string_view word = text.substr(0, text.find_first_of(" \t\n"));
  // One more than the word, to swallow its separator; the last word may have none, hence the
  // limit.
  text.remove_prefix(std::min(word.size() + 1, text.size()));
  return word;
}

template <class Number>
Number Expect(std::optional<Number> number, std::string_view word) {
  if (!number) throw FormatError("\"" + std::string(word) + "\" stands where a number should");
  return *number;
}

float NextFraction(std::string_view& text) {
  // Fractions may come with a decimal comma: "1,5" is parsed as "1.5".
  std::string word = ReplaceAll(std::string(NextWord(text)), ",", ".");
  return Expect(ParseFloat(word), word);
}

int NextInt(std::string_view& text) {
  std::string_view word = NextWord(text);
  return Expect(ParseInt(word), word);
}

void ReadGrid(SeaChart& chart, const std::string& file) {
  // A blank before a line end would make an empty word between the two.
  std::string whole = ReplaceAll(file, " \n", "\n");
  std::string_view text = whole;
  for (int i = 0; i < SeaGrid::Columns * SeaGrid::Rows; ++i) chart.grid.push_back(NextInt(text));
  chart.shipStart.x = NextFraction(text);
  chart.shipStart.y = NextFraction(text);
  // Trimmed for the test alone, so that blank space at the end doesn't start another place.
  while (!Trim(text).empty()) {
    int column = NextInt(text), row = NextInt(text);
    chart.places.push_back({{column, row}, std::string(NextWord(text))});
  }
}

void ReadCoasts(SeaChart& chart, std::string_view file) {
  ByteReader bytes(file);
  auto count = [&] {
    int number = bytes.Read<int>();
    // The loops below would take a negative count for an empty list and read on at the wrong spot.
    if (number < 0) throw FormatError("there is a count below 0");
    return number;
  };
  auto number = [&] { return bytes.Read<float>(); };
  for (int coasts = count(); coasts > 0; --coasts) {
    List<Vec3>& coast = chart.coasts.emplace_back();
    for (int points = count(); points > 0; --points) {
      float x = number(), y = number(), z = number();
      coast.push_back({x, y, z});
    }
  }
  for (float* edge : {&chart.edges.min.x, &chart.edges.min.y, &chart.edges.size.x, &chart.edges.size.y})
    *edge = number();
}

template <class Reader>
void ReadFile(SeaChart& chart, const std::string& name, Reader read) {
  Asset<TextFile> file = Assets::Find<TextFile>(name);
  // Thrown outside the try, as this message names the file already.
  if (!file) throw IoError("no such file: " + name);
  try {
    read(chart, file->text);
  } catch (const GameError& error) {
    throw FormatError(name + ": " + error.what());
  }
}

}  // namespace

SeaChart SeaChart::Read(int sea) {
  SeaChart chart;
  std::string name = "Map_" + ToText(sea);
  ReadFile(chart, name + "_ColisStrt", ReadGrid);
  ReadFile(chart, name, ReadCoasts);
  return chart;
}
