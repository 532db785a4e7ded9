// From the game's own sources, each time with one change, through `make_tables` to the content check.

#include <cstdio>

#include "engine/base/text.h"
#include "engine/content/check.h"
#include "engine/data/files.h"
#include "game/catalogue/towar_list_load.h"
#include "game/loc/v_localization.h"
#include "tests/catalogue/tables_test.h"
#include "tools/make_tables/source_file.h"

namespace {

namespace fs = std::filesystem;
using Lines = std::vector<std::string>;

// Change or folder.Write alters a source, MakeTables turns the sources into tables, and Check lets
// the content check read those. The sources are copied because the tests write to them; the
// pictures are only read, so links will do.
class SourcesTest : public TablesTest {
 protected:
  SourcesTest() {
    folder.Copy("source");
    folder.Link("pictures/Items");
    folder.Link("pictures/Herbs");
    folder.Link("pictures/achievements");
  }

  void Change(const std::string& file, const std::string& what, const std::string& with) {
    std::string text = Files::Read(Assets::Root() + "source/" + file);
    // Makes sure that the words are still there, as a change that changes nothing would prove
    // nothing. Only their first occurrence is replaced, hence the line break with which many of
    // them begin.
    ASSERT_NE(text.find(what), std::string::npos) << what;
    folder.Write("source/" + file, text.replace(text.find(what), what.size(), with));
  }

  // What the tool says; it fails exactly when it says something.
  static std::string MakeTables() {
    // The tool is expected beside the running test, wherever both were built.
    std::string tool = fs::read_symlink("/proc/self/exe").parent_path() / "make_tables", said;
    // Complaints go to the error output, and 2>&1 brings them into the pipe as well. The quotes
    // keep paths with blanks whole.
    FILE* pipe = popen(("'" + tool + "' '" + Assets::Root() + "' 2>&1").c_str(), "r");
    for (int c; (c = fgetc(pipe)) != EOF;) said += static_cast<char>(c);
    // The pipe has to be read to its end before it is closed, and closing it gives the tool's exit
    // status.
    EXPECT_EQ(pclose(pipe) == 0, said.empty()) << said;
    return std::string(Trim(said));
  }

  static Lines Check() {
    // The check would say little about tables that were not written, so the tool must have had no
    // complaint first.
    EXPECT_EQ(MakeTables(), "");
    Lines lines = ContentCheck::RunAll();
    for (std::string& line : lines) line = ReplaceAll(line, "content/tables/", "");
    return lines;
  }
};

TEST_F(SourcesTest, WhatIsWrittenIsWhatTheGameReads) {
  // The "each" row gives its values to the goods below it, and Comet overrides the mass: 0.25 is
  // kept as 25. Indented lines go on with the same goods, even past a comment.
  folder.Write("source/goods/new.txt",
               "each kind=ammunition mass=2 kept\n"
               "Comet at=400 mass=0.25 effect=fire\r\n"
               "  # a comment within\n"
               "\tseason=01.12-31.01 barter=Rum/2 barter=Goods07/3\n");
  // Two keys on the first line take the two texts on either side of the '|', in that order.
  folder.Write("source/texts/DLC/new.txt", "Comet Comet_desc\n  en Comet | One#Two\n");
  ASSERT_EQ(MakeTables(), "");
  List<Tovar> goods = TowarListLoad::GetTovars();
  // Comet stands at position 400, counted from 0, which makes the list 401 long.
  ASSERT_EQ(goods.Count(), 401);
  const Tovar& comet = goods[400];
  EXPECT_EQ(std::tuple(comet._Type, comet._Mass, comet._CantThrowAway, comet._damage_TYPE,
                       comet._AlwaysInStockTillDay),
            std::tuple(KOR_global::SlotType::Canonballs, 25, true, 3, 31));
  EXPECT_EQ(comet._Price_TOW, (List<const Tovar*>{FindTovar(goods, "Rum"), FindTovar(goods, "Goods07")}));
  EXPECT_EQ(goods[399]._ID, "Reserve");
  V_Localization::LoadLanguages(true);
  EXPECT_EQ(V_Localization::GetTextLang(comet._Desc), "One#Two");
}

TEST_F(SourcesTest, AMalformedRowNamesItsPlaceAndNothingIsWritten) {
  struct Case {
    const char *file, *text, *mistake;
  };
  // A wrong value is reported at the value and a wrong key at the key: "much" stands at 8, behind
  // "  mass=", while "weight" stands at 12, where the word begins.
  const Case cases[] = {
      {"goods/z.txt", "Gin at=400\n  mass=much", "2:8: \"much\" is no number"},
      {"goods/z.txt", "Gin at=400 weight=1", "1:12: \"weight\" is none of: id kind number"},
      {"goods/z.txt", "Gin at=400 buy=1 buy=2", "1:18: \"buy\" is said twice"},
      {"goods/z.txt", "Gin at=44", "1:8: this is the position of Rum"},
      {"goods/z.txt", "Gin buy=1", "1:1: at= has to give these goods a position"},
      {"goods/z.txt", "Rum at=400", "1:1: \"Rum\" stands at content/source/goods/cargo.txt:"},
      {"goods/z.txt", "Gin at=400\nbuy=1", "2:1: an id has to come first"},
      {"loot.txt", "Клад Gin=1/2/3", "1:6: \"Gin\" is no id of goods"},
      {"loot.txt", "Hoard Rum=1/2", "1:11: \"1/2\" is not LEAST/BELOW/CHANCE"},
      {"ships.txt", "Raft faction=pirates,elves", "1:22: \"elves\" is none of: tutorial pirates"},
      {"ships.txt", "Raft loot=Hoard", "1:11: \"Hoard\" is no id of loot"},
      {"texts/Tov/z.txt", "a b\n  en one | two | three", "2:18: 3 texts for 2 keys"},
      {"texts/Tov/z.txt", "a b\n  en {one} | a {lamp", "2:16: this { has no partner"},
      {"texts/Tov/z.txt", "a\n  ru {0} {0:день/дней}", "2:10: {0:день/дней} has 2 of 3 forms"},
      {"texts/Tov/z.txt", "a\n  en {0} {1:day/days}", "2:10: its number {1} is missing"},
      {"texts/Tov/z.txt", "a\n  it uno", "2:3: \"it\" is none of: en ru"},
      {"texts/Tov/z.txt", "OK", "1:1: \"OK\" stands at content/source/texts/Sys/start.txt:"},
  };
  for (const Case& one : cases) {
    std::string file = std::string("source/") + one.file;
    folder.Write(file, one.text);
    std::string expected = "content/" + file + ":" + one.mistake;
    // Only the beginning is compared, since some messages go on with a longer list or a line
    // number that changes with the sources.
    EXPECT_EQ(MakeTables().substr(0, expected.size()), expected);
    // Removes a file that only this case has; the copy after it brings back one of the game's own
    // that the case has overwritten.
    Files::Delete(Assets::Root() + file);
    folder.Copy("source");
  }
  EXPECT_FALSE(Files::Exists(Assets::Root() + "tables"));
  // After all these refusals one entry is left, and it stays until a run succeeds.
  EXPECT_EQ(RefusedSources().size(), 1u);
  EXPECT_EQ(MakeTables(), "");
  EXPECT_TRUE(RefusedSources().empty());
}

TEST_F(SourcesTest, TheCheckFindsAnIdThatOnlyCodeKnows) {
  // The row becomes a comment, while the three changes below rename theirs.
  Change("goods/cargo.txt", "\nt_unique_goods", "\n#");
  Change("loot.txt", "\nGhostShip", "\nGhost");
  Change("ships.txt", "\nSYS_crab ", "\nCrab ");
  Change("texts/Sys/profile.txt", "\nno_gold", "\nno_silver");
  const std::string missing = ": the game names this, and it is not there";
  // The order is that in which the check goes through the tables, not that of the changes.
  EXPECT_EQ(Check(),
            (Lines{"ShipsListEnemy.txt: SYS_crab" + missing, "localization_Sys.txt: no_gold" + missing,
                   "ItemsList.txt: t_unique_goods" + missing, "LootLists.txt: GhostShip" + missing}));
}

TEST_F(SourcesTest, TheCheckFindsOtherGoodsAtAPositionThatCodeCountsOn) {
  // The blank after the 9 keeps positions such as 90 from matching.
  Change("goods/equipment.txt", "at=9 ", "at=9 kind=plating ");
  // Moving the goods one further leaves a gap at 353, and it is the gap that is reported.
  Change("goods/cargo.txt", "at=353", "at=354");
  EXPECT_EQ(
      Check(),
      (Lines{"ItemsList.txt: position 9: the game expects the kind \"sails\", and Sails01 is \"plating\"",
             "ItemsList.txt: position 353: the game names this, and it is not there"}));
}

TEST_F(SourcesTest, TheCheckFindsAClassWithoutAmmunition) {
  // With a shot to fire, the class needs all three kinds: the hull's is right, Rum is no
  // ammunition, and the crew's is not given.
  Change("ships.txt", "\nSYS_crab ", "\nSYS_crab shots=1 hull-shot=AmmoB02 sail-shot=Rum ");
  const std::string lacks = "ShipsListEnemy.txt: SYS_crab: it fires, and has no ammunition as ";
  EXPECT_EQ(Check(), (Lines{lacks + "\"sail-shot\"", lacks + "\"crew-shot\""}));
}

TEST_F(SourcesTest, TheCheckFindsLootThatCannotBeDrawn) {
  // The count is drawn from 3 up to, but not including, 3, which leaves none. Entries are numbered
  // from 1 in the message.
  Change("loot.txt", "\nGhostShip", "\nGhostShip Rum=3/3/50");
  EXPECT_EQ(Check(), Lines{"LootLists.txt: GhostShip: entry 1: no count is at least 3 and below 3"});
}

TEST_F(SourcesTest, TheCheckFindsAMissingLanguage) {
  // Takes out one line of one key, so a single language of "sec" is missing.
  Change("texts/Sys/calendar.txt", "  de Sek.\n", "");
  EXPECT_EQ(Check(), Lines{"localization_Sys.txt: sec: there is no text in \"de\""});
}

TEST_F(SourcesTest, TheCheckFindsAMissingIconAndMissingWords) {
  // The description borrows a text that exists, so that only the picture and the name are missing.
  folder.Write("source/goods/new.txt", "Gin at=400 description=Rum_desc");
  EXPECT_EQ(Check(), (Lines{"ItemsList.txt: Gin: there is no picture \"Items/Gin\"",
                            "ItemsList.txt: Gin: there is no text \"Gin\""}));
}

TEST_F(SourcesTest, TheCheckFindsAnAuthorWhomTheCreditsLeaveOut) {
  std::string list = folder.ReadOwn("CREDITS.md");
  folder.Write("CREDITS.md", list);
  // The list as it stands has to pass first, so that what follows is due to the added row alone.
  EXPECT_EQ(Check(), Lines());
  folder.Write("CREDITS.md",
               list + "| sounds/gull.ogg | Ann Gull | SIL Open Font License 1.1 | her cabin |\n");
  Lines lines = Check();
  // One added author gives seven complaints, and each of them names the language whose credits
  // lack him, English first.
  ASSERT_EQ(lines.size(), 7u);
  EXPECT_EQ(lines[0],
            "localization_Sys.txt: credits: \"Ann Gull\" stands in CREDITS.md, and not here in \"en\"");
}

}  // namespace
