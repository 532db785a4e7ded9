/*
 * Checks the rules of hiring, moving, healing and promoting men directly through Crew and
 * ConfigPanel. The fixture gives the captain medicine, scrolls and gold in a town whose tavern is
 * open. The tests then change the shared statics of Events and ConfigPanel or the profile, act,
 * and compare men and goods with what was there before.
 */
#include "game/crew/crew.h"

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/crew/team_managment_new.h"
#include "tests/outfit/outfit_test.h"

using enum KOR_global::SlotType;

namespace {

// In a town with a tavern that has men of every rank for hire.
class CrewTest : public OutfitTest {
 protected:
  static constexpr Crew::SlotType Kinds[] = {Team_Parus, Team_Abordage, Team_Canon, Team_wunded};
  static constexpr int Hold = SaveDataProfile::Hold;

  CrewTest() {
    EnterTown();
    Events::InTown_serv_tabern = true;
    // Rank 1 needs no entry here, as beginners are for hire in any open tavern.
    for (int rank = 2; rank <= 4; ++rank)
      Events::InTown_sale_list.push_back(TowarListLoad::TeamRank(Team_Parus, rank));
    Stow("Medicine", 3000);
    Stow("Xp_point", 10000);
    Profile().ChangePiastres(1'000'000, false, false);
  }

  static int Men(int where) {
    int men = 0;
    for (Crew::SlotType kind : Kinds) men += Profile().GetTowarCountTypeUNIVERSAL(kind, where);
    return men;
  }
  static void UseAllStacks() {
    // One Rum goes to each place from 1000 upwards until the profile refuses another.
    for (int place = 1000; Profile().AddTovarUNIVERSAL(Goods("Rum")._SysIndex, 1, place, false, false);)
      ++place;
  }
  // Whatever somebody may press. Gives how many men the captain has more than before.
  static int DoAnything(Random& chance) {
    int rank = chance.Range(1, Crew::MaxRank + 1);
    // The upper end is left out, so a deck comes from the first three kinds and is never the
    // wounded.
    Crew::SlotType kind = Kinds[chance.Range(0, 4)], deck = Kinds[chance.Range(0, 3)];
    // Hiring and taking back are tried only with a berth free, or the hold could pass the limit
    // that the test checks.
    bool isFull = Team_managment_new::FreeBerths() < 1;
    switch (chance.Range(0, 7)) {
      case 0:
        return Crew::Retrain(kind, rank, deck), 0;
      case 1:
        return !isFull && ConfigPanel::Singleton->Click_HIRE_BTN(rank) ? 1 : 0;
      case 2:
        // A beginner who is left ashore is gone, which counts as -1. Higher ranks move to the
        // warehouse, and the total includes it.
        return Crew::LeaveAshore(kind, rank) && rank == 1 ? -1 : 0;
      case 3:
        return !isFull && Crew::TakeBack(rank), 0;
      case 4:
        return Crew::Promote(kind, rank), 0;
      case 5:
        return Crew::Heal(rank, chance.Range(0, 2) == 0), 0;
      default:
        // A man of the deck becomes a wounded one of his rank. If there is no such man nothing
        // changes, and if the wounded one finds no stack he is lost, which counts as -1.
        if (!Profile().ChangeGoods({{TowarListLoad::TeamRank(deck, rank)->_SysIndex, -1, Hold}})) return 0;
        return Profile().AddTovarUNIVERSAL(TowarListLoad::TeamRank(Team_wunded, rank)->_SysIndex, 1, Hold,
                                           false, false)
                   ? 0
                   : -1;
    }
  }
};

}  // namespace

TEST_F(CrewTest, NobodyIsLostOrDoubled) {
  Random chance("crew");
  for (int round = 0; round < 2; ++round) {
    int men = Men(Hold) + Men(Warehouse);
    for (int i = 0; i < 5000; ++i) {
      men += DoAnything(chance);
      // The total runs on from step to step, so one wrong step would spoil all later ones. ASSERT
      // stops at the first.
      ASSERT_EQ(Men(Hold) + Men(Warehouse), men) << "after " << i;
      ASSERT_LE(Men(Hold), ConfigPanel::__TeamMAX);
    }
    UseAllStacks();
  }
}

TEST_F(CrewTest, EachTavernHasMenOfItsOwn) {
  auto offered = [] {
    std::string ranks;
    for (int rank = 1; rank <= Crew::MaxRank; ++rank)
      if (Crew::IsForHire(rank)) ranks += ToText(rank);
    return ranks;
  };
  Events::InTown_sale_list = {TowarListLoad::TEAM_rank_P2, TowarListLoad::TEAM_rank_P4};
  EXPECT_EQ(offered(), "124");
  EXPECT_EQ(Crew::PriceOf(1), 0);
  EXPECT_EQ(Crew::PriceOf(2), Goods("TC_2")._Price.Get());

  // In the captain's own, they come as it grows.
  Events::Town_Event->ID = "OurTown";
  // The last two steps offer the same ranks and differ in price: rank 2 is free at level 3.
  for (const char* ranks : {"1", "12", "1234", "1234"}) {
    EXPECT_EQ(offered(), ranks) << Profile().town.TownLevel;
    EXPECT_EQ(Crew::PriceOf(2) == 0, Profile().town.TownLevel == 3);
    ++Profile().town.TownLevel;
  }
  Events::InTown_serv_tabern = false;
  EXPECT_EQ(offered(), "");
}

TEST_F(CrewTest, ARecruitGoesWhereTheCrewDoesWorse) {
  auto joins = [](float sails, float guns) {
    ConfigPanel::Efective_Parus = sails;
    ConfigPanel::Efective_Case = guns;
    return Crew::DeckInNeed();
  };
  // The deck with the lower efficiency gets the recruit, and the sails win a tie.
  EXPECT_EQ(joins(0.5f, 0.5f), Team_Parus);
  EXPECT_EQ(joins(0.8f, 0.5f), Team_Canon);
  EXPECT_EQ(joins(0.3f, 0.5f), Team_Parus);

  // Of whoever is healed, a few boarders have the greater need.
  EXPECT_NE(Crew::DeckOfHealed(), Team_Abordage);
  for (int rank : {1, 2}) ASSERT_TRUE(Crew::Retrain(Team_Abordage, rank, Team_Canon));
  EXPECT_EQ(Crew::DeckOfHealed(), Team_Abordage);
}

TEST_F(CrewTest, WhatItCostsIsTakenOnceAndOnlyForWhatIsDone) {
  Stow("TW_3", 1);
  int medicine = Profile().GetTowarCountUNIVERSAL("Medicine", Hold);
  EXPECT_TRUE(Crew::Heal(3, true));
  EXPECT_FALSE(Crew::Heal(3, true));
  EXPECT_FALSE(Crew::Heal(3, false));
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL("Medicine", Hold), medicine - 1);

  int scrolls = Profile().GetTowarCountUNIVERSAL("Xp_point", Hold);
  EXPECT_TRUE(Crew::Promote(Team_Canon, 2));
  // There are scrolls enough left, so the refusal comes from the lack of a second gunner of rank
  // 2.
  EXPECT_FALSE(Crew::Promote(Team_Canon, 2));
  EXPECT_EQ(Profile().GetTowarCountUNIVERSAL("Xp_point", Hold), scrolls - 3);

  int gold = Profile().piastresAmount;
  ASSERT_TRUE(ConfigPanel::Singleton->Click_HIRE_BTN(2));
  EXPECT_EQ(Profile().piastresAmount, gold - Goods("TC_2")._Price.Get());
  Events::InTown_sale_list.clear();
  EXPECT_FALSE(ConfigPanel::Singleton->Click_HIRE_BTN(2));
  EXPECT_EQ(Profile().piastresAmount, gold - Goods("TC_2")._Price.Get());
}
