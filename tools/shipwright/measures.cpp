/*
 * Turns the text of the ship table into Measures, one for each ship. ReadMeasures walks the lines
 * and splits them into words: the first word of a ship's own line is its name, the others are
 * pairs of key and value. The key finds a function in `setters`, which parses the value and stores
 * it in the newest ship. When that function returns false, ReadMeasures throws, so a table with
 * one bad word yields no ships at all.
 */
#include "tools/shipwright/measures.h"

#include <functional>
#include <map>

#include "engine/base/text.h"

namespace {

using Setter = std::function<bool(Measures&, std::string_view)>;

// The member's type picks the overload and with it the parser, so a new float, int, bool or color
// needs just one more row in `setters`. Text that is no number leaves the member as it was.
Setter Into(float Measures::*member) {
  return [member](Measures& m, std::string_view text) {
    auto number = ParseFloat(text);
    if (number) m.*member = *number;
    return number.has_value();
  };
}

Setter Into(int Measures::*member) {
  return [member](Measures& m, std::string_view text) {
    auto number = ParseInt(text);
    if (number) m.*member = *number;
    return number.has_value();
  };
}

// Other words than yes and no store false too, but the false returned for them makes ReadMeasures
// throw before the ship can be used.
Setter Into(bool Measures::*member) {
  return [member](Measures& m, std::string_view text) {
    m.*member = text == "yes";
    return text == "yes" || text == "no";
  };
}

// The word paint becomes a color with an alpha of 0, which lets the ship's paint show.
Setter Into(Color Measures::*member) {
  return [member](Measures& m, std::string_view text) {
    auto color = text == "paint" ? Color{0, 0, 0, 0} : ParseColor(text);
    if (color) m.*member = *color;
    return color.has_value();
  };
}

// place height rig sails yard rake, separated by "/"
bool AddMast(Measures& m, std::string_view text) {
  static const std::map<std::string, Rig, std::less<>> rigs = {
      {"square", Rig::Square}, {"gaff", Rig::Gaff}, {"lateen", Rig::Lateen}, {"junk", Rig::Junk}};
  List<std::string> parts = Split(text, '/');
  // Checked before the parts are taken by index. For example, 0.5/1.2/gaff/2/0.4/0 is a mast
  // halfway along the ship, 1.2 high, with two gaff sails, a lowest yard of 0.4 and no rake.
  if (parts.Count() != 6) return false;
  auto place = ParseFloat(parts[0]), height = ParseFloat(parts[1]), yard = ParseFloat(parts[4]),
       rake = ParseFloat(parts[5]);
  auto sails = ParseInt(parts[3]);
  auto rig = rigs.find(parts[2]);
  if (!place || !height || !yard || !rake || !sails || rig == rigs.end()) return false;
  // Reached when all six parts are good, so no half-read mast gets in. This setter appends where
  // the others overwrite: a ship with three masts repeats the key three times, while a second
  // length replaces the first.
  m.masts.push_back({*place, *height, rig->second, *sails, *yard, *rake});
  return true;
}

const std::map<std::string, Setter, std::less<>> setters = {{"length", Into(&Measures::length)},
                                                            {"beam", Into(&Measures::beam)},
                                                            {"draught", Into(&Measures::draught)},
                                                            {"freeboard", Into(&Measures::freeboard)},
                                                            {"sheer", Into(&Measures::sheer)},
                                                            {"bluff", Into(&Measures::bluff)},
                                                            {"transom", Into(&Measures::transom)},
                                                            {"forecastle", Into(&Measures::forecastle)},
                                                            {"quarterdeck", Into(&Measures::quarterdeck)},
                                                            {"poop", Into(&Measures::poop)},
                                                            {"guns", Into(&Measures::guns)},
                                                            {"decks", Into(&Measures::decks)},
                                                            {"bow-chasers", Into(&Measures::bowChasers)},
                                                            {"stern-chasers", Into(&Measures::sternChasers)},
                                                            {"lanterns", Into(&Measures::lanterns)},
                                                            {"bowsprit", Into(&Measures::bowsprit)},
                                                            {"jibs", Into(&Measures::jibs)},
                                                            {"spanker", Into(&Measures::spanker)},
                                                            {"ram", Into(&Measures::ram)},
                                                            {"horns", Into(&Measures::horns)},
                                                            {"cursed", Into(&Measures::cursed)},
                                                            {"artefacts", Into(&Measures::artefacts)},
                                                            {"men", Into(&Measures::men)},
                                                            {"helm", Into(&Measures::helm)},
                                                            {"top", Into(&Measures::top)},
                                                            {"hull", Into(&Measures::hull)},
                                                            {"band", Into(&Measures::band)},
                                                            {"trim", Into(&Measures::trim)},
                                                            {"bottom", Into(&Measures::bottom)},
                                                            {"deck", Into(&Measures::deck)},
                                                            {"sail", Into(&Measures::sail)},
                                                            {"gold", Into(&Measures::gold)},
                                                            {"mast", AddMast}};

}  // namespace

std::vector<Measures> ReadMeasures(std::string_view table) {
  std::vector<Measures> ships;
  int number = 0;
  for (const std::string& line : Split(table, '\n')) {
    // Counted before blank lines and comments are skipped, so that errors name the line's true
    // place in the file.
    ++number;
    // The test for emptiness comes first, so that line[0] exists. A # behind a blank begins no
    // comment: it is taken for a measure and fails.
    if (Trim(line).empty() || line[0] == '#') continue;
    auto fail = [&](const std::string& what) {
      throw FormatError("ships.txt:" + ToText(number) + ": " + what);
    };
    // A line that begins with a blank goes on with the ship before it.
    bool goesOn = line[0] == ' ';
    if (goesOn && ships.empty()) fail("there is no ship before this line");
    bool isName = !goesOn;
    for (const std::string& word : Split(Trim(line), ' ')) {
      if (word.empty()) continue;
      if (isName) {
        ships.emplace_back().name = word;
        // The ship is already in the list, so the list's size is its number, and the first gets 1.
        ships.back().number = static_cast<int>(ships.size());
        isName = false;
        continue;
      }
      size_t sign = word.find('=');
      // In guns=6 `sign` is 4, the key guns and the value 6. Without a sign the whole word is
      // looked up, and the check below must throw before sign + 1 wraps round to 0.
      auto setter = setters.find(word.substr(0, sign));
      if (sign == std::string::npos || setter == setters.end()) fail("unknown measure \"" + word + "\"");
      if (!setter->second(ships.back(), std::string_view(word).substr(sign + 1)))
        fail("\"" + word + "\" makes no sense");
    }
  }
  return ships;
}
