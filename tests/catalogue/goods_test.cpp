/*
 * Tests how the ItemsList table becomes the catalogue, and what the catalogue publishes while it
 * lives. The table is turned on its side: a column is one piece of goods and a row is one
 * property. Read writes a small table and parses it directly, so a mistake comes out as an
 * exception; Load also creates the component, which parses the same file again and sets the static
 * pointers. Those pointers lead into the component's own list, so they have to be cleared with it.
 */
#include "engine/assets/picture.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "tests/catalogue/tables_test.h"

namespace {

using KOR_global::SlotType;

class GoodsTest : public TablesTest {
 protected:
  // With ';' for the tabs.
  List<Tovar> Read(const std::string& table) {
    // Every ';' becomes a tab, so a cell in these tests cannot hold one itself.
    Write("ItemsList", ReplaceAll(table, ";", "\t"));
    return TowarListLoad::GetTovars();
  }
  Ref<TowarListLoad> Load(const std::string& table) {
    Read(table);
    return Object::Create("Goods")->Add<TowarListLoad>();
  }
};

TEST_F(GoodsTest, EachColumnIsGoodsAndEachRowHasItsRule) {
  List<Tovar> goods = Read(
      "A title;with;cells;beyond;the;goods\r\n"
      "ID;a;b;\r\n"
      "\r\n"
      "Тип;ядра;щит\n"
      "Вес;1,5;0.125\n"
      "Время_прицеливания;0.75;0.25\n"
      "Скорость; -3 ;+4;;;\n"
      "Цена_купить;7\n"
      "Всегда_в_продаже;1;2\n"
      "Нельзя_выбросить;0\n"
      "Урон_тип;огонь;лёд\n"
      "Описание;one,two\n");
  // The ';' that ends the ID row opens a third column, so there are goods without an id. The row
  // above ID and the blank one count for nothing.
  ASSERT_EQ(goods.Count(), 3);
  auto shown = [](const Tovar& t) {
    return std::tuple(t._ID, t._SysIndex, t._Type, t._Mass, t._ShootZone_PrecisTime, t._Speed, t._Price.Get(),
                      t._AlwaysInStock, t._CantThrowAway, t._damage_TYPE, t._Desc);
  };
  // Mass is kept in hundredths and aiming time in tenths, with a half going to the even neighbour:
  // 12.5 gives 12, 7.5 gives 8 and 2.5 gives 2. A comma works as the decimal point, and in a
  // description it turns into a full stop.
  EXPECT_EQ(shown(goods[0]),
            std::tuple("a", 0, SlotType::Canonballs, 150, 8, -3, 7, true, true, 3, "one.two"));
  // "2" is no yes for _AlwaysInStock, whereas _CantThrowAway was set above by a cell that says
  // "0".
  EXPECT_EQ(shown(goods[1]), std::tuple("b", 1, SlotType::NONE, 12, 2, 4, 0, false, false, 0, ""));
  EXPECT_EQ(shown(goods[2]), std::tuple("", 2, SlotType::NONE, 0, 0, 0, 0, false, false, 0, ""));
}

TEST_F(GoodsTest, IconsAreNumbersOrFiles) {
  // The real pictures are linked in, so Rum is found and Gin is not.
  folder.Link("pictures/Items");
  List<Tovar> goods = Read("ID;none;number;first;second;lost\nИконка;;17;x|Rum;Rum;Gin\n");
  EXPECT_EQ(goods[0]._IconID, -1);
  EXPECT_EQ(goods[1]._IconID, 17);
  EXPECT_FALSE(goods[1].spriteIcon || goods[1].GetIconHere);
  for (int i : {2, 3}) {
    EXPECT_EQ(goods[i]._IconID, 0);
    // Goods with the same picture share the icon of the first that named it, by a pointer into
    // this very list.
    EXPECT_EQ(goods[i].GetIconHere, &goods[2]);
    EXPECT_EQ(goods[i].spriteIcon->path, "Items/Rum");
  }
  EXPECT_FALSE(goods[4].spriteIcon);
}

TEST_F(GoodsTest, APriceInGoodsMayNameLaterOnesAndUnknownOnes) {
  List<Tovar> goods = Read("ID;ship;silk\nЦена_товар;silk 3\nЦена_товар;moon 1\n");
  // Names are resolved once all columns are read, so silk is found though it stands to the right.
  // An unknown name gives a null entry and stays readable in _Price_TOW_PostEncode.
  EXPECT_EQ(goods[0]._Price_TOW, (List<const Tovar*>{&goods[1], nullptr}));
  EXPECT_EQ(goods[0]._Price_TOW_cnt[0], 3);
  EXPECT_EQ(goods[0]._Price_TOW_PostEncode[1], "moon");
  EXPECT_TRUE(goods[1]._Price_TOW.empty());
}

TEST_F(GoodsTest, ABadSeasonCostsOnlyItsOwnCell) {
  List<Tovar> goods = Read("ID;a;b\nПродажа_в_период_(дд.мм-дд.мм);01.12-abc;01,12-31.01\n");
  EXPECT_FALSE(goods[0]._AlwaysInStockSet);
  const Tovar& b = goods[1];
  // From 1 December to 31 January: a season may run over the end of the year, and a comma passes
  // for the full stop.
  EXPECT_EQ(std::tuple(b._AlwaysInStockSet, b._AlwaysInStockFromDay, b._AlwaysInStockFromMonth,
                       b._AlwaysInStockTillDay, b._AlwaysInStockTillMonth),
            std::tuple(true, 1, 12, 31, 1));
}

TEST_F(GoodsTest, AMalformedCellNamesItsPlace) {
  // A place is line:column, with blank lines counted and columns in characters, not bytes: the
  // eight letters of Скорость, a tab, "1" and a tab put "1.5" at 12.
  const std::pair<const char*, const char*> cases[] = {
      {"ID;a;b\n\nСкорость;1;1.5", "3:12: Скорость of goods 1: \"1.5\" is no whole number"},
      {"ID;a\nВес;much", "2:5: Вес of goods 0: \"much\" is no number"},
      {"ID;a\nЦена_товар;a", "2:12: Цена_товар of goods 0: \"a\" lacks a ' '"},
      {"Вес;1\nID;a", "1:5: Вес of goods 0: no ID stands above this cell"},
      {"ID;a\nВес;1;2", "2:7: Вес of goods 1: no ID stands above this cell"},
  };
  for (auto [table, mistake] : cases)
    EXPECT_EQ(MistakeOf([&] { Read(table); }), std::string("content/tables/ItemsList.txt:") + mistake);
}

TEST_F(GoodsTest, AMalformedTableLeavesNoCatalogueAndAMissingOneAnEmptyOne) {
  // No table has been written yet, so this is the missing one.
  EXPECT_EQ(TowarListLoad::GetTovars().Count(), 0);
  Write("ItemsList", "ID\tRum\nВес\tx");
  int before = EngineLog::ExceptionCount();
  Object::Create("Goods")->Add<TowarListLoad>();
  // The component does not let the exception out: it is logged, and nothing is published.
  EXPECT_EQ(EngineLog::ExceptionCount(), before + 1);
  EXPECT_FALSE(TowarListLoad::singletone || TowarListLoad::Rum);
}

TEST_F(GoodsTest, WellKnownGoodsArePublishedWhileTheCatalogueLives) {
  std::string gunners;
  for (int i = 0; i < 6; ++i) gunners += ";команда_орудий";
  // "old" stands there twice, and Oscar is given the kind of cannonballs, to see which goods are
  // picked.
  Ref<TowarListLoad> load =
      Load("ID;Rum;Oscar;old;new;c1;c2;c3;c4;c5;c6;old\nТип;обычный;ядра;пистолеты;пистолеты" + gunners);
  EXPECT_EQ(TowarListLoad::singletone, load);
  EXPECT_EQ(TowarListLoad::Rum, &load->Tovars[0]);
  EXPECT_FALSE(TowarListLoad::Oscar) << "of another kind";
  EXPECT_EQ(TowarListLoad::FirstGunInList->_ID, "old");
  EXPECT_EQ(TowarListLoad::TEAM_rank_C1->_ID, "c1");
  EXPECT_EQ(TowarListLoad::TEAM_rank_C5->_ID, "c5");
  EXPECT_EQ(TowarListLoad::TeamRank(SlotType::Team_Canon, 2)->_ID, "c2");
  EXPECT_FALSE(TowarListLoad::TEAM_rank_A1);
  // The result is a position, not a kind: the first of the two columns named "old". Capitals
  // matter, so "rum" finds nothing.
  EXPECT_EQ(load->GetTypeByID("old"), 2);
  EXPECT_EQ(load->GetTypeByID("rum"), -1);

  World::Destroy(Ref<Component>(load));
  // The pointers are looked at only after a frame, when the destruction has been carried out.
  Frames(1);
  EXPECT_FALSE(TowarListLoad::Rum || TowarListLoad::TEAM_rank_C1);
}

}  // namespace
