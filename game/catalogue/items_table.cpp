/*
 * Turns the lines of the goods table into the list of goods. Read hands on one line at a time;
 * ReadLine finds its rule by the first cell and takes the place of each further cell as the index
 * of its goods, and ReadCell stores the value as the rule says. The line of ids lengthens the
 * list, so cells of other lines fail if it has not come before them. Link runs last, as it looks
 * up goods that may stand in later columns.
 */
#include "game/catalogue/items_table.h"

#include <ranges>

#include "engine/assets/picture.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/catalogue/table_text.h"
#include "game/catalogue/towar_list_load.h"

namespace ItemsTable {
namespace {

template <class T>
T& FieldOf(Tovar& goods, const Row& row) {
  // std::get picks the member pointer by its type and throws std::bad_variant_access for another,
  // so the T that a rule asks for has to match the field in its row.
  return goods.*std::get<T Tovar::*>(row.field);
}

void ReadWhole(Tovar& goods, const Row& row, std::string_view cell) {
  if (std::holds_alternative<int_z Tovar::*>(row.field))
    FieldOf<int_z>(goods, row) = TableNumber(cell);
  else
    FieldOf<int>(goods, row) = TableNumber(cell);
}

// Rounds rather than cuts off, since a fraction such as 0.29 has no exact float: times 100 it must
// still give 29.
int Scaled(std::string_view cell, float by) { return RoundEven(TowarListLoad::parseFloat(cell) * by); }

// The two sides of "left<separator>right".
std::pair<std::string, std::string> Halves(std::string_view cell, char separator) {
  List<std::string> parts = Split(cell, separator);
  if (parts.Count() < 2) throw FormatError("\"" + std::string(cell) + "\" lacks a '" + separator + "'");
  return {parts[0], parts[1]};
}

void ReadDay(std::string_view text, int& day, int& month) {
  auto [dayText, monthText] = Halves(text, '.');
  month = TableNumber(monthText);
  day = TableNumber(dayText);
}

void ReadPeriod(Tovar& goods, std::string_view cell) {
  auto [from, till] = Halves(cell, '-');
  ReadDay(from, goods._AlwaysInStockFromDay, goods._AlwaysInStockFromMonth);
  ReadDay(till, goods._AlwaysInStockTillDay, goods._AlwaysInStockTillMonth);
  // Comes last: a period that fails half-way is only logged, and it then does not set this flag,
  // whatever days it has already stored.
  goods._AlwaysInStockSet = true;
}

void ReadIcon(Tovar& goods, std::string_view cell) {
  std::optional<int> number = ParseInt(cell);
  goods._IconID = number.value_or(0);
  if (number) return;
  List<std::string> pieces = Split(cell, '|');
  goods._IconID_filename = pieces.Count() <= 2 ? pieces.back() : "";
  goods.spriteIcon = Assets::Load<Sprite>("Items/" + goods._IconID_filename);
}

void ReadBarter(Tovar& goods, std::string_view cell) {
  auto [id, count] = Halves(cell, ' ');
  // The count goes first because it can throw: nothing is stored then, and the two lists stay
  // equally long, with entry n of one belonging to entry n of the other.
  goods._Price_TOW_cnt.push_back(TableNumber(count));
  goods._Price_TOW_PostEncode.push_back(id);
}

void ReadCell(Tovar& goods, const Row& row, std::string_view cell) {
  switch (row.rule) {
    case Rule::Id:
      goods._ID = cell;
      break;
    case Rule::Text:
      FieldOf<std::string>(goods, row) = cell;
      break;
    case Rule::Whole:
      ReadWhole(goods, row, cell);
      break;
    case Rule::Tenths:
      FieldOf<int>(goods, row) = Scaled(cell, 10);
      break;
    case Rule::Hundredths:
      FieldOf<int>(goods, row) = Scaled(cell, 100);
      break;
    case Rule::One:
      FieldOf<bool>(goods, row) = TableNumber(cell) == 1;
      break;
    case Rule::Presence:
      FieldOf<bool>(goods, row) = true;
      break;
    case Rule::Period:
      ReadPeriod(goods, cell);
      break;
    case Rule::Icon:
      ReadIcon(goods, cell);
      break;
    case Rule::Barter:
      ReadBarter(goods, cell);
      break;
    case Rule::Kind:
      if (auto* kind = FindByKey(Kinds, cell)) goods._Type = kind->value;
      break;
    case Rule::DamageKind:
      if (auto* kind = FindByKey(DamageKinds, cell)) goods._damage_TYPE = kind->value;
      break;
  }
}

void ReadLine(List<Tovar>& tovars, std::string_view line, int lineNumber) {
  const Row* row = FindByKey(Rows, line.substr(0, line.find('\t')));
  if (!row) return;
  int index = -1;
  for (auto piece : line | std::views::split('\t') | std::views::drop(1)) {
    // A view into the line, not a copy, so that PlaceInTable can tell the column from its address.
    std::string_view cell(piece.begin(), piece.end());
    ++index;
    // Stands before the test for an empty cell, so that a gap among the ids still makes goods and
    // the columns behind it keep their index.
    if (row->rule == Rule::Id && index == tovars.Count()) tovars.emplace_back()._SysIndex = index;
    if (cell.empty()) continue;
    try {
      if (index >= tovars.Count()) throw FormatError("no ID stands above this cell");
      ReadCell(tovars[index], *row, cell);
    } catch (const GameError& error) {
      std::string mistake = PlaceInTable(Name, line, cell.data(), lineNumber) + ": " + std::string(row->key) +
                            " of goods " + ToText(index) + ": " + error.what();
      if (row->rule != Rule::Period) throw FormatError(mistake);
      EngineLog::Error(mistake);
    }
  }
}

// When the list has its final length.
void Link(List<Tovar>& tovars) {
  for (Tovar& goods : tovars) {
    for (const std::string& id : goods._Price_TOW_PostEncode)
      goods._Price_TOW.push_back(FindTovar(tovars, id));
    // The search cannot fail, since the goods itself matches; of several with one file name, all
    // get the first.
    if (!goods._IconID_filename.empty())
      goods.GetIconHere = &*std::ranges::find(tovars, goods._IconID_filename, &Tovar::_IconID_filename);
  }
}

}  // namespace

List<Tovar> Read(const List<std::string>& lines) {
  List<Tovar> tovars;
  for (int i = 0; i < lines.Count(); ++i) ReadLine(tovars, ReplaceAll(lines[i], ",", "."), i + 1);
  Link(tovars);
  return tovars;
}

}  // namespace ItemsTable
