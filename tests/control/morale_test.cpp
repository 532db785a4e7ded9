/*
 * Checks how the crew's morale is lowered, shown and raised again. Two plain tests try MoraleRules
 * on bare numbers; the others stand on HelmTest, put a morale into the shared profile, act through
 * the helm and read back the profile, the slider, the buttons and the messages. SetMorale goes
 * first in a scene, because it also refreshes the interface and runs a frame before anything is
 * read.
 */
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/new_controlling.h"
#include "game/ships/morale_rules.h"
#include "game/ships/ship_state.h"
#include "game/ui/v_message.h"
#include "game/world/new_global_map.h"
#include "tests/control/helm_test.h"

namespace {

class MoraleTest : public HelmTest {
 protected:
  static constexpr int Hold = SaveDataProfile::Hold;

  static int Rum() { return Profile().GetTowarCountUNIVERSAL("Rum", Hold); }
  // Writes the profile directly and so passes by ChangeMorale with its choice by difficulty; a
  // scene begins at exactly the number given.
  static void SetMorale(float morale) {
    Profile().morale = morale;
    Helm().UpdateMoraleUI();
    Frames(1);
  }
  static V_Message& Message() { return *V_Message::singletone; }
};

}  // namespace

TEST(MoraleRules, RumAndPayGoByTheSizeOfTheCrew) {
  // The pairs fit crew / 6 + 1 in whole numbers: 5 gives 1, 6 gives 2, 11 still gives 2 and 12
  // gives 3. An empty crew still costs one bottle.
  for (auto [crew, bottles] : {std::pair{0, 1}, {5, 1}, {6, 2}, {11, 2}, {12, 3}})
    EXPECT_EQ(MoraleRules::RumForParty(crew), bottles) << crew;
  // Both bounds belong to the cheaper side: 66 pays 8 and 65.9 pays 16. Half of 17 is cut to 8
  // before it is doubled or tripled, which is why the last sum is 24 and not 25.
  for (auto [morale, pay] : {std::pair{66.0f, 8}, {65.9f, 16}, {33.0f, 16}, {32.9f, 24}})
    EXPECT_EQ(MoraleRules::DailyPay(17, morale), pay) << morale;
  // Three times half of INT_MAX does not fit an int, so the pay has to stop at the limit instead
  // of wrapping to a negative sum.
  EXPECT_EQ(MoraleRules::DailyPay(INT_MAX, 5), INT_MAX);
}

TEST_F(MoraleTest, ChangesByTheDifficultyAndNeverFallsBelowFive) {
  const struct {
    float difficulty, morale;
    Color color;
    const char* pay;
  } cases[] = {{0.65f, 66, Helm().MoraleMax, "(+8)"},
               {1.35f, 33, Helm().MoraleMid, "(+16)"},
               {1.36f, 5, Helm().MoraleMin, "(+24)"}};
  for (const auto& one : cases) {
    SetMorale(100);
    Settings().difficulty = one.difficulty;
    Helm().ChangeMorale(-34, -67, -98);
    EXPECT_EQ(Profile().morale, one.morale);
    // No frame has run since ChangeMorale, so that call itself must bring the slider, its colour
    // and the pay up to date.
    EXPECT_EQ(Helm().Morale->Value(), one.morale);
    EXPECT_EQ(Helm().Morale->Face()->color, one.color);
    EXPECT_EQ(Helm().TeamPaymentDaily->Text(), one.pay);
  }
}

TEST_F(MoraleTest, OfAGhostShipIsFullAndLeavesTheProfileAlone) {
  // Set before SetMorale, so that the refresh in there already knows of it. The bar then shows 100
  // while the stored 40 stays as it was.
  Mine().maximumMorale = true;
  SetMorale(40);
  Helm().ChangeMorale(-20, -20, -20);
  EXPECT_EQ(Profile().morale, 40);
  EXPECT_EQ(Helm().Morale->Value(), 100);
  EXPECT_EQ(Helm().moraleTitleMobile->Text(), "Unshakable");
  EXPECT_FALSE(Helm().moraleDrinkMobile->IsActive());
}

TEST_F(MoraleTest, RumIsOfferedToAThirstyCrewAndNeedsEnoughForAll) {
  const Button& button = *Helm().moraleDrinkMobile->Get<Button>();
  Stow("Rum", 2);
  SetMorale(66);
  EXPECT_FALSE(button.Owner().IsActive());
  SetMorale(65.9f);
  EXPECT_TRUE(button.Owner().IsActive());
  EXPECT_FALSE(button.interactable);
  // Called past the disabled button: DringRum has to count the bottles itself and ask nothing when
  // they are too few.
  Helm().DringRum();
  EXPECT_FALSE(Message().IsOpened());

  Stow("Rum", 3);
  EXPECT_TRUE(NewControlling::AllowDrinkRum && button.interactable);
  // The wounded drink too.
  Stow(TowarListLoad::TeamRank(Tovar::SlotType::Team_wunded, 1)->_ID.c_str(), 6);
  // By the rule of sixes, six more drinkers cost one more bottle, so the three that were enough a
  // moment ago no longer are.
  Helm().CheckRumAvailable();
  EXPECT_FALSE(NewControlling::AllowDrinkRum);
}

TEST_F(MoraleTest, APartyIsHeldOnlyOnYesAndWhileTheRumIsStillThere) {
  Settings().difficulty = 0.5f;
  SetMorale(60);
  Stow("Rum", 4);
  Helm().DringRum();
  EXPECT_TRUE(Message().MessageText->Text().ends_with("?\nMorale will rise. Rum needed: 3"))
      << Message().MessageText->Text();
  Message().Btns[1]->Click();
  EXPECT_EQ(Rum(), 4);

  Helm().DringRum();
  // The rum shrinks to 2 while the question is open. The need of 3 must be checked again on the
  // answer, or the hold would go below zero.
  Stow("Rum", 2);
  Message().Btns[0]->Click();
  EXPECT_EQ(Rum(), 2);
  EXPECT_EQ(Profile().morale, 60);

  Stow("Rum", 4);
  Helm().DringRum();
  Message().Btns[0]->Click();
  EXPECT_EQ(Rum(), 1);
  // 60 becomes 110: a party can lift morale above the 100 at which the other scenes begin.
  EXPECT_EQ(Helm().Morale->Value(), 110);
}

// A step ends at the next bound: 32 lies below 33 and rises to 66, while 33 already counts as the
// middle and rises to 100.
TEST_F(MoraleTest, TheViolinLiftsItByAStepAndIsOfferedAgainWhenItsHoursAreOver) {
  Helm().violinCooldownPerUse = 5;
  SetMorale(32);
  EXPECT_FALSE(NewControlling::AllowPlayViolin);
  Stow("Artefact_violin", 1);
  EXPECT_TRUE(NewControlling::AllowPlayViolin);
  Helm().PlayViolin();
  EXPECT_EQ(Profile().morale, 66);

  SetMorale(33);
  // With a cooldown of 5 the violin is still hidden after three advances of the clock and is back
  // after the fourth. Playing in between must do nothing, which the unchanged 33 proves after the
  // loop.
  for (int hour = 0; hour < 4; ++hour) {
    EXPECT_FALSE(Helm().moraleViolinMobile->IsActive()) << hour;
    Helm().PlayViolin();
    NewGlobalMap::singletone->DayProcAdd(1, false);
    Frames(1);
  }
  EXPECT_EQ(Profile().morale, 33);
  EXPECT_TRUE(Helm().moraleViolinMobile->IsActive());
  Helm().PlayViolin();
  EXPECT_EQ(Profile().morale, 100);
}

TEST_F(MoraleTest, TheBarsExplainThemselvesUnlessALessonForbidsIt) {
  NewControlling::isDisabledHintHP = NewControlling::isDisabledHintMorale = true;
  const Vec2 hull{140, 630}, morale{140, 580};
  Click(hull);
  Click(morale);
  EXPECT_FALSE(Message().IsOpened());

  NewControlling::isDisabledHintHP = NewControlling::isDisabledHintMorale = false;
  Click(hull);
  EXPECT_NE(Message().MessageText->Text().find("\n<color=#B02A20>HULL"), std::string::npos);
  Message().Btns[0]->Click();
  Frames(30);
  Click(morale);
  EXPECT_TRUE(Message().MessageText->Text().starts_with("<color=#A86400>PAY"));
}
