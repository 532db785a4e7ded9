#include "game/onfoot/boarding_crews.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/skeleton.h"
#include "game/ships/ship_params.h"
#include "game/ui/v_black_screen.h"
#include "tests/ships/battered_test.h"

namespace {

class Boarding : public BatteredTest {
 protected:
  static Ship& Begin(const std::function<void(Ship&)>& prepare = [](Ship&) {}) {
    Ship& enemy = *Spawn(100, 1);
    Seconds(1);
    prepare(enemy);
    Me().UnderAbordage = enemy;
    enemy.UnderAbordage = enemy.lastHitedBy = Me();
    Explore::InitBoarding();
    return enemy;
  }
  static void StowBoarders(std::initializer_list<int> ofRank) {
    int rank = 0;
    for (int count : ofRank) {
      std::string id = "TA_" + std::to_string(++rank);
      Profile().DecTowarUNIVERSAL(Goods(id), InHold(id), 0);
      Profile().AddTovarUNIVERSAL(Goods(id), count, 0, false, false);
    }
  }
  // From the best to the last.
  static std::string RanksOf(bool ours) {
    std::string ranks;
    for (const Ref<Skeleton>& fighter : Explore::AllEnemOrAllay)
      if (fighter->Allay == ours) ranks += std::to_string(fighter->Rank);
    return ranks;
  }
};

}  // namespace

TEST(BoardingCrews, AWearyCrewSendsWearyMen) {
  struct {
    float crewLeft;
    int ours, theirs, captain;
  } cases[] = {{1, 120, 130, 135},   {0.79f, 100, 110, 125}, {0.6f, 80, 90, 115},
               {0.45f, 60, 70, 105}, {0.3f, 45, 50, 95},     {0.1f, 30, 30, 85}};
  for (auto [crewLeft, ours, theirs, captain] : cases) {
    EXPECT_EQ(BoardingCrews::HealthOfPlayersMen(crewLeft), ours) << crewLeft;
    EXPECT_EQ(BoardingCrews::HealthOfEnemies(crewLeft), theirs) << crewLeft;
    EXPECT_EQ(BoardingCrews::HealthOfEnemyCaptain(theirs), captain) << crewLeft;
  }
}

TEST_F(Boarding, TheBestMenOfEachSideComeFirst) {
  StowBoarders({2, 0, 0, 0, 3});
  Ship& enemy = Begin();
  int places = enemy.CrewSpounPoints->ChildCount();
  EXPECT_EQ(RanksOf(true), "55511");
  std::string theirs = RanksOf(false);
  EXPECT_EQ(static_cast<int>(theirs.size()), places + 1);
  EXPECT_TRUE(theirs.starts_with("5") && theirs.ends_with("10")) << theirs;

  Explore::Singletone->ExitBoarding(false, true);
  StowBoarders({90, 0, 0, 0, 0});
  Begin();
  EXPECT_EQ(static_cast<int>(RanksOf(true).size()), Me().CrewSpounPoints->ChildCount());
}

// However it ends, both ships sail on as they were.
TEST_F(Boarding, ALoadInItsMidstLeavesNoTrace) {
  StowBoarders({4, 0, 0, 0, 2});
  V_Core::GLOBAL_SAVE_FORCE(true, true, true, true);
  Me().Owner().SetRotation(Quat::Yaw(130));
  Frames(2);
  Begin();
  EXPECT_NEAR(Me().Owner().Euler().y, 130, 1);
  Seconds(3);
  V_Core::STRICT_LOAD_INSTANT(false, false, false, false);
  EXPECT_FALSE(Explore::ExploreMode || Explore::AbordageMode || Me().UnderAbordage);
  CloseChart();
  EXPECT_TRUE(Me().IsEnabled() && !Me().rigidBody->kinematic && Me().Get<HullCollider>()->IsEnabled());
  EXPECT_TRUE(!World::First<Skeleton>() && InHold("TA_1") == 4 && InHold("TA_5") == 2);
  Seconds(2);
  EXPECT_FALSE(Me().DEFEATED || V_blackScreen::WasShown);
}

TEST_F(Boarding, WithoutAnotherShipNothingBegins) {
  Ship& enemy = *Spawn(100, 1);
  Seconds(1);
  Me().UnderAbordage = enemy;
  World::DestroyNow(Ref<Object>(enemy.Owner()));
  Explore::InitBoarding();
  EXPECT_FALSE(Explore::ExploreMode || Explore::AbordageMode || Me().UnderAbordage);
  EXPECT_TRUE(Me().IsEnabled());
}
