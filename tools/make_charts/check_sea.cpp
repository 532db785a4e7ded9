/*
 * Checks one sea's chart against itself and against what the code and the models expect of it, and
 * reports a mistake at the sign or the line that causes it. CheckSea runs the checks one after
 * another; they share no state but the sea, which they only read. Most go cell by cell through
 * ForEachCell, which clips to the grid. ExpectOneWater instead measures sailing distances with
 * SailFrom, to find water that is cut off and routes that are too long.
 */
#include <queue>

#include "engine/base/text.h"
#include "game/world/anchorages.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"
#include "tools/make_charts/islands.h"
#include "tools/make_charts/sea_source.h"

namespace {

// The dots that the map has for a route, one for each cell on its way.
constexpr int RouteDots = 256;

GridPlace CellOf(Vec2 onMap) {
  return {NewGlobalMap::WrldToGridX(onMap.x), NewGlobalMap::WrldToGridY(onMap.y)};
}

template <class Visitor>
void ForEachCell(GridPlace from, GridPlace to, Visitor visit) {
  // Both ends are included, and what lies beyond the sea is cut off. Callers may therefore ask for
  // cells around one at the edge without a test of their own.
  for (int row = std::max(from.row, 0); row <= std::min(to.row, SeaGrid::Rows - 1); ++row)
    for (int column = std::max(from.column, 0); column <= std::min(to.column, SeaGrid::Columns - 1); ++column)
      visit(GridPlace{column, row});
}
template <class Visitor>
void ForEachAround(GridPlace cell, int reach, Visitor visit) {
  ForEachCell({cell.column - reach, cell.row - reach}, {cell.column + reach, cell.row + reach}, visit);
}
template <class Visitor>
void ForEachCell(Visitor visit) {
  ForEachCell({0, 0}, {SeaGrid::Columns - 1, SeaGrid::Rows - 1}, visit);
}

// How far a ship sails to each cell by way of their middles; below 0 where it never comes.
List<float> SailFrom(const SeaSource& sea, GridPlace start) {
  auto index = [](GridPlace cell) { return cell.row * SeaGrid::Columns + cell.column; };
  // Below 0 also means that a cell is not settled yet.
  List<float> way(SeaGrid::Columns * SeaGrid::Rows, -1);
  using Step = std::pair<float, int>;
  // With std::greater the shortest way comes out first, so the first length that a cell gets is
  // its final one.
  std::priority_queue<Step, std::vector<Step>, std::greater<>> steps;
  steps.emplace(0.0f, index(start));
  while (!steps.empty()) {
    auto [length, at] = steps.top();
    steps.pop();
    // A cell can wait here several times, once for each neighbour that reached it. The longer ways
    // are dropped.
    if (way[at] >= 0) continue;
    way[at] = length;
    GridPlace cell{at % SeaGrid::Columns, at / SeaGrid::Columns};
    ForEachAround(cell, 1, [&](GridPlace next) {
      // A slanting step needs water in both cells that it passes between, so no ship cuts a corner
      // of land. For a straight step these two are just the cell itself and the next one.
      if (sea.IsLand(next) || sea.IsLand({next.column, cell.row}) || sea.IsLand({cell.column, next.row}))
        return;
      bool isAslant = next.column != cell.column && next.row != cell.row;
      steps.emplace(length + (isAslant ? std::sqrt(2.0f) : 1), index(next));
    });
  }
  return way;
}

void ExpectOneWater(const SeaSource& sea) {
  // The start has to be water, which CheckSea has tested before it comes here.
  List<float> way = SailFrom(sea, CellOf(FirstAnchorages[sea.number]));
  ForEachCell([&](GridPlace cell) {
    if (!sea.IsLand(cell) && way[cell.row * SeaGrid::Columns + cell.column] < 0)
      sea.SignAt(cell).Fail("no ship ever comes to this water");
  });

  // The farthest place from anywhere lies at one end of the longest way.
  int end = static_cast<int>(std::ranges::max_element(way) - way.begin());
  // Cells without a way hold -1 and cannot win. A slanting step counts as 1.41 though it enters
  // one cell, so the length is never below the number of steps: 100 of them give 141.
  float longest = std::ranges::max(SailFrom(sea, {end % SeaGrid::Columns, end / SeaGrid::Columns}));
  if (longest > RouteDots)
    sea.SignAt({end % SeaGrid::Columns, end / SeaGrid::Columns})
        .Fail("a route from here is up to " + ToText(static_cast<int>(longest)) +
              " cells long, and has only " + ToText(RouteDots) + " dots");
}

void ExpectClearCoasts(const SeaSource& sea) {
  // Each cell stands for the square of four with itself at the lowest row and column. The last row
  // and column are left out, since they have no neighbour beyond.
  ForEachCell({0, 0}, {SeaGrid::Columns - 2, SeaGrid::Rows - 2}, [&](GridPlace cell) {
    bool here = sea.IsLand(cell), beside = sea.IsLand({cell.column + 1, cell.row});
    // It fails when the two cells on one diagonal are land and the two on the other are water.
    // Trace in coast.cpp relies on this: it keeps a single way on from each corner.
    if (here != beside && here == sea.IsLand({cell.column + 1, cell.row + 1}) &&
        beside == sea.IsLand({cell.column, cell.row + 1}))
      sea.SignAt(cell).Fail(
          "two lands touch at a corner here, so that nobody sees whether a ship comes through");
  });
}

// Each letter is one place.
void ExpectNamedPlaces(const SeaSource& sea) {
  ForEachCell([&](GridPlace cell) {
    Piece sign = sea.SignAt(cell);
    if (!std::isalpha(sign.text[0])) return;
    auto isHere = [&](const Record& place) { return sea.CellOf(place) == cell; };
    // Spots and harbours count alike. None means a letter without a line, and two mean that lines
    // claim the same cell.
    if (std::ranges::count_if(sea.places, isHere) != 1)
      sign.Fail("exactly one line has to say what place this is");
  });
}

void ExpectSpotsOnWater(const SeaSource& sea) {
  // Harbours are tested too, for their letter stands on the water in front of the coast.
  for (const Record& place : sea.places)
    if (GridPlace cell = sea.CellOf(place); !SeaGrid::Has(cell) || sea.At(cell) != Ground::Water)
      place.id.Fail("this spot lies on land, or beyond the chart");
}

// At sea there would be nothing where the chart has land.
void ExpectCoastBeforeMountains(const SeaSource& sea) {
  ForEachCell([&](GridPlace cell) {
    if (sea.At(cell) != Ground::Mountains) return;
    // The whole square of five by five cells has to be land. With water in column 10, mountains in
    // the same row begin at column 13 at the earliest.
    ForEachAround(cell, 2, [&](GridPlace near) {
      if (!sea.IsLand(near)) sea.SignAt(cell).Fail("mountains lie at least two cells behind the coast");
    });
  });
}

// Ships sail through all water of the chart.
void ExpectIslands(const SeaSource& sea) {
  // That makes 256 heights for a cell, a sixteenth of its side apart. The far sides are left to
  // the next cells.
  constexpr int samples = 16;
  std::vector<Land> islands = IslandsOf(sea);
  ForEachCell([&](GridPlace cell) {
    bool isLand = false;
    for (int i = 0; i < samples * samples; ++i) {
      Vec2 within = Vec2{static_cast<float>(i % samples), static_cast<float>(i / samples)} / samples;
      isLand |= HeightOf(islands, {NewGlobalMap::GridToWrldX(static_cast<float>(cell.column) + within.x),
                                   NewGlobalMap::GridToWrldY(static_cast<float>(cell.row) + within.y)}) > 0;
    }
    // It works both ways: an island without its sign fails, and so does a sign without an island.
    if (isLand != (sea.At(cell) == Ground::Island))
      sea.SignAt(cell).Fail(isLand ? "an island of models/lands.txt reaches here: write &"
                                   : "no island of models/lands.txt reaches here");
  });
}

void ExpectStraits(const SeaSource& sea) {
  ForEachCell([&](GridPlace cell) {
    // In the other seas isOne stays false, so there any strait on the chart is a mistake.
    bool isOne = sea.number == static_cast<int>(MapTypes::GhostlySeas) &&
                 std::ranges::find(SeaGrid::Straits, cell) != std::end(SeaGrid::Straits);
    if (isOne != (sea.At(cell) == Ground::Strait))
      sea.SignAt(cell).Fail(isOne ? "code has a strait here" : "code has no strait here");
  });
}

// Room counts cells to each side, slanting ones included: 0 tests only the cell itself, 1 tests
// nine.
void ExpectWater(const SeaSource& sea, Vec2 onMap, int room) {
  ForEachAround(CellOf(onMap), room, [&](GridPlace cell) {
    if (sea.At(cell) != Ground::Water)
      sea.SignAt(cell).Fail("code puts a ship or a beast at " + ToText(onMap.x) + ", " + ToText(onMap.y) +
                            ", so there has to be water here");
  });
}

}  // namespace

void CheckSea(const SeaSource& sea) {
  ExpectWater(sea, FirstAnchorages[sea.number], 0);
  for (const Anchorage& anchorage : Anchorages)
    if (anchorage.sea == sea.number) ExpectWater(sea, anchorage.place, anchorage.room);
  ExpectNamedPlaces(sea);
  ExpectSpotsOnWater(sea);
  ExpectStraits(sea);
  ExpectIslands(sea);
  ExpectClearCoasts(sea);
  ExpectCoastBeforeMountains(sea);
  ExpectOneWater(sea);
}
