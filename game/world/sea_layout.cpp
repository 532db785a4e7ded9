/*
 * Walks the whole grid row by row, dressing coast cells with pieces and putting numbered places on
 * open water. The choices hang on running counters, not on random numbers, so the order of the
 * walk is part of the result. Fixed places come after that walk, and a last one takes waterIndex
 * from the cells near coast or places, which it can do only once all of them stand.
 */
#include "game/world/sea_layout.h"

#include <algorithm>
#include <cstdlib>

#include "engine/base/text.h"
#include "game/world/anchorages.h"
#include "game/world/new_global_map.h"

namespace {

constexpr int Water = 0, Coast = 1;

// Up {0, 1} becomes right {1, 0}, then down {0, -1}, as rows grow northwards.
GridPlace Clockwise(GridPlace way) { return {way.row, -way.column}; }

// False beyond the edge.
bool Is(int ground, GridPlace cell) { return SeaGrid::Has(cell) && SeaGrid::At(cell).grid == ground; }

template <class Condition>
bool AnyAround(GridPlace cell, int columns, int rows, Condition condition) {
  // Cut off at the chart's edges, where At would throw.
  for (int row = std::max(cell.row - rows, 0); row <= std::min(cell.row + rows, SeaGrid::Rows - 1); ++row)
    for (int column = std::max(cell.column - columns, 0);
         column <= std::min(cell.column + columns, SeaGrid::Columns - 1); ++column)
      if (condition(SeaGrid::At({column, row}))) return true;
  return false;
}

int CellsBetween(GridPlace a, GridPlace b) {
  // Diagonal steps count as one: from {10, 10} to {13, 11} it is 3.
  return std::max(std::abs(a.column - b.column), std::abs(a.row - b.row));
}

bool HasLocation(const SeaCell& cell) { return cell.prefLocation.size() >= 2; }

// ---- places on the open water

// Of so many that have been placed.
std::string LocationName(MapTypes sea, int placed) {
  constexpr int fights = 5, others = 8, first = 2 * fights;
  // The first ten go twice through five fights: in series 2, number 7 gives "loc_Fight_203". After
  // them eight others take turns, of which only 1 to 4 can have a kind.
  if (placed < first) {
    int series = std::min(static_cast<int>(sea) + 1, 3);
    return "loc_Fight_" + ToText(series) + "0" + ToText(placed % fights + 1);
  }
  int number = (placed - first) % others + 1;
  std::string kind = number > 4                     ? ""
                     : sea == MapTypes::GhostlySeas ? "snow"
                     : sea == MapTypes::NewWorld    ? "unicorn"
                                                    : "";
  return "loc_QBG_" + kind + ToText(number);
}

bool IsOpenSea(GridPlace place) {
  // The block of 13 by 13 cells includes places set earlier in the same walk, which keeps new ones
  // at least seven cells apart.
  return !AnyAround(place, 6, 6, [](const SeaCell& cell) { return cell.grid > 0 || HasLocation(cell); });
}

// Where code puts a ship or a beast, no island may come upon it.
bool IsAnchorage(MapTypes sea, GridPlace place) {
  constexpr float room = 9;
  Vec3 middle = SeaGrid::MiddleOf(place);
  return std::ranges::any_of(Anchorages, [&](const Anchorage& anchorage) {
    return anchorage.sea == static_cast<int>(sea) &&
           (anchorage.place - Vec2{middle.x, middle.z}).Length() * NewGlobalMap::SCALE_COORD < room;
  });
}

// The first of these harbours that is near keeps the water free.
bool IsBeforeHarbour(GridPlace place, const List<GridPlace>& harbours) {
  for (GridPlace harbour : harbours) {
    int away = CellsBetween(harbour, place);
    if (away > 5) continue;
    // Up to five cells away a harbour only bars a place; up to two it also takes waterIndex from
    // the cell.
    if (away <= 2) SeaGrid::At(place).waterIndex = false;
    return true;
  }
  return false;
}

// ---- pieces of coast

// Land as far as one sees from there, so that nobody sees it.
bool IsInland(GridPlace place) {
  for (int columns = -2; columns <= 2; ++columns)
    for (int rows = -2; rows <= 2; ++rows)
      if (std::abs(columns * rows) < 4 && !Is(Coast, place + GridPlace{columns, rows})) return false;
  return true;
}

int PieceKind(double variety) {
  constexpr std::pair<double, int> kinds[] = {{0.39, 33}, {0.48, 44}, {0.57, 52},
                                              {0.68, 63}, {0.77, 73}, {0.86, 44}};
  // The limits rise and the first one above wins: 0.5 gives 52, and 0.86 or more gives 95.
  for (auto [limit, kind] : kinds)
    if (variety < limit) return kind;
  return 95;
}

// The edges that meet the water. Left and right are those of the piece, which faces whoever looks at it.
void KeepEdges(GridPlace place, SeaCell& cell, int rotation) {
  GridPlace up{0, 1};
  // Whole quarter turns only: 135 degrees turn once, and the remaining 45 make the piece aslant.
  for (int turned = 0; turned + 90 <= rotation; turned += 90) up = Clockwise(up);
  bool isAslant = rotation % 90 != 0;
  auto isOpen = [&](GridPlace side) {
    // PlaceCoast sets a piece aslant only with coast on all four sides, so the corners have to
    // tell where water is. At 45 degrees, up looks at {1, 1}.
    if (isAslant) return Is(Water, place + side + Clockwise(side));
    // Here land of grid 2 leaves an edge open as well, while the chart's edge closes it.
    return SeaGrid::Has(place + side) && !Is(Coast, place + side);
  };
  cell.prefQ_UP = isOpen(up);
  cell.prefQ_LEFT = isOpen(Clockwise(up));
  cell.prefQ_DOWN = isOpen(up * -1);
  cell.prefQ_RGHT = isOpen(Clockwise(up) * -1);
}

// `variety` goes from piece to piece, and leads to another kind each time.
void PlaceCoast(GridPlace place, int rotation, float& variety) {
  constexpr GridPlace corners[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
  auto isLand = [&](int columns, int rows) { return Is(Coast, place + GridPlace{columns, rows}); };
  // Such a cell keeps prefIndex 0 and doesn't use up any variety.
  if (IsInland(place)) return;

  // Where land lies on two sides that meet, the piece moves into that corner.
  Vec2 shift;
  int filled = 0, landCorners = 0, waterCorners = 0;
  for (GridPlace corner : corners) {
    landCorners += Is(Coast, place + corner);
    waterCorners += Is(Water, place + corner);
    // Land to the right and above fills corner {1, 1} alone and shifts by {1.5, 1.5}. With land on
    // three sides two corners are filled, and the shift is dropped below.
    if (!isLand(corner.column, 0) || !isLand(0, corner.row)) continue;
    shift = Vec2{static_cast<float>(corner.column), static_cast<float>(corner.row)} * 1.5f;
    ++filled;
  }
  if (filled != 1) shift = {};

  SeaCell& cell = SeaGrid::At(place);
  // Counts opposite pairs, not sides: 0 when two sides meet, 1 for three sides, 2 for all four.
  int landSides = (isLand(-1, 0) && isLand(1, 0)) + (isLand(0, -1) && isLand(0, 1));
  bool isShifted = filled == 1;
  if (landSides == 2 && waterCorners > 0) rotation += 45;
  cell.prefScale = landSides == 2 ? 1.6f : landSides == 1 ? 1.38f : 1.1f;
  // Along a coast with one such pair, 1 becomes 0.6 and gives kind 63, then 0.3 gives 33 and is
  // raised to 1 again.
  variety = (variety - 0.2f) * (landSides == 2 ? 0.89f : isShifted ? 0.62f : landSides == 1 ? 0.75f : 0.95f);
  cell.prefIndex = PieceKind(variety);
  // Raised after the kind is chosen. It leaves variety above 0.5, so the next subtraction cannot
  // bring it below 0.
  if (variety <= 0.5f) variety += 0.7f;
  cell.prefRotate = rotation;
  // Only a piece with coast on all eight sides and corners goes without.
  cell.prefCollider = landSides < 2 || landCorners < 4;
  Vec3 middle = SeaGrid::MiddleOf(place) * NewGlobalMap::SCALE_COORD;
  // Added after the scaling, so the shift is in units of the world, not of the map.
  cell.prefOffsetX = middle.x + shift.x;
  cell.prefOffsetY = middle.z + shift.y;
  KeepEdges(place, cell, rotation);
}

// ----

template <class Visitor>
void ForEachCell(Visitor visit) {
  for (int row = 0; row < SeaGrid::Rows; ++row)
    for (int column = 0; column < SeaGrid::Columns; ++column) visit(GridPlace{column, row});
}

// What chance has put close to them goes, so that all else stays where it is.
void PutFixed(const List<FixedPlace>& fixed) {
  constexpr int room = 4;
  // All clearing comes before any setting, or a fixed place would wipe out another one within four
  // cells.
  ForEachCell([&](GridPlace place) {
    auto isClose = [&](const FixedPlace& one) { return CellsBetween(one.cell, place) <= room; };
    if (std::ranges::any_of(fixed, isClose)) SeaGrid::At(place).prefLocation.clear();
  });
  for (const FixedPlace& one : fixed) SeaGrid::At(one.cell).prefLocation = one.location;
}

}  // namespace

void LayOutSea(MapTypes sea, const List<GridPlace>& harbours, const List<FixedPlace>& fixed) {
  int quarters = 0, placed = 0;
  float variety = 1;
  ForEachCell([&](GridPlace place) {
    SeaCell& cell = SeaGrid::At(place);
    // Everything but the grid goes back to its default, so nothing from an earlier layout remains
    // in the cell.
    cell = {.grid = cell.grid, .waterIndex = cell.grid == Water};
    // A row has 140 cells, a multiple of 4, so without the extra step every column would show one
    // rotation all the way up. With it each row is a quarter turn further on: column 0 gets 180,
    // then 270.
    quarters += place.column ? 1 : 2;
    int rotation = quarters % 4 * 90;
    if (cell.grid == Coast) PlaceCoast(place, rotation, variety);
    // The order matters, as IsBeforeHarbour also changes the cell: it has to see only open sea,
    // and to come before an anchorage ends the test.
    if (cell.grid != Water || !IsOpenSea(place) || IsBeforeHarbour(place, harbours) ||
        IsAnchorage(sea, place))
      return;
    cell.prefRotate = rotation;
    // Counts only places that are really set, so the names follow each other without gaps.
    cell.prefLocation = LocationName(sea, placed++);
  });
  PutFixed(fixed);

  // Looks three columns and two rows each way, and includes the cell itself.
  ForEachCell([](GridPlace place) {
    auto standsThere = [](const SeaCell& cell) { return cell.grid == Coast || HasLocation(cell); };
    if (AnyAround(place, 3, 2, standsThere)) SeaGrid::At(place).waterIndex = false;
  });
}
