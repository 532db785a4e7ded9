#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/list.h"

// The readable sources all have one shape: an entry begins at the margin, indented lines go on with it, and
// lines that begin with '#' are comments.

// A piece of a source that knows where it stands.
struct Piece {
  std::string text;
  std::string file;
  int line = 0, column = 1;

  Piece Part(size_t start, size_t length = std::string::npos) const;
  // Without the blanks around it.
  Piece Trimmed() const;
  List<Piece> Split(char separator) const;
  List<Piece> Words() const;
  Piece FirstWord() const;

  // "content/source/loot.txt:3:14"
  std::string Place() const;
  // A FormatError that begins with the place.
  [[noreturn]] void Fail(const std::string& what) const;
  // The text itself, when it is what is asked for.
  const std::string& Whole() const;
  const std::string& Fraction() const;
  // For values such as 5/9: exactly so many parts.
  List<Piece> Parts(int count, const char* shape) const;
};

// The lines of each entry of a file of content/source.
List<List<Piece>> ReadEntries(const std::string& file);
// The same of a text, which mistakes call by this name.
List<List<Piece>> EntriesOf(const std::string& text, const std::string& name);
// The text files of a folder of content/source, as "goods/crew.txt" and so on.
List<std::string> SourceFiles(const std::string& folder);

// name=value, or a name alone.
struct Setting {
  Piece name, value;
};

// An entry of goods, loot or ship classes: an id and its settings.
struct Record {
  Piece id;
  List<Setting> settings;

  // None when it says nothing of that name.
  const Piece* Find(std::string_view name) const;
  // Says it, unless something of that name is said already.
  void Default(const std::string& name, const std::string& value);
};

Record ReadRecord(const List<Piece>& entry);
// An entry called "each" is no record: it gives its settings to those behind it, up to the next one.
List<Record> ReadRecords(const std::string& file);
// Fails when the piece names none of them.
void ExpectId(const Piece& id, const List<Record>& records, const char* what);
void ExpectUniqueIds(const List<Record>& records);

// The entry of a format's list that this piece names.
template <class Entry, size_t N>
const Entry& Named(const Entry (&entries)[N], const Piece& name) {
  std::string known;
  for (const Entry& entry : entries) {
    if (entry.name == name.text) return entry;
    known += " " + std::string(entry.name);
  }
  name.Fail("\"" + name.text + "\" is none of:" + known);
}

// A file of content that is made from the sources. Another build may write the same one, and a game read it,
// at this moment: each sees a whole one.
void WriteMade(const std::string& name, const std::string& text);

// The main function of a tool that makes such files, in the content folder that its first argument names, if
// any. It tells the mistake at which that broke off, and keeps it until the tool runs without one.
int RunMaker(int count, char** arguments, const std::function<void()>& make);
// What such tools have refused, and the game therefore does not know.
std::vector<std::string> RefusedSources();
