#pragma once

#include <string>
#include <utility>

#include "engine/base/list.h"

// The status of a process that has said why it cannot go on.
constexpr int HasComplained = 3;

// The lines of a file that hold commands.
struct Script {
  struct Line {
    int number;
    std::string text;
  };

  std::string file;
  List<Line> lines;

  static Script Read(const std::string& file);
  // What each captain does, when its first line names several. All that stands before the first `NAME:`
  // concerns everybody, as does what follows `all:`.
  List<std::pair<std::string, Script>> OfCaptains() const;
};
