/*
 * Judges one condition of a script: WhyNot reads it from the words and answers with an empty text
 * when it holds, else with how things stand. A bare path or a state word leads to a search for the
 * object, anything else to a comparison with a printed value. Names of earlier lines gather in one
 * set for the whole process, which RememberNames fills and only the state "gone" consults, so that
 * a misspelt name throws instead of passing at once.
 */
#include "tools/drive/condition.h"

#include <set>

#include "engine/base/text.h"
#include "engine/interface/ui_cursor.h"
#include "engine/scene/name.h"
#include "game/control/v_input.h"
#include "tools/drive/target.h"
#include "tools/drive/words.h"

namespace {

bool Compare(std::string_view left, std::string_view sign, std::string_view right) {
  auto a = ParseDouble(left), b = ParseDouble(right);
  // Two sides are equal as texts or as numbers, so 10 equals 10.0.
  bool equal = left == right || (a && b && *a == *b);
  if (sign == "=") return equal;
  if (sign == "!=") return !equal;
  if (!a || !b)
    throw GameError("only numbers are smaller or greater: " + std::string(left) + ", " + std::string(right));
  if (sign == "<") return *a < *b;
  if (sign == "<=") return *a <= *b;
  if (sign == ">") return *a > *b;
  if (sign == ">=") return *a >= *b;
  throw GameError("a comparison should be = != < <= > or >=, not " + std::string(sign));
}

// What keys and pad would press now.
Ref<Object> Framed() { return V_input::singletone->Gamepad_Cursor->Under(); }

std::string WhyNotFramed(const Object& object) {
  Ref<Object> framed = Framed();
  if (framed && (framed == &object || framed->IsBelow(object))) return "";
  return "the frame lies on " + (framed ? framed->FullName() : "nothing");
}

std::set<std::string> namedBefore;

// Whoever waits until something is gone that never was there has mistaken its name.
void ExpectKnown(std::string_view path) {
  for (const std::string& name : Split(path, '/'))
    if (!NameEntry::Find(name) && !namedBefore.contains(name))
      throw GameError("nothing was ever called " + name);
}

}  // namespace

void RememberNames(std::string_view line) {
  for (Words words(line); !words.AtEnd();)
    for (const std::string& name : Split(words.Next("a word"), '/')) namedBefore.insert(name);
}

std::string WhyNot(Words& words) {
  Words start = words;
  std::string path = words.Next("an object");
  if (words.AtEnd() || words.Peek() == "active" || words.Peek() == "gone" || words.Peek() == "framed") {
    // A bare path gets the state "there", which an inactive object meets too.
    std::string state = words.AtEnd() ? "there" : words.Next("a state");
    Ref<Object> object = LookFor(path);
    if (state == "gone") {
      ExpectKnown(path);
      return object ? path + " is still there" : "";
    }
    if (!object) return "there is no " + path;
    if (state == "framed") return WhyNotFramed(*object);
    return state == "there" || object->IsActiveInHierarchy() ? "" : path + " is not active";
  }
  // Target reads the path itself, so the words go back to where they began.
  words = start;
  Target target(words);
  std::string sign = words.Next("a comparison"), wanted = words.Rest("a value");
  std::string value = target.Print();
  return Compare(value, sign, wanted) ? "" : target.Name() + " = " + value;
}
