/*
 * Checks what the captain is told he could do next: which harbours have work for him, which ship
 * to buy, and how often the mate speaks of it. A small script with one quest and one harbour that
 * sells ships is read first, and the tests then change the profile or the script and ask Prospects
 * again.
 */
#include "game/town/prospects.h"

#include "engine/interface/graphic.h"
#include "game/catalogue/towar_list_load.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/tutorial/mates_advice.h"
#include "tests/events/scripts_test.h"

namespace {

constexpr int Seekers = 2;

class ProspectsTest : public ScriptsTest {
 protected:
  ProspectsTest() {
    Read(
        "Frac_2_1 quest title=Rum\n  wait 5 hours\n"
        "t_highkeel\n  harbour\n    outfitting ShipS3 ShipS1 ShipS0\n");
  }

  // Each name is followed by a space, so one harbour gives "t_highkeel " and none gives an empty
  // string.
  static std::string Workplaces() {
    std::string names;
    for (const Goal& harbour : Prospects::Work()) names += harbour.host->ID + " ";
    return names;
  }
};

TEST_F(ProspectsTest, WorkIsWhereATaskCanBeTakenNow) {
  EXPECT_EQ(Workplaces(), "t_highkeel ");
  // A quest that is already running is no longer work to be had.
  Script("Frac_2_1").ENABLE = 1;
  EXPECT_EQ(Workplaces(), "");
  Script("Frac_2_1").ENABLE = 0;
  Profile().fractions.fractionToPlayer[Seekers] = -900;
  EXPECT_EQ(Workplaces(), "") << "they turn him away";
}

TEST_F(ProspectsTest, TheNextShipIsTheCheapestBeyondHisOwn) {
  // ShipS1 stands in the middle of the outfitting line, so the answer cannot come from the order
  // of the list.
  auto next = Prospects::NextShip();
  ASSERT_TRUE(next);
  EXPECT_EQ(next->goods->_ID, "ShipS1");
  EXPECT_EQ(next->harbour.host->ID, "t_highkeel");
}

// A raider is dearer than a corvette, with one row of guns and half of her hold.
TEST_F(ProspectsTest, NobodyIsSentToADearerShipThatIsNoBetter) {
  Read("t_highkeel\n  harbour\n    outfitting ShipRaider ShipGalleon ShipL1\n");
  for (auto [own, next] : {std::pair{"ShipCorvette", "ShipGalleon"}, {"ShipGalleon", ""}}) {
    const Tovar& ship = *FindTovar(TowarListLoad::singletone->Tovars, own);
    constexpr int shipSlot = 59;
    // The slot leads to an index and the index to the product, so writing there changes the ship
    // he owns without a purchase.
    Profile().itemProduct[Profile().allSlotsEqIndx[shipSlot]] = ship._SysIndex;
    auto ware = Prospects::NextShip();
    EXPECT_EQ(ware ? ware->goods->_ID : "", next);
  }
}

TEST_F(ProspectsTest, TheMateNamesOneAndThenKeepsQuietForMinutes) {
  EventShipSpawner::sendsSquadrons = true;
  Profile().statistics.kills = 9;
  std::string harbour = V_Localization::GetTextLang("t_highkeel");
  int said = 0;
  // Each pass is one second, 4 frames of 0.25. About 10 hits in 120 mean the advice stood for some
  // ten seconds in all; a second showing of that length would give 20 and fail.
  for (int second = 0; second < 120; ++second) {
    Frames(4, 0.25);
    said += World::First<MatesAdvice>()->Advice->Text().find(harbour) != std::string::npos;
  }
  EXPECT_NEAR(said, 10, 2);
}

}  // namespace
