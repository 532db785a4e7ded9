#pragma once

#include <limits>
#include <map>
#include <string>
#include <variant>

class FieldList;

// What a server has answered: texts by their keys.
using RemoteAnswer = std::map<std::string, std::string, std::less<>>;

// One of our numbers that a server may change: a row of a table, with its key, the place where it is kept,
// and what is accepted for it. Whatever does not fit is left out, with a line in the log, and the value
// stays.
class RemoteValue {
 public:
  static constexpr float Endless = std::numeric_limits<float>::infinity();

  // May put the text right before it is taken; false refuses it.
  using Rule = bool (*)(std::string& text);

  constexpr RemoteValue(const char* key, int* value, float lowest, float highest)
      : key(key), value(value), lowest(lowest), highest(highest) {}
  constexpr RemoteValue(const char* key, float* value, float lowest, float highest)
      : key(key), value(value), lowest(lowest), highest(highest) {}
  constexpr RemoteValue(const char* key, bool* value) : key(key), value(value) {}
  constexpr RemoteValue(const char* key, std::string* value, Rule rule = nullptr)
      : key(key), value(value), rule(rule) {}

  // In a key such as "gold_*", the star stands for the player's group of testers.
  void Take(const RemoteAnswer& answer, char group = 'a') const;
  // Every run of the game begins with the first values.
  void List(FieldList& f) const;

 private:
  bool Read(std::string text) const;

  const char* key;
  std::variant<int*, float*, bool*, std::string*> value;
  float lowest = 0, highest = 0;
  Rule rule = nullptr;
};

// Rules for texts.
namespace RemoteRules {

// Empty, or a page that a browser may be sent to.
bool IsWebPage(std::string& text);

}  // namespace RemoteRules
