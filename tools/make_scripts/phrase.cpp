/*
 * Turns the lines of an entry into a tree by their columns, and hands out the words of one line
 * while checking them. A Phrase splits its line at once into plain words, which are read in order,
 * and settings, which are fetched by name from anywhere in the line. Both are used up by reading,
 * so ExpectEnd has to come last: whatever is left then is a slip. Failures of a phrase add its
 * usage to the message. Guess serves lookups of unknown ids, comparing by the number of changed
 * letters.
 */
#include "tools/make_scripts/phrase.h"

#include <utility>

#include "engine/base/text.h"

// ---- lines

// Those that stand deeper than `column`, from `next` on.
static List<ScriptLine> ReadBelow(const List<Piece>& lines, int& next, int column) {
  // `next` is shared by all levels of the recursion, so each line is taken once, by the deepest
  // level that fits. Columns 3, 5, 3 below a line in column 1 give two lines, the first with one
  // below it.
  List<ScriptLine> below;
  while (next < lines.Count() && lines[next].column > column) {
    const Piece& line = lines[next++];
    // The first line of a level sets its column. After 3 and 5 a line in column 4 is still deeper
    // than 3 but not beside 5, and fails here.
    if (!below.empty() && line.column != below[0].text.column)
      line.Fail("this line begins between two others; those beside it begin in column " +
                ToText(below[0].text.column) + ", where a tab counts as one blank");
    below.push_back({line, ReadBelow(lines, next, line.column)});
  }
  return below;
}

List<ScriptLine> ReadLines(const List<Piece>& entry) {
  // entry[0] is the head of the entry, whose column is the one the others have to exceed.
  int next = 1;
  return ReadBelow(entry, next, entry[0].column);
}

// ---- words

Phrase::Phrase(const ScriptLine& line, std::string usage) : line(line), usage(std::move(usage)) {
  // The first '=' divides a setting, so a value may hold more of them: "a=b=c" is a with the value
  // "b=c".
  for (const Piece& word : line.text.Words())
    if (size_t sign = word.text.find('='); sign == std::string::npos)
      words.push_back(word);
    else
      settings.push_back({word.Part(0, sign), word.Part(sign + 1)});
}

void Phrase::Fail(const Piece& piece, const std::string& what) const {
  piece.Fail(what + (usage.empty() ? "" : "; it is written: " + usage));
}

const Piece& Phrase::Peek() const { return words[std::min(next, words.Count() - 1)]; }

const Piece& Phrase::Next(const char* what) {
  // A line may hold nothing but settings.
  const Piece& last = words.empty() ? line.text : words.back();
  // The empty part behind the last word puts the message where the missing word should stand.
  if (AtEnd()) Fail(last.Part(last.text.size()), std::string(what) + " is missing");
  return words[next++];
}

// A word that does not fit stays where it is, so callers can try several in a row.
bool Phrase::Take(std::string_view word) {
  bool isIt = !AtEnd() && words[next].text == word;
  if (isIt) ++next;
  return isIt;
}

// Both limits are themselves allowed.
int Phrase::CheckedNumber(const Piece& piece, int least, int most) const {
  std::optional<int> number = ParseInt(piece.text);
  if (!number) Fail(piece, "\"" + piece.text + "\" is no whole number");
  if (*number < least) Fail(piece, piece.text + " is too little: the least is " + ToText(least));
  if (*number > most) Fail(piece, piece.text + " is too much: the most is " + ToText(most));
  return *number;
}

int Phrase::Number(const char* what, int least, int most) { return CheckedNumber(Next(what), least, most); }

// A word that is no number is left for the next reader. A number outside the limits still fails,
// and does not fall back to `otherwise`.
int Phrase::NumberOr(int otherwise, int least, int most) {
  return AtEnd() || !ParseInt(Peek().text) ? otherwise : Number("a number", least, most);
}

std::pair<int, int> Phrase::Range(const char* what, int least, int most) {
  // A single number gives one piece, which is then both front and back: "8" becomes 8 and 8.
  List<Piece> ends = Next(what).Split('-');
  if (ends.Count() > 2) Fail(ends[2], "a span has a beginning and an end, such as 8-17");
  return {CheckedNumber(ends[0], least, most), CheckedNumber(ends.back(), least, most)};
}

std::optional<Piece> Phrase::Setting(std::string_view name) {
  for (int i = 0; i < settings.Count(); ++i) {
    if (settings[i].name.text != name) continue;
    // Copied before RemoveAt, which destroys the entry. Taking it out lets ExpectEnd find settings
    // nobody asked for, and also a second one of the same name.
    Piece value = settings[i].value;
    settings.RemoveAt(i);
    if (value.text.empty()) Fail(value, "nothing stands behind the '='");
    return value;
  }
  return {};
}

int Phrase::NumberSetting(std::string_view name, int otherwise, int least, int most) {
  std::optional<Piece> value = Setting(name);
  return value ? CheckedNumber(*value, least, most) : otherwise;
}

void Phrase::ExpectEnd() const {
  if (!AtEnd()) Fail(words[next], "\"" + words[next].text + "\" is too much here");
  if (!settings.empty()) Fail(settings[0].name, "\"" + settings[0].name.text + "=\" means nothing here");
  if (!line.below.empty() && !hasReadBelow)
    line.below[0].text.Fail("nothing can stand below \"" + words[0].text +
                            "\": begin this line where that one begins");
}

// ---- guesses

// How many letters have to be changed, added or left out.
static int Distance(const std::string& a, const std::string& b) {
  // One row of the usual table is enough: after i letters of `a`, row[k] is the distance to the
  // first k letters of `b`. At first that is k, as all of them have to be added.
  List<int> row(b.size() + 1);
  for (int i = 0; i < row.Count(); ++i) row[i] = i;
  for (size_t i = 0; i < a.size(); ++i) {
    // `before` keeps the value diagonally above, which the row is about to overwrite.
    int before = std::exchange(row[0], static_cast<int>(i) + 1);
    for (int k = 1; k < row.Count(); ++k) {
      int changed = before + (a[i] != b[static_cast<size_t>(k) - 1]);
      before = row[k];
      row[k] = std::min({changed, row[k] + 1, row[k - 1] + 1});
    }
  }
  return row.back();
}

std::string Guess(const std::string& word, const std::set<std::string>& known) {
  std::string lower = ToLower(word), best;
  // One more than the distance still accepted: 5 letters give 3, so two changes pass; 12 letters
  // give 5, so four do. Since only a smaller distance replaces the best, the first in order wins a
  // tie.
  int least = std::max(2, static_cast<int>(word.size()) / 3) + 1;
  for (const std::string& one : known)
    if (int distance = Distance(lower, ToLower(one)); distance < least) {
      least = distance;
      best = one;
    }
  if (!best.empty()) return " Did you mean " + best + "?";
  constexpr size_t few = 80;
  if (known.size() > few) return "";
  std::string all = " There are:";
  for (const std::string& one : known) all += " " + one;
  return all;
}
