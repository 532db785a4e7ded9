/*
 * Turns the places of an island into lines of text and back. Each place is two flags, then the
 * counters in the order of one table that writing and reading share. The helpers move a common
 * position through the lines and throw at the first wrong one; the reader catches that and keeps
 * the places before it.
 */
#include "game/save/land_save_file.h"

#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/core/int_z.h"

namespace {

using Place = LandSaveFile::Place;

// This order is part of the file's format: changed, it would put old counts into the wrong fields.
constexpr int Place::*Counters[] = {&Place::OpenedChestsHere, &Place::OpenedCagesHere,
                                    &Place::KilledEnemiesHere};

bool ReadFlag(const List<std::string>& lines, int& at) {
  if (at >= lines.Count()) throw FormatError("the text ends within a place");
  const std::string& line = lines[at++];
  if (line != "True" && line != "False") throw FormatError("\"" + line + "\" is neither True nor False");
  return line == "True";
}

int ReadCounter(const List<std::string>& lines, int& at) {
  int_z counter;
  counter.Load(lines, at);
  if (counter < 0) throw FormatError("nobody has done something " + counter.ToString() + " times");
  return counter;
}

}  // namespace

std::string LandSaveFile::Write() const {
  std::string text;
  for (const Place& place : places) {
    for (bool flag : {place.RevealedOnMap, place.VisitedMark}) text += flag ? "True\n" : "False\n";
    for (int Place::*counter : Counters) int_z(place.*counter).Save(text);
  }
  return text;
}

LandSaveFile LandSaveFile::Read(std::string_view text) {
  LandSaveFile land;
  List<std::string> lines = SplitLines(text);
  // The text ends with a line break, and the empty line behind it would be taken for a broken
  // place.
  if (lines.back().empty()) lines.pop_back();
  try {
    for (int at = 0; at < lines.Count();) {
      Place place;
      place.RevealedOnMap = ReadFlag(lines, at);
      place.VisitedMark = ReadFlag(lines, at);
      for (int Place::*counter : Counters) place.*counter = ReadCounter(lines, at);
      // Added only when whole: if the third place is damaged, two are kept and the log says
      // "behind place 2".
      land.places.push_back(place);
    }
  } catch (const FormatError& error) {
    EngineLog::Error("The save of an island is damaged behind place " + ToText(land.places.Count()) + ": " +
                     error.what());
  }
  return land;
}
