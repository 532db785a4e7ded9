#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"

// "content/tables/LootLists.txt:3:14" for the place `at` in a text that begins with line `firstLine` of a
// table.
std::string PlaceInTable(std::string_view table, std::string_view text, const char* at, int firstLine = 1);

// A whole number of a table; a FormatError for anything else.
int TableNumber(std::string_view text);

// A table that is a stream of words: loot, or ship classes. Every blank, tab and line feed ends a word, so
// two of them enclose an empty one. A keyword takes its values from the words behind it; these are looked at
// in their turn too, and like comments mean nothing unless they are keywords.
class WordStream {
 public:
  // In these tables a record starts and the table ends with:
  static constexpr std::string_view Add = "<Добавить>", End = "<Конец_файла>";

  // Without words, and with a line in the log, when there is no such table.
  explicit WordStream(const char* table);

  // Moves to the next word; false at the end.
  bool Next();
  std::string_view Word() const { return words[at]; }
  // The n-th value of the present keyword, from 1.
  std::string_view Value(int n) const;
  int Number(int n) const;

  // The record that the present keyword writes to.
  template <class Record>
  Record& Last(List<Record>& records) const {
    if (records.empty()) Fail(0, "comes before the first " + std::string(Add));
    return records.back();
  }

 private:
  // A FormatError at the keyword (0) or at one of its values.
  [[noreturn]] void Fail(int n, const std::string& what) const;

  const char* table;
  std::string_view text;
  List<std::string_view> words;
  int at = -1;
};
