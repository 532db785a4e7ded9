/*
 * Tests the two tables that are read word by word: loot lists and enemy ship classes. In both,
 * <Добавить> begins an entry and the keys after it write into the last one. Names are looked up in
 * the fixture's own goods and loot, and the ship classes keep pointers into these lists, so the
 * lists have to outlive what ReadShips returns. Unknown names are passed over, while a malformed
 * value or a key out of place throws with its place.
 */
#include "game/catalogue/tovar.h"
#include "game/catalogue/towar_loot_load.h"
#include "game/ships/ship_list_loader.h"
#include "tests/catalogue/tables_test.h"

namespace {

class LootAndShipsTest : public TablesTest {
 protected:
  List<Loot> ReadLoot(const std::string& table) {
    Write("LootLists", table);
    return TowarLootLoad::GetLootList(goods);
  }
  List<ShipParams> ReadShips(const std::string& table) {
    Write("ShipsListEnemy", table);
    return ShipListLoader::GetShipParams(goods, loot);
  }

  List<Tovar> goods = {{._ID = "ball"}, {._ID = "Rum", ._SysIndex = 1}, {._ID = "orb", ._SysIndex = 2}};
  List<Loot> loot = {{"poor"}, {"rich"}};
};

TEST_F(LootAndShipsTest, LootIsChestsAndGoodsThatExist) {
  // Words before the first <Добавить> are a comment, and a second ID replaces the first. Gin is
  // unknown, so its whole entry is dropped. Nothing is read after <Конец_файла>, or the last byID
  // would lack its values.
  List<Loot> list = ReadLoot(
      "a comment <Добавить> ID first ID boss\nСундук_Золото 10 20 100\tbyID Gin 1 2 3 byID Rum 1 3 50\r\n"
      "Сундук_Пиастры 4 5 6 <Добавить> ID empty <Конец_файла> <Добавить> byID");
  ASSERT_EQ(list.Count(), 2);
  EXPECT_EQ(list[0].ID, "boss");
  // The chests have the numbers -2 for gold and -1 for piastres; goods have their _SysIndex, here
  // 1 for Rum.
  EXPECT_EQ(list[0].TowarIndex, (List<int>{-2, 1, -1}));
  EXPECT_EQ(list[0].TowarMin, (List<int>{10, 1, 4}));
  EXPECT_EQ(list[0].TowarMax, (List<int>{20, 3, 5}));
  EXPECT_EQ(list[0].TowarChance, (List<int>{100, 50, 6}));
  EXPECT_TRUE(FindLoot(list, "empty")->TowarIndex.empty());
}

TEST_F(LootAndShipsTest, KeysWriteTheLastClassAndUnknownNamesChangeNothing) {
  // "none" leaves the loot and the ammunition as set before it. Faction names mind their capitals:
  // the second class writes its own in small letters and stays at -1.
  List<ShipParams> ships = ReadShips(
      "<Добавить>\nID sloop\nКорпус 1\nАбордаж_урон 5 9\r\nФракция Королевство\nЛут rich\nЛут none\n"
      "Ядра_парус ball\nЯдра_парус none\nКорпус_HP -7\n<Добавить>\nФракция королевство\n<Конец_файла> Корпус "
      "x");
  ASSERT_EQ(ships.Count(), 2);
  const ShipParams& s = ships[0];
  EXPECT_EQ(std::tuple(s.ID, s.CaseIndex, s.Base_Abord_min, s.Base_Abord_max, s.Fraction, s.Base_MaxHP_Case),
            std::tuple("sloop", 0, 5, 9, 5, -7));
  EXPECT_EQ(s.ShipLoot, &loot[1]);
  EXPECT_EQ(s.Amunition_paru, &goods[0]);
  EXPECT_FALSE(s.Amunition_case);
  EXPECT_EQ(ships[1].Fraction, -1);
}

TEST_F(LootAndShipsTest, ACopyHasItsOwnNumberAndItsOwnArtefacts) {
  // The misspelt artefact takes no place, and the ball comes fifth, when all four places are
  // taken. The copy keeps the speed of 12 but starts with empty places, so there the ball is
  // first.
  List<ShipParams> ships = ReadShips(
      "<Добавить> Скорость 12 Артефакт orb Артефакт misspelt Артефакт Rum Артефакт orb Артефакт orb Артефакт "
      "ball "
      "<Копировать_предыдущий> Артефакт ball <Добавить>");
  ASSERT_EQ(ships.Count(), 3);
  // The numbers run downwards from -1, and a copy gets the next one instead of its model's.
  for (int i = 0; i < 3; ++i) EXPECT_EQ(ships[i].MyArrayNumber, -1 - i);
  const Tovar *ball = &goods[0], *rum = &goods[1], *orb = &goods[2];
  using Artefacts = std::array<const Tovar*, 4>;
  EXPECT_EQ(ships[0].ArtefactOnBoard, (Artefacts{orb, rum, orb, orb}));
  EXPECT_EQ(ships[1].ArtefactOnBoard, (Artefacts{ball}));
  EXPECT_EQ(ships[1].Base_Speed, 12);
  EXPECT_EQ(ships[2].Base_Speed, 0);
}

TEST_F(LootAndShipsTest, AMalformedWordNamesItsPlace) {
  // Each blank ends a word, so two of them leave an empty word between, at column 12.
  EXPECT_EQ(MistakeOf([&] { ReadLoot("<Добавить>\nbyID Rum 1  3 50"); }),
            "content/tables/LootLists.txt:2:12: byID: \"\" is no whole number");
  // The place is that of the bad value, as with "лев" at 6, or that of the key when the value is
  // not there at all.
  const std::pair<const char*, const char*> cases[] = {
      {"Скорость 3", "1:1: Скорость: comes before the first <Добавить>"},
      {"\n <Копировать_предыдущий>", "2:2: <Копировать_предыдущий>: comes before the first <Добавить>"},
      {"<Добавить>\nГерб лев", "2:6: Герб: \"лев\" is no whole number"},
      {"<Добавить> Абордаж_урон 5", "1:12: Абордаж_урон: the table ends before its values"},
  };
  for (auto [table, mistake] : cases)
    EXPECT_EQ(MistakeOf([&] { ReadShips(table); }),
              std::string("content/tables/ShipsListEnemy.txt:") + mistake);
}

TEST_F(LootAndShipsTest, MissingTablesAreEmpty) {
  // Neither file has been written, and that is no mistake: the lists are just empty.
  EXPECT_TRUE(TowarLootLoad::GetLootList(goods).empty());
  EXPECT_TRUE(ShipListLoader::GetShipParams(goods, loot).empty());
}

}  // namespace
