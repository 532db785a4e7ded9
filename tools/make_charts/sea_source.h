#pragma once

#include <string_view>

#include "game/world/sea_grid.h"
#include "tools/make_tables/source_file.h"

enum class Ground {
  Water,
  Coast,
  Mountains,  // nothing stands there at sea: they lie behind the coast
  Strait,
  Island,  // one of models/lands.txt, which has a shore of its own
};

// A sea as content/source/charts has it: a sign for each cell, north above, and below them a record for each
// place that a letter marks. Files such as 0-tasks.txt have more spots of sea 0, each told by its way from
// another place.
struct SeaSource {
  explicit SeaSource(int number);

  int number;
  List<Record> places;

  // Beyond the edge it goes on as it ends there.
  Ground At(GridPlace cell) const;
  bool IsLand(GridPlace cell) const;
  // The sign itself, to say what is wrong with it.
  Piece SignAt(GridPlace cell) const;
  // A small letter marks a spot that only scripts know, and so does none.
  bool IsSpot(const Record& place) const;
  GridPlace CellOf(const Record& place) const;

 private:
  GridPlace CellOfLetter(const Record& place) const;

  List<Piece> rows;  // the southernmost first
};

// Refuses a sea on which a ship would get stuck, or that lacks what code expects of it.
void CheckSea(const SeaSource& sea);
