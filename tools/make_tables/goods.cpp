/*
 * Writes the goods as a table with a line for each property and a tab-separated column for each
 * position. ByPosition puts the records in order and fills free positions with the reserve goods.
 * ColumnOf sorts the settings of one record into the rows, where Cell checks each value by the
 * rule of its row. GoodsTable then turns the columns into lines, so all columns need the same
 * order of rows.
 */
#include "engine/base/text.h"
#include "game/catalogue/items_table.h"
#include "tools/make_tables/tables.h"

namespace {

using ItemsTable::Reserve;
using ItemsTable::Row;
using ItemsTable::Rule;

constexpr int MaxPosition = 9999;

// Accepts two days of two whole numbers each, such as 1.5-31.8, and returns them as written. Once
// isGood is false the later tests are skipped, so numbers[1] is only read when it is there.
std::string Period(const Piece& value) {
  List<Piece> days = value.Split('-');
  bool isGood = days.Count() == 2;
  for (const Piece& day : days) {
    List<Piece> numbers = day.Split('.');
    isGood = isGood && numbers.Count() == 2 && ParseInt(numbers[0].text) && ParseInt(numbers[1].text);
  }
  if (!isGood) value.Fail("\"" + value.text + "\" is not DAY.MONTH-DAY.MONTH");
  return value.text;
}

// "Rum/5" becomes "Rum 5". The goods paid with have to be among the records themselves.
std::string Barter(const Piece& value, const List<Record>& goods) {
  List<Piece> parts = value.Parts(2, "GOODS/COUNT");
  ExpectId(parts[0], goods, "goods");
  return parts[0].text + " " + parts[1].Whole();
}

std::string Cell(const Row& row, const Piece& value, const List<Record>& goods) {
  switch (row.rule) {
    case Rule::Whole:
      return value.Whole();
    case Rule::Tenths:
    case Rule::Hundredths:
      return value.Fraction();
    case Rule::One:
    case Rule::Presence:
      // Here the name alone says it all, so a value is a slip, and the cell gets "1".
      if (!value.text.empty()) value.Fail("\"" + std::string(row.name) + "\" stands alone, without a value");
      return "1";
    case Rule::Kind:
      return std::string(Named(ItemsTable::Kinds, value).key);
    case Rule::DamageKind:
      return std::string(Named(ItemsTable::DamageKinds, value).key);
    case Rule::Period:
      return Period(value);
    case Rule::Barter:
      return Barter(value, goods);
    case Rule::Id:
    case Rule::Text:
    case Rule::Icon:
      break;
  }
  return value.text;
}

// The cells of one goods item for each row; only a price in goods may have several.
using Column = Array<List<std::string>, std::size(ItemsTable::Rows)>;

// Taken by value, as the defaults are written into the record. They then pass through the same
// rules as written settings: Rum gets Rum_desc for its description.
Column ColumnOf(Record record, const List<Record>& goods) {
  record.Default("id", record.id.text);
  record.Default("icon", record.id.text);
  record.Default("description", record.id.text + "_desc");
  Column column;
  for (const auto& [name, value] : record.settings) {
    // The position has no row in the table; ByPosition has already used it.
    if (name.text == "at") continue;
    const Row& row = Named(ItemsTable::Rows, name);
    // Named returns an element of Rows itself, so its distance from the beginning is the number of
    // the row.
    List<std::string>& cells = column[static_cast<int>(&row - ItemsTable::Rows)];
    if (!cells.empty() && row.rule != Rule::Barter) name.Fail("\"" + name.text + "\" is said twice");
    cells.push_back(Cell(row, value, goods));
  }
  return column;
}

List<const Record*> ByPosition(const List<Record>& goods) {
  List<const Record*> places;
  const Record* reserve = nullptr;
  for (const Record& record : goods) {
    // Left out of the order and needs no at=, because it goes wherever nothing else stands.
    if (record.id.text == Reserve) {
      reserve = &record;
      continue;
    }
    const Piece* at = record.Find("at");
    if (!at) record.id.Fail("at= has to give these goods a position");
    int position = *ParseInt(at->Whole());
    if (position < 0 || position > MaxPosition)
      at->Fail("a position lies between 0 and " + ToText(MaxPosition));
    // The gaps are filled with null for now. Positions 0 and 3 give four places, of which 1 and 2
    // are still free.
    if (position >= places.Count()) places.resize(position + 1);
    if (places[position]) at->Fail("this is the position of " + places[position]->id.text);
    places[position] = &record;
  }
  // The last place is never null, since the list only grows to a position that is filled at once;
  // the message can therefore use its id.
  if (!reserve && places.Contains(nullptr))
    places.back()->id.Fail("positions before this one are free, and no goods are called " +
                           std::string(Reserve));
  std::ranges::replace(places, nullptr, reserve);
  return places;
}

}  // namespace

std::string GoodsTable(const List<Record>& goods) {
  List<Column> columns;
  for (const Record* record : ByPosition(goods)) columns.push_back(ColumnOf(*record, goods));

  std::string table;
  for (int row = 0; row < Column::Count(); ++row) {
    // A row takes as many lines as its longest column, each beginning with the same key. If one
    // item has two barter prices, the others get an empty cell in the second line. A row that no
    // goods use still gets one line.
    int lines = 1;
    for (const Column& column : columns) lines = std::max(lines, column[row].Count());
    for (int line = 0; line < lines; ++line) {
      table += ItemsTable::Rows[row].key;
      for (const Column& column : columns)
        table += "\t" + (line < column[row].Count() ? column[row][line] : "");
      table += "\n";
    }
  }
  return table;
}
