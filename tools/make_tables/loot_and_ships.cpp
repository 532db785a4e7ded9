/*
 * Turns the records of loot lists and ship classes into the text of two tables, with one line for
 * each keyword and its values. Each record is opened by WordStream::Add, and one WordStream::End
 * closes the table, even when it holds no record. On the way names and values are checked against
 * the format's own lists and the ids of goods and loot, and a mistake fails at the piece that
 * holds it. A ship class first goes through ForEachFaction, and what comes of that through
 * ShipRecord.
 */
#include "game/catalogue/loot_table.h"
#include "game/catalogue/table_text.h"
#include "game/ships/ship_list_file.h"
#include "tools/make_tables/tables.h"

namespace {

using ShipListFile::Key;
using ShipListFile::Rule;

// In the place of a faction: the game knows no such word, and leaves the class out of all squadrons.
constexpr const char* NoFaction = "none";

std::string Line(std::string_view keyword, const std::string& values = "") {
  return std::string(keyword) + (values.empty() ? "" : " ") + values + "\n";
}

// A value such as 2/6/50 becomes "2 6 50". Chests are looked up first, so a name that is both a
// chest's and a goods id means the chest.
std::string LootEntry(const Setting& entry, const List<Record>& goods) {
  List<Piece> parts = entry.value.Parts(3, "LEAST/BELOW/CHANCE");
  std::string numbers = parts[0].Whole();
  for (int i : {1, 2}) numbers += " " + parts[i].Whole();
  if (auto* chest = FindByName(LootTable::Chests, entry.name.text)) return Line(chest->key, numbers);
  ExpectId(entry.name, goods, "goods");
  return Line(LootTable::Goods, entry.name.text + " " + numbers);
}

std::string ShipValue(const Key& key, const Piece& value, const List<Record>& loot,
                      const List<Record>& goods) {
  switch (key.rule) {
    case Rule::Whole:
    case Rule::HullNumber:
      return value.Whole();
    case Rule::BoardingDamage: {
      List<Piece> parts = value.Parts(2, "LEAST/MOST");
      return parts[0].Whole() + " " + parts[1].Whole();
    }
    case Rule::Faction:
      return value.text == NoFaction ? NoFaction : std::string(Named(ShipListFile::Factions, value).key);
    case Rule::LootId:
      ExpectId(value, loot, "loot");
      break;
    case Rule::Artefact:
    case Rule::Ammunition:
      ExpectId(value, goods, "goods");
      break;
    case Rule::Text:
      if (value.text.empty()) value.Fail("a value is missing");
  }
  return value.text;
}

std::string ShipRecord(const Record& record, const List<Record>& loot, const List<Record>& goods) {
  Array<List<std::string>, std::size(ShipListFile::Keys)> lines;
  for (const auto& [name, value] : record.settings) {
    const Key& key = Named(ShipListFile::Keys, name);
    // Named gives back the element of Keys itself, so its distance from the start is the key's
    // index. Lines gathered by that index come out in the order of Keys, whatever the order in the
    // source.
    List<std::string>& said = lines[static_cast<int>(&key - ShipListFile::Keys)];
    // Looked at before the line is added: an artefact may be said MaxArtefacts times, any other
    // key once.
    if (said.Count() == (key.rule == Rule::Artefact ? ShipParams::MaxArtefacts : 1))
      name.Fail("\"" + name.text + "\" is said too often");
    said.push_back(Line(key.key, ShipValue(key, value, loot, goods)));
  }
  std::string text = Line(WordStream::Add);
  for (const List<std::string>& said : lines)
    for (const std::string& line : said) text += line;
  return text;
}

}  // namespace

List<Record> ForEachFaction(Record shipClass) {
  // Set before the factions are split, so that all records share it: "sloop" with faction=red,blue
  // gives the ids "sloop" and "sloop_blue", both named "class_sloop".
  shipClass.Default("name", "class_" + shipClass.id.text);
  shipClass.Default("faction", NoFaction);
  List<Piece> factions = shipClass.Find("faction")->Split(',');
  List<Record> records;
  for (const Piece& faction : factions) {
    Record& record = records.emplace_back(shipClass);
    if (records.Count() > 1) record.id.text += "_" + faction.text;
    // This has to wait until the faction stands behind the id, or all records would get the first
    // one's.
    record.Default("id", record.id.text);
    for (Setting& setting : record.settings)
      if (setting.name.text == "faction") setting.value = faction;
  }
  return records;
}

std::string LootLists(const List<Record>& loot, const List<Record>& goods) {
  std::string table;
  for (const Record& record : loot) {
    table += Line(WordStream::Add) + Line(LootTable::Id, record.id.text);
    for (const Setting& entry : record.settings) table += LootEntry(entry, goods);
  }
  return table + Line(WordStream::End);
}

std::string ShipClasses(const List<Record>& classes, const List<Record>& loot, const List<Record>& goods) {
  std::string table;
  for (const Record& shipClass : classes)
    for (const Record& record : ForEachFaction(shipClass)) table += ShipRecord(record, loot, goods);
  return table + Line(WordStream::End);
}
