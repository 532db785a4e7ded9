/*
 * Checks the short notices that slide into a row of slots: how a slot is chosen, reused and freed,
 * how equal news is merged, and how notices behave beside windows. The board is shared by the
 * whole game, so the tests raise a notice, run frames and then read texts, positions, transparency
 * and the number of sounds. The fixture starts the game, and tests that need the sea restart it
 * there. Display times are in seconds, while the tests count in frames.
 */
#include <algorithm>

#include "engine/app/screen.h"
#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/sound/source.h"
#include "game/core/v_core.h"
#include "game/events/m_event_result_win.h"
#include "game/outfit/config_panel.h"
#include "game/ui/kept_clear.h"
#include "game/ui/menu/settings_mobile.h"
#include "game/ui/v_message.h"
#include "game/ui/v_notify.h"
#include "tests/game_test.h"

namespace {

class Toasts : public GameTest {
 protected:
  void SetUp() override { Start(); }

  // The fixture has already started the game, so the flag takes effect only through a restart.
  void GoToSea() {
    atSea = true;
    Restart();
  }
  static V_Notify& Board() { return *V_Notify::singletone; }
  static Vec2 Place(int slot) { return Board().Notify[slot]->Rectangle().AnchoredPosition(); }
  // Before the first sound there may be no source yet, which counts as no chime.
  static int Chimes() { return Board().Get<SoundSource>() ? Board().Get<SoundSource>()->Starts() : 0; }
  // A bar follows each slot, so empty ones are seen too: "+3|||||" is one notice in the first of
  // five.
  static std::string Texts() {
    std::string texts;
    for (int slot = 0; slot < Board().Notify.Count(); ++slot) texts += Board().TextOf(slot).Text() + "|";
    return texts;
  }
  static void Warn(const char* text) {
    V_Notify::AddNotify({.view = Board().Overload, .HideTime = 1, .ReplaceSame = true, .text = text});
  }
};

}  // namespace

TEST_F(Toasts, FiveComeDownAndTheSixthIsDroppedInSilence) {
  GoToSea();
  // Five slots take the first five; the sixth leaves no text and no sound, hence five chimes.
  for (int gold = 1; gold <= 6; ++gold) Profile().ChangePiastres(gold, true, true);
  EXPECT_EQ(Texts(), "+1 |+2 |+3 |+4 |+5 |");
  EXPECT_EQ(Chimes(), 5);
  Frames(120);
  EXPECT_NEAR(Place(4).y, -41, 0.1f);

  V_Notify::HideNotify = {};
  Frames(60);
  EXPECT_EQ(Texts(), "|||||");
  Profile().ChangeXpPoints(3, true);
  EXPECT_EQ(Texts(), "+3|||||");
  // The slot last showed gold, so its picture must have been exchanged and not left over.
  EXPECT_EQ(Board().NotifyIcon[0]->GetSprite(), Board().XP_Icon());
}

TEST_F(Toasts, AWarningThatIsRaisedAllTheTimeTakesOneSlotAndSoundsOnce) {
  // Two warnings take turns for 200 frames, yet the later text merely replaces the earlier in the
  // same slot, without a new chime.
  for (int frame = 0; frame < 200; ++frame) {
    Warn("first");
    Warn("notf_notarg");
    Frames(1);
  }
  EXPECT_EQ(Texts(), "No target|||||");
  EXPECT_EQ(Chimes(), 1);
}

TEST_F(Toasts, OneThatGoesBackIsCalledDownAgainWhileItIsStillSeen) {
  Warn("first");
  Frames(70);
  // Makes sure that the notice is already on its way out, as otherwise the test would check an
  // ordinary replacement.
  ASSERT_GT(Place(0).y, 0);
  Warn("second");
  Frames(50);
  EXPECT_EQ(Texts(), "second|||||");
  EXPECT_LT(Place(0).y, -35);

  // Waits until it is nearly out of sight, at most 100 frames; from there the slot is not called
  // back and the next one is used.
  for (int frame = 0; frame < 100 && Place(0).y <= 40; ++frame) Frames(1);
  Warn("third");
  EXPECT_EQ(Texts(), "second|third||||");
}

TEST_F(Toasts, TheyComeAndGoDuringAPauseEvenWithoutAnIcon) {
  V_Core::Pause = true;
  Frames(30);
  // Game time stands still here, so notices have to move by a clock that the pause does not stop.
  ASSERT_EQ(Time::Scale(), 0);
  for (const char* text : {"one", "two"}) V_Notify::AddNotify({.HideTime = 1, .text = text});
  Frames(55);
  EXPECT_EQ(Texts(), "one|two||||");
  EXPECT_LT(Place(1).y, -35);
  Frames(70);
  EXPECT_GT(Place(1).y, 46);
  EXPECT_EQ(Texts(), "|||||");
}

TEST_F(Toasts, ABannerComesToTheMiddleAndLeavesItsSlotAsItWas) {
  GoToSea();
  Image& slot = *Board().Notify[1];
  // The banner moves and enlarges a slot that ordinary notices use as well, so its place is
  // remembered for the comparison at the end.
  float home = Place(1).x;
  V_Notify::AddNotify({.view = Board().Fire, .HideTime = 3, .overrideSlot = 1, .isAch = true});
  EXPECT_EQ(Place(1).y, 150);
  Frames(170);
  EXPECT_LT(slot.Rectangle().WorldArea().Center().Length(), 1);
  EXPECT_EQ(slot.Owner().LocalScale().x, 2);

  Frames(120);
  // Two notices are needed: the first takes slot 0, and only the second lands in the slot that the
  // banner had borrowed.
  for (int gold : {1, 2}) Profile().ChangePiastres(gold, true, true);
  Frames(120);
  EXPECT_EQ(Place(1).x, home);
  EXPECT_NEAR(Place(1).y, -41, 0.1f);
  EXPECT_EQ(slot.Owner().LocalScale().x, 1);
}

TEST_F(Toasts, WhatHasNoRoomWaitsForIt) {
  GoToSea();
  auto isSeen = [](int slot) { return Board().Notify[slot]->Get<CanvasGroup>()->alpha == 1; };
  Settings_mobile::singletone->ComeUp();
  // The banner waits for the middle of the screen, which the window occupies, while the ordinary
  // notice finds room at the side at once.
  V_Notify::AddNotify({.view = Board().Fire, .HideTime = 1, .overrideSlot = 0, .isAch = true});
  V_Notify::AddNotify({.view = Board().Escape, .HideTime = 9, .text = "news"});
  Frames(120);
  EXPECT_FALSE(isSeen(0)) << "a banner belongs in the middle, where the window is";
  EXPECT_TRUE(isSeen(1));
  Settings_mobile::singletone->Close();
  Frames(58);
  EXPECT_TRUE(isSeen(0));

  Rect before = Board().Notify[1]->Rectangle().WorldArea();
  Ref<UiRect> panel = Object::Create("Panel", Board().Rows)->Add<UiRect>();
  panel->Owner().Add<KeptClear>();
  // The panel is laid exactly over the notice, which has to give way within two frames.
  panel->Owner().SetPosition({before.Center().x, before.Center().y, 0});
  Frames(2);
  EXPECT_FALSE(Board().Notify[1]->Rectangle().Overlaps(*panel));
}

TEST_F(Toasts, WhatHasBeenReadDoesNotComeAgainBehindAWindow) {
  GoToSea();
  V_Notify::AddNotify({.view = Board().Fire, .HideTime = 9, .overrideSlot = 0, .isAch = true});
  // The banner has been in full view for a while when the window covers it, so it counts as read
  // and its slot is emptied, although its 9 seconds are not over.
  Frames(200);
  ASSERT_EQ(Board().Notify[0]->Get<CanvasGroup>()->alpha, 1);
  Settings_mobile::singletone->ComeUp();
  Frames(60);
  Settings_mobile::singletone->Close();
  Frames(60);
  EXPECT_FALSE(Board().NotifyIcon[0]->GetSprite());
}

TEST_F(Toasts, LossesOfOneKindAreCountedInOneSlotWhileItIsShown) {
  // Seven losses of one each are added up to -7 in a single slot; another kind gets its own. Once
  // the slot has been cleared, counting begins at -1 again.
  for (int man = 0; man < 7; ++man) V_Notify::AddUp(Board().Fire, "TC_2", -1, 1);
  V_Notify::AddUp(Board().Escape, "TC_3", -1, 1);
  EXPECT_EQ(Texts(), "Loader: -7|Gunner: -1||||");
  Frames(150);
  V_Notify::AddUp(Board().Fire, "TC_2", -1, 1);
  EXPECT_EQ(Texts(), "Loader: -1|||||");
}

TEST_F(Toasts, InAWindowGoldCountsOnAndBeginsAnewWhenItTurns) {
  GoToSea();
  ConfigPanel::Singleton->Call_Trum_Store_Storage();
  Frames(2);
  auto pay = [](int gold) { Profile().ChangePiastres(gold, true, false); };
  // A change of sign starts a new sum: +100 gives way to -34, which grows by -17 to -51, and +20
  // begins again at +20.
  for (int gold : {100, -34, -17}) pay(gold);
  EXPECT_EQ(Texts(), "-51 |||||");
  pay(20);
  EXPECT_EQ(Texts(), "+20 |||||");
}

TEST_F(Toasts, NewsOfTheSeaLiesBehindAWindowAndWhatTheWindowSaysOverIt) {
  GoToSea();
  auto order = [] { return Board().Get<Canvas>()->Order(); };
  int windows = Canvas::Of(Settings_mobile::singletone->Owner())->Order();
  Warn("news");
  EXPECT_LT(order(), windows);
  Settings_mobile::singletone->ComeUp();
  Frames(1);
  // Opening the window does not lift the older notice; only one raised while the window is open
  // brings the board in front.
  EXPECT_LT(order(), windows);
  Warn("answer");
  EXPECT_GT(order(), windows);
}

TEST_F(Toasts, NewsOfTheSeaIsReadAfterTheWindowThatLiesOverIt) {
  GoToSea();
  auto isSeen = [] { return Board().Notify[0]->Get<CanvasGroup>()->alpha > 0; };
  V_Notify::AddNotify({.view = Board().Fire, .HideTime = 2, .text = "news"});
  // Half of its two seconds have passed when the window opens. The rest is kept, so it appears
  // again afterwards, however long the window stayed.
  Frames(60);
  EXPECT_TRUE(isSeen());
  Settings_mobile::singletone->ComeUp();
  Frames(200);
  EXPECT_FALSE(isSeen());
  Settings_mobile::singletone->Close();
  Frames(40);
  EXPECT_TRUE(isSeen());
}

// They lay on the heading of whatever opened then, or beside a page to which they had nothing to say.
TEST_F(Toasts, AWindowShowsItsOwnNewsAloneAndCoversNoButtonWithThem) {
  GoToSea();
  struct {
    const char* name;
    void (*open)();
  } windows[] = {
      {"trade", [] { ConfigPanel::Singleton->Call_Trum_Store_Storage(); }},
      {"story", [] { M_Event_ResultWin::singletone->ShowTutorialTextWindowMobile({.text = "ok"}); }},
      {"settings", [] { Settings_mobile::singletone->ComeUp(); }},
      {"question", [] { V_Message::ShowMessage("no_gold", "ok", "cancel"); }}};
  auto isSeen = [](const Ref<Image>& slot) { return slot->Get<CanvasGroup>()->alpha > 0; };
  for (auto [name, open] : windows) {
    // Five notices with a long display time fill the slots and cannot run out by themselves, so
    // their disappearance must come from the window that opens.
    for (const char* news : {"notf_overload", "+1250", "-1250", "+1", "-1"})
      V_Notify::AddNotify({.view = Board().Fire, .HideTime = 60, .text = news});
    Frames(60);
    EXPECT_TRUE(std::ranges::any_of(Board().Notify, isSeen)) << "before " << name;
    for (const Ref<Image>& slot : Board().Notify) {
      Rect toast = slot->Rectangle().PixelArea();
      // Compares the slots with buttons that can really be tapped; those as wide as the screen are
      // left out, since a notice could hardly avoid them.
      for (const Button& button : World::All<Button>())
        if (const Rect plate = button.Rectangle().PixelArea();
            plate.size.x < Screen::Size().x && Interface::FindTap(button.Owner())) {
          EXPECT_FALSE(plate.Overlaps(toast)) << "before " << name << ": " << button.Owner().FullName();
        }
    }
    // The windows are not closed between rounds, so each opens over the last and has to hide the
    // notices that belonged to that one.
    open();
    Frames(1);
    EXPECT_TRUE(std::ranges::none_of(Board().Notify, isSeen)) << name;
  }
}
