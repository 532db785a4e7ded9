/*
 * Draws land into the sea grid by hand, lets LayOutSea fill in the rest, and checks what it has
 * put into the cells: pieces of coast with their turn, size and shift, and places on the open sea.
 * The grid is static and outlives a test, so it is wiped after each one, and between the drawings
 * of the coast cases. The last tests leave the sea empty and look only at how places and harbours
 * share the room.
 */
#include "game/world/sea_layout.h"

#include <gtest/gtest.h>

#include "engine/base/text.h"
#include "game/world/new_global_map.h"

namespace {

using enum MapTypes;

class SeaLayoutTest : public testing::Test {
 protected:
  ~SeaLayoutTest() override { Clear(); }

  // Goes through the cells by one number: the remainder by Columns is the column, the quotient the
  // row.
  static void Clear() {
    for (int i = 0; i < SeaGrid::Columns * SeaGrid::Rows; ++i)
      SeaGrid::At({i % SeaGrid::Columns, i / SeaGrid::Columns}) = {};
  }
  // North above, with their middle there.
  static void Draw(GridPlace middle, const List<std::string>& lines) {
    int reach = lines.Count() / 2;
    for (int row = 0; row < lines.Count(); ++row)
      for (int column = 0; column < lines.Count(); ++column)
        SeaGrid::At({middle.column + column - reach, middle.row + reach - row}).grid =
            lines[row][static_cast<size_t>(column)] - '0';
  }
  // The letters come in the fixed order U, D, L, R, so expected texts have to keep it: "DR", not
  // "RD".
  static std::string EdgesOf(const SeaCell& cell) {
    return std::string(cell.prefQ_UP ? "U" : "") + (cell.prefQ_DOWN ? "D" : "") +
           (cell.prefQ_LEFT ? "L" : "") + (cell.prefQ_RGHT ? "R" : "");
  }
};

// The first four cases are one coast with land to the north and east. Its shift stays at 1.5, 1.5,
// towards that land, while the open edges are named in the turned piece's own terms and go from DR
// over DL and UL to UR. The scale grows with the land around: 1.1 for a lone cell or a corner,
// 1.38 with land on two opposite sides, 1.6 with land on all four.
TEST_F(SeaLayoutTest, APieceOfCoastFitsWhatLiesAroundIt) {
  struct Case {
    List<std::string> around;
    int column;  // each one is turned further by a quarter than the one before
    int rotation;
    float scale;
    Vec2 shift;
    std::string edges;
    bool collides;
  };
  const Case cases[] = {
      {{"010", "011", "000"}, 67, 0, 1.1f, {1.5f, 1.5f}, "DR", true},
      {{"010", "011", "000"}, 68, 90, 1.1f, {1.5f, 1.5f}, "DL", true},
      {{"010", "011", "000"}, 69, 180, 1.1f, {1.5f, 1.5f}, "UL", true},
      {{"010", "011", "000"}, 70, 270, 1.1f, {1.5f, 1.5f}, "UR", true},
      {{"000", "110", "010"}, 67, 0, 1.1f, {-1.5f, -1.5f}, "UL", true},
      {{"000", "010", "000"}, 67, 0, 1.1f, {}, "UDLR", true},
      {{"000", "111", "000"}, 67, 0, 1.38f, {}, "UD", true},
      {{"000", "111", "010"}, 67, 0, 1.38f, {}, "U", true},
      // Land on all sides and water at one corner: turned towards it.
      {{"110", "111", "111"}, 67, 45, 1.6f, {}, "U", true},
      {{"110", "111", "111"}, 70, 315, 1.6f, {}, "L", true},
      {{"111", "111", "011"}, 68, 135, 1.6f, {}, "L", true},
      // Behind the first row of pieces, where nobody gets.
      {{"111", "111", "111"}, 67, 0, 1.6f, {}, "", false},
      // Mountains are no land that carries a piece, and no water.
      {{"020", "212", "020"}, 67, 0, 1.1f, {}, "UDLR", true},
  };
  for (const Case& one : cases) {
    Clear();
    GridPlace place{one.column, 35};
    Draw(place, one.around);
    LayOutSea(CalmWaters, {});
    const SeaCell& cell = SeaGrid::At(place);
    // The grid measures in units of the chart, the offsets in those of the world, hence the
    // factor.
    Vec3 middle = SeaGrid::MiddleOf(place) * NewGlobalMap::SCALE_COORD;
    SCOPED_TRACE(one.around[0] + " " + one.around[1] + " " + one.around[2] + " at " + ToText(one.column));
    EXPECT_EQ(cell.prefRotate, one.rotation);
    EXPECT_EQ(cell.prefScale, one.scale);
    EXPECT_NEAR(cell.prefOffsetX, middle.x + one.shift.x, 1e-4f);
    EXPECT_NEAR(cell.prefOffsetY, middle.z + one.shift.y, 1e-4f);
    EXPECT_EQ(EdgesOf(cell), one.edges);
    EXPECT_EQ(cell.prefCollider, one.collides);
    EXPECT_NE(cell.prefIndex, 0);
  }
}

// The island is seven cells across. Row 37, one in from the northern shore, still gets a piece,
// while the middle, three in, gets none. The single mountain stays empty although water surrounds
// it.
TEST_F(SeaLayoutTest, NothingStandsInlandNorInMountains) {
  Draw({67, 35}, {"0111110", "1111111", "1111111", "1111111", "1111111", "1111111", "0111110"});
  SeaGrid::At({20, 20}).grid = 2;
  LayOutSea(CalmWaters, {});
  EXPECT_EQ(SeaGrid::At({67, 35}).prefIndex, 0);
  EXPECT_NE(SeaGrid::At({67, 37}).prefIndex, 0);
  EXPECT_EQ(SeaGrid::At({20, 20}).prefIndex, 0);
}

// 0.76, 0.53, 0.32 and 0.7 more, 0.77, 0.55, 0.33.
TEST_F(SeaLayoutTest, OnePieceOfCoastIsUnlikeTheNext) {
  // Six cells of land, five columns apart, so none is a neighbour of another and their
  // surroundings are alike. The kinds are expected as exact numbers, so the choice must come out
  // the same in every run.
  for (int column = 10; column < 40; column += 5) SeaGrid::At({column, 35}).grid = 1;
  LayOutSea(CalmWaters, {});
  List<int> kinds;
  for (int column = 10; column < 40; column += 5) kinds.push_back(SeaGrid::At({column, 35}).prefIndex);
  EXPECT_EQ(kinds, (List<int>{73, 52, 33, 44, 52, 33}));
}

TEST_F(SeaLayoutTest, PlacesOnTheOpenSeaKeepApartAndTakeTurns) {
  struct Case {
    MapTypes sea;
    std::string first, tenth, eleventh, fifteenth, nineteenth;
  };
  const Case cases[] = {
      {CalmWaters, "loc_Fight_101", "loc_Fight_105", "loc_QBG_1", "loc_QBG_5", "loc_QBG_1"},
      {EasternWaters, "loc_Fight_201", "loc_Fight_205", "loc_QBG_1", "loc_QBG_5", "loc_QBG_1"},
      {GhostlySeas, "loc_Fight_301", "loc_Fight_305", "loc_QBG_snow1", "loc_QBG_5", "loc_QBG_snow1"},
      {NewWorld, "loc_Fight_301", "loc_Fight_305", "loc_QBG_unicorn1", "loc_QBG_5", "loc_QBG_unicorn1"},
  };
  for (const Case& one : cases) {
    // The grid is not wiped between the seas, so names of the sea before have to be overwritten.
    LayOutSea(one.sea, {});
    // Places lie seven columns apart: the tenth is at column 63, the nineteenth at column 126.
    // Column 6, just before the second one, has to be empty.
    auto nth = [](int n) { return SeaGrid::At({(n - 1) * 7, 0}).prefLocation; };
    EXPECT_EQ(nth(1), one.first);
    EXPECT_EQ(nth(10), one.tenth);
    EXPECT_EQ(nth(11), one.eleventh);
    EXPECT_EQ(nth(15), one.fifteenth);
    EXPECT_EQ(nth(19), one.nineteenth);
    EXPECT_EQ(SeaGrid::At({0, 0}).prefRotate, 180);
    EXPECT_EQ(SeaGrid::At({6, 0}).prefLocation, "");
  }
}

TEST_F(SeaLayoutTest, AFixedPlaceTakesTheRoomOfThoseCloseToItAlone) {
  auto names = [] {
    List<std::string> names;
    for (int column = 0; column < 35; column += 7) names.push_back(SeaGrid::At({column, 0}).prefLocation);
    return names;
  };
  LayOutSea(CalmWaters, {});
  List<std::string> expected = names();
  // Only the place at column 14 gives way, two rows from the fixed ones and at most two columns.
  // Those at columns 7 and 21 are eight and five columns away from the nearest and stay. The two
  // fixed places are neighbours, yet neither displaces the other.
  expected[2] = "";
  LayOutSea(CalmWaters, {}, {{{16, 2}, "reef"}, {{15, 2}, "wreck"}});
  EXPECT_EQ(names(), expected);
  EXPECT_EQ(SeaGrid::At({16, 2}).prefLocation, "reef");
  EXPECT_EQ(SeaGrid::At({15, 2}).prefLocation, "wreck");
  EXPECT_FALSE(SeaGrid::At({16, 4}).waterIndex);
}

TEST_F(SeaLayoutTest, AHarbourKeepsItsWaterFree) {
  struct Case {
    int harbour;
    std::string location;
    bool isOpen;
  };
  // Six columns from a harbour the place stays. At four it is gone but the water is still open,
  // and at two the water is taken as well.
  for (const Case& one : {Case{6, "loc_Fight_101", false}, {4, "", true}, {2, "", false}}) {
    LayOutSea(CalmWaters, {{one.harbour, 0}});
    EXPECT_EQ(SeaGrid::At({0, 0}).prefLocation, one.location) << one.harbour;
    EXPECT_EQ(SeaGrid::At({0, 0}).waterIndex, one.isOpen) << one.harbour;
  }
}

}  // namespace
