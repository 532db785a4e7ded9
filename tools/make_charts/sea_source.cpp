/*
 * Reads one chart into rows of signs and a list of places, then tells what ground a cell has and
 * on which cell a place lies. The constructor checks the signs and the length of each row first,
 * so the other methods look into the rows without checking them again. A place is found by its
 * letter, or by counting cells from the letter of another place.
 */
#include "tools/make_charts/sea_source.h"

#include "engine/base/text.h"

namespace {

// The order is that of Ground, because GroundOf casts the index: '.' is 0 and so Water, '&' is 4
// and so Island.
constexpr std::string_view Signs = ".%^:&";

// Letters are places, which lie on water.
Ground GroundOf(char sign) {
  size_t ground = Signs.find(sign);
  return ground == std::string_view::npos ? Ground::Water : static_cast<Ground>(ground);
}

bool IsSmall(char sign) { return sign >= 'a' && sign <= 'z'; }
bool IsLetter(char sign) { return IsSmall(sign) || (sign >= 'A' && sign <= 'Z'); }

void ExpectSigns(const Piece& row) {
  if (row.text.size() != SeaGrid::Columns)
    row.Fail("this line has " + ToText(TextLength(row.text)) + " signs, and not " + ToText(SeaGrid::Columns));
  for (size_t i = 0; i < row.text.size(); ++i)
    if (!IsLetter(row.text[i]) && Signs.find(row.text[i]) == std::string_view::npos)
      row.Part(i, 1).Fail("this sign is none of " + std::string(Signs) + ", and no letter");
}

}  // namespace

SeaSource::SeaSource(int number) : number(number) {
  std::string file = "charts/" + ToText(number) + ".txt";
  List<List<Piece>> lines = ReadEntries(file);
  if (lines.Count() < SeaGrid::Rows)
    throw FormatError("content/source/" + file + ": a sea has " + ToText(SeaGrid::Rows) + " lines");
  // The file has the north on top, but rows count northwards, so they are stored from the last
  // line up.
  for (int row = SeaGrid::Rows - 1; row >= 0; --row) {
    ExpectSigns(lines[row][0]);
    rows.push_back(lines[row][0]);
  }
  for (int i = SeaGrid::Rows; i < lines.Count(); ++i) places.push_back(ReadRecord(lines[i]));
  // The dash keeps sea 1 from taking the files of sea 10.
  for (const std::string& more : SourceFiles("charts"))
    if (more.starts_with("charts/" + ToText(number) + "-"))
      std::ranges::copy(ReadRecords(more), std::back_inserter(places));
}

Piece SeaSource::SignAt(GridPlace cell) const { return rows[cell.row].Part(cell.column, 1); }

Ground SeaSource::At(GridPlace cell) const {
  int column = std::clamp(cell.column, 0, SeaGrid::Columns - 1);
  return GroundOf(rows[std::clamp(cell.row, 0, SeaGrid::Rows - 1)].text[static_cast<size_t>(column)]);
}

bool SeaSource::IsLand(GridPlace cell) const {
  Ground ground = At(cell);
  return ground == Ground::Coast || ground == Ground::Mountains || ground == Ground::Island;
}

bool SeaSource::IsSpot(const Record& place) const {
  const Piece* letter = place.Find("at");
  return place.Find("near") || (letter && IsSmall(letter->text[0]));
}

GridPlace SeaSource::CellOf(const Record& place) const {
  const Piece* near = place.Find("near");
  if (!near) return CellOfLetter(place);
  // The host must have a letter of its own, as the way is counted from there.
  auto host = std::ranges::find(places, near->text, [](const Record& other) { return other.id.text; });
  if (host == places.end() || !host->Find("at"))
    near->Fail("no letter of this chart is called " + near->text);
  auto cells = [&](const char* way) {
    const Piece* count = place.Find(way);
    return count ? *ParseInt(count->Whole()) : 0;
  };
  // With east=2 and south=1 this adds 2 columns and takes away 1 row.
  return CellOfLetter(*host) + GridPlace{cells("east") - cells("west"), cells("north") - cells("south")};
}

GridPlace SeaSource::CellOfLetter(const Record& place) const {
  const Piece* letter = place.Find("at");
  if (!letter || letter->text.size() != 1 || !IsLetter(letter->text[0]))
    (letter ? *letter : place.id).Fail("a place needs its letter on the chart, as in at=A");
  // The search starts in the south, so of a letter that stands twice the southern one counts.
  for (int row = 0; row < SeaGrid::Rows; ++row)
    if (size_t column = rows[row].text.find(letter->text); column != std::string::npos)
      return {static_cast<int>(column), row};
  letter->Fail("the chart has no " + letter->text);
}
