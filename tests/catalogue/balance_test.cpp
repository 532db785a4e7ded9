// What the rules need of the numbers in the game's own tables.

#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "game/catalogue/named_content.h"
#include "game/catalogue/towar_list_load.h"
#include "game/events/new_event.h"
#include "game/events/page_rewards.h"
#include "game/onfoot/explore.h"
#include "game/save/save_data_profile.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_rules.h"
#include "tests/core/frames_test.h"

namespace {

using KOR_global::SlotType;

// Runs on the real tables: opening the scene creates the catalogue and the class list that Goods
// and Classes read, so neither may be called before the constructor has run.
class BalanceTest : public FramesTest {
 protected:
  BalanceTest() {
    Scenes::Open("Game");
    Frames(1);
  }

  static const List<Tovar>& Goods() { return TowarListLoad::singletone->Tovars; }
  static const List<ShipParams>& Classes() { return ShipListLoader::SingletoneEnemy->ShipParams; }
};

// The sums of a new captain's ship, from his profile.
class NewCaptainTest : public BalanceTest {
 protected:
  // CheckValues is the only call on the profile, so the tests read just what it gives to a fresh
  // one.
  NewCaptainTest() { profile.CheckValues(); }

  // A slot holds a stack number, negative when empty, and the stack leads to the goods. Each slot
  // counts one piece, however many the stack has.
  int Equipped(int Tovar::*field) const {
    int sum = 0;
    for (int stack : profile.allSlotsEqIndx)
      if (stack >= 0) sum += Goods()[profile.itemProduct[stack]].*field;
    return sum;
  }
  template <class Filter>
  int Aboard(int Tovar::*field, Filter counts) const {
    // Unlike Equipped, this weighs every stack by its count. Empty stacks are skipped before their
    // product is looked up.
    int sum = 0;
    for (int stack = 0; stack < profile.itemCount.Count(); ++stack) {
      if (profile.itemCount[stack] == 0) continue;
      const Tovar& goods = Goods()[profile.itemProduct[stack]];
      if (counts(goods._Type)) sum += profile.itemCount[stack] * goods.*field;
    }
    return sum;
  }
  int WithCrew(int Tovar::*field) const {
    auto isCrew = [](SlotType kind) {
      // A range test, so the crew kinds have to stand together in SlotType, from Team_Canon to
      // Team_Abordage.
      return kind >= SlotType::Team_Canon && kind <= SlotType::Team_Abordage;
    };
    return Equipped(field) + Aboard(field, isCrew);
  }
  int Experience(SlotType crew) const {
    return Aboard(&Tovar::_TeamXP, [&](SlotType kind) { return kind == crew; });
  }

  SaveDataProfile profile;
};

TEST_F(NewCaptainTest, HisShipSailsFiresAndCanBeHit) {
  EXPECT_EQ(WithCrew(&Tovar::_CaseHP), 600);
  EXPECT_EQ(WithCrew(&Tovar::_ParuHP), 500);
  // 20 men are added to what the goods give, so those have to sum to 280.
  EXPECT_EQ(20 + WithCrew(&Tovar::_TeamHP), 300);
  EXPECT_EQ(Equipped(&Tovar::_PrecissionOnUs), 100);
  // The experience of the crew aboard has to match exactly what the equipment asks for, here for
  // the sails and below for the guns.
  EXPECT_EQ(Equipped(&Tovar::_ReqEffect_pars), Experience(SlotType::Team_Parus));
  EXPECT_EQ(Equipped(&Tovar::_ReqEffect_case), Experience(SlotType::Team_Canon));
  EXPECT_GE(Equipped(&Tovar::_TeamMAX), 16);
  EXPECT_GE(Equipped(&Tovar::_ArtefMagicMax), profile.currentArtefactPower);
  // Masses are kept in hundredths and the hold in whole units, hence the 100. The 3 demands that
  // the cargo fills a third at most: a mass of 1000, which is 10 units, needs a hold of 30.
  EXPECT_GE(Equipped(&Tovar::_TrumExtension) * 100, 3 * Aboard(&Tovar::_Mass, [](SlotType) { return true; }));
}

TEST_F(BalanceTest, EveryTreasureHasRoomInASmallHold) {
  constexpr int find = -201, most = 100;
  for (int landing = -1; landing <= 8; ++landing) {
    // The landing is shared state that the draw depends on, so it is set before the draws and put
    // back to None at the end.
    Explore::Level_Type = static_cast<ExploreLevelName>(landing);
    CMD page{.type = CommandTypes::ShowWindow}, pay{.type = CommandTypes::ChangeItemAmount};
    pay.param_int = {find, 1};
    // One draw shows one reward only, so each landing is drawn from 200 times.
    for (int draw = 0; draw < 200; ++draw) {
      // A fresh script each time, so that nothing one draw leaves in it reaches the next.
      NewEvent script{.SCR = {page, pay}};
      PageReward reward = DrawPageRewards(script, 0).drawn.at(0);
      const Tovar& goods = Goods()[reward.tovarIndex];
      // The mass is in hundredths, so the bound is a hold of 100 units. The assertion stops at the
      // first find that is too heavy.
      ASSERT_LE(goods._Mass * reward.count, 100 * most) << reward.count << " of " << goods._ID;
    }
  }
  Explore::Level_Type = ExploreLevelName::None;
}

TEST_F(BalanceTest, EveryShipOfThePlayerIsWholeByItself) {
  for (const Tovar& ship : Goods()) {
    if (ship._Type != SlotType::SHIP) continue;
    // The ship's own values are read here without any equipment, so a bare hull has to reach them.
    EXPECT_GE(std::min(ship._CaseHP, ship._ParuHP), 251) << ship._ID;
    // The smallest of all these numbers is above 0 only if each of them is, so one check covers
    // the list.
    EXPECT_GT(std::min({ship._Speed, ship._Maneur, ship._CanonsShootCount, ship._ReloadSpeed, ship._distance,
                        ship._ShootZone_Wide, ship._ShootZone_PrecisTime, ship._ReqEffect_pars,
                        ship._ReqEffect_case, ship._RepairCase, ship._RepairPars, ship._PrecissionOnUs}),
              0)
        << ship._ID;
  }
}

TEST_F(BalanceTest, NothingSellsForMoreThanItCostsAndEveryBallCountsOnTheMap) {
  for (const Tovar& goods : Goods()) {
    EXPECT_LE(goods._Price_SELL.Get(), goods._Price.Get()) << goods._ID;
    // Reads as "if it is a cannonball, it does at least 4"; all other goods pass by the first
    // half.
    EXPECT_TRUE(goods._Type != SlotType::Canonballs || goods._damage_case >= 4) << goods._ID;
  }
}

TEST_F(BalanceTest, NoArmourStopsPlainShot) {
  ShipRules::Defences best = ShipRules::SplitDefences(1000, 1);
  // At least 4 of the damage must be left when the defence is taken off, for the hull here and for
  // the sails below.
  EXPECT_GE(FindTovar(Goods(), "AmmoB02")->_damage_case, best.hull + 4);
  EXPECT_GE(FindTovar(Goods(), "AmmoK02")->_damage_parus, best.sails + 4);
}

// Whoever is sent to board her shall not run out of chain shot, whatever armour her sails have drawn.
TEST_F(BalanceTest, SixBroadsidesOfChainStopAShipOfHisOwnSize) {
  constexpr int broadsides = 6;
  // What one ball still takes from the sails behind the strongest defence, the same that the test
  // above uses.
  int ofBall = FindTovar(Goods(), "AmmoK02")->_damage_parus - ShipRules::SplitDefences(1000, 1).sails;
  // Each enemy class is paired with the player's ship of about her size, whose guns have to do the
  // work.
  for (auto [enemy, own] : {std::pair("Corvette", "ShipCorvette"),
                            {"Galleon", "ShipGalleon"},
                            {"SilverShip", "ShipGalleon"},
                            {"GreatGalleon", "ShipM2"},
                            {"Titanic", "ShipL2"},
                            {"Junk3", "ShipJunk"},
                            {"Junk4", "ShipM2"},
                            {"Junk5", "ShipL2"}}) {
    // The ship's own shots and those of the cannons add up to one broadside, in which every ball
    // is taken to hit.
    int guns =
        FindTovar(Goods(), own)->_CanonsShootCount + FindTovar(Goods(), "Cannons03")->_CanonsShootCount;
    int sails = ShipListLoader::Find(enemy)->Base_MaxHP_Paru;
    // The sails need only be brought down to the InRags part. If they had 1000 and 200 counted as
    // rags, 800 would have to go, and 20 guns at 7 a ball would do it: 6 * 20 * 7 = 840.
    EXPECT_LE(sails - ShipRules::PartOf(ShipRules::InRags, sails), broadsides * guns * ofBall) << enemy;
  }
}

TEST_F(BalanceTest, EveryFactionHasItsStrengthsSmallestFirstAndSailsTheNewWorld) {
  auto position = [](const char* id) { return std::ranges::find(Classes(), id, &ShipParams::ID); };
  // Keeps the order of the table, so the sorted check below is a check of how the classes are
  // written down.
  auto hulls = [](auto first, auto end, int faction) {
    List<int> found;
    for (auto ship = first; ship != end; ++ship)
      if (ship->Fraction == faction) found.push_back(ship->Base_MaxHP_Case);
    return found;
  };
  constexpr int traders = 4;
  for (int faction = 0; faction <= 8; ++faction) {
    // Stops before the class that marks the end of the ordinary ones, while the New World's first
    // class is counted in below.
    List<int> strengths = hulls(Classes().begin(), position(NamedContent::EndOfOrdinaryClasses), faction);
    EXPECT_EQ(strengths.Count(), faction == traders ? 6 : 7);
    // Equal neighbours are allowed; only a weaker hull after a stronger one fails.
    EXPECT_TRUE(std::ranges::is_sorted(strengths));
    EXPECT_EQ(hulls(position(NamedContent::FirstClassOfNewWorld), Classes().end(), faction).Count(), 5);
  }
}

TEST_F(BalanceTest, EveryShipOfAFactionCanFightAndBeTakenAndNoOtherHasOne) {
  for (const ShipParams& ship : Classes()) {
    SCOPED_TRACE(ship.ID);
    // Compares two truths, so it fails both for a SYS_ class with a faction and for another class
    // without one.
    EXPECT_EQ(ship.Fraction == -1, ship.ID.starts_with("SYS_"));
    if (ship.Fraction == -1) continue;
    EXPECT_GE(ship.Base_Shoot_count, 2);
    EXPECT_TRUE(ship.ShipLoot);
    bool isGreatJunk = ship.ID.starts_with("Junk4") || ship.ID.starts_with("Junk5");  // nobody can keep them
    // A class can be taken if some ship among the goods, from position 30 on, has the class's
    // CaseIndex as its _UnvrsalSysIndex.
    EXPECT_TRUE(isGreatJunk || std::ranges::any_of(Goods(), [&](const Tovar& prize) {
                  return prize._Type == SlotType::SHIP && prize._SysIndex >= 30 &&
                         prize._UnvrsalSysIndex == ship.CaseIndex;
                }));
  }
}

}  // namespace
