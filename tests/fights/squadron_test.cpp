/*
 * Tests how strong a squadron may be and which ships fill it. GroupsOf turns the terms, the kind
 * of meeting and the player's state into one or two groups, each with a flag and a budget. Muster
 * then spends a group's budget on classes from a catalogue, place by place, as the pools allow.
 * The plain tests use small catalogues made up here and expect exact results, while RealSquadron
 * runs the same steps over the game's own catalogue and checks bounds.
 */
#include "game/events/fights/squadron.h"

#include "game/catalogue/named_content.h"
#include "game/core/chance.h"
#include "game/events/fights/event_ship_spawner.h"
#include "game/ships/ship_list_loader.h"
#include "tests/game_test.h"

using namespace Squadron;

namespace {

constexpr Pools All(Pool pool) { return {{pool, pool, pool, pool}}; }

ShipParams Class(const char* id, int faction, int hull) {
  return {.ID = id, .Fraction = faction, .Base_MaxHP_Case = hull};
}

std::string Names(const List<Member>& members) {
  std::string names;
  for (const Member& one : members) names += (names.empty() ? "" : " ") + one.params->ID;
  return names;
}

}  // namespace

TEST(Squadron, TakesSidesAndBudgetsFromWhoMeetsWhom) {
  using enum Meeting;
  constexpr int own = 3;
  // A foe's flag is the faction plus 100 in the first group and plus 200 in the second; a friend's
  // is the bare faction. A lone group at strength 100 gets 1000 * 0.4 = 400, and at strength 50
  // half of that. Two groups of foes get 540 each, more than one alone. In the LeftToCrew rows 540
  // is halved to 270 for a foe facing the player's countrymen, and for both groups if both are
  // countrymen.
  struct {
    Terms terms;
    Meeting meeting;
    List<int> flags, budgets;
  } cases[] = {
      {{100, 5}, ByChance, {105}, {400}},
      {{50, 5}, Sought, {105}, {200}},
      {{100, own}, ByChance, {own}, {400}},
      {{100, own}, Sought, {103}, {400}},
      {{100, own}, LeftToCrew, {103}, {400}},
      {{100, 5, 6}, ByChance, {105, 206}, {540, 540}},
      {{100, own, 6}, Sought, {own, 206}, {540, 650}},
      {{100, 5, own}, ByChance, {105, own}, {650, 540}},
      {{100, own, own}, ByChance, {own, 203}, {650, 650}},
      {{100, 5, 6}, LeftToCrew, {105, 206}, {540, 540}},
      {{100, own, 6}, LeftToCrew, {own, 206}, {540, 270}},
      {{100, 5, own}, LeftToCrew, {105, own}, {270, 540}},
      {{100, own, own}, LeftToCrew, {own, own}, {270, 270}},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(&one - cases);
    List<Group> groups = GroupsOf(one.terms, one.meeting, {own, 1000, 1000}, 0.4f);
    List<int> flags, budgets;
    for (const Group& group : groups) flags.push_back(group.flag), budgets.push_back(group.budget);
    EXPECT_EQ(flags, one.flags);
    EXPECT_EQ(budgets, one.budgets);
    // initialFlag is set before friendship is weighed: it is faction + 100 even where flag is the
    // bare faction.
    EXPECT_EQ(groups[0].initialFlag, one.terms.faction + 100);
    EXPECT_TRUE(groups.Count() == 1 || groups[1].initialFlag == *one.terms.secondFaction + 200);
  }
  // A damaged ship lowers the budget, but not in proportion: with 200 of 1000 left it is 0.3 * 400
  // = 120, where 0.3 * 200 would be 60.
  EXPECT_EQ(GroupsOf({}, ByChance, {.hull = 200, .maxHull = 1000}, 0.3f)[0].budget, 120);
  // The difficulty multiplies the budget: 0.3 * 1000 * 1.4 = 420.
  EXPECT_EQ(GroupsOf({}, ByChance, {.hull = 1000, .maxHull = 1000, .difficulty = 1.4f}, 0.3f)[0].budget, 420);
}

TEST(Squadron, KnowsBothWordsForNoSecondFaction) {
  // The fifth number is the second faction. 0 is a faction like the others, so it must not be
  // taken for an absent one.
  for (int second : {-1, -201, 0})
    EXPECT_EQ(Terms::Of({.param_int = {0, 0, 100, 5, second}}).secondFaction.has_value(), second == 0);
}

TEST(Squadron, FillsEachPlaceWithTheStrongestThatItCanPay) {
  using enum Pool;
  // The order matters. The Ordinary pool stops before "Titanic" and the NewWorld pool starts at
  // "Junk1", so "alien" is not in the latter. Of "large" and "twin", equal in hull, the earlier
  // one is chosen.
  const List<ShipParams> catalogue = {
      Class("fair", 5, 60),      Class("small", 5, 20),  Class("large", 5, 283),
      Class("twin", 5, 283),     Class("dear", 5, 284),  Class("alien", 6, 280),
      Class("Titanic", 5, 4000), Class("Junk1", 5, 100), Class("east", 7, 50)};
  // A budget of 350 pays for a hull of 283 but not for the 284 of "dear", and the 67 left buy a
  // "fair" of 60. At 348 even 283 is too much, and four of 60 come. When 10 can pay for nothing,
  // the first class listed for the faction comes, although "small" is cheaper. A place whose pool
  // is None is passed over, and the one after it is still filled.
  struct {
    int flag, budget;
    Pools pools;
    const char* names;
  } cases[] = {
      {105, 350, All(Ordinary), "large fair"},
      {205, 348, All(Ordinary), "fair fair fair fair"},
      {5, 100, All(Ordinary), "fair small"},
      {105, 9000, All(Ordinary), "dear dear dear dear"},
      {105, 9000, {{Ordinary, NewWorld, None, Ordinary}}, "dear Junk1 dear"},
      {105, 10, All(Ordinary), "fair"},
      {107, 9000, All(Ordinary), "east"},
      {106, 9000, All(NewWorld), ""},
      {108, 9000, All(Ordinary), ""},
  };
  for (const auto& one : cases)
    EXPECT_EQ(Names(Muster(catalogue, {.flag = one.flag, .budget = one.budget}, one.pools)), one.names);

  // Alone, "large" leaves 67 unspent, which bought a second ship above.
  EXPECT_EQ(Names(Muster(catalogue, {.flag = 105, .budget = 350, .isAlone = true}, All(Ordinary))), "large");

  const List<ShipParams> unmarked = {Class("small", 5, 20)};
  // Without the classes that mark the pools' borders neither pool offers anything, though the
  // budget would do.
  EXPECT_EQ(Names(Muster(unmarked, {.flag = 105, .budget = 900}, All(Ordinary))), "");
  EXPECT_EQ(Names(Muster(unmarked, {.flag = 105, .budget = 900}, All(NewWorld))), "");
}

TEST(Squadron, LeavesItsLastPlacesMostlyEmpty) {
  Array<int, Places> filled{};
  int native = 0;
  for (int i = 0; i < 10'000; ++i) {
    Pools pools = DrawPools(Pool::NewWorld);
    for (int place = 0; place < Places; ++place) filled[place] += pools[place] != Pool::None;
    native += pools[0] == Pool::NewWorld;
  }
  // Neither count can pass 10'000, so this sum means that both places were filled in each draw.
  EXPECT_EQ(filled[0] + filled[1], 20'000);
  // About 29 draws in 100 fill this place. The standard deviation is near 45, so 150 allows a
  // little over three of them.
  EXPECT_NEAR(filled[2], 2900, 150);
  EXPECT_NEAR(filled[3], 2900, 150);
  EXPECT_NEAR(native, 8500, 120);
}

TEST(Squadron, IsWeakenedForBeginnersInAllButItsSails) {
  ShipParams weak = EventShipSpawner::DecreaseShipParams({._PrecissionOnUs = 90,
                                                          .Base_Speed = 10,
                                                          .Base_Precission = 45,
                                                          .Base_Shoot_count = 4,
                                                          .Base_MaxHP_Case = 1000,
                                                          .Base_MaxHP_Paru = 240,
                                                          .Base_MaxHP_Team = 12});
  // Seven tenths with the fraction dropped: 45 gives 31.5 and so 31, and 4 gives 2.8 and so 2. The
  // sails keep their 240.
  EXPECT_EQ((List<int>{weak._PrecissionOnUs, weak.Base_Speed, weak.Base_Precission, weak.Base_Shoot_count,
                       weak.Base_MaxHP_Case, weak.Base_MaxHP_Paru, weak.Base_MaxHP_Team}),
            (List<int>{63, 7, 31, 2, 700, 240, 8}));
}

// ---- with the game's own catalogue

class RealSquadron : public GameTest {
 protected:
  static constexpr int Factions = 9;

  void SetUp() override { Start(); }
  static const List<ShipParams>& Catalogue() { return ShipListLoader::SingletoneEnemy->ShipParams; }

  // Of the classes that a pool offers to that faction.
  static std::pair<int, int> SmallestAndLargest(Pool pool, int faction) {
    // If a landmark is missing, find returns the end: Ordinary then covers the whole catalogue and
    // NewWorld nothing. A faction without a class in the range yields {INT_MAX, 0}.
    auto first = Catalogue().begin(), last = Catalogue().end();
    auto landmark = [&](const char* id) { return std::ranges::find(first, last, id, &ShipParams::ID); };
    if (pool == Pool::Ordinary) last = landmark(NamedContent::EndOfOrdinaryClasses);
    if (pool == Pool::NewWorld) first = landmark(NamedContent::FirstClassOfNewWorld);
    std::pair hulls{INT_MAX, 0};
    for (; first != last; ++first)
      if (first->Fraction == faction)
        hulls = {std::min(hulls.first, first->Base_MaxHP_Case),
                 std::max(hulls.second, first->Base_MaxHP_Case)};
    return hulls;
  }
};

TEST_F(RealSquadron, StaysWithinItsBudget) {
  for (Pool pool : {Pool::Ordinary, Pool::NewWorld})
    for (int faction = 0; faction < Factions; ++faction) {
      int smallest = SmallestAndLargest(pool, faction).first;
      for (int strength = 50; strength <= 5000; ++strength) {
        // Faction 20 lies outside the 0 to 8 tried here, so no group is of the player's own
        // country. The hull varies from a tenth to the whole.
        Player player{.faction = 20, .hull = Chance::encounters.Range(60, 600), .maxHull = 600};
        Group group = GroupsOf({strength, faction}, Meeting::ByChance, player, DrawShare())[0];
        List<Member> members = Muster(Catalogue(), group, All(pool));
        int cost = 0;
        for (const Member& one : members) {
          ASSERT_EQ(one.params->Fraction, faction);
          cost += one.params->Base_MaxHP_Case;
        }
        // A budget too small for any class still brings one ship, so the smallest class alone may
        // cost more than the budget.
        bool isLoneSmallest = members.Count() == 1 && cost == smallest;
        ASSERT_TRUE(cost > 0 && (cost <= group.budget || isLoneSmallest))
            << Names(members) << " for " << group.budget << " of faction " << faction;
      }
    }
}

TEST_F(RealSquadron, HasSmallAndLargeClassesOfEachFactionInBothWorlds) {
  for (Pool pool : {Pool::Ordinary, Pool::NewWorld})
    for (int faction = 0; faction < Factions; ++faction) {
      auto [smallest, largest] = SmallestAndLargest(pool, faction);
      // A faction with no class in the pool would compare 0 with INT_MAX and fail too.
      EXPECT_GE(largest / 5, smallest) << faction;
    }
}
