#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"

// One line of a script, word by word. Quotes keep blanks together. What is missing or no number is a
// GameError.
class Words {
 public:
  explicit Words(std::string_view line);

  bool AtEnd() const { return next == words.Count(); }
  // Empty at the end.
  std::string_view Peek() const;
  // `what` names the word in the error when there is none.
  std::string Next(const char* what);
  int NextInt(const char* what);
  float NextNumber(const char* what);
  // Whether the next one is `on`; nothing but these two will do.
  bool NextSwitch(const char* on, const char* off);
  // All that is left, with single blanks.
  std::string Rest(const char* what);
  // The line's last word, which Next and Rest then no longer see.
  std::string Last(const char* what);
  // Words that nobody asked for are a mistake.
  void ExpectEnd() const;

 private:
  List<std::string> words;
  int next = 0;
};
