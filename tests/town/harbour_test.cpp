/*
 * Moves harbours towards and away from the player's ship, or sails her on the chart, and checks
 * when she is let in, what she is asked and what leaving undoes. A moved harbour has no effect
 * until LookOut runs, so each move is followed by one. The tests also cover the fee for closed
 * harbours, the peace inside, and the goods and services that a town offers.
 */
#include "game/catalogue/adv_cnfg.h"
#include "game/outfit/config_panel.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_state.h"
#include "game/ui/back_stack.h"
#include "game/world/new_global_map.h"
#include "tests/town/town_test.h"

namespace {

class Harbours : public TownTest {};

TEST_F(Harbours, LetInWhomTheirMastersBear) {
  const struct {
    int faction, reputation;
    bool isOpen;
  } cases[] = {
      {-1, -1000, true}, {-2, -1000, true}, {1, -1000, true}, {Traders, -500, true}, {Traders, -501, false}};
  for (const auto& one : cases) {
    for (int_z& opinion : SavesManager::Fractions().fractionToPlayer) opinion = one.reputation;
    EXPECT_EQ(TownDetector::IsOpenTo(one.faction), one.isOpen) << one.faction << ", " << one.reputation;
  }
}

TEST_F(Harbours, OnlyTheOneThatSheLiesInIsLeft) {
  Ref<Object> near = Build("t_saltwharf", 4), far = Build("Mothers_CAP", 20);
  LookOut();
  EXPECT_EQ(Events::Town_Event, Harbour("t_saltwharf"));
  EXPECT_EQ(Profile().lastVisitedTown, "t_saltwharf");
  // The second harbour is put right on the ship and taken away again. Losing it must not end the
  // stay in the first.
  far->SetPosition(Mine().Owner().Position());
  LookOut();
  far->SetPosition(far->Position() + Forward * 20);
  LookOut();
  EXPECT_EQ(Events::Town_Event, Harbour("t_saltwharf")) << "another one was near, and is no more";
  near->SetPosition(near->Position() + Forward * 20);
  LookOut();
  EXPECT_FALSE(Events::InTown);
}

TEST_F(Harbours, ClosedOnesOpenForAFeeThatIsStillThereWhenItIsPaid) {
  SetReputation(-600);
  // Exactly the fee, so that one piece less is too little.
  Profile().piastresAmount = AdvCnfg::PortEnterPrice;
  Ref<Object> place = Build("t_saltwharf");
  LookOut();
  ASSERT_TRUE(IsAsked());
  Choose(0);
  // The gold shrinks between the question and the payment, so the amount has to be checked again
  // when it is paid.
  Profile().piastresAmount = AdvCnfg::PortEnterPrice - 1;
  Choose(0);
  EXPECT_FALSE(Events::InTown);
  Choose(0);  // not enough gold
  LookOut();
  EXPECT_FALSE(IsAsked()) << "asked twice";

  // Sailed away and back, with all of it.
  Profile().piastresAmount = AdvCnfg::PortEnterPrice;
  // Only leaving and coming back makes the harbour ask once more.
  place->SetPosition(place->Position() + Forward * 20);
  LookOut();
  place->SetPosition(Mine().Owner().Position());
  LookOut();
  Choose(0);
  Choose(0);
  EXPECT_TRUE(Events::InTown);
  // The fee was taken in full and only once.
  EXPECT_EQ(Gold(), 0);
}

TEST_F(Harbours, AQuestionGoesWithTheHarbourThatAsked) {
  SetReputation(-600);
  Ref<Object> place = Build("t_saltwharf");
  LookOut();
  ASSERT_TRUE(IsAsked());
  World::Destroy(place);
  Frames(2);
  // With the asker gone nobody could answer, so the pause has to end along with the question.
  EXPECT_FALSE(IsAsked() || V_Core::Pause);
}

TEST_F(Harbours, SailingOutClosesEveryWindow) {
  Ref<Object> place = Build("t_saltwharf");
  LookOut();
  std::string closed;
  for (const char* name : {"trade", "hold", "goods"}) {
    Ref<Object> window = Object::Create(name);
    // Each window adds its name when it is closed, and the one opened last goes first, which gives
    // the reverse order of the list.
    BackStack::Push(*window, {window, [&closed, name] { closed += name; }});
  }
  place->SetPosition(place->Position() + Forward * 20);
  LookOut();
  EXPECT_EQ(closed, "goodsholdtrade");
}

TEST_F(Harbours, AreAtPeace) {
  auto launch = [](int flag, float x) {
    Vec3 place = Mine().Owner().Position();
    Ref<ShipState> ship = StateOf(B_Core::MySelf->InitShipAsPlayer(
        *ShipListLoader::FindLast("Brig"),
        {.Flag = flag, .SpounX = place.x + x, .SpounY = place.z, .isAI = true}));
    ship->hasCaptain = false;
    return ship;
  };
  Ref<ShipState> foe = launch(105, 9), friendly = launch(5, -9);
  Frames(2);
  Ref<Object> place = Build("t_saltwharf");
  LookOut();
  ASSERT_TRUE(Events::InTown);
  // While she is in harbour the foe's 105 reads as 5, the same as the friendly ship's. It is back
  // at 105 once she has left.
  EXPECT_EQ(std::pair(foe->FracIndex, friendly->FracIndex), std::pair(5, 5));
  int hull = Mine().case_HP;
  // Damage in harbour must leave the hull untouched.
  MyShip()->DamageShip(100, 100, 100, ShipDamageType::Plain, true, false);
  EXPECT_EQ(Mine().case_HP, hull);
  place->SetPosition(place->Position() + Forward * 20);
  LookOut();
  EXPECT_EQ(std::pair(foe->FracIndex, friendly->FracIndex), std::pair(105, 5));
}

TEST_F(Harbours, SellWhatTheyHaveAndWhatTheDayBrings) {
  // The first and the last day both count. A season without a start, given as 0 and 0, brings no
  // sale even on a day before its end.
  const struct {
    int fromMonth, fromDay, tillMonth, tillDay, month, day;
    bool isSold;
  } cases[] = {{3, 10, 4, 20, 3, 10, true},  {3, 10, 4, 20, 4, 20, true},  {3, 10, 4, 20, 3, 9, false},
               {3, 10, 4, 20, 4, 21, false}, {12, 1, 1, 31, 12, 5, false}, {0, 0, 4, 20, 3, 12, false}};
  for (const auto& one : cases) {
    Tovar goods;
    goods._AlwaysInStockFromMonth = one.fromMonth, goods._AlwaysInStockFromDay = one.fromDay;
    goods._AlwaysInStockTillMonth = one.tillMonth, goods._AlwaysInStockTillDay = one.tillDay;
    EXPECT_EQ(TownDetector::IsInSale(one.month, one.day, goods), one.isSold) << one.month << "/" << one.day;
  }

  std::shared_ptr<NewEvent> harbour = Harbour("t_saltwharf");
  CMD& town = harbour->SCR[0];
  const Tovar& always = *std::ranges::find_if(TowarListLoad::singletone->Tovars, &Tovar::_AlwaysInStock);
  // The second article is on the town's list and always in stock as well, so it could enter the
  // sale by two ways but must be listed once.
  town.param_tovar = {&Goods("Rum"), &always};
  town.param_str = {"1", "3", "5"};
  town.param_int_save = 0;
  TownDetector::SysEnterTown(harbour, 0);
  EXPECT_EQ(Events::InTown_sale_list[0], &Goods("Rum"));
  EXPECT_EQ(std::ranges::count(Events::InTown_sale_list, &always), 1);
  EXPECT_TRUE(Events::InTown_serv_repair && Events::InTown_serv_market);
  EXPECT_FALSE(Events::InTown_serv_storage || Events::InTown_serv_tabern || Events::InTown_serv_reconfig);
  EXPECT_EQ(Events::InTown_serv_OFFER, 1) << "a price of nothing";
}

// ---- by the chart

using ByTheChart = TownTest;

TEST_F(ByTheChart, WhoHasPaidIsInUntilHeLeaves) {
  NewGlobalMap::isDisabledOpenWorldResourcesLoading = false;
  SetReputation(-600);
  Profile().piastresAmount = 5000;
  // The chart is flat: x and z of the marker are the two coordinates to sail to.
  Vec3 marker = Harbour("t_saltwharf")->SCR[0].visualComponent->Position();
  SailTo({marker.x, marker.z});
  Choose(0);
  Choose(0);
  ASSERT_TRUE(Events::InTown);
  EXPECT_EQ(Events::InTownFortFraction, Pirates);
  int gold = Gold();
  // Opening the chart leaves the harbour but not the spot. Coming out again there costs nothing,
  // since the fee still holds.
  OpenChart();
  EXPECT_FALSE(Events::InTown);
  ComeOut();
  EXPECT_TRUE(Events::InTown && !IsAsked());
  EXPECT_EQ(Gold(), gold);
  // Sailing 0.4 away ends what was paid for, so on her return the harbour asks again.
  SailTo({marker.x - 0.4f, marker.z});
  SailTo({marker.x, marker.z});
  EXPECT_TRUE(!Events::InTown && IsAsked());
}

}  // namespace
