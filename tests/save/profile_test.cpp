/*
 * Tests the rules of a captain's profile in a started game: gold and bank, stacks of goods and the
 * slots that point to them, standing, calendar, achievements, analytics and offers. The fixture
 * starts the game, and nearly all tests change the one shared Profile(). What the player is told
 * counts as part of a rule, so toasts are read from V_Notify by TakeToast, which also clears them
 * for the next step.
 */
#include <climits>

#include "engine/data/json.h"
#include "engine/interface/graphic.h"
#include "game/catalogue/towar_list_load.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/outfit/config_panel.h"
#include "game/outfit/equip_slot_new.h"
#include "game/save/v_achieves.h"
#include "game/ui/v_notify.h"
#include "tests/game_test.h"

namespace {

using KOR_global::SlotType;

// The first two are indices of goods, the other two are places where goods lie.
constexpr int Cannons = 17, Shot = 23, Hold = 0, Warehouse = 3;

class ProfileTest : public GameTest {
 protected:
  ProfileTest() { Start(); }

  static bool Add(int goods, int count, int where = Hold, bool equip = false) {
    return Profile().AddTovarUNIVERSAL(goods, count, where, equip, false);
  }
  // Of a kind, and not in the hold yet.
  static int NewGoods(SlotType kind, bool isPerk = false) {
    for (const Tovar& goods : TowarListLoad::singletone->Tovars)
      if (goods._Type == kind && goods.IsSmallSlotPerk() == isPerk &&
          Profile().GetTowarCountUNIVERSAL(goods._SysIndex, Hold) == 0)
        return goods._SysIndex;
    throw GameError("the catalogue has no such goods");
  }
  static List<int> SlotsWith(int goods) {
    List<int> slots;
    for (int slot = 0; slot < SaveDataProfile::equippedIndexCount; ++slot)
      if (int stack = Profile().allSlotsEqIndx[slot]; stack >= 0 && Profile().itemProduct[stack] == goods)
        slots.push_back(slot);
    return slots;
  }
  // The text of the latest one; then all go back.
  static std::string TakeToast() {
    std::string text;
    // A slot with time left is showing. If several are, the last in slot order gives the text.
    for (int slot = 0; slot < V_Notify::singletone->Notify.Count(); ++slot)
      if (V_Notify::HideNotify[slot] > 0) text = V_Notify::singletone->TextOf(slot).Text();
    V_Notify::HideNotify = {};
    // The frame lets the toasts see that their time is over, so the next call reads new ones only.
    Frames(1);
    return text;
  }
};

TEST_F(ProfileTest, GoldStaysBetweenNothingAndTheLargestNumber) {
  // With the buff set below, 100 becomes 125 while losses stay as they are. The toast tells the
  // full change even where the limit cuts it: 300 - 1000 leaves 0 and still says -1 000. A change
  // of 0 says nothing.
  const struct {
    int before, change, after;
    const char* toast;
  } cases[] = {
      {300, -1000, 0, "-1 000 "},
      {300, 0, 300, ""},
      {300, 100, 425, "+125 "},
      {INT_MAX - 5, 100, INT_MAX, "+125 "},
      {0, INT_MAX, INT_MAX, "+2 147 483 647 "},
      {5, INT_MIN, 0, "-2 147 483 648 "},
  };
  Profile().totemBuffs[3] = 1;
  for (auto [before, change, after, toast] : cases) {
    Profile().piastresAmount = before;
    Profile().ChangePiastres(change, true, true);
    EXPECT_EQ(Profile().piastresAmount, after);
    EXPECT_EQ(TakeToast(), toast);
  }
  // The gains add up to more than an int holds, so the total has to stop at the limit and not wrap
  // round.
  EXPECT_EQ(Profile().statistics.totalGold, INT_MAX);
}

TEST_F(ProfileTest, TheSaveForTheMillionHoldsTheGoldThatMadeIt) {
  Profile().ChangePiastres(1'000'000, false, false);
  Frames(1);
  // No Close before this: after the reset, the start finds just what was saved by itself within
  // one frame. 700 of a new captain and the million make 1'000'700.
  Engine::Reset();
  Start();
  EXPECT_TRUE(V_Achieves::IsAchUnlocked(Achievement::Piastres));
  EXPECT_EQ(Profile().piastresAmount, 1'000'700);
}

TEST_F(ProfileTest, TheBankPaysInterestUpToItsLimit) {
  // The cases fit 2 gold for each full hundred, and 2 at the least: 150 gives 152, 99 gives 101.
  // Nothing earns nothing, and 14990 stops at 15000.
  for (auto [before, after] :
       {std::pair{0, 0}, {99, 101}, {150, 152}, {1000, 1020}, {14990, 15000}, {15000, 15000}}) {
    Profile().depositAmount = before;
    Profile().CalculateDeposit();
    EXPECT_EQ(Profile().depositAmount, after);
  }
}

TEST_F(ProfileTest, StacksAreKeptByPlaceAndGiveAllOrNothing) {
  EXPECT_TRUE(Add(Shot, 3, Warehouse));
  // Five of three are refused and none is taken. The 850 in the hold don't help out.
  EXPECT_FALSE(Profile().DecTowarUNIVERSAL(Shot, 5, Warehouse));
  EXPECT_EQ(Profile().GetTowarCountTypeUNIVERSAL(SlotType::Canonballs, Warehouse), 3);
  EXPECT_EQ(Profile().GetTowarCountTypeUNIVERSAL(SlotType::Canonballs, Hold), 850);
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL("no such goods", Hold), 0);

  // Both the single stack and the sum over all cannonballs stop at INT_MAX.
  Add(Shot, INT_MAX);
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL(Shot, Hold), INT_MAX);
  EXPECT_EQ(Profile().GetTowarCountTypeUNIVERSAL(SlotType::Canonballs, Hold), INT_MAX);
}

TEST_F(ProfileTest, WhatIsUsedUpLeavesEverySlot) {
  for (bool byAdding : {false, true}) {
    Add(Cannons, 1);
    // Leaves exactly one, so that the next step uses up the stack.
    Profile().DecTowarUNIVERSAL(Cannons, Profile().GetTowarCountUNIVERSAL(Cannons, Hold) - 1, Hold);
    int stack = Profile().itemProduct.IndexOf(Cannons);
    // One stack in two slots: both must be emptied, or a slot would point to goods that are gone.
    Profile().allSlotsEqIndx[36] = stack;
    Profile().allSlotsEqIndx[39] = stack;
    // Two ways to use up the last one. Adding -2 takes more than there is, and the count must
    // still end at 0.
    byAdding ? Add(Cannons, -2) : Profile().DecTowarUNIVERSAL(Cannons, 1, Hold);
    EXPECT_EQ(Profile().allSlotsEqIndx.IndexOf(stack), -1);
    EXPECT_EQ(Profile().itemCount[stack], 0);
  }
}

TEST_F(ProfileTest, NobodyNeedsTheSameFlagTwice) {
  int flag = NewGoods(SlotType::Flag);
  // One in the warehouse doesn't stop the first for the hold; a second in the hold is refused.
  EXPECT_TRUE(Add(flag, 1, Warehouse));
  EXPECT_TRUE(Add(flag, 1));
  EXPECT_FALSE(Add(flag, 1));
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL(flag, Hold), 1);
}

// The pictures of flags lie on their side.
TEST_F(ProfileTest, AToastOfStandingHangsItsFlagUpright) {
  SavesManager::Fractions().ChangeFrac2Player(5, -20);
  const Image& flag = *V_Notify::singletone->NotifyIcon[0];
  ASSERT_TRUE(flag.GetSprite());
  EXPECT_NEAR(flag.Owner().LocalEuler().z, 270, 0.1f);
}

TEST_F(ProfileTest, AFullPlaceSaysWhichItIs) {
  // Each town is a new place and so needs a new stack, until none of the 1200 is free.
  for (int town = 100; Add(Shot, 1, town); ++town) {
  }
  EXPECT_EQ(TakeToast(), "The warehouse is full.");
  // All places share the stacks, so new goods find no room in the hold either. The toast names the
  // place that was asked for.
  EXPECT_FALSE(Add(NewGoods(SlotType::Zoom), 1));
  EXPECT_EQ(TakeToast(), "The hold is full.");
  // There is already a stack of shot in the hold, and adding to it needs no free one.
  EXPECT_TRUE(Add(Shot, 1));

  Profile().ChangeXpPoints(5, true);
  EXPECT_EQ(TakeToast(), "The hold is full.") << "and not that they were given";
}

TEST_F(ProfileTest, NewEquipmentFindsAFreeSlotOfItsKind) {
  int spyglass = NewGoods(SlotType::Zoom), officer = NewGoods(SlotType::Officer_Parus);
  int perk = NewGoods(SlotType::Canon, true);
  // Goods for the warehouse aren't put on, even when that is asked for.
  Add(spyglass, 1, Warehouse, true);
  EXPECT_EQ(SlotsWith(spyglass), List<int>{});
  for (int goods : {spyglass, officer, perk}) Add(goods, 1, Hold, true);
  EXPECT_EQ(SlotsWith(spyglass), List<int>{9});
  EXPECT_EQ(ConfigPanel::Singleton->AllSlots_New[SlotsWith(officer)[0]]->EquipType, SlotType::Officer_Parus);
  // The perk gets no slot in a new game, though it was added with the same request.
  EXPECT_EQ(SlotsWith(perk), List<int>{});
}

TEST_F(ProfileTest, ReputationHasLimitsAndOneFactionNeverChanges) {
  SaveDataFractions& factions = Profile().fractions;
  // 103 stands for faction 3 here. Its standing ends at 31 after +50, so it began at -19.
  factions.ChangeFrac2Player(103, 50);
  EXPECT_EQ(factions.fractionToPlayer[3], 31);
  EXPECT_EQ(TakeToast(), "+50 reputation · Black Flame");
  // Faction 1 keeps its standing, and the other numbers belong to none that can change. Silence is
  // checked as well, since a toast would announce what didn't happen.
  for (int nobody : {1, 201, -1, 9, 500}) factions.ChangeFrac2Player(nobody, 50);
  EXPECT_EQ(TakeToast(), "");

  factions.ChangeFrac2Player(0, INT_MAX);
  EXPECT_EQ(factions.fractionToPlayer[0], 1000);
  EXPECT_TRUE(V_Achieves::IsAchUnlocked(Achievement::FractionRating));
  TakeToast();
  // Already at 1000, so nothing changes and nothing is announced.
  factions.ChangeFrac2Player(0, 50);
  EXPECT_EQ(TakeToast(), "");
}

TEST_F(ProfileTest, TheCalendarKnowsItsMonths) {
  const struct {
    int day, month, year;
    const char* next;
  } cases[] = {
      {28, 2, 1756, "29 February 1756"}, {28, 2, 1800, "1 March 1800"},   {30, 4, 1753, "1 May 1753"},
      {31, 12, 1753, "1 January 1754"},  {31, 0, 1753, "1 January 1753"},
  };
  for (auto [day, month, year, next] : cases) {
    SaveDataMap map{.year = year, .month = month, .day = day};
    map.IncreaseDate();
    EXPECT_EQ(map.GetDate(), next);
  }
}

TEST_F(ProfileTest, AchievementsCountUpToTheirRequirement) {
  SaveDataAchievements& achievements = Profile().achievements;
  int forts = static_cast<int>(Achievement::Forts);
  achievements.UpdateAchievement(forts, 9);
  EXPECT_FALSE(V_Achieves::IsAchUnlocked(Achievement::Forts));
  // 9 + 5 would be 14, but the count stops at the required 10.
  achievements.UpdateAchievement(forts, 5);
  EXPECT_EQ(achievements.achievementValues[forts], 10);

  for (int task = 0; task <= SaveDataAchievements::LandingKinds; ++task) {
    if (task == 4) continue;  // there is none
    // Checked before each task, so the achievement must not come until the last one is done.
    EXPECT_FALSE(V_Achieves::IsAchUnlocked(Achievement::DlcLanging));
    achievements.UpdateLandGameplayAchivement(task);
  }
  EXPECT_TRUE(V_Achieves::IsAchUnlocked(Achievement::DlcLanging));
}

TEST_F(ProfileTest, AnAnalyticsEventLosesItsLeastImportantParameters) {
  Json own = Json::Parse(R"({"a":1,"b":2,"c":3})");
  // -1 sets no limit: 3 own parameters and 18 standard ones. At 15 six are dropped, while at 4 ten
  // remain, because some are kept whatever the limit.
  for (auto [limit, count] : {std::pair{-1, 21}, {15, 15}, {4, 10}})
    EXPECT_EQ(Profile().analitics.StandartEvent(own, limit).Count(), count);
  Json event = Profile().analitics.StandartEvent(own, 15);
  // The event's own parameters outlive standard ones such as current_ship.
  EXPECT_TRUE(event.Find("a") && event.Find("battles_auto_count") && !event.Find("current_ship"));
}

TEST_F(ProfileTest, TheFirstChoiceOfOfferStandsUnlessALaterOneInsists) {
  // The order matters. After "enable" a plain "disable" changes nothing; "force_disable" turns the
  // choice round, and then a plain "enable" is powerless. An unknown word gives false for the
  // moment but doesn't undo the choice.
  const std::pair<const char*, bool> answers[] = {
      {"what?", false}, {"enable", true},         {"disable", true}, {"what?", false},
      {"enable", true}, {"force_disable", false}, {"enable", false}, {"force_enable", true}};
  // One profile for all answers, because it remembers the choice between them.
  SaveDataProfile profile;
  for (auto [remote, use] : answers) {
    NimbusRemoteSettings::useAlternativeMonetization = remote;
    EXPECT_EQ(profile.UseAltMonetization(), use) << remote;
  }
}

}  // namespace
