/*
 * Checks the ways that the navigation mesh finds over small seas drawn as text. Mesh turns the
 * drawing into contours of land, GetPath searches between two cells, and CellsOf writes the
 * turning points as text to compare. A path of length 0 stands for no way at all.
 */
#include "engine/base/text.h"
#include "game/world/lct_nav_mesh.h"
#include "gtest/gtest.h"

namespace {

// North above; '#' is land, S the start, T the target.
struct SmallSea {
  List<std::string> lines;

  int Rows() const { return lines.Count(); }
  // Row 0 is the last line of the drawing: with four lines, row 0 reads lines[3] and row 3 reads
  // lines[0].
  char At(int column, int row) const { return lines[Rows() - 1 - row][static_cast<size_t>(column)]; }
  GridPlace Find(char sign) const {
    for (int row = 0; row < Rows(); ++row)
      if (size_t column = lines[Rows() - 1 - row].find(sign); column != std::string::npos)
        return {static_cast<int>(column), row};
    throw GameError("The sea has no such sign");
  }
  LctNavMesh Mesh() const {
    List<List<Vec3>> contours;
    int columns = static_cast<int>(lines[0].size());
    for (int row = 0; row < Rows(); ++row)
      for (int column = 0; column < columns; ++column)
        if (At(column, row) == '#') {
          auto x = static_cast<float>(column), z = static_cast<float>(row);
          // A cell of land is a square of its own, one unit wide, so neighbours share an edge and
          // are not merged beforehand.
          contours.push_back({{x, 0, z}, {x + 1, 0, z}, {x + 1, 0, z + 1}, {x, 0, z + 1}});
        }
    LctNavMesh mesh;
    mesh.createDomain({{}, {static_cast<float>(columns), static_cast<float>(Rows())}});
    mesh.CreateMesh(contours);
    return mesh;
  }
};

// Points are cut down to the cell they lie in, and an empty path gives an empty text.
std::string CellsOf(const LctPath& path) {
  std::string cells;
  for (const PPoint& point : path.path)
    cells += (cells.empty() ? "" : " ") + ToText(Truncate(point.p.x)) + "," + ToText(Truncate(point.p.z));
  return cells;
}

}  // namespace

TEST(Routes, TurnOnlyOffCapes) {
  // Around the cape, land fills column 3 in rows 0 to 2. The way from 0,0 to 6,0 therefore turns
  // at 2,3 and 4,3, the cells diagonally off its two upper corners. Squares of land that touch
  // only at a corner leave no gap.
  struct {
    const char* name;
    SmallSea sea;
    const char* cells;
  } cases[] = {
      {"open water", {{"S......", "......T"}}, "0,1 6,0"},
      {"along a coast", {{"S.....T", "#######"}}, "0,1 6,1"},
      {"around a cape", {{".......", "...#...", "...#...", "S..#..T"}}, "0,0 2,3 4,3 6,0"},
      {"through a strait", {{"...#...", "S..#...", ".......", "...#...", "...#..T"}}, "0,3 2,2 4,2 6,0"},
      {"through a crooked canal",
       {{"S.#####", "#.#####", "#...###", "###.###", "###...T"}},
       "0,4 1,4 1,2 3,2 3,0 6,0"},
      {"not between two corners of land", {{"S#", "#T"}}, ""},
      {"nowhere", {{"S.#....", "..#..T."}}, ""},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.name);
    GridPlace start = one.sea.Find('S'), target = one.sea.Find('T');
    LctNavMesh mesh = one.sea.Mesh();
    EXPECT_EQ(CellsOf(mesh.GetPath(start, target)), one.cells);
    // The way back has to exist exactly when the way there does.
    EXPECT_EQ(mesh.GetPath(target, start).Length() == 0, !*one.cells);
  }
}

TEST(Routes, LeadNowhereFromLandAndBeyondTheEdge) {
  LctNavMesh mesh = SmallSea{{"..#", "..."}}.Mesh();
  // The land is at column 2, row 1. It is tried as target and as start, then column 3 and column
  // -1, one step outside the three columns.
  for (auto [start, target] :
       {std::pair{GridPlace{0, 0}, GridPlace{2, 1}}, {{2, 1}, {0, 0}}, {{0, 0}, {3, 0}}, {{-1, 0}, {0, 0}}})
    EXPECT_EQ(mesh.GetPath(start, target).Length(), 0);
}
