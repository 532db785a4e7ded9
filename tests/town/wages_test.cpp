/*
 * Checks when a crew's wages lead to a notice, when they lead to a question in harbour, and what
 * each answer costs. Each case sets the crew and the debt in the profile before the harbour is
 * built, since the question comes up while LookOut runs. Afterwards the harbour is destroyed and
 * hostTown cleared, so that the next case is an arrival of its own.
 */
#include "game/crew/wages.h"

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "game/control/new_controlling.h"
#include "game/crew/team_managment_new.h"
#include "game/loc/v_localization.h"
#include "game/ui/v_notify.h"
#include "tests/town/town_test.h"

namespace {

using enum Tovar::SlotType;

class WagesTest : public TownTest {
 protected:
  // Takes out the full count of all five ranks of the four kinds first, so the crew is just the
  // men listed, whatever the profile held before.
  static void Man(std::initializer_list<std::pair<const Tovar*, int>> crew) {
    for (Tovar::SlotType kind : {Team_Canon, Team_Parus, Team_Abordage, Team_wunded})
      for (int rank = 1; rank <= 5; ++rank) {
        int goods = TowarListLoad::TeamRank(kind, rank)->_SysIndex;
        Profile().DecTowarUNIVERSAL(goods, Count(goods), SaveDataProfile::Hold);
      }
    for (auto [men, count] : crew)
      Profile().AddTovarUNIVERSAL(men->_SysIndex, count, SaveDataProfile::Hold, false, false);
  }
  static int Count(int goods) { return Profile().GetTowarCountUNIVERSAL(goods, SaveDataProfile::Hold); }
};

TEST_F(WagesTest, AreAskedForWhenTheyAreWorthAQuestion) {
  const struct {
    int owed, crew;
    // Both the debt and the crew must be big enough: 150 is too little even for nine men, and 151
    // asks with four men but not with three.
    bool isAsked;
  } cases[] = {{150, 9, false}, {151, 3, false}, {151, 4, true}};
  for (const auto& one : cases) {
    Man({{TowarListLoad::TEAM_rank_P1, one.crew}});
    Profile().teamPay = one.owed;
    Ref<Object> place = Build("t_saltwharf");
    LookOut();
    ASSERT_TRUE(Events::InTown);
    EXPECT_EQ(IsAsked(), one.isAsked) << one.owed << " for " << one.crew;
    World::DestroyNow(place);
    Profile().hostTown.clear();
    Frames(2);
  }
}

TEST_F(WagesTest, AreAnnouncedOnceWhenTheyAreDue) {
  const struct {
    int owed;
    // News is the step over 150, not the debt itself: 151 after 150 and 160 after 0 are told, 180
    // after 151 is not.
    bool isNews;
  } days[] = {{150, false}, {151, true}, {180, false}, {0, false}, {160, true}};
  for (const auto& day : days) {
    // Without this, a notice left from the day before would pass for a new one.
    V_Notify::singletone->TextOf(0).SetText("");
    Wages::Owe(day.owed);
    EXPECT_EQ(V_Notify::singletone->TextOf(0).Text() == V_Localization::GetTextLang("pay_due"), day.isNews)
        << day.owed;
    Frames(450);  // until it has gone
  }
}

TEST_F(WagesTest, ArePaidOrMenDesert) {
  const struct {
    const char* what;
    int gold, button;
    int owed, goldLeft, gunners, sailors, reputation;
    // With 300 gold for a debt of 301, the first visit changes nothing. Once the claim has been
    // made before, it ends like a refusal: 301 / 2 leaves 150 owed, both gunners and one of eleven
    // sailors go, and reputation drops by 100.
    bool haveWaited = false;
  } cases[] = {{"paid", 301, 0, 0, 0, 2, 11, 0},
               {"refused", 301, 1, 150, 301, 0, 10, -100},
               {"no gold yet", 300, 0, 301, 300, 2, 11, 0},
               {"no gold again", 300, 0, 150, 300, 0, 10, -100, true}};
  for (const auto& one : cases) {
    SCOPED_TRACE(one.what);
    const Tovar &gunner = *TowarListLoad::TEAM_rank_C4, &sailor = *TowarListLoad::TEAM_rank_P3;
    Man({{&gunner, 2}, {&sailor, 11}});
    SetReputation(0);
    Profile().teamPay = 301;
    Profile().piastresAmount = one.gold;
    Profile().isPayClaimed = one.haveWaited;
    Ref<Object> place = Build("t_saltwharf");
    LookOut();
    ASSERT_TRUE(IsAsked());
    Choose(one.button);
    // The answer may bring up a second message, which would otherwise still be open in the next
    // case.
    if (IsAsked()) Choose(0);
    EXPECT_EQ(Profile().teamPay, one.owed);
    EXPECT_EQ(Gold(), one.goldLeft);
    EXPECT_EQ(std::pair(Count(gunner._SysIndex), Count(sailor._SysIndex)),
              std::pair(one.gunners, one.sailors));
    EXPECT_EQ(SavesManager::Fractions().fractionToPlayer[Traders], one.reputation);
    World::DestroyNow(place);
    Profile().hostTown.clear();
    Frames(2);
  }
}

}  // namespace
