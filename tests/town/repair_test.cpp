/*
 * Checks the repair service of a harbour: its price, when its card is shown, where else the
 * captain is sent, and what a paid share mends. Damage is made through Lack, after which a few
 * frames let the interface catch up. The last test concerns the advice about missing men on the
 * same card.
 */
#include "game/town/services_repair.h"

#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/scene/world.h"
#include "game/events/nearest_town.h"
#include "game/ships/ship_state.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/introductions.h"
#include "tests/town/town_test.h"

namespace {

class Repairs : public TownTest {
 protected:
  static const Object& Card() { return *NEW_UI_aditional::singletne->UI_RepairServ; }
  static Services_Repair& Wrights() { return *Services_Repair::singletone; }
  // Takes the points that are missing, while Hurt wants those that remain, hence the subtraction
  // from the maximum.
  static void Lack(int hull, int sails) {
    Hurt({MaxHP().hull - hull, MaxHP().sails - sails});
    Frames(2);
  }
};

// The rows agree with 0.18 gold a point, times difficulty and share, rounded up and at least 1:
// 1000 points at 50 percent cost 90, 10 points cost 1.8 and so 2, and even 0 points give 1.
TEST(RepairPrice, GrowsWithDamageDifficultyAndShare) {
  const struct {
    int missing;
    float difficulty, percent;
    int price;
  } cases[] = {{10, 1, 100, 2}, {1, 1, 100, 1}, {100, 0.5f, 100, 9},
               {5, 1, 50, 1},   {0, 1, 100, 1}, {1000, 1, 50, 90}};
  for (const auto& one : cases)
    EXPECT_EQ(Services_Repair::PriceOf(one.missing, one.difficulty, one.percent), one.price) << one.missing;
}

TEST_F(Repairs, AreOfferedWhereTheyAreDoneAndNeeded) {
  Build("t_saltwharf");
  LookOut();
  EXPECT_FALSE(Card().IsActive());
  Lack(1, 0);
  EXPECT_TRUE(Card().IsActive());
  Events::InTown_serv_repair = false;
  Frames(1);
  EXPECT_FALSE(Card().IsActive());
}

TEST_F(Repairs, AreToldOfWhereNobodyDoesThem) {
  // An absent line and a hidden one both read as empty, so the checks need not tell them apart.
  auto told = [] {
    Ref<Object> line = World::Find("RepairsElsewhere");
    return line && line->IsActiveInHierarchy() ? line->Get<Label>()->Text() : "";
  };
  Build("t_saltwharf");
  LookOut();
  Lack(1, 0);
  EXPECT_EQ(told(), "");
  Events::InTown_serv_repair = false;
  Frames(2);
  std::string harbour = NearestTown::With(NearestTown::Repairs);
  ASSERT_FALSE(harbour.empty());
  EXPECT_TRUE(told().ends_with(harbour)) << told();
  // A whole ship needs no directions, though this harbour still does no repairs.
  Lack(0, 0);
  EXPECT_EQ(told(), "");
}

TEST_F(Repairs, MendTheShareThatIsPaid) {
  Build("t_saltwharf");
  LookOut();
  // Half of 151 missing points costs 13.59, so 14. With 13 gold he gets a message and nothing is
  // mended.
  Lack(101, 50);
  Wrights().RepairVal->SetValue(50);
  Profile().piastresAmount = 13;  // of 14
  Wrights().Repair_Act_Btn();
  EXPECT_TRUE(IsAsked());
  EXPECT_EQ(HP(), Points(MaxHP().hull - 101, MaxHP().sails - 50));
  Choose(0);

  Profile().piastresAmount = 100;
  Wrights().Repair_Act_Btn();
  // Half of 101 is 50.5, of which 50 are mended and 51 stay missing; the sails get 25 of 50.
  EXPECT_EQ(HP(), Points(MaxHP().hull - 51, MaxHP().sails - 25));
  EXPECT_EQ(Gold(), 86);
  // The live ship and the profile must agree, or the repair would be lost on the next load.
  EXPECT_EQ(Profile().shipCaseHP[Mine().hullIndex()], Mine().case_HP.Get());

  Wrights().RepairVal->SetValue(100);
  Wrights().Repair_Act_Btn();
  EXPECT_EQ(HP(), MaxHP());
  Frames(2);
  EXPECT_FALSE(Card().IsActive());
  int gold = Gold();
  // PriceOf gives 1 even for no damage, so the button itself must refuse to charge a whole ship.
  Wrights().Repair_Act_Btn();
  EXPECT_EQ(Gold(), gold) << "for nothing";
}

// His fight has taken some, and its last page has just been closed.
TEST_F(Repairs, TellOfMissingMenAsSoonAsHeListens) {
  Build("t_saltwharf");
  Introductions::BeginAnew();
  Profile().analitics.mainGameplayTime += 100;
  // Puts advice off from the present gameplay time, so the hint stays hidden now and appears once
  // 70 more have passed.
  Introductions::PutOff();
  LookOut();
  Lack(1, 0);
  EXPECT_FALSE(Wrights().Advice->Owner().IsActiveInHierarchy());
  Profile().analitics.mainGameplayTime += 70;
  Frames(2);
  EXPECT_TRUE(Wrights().Advice->Owner().IsActiveInHierarchy());
  EXPECT_TRUE(World::Find("AvailableTeamProblems_0"));
}

}  // namespace
