/*
 * Checks the fights that the crew settles without the player: what they cost in hull, sails, men
 * and shot, and what they bring in kills, regard and loot. SetUp leaves a whole ship with no shot
 * in her hold, so a test stows what it needs, fights, and reads the pools, the hold and the
 * profile. The last test compares averages over a thousand seeded fights.
 */
#include <climits>

#include "engine/base/random.h"
#include "game/catalogue/loot.h"
#include "game/catalogue/towar_list_load.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/outfit/config_panel.h"
#include "tests/fights/fight_test.h"

class AutoFight : public FightTest {
 protected:
  void SetUp() override {
    // The first has sent nobody, but stands at the same step as the one that fights.
    CMD fight = Squadron::LoneFight({10, Foes})->SCR[0];
    auto asks = [](CommandTypes type) {
      return CMD{.type = type, .IF = true, .param_int = {-1, 99}, .param_int_save = 0};
    };
    using enum CommandTypes;
    scripts = {{.ID = "hunt", .SCR = {asks(IfDoneBoardings), asks(IfDoneEnemyDestructions)}, .ENABLE = 1},
               {.ID = "raid", .SCR = {fight, asks(IfEnemyDestroyedInPreviousFight)}, .ENABLE = 1}};
    FightTest::SetUp();
    // Losses among the men would have the ship's numbers worked out anew.
    using Kind = Tovar::SlotType;
    for (const Tovar& goods : TowarListLoad::singletone->Tovars)
      if (goods._Type == Kind::Canonballs || goods._Type == Kind::Team_Canon ||
          goods._Type == Kind::Team_Parus)
        Stow(goods._ID, 0);
    // From here on mustered ships come at full strength; at 1799 a beginner pays 7 balls for one,
    // not 10.
    Profile().analitics.mainGameplayTime = 1800;
    Profile().tutorialFinished = true;
    Foe().ShipLoot = nullptr;
    Mend();
  }

  static void Mend() {
    MyShip()->SetFullHP(1000, 1000, 1000);
    ConfigPanel::__Def_case = ConfigPanel::__Def_pars = ConfigPanel::__Def_team = 0;
  }
  static int Index(std::string_view id) { return TowarListLoad::singletone->GetTypeByID(id); }
  static int Held(std::string_view id) { return Profile().GetTowarCountUNIVERSAL(id, SaveDataProfile::Hold); }
  // Sets the hold to exactly this count, as what was held goes out first, even when the new goods
  // go elsewhere.
  static void Stow(std::string_view id, int count, int where = SaveDataProfile::Hold) {
    if (Held(id) > 0) Profile().DecTowarUNIVERSAL(Index(id), Held(id), SaveDataProfile::Hold);
    if (count > 0) Profile().AddTovarUNIVERSAL(Index(id), count, where, false, false);
  }
  static void Fight(const std::shared_ptr<NewEvent>& fight) { EventShipSpawner::AutoFight(*fight, 0); }
  static List<int> Pools() { return {MyShip()->case_HP, MyShip()->parus_HP, MyShip()->team_HP}; }
  static int Kills() { return Profile().statistics.kills; }
};

// Ten balls sink one foe. Won, she costs 100, 70 and 50 if mustered, 300, 220 and 150 if listed;
// lost, 350, 200 and 175, or 400, 300 and 200. So 19 balls against two listed ships win one and
// lose one, and 300 + 400 off the hull leaves 300. An entry of 0 adds no ship. Four lost ships
// would take 1600, yet 120 is left, and a hull already at 100 loses nothing more.
TEST_F(AutoFight, CostsWhatItsKindAndOutcomeSay) {
  struct {
    std::shared_ptr<NewEvent> fight;
    int balls, hull;
    List<int> left;
    int kills;
  } cases[] = {
      {Mustered(10), 9, 1000, {650, 800, 825}, 0},    {Mustered(10), 11, 1000, {900, 930, 950}, 1},
      {Listed({0, 1}), 9, 1000, {600, 700, 800}, 0},  {Listed({0, 2}), 11, 1000, {700, 780, 850}, 1},
      {Listed({1, 1}), 19, 1000, {300, 480, 650}, 1}, {Listed({1, 1, 1, 1}), 1, 1000, {120, 120, 560}, 0},
      {Mustered(10), 1, 100, {100, 800, 1000}, 0},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(&one - cases);
    Stow("AmmoB02", one.balls);
    Mend();
    MyShip()->case_HP = one.hull;
    int kills = Kills();
    // One draw serves both the forecast and the fight, so that they speak of the same ships.
    auto enemies = EventShipSpawner::DrawForCrew(one.fight->SCR[0]);
    float told = EventShipSpawner::ForecastOfAutoFight(*one.fight, 0, enemies).hull;
    EventShipSpawner::AutoFight(*one.fight, 0, enemies);
    EXPECT_EQ(Pools(), one.left);
    EXPECT_NEAR(told * 1000, std::max(one.hull - one.left[0], 0), 1);
    EXPECT_EQ(Kills() - kills, one.kills);
    EXPECT_EQ(Held("AmmoB02"), one.balls - 10 * one.kills);
    EXPECT_TRUE(one.fight->Answer_FORVARD);
    EXPECT_EQ(ConfigPanel::DamageAccumC + ConfigPanel::DamageAccumP, 0);
  }
}

TEST_F(AutoFight, PaysStackByStackWithWhatIsAboardAndBreachesAHull) {
  Foe().Base_MaxHP_Case = 706;
  TowarListLoad::singletone->Tovars[Index("AmmoS02")]._damage_case = 3;
  Stow("AmmoS02", 500);
  Stow("AmmoF01", 500, 3);
  Stow("AmmoB02", 60);
  Fight(Listed({1}));
  EXPECT_EQ(Kills(), 0);

  Stow("AmmoB03", 70);
  Fight(Listed({1}));
  EXPECT_EQ((List<int>{Kills(), Held("AmmoS02"), Held("AmmoB02"), Held("AmmoB03")}),
            (List<int>{1, 500, 0, 30}));
  // The 60 of one kind and 40 of the 70 of the other; the lost fight before added nothing.
  EXPECT_EQ(Profile().statistics.canonballsShoot, 100);
}

TEST_F(AutoFight, WeakensOnlyMusteredShipsForBeginnersAndSkipsUnknownOnes) {
  Profile().analitics.mainGameplayTime = 1799;
  Stow("AmmoB02", 100);
  Fight(Mustered(10));
  EXPECT_EQ(Held("AmmoB02"), 93);
  std::shared_ptr<NewEvent> fight = Listed({1, 1});
  fight->SCR[0].param_ship[0] = nullptr;
  Fight(fight);
  EXPECT_EQ(Held("AmmoB02"), 83);
}

TEST_F(AutoFight, SparesCountrymenWhoFightBesideThePlayer) {
  const List<int_z>& reputation = SavesManager::Fractions().fractionToPlayer;
  int own = MyShip()->FracIndex, withOwn = reputation[own], withFoes = reputation[Foes];
  Stow("AmmoB02", 1000);
  Fight(Squadron::LoneFight({10, own, Foes}));
  EXPECT_EQ(Kills(), 1);
  EXPECT_EQ(reputation[own] - withOwn, 7);
  EXPECT_EQ(reputation[Foes] - withFoes, -7);

  // The fight still names Foes, but the ship's own faction counts: 14 down after 7 up ends 7 below
  // the start.
  Foe().Fraction = own;
  Fight(Listed({1}));
  EXPECT_EQ(reputation[own] - withOwn, 7 - 14);
}

TEST_F(AutoFight, YieldsOnAverageWhatTheTablesSay) {
  constexpr int fights = 1000;
  Loot loot{.TowarIndex = {Loot::PiastresChest, Loot::GoldChest, Index("Wine")},
            .TowarMin = {10, 1, 1},
            .TowarMax = {21, 2, 4},
            .TowarChance = {100, 50, 25}};
  Foe().ShipLoot = &loot;
  // Half of 7 a ship, rounded down, is 7, 10 or 14 for two, three or four ships. At chances of
  // about 0.50, 0.41 and 0.08 that averages the 8.82 used below.
  Foe().XP_and_POP = 7;
  Stow("AmmoB02", 100'000);
  ConfigPanel::__TrumExtension = 1'000'000;
  // Room in the budget for all four places.
  NewEvent& raid = Script("raid");
  raid.SCR[0].param_int[2] = 500;
  // The raid wants more than there are, and begins anew.
  raid.SCR[0].IF = true;
  raid.SCR[1].param_int[0] = INT_MAX;
  int gold = Profile().piastresAmount, experience = Held("Xp_point"), hull = 0, sails = 0, sunk = 0;
  for (int seed = 0; seed < fights; ++seed) {
    Random::Seed(seed);
    Mend();
    EventShipSpawner::AutoFight(raid, 0);
    sunk += *raid.SCR[1].param_int_save;  // in this fight alone
    hull += 1000 - MyShip()->case_HP.Get();
    sails += 1000 - MyShip()->parus_HP.Get();
  }

  double ships = Kills();
  // Two places are filled for certain and two more at 29 in 100.
  EXPECT_NEAR(ships / fights, 2 + 2 * 0.29, 0.06);
  EXPECT_EQ(hull, 100 * ships);
  EXPECT_EQ(sails, 70 * ships);
  EXPECT_EQ(Held("AmmoB02"), 100'000 - 10 * ships);
  // The upper bound is left out, so 10 to 20 average 15. Chances count for six tenths: 100, 50 and
  // 25 become 0.6, 0.3 and 0.15. A gold chest brings 13.
  EXPECT_NEAR((Profile().piastresAmount - gold) / ships, 0.6 * 15 + 0.3 * 13, 0.6);
  EXPECT_NEAR(Held("Wine") / ships, 0.15 * 2, 0.045);
  // Half of the sum, rounded down, in 49 fights of 100.
  EXPECT_NEAR((Held("Xp_point") - experience) / double{fights}, 0.49 * 8.82, 0.45);
  EXPECT_EQ(sunk, ships);
  // The other script's counts run on from fight to fight, while the raid's own begins anew.
  EXPECT_EQ(*Script("hunt").SCR[1].param_int_save, ships);
  EXPECT_NEAR(*Script("hunt").SCR[0].param_int_save / ships, 0.07, 0.015);
}
