/*
 * Puts a sea's chart into the bytes and text of its files, in memory. The records of a sea are of
 * two kinds, and IsSpot parts them: spots go with their script names behind the grid, and the
 * others pass through PlaceOf, which checks them, into the table of places. That table takes all
 * seas at once, because ids and warehouses must not repeat from one sea to another. Mistakes are
 * reported at the word or record that holds them.
 */
#include "tools/make_charts/chart_files.h"

#include <map>

#include "engine/base/text.h"
#include "engine/data/bytes.h"
#include "game/ships/ship_list_file.h"
#include "game/world/anchorages.h"
#include "game/world/new_global_map.h"
#include "game/world/sea_places.h"
#include "tools/make_charts/coast.h"
#include "tools/make_charts/sea_source.h"

std::string GridFile(const SeaSource& sea) {
  std::string text;
  for (int row = 0; row < SeaGrid::Rows; ++row)
    for (int column = 0; column < SeaGrid::Columns; ++column) {
      Ground ground = sea.At({column, row});
      // All that is neither water nor coast becomes 2, and so do islands.
      text += ground == Ground::Water ? "0" : ground == Ground::Coast ? "1" : "2";
      text += column + 1 < SeaGrid::Columns ? " " : "\n";
    }
  // This is in units of the map, while the lines behind it count in cells.
  Vec2 start = FirstAnchorages[sea.number];
  text += ToText(start.x) + " " + ToText(start.y);
  constexpr std::string_view ways[] = {"at", "near", "north", "east", "south", "west"};
  for (const Record& spot : sea.places) {
    if (!sea.IsSpot(spot)) continue;
    GridPlace cell = sea.CellOf(spot);
    for (const auto& [name, value] : spot.settings) {
      // These words say where the spot lies and are no names for scripts. Each place= makes a line
      // of its own, so a spot with two of them has two lines with the same cell.
      if (std::ranges::find(ways, name.text) != std::end(ways)) continue;
      if (name.text != "place")
        name.Fail("\"" + name.text + "\" is none of: at near north east south west place");
      text += "\n" + ToText(cell.column) + " " + ToText(cell.row) + " " + value.text;
    }
  }
  return text;
}

std::string ContoursFile(const SeaSource& sea) {
  ByteWriter bytes;
  List<Outline> outlines = OutlinesOf(sea);
  bytes.Write<int>(outlines.Count());
  for (const Outline& outline : outlines) {
    bytes.Write<int>(outline.Count());
    // A point takes three floats, and its row is the third: column 4, row 7 is written as 4, 0, 7.
    for (Vec2 point : outline)
      for (float number : {point.x, 0.0f, point.y}) bytes.Write<float>(number);
  }
  for (int number : {0, 0, SeaGrid::Columns, SeaGrid::Rows}) bytes.Write<float>(static_cast<float>(number));
  return bytes.Bytes();
}

namespace {

struct Icon {
  std::string_view name;
  int number;
};
constexpr Icon Icons[] = {{"village", 8},  {"town", 9},     {"city", 10},
                          {"capital", 11}, {"academy", 15}, {"fort", 5}};

// Heading 0 looks to higher rows and 90 to higher columns. The cell behind lies the opposite way:
// for 90 it is the one at column - 1. Rounding picks a whole cell, so 45 asks for the one across
// the corner.
bool HasLandBehind(const SeaSource& sea, GridPlace cell, float heading) {
  heading *= DegToRad;
  return sea.IsLand(cell - GridPlace{RoundEven(std::sin(heading)), RoundEven(std::cos(heading))});
}

SeaPlace PlaceOf(const SeaSource& sea, const Record& record) {
  GridPlace cell = sea.CellOf(record);
  SeaPlace place{record.id.text, sea.number};
  // The half moves the place from the cell's corner to its middle.
  place.place = {NewGlobalMap::GridToWrldX(static_cast<float>(cell.column) + 0.5f),
                 NewGlobalMap::GridToWrldY(static_cast<float>(cell.row) + 0.5f)};
  for (const auto& [name, value] : record.settings) {
    if (name.text == "faction") {
      place.faction = Named(ShipListFile::Factions, value).value;
    } else if (name.text == "icon") {
      // A town is 9 here and becomes 12 in sea 3; villages, academies and forts keep their
      // numbers.
      place.icon = Named(Icons, value).number;
      // The towns of the New World have markers of their own.
      if (sea.number == 3 && place.icon >= 9 && place.icon <= 11) place.icon += 3;
      place.isFort = value.text == "fort";
    } else if (name.text == "warehouse") {
      place.saveIndex = *ParseInt(value.Whole());
      if (place.saveIndex < 500 || place.saveIndex > 6000)
        value.Fail("warehouses are numbered from 500 to 6000");
    } else if (name.text == "heading") {
      place.heading = *ParseFloat(value.Fraction());
    } else if (name.text != "at") {
      name.Fail("\"" + name.text + "\" is none of: at heading faction icon warehouse");
    }
  }
  // The checks from here on wait for the end of the loop, because they join settings that may come
  // in any order.
  if (place.icon == 0) record.id.Fail("a place needs an icon");
  if (!HasLandBehind(sea, cell, place.heading)) {
    std::string others;
    // Only the four straight headings are tried as advice, though a slanting one passes the check
    // as well.
    for (int heading = 0; heading < 360; heading += 90)
      if (HasLandBehind(sea, cell, static_cast<float>(heading))) others += " heading=" + ToText(heading);
    record.id.Fail(others.empty()
                       ? "no coast lies beside this place: put its letter on water that touches land"
                       : "this place turns its back to the water. With the land behind it:" + others);
  }
  // Both sides are equal for a fort with a warehouse and for a harbour without one. An index below
  // 0 means that none was given.
  if (place.isFort == (place.saveIndex >= 0))
    record.id.Fail("harbours have a warehouse, and forts have none");
  return place;
}

}  // namespace

std::string PlacesFile(const List<SeaSource>& seas) {
  std::string text;
  List<Record> records;
  std::map<int, std::string> warehouses;
  for (const SeaSource& sea : seas)
    for (const Record& record : sea.places) {
      // Spots are collected too, so that their ids are compared with those of the places.
      records.push_back(record);
      if (sea.IsSpot(record)) continue;
      SeaPlace p = PlaceOf(sea, record);
      // Forts all come with an index below 0 and would clash with each other, so they are let
      // through. A harbour has a warehouse setting for Find, or PlaceOf would have failed it.
      if (auto [first, isNew] = warehouses.emplace(p.saveIndex, record.id.Place()); !isNew && !p.isFort)
        record.Find("warehouse")->Fail("this is the warehouse of " + first->second);
      text += p.name + " " + ToText(p.sea) + " " + ToText(p.place.x) + " " + ToText(p.place.y) + " " +
              ToText(p.heading);
      for (int number : {static_cast<int>(p.isFort), p.faction, p.icon, p.saveIndex})
        text += " " + ToText(number);
      text += "\n";
    }
  ExpectUniqueIds(records);
  return text;
}
