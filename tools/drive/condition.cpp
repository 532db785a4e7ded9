#include "tools/drive/condition.h"

#include "engine/base/text.h"
#include "tools/drive/target.h"
#include "tools/drive/words.h"

namespace {

bool Compare(std::string_view left, std::string_view sign, std::string_view right) {
  auto a = ParseDouble(left), b = ParseDouble(right);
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

}  // namespace

std::string WhyNot(Words& words) {
  Words start = words;
  std::string path = words.Next("an object");
  if (words.AtEnd() || words.Peek() == "active" || words.Peek() == "gone") {
    std::string state = words.AtEnd() ? "there" : words.Next("a state");
    Ref<Object> object = LookFor(path);
    if (state == "gone") return object ? path + " is still there" : "";
    if (!object) return "there is no " + path;
    return state == "there" || object->IsActiveInHierarchy() ? "" : path + " is not active";
  }
  words = start;
  Target target(words);
  std::string sign = words.Next("a comparison"), wanted = words.Rest("a value");
  std::string value = target.Print();
  return Compare(value, sign, wanted) ? "" : target.Name() + " = " + value;
}
