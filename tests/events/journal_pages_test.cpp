/*
 * Checks what the journal tells: the words for a captain's standing, his fighting style, and the
 * pages of goods and harbours. The page tests read small harbour scripts, mark harbours as
 * visited, put goods in the hold or the warehouses, and then ask KnownHarbours or read the list
 * shown on the page. Which harbours count as known depends on a visiting mark kept among the
 * stored goods, so BeIn must come before the prices are asked for.
 */
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "game/captain/harbour_line.h"
#include "game/captain/journal_goods.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/now.h"
#include "game/events/journal.h"
#include "game/events/known_harbours.h"
#include "game/events/relation.h"
#include "game/outfit/goods_list.h"
#include "game/ships/fighting_style.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "tests/events/scripts_test.h"

TEST(Relation, HasAWordForEachStep) {
  // Each word covers 250 points and begins at its lower bound: -751 is still the first, -750
  // already the second. At -1 the word differs from that at 0, so the division must round down and
  // not towards zero. At 1000 the last word holds on.
  constexpr std::pair<int, const char*> cases[] = {
      {-1000, "frac_rate1"}, {-751, "frac_rate1"}, {-750, "frac_rate2"}, {-500, "frac_rate3"},
      {-250, "frac_rate4"},  {-1, "frac_rate4"},   {0, "frac_rate5"},    {249, "frac_rate5"},
      {250, "frac_rate6"},   {500, "frac_rate7"},  {750, "frac_rate8"},  {1000, "frac_rate8"}};
  for (auto [points, word] : cases) EXPECT_STREQ(Relation::Of(points).name, word) << points;
}

TEST(Relation, FriendsComeFirstAndTheReturnedNever) {
  // The answer is a list of places and not of points: 42 stands at place 4, the two tens at 5 and
  // 2, the two at -17 at 3 and 0. Of equals the later place comes first. Place 1 is left out
  // although it has the most points.
  EXPECT_EQ(Relation::FriendsFirst({-17, 900, 10, -17, 42, 10}), (List<int>{4, 5, 2, 3, 0}));
}

TEST(FightingStyle, IsRoundedHalfToEvenAndEndsAtAHundred) {
  // One number feeds two deeds at once, far shots for hawk and spider, escapes for rabbit and ram,
  // so each case shows how differently they are weighed.
  auto deeds = [](int shots, int far, int kills, int escapes) {
    SaveDataStatistics made;
    made.canonballsShoot = shots;
    made.HAWK_far_shoot = made.SPIDER_knipp_canonb = far;
    made.kills = kills;
    made.timesEscaped = made.RAM_hits = escapes;
    return FightingStyle::Of(made);
  };
  const struct {
    FightingStyle style;
    int hawk, spider, ram, rabbit;
  } cases[] = {{deeds(0, 9, 0, 9), 0, 0, 0, 0},
               {deeds(800, 1, 8, 1), 0, 0, 38, 19},
               {deeds(800, 3, 2, 1), 2, 1, 100, 75},
               {deeds(1, INT_MAX, 1, INT_MAX), 100, 100, 100, 100}};
  for (const auto& [style, hawk, spider, ram, rabbit] : cases)
    EXPECT_EQ(std::tuple(style.hawk, style.spider, style.ram, style.rabbit),
              std::tuple(hawk, spider, ram, rabbit));
}

namespace {

class GoodsInJournal : public ScriptsTest {
 protected:
  static const Tovar& Goods(std::string_view id) {
    return TowarListLoad::singletone->Tovars[TowarListLoad::singletone->GetTypeByID(id)];
  }
  static void Store(std::string_view id, int count, int where) {
    Profile().AddTovarUNIVERSAL(Goods(id)._SysIndex, count, where, false, false);
  }
  static void BeIn(const char* harbour) {
    // A visit is kept as one piece of a special ware in the harbour's own store.
    Store(TowarListLoad::I_was_Here->_ID, 1, Script(harbour).SaveIndex);
  }

  void Trade() {
    Read(
        "t_highkeel\n  harbour prices=85\n    market Wine\n"
        "t_saltwharf\n  harbour prices=135\n    market Wine Brimstone\n");
  }
  static void Open(JournalGoods::Category category) {
    NEW_UI_aditional::singletne->Call_Journal();
    Journal::singletone->OpenPage(2);
    for (JournalGoods& page : World::All<JournalGoods>()) page.Goods_category(category);
    Frames(30);
  }
  static int Listed(std::string_view id) {
    for (const GoodsEntry& entry : World::Find("Wares")->Get<GoodsList>()->Entries())
      if (entry.goods == &Goods(id)) return entry.count;
    return 0;
  }
};

}  // namespace

TEST_F(GoodsInJournal, OnlyHarboursWhereHeHasBeenTellTheirPrices) {
  Trade();
  const Tovar& wine = Goods("Wine");
  EXPECT_TRUE(KnownHarbours::With(wine).empty());
  BeIn("t_saltwharf");
  EXPECT_TRUE(KnownHarbours::Wares().Contains(&Goods("Brimstone")));
  BeIn("t_highkeel");
  List<KnownHarbours::Dealings> dealings = KnownHarbours::With(wine);
  ASSERT_EQ(dealings.Count(), 2);
  // The harbour with prices=85 asks 27 and pays 20, the one with 135 asks 43 and pays 32. The
  // first visited is not the first listed.
  EXPECT_EQ(std::pair(dealings[0].price, dealings[0].pays), std::pair(std::optional(27), 20));
  EXPECT_EQ(std::pair(dealings[1].price, dealings[1].pays), std::pair(std::optional(43), 32));
  // Types from Team_Canon up to and including Team_wunded must not appear among the wares.
  for (const Tovar* goods : KnownHarbours::Wares())
    EXPECT_TRUE(goods->_Type < KOR_global::SlotType::Team_Canon ||
                goods->_Type > KOR_global::SlotType::Team_wunded)
        << goods->_ID;
}

TEST_F(GoodsInJournal, TheBestBuyerIsAnotherHarbourThatHeKnows) {
  Trade();
  const Tovar& wine = Goods("Wine");
  EXPECT_FALSE(KnownHarbours::BestBuyer(wine));
  for (const char* harbour : {"t_highkeel", "t_saltwharf"}) BeIn(harbour);
  EXPECT_EQ(KnownHarbours::BestBuyer(wine)->harbour->ID, "t_saltwharf");
  // Lying in Saltwharf he is sent to the other harbour, though it pays only 20 against 32: the
  // place where he already is does not count.
  Events::Town_Event = Events::NewEventsList()[Events::GetEventIndex("t_saltwharf")];
  EXPECT_EQ(KnownHarbours::BestBuyer(wine)->harbour->ID, "t_highkeel");
}

TEST_F(GoodsInJournal, HoldAndWarehousesAreListedApart) {
  Trade();
  int harbour = Script("t_highkeel").SaveIndex, other = Script("t_saltwharf").SaveIndex;
  Store("Wine", 3, SaveDataProfile::Hold);
  Store("Wine", 4, harbour);
  Store("Wine", 5, other);
  Store("Brimstone", 6, harbour);
  BeIn("t_highkeel");
  using enum JournalGoods::Category;
  Open(Aboard);
  EXPECT_EQ(std::pair(Listed("Wine"), Listed("Brimstone")), std::pair(3, 0));
  Open(Stored);
  // Both warehouses are added up, 4 and 5 making 9, and the 3 in the hold stay out.
  EXPECT_EQ(std::pair(Listed("Wine"), Listed("Brimstone")), std::pair(9, 6));
  // The visiting mark lies in the same store as the goods and must not show up as one of them.
  EXPECT_EQ(Listed(TowarListLoad::I_was_Here->_ID), 0);
}

TEST_F(GoodsInJournal, TellsOfEachHarbourThatHeKnowsAndOfThisSeaFirst) {
  const List<const char*> harbours{"t_teagate", "t_candlereach",  "t_crookmast",       "t_ninth_stone",
                                   "t_parasol", "t_kilns",        "t_queens_patience", "t_reedmouth",
                                   "t_halfway", "t_second_crown", "t_red_pencil",      "t_safe_and_sound",
                                   "t_highkeel"};
  std::string scripts;
  for (const char* harbour : harbours) scripts += std::string(harbour) + "\n  harbour\n    market Wine\n";
  Read(scripts);
  for (const char* harbour : harbours) BeIn(harbour);
  Open(JournalGoods::ForSale);
  const Object& lines = *World::Find("Harbour_0")->Parent();
  // Every harbour has its line, all thirteen, so the list is not cut off at some length.
  EXPECT_EQ(lines.GetAllBelow<HarbourLine>().size(), harbours.size());
  // High Keel was written last in the script and still has the first line.
  EXPECT_EQ(World::Find("Harbour_0")->Child("area/Name")->Get<Label>()->Text(), "High Keel");
}

TEST_F(GoodsInJournal, ALineLeadsToItsHarbour) {
  Trade();
  for (const char* harbour : {"t_highkeel", "t_saltwharf"}) BeIn(harbour);
  Store("Wine", 3, SaveDataProfile::Hold);
  OpenChart();
  auto shines = [](const char* harbour) {
    return Script(harbour).SCR[0].visualComponent->Child("MapHighlight")->IsActive();
  };
  // Where he sells comes first, and where he buys.
  for (auto [category, harbour] :
       {std::pair{JournalGoods::Aboard, "t_saltwharf"}, {JournalGoods::ForSale, "t_highkeel"}}) {
    // Opened anew for each case, since the click on a line closes the journal.
    Open(category);
    GoodsList& list = *World::Find("Wares")->Get<GoodsList>();
    auto wine = std::ranges::find(list.Entries(), &Goods("Wine"), &GoodsEntry::goods);
    // The list chooses by position, so the place of the wine is worked out from its entry. The
    // first harbour line then belongs to the wine: the best buyer for goods aboard, the cheapest
    // seller for goods on sale.
    list.Choose(static_cast<int>(wine - list.Entries().begin()));
    Click(Interface::FindTap(*World::Find("Harbour_0")).pixel);
    Frames(5);
    EXPECT_FALSE(Now::Journal());
    EXPECT_TRUE(shines(harbour)) << harbour;
  }
}
