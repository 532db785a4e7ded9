/*
 * Splits the line once, in the constructor, and then hands its words out from the front through
 * the cursor next, while Last takes them from the back. The readers test AtEnd before they touch
 * the list, so a missing word ends in a GameError that carries the caller's name for it.
 */
#include "tools/drive/words.h"

#include "engine/base/text.h"

Words::Words(std::string_view line) {
  // Trimming at each turn keeps a run of blanks from giving empty words.
  for (line = Trim(line); !line.empty(); line = Trim(line)) {
    bool quoted = line[0] == '"';
    if (quoted) line.remove_prefix(1);
    size_t end = quoted ? line.find('"') : line.find_first_of(" \t");
    if (quoted && end == std::string_view::npos) throw GameError("a quote is never closed");
    // The line say "a b"c gives say, a b and c. Two quotes with nothing between them give an empty
    // word, for which Peek returns the same as at the end.
    words.emplace_back(line.substr(0, end));
    line.remove_prefix(end == std::string_view::npos ? line.size() : end + 1);
  }
}

std::string_view Words::Peek() const { return AtEnd() ? std::string_view() : words[next]; }

std::string Words::Next(const char* what) {
  if (AtEnd()) throw GameError(std::string(what) + " is missing");
  return words[next++];
}

int Words::NextInt(const char* what) {
  std::string word = Next(what);
  auto number = ParseInt(word);
  if (!number) throw GameError(std::string(what) + " should be a whole number, not " + word);
  return *number;
}

float Words::NextNumber(const char* what) {
  std::string word = Next(what);
  auto number = ParseFloat(word);
  if (!number) throw GameError(std::string(what) + " should be a number, not " + word);
  return *number;
}

bool Words::NextSwitch(const char* on, const char* off) {
  std::string word = Next(on);
  if (word != on && word != off)
    throw GameError(std::string(on) + " or " + off + " was expected, not " + word);
  return word == on;
}

std::string Words::Rest(const char* what) {
  std::string rest = Next(what);
  while (!AtEnd()) rest += ' ' + words[next++];
  return rest;
}

std::string Words::Last(const char* what) {
  if (AtEnd()) throw GameError(std::string(what) + " is missing");
  // A word that was already read is never removed, for AtEnd has just said that some are left.
  std::string last = words.back();
  words.pop_back();
  return last;
}

void Words::ExpectEnd() const {
  if (!AtEnd()) throw GameError("nobody needs \"" + words[next] + "\" here");
}
