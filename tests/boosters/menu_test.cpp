/*
 * Works the booster menu by finger, key and pad, and checks what it shows and which input it
 * takes. The menu tests finish the lessons first, except the one about a lesson; then input goes
 * in, frames pass, and the plate, advice and picture of a booster are read back as one short text.
 * The badge tests build on the same fixture but turn to ConfigPanel: they set remaining times in
 * the profile, refresh the panel and look at its badges.
 */
#include "game/boosters/booster_menu.h"

#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/interface/ui_cursor.h"
#include "game/boosters/booster_button.h"
#include "game/core/save_game.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/ships/ship_state.h"
#include "game/store/purchaser.h"
#include "game/ui/in_front.h"
#include "game/ui/v_message.h"
#include "tests/control/helm_test.h"

namespace {

using enum BoosterType;

class BoosterMenuTest : public HelmTest {
 protected:
  // Until then there is no menu but for a lesson.
  static void FinishLessons() {
    Profile().tutorialFinished = true;
    Frames(2);
  }
  static BoosterMenu& Menu() { return *BoosterMenu::instance; }
  // Sets just the flags that tell of an open chart, which is enough for the menu to change its
  // advice and its input.
  static void OpenChart() { NewGlobalMap::MapShowed = NewGlobalMap::MapTargetShowed = true; }
  static void Tap(Object& control) {
    Interface::Tap(control);
    Frames(4);
  }
  static BoosterButton& Of(BoosterType type) {
    for (const Ref<BoosterButton>& one : Menu().panel->Owner().GetAllBelow<BoosterButton>(Among::All))
      if (one->type == type) return *one;
    throw ArgumentNull("no such booster");
  }
  // The plate and the advice below it; a bright picture has a star.
  static std::string Shown(BoosterType type) {
    // The texts and colours follow the state of the game with the frames, so they get time to
    // catch up.
    Frames(20);
    const BoosterButton& one = Of(type);
    return one.plateText->Text() + ", " + one.advice->Text() +
           (one.icon->color == Color{1, 1, 1, 1} ? "*" : "");
  }
};

}  // namespace

TEST_F(BoosterMenuTest, EachSaysWhatItIsGoodForHereAndNow) {
  FinishLessons();
  Stow("Booster_Compass", 3);
  Stow("Booster_RepairKit", 1);
  Tap(Menu().Owner());
  EXPECT_EQ(Shown(GoldenCompass), "x3, On the chart");
  EXPECT_EQ(Shown(BlackMark), "x0, In markets");
  EXPECT_EQ(Shown(RepairKit), "x1, Not damaged");
  EXPECT_EQ(Shown(SpeedUp), "Off, Use now*");
  EXPECT_FALSE(Menu().activeDot->IsActive());
  // The compass is of no use here, yet its button takes the tap and answers with a message, which
  // must be closed before the next step.
  Tap(Of(GoldenCompass).Owner());
  EXPECT_TRUE(V_Message::singletone->IsOpened());
  V_Message::singletone->Close();

  Mine().case_HP = Mine().case_HP / 2;
  EXPECT_EQ(Shown(RepairKit), "x1, Use now*");
  Tap(Of(RepairKit).Owner());
  // The last kit is gone, and an empty stock decides the advice.
  EXPECT_EQ(Shown(RepairKit), "x0, In markets");

  OpenChart();
  EXPECT_EQ(Shown(GoldenCompass), "x3, Use now*");
  Tap(Of(GoldenCompass).Owner());
  // Once armed, "Active" takes the place of the count, and the dot that was dark above lights up.
  EXPECT_EQ(Shown(GoldenCompass), "Active, Ready to fight*");
  EXPECT_TRUE(Menu().activeDot->IsActive());
}

TEST_F(BoosterMenuTest, OpensAndClosesByFingerKeyAndPad) {
  FinishLessons();
  // Each look also checks that the flag and the panel agree, after enough frames for the menu to
  // open or close.
  auto isOpen = [] {
    Frames(20);
    EXPECT_EQ(BoosterMenu::IsExpanded(), Menu().panel->Owner().IsActive());
    return BoosterMenu::IsExpanded();
  };
  Tap(Menu().Owner());
  EXPECT_TRUE(isOpen());
  EXPECT_EQ(InFront::Top(), Menu().panel->Get<InFront>());
  Press(Keys::Escape);
  EXPECT_FALSE(isOpen());
  // Escape is used up by the menu and must not pause the game as well.
  EXPECT_FALSE(V_Core::Pause);
  Press('x');
  EXPECT_TRUE(isOpen());
  Press('x');
  EXPECT_FALSE(isOpen());
  PressOnPad(Pad::Positive(Pad::CrossY));
  EXPECT_TRUE(isOpen());
  PressOnPad(Pad::East);
  EXPECT_FALSE(isOpen());

  Tap(Menu().Owner());
  Events::InTown = true;
  // One frame in town is enough to close the menu, and it stays closed when he leaves.
  Frames(1);
  Events::InTown = false;
  EXPECT_FALSE(isOpen());
}

TEST_F(BoosterMenuTest, LeavesLettersAndStickToTheHelmButNotToTheChart) {
  FinishLessons();
  const UiCursor& cursor = *V_input::singletone->Gamepad_Cursor;
  for (bool isOnChart : {false, true}) {
    SCOPED_TRACE(isOnChart);
    if (isOnChart) OpenChart();
    Press('x');
    Frames(30);
    Press('d');
    // At sea the key and the stick belong to the helm, so the cursor stays on the compass. On the
    // chart "d" moves it on to the mark, and the stick from there to the kit.
    EXPECT_EQ(cursor.Under(), &Of(isOnChart ? BlackMark : GoldenCompass).Owner());
    PressOnPad(Pad::Positive(Pad::LeftX));
    EXPECT_EQ(cursor.Under(), &Of(isOnChart ? RepairKit : GoldenCompass).Owner());
    // Closes the menu again, so that the next round starts by opening it.
    Press('x');
    Frames(30);
  }
}

TEST_F(BoosterMenuTest, ALessonLeavesOnlyTheSpeedUp) {
  BoosterMenu::SetTutorialFocus(true);
  Frames(20);
  // During the lesson Escape must not close the menu.
  Press(Keys::Escape);
  EXPECT_TRUE(BoosterMenu::IsExpanded());
  EXPECT_EQ(Shown(SpeedUp).back(), '*');
  int touchable = 0;
  for (const Ref<Button>& button : Menu().panel->Owner().GetAllBelow<Button>())
    touchable += button->interactable;
  EXPECT_EQ(touchable, 1);
  EXPECT_TRUE(BoosterMenu::SpeedUpButton()->interactable);
  // The button that opens and closes the menu is locked too, so a finger cannot end the lesson
  // early.
  EXPECT_FALSE(Menu().Get<Button>()->interactable);

  BoosterMenu::SetTutorialFocus(false);
  Frames(1);
  EXPECT_FALSE(BoosterMenu::IsExpanded());
  EXPECT_TRUE(Menu().Get<Button>()->interactable);
}

// ---- the badges of what totems give

namespace {

class BuffsTest : public BoosterMenuTest {
 protected:
  static ConfigPanel& Panel() { return *ConfigPanel::Singleton; }
  static int Badges() {
    // Badges follow the profile only after a refresh, so each count begins with one.
    Panel().RefreshBufs();
    int shown = 0;
    for (const Ref<Button>& badge : Panel().TotBufsBtns) shown += badge->Owner().IsActive();
    return shown;
  }
  static std::string Told(int badge) {
    Panel().ClickBuf(badge);
    // A badge that stands for nothing opens no message, which gives an empty text.
    if (!V_Message::singletone->IsOpened()) return "";
    std::string text = V_Message::singletone->MessageText->Text();
    V_Message::singletone->Close();
    return text;
  }
};

}  // namespace

TEST_F(BuffsTest, DoubleGoldStandsBeforeWhatTotemsGive) {
  Profile().totemBuffs[0] = 140;
  Profile().totemBuffs[4] = 70;
  EXPECT_EQ(Badges(), 2);
  // 70 of 140 hours fill half the ring. They are 2 days and 22 hours, told as whole days: "2 d
  // left".
  EXPECT_EQ(Panel().TotBufsTimers[1]->fill, 0.5f);
  EXPECT_EQ(Told(1), V_Localization::GetTextLang("Buf_4") + "\n2 d left");
  EXPECT_EQ(Told(2), "");

  // 43200 seconds are 12 hours, half a day and so half a ring. Double gold takes badge 0 and moves
  // the others up by one, so Buf_4 is now found at 2.
  Profile().purchases.doublePiastresTimeRemains = 43200;
  EXPECT_EQ(Badges(), 3);
  EXPECT_EQ(Panel().TotBufsTimers[0]->fill, 0.5f);
  EXPECT_EQ(Told(0), V_Localization::GetTextLang("pBuyPremX2") + "\n12:00 left");
  EXPECT_EQ(Told(2), V_Localization::GetTextLang("Buf_4") + "\n2 d left");

  // A single hour left still counts as running, so each totem shows its badge beside the gold.
  for (int_z& hours : Profile().totemBuffs) hours = 1;
  EXPECT_EQ(Badges(), 6);
}

TEST_F(BuffsTest, DoubleGoldRunsOutWhileTheGameIsClosed) {
  Profile().purchases.doublePiastresTimeRemains = 3600;
  EXPECT_EQ(Purchaser::BoosterMult(), 2);
  SaveGame();
  Frames(5);
  // The clock moves between saving and loading, so the hour that was left runs out while no frame
  // is played.
  now = now + TimeSpan::FromHours(2);
  Restart();
  EXPECT_EQ(Purchaser::BoosterMult(), 1);
}
