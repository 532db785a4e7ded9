/*
 * Tests the page on which scripts tell, offer, ask and pay. Most tests write small scripts with
 * Tell and Pay, start them with Run, answer the page as a player would, and compare its text, the
 * gold and the goods in the hold with what should have come of it. Time matters throughout: a tap
 * beside the page counts only after the page has been open for a while, and quick presses must not
 * answer what nobody can have read. Some tests call the window directly or look through the steps
 * behind an answer instead.
 */
#include <functional>

#include "engine/app/screen.h"
#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/interface/ui_cursor.h"
#include "game/events/fight_offer.h"
#include "game/events/m_event_result_win.h"
#include "game/events/new_event.h"
#include "game/events/reward_in_message_box.h"
#include "game/loc/v_localization.h"
#include "game/outfit/config_panel.h"
#include "game/shop/shop_dialog_new.h"
#include "game/store/ads/handbill_window.h"
#include "game/store/ads/handbills.h"
#include "game/store/purchaser.h"
#include "game/ui/hud/key_hint.h"
#include "tests/control/helm_test.h"
#include "tests/opened_by_press.h"
#include "tests/store/paid_store.h"

namespace {

using enum CommandTypes;

// Holds the small script steps and the hands that answer a page. Its helpers are static, since the
// window, the scripts and the profile belong to the running game.
class ResultWindow : public HelmTest {
 protected:
  // Gold goes through the same payment step as goods, under the code -2. Preview and Choose are
  // values for the mode of Tell: an offer that can be declined, and a page where one reward is
  // picked.
  static constexpr int Gold = -2, Preview = 1, Choose = 2;
  // Near the left edge of the screen, where the page does not reach.
  static constexpr Vec2 Beside{5, 400};
  static constexpr int UntilHint = 100;  // frames

  // Waits, so nothing behind it in the script happens until the page has been answered.
  static CMD Tell(const char* text, int mode = 0) {
    return {.type = ShowWindow, .WAIT = true, .param_int = {mode}, .param_str = {text}};
  }
  static CMD Pay(int goods, int count) {
    return {.type = ChangeItemAmount, .DO = true, .param_int = {goods, count}};
  }
  // They run from now on.
  static void Run(List<NewEvent> scripts) {
    // Starts all scripts given, including those meant as the answer to a question; a test that
    // needs one to rest sets its ENABLE to 0 afterwards.
    for (NewEvent& script : scripts) script.ENABLE = 1;
    Events::SetAsset(std::move(scripts));
    GoOn();
  }
  // The 30 frames give a page that is due the time to open.
  static void GoOn(bool mayDecline = false) {
    Events::Singletone->NEW_DisablingEnablingEventsPoint(nullptr, false, mayDecline);
    Frames(30);
  }

  static M_Event_ResultWin& Window() { return *M_Event_ResultWin::singletone; }
  // Empty while no page is open, so a comparison with "" checks that the last one has closed.
  static std::string Text() { return Now::Result() ? World::Find("mainText")->Get<Label>()->Text() : ""; }
  static Object& Page() { return *World::Find("page"); }
  static TapPlace PlaceOf(std::string_view name) { return Interface::FindTap(*World::Find(name)); }
  // Once he has read that it goes on by that.
  static void TapBeside() {
    Frames(UntilHint);
    Click(Beside);
  }
  static void TapCross() { Click(Interface::FindTap(*Page().Child("Close")).pixel); }
  // Checks first that nothing covers the place, and names what does. A button that lies behind
  // something therefore fails here and not at some later check.
  static void Tap(std::string_view name) {
    TapPlace place = PlaceOf(name);
    EXPECT_TRUE(place) << name << ": " << place.obstacle;
    Click(place.pixel);
    Frames(30);
  }
  static int GoldNow() { return Profile().piastresAmount; }
  static int Hold(int goods) { return Profile().GetTowarCountUNIVERSAL(goods, SaveDataProfile::Hold); }
};

}  // namespace

// Both scripts have a page due at the same moment. The first script is read to its end before the
// second gets its turn, hence First, Third, Second, whichever hand answers and whether in a town
// or at sea.
TEST_F(ResultWindow, TwoTextsDueAtOnceAreReadByAnyHandAndPayOnce) {
  const std::pair<const char*, std::function<void()>> hands[] = {
      {"the cross", TapCross},
      {"a tap beside the page", [] { TapBeside(); }},
      {"a tap on the page",
       [] { Frames(UntilHint), Click(UiRect::Of(*World::Find("mainText"))->PixelArea().Center()); }},
      {"Return", [] { Press(Keys::Return); }},
      {"the back key", [] { Press(Keys::Escape); }},
      {"the pad", [] { PressOnPad(Pad::South); }},
      {"the pad's way back", [] { PressOnPad(Pad::Back); }}};
  for (bool inTown : {false, true})
    for (const auto& [name, answer] : hands) {
      SCOPED_TRACE(std::string(name) + (inTown ? " in a town" : " at sea"));
      Events::InTown = inTown;
      Run({{.ID = "a", .NAME = "A", .SCR = {Tell("First"), Pay(Gold, 10), Tell("Third")}},
           {.ID = "b", .NAME = "B", .SCR = {Tell("Second"), Pay(Gold, 100)}}});
      // Taken after Run, when the first page is already open: the payments wait behind their
      // pages, so none is in this sum yet.
      int before = GoldNow();
      for (const char* text : {"First", "Third", "Second"}) {
        EXPECT_EQ(Text(), text);
        answer();
        Frames(30);
      }
      EXPECT_EQ(Text(), "");
      // 10 from the first script and 100 from the second, each paid once.
      EXPECT_EQ(GoldNow(), before + 110);
      // Time must run at its full pace again once the last page is gone.
      EXPECT_EQ(V_Core::UserSlowMo, 1);
    }
}

// Three presses come 5 frames apart. The first closes First; the others fall on Last before it can
// have been read and must be lost. After 30 more frames the same hand closes it.
TEST_F(ResultWindow, APressTooManyClosesNoUnreadPage) {
  const std::pair<const char*, std::function<void()>> hands[] = {
      {"Return", [] { Press(Keys::Return); }},
      {"the back key", [] { Press(Keys::Escape); }},
      {"the pad", [] { PressOnPad(Pad::South); }},
      {"the pad's other button", [] { PressOnPad(Pad::East); }}};
  for (const auto& [name, answer] : hands) {
    Run({{.ID = "a", .NAME = "A", .SCR = {Tell("First"), Tell("Last")}}});
    for (int press = 0; press < 3; ++press, Frames(5)) answer();
    EXPECT_EQ(Text(), "Last") << name;
    Frames(30);
    answer();
    EXPECT_EQ(Text(), "") << name;
  }
}

TEST_F(ResultWindow, IsNotClosedByATapThatWasMeantForWhatLiesBehind) {
  Run({{.ID = "a", .NAME = "A", .SCR = {Tell("First")}}});
  // With the 30 frames of Run the page has been open for about 70, fewer than UntilHint asks, so
  // the tap is taken as meant for the sea behind it.
  Frames(40);
  Click(Beside);
  EXPECT_EQ(Text(), "First");
  TapBeside();
  EXPECT_EQ(Text(), "");
}

// A press held for 60 frames steers the ship and is no tap, even if it ends when a tap would
// already count. A short one afterwards closes the page.
TEST_F(ResultWindow, IsNotClosedByTheThumbThatSteers) {
  openedByPress.reset();
  Run({{.ID = "a", .NAME = "A", .SCR = {Tell("First")}}});
  Click(Beside);
  EXPECT_EQ(Text(), "First");
  // He steers on: first with a press from before it could be read.
  for (int press = 0; press < 2; ++press) {
    Mouse(Beside, true);
    Frames(60);
    Mouse(Beside, false);
    Frames(1);
    EXPECT_EQ(Text(), "First");
  }
  TapBeside();
  EXPECT_EQ(Text(), "");
}

TEST_F(ResultWindow, OfSeveralRewardsOneIsPickedAndNothingAcceptsBefore) {
  int rum = TowarListLoad::singletone->GetTypeByID("Rum");
  int rumBefore = Hold(rum), gold = GoldNow();
  Run({{.ID = "a",
        .NAME = "A",
        .SCR = {Tell("Choose", Choose), Pay(Gold, 10), Pay(rum, 2), Pay(Gold, 500)}}});
  // Nothing is picked yet, so there is no button to accept with, and neither a tap beside the page
  // nor Escape may take its place.
  EXPECT_FALSE(PlaceOf("Accept"));
  TapBeside();
  Press(Keys::Escape);
  EXPECT_EQ(Text(), "Choose");
  // The first tap on a reward picks it, and a tap on another moves the choice. Neither opens the
  // details.
  Tap("rewards_0");
  Tap("rewards_1");
  EXPECT_FALSE(World::Find("UI_slot_details"));
  // A second tap on the reward that is already picked tells about it.
  Tap("rewards_1");
  EXPECT_TRUE(World::Find("UI_slot_details"));
  // Closes the details alone; the page below stays open with its choice.
  Press(Keys::Escape);
  EXPECT_FALSE(World::Find("UI_slot_details"));
  Tap("Accept");
  // Only the picked reward is paid: two of rum, and neither the 10 nor the 500 gold.
  EXPECT_EQ(Hold(rum), rumBefore + 2);
  EXPECT_EQ(GoldNow(), gold);
}

// Reading a handbill raises the gold of the open page by three tenths. What chance has already
// drawn on that page must stay the same, or a handbill could be used to draw again.
TEST_F(ResultWindow, AHandbillRaisesAllGoldOfAPageAndDrawsNothingAnew) {
  constexpr int rarity = -202;
  Handbills::BringOne();
  Frames(5);
  int before = GoldNow();
  Run({{.ID = "a",
        .NAME = "A",
        .SCR = {Tell("Paid"), Pay(Gold, 100), Pay(rarity, 1), Pay(Gold, 200), Tell("Again"),
                Pay(Gold, 100)}}});
  // Remembered before the handbill is read, to be compared with the goods on the page afterwards.
  int found = Window().Reward(1).Reward().tovarIndex;
  Tap("Read");
  Frames(400);
  HandbillWindow::singleton->Close();
  Frames(5);
  // One handbill is all that a page takes: the button for more is gone.
  EXPECT_FALSE(World::Find("ForMore"));
  // 100 becomes 130 and 200 becomes 260.
  EXPECT_EQ(Window().Reward(0).Reward().count + Window().Reward(2).Reward().count, 130 + 260);
  EXPECT_EQ(Window().Reward(1).Reward().tovarIndex, found);
  // The raised sums only stand on the page; nothing is paid before it is answered.
  EXPECT_EQ(GoldNow(), before);

  // As after a restart: the page opens anew, and knows it.
  Window().MySelf->SetActive(false);
  GoOn();
  EXPECT_EQ(Text(), "Paid");
  TapCross();
  Frames(30);
  EXPECT_EQ(GoldNow(), before + 390);
  TapCross();
  Frames(30);
  // The second page pays its plain 100: the raise belonged to the first alone.
  EXPECT_EQ(GoldNow(), before + 490);
}

// A declined offer ends its script, and EnableQuest may start it again from the beginning. The
// loop declines first and accepts afterwards.
TEST_F(ResultWindow, AnOfferIsDeclinedAndMayBeMadeAgain) {
  NewEvent offer{
      .ID = "a", .NAME = "A", .SCR = {Tell("Offer", Preview), Pay(Gold, 50), Tell("Thanks"), Pay(Gold, 50)}};
  int gold = GoldNow();
  Events::SetAsset({offer});
  for (const char* answer : {"Decline", "Accept"}) {
    Events::Singletone->EnableQuest("a");
    Window().MySelf->SetActive(false);
    GoOn(true);
    EXPECT_EQ(Text(), "Offer");
    // An offer needs a clear answer, so a tap beside it does nothing.
    TapBeside();
    EXPECT_EQ(Text(), "Offer");
    Tap(answer);
    // ENABLE is 0 after declining and 1 after accepting, when the script runs on.
    EXPECT_EQ(Script("a").ENABLE, answer == std::string("Accept"));
  }
  EXPECT_EQ(Text(), "Thanks");
  // Accepting does not pay the 50 that stands behind the offer. The script rests at its thanks,
  // and only reading those brings 50, not 100.
  EXPECT_EQ(GoldNow(), gold);
  TapBeside();
  EXPECT_EQ(GoldNow(), gold + 50);
}

// Each case puts a step behind an answer and checks whether the page names the kingdom that would
// take offence. It is asked twice, once on an offer and once on a question whose first answer
// leads to the script a/1.
TEST_F(ResultWindow, SaysWhomAnAnswerAngersWhileAnotherIsOpen) {
  constexpr int kingdom = 5;
  const std::string name = V_Localization::GetTextLang("fracName" + ToText(kingdom));
  auto isNamed = [&name] {
    Ref<Object> note = World::Find("Note");  // none while there is nothing to note
    return note && note->Get<Label>()->Text().find(name) != name.npos;
  };
  // Stands between the page and the step, so the step is never carried out. The note has to come
  // from looking ahead in the script.
  const CMD rest{.type = WaitForNextScriptStep, .WAIT = true};
  // A lower regard angers, and so do ships or towers of that kingdom that must be beaten. A higher
  // regard does not, nor do ships of any flag, for which the code is -1.
  const struct {
    const char* name;
    CMD step;
    bool angers;
  } cases[] = {
      {"thanks", {.type = ChangeFactionReputation, .DO = true, .param_int = {kingdom, 10}}, false},
      {"a slight", {.type = ChangeFactionReputation, .DO = true, .param_int = {kingdom, -10}}, true},
      {"ships to sink", {.type = IfDoneEnemyDestructions, .IF = true, .param_int = {kingdom, 2}}, true},
      {"any ships", {.type = IfDoneEnemyDestructions, .IF = true, .param_int = {-1, 2}}, false},
      {"towers that bar a place",
       {.type = IfVisitLocationInOpenWorld,
        .WAIT = true,
        .param_int = {0, -1, 6},
        .param_int_extra1 = {kingdom},
        .param_flo = {0, 0, 0}},
       true}};
  for (const auto& [title, step, angers] : cases) {
    SCOPED_TRACE(title);
    Events::SetAsset({{.ID = "a", .NAME = "A", .SCR = {Tell("Offer", Preview), rest, step}}});
    Events::Singletone->EnableQuest("a");
    Window().MySelf->SetActive(false);
    GoOn(true);
    EXPECT_EQ(Text(), "Offer");
    EXPECT_EQ(isNamed(), angers);
    // Ends the offer, so that the question below is not kept waiting by an open page.
    Tap("Decline");

    CMD question{
        .type = ShowChoiceWinMessage, .WAIT = true, .param_str = {"Which?", "a/1", "Left", "", "Right"}};
    question.param_bool = {true, true};
    Run({{.ID = "a", .NAME = "A", .SCR = {question, rest}}, {.ID = "a/1", .NAME = "A", .SCR = {rest, step}}});
    EXPECT_EQ(Text(), "Which?");
    EXPECT_EQ(isNamed(), angers);
    Tap("Decline");
  }
}

// Two slights of 10 add up to -20 behind the name. Where ships have to be sunk as well, the cost
// depends on the fight, and the name stands there without a number.
TEST_F(ResultWindow, SaysHowMuchAnAnswerAngersUnlessAFightDecidesIt) {
  constexpr int kingdom = 5;
  const CMD rest{.type = WaitForNextScriptStep, .WAIT = true},
      slight{.type = ChangeFactionReputation, .DO = true, .param_int = {kingdom, -10}},
      ships{.type = IfDoneEnemyDestructions, .IF = true, .param_int = {kingdom, 2}};
  auto costOf = [](List<CMD> steps) { return FightOffer::CostBehind({.SCR = std::move(steps)}, 0); };
  const std::string name = V_Localization::GetTextLang("fracName" + ToText(kingdom));
  EXPECT_TRUE(costOf({rest, slight, slight}).ends_with(name + " -20"));
  EXPECT_TRUE(costOf({rest, ships, slight}).ends_with(name));
}

// The answer chosen here both lets its own story go on and starts another script. Next must be
// read before Other, and the question must be gone before either.
TEST_F(ResultWindow, AChoiceIsClosedBeforeItsStoryGoesOn) {
  CMD question{
      .type = ShowChoiceWinMessage, .WAIT = true, .param_str = {"Which?", "", "Left", "other", "Right"}};
  question.param_bool = {true, true};
  Run({{.ID = "a", .NAME = "A", .SCR = {question, Tell("Next")}},
       {.ID = "other", .NAME = "B", .SCR = {Tell("Other")}}});
  // Run has started it along with the rest; it must sleep until the answer wakes it.
  Script("other").ENABLE = 0;
  EXPECT_EQ(Text(), "Which?");
  // Neither the back key nor a tap beside the page may answer a question.
  Press(Keys::Escape);
  TapBeside();
  EXPECT_EQ(Text(), "Which?");
  Tap("Decline");
  EXPECT_EQ(Text(), "Next");
  TapBeside();
  EXPECT_EQ(Text(), "Other");
}

// Else the page closes without a word, and what has come of it is found in the journal alone.
TEST_F(ResultWindow, WhatAnAnswerLeadsToIsReadAtOnce) {
  // This step opens no window by itself, so the tests below can tell whether its text is shown to
  // the captain as a page.
  const CMD note{.type = MakeNoteInJournal, .DO = true, .param_str = {"Noted"}},
      rest{.type = WaitForNextScriptStep, .WAIT = true};
  CMD question{
      .type = ShowChoiceWinMessage, .WAIT = true, .param_str = {"Which?", "a/1", "Left", "", "Right"}};
  question.param_bool = {true, false};
  // The texts must come in the order of read, and no page may follow them. A note is shown as a
  // page only if the answer brings no page of its own, and not during a fight.
  const struct {
    const char* name;
    List<CMD> answer;
    bool isInFight;
    List<std::string> read;
  } cases[] = {{"a note", {note, rest}, false, {"Noted"}},
               {"a price, and a note", {Pay(Gold, -1), note, rest}, false, {"Noted"}},
               {"a page behind the note", {note, Tell("Next"), rest}, false, {"Next"}},
               {"a note behind a page", {Tell("Next"), note, rest}, false, {"Next"}},
               {"in a fight", {note, rest}, true, {}}};
  for (const auto& [name, answer, isInFight, read] : cases) {
    SCOPED_TRACE(name);
    Run({{.ID = "a", .NAME = "A", .SCR = {question, rest}}, {.ID = "a/1", .NAME = "A", .SCR = answer}});
    // Started by Run too early; it is the answer's part to start it.
    Script("a/1").ENABLE = 0;
    // His own ship stands in for an enemy, since it only matters that there is one. It is taken
    // away right after the answer, so the fight lasts just for that moment.
    NewControlling::EnemyInAGR = isInFight ? B_Core::MyShip : nullptr;
    Window().AcceptBtnAct();
    NewControlling::EnemyInAGR = nullptr;
    Frames(30);
    for (const std::string& text : read) {
      EXPECT_EQ(Text(), text);
      TapBeside();
      Frames(30);
    }
    EXPECT_EQ(Text(), "");
  }
}

// Whoever presses on and on to leaf through pages must not answer a question by accident. He first
// has to move to an answer himself, and each new question asks for that again.
TEST_F(ResultWindow, WhoeverLeafsOnAnswersNoQuestion) {
  for (bool isBrief : {false, true})
    for (bool byPad : {false, true}) {
      SCOPED_TRACE(std::string(isBrief ? "briefly" : "on a page") + (byPad ? " by pad" : " by keys"));
      // A single press is followed by 60 frames, as from someone who reads. Several come 12 frames
      // apart, as from someone who leafs on.
      auto press = [byPad](int key, int button, int times = 1) {
        for (int i = 0; i < times; ++i, Frames(times > 1 ? 12 : 60)) byPad ? PressOnPad(button) : Press(key);
      };
      // The second answer starts the script named by left, or none if that is empty; the first
      // just lets the story go on.
      auto ask = [isBrief](const char* left) {
        CMD question{.type = isBrief ? ShowChoiceWindow : ShowChoiceWinMessage,
                     .WAIT = true,
                     .param_str = {"Which?", "", "Right", left, "Left", "", ""}};
        question.param_bool = {true, true, false};
        return question;
      };
      auto keysShown = [] {
        int count = 0;
        for (const KeyHint& hint : World::All<KeyHint>())
          count += hint.isAnswers && hint.Cap->IsActiveInHierarchy();
        return count;
      };
      Run({{.ID = "a", .NAME = "A", .SCR = {Tell("First"), ask("b"), ask("")}}, {.ID = "b", .NAME = "B"}});
      Script("b").ENABLE = 0;
      Frames(60);
      press(Keys::Return, Pad::South);
      EXPECT_EQ(keysShown(), 2) << "he sees at once that he is asked";
      // Five quick presses leave the script at its question and only change the hints, from two to
      // one.
      press(Keys::Return, Pad::South, 5);
      EXPECT_EQ(Script("a").EXE, 1);
      EXPECT_EQ(keysShown(), 1) << "and then what takes the answer that is framed";
      press(Keys::Left, Pad::Negative(Pad::CrossX));
      // The first of these takes the answer that was stepped to. The other four fall on the next
      // question, which must still stand unanswered at step 2.
      press(Keys::Return, Pad::South, 5);
      EXPECT_EQ(Script("a").EXE, 2) << "the next question waits for a step of its own";
      EXPECT_EQ(Script("b").ENABLE, 1);
      press(Keys::Right, Pad::Positive(Pad::CrossX));
      press(Keys::Return, Pad::South);
      // No step follows the last question, so answering it ends the script.
      EXPECT_EQ(Script("a").ENABLE, 0);
    }
}

// Pages shown from elsewhere queue up behind the story that is already open. Each keeps its own
// action, so closing them in turn writes "12", in that order and once each.
TEST_F(ResultWindow, PagesWaitTheirTurnAndKeepTheirActions) {
  std::string closed;
  auto show = [&](const std::string& text) {
    Window().ShowTutorialTextWindowMobile(
        {.text = text, .callback = {Window(), [&closed, text] { closed += text; }}});
  };
  Run({{.ID = "a", .NAME = "A", .SCR = {Tell("Story"), Pay(Gold, 10)}}});
  show("1");
  show("2");
  EXPECT_EQ(Text(), "Story");
  for (const char* next : {"1", "2", ""}) {
    Frames(30);
    Press(Keys::Escape);
    EXPECT_EQ(Text(), next);
  }
  EXPECT_EQ(closed, "12");
  // A back button left behind would swallow the next press of the back key.
  EXPECT_FALSE(ConfigPanel::Singleton->AnyBackButtonsActive());
}

// There is nothing to tell about gold, so a tap on it closes the page like one beside it. A tap on
// goods leaves the page open.
TEST_F(ResultWindow, ATapOnGoldGoesOnAndOneOnGoodsTellsOfThem) {
  const int rum = TowarListLoad::singletone->GetTypeByID("Rum");
  for (int reward : {Gold, rum}) {
    Window().ShowTutorialTextWindowMobile({.text = "ok", .tovarTypes = {reward}, .tovarCount = {150}});
    Frames(UntilHint);
    Tap("rewards_0");
    EXPECT_EQ(Now::Result(), reward == rum);
  }
}

// As much as a page can hold, in every language.
TEST_F(ResultWindow, NothingIsCut) {
  List<CMD> steps = {Tell("credits")};
  // Gold and seven kinds of goods with large counts, so that the row of rewards is as long as the
  // text above it.
  for (int goods : {Gold, 25, 28, 44, 59, 305, 314, 326}) steps.push_back(Pay(goods, 1234));
  for (bool mayDecline : {false, true})
    for (Vec2 size : {Vec2{1280, 720}, Vec2{2340, 1080}})
      for (int language = 0; language < LanguageCount; ++language) {
        SCOPED_TRACE("width " + std::to_string(size.x) + ", language " + std::to_string(language));
        Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
        V_Localization::SetLang(static_cast<GameLanguage>(language));
        Events::SetAsset({{.ID = "a", .NAME = "terms_of_use_title", .SCR = steps}});
        // Started by hand and not through Run, which cannot ask for a page that may be declined.
        Script("a").ENABLE = 1;
        GoOn(mayDecline);
        Frames(90);
        Rect page = UiRect::Of(Page())->PixelArea();
        EXPECT_TRUE(page.min.y > 0 && page.Max().y < size.y);
        // Even with so many rewards, enough height must be left to read and scroll the text.
        EXPECT_GT(UiRect::Of(*Page().Child("Content/Scroll"))->Height(), 100);
        EXPECT_TRUE(World::Find("more"));
        for (Label& label : World::All<Label>()) {
          // Labels of other windows are found as well and have nothing to do with this page.
          if (!label.Owner().IsBelow(*Window().MySelf)) continue;
          // One unit is allowed for rounding.
          EXPECT_LE(label.Block().size.y, label.Rectangle().Height() + 1) << label.Text();
          EXPECT_LE(label.Block().size.x, label.Rectangle().Width() + 1) << label.Text();
        }
        // The shorter side counts, so a button that is wide but flat fails too.
        for (const Ref<Button>& button : Page().GetAllBelow<Button>())
          EXPECT_GE(std::min(button->Rectangle().Width(), button->Rectangle().Height()), 44)
              << button->Owner().Name();
        Window().AcceptBtnAct();
      }
}

// The store opens behind the last page only, and only if that script has paid out the gun and the
// store takes money. Each of the two conditions is missing once before both are met.
TEST_F(ResultWindow, LeadsToTheStoreBehindTheGunThatItSellsIfItCharges) {
  int gun = TowarListLoad::singletone->GetTypeByID(TowarListLoad::ID_ExperimentalCannon);
  // Gives the goods between two pages, so that the check after the first shows that the store does
  // not cut the reading short.
  auto readOf = [](int goods) {
    Run({{.ID = "a", .NAME = "A", .SCR = {Tell("First"), Pay(goods, 1), Tell("Second")}}});
    TapCross();
    Frames(30);
    EXPECT_FALSE(ShopDialogNew::IsShopActive()) << "he has more to read";
    TapCross();
    Frames(30);
    return ShopDialogNew::IsShopActive();
  };
  EXPECT_FALSE(readOf(gun));
  List<Store::Order> orders;
  // From here on a paying store stands behind the purchaser, so that the same gun now leads to it.
  Purchaser::Instance->GoTo(std::make_unique<PaidStore>(orders));
  EXPECT_FALSE(readOf(Gold));
  EXPECT_TRUE(readOf(gun));
}
