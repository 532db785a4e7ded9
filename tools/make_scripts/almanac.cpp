/*
 * Gathers the names that scripts may use from the text sources, the templates and the lands, so
 * that a reader of scripts can look a word up and get its number, its place or its loot. All of it
 * happens once, in the constructor, where each helper reads its own sources and adds to the
 * registers. The order matters: spots look up their locations, so AddLocations has to run before
 * AddSpots. The register of scripts stays empty here, and is filled by whoever reads them.
 */
#include "tools/make_scripts/almanac.h"

#include <algorithm>
#include <map>
#include <set>

#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/content/check.h"
#include "engine/data/files.h"
#include "game/loc/text_tables.h"
#include "game/ships/ship_list_file.h"
#include "game/world/land.h"
#include "game/world/new_global_map.h"
#include "tools/make_charts/sea_source.h"
#include "tools/make_tables/tables.h"

namespace {

void AddTexts(Almanac& known, const std::string& folder) {
  // Keys of these two folders go into both registers, so a page can also be named wherever any
  // text can.
  bool hasPages = folder == "Qwest" || folder == "Legends";
  for (const std::string& file : SourceFiles("texts/" + folder))
    for (const List<Piece>& entry : ReadEntries(file))
      for (const Piece& key : entry[0].Words()) {
        known.texts.Add(key.text, true);
        if (hasPages) known.pages.Add(key.text, true);
      }
}

// By the ids of their classes. Beasts have none.
std::map<std::string, Piece> PeoplesOfShips() {
  // emplace keeps the first faction if an id comes twice.
  std::map<std::string, Piece> peoples;
  for (const Record& shipClass : ReadRecords("ships.txt"))
    for (const Record& record : ForEachFaction(shipClass))
      peoples.emplace(record.Find("id")->text, *record.Find("faction"));
  return peoples;
}

// Only at some places is anything to do: one can stop there, or sink or meet somebody.
void AddLocations(Almanac& known) {
  constexpr int pirates = 0;  // their flag flies on the towers of outlaws
  const std::map<std::string, Piece> peoples = PeoplesOfShips();
  // Roles become sets of ids: a lair is in `tasks` and `lairs`, a tower in `tasks` and `towers`, a
  // ship in `tasks` alone.
  std::set<std::string> tasks{"StarsTarget"}, lairs, towers;
  for (const Record& thing : ReadRecords("things.txt"))
    if (const Piece* part = thing.Find("as")) {
      if (part->text == "tower" || part->text == "ship" || part->text == "lair") tasks.insert(thing.id.text);
      if (part->text == "lair") lairs.insert(thing.id.text);
      if (part->text == "tower") towers.insert(thing.id.text);
    }
  for (const std::string& file : SourceFiles("places"))
    for (const List<Piece>& entry : ReadEntries(file)) {
      // The first line of an entry names the place itself, so the search for things begins with
      // the second.
      auto hasOneOf = [&](const std::set<std::string>& things) {
        return std::any_of(entry.begin() + 1, entry.end(),
                           [&](const Piece& line) { return things.contains(line.FirstWord().text); });
      };
      Location place{hasOneOf(tasks), hasOneOf(lairs)};
      // Outlaws are entered once however many towers stand there, but each tower is a foe of its
      // own: two towers give one people and two foes.
      if (hasOneOf(towers)) place.peoples.push_back(pirates);
      for (const Piece& line : entry) {
        const Record thing = ReadRecord({line});
        if (towers.contains(thing.id.text)) place.foes.push_back("SYS_fort_tow");
        const Piece* ship = thing.Find("class");
        if (!ship) continue;
        place.foes.push_back(ship->text);
        // A class counts among the foes whatever carries it, but its people are added for lairs
        // alone. `at` throws if ships.txt has no such class.
        if (lairs.contains(thing.id.text))
          place.peoples.push_back(Named(ShipListFile::Factions, peoples.at(ship->text)).value);
      }
      known.locations.Add(entry[0].FirstWord().text, place);
    }
}

void AddSpots(Almanac& known, const SeaSource& sea) {
  for (const Record& record : sea.places) {
    if (const Piece* location = record.Find("place")) known.locations.Of(*location);
    GridPlace cell = sea.CellOf(record);
    // Half a cell is added to reach its middle: column 3 becomes 3.5 before it is turned into a
    // position on the map.
    known.spots.Add(record.id.text, {sea.number,
                                     {NewGlobalMap::GridToWrldX(static_cast<float>(cell.column) + 0.5f),
                                      NewGlobalMap::GridToWrldY(static_cast<float>(cell.row) + 0.5f)},
                                     record.id,
                                     record.Find("place") != nullptr});
  }
}

void AddIslands(Almanac& known) {
  // Lands without places use up no number: if the second of three has none, the others become 0
  // and 1. The order in lands.txt therefore decides the numbers.
  int number = 0;
  for (const Land& land : Land::Read(Files::Read(Assets::Root() + "models/lands.txt")))
    if (!land.Places().empty()) known.islands.Add(land.Name(), {number++, land.OnChart()});
}

}  // namespace

Almanac::Almanac() {
  for (const std::string& file : SourceFiles("goods"))
    for (const Record& record : ReadRecords(file))
      if (const Piece* at = record.Find("at")) goods.Add(record.id.text, *ParseInt(at->Whole()));
  for (const Record& record : ReadRecords("loot.txt")) loot.Add(record.id.text, true);
  for (const Record& shipClass : ReadRecords("ships.txt"))
    for (const Record& record : ForEachFaction(shipClass)) {
      const Piece* itsLoot = record.Find("loot");
      ships.Add(record.Find("id")->text, itsLoot ? itsLoot->text : "");
    }
  AddLocations(*this);
  for (const std::string& fighter : ContentCheck::Files("templates/Ashore/fighters", ".xml"))
    fighters.Add(fighter, true);
  for (const char* table : TextTables::Names) AddTexts(*this, TextFolder(table));
  // These are the numbers 0 to 3 that ReadSea gives.
  for (int sea = 0; sea < 4; ++sea) AddSpots(*this, SeaSource(sea));
  AddIslands(*this);
  for (const SeaPlace& place : SeaPlace::All()) places.Add(place.name, place);
}
