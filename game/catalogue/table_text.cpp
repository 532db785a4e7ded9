/*
 * Reads numbers and words out of tables and tells where a mistake stands. A WordStream cuts its
 * whole table into words at once; Next has to succeed before Word, Value or Number is used, as the
 * stream starts before the first word. Errors find their place by address, so the words stay views
 * into the text.
 */
#include "game/catalogue/table_text.h"

#include "engine/assets/asset.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/catalogue/table_words.h"

std::string PlaceInTable(std::string_view table, std::string_view text, const char* at, int firstLine) {
  std::string_view before(text.data(), at);
  int line = firstLine + static_cast<int>(std::ranges::count(before, '\n'));
  // On the first line rfind gives npos, and npos + 1 is 0: the column then counts from the start
  // of the text.
  int column = 1 + TextLength(before.substr(before.rfind('\n') + 1));
  return TableFile(table) + ":" + ToText(line) + ":" + ToText(column);
}

int TableNumber(std::string_view text) {
  if (std::optional<int> number = ParseInt(text)) return *number;
  throw FormatError("\"" + std::string(text) + "\" is no whole number");
}

WordStream::WordStream(const char* table) : table(table) {
  Asset<TextFile> file = Assets::Find<TextFile>(table);
  if (!file) {
    EngineLog::Message("no such file");
    return;
  }
  text = file->text;
  // "a", two blanks and "b" make three words, the middle one empty. The last word has no separator
  // behind it and ends the loop.
  for (size_t start = 0, end = 0; end != std::string_view::npos; start = end + 1) {
    end = text.find_first_of(" \t\n", start);
    words.push_back(text.substr(start, end - start));
  }
}

bool WordStream::Next() { return ++at < words.Count() && Word() != End; }

std::string_view WordStream::Value(int n) const {
  // Blames the keyword, since there is no word at n to point to.
  if (at + n >= words.Count()) Fail(0, "the table ends before its values");
  return words[at + n];
}

int WordStream::Number(int n) const {
  std::string_view value = Value(n);
  try {
    return TableNumber(value);
  } catch (const FormatError& error) {
    Fail(n, error.what());
  }
}

void WordStream::Fail(int n, const std::string& what) const {
  throw FormatError(PlaceInTable(table, text, words[at + n].data()) + ": " + std::string(Word()) + ": " +
                    what);
}
