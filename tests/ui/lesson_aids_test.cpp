/*
 * Checks the aids of the lessons: the ring around a wanted button, the task window and the
 * explanation, and the locks on buttons. The tests set an aid, let frames pass for it to move or
 * settle, and compare its area with the buttons, the screen and the ships in view. The last one
 * tries locked and open buttons through their keys, and the locked ones through the pad too.
 */
#include "engine/app/screen.h"
#include "engine/input/pad.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/world.h"
#include "game/loc/v_localization.h"
#include "game/ui/highlight_interface.h"
#include "game/ui/hud_panels.h"
#include "game/ui/kept_clear.h"
#include "game/ui/open_screens.h"
#include "game/ui/task_explanation_window.h"
#include "game/ui/task_window.h"
#include "tests/control/helm_test.h"

namespace {

class LessonAids : public HelmTest {
 protected:
  static HighlightInterface& Ring() { return *HudPanels::Instance->highlightInterface; }
  static TaskWindow& Task() { return *HudPanels::Instance->taskWindow; }
  static UiRect& Rectangle(const char* name) { return *UiRect::Of(*World::Find(name)); }
  static UiRect& RingArea() { return *UiRect::Of(*Ring().ButtonHighlight()); }
};

TEST_F(LessonAids, TheRingClosesInOnWhatIsWantedAndStaysWithIt) {
  UiRect& fire = Rectangle("MoreSail");
  Ring().Set(true, fire.Owner());
  Frames(1);
  // The ring starts far wider than the button and shrinks to 117 within the thirty frames below.
  EXPECT_EQ(RingArea().Width(), 725);
  Frames(30);
  // The button moves only after the ring has closed, and one frame must be enough for the ring to
  // catch up.
  fire.SetAnchoredPosition(fire.AnchoredPosition() + Vec2{40, 30});
  Frames(1);
  EXPECT_EQ(RingArea().Size(), Vec2(117, 117));
  Vec2 middle = fire.WorldArea().Center();
  EXPECT_NEAR(RingArea().WorldArea().Center().x, middle.x, 0.01f);
  EXPECT_NEAR(RingArea().WorldArea().Center().y, middle.y, 0.01f);
  EXPECT_EQ(Ring().Wanted(), fire.Get<Button>());

  Ring().Set(false);
  EXPECT_FALSE(Ring().Wanted());
  // Without a target the ring comes back where it last was, smaller than around a button.
  Ring().Set(true, {}, true, 0.5f);
  Frames(40);
  EXPECT_EQ(RingArea().Width(), 50);
  EXPECT_NEAR(RingArea().WorldArea().Center().x, middle.x, 0.01f);
}

TEST_F(LessonAids, TheTaskHidesNothingOfWhatItSpeaksOf) {
  Task().SetCurrentTask("land_turn_left");
  for (Vec2 size : {Vec2{1280, 720}, Vec2{2340, 1080}}) {
    Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
    for (const char* name : {"PauseBt", "MoreSail", "ROT_LEFT", "PiastrPanelMobile", "OpenJournal"})
      for (int corner = 0; corner < 4; ++corner) {
        SCOPED_TRACE(name + std::to_string(corner));
        // Each corner is asked for beside each button, also where a button at the edge leaves no
        // room there. The window must then still lie wholly on the screen and off the button.
        Task().SetNewPosition(World::Find(name), static_cast<PositionAnchor>(corner));
        Frames(2);
        const UiRect& panel = *UiRect::Of(Task().Owner());
        Rect area = panel.PixelArea();
        EXPECT_FALSE(panel.Overlaps(Rectangle(name)));
        EXPECT_TRUE(area.min.x >= 0 && area.min.y >= 0 && area.Max().x <= size.x && area.Max().y <= size.y);
      }
  }
}

TEST_F(LessonAids, NeitherTaskNorExplanationLiesOnAShip) {
  Task().SetCurrentTask("land_turn_left");
  Task().SetNewPosition(World::Find("MoreSail"), PositionAnchor::RightBottomCorner);
  HudPanels::Instance->taskExplanationWindow->SetExplanation("land_turn_left", false);
  Frames(30);
  // Without a ship in view the loop below would pass without comparing anything.
  ASSERT_FALSE(KeptClear::sails.empty());
  for (const char* name : {"taskWindow", "explanationWindow"}) {
    Rect panel = Rectangle(name).WorldArea();
    // Half the interface size brings the panel into the coordinates in which the ships' areas are
    // kept. Moving min moves the whole area, as its far corner is worked out from it.
    panel.min = panel.min + Screen::InterfaceSize() / 2;
    for (const Rect& ship : KeptClear::sails) EXPECT_FALSE(ship.Overlaps(panel)) << name;
  }
}

TEST_F(LessonAids, TheTaskIsReadInEachLanguage) {
  // The word between the signs is looked up and coloured, # breaks the line, and {0} takes the
  // first argument.
  Task().SetCurrentTask("@{paused}@#{0}", {"3"});
  EXPECT_EQ(Task().task_text->Text(), "<color=#EA8E3BFF>paused</color>\n3");
  Task().SetCurrentTask("paused");
  // The task is already on show, so its text has to be fetched again by its key when the language
  // changes.
  V_Localization::SetLang(GameLanguage::German);
  EXPECT_EQ(Task().task_text->Text(), V_Localization::GetTextLang("paused"));
  Task().SetCurrentTask("");
  V_Localization::SetLang(GameLanguage::English);
  EXPECT_FALSE(Task().Owner().IsActive());
}

TEST_F(LessonAids, WhatIsLockedIsLockedForKeysAndPadToo) {
  const HudPanels& hud = *HudPanels::Instance;
  const struct {
    const char* way;
    const Ref<Object>& window;
    int key, padButton;
  } cases[] = {{"ToHold", hud.UI_Hold_Window, 'h', 39},
               {"ToCrew", hud.UI_conf_team_mobile, 't', 25},
               {"ToEquipment", hud.UI_conf_equip, 'g', 11},
               {"ToSkills", hud.UI_conf_skill, 'k', 40},
               {"OpenJournal", hud.UI_Journal, 'j', Pad::North}};
  for (bool isLocked : {true, false})
    for (const auto& each : cases) {
      SCOPED_TRACE(each.way);
      World::Find(each.way)->Get<Button>()->interactable = !isLocked;
      Press(each.key);
      EXPECT_EQ(each.window->IsActive(), !isLocked);
      // Whatever the key has opened is closed first, so that a window found open at the end could
      // only be the work of the pad.
      OpenScreens::Call_BACK_All();
      Frames(2);
      // The pad is tried only on locked buttons; in the open pass the last check just shows that
      // the window has closed again.
      if (isLocked) PressOnPad(each.padButton);
      EXPECT_FALSE(each.window->IsActive());
    }
}

}  // namespace
