#pragma once

#include <climits>
#include <map>
#include <optional>
#include <set>
#include <string>

#include "tools/make_tables/source_file.h"

// A line of a script, and those that stand below it.
struct ScriptLine {
  Piece text;
  List<ScriptLine> below;
};

// The lines behind an entry's first one.
List<ScriptLine> ReadLines(const List<Piece>& entry);

// The words of a line, one after the other. A slip is told where it stands, with what would be right there.
class Phrase {
 public:
  // The usage shows how such a line is written.
  Phrase(const ScriptLine& line, std::string usage = "");

  const ScriptLine& line;

  bool AtEnd() const { return next == words.Count(); }
  // The next one; the line's last one when there is no more.
  const Piece& Peek() const;
  const Piece& Next(const char* what);
  // Goes on behind the next word if it is this one.
  bool Take(std::string_view word);
  int Number(const char* what, int least = INT_MIN, int most = INT_MAX);
  int NumberOr(int otherwise, int least, int most);
  // FROM-TO, or one number for both.
  std::pair<int, int> Range(const char* what, int least, int most);
  // A setting, name=value, wherever it stands in the line; none when it is not there.
  std::optional<Piece> Setting(std::string_view name);
  int NumberSetting(std::string_view name, int otherwise, int least = 0, int most = INT_MAX);
  // Words that nobody asked for are a slip, and so are lines below this one unless they have been read.
  void ExpectEnd() const;

  [[noreturn]] void Fail(const Piece& piece, const std::string& what) const;

  bool hasReadBelow = false;

 private:
  int CheckedNumber(const Piece& piece, int least, int most) const;

  std::string usage;
  List<Piece> words;
  List<::Setting> settings;
  int next = 0;
};

// Ids of one kind, such as goods, and what stands for each.
template <class Value>
class Register {
 public:
  explicit Register(std::string what) : what(std::move(what)) {}

  void Add(const std::string& id, Value value) { entries.emplace(id, std::move(value)); }
  bool Has(const std::string& id) const { return entries.contains(id); }
  const Value& Of(const Piece& id) const;

 private:
  std::string what;
  std::map<std::string, Value> entries;
};

// " Did you mean ...?" for the one that is most like it; if none is, all of them, unless they are too many.
std::string Guess(const std::string& word, const std::set<std::string>& known);

template <class Value>
const Value& Register<Value>::Of(const Piece& id) const {
  if (auto found = entries.find(id.text); found != entries.end()) return found->second;
  std::set<std::string> known;
  for (const auto& entry : entries) known.insert(entry.first);
  id.Fail("\"" + id.text + "\" is no " + what + "." + Guess(id.text, known));
}
