/*
 * Turns the text of a place into a LocationFile and back. Read takes the words strictly in order:
 * the head numbers, a count, then for each thing its kind, nine numbers and, for some kinds, one
 * word more. Print writes that same order, so the two must change together.
 */
#include "game/world/location_file.h"

#include <algorithm>

#include "engine/base/error.h"
#include "engine/base/text.h"

namespace {

// Seven times six numbers come first. The ship's place and heading are in the first six, the differences
// between one meeting and the next in the second.
constexpr int HeadWords = 42;

class Tokens {
 public:
  explicit Tokens(std::string text) {
    for (char& sign : text)
      if (sign == '\t' || sign == '\n') sign = ' ';
    words = Split(text, ' ');
  }

  std::string Word() {
    if (next >= words.Count()) throw FormatError("this text of a place is cut off");
    return words[next++];
  }
  float Number() {
    std::string word = Word();
    // A decimal comma is taken too: 3,5 reads as 3.5.
    std::ranges::replace(word, ',', '.');
    auto number = ParseFloat(word);
    // Word has already moved next on, so the message counts words from 1.
    if (!number) throw FormatError("\"" + word + "\" is no number, at word " + ToText(next));
    return *number;
  }
  Vec3 Numbers() {
    float x = Number(), y = Number();
    return {x, y, Number()};
  }

 private:
  List<std::string> words;
  int next = 0;
};

// Nobody sees a thousandth.
void Add(std::string& text, const Vec3& numbers) {
  for (float number : {numbers.x, numbers.y, numbers.z})
    text += " " + ToText(std::round(number * 1000) / 1000);
}

}  // namespace

LocationFile LocationFile::Read(const std::string& text) {
  Tokens tokens(text);
  float head[HeadWords];
  for (float& number : head) number = tokens.Number();
  LocationFile file{.shipPlace = {head[0], head[1], head[2]}, .shipYaw = head[4]};
  // Without a positive least size the defaults stay: size 1 and no turn.
  if (head[6] > 0) file.leastSize = head[6], file.greatestSize = head[7], file.turn = head[8];

  int count = Truncate(tokens.Number());
  for (int i = 0; i < count; ++i) {
    Thing thing{.kind = Truncate(tokens.Number())};
    for (Vec3* numbers : {&thing.position, &thing.euler, &thing.scale}) *numbers = tokens.Numbers();
    if (HasWord(thing.kind)) thing.word = tokens.Word();
    file.things.push_back(thing);
  }
  return file;
}

std::string LocationFile::Print() const {
  std::string text;
  // Four triples make the first two rows, 12 numbers; five rows of six zeros fill up the 42 that
  // Read expects.
  for (Vec3 numbers : {shipPlace, {0, shipYaw, 0}, {leastSize, greatestSize, turn}, {}}) Add(text, numbers);
  for (int row = 2; row < 7; ++row) text += "\n0 0 0 0 0 0";
  text += "\n" + ToText(things.Count());
  for (const Thing& thing : things) {
    text += "\n" + ToText(thing.kind);
    for (const Vec3& numbers : {thing.position, thing.euler, thing.scale}) Add(text, numbers);
    if (HasWord(thing.kind)) text += " " + thing.word;
  }
  // Add puts a space before each number, so the text begins with one that must go.
  return text.substr(1);
}
