#pragma once

#include <string>

#include "game/events/new_event.h"
#include "tools/make_tables/source_file.h"

// What a step was made of.
struct StepLine : Piece {
  List<Piece> tasks;  // of a landing: a line for each
};

// A script with the lines of its steps.
struct SourceScript {
  Piece id;
  NewEvent event;
  List<StepLine> lines;
};

// All scripts of content/source/scripts, and one for each harbour and fort of the charts that has none there.
// A FormatError names the place of a slip, and says what would be right there.
List<SourceScript> ReadScripts();
// Those of another file alone, with the harbours and forts; without a file, only these.
List<SourceScript> ReadScripts(const std::string& file);

// The ids of those that this step may start.
List<std::string> StartedBy(const CMD& step);

std::string TableOf(const List<SourceScript>& scripts);
