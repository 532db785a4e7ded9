// From a drawn chart through `make_charts` to the sea on which one sails.

#include <cstdio>

#include "engine/assets/picture.h"
#include "engine/base/text.h"
#include "engine/data/bytes.h"
#include "engine/data/files.h"
#include "engine/interface/graphic.h"
#include "game/loc/v_localization.h"
#include "game/ui/v_message.h"
#include "game/world/map_loader.h"
#include "game/world/new_global_map.h"
#include "game/world/relief.h"
#include "game/world/sea_chart.h"
#include "game/world/sea_grid.h"
#include "game/world/sea_places.h"
#include "tests/catalogue/tables_test.h"
#include "tests/game_test.h"

namespace {

// ---- what is drawn

class ChartSourcesTest : public TablesTest {
 protected:
  ChartSourcesTest() {
    folder.Copy("source");
    folder.Write("models/lands.txt", folder.ReadOwn("models/lands.txt"));
  }

  // Runs the tool that lies beside the test's own binary, which is found through Linux's /proc.
  // Its error output is merged into the pipe, so complaints are caught on either stream.
  static std::string MakeCharts() {
    std::string tool = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "make_charts", said;
    FILE* pipe = popen(("'" + tool + "' '" + Assets::Root() + "' 2>&1").c_str(), "r");
    // `c` has to be an int: as a char, a byte of 255 could not be told from EOF.
    for (int c; (c = fgetc(pipe)) != EOF;) said += static_cast<char>(c);
    // Silence and success must go together: a complaint with exit code 0 fails here, and so does a
    // failure without a word.
    EXPECT_EQ(pclose(pipe) == 0, said.empty()) << said;
    return std::string(Trim(said));
  }
};

// A sign in place of another one. Columns and rows count from the south-west.
struct Sign {
  int column, row;
  char sign;
};

TEST_F(ChartSourcesTest, AChartOnWhichAShipWouldGetStuckIsRefusedWhereItIsWrong) {
  struct Case {
    int sea;
    List<Sign> signs;  // the first one is complained of
    const char* mistake;
  };
  // Only the first sign's place is expected in the message; the others prepare the ground. In the
  // fifth case the cell 62, 41 stays water while its eight neighbours become land, which makes a
  // pond that no ship can reach.
  const Case cases[] = {
      {0, {{57, 31, '%'}}, "code puts a ship or a beast at -0.3725, -0.09529, so there has to be water here"},
      {0, {{76, 29, '%'}}, "code puts a ship or a beast at 0.117, -0.26, so there has to be water here"},
      {0, {{62, 44, '%'}, {63, 45, '%'}}, "two lands touch at a corner here"},
      {0,
       {{62, 41, '.'},
        {61, 40, '%'},
        {62, 40, '%'},
        {63, 40, '%'},
        {61, 41, '%'},
        {63, 41, '%'},
        {61, 42, '%'},
        {62, 42, '%'},
        {63, 42, '%'}},
       "no ship ever comes to this water"},
      {0, {{62, 45, '^'}}, "mountains lie at least two cells behind the coast"},
      {0, {{62, 45, 'X'}}, "exactly one line has to say what place this is"},
      {0, {{62, 45, 'A'}}, "exactly one line has to say what place this is"},
      {0, {{62, 45, '#'}}, "this sign is none of .%^:&, and no letter"},
      {0, {{62, 45, ':'}}, "code has no strait here"},
      {2, {{23, 24, '%'}}, "code has a strait here"},
      {3, {{114, 57, '.'}}, "an island of models/lands.txt reaches here: write &"},
      {3, {{110, 57, '&'}}, "no island of models/lands.txt reaches here"},
  };
  for (const Case& one : cases) {
    std::string file = "source/charts/" + ToText(one.sea) + ".txt", own = Files::Read(Assets::Root() + file);
    List<std::string> lines = SplitLines(own);
    // Rows count from the south but lines from the north, so row 0 is the last line of full width.
    // Lines of any other length are not part of the drawing.
    int south = 0;
    for (int i = 0; i < lines.Count(); ++i)
      if (lines[i].size() == SeaGrid::Columns) south = i;
    for (const Sign& sign : one.signs) lines[south - sign.row][static_cast<size_t>(sign.column)] = sign.sign;
    std::string changed;
    for (const std::string& line : lines) changed += line + "\n";
    folder.Write(file, changed);
    std::string expected = "content/" + file + ":" + ToText(south - one.signs[0].row + 1) + ":" +
                           ToText(one.signs[0].column + 1) + ": " + one.mistake;
    // Only the beginning is compared, so the tool may add more after the first mistake.
    EXPECT_EQ(MakeCharts().substr(0, expected.size()), expected);
    // Puts the untouched drawing back; otherwise the next case would be refused for this mistake
    // too.
    folder.Write(file, own);
  }
  // After nothing but refused charts there must be no output folder, not even a half-written one.
  EXPECT_FALSE(Files::Exists(Assets::Root() + "tables"));
}

// ---- what is made of it

constexpr int Seas = 4;

// The shore of an island that can be explored runs through its cells.
bool IsOfIsland(const Vec3& onMap) {
  // A distance in map units, measured flat from the island's middle. Cells closer than this are
  // left out of the comparison with the picture.
  constexpr float reach = 0.08f;
  return std::ranges::any_of(std::array{"IslOskolok", "IslForgotten", "IslLost"}, [&](const char* island) {
    return (Relief::OnChart(island) - Vec2{onMap.x, onMap.z}).Length() < reach;
  });
}

// A mirrored or shifted picture would show nowhere else.
TEST(Charts, ThePictureShowsLandWhereTheGridHasIt) {
  for (int sea = 0; sea < Seas; ++sea) {
    SeaChart chart = SeaChart::Read(sea);
    Asset<Texture> picture = Assets::Find<Texture>("Map-" + ToText(sea));
    std::vector<uint8_t> pixels = picture->ReadPixels();
    int wrong = 0;
    for (int i = 0; i < chart.grid.Count(); ++i) {
      GridPlace cell{i % SeaGrid::Columns, i / SeaGrid::Columns};
      if (sea == static_cast<int>(MapTypes::NewWorld) && IsOfIsland(SeaGrid::MiddleOf(cell))) continue;
      // A map unit is 450 pixels, counted from the middle of the picture. At x = 0.5 in a picture
      // 1000 pixels wide, that is 225 + 500 = column 725.
      Vec3 middle = SeaGrid::MiddleOf(cell) * 450;
      int x = static_cast<int>(middle.x + static_cast<float>(picture->width) / 2),
          y = static_cast<int>(middle.z + static_cast<float>(picture->height) / 2);
      // A 2 in the grid counts as land, except at the listed straits of this one sea, where the
      // picture has to show water.
      bool isStrait = chart.grid[i] == 2 && sea == static_cast<int>(MapTypes::GhostlySeas) &&
                      std::ranges::find(SeaGrid::Straits, cell) != std::end(SeaGrid::Straits);
      bool isLand = chart.grid[i] != 0 && !isStrait;
      // Each pixel takes four bytes, and the first one decides: above 128 it is land. The
      // comparison yields 0 or 1, so the sum is the number of cells that disagree.
      wrong += (pixels[static_cast<size_t>((y * picture->width + x) * 4)] > 128) != isLand;
    }
    EXPECT_EQ(wrong, 0) << "sea " << sea;
  }
}

TEST(Charts, HarboursLieOnWaterBesideTheirLand) {
  List<SeaPlace> places = SeaPlace::All();
  // Without this, an empty list would pass the loop below unnoticed.
  EXPECT_GE(places.Count(), 8);
  for (const SeaPlace& place : places) {
    SeaChart chart = SeaChart::Read(place.sea);
    GridPlace cell = SeaGrid::Of({place.place.x, 0, place.place.y});
    // The grid is one flat list, row after row, so a step north or south is a jump of `Columns`
    // entries.
    auto ground = [&](int column, int row) {
      return chart.grid[(cell.row + row) * SeaGrid::Columns + cell.column + column];
    };
    EXPECT_EQ(ground(0, 0), 0) << place.name;
    // Land has to share a side with the harbour's cell; touching at a corner is not enough.
    EXPECT_TRUE(ground(1, 0) || ground(-1, 0) || ground(0, 1) || ground(0, -1)) << place.name;
  }
}

// ---- what is read

class ChartFilesTest : public TablesTest {
 protected:
  // Builds a small but complete sea: water everywhere except one cell at column 3, row 2, and a
  // single coast. The text still lacks the ship's start and the places, which each test appends
  // itself.
  ChartFilesTest() {
    for (int row = 0; row < SeaGrid::Rows; ++row) {
      for (int column = 0; column < SeaGrid::Columns; ++column) grid += column == 3 && row == 2 ? "1 " : "0 ";
      grid += "\n";
    }
    // The order of the bytes matters: the number of coasts, then for this coast the number of its
    // points and three floats for each, and at the end four floats for the edges. The values 0 to
    // 8 and 10 to 13 all differ, so swapped fields would show.
    coasts.Write<int>(1);
    coasts.Write<int>(3);
    for (int i = 0; i < 9; ++i) coasts.Write<float>(static_cast<float>(i));
    for (int i = 0; i < 4; ++i) coasts.Write<float>(static_cast<float>(10 + i));
  }
  void WriteFiles(const std::string& text, const std::string& bytes) {
    Write("Map_1_ColisStrt", text);
    folder.Write("tables/Map_1.bytes", bytes);
  }

  std::string grid;
  ByteWriter coasts;
};

TEST_F(ChartFilesTest, ASeaIsReadWhole) {
  // One number has a decimal comma and the other a point, and both must be understood. After the
  // ship's start, each place is a column, a row and a name.
  WriteFiles(grid + "0,5 -1.25\n92 37 reef\n62 8 wreck", coasts.Bytes());
  SeaChart chart = SeaChart::Read(1);
  EXPECT_EQ(chart.grid.IndexOf(1), 2 * SeaGrid::Columns + 3);
  EXPECT_EQ(chart.shipStart, (Vec2{0.5f, -1.25f}));
  EXPECT_EQ(chart.places, (List<FixedPlace>{{{92, 37}, "reef"}, {{62, 8}, "wreck"}}));
  ASSERT_EQ(chart.coasts, (List<List<Vec3>>{{{0, 1, 2}, {3, 4, 5}, {6, 7, 8}}}));
  EXPECT_EQ(chart.edges, (Rect{{10, 11}, {12, 13}}));
}

TEST_F(ChartFilesTest, ADamagedFileIsAMistake) {
  ByteWriter negative;
  negative.Write<int>(-1);
  // In order: the ship's start lacks its second number, the grid breaks off, a letter stands where
  // a number belongs, the coast's points end early, and the number of coasts is negative. Of the
  // 30 bytes kept, 8 are counts, which leaves five and a half floats of the nine.
  const std::pair<std::string, std::string> damaged[] = {
      {grid + "0.5", coasts.Bytes()},        {grid.substr(0, 9000), coasts.Bytes()},
      {"x " + grid + "0 0", coasts.Bytes()}, {grid + "0 0", coasts.Bytes().substr(0, 30)},
      {grid + "0 0", negative.Bytes()},
  };
  for (const auto& [text, bytes] : damaged) {
    WriteFiles(text, bytes);
    EXPECT_NE(MistakeOf([] { SeaChart::Read(1); }), "no mistake");
  }
}

// ---- the game

class SeaChangeTest : public GameTest {
 protected:
  // The tests overwrite files in the tables only, so these are copied while all other parts are
  // merely linked.
  SeaChangeTest() {
    atSea = true;
    for (const char* part : {"fonts", "materials", "models", "pictures", "scenes", "shaders", "sounds",
                             "templates", "texts", "ui"})
      content.Link(part);
    content.Copy("tables");
  }
  // This body runs before the member `content` is destroyed, and the base class is torn down only
  // after that. So the engine is reset while its folder is still there.
  ~SeaChangeTest() override { Engine::Reset(); }

  // Four numbers are far too few for a grid, so reading this sea has to fail. The assets are
  // released after the write, so that a table loaded earlier does not stand in for the damaged
  // one.
  void CutOff(int sea) const {
    content.Write("tables/Map_" + ToText(sea) + "_ColisStrt.txt", "0 0 1 0");
    Assets::Release();
  }
  static void ExpectNotice() {
    EXPECT_EQ(V_Message::singletone->MessageText->Text(), V_Localization::GetTextLang("sea_unread"));
  }

  ContentFolder content;
};

TEST_F(SeaChangeTest, ASeaThatCannotBeReadIsLeftAlone) {
  CutOff(1);
  Start();
  MapLoader::singletone->LOAD_MAP(2);
  // Sea 2 is loaded first so that there is a sea to stay in: the failed change must leave its
  // number in the profile.
  MapLoader::singletone->LOAD_MAP(1);
  EXPECT_EQ(Profile().map.currentMapNumber, 2);
  ExpectNotice();
}

TEST_F(SeaChangeTest, AShipStaysWhereItWasWhenItsOwnSeaCannotBeRead) {
  Start();
  NewGlobalMap::singletone->PutShipAt({0.5f, 0.1f});
  // The position has to be saved and the game closed before the table is damaged; only the second
  // start meets the unreadable sea.
  V_Core::GLOBAL_SAVE_FORCE(true, true, true, true);
  Close();
  CutOff(0);
  Start();
  ExpectNotice();
  EXPECT_EQ(NewGlobalMap::singletone->ShipPointVirtual, (Vec3{0.5f, 0, 0.1f}));
}

}  // namespace
