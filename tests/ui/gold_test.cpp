/*
 * Checks the gold counter, the coins that fly to it, the offers around it and the row of purses.
 * The counter runs after the real amount, so the tests compare `Shown`, which reads the label,
 * with the profile's own number. `Offered` puts the names of the visible panels into one string,
 * in a fixed order, to compare them all at once. Changes to the HUD need a frame or more before
 * they can be read.
 */
#include <algorithm>
#include <memory>

#include "engine/base/text.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "game/core/v_core.h"
#include "game/outfit/config_panel.h"
#include "game/shop/shop_dialog_new.h"
#include "game/store/pack.h"
#include "game/store/purchaser.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/hud/piastres_counter_animator.h"
#include "game/ui/introductions.h"
#include "game/world/new_global_map.h"
#include "tests/control/helm_test.h"
#include "tests/store/paid_store.h"

namespace {

class GoldTest : public HelmTest {
 protected:
  GoldTest() {
    Profile().tutorialFinished = true;
    Frames(1);
  }

  static NEW_UI_aditional& Hud() { return *NEW_UI_aditional::singletne; }
  static PiastresCounterAnimator& Counter() { return *PiastresCounterAnimator::instance; }
  static void Earn(int gold) { Profile().ChangePiastres(gold, false, false); }
  // The label groups its digits with blanks, which must go before the number can be parsed.
  static int Shown() {
    std::string digits = ConfigPanel::Singleton->PiastrOutputMobile->Text();
    std::erase(digits, ' ');
    return ParseInt(digits).value();
  }
  static int CoinsInTheAir() {
    return static_cast<int>(std::ranges::count_if(
        Counter().FlyCoin, [](const Ref<Image>& coin) { return coin->Owner().IsActive(); }));
  }
  // Each panel's name is followed by a blank and "offers" comes last without one, which is why
  // some expected texts end in a blank.
  static std::string Offered() {
    std::string names;
    for (const Ref<Object>& panel : {Hud().ShopHudButton, Hud().BoosterMenu, Hud().GoldRushIcon})
      if (panel->IsActiveInHierarchy()) names += panel->Name() + " ";
    // The layout may be active and yet faded out, so its alpha counts too.
    Ref<CanvasGroup> offers = Hud().UI_offers_layout->Get<CanvasGroup>();
    return names + (offers->Owner().IsActive() && offers->alpha > 0 ? "offers" : "");
  }
};

}  // namespace

TEST_F(GoldTest, RunsEvenlyWhateverComesBetween) {
  // Gold comes in at frames 0, 20 and 40, three times 500, while the counter is still running.
  int last = Shown(), sum = last + 3 * 500;
  V_Core::Pause = true;
  for (int frame = 0; frame < 120; ++frame) {
    if (frame % 20 == 0 && frame < 60) Earn(500);
    // One frame lasts half a second; even then the counter may not leap by more than 150, nor
    // stand still because of the pause.
    Frames(1, frame == 30 ? 0.5 : 1 / 60.0);
    EXPECT_GE(Shown(), last);
    EXPECT_LE(Shown() - last, 150);
    last = Shown();
  }
  EXPECT_EQ(Shown(), sum);
}

TEST_F(GoldTest, CoinsLandOnTheCoin) {
  Earn(250'000);
  Vec2 goal = Counter().coinsIcon->Rectangle().PixelArea().Center();
  int most = 0;
  // Keeps the last distance at which each coin was seen in flight. A coin that never flies stays
  // at 0 and passes, so the count of five is checked separately. The list must not hold more than
  // eight coins.
  std::vector<float> distances(8, 0);
  for (int frame = 0; frame < 60; ++frame) {
    Frames(1);
    most = std::max(most, CoinsInTheAir());
    for (int coin = 0; coin < Counter().FlyCoin.Count(); ++coin)
      if (const Image& flying = *Counter().FlyCoin[coin]; flying.Owner().IsActive())
        distances[static_cast<size_t>(coin)] = (flying.Rectangle().PixelArea().Center() - goal).Length();
  }
  EXPECT_EQ(most, 5);
  EXPECT_EQ(CoinsInTheAir(), 0);
  for (float distance : distances) EXPECT_LT(distance, 8);
}

TEST_F(GoldTest, WhatIsSpentOrLoadedBringsNoCoins) {
  Earn(1000);
  Frames(120);
  Earn(-400);
  Frames(5);
  EXPECT_EQ(CoinsInTheAir(), 0);
  // The counter is still on its way down, so the spending is shown gradually but without coins.
  EXPECT_GT(Shown(), Profile().piastresAmount);

  V_blackScreen::ShowBlackScreen();
  Frames(2);
  Earn(5000);
  // Behind the black screen the counter takes the new amount at once, before another frame has
  // passed.
  EXPECT_EQ(Shown(), Profile().piastresAmount);
  Frames(1);
  EXPECT_EQ(CoinsInTheAir(), 0);
}

TEST_F(GoldTest, OnlyWhatCanBeUsedIsOffered) {
  EXPECT_EQ(Offered(), "ShopHudButton BoosterMenu ");
  Hud().UI_Journal->SetActive(true);
  Frames(1);
  EXPECT_EQ(Offered(), "");
  Hud().UI_Journal->SetActive(false);
  NewGlobalMap::MapShowed = NewGlobalMap::MapTargetShowed = true;
  Frames(1);
  EXPECT_EQ(Offered(), "ShopHudButton BoosterMenu GoldRushIcon offers");
  Profile().tutorialFinished = false;
  Frames(1);
  EXPECT_EQ(Offered(), "ShopHudButton offers");
}

// With all that it gives away, nothing would be left to play for.
TEST_F(GoldTest, NobodyIsLedToAShopThatChargesNothing) {
  // Sets every bit but that of the shop, so this is the one topic not yet told.
  Profile().topicsTold = ~(1 << static_cast<int>(Topic::Shop));
  Profile().analitics.mainGameplayTime = 100000;
  Frames(1);
  EXPECT_EQ(Offered(), "BoosterMenu ");
  Hud().OnGoldClicked();
  World::First<ShopDialogNew>()->Close();
  Frames(2);
  EXPECT_EQ(Offered(), "ShopHudButton BoosterMenu ");
}

TEST_F(GoldTest, WhoeverHiresMenSeesBothPursesInARow) {
  List<Store::Order> orders;
  Purchaser::Instance->GoTo(std::make_unique<PaidStore>(orders));
  auto area = [](const char* name) { return UiRect::Of(*World::Find(name))->PixelArea(); };
  Rect below = area("XpPointsPanelMobile");
  Ref<Object> crew = Hud().UI_conf_team_mobile;
  crew->SetActive(true);
  Frames(2);
  EXPECT_EQ(Offered(), "");
  // From left to right: experience, the plus, then piastres, with no overlap.
  EXPECT_LT(area("XpPointsPanelMobile").Max().x, area("PiastrPlus").min.x);
  EXPECT_LT(area("PiastrPlus").Max().x, area("PiastrPanelMobile").min.x);
  EXPECT_EQ(area("PiastrPlus").min.y, area("ScrollsPlus").min.y);

  ShopDialogNew::Activate(ECategory::Cash);
  Frames(2);
  EXPECT_EQ(area("XpPointsPanelMobile"), below) << "they would lie on the shop's title";
  World::First<ShopDialogNew>()->Close();
  Frames(2);
  EXPECT_TRUE(World::Find("PiastrPlus"));

  crew->SetActive(false);
  Frames(2);
  EXPECT_EQ(area("XpPointsPanelMobile"), below);
  EXPECT_FALSE(World::Find("PiastrPlus"));
}
