/*
 * Checks what Now says of the present moment, and which input is still obeyed while a window lies
 * in front. Both halves are driven by tables: a row switches one situation on, the loop compares
 * the result, and the row switches it off again, since all rows share one running game. The first
 * half joins the answers of Now into a string; the second feeds real keys, fingers and wheel turns
 * and looks at what they changed.
 */
#include "game/core/now.h"

#include "engine/interface/control.h"
#include "game/core/v_core.h"
#include "game/events/m_event_result_win.h"
#include "game/online/v_network.h"
#include "game/outfit/config_panel.h"
#include "game/ships/monsters/colossus_attack.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/ui/menu/v_menu.h"
#include "game/ui/v_message.h"
#include "game/world/new_global_map.h"
#include "tests/control/helm_test.h"

namespace {

using enum Touch::Phase;
using NowAtSea = HelmTest;

NEW_UI_aditional& Hud() { return *NEW_UI_aditional::singletne; }
ConfigPanel& Outfit() { return *ConfigPanel::Singleton; }

// The words come out in the order of the table, parted by single blanks. An expected string must
// keep that order, so a new entry in the middle changes where its word belongs.
std::string WhatHolds() {
  const std::pair<const char*, bool (*)()> words[] = {
      {"map", Now::Map},
      {"settled", Now::Settled},
      {"clear", Now::Clear},
      {"combat", Now::Combat},
      {"fight", Now::Fight},
      {"boarding", Now::Boarding},
      {"defeated", Now::Defeated},
      {"zoom", Now::Zoom},
      {"tournament", Now::Tournament},
      {"spectator", Now::Spectator},
      {"journal", Now::Journal},
      {"result", Now::Result},
      {"prize", Now::BoardingResult},
      {"offer", Now::Offer},
      {"back", Now::Back},
      {"mobile", Now::BackMobile},
  };
  std::string all;
  for (auto [word, holds] : words)
    if (holds()) all += (all.empty() ? "" : " ") + std::string(word);
  return all;
}

// The player's own ship stands in for the enemy; for these answers it is enough that the reference
// is not null.
void MeetEnemy(bool on) { NewControlling::EnemyInAGR = on ? B_Core::MyShip : nullptr; }
// Both flags move together. When MapTargetShowed alone is set the two disagree, and that is the
// row below in which "settled" is missing.
void GoToMap(bool on) { NewGlobalMap::MapShowed = NewGlobalMap::MapTargetShowed = on; }

}  // namespace

// Runs without the fixture, so there is no game set up behind the questions. They must answer even
// so, and the two that hold are those that speak of something being absent.
TEST(Now, AnswersWhereThereIsNothing) { EXPECT_EQ(WhatHolds(), "settled clear"); }

TEST_F(NowAtSea, TellsTheTruthOfThisMomentAndThePanelOfTheGunsFollows) {
  // The offer's slot is filled by hand and starts hidden, or the word "offer" would stand in every
  // row.
  Hud().UI_slot_predlog = Object::Create("Offer");
  Hud().UI_slot_predlog->SetActive(false);
  // Combat has more than one source: without an enemy it ends, but an AttackCount of 1 brings it
  // back. Fight is narrower: a boarding, a defeat, a hidden panel or the role of a spectator ends
  // it while combat goes on. An open journal counts as "back" too.
  const struct {
    void (*set)(bool);
    std::string words;  // beside an enemy
  } situations[] = {
      {[](bool) {}, "settled clear combat fight"},
      {[](bool on) { MeetEnemy(!on); }, "settled clear"},
      {[](bool on) { MeetEnemy(!on), ColossusAttack::AttackCount = on; }, "settled clear combat fight"},
      {[](bool on) { Hud().hideFight = on; }, "settled clear combat"},
      {[](bool on) { NewGlobalMap::MapTargetShowed = on; }, "clear combat fight"},
      {GoToMap, "map settled clear"},
      {[](bool on) { Mine().UnderAbordage = on ? B_Core::MyShip : nullptr; },
       "settled clear combat boarding"},
      {[](bool on) { Mine().DEFEATED = on; }, "settled clear combat defeated"},
      {[](bool on) { NewControlling::zoom = on; }, "settled clear combat fight zoom"},
      {[](bool on) { V_Network::TournamentMode = on; }, "settled clear combat fight tournament"},
      {[](bool on) { V_Network::TournamentSpectator = on; }, "settled clear combat spectator"},
      {[](bool on) { M_Event_ResultWin::singletone->MySelf->SetActive(on); },
       "settled clear combat fight result"},
      {[](bool on) { Helm().BoardingResult->SetActive(on); }, "settled clear combat fight prize"},
      {[](bool on) { Hud().UI_slot_predlog->SetActive(on); }, "settled clear combat fight offer"},
      {[](bool on) { Outfit().BackBtn->SetActive(on); }, "settled clear combat fight back"},
      {[](bool on) { Outfit().BackBtnMobile->Owner().SetActive(on); }, "settled clear combat fight mobile"},
      {[](bool on) { Hud().UI_Journal->SetActive(on); }, "settled clear combat fight journal back"},
  };
  for (const auto& [set, words] : situations) {
    // An enemy is there before each row is set, so a row without "combat" has lost it by its own
    // doing.
    MeetEnemy(true);
    set(true);
    EXPECT_EQ(WhatHolds(), words);
    // Taken before the frame, because the panel is brought up to date within it and must then
    // agree with this answer.
    bool isFight = Now::Fight();
    Frames(1);
    EXPECT_EQ(Hud().UI_fight->IsActive(), isFight) << words;
    set(false);
  }
}

// ---- what lies in front

namespace {

// Holds the probes, which try an input and report whether it had an effect. Each starts from a
// known value or compares with the one before, and undoes what would disturb the next. The
// constructor turns off two settings by which a mere touch on the sea could do something of its
// own.
class BehindWindows : public HelmTest {
 protected:
  BehindWindows() {
    Settings().clickToSwim = false;
    V_camera::CurCamera->Zoom_By_Doubletap_or_Click = false;
  }

  static float& Zoom() { return V_camera::CurCamera->Zoom; }

  // Sails, a pause and the free camera.
  static std::string KeysObeyed() {
    // A letter is added for each key that worked, so "wbc" means all three and an empty string
    // none.
    std::string keys;
    // From a standstill any sail set by the key shows as a speed above zero.
    Mine().Ship_TargetSpeed = 0;
    Press('w');
    if (Mine().Ship_TargetSpeed > 0) keys += 'w';
    bool before = V_Core::Pause;
    Press('b');
    // The exchange compares and puts the old pause back in one step, so the game is not left
    // standing for the probes that follow.
    if (std::exchange(V_Core::Pause, before) != before) keys += 'b';
    Press('c');
    // The toggle below would switch the free camera on if the key had not done so, hence the early
    // return.
    if (!V_camera::FreeCameraMode) return keys;
    V_camera::ToggleFreeCamera();
    return keys + 'c';
  }
  static bool TurnsByFinger() {
    float before = V_camera::CurCamera->Rot_Z;
    // The finger moves 200 pixels and is lifted where it stopped. A turn of 5 degrees or less does
    // not count as obeying.
    for (Touch::Phase phase : {Began, Moved, Ended}) {
      InputFeed::Finger(1, phase, Sea + (phase == Began ? Vec2{} : Vec2{200, 0}));
      Frames(2);
    }
    return std::abs(SignedDegrees(V_camera::CurCamera->Rot_Z - before)) > 5;
  }
  static bool ZoomsByWheel() {
    Zoom() = 3;
    InputFeed::Wheel(1);
    Frames(1);
    return Zoom() != 3;
  }
  // The fingers spread from 200 to 300 pixels apart. The zoom is read before they are lifted, and
  // both are lifted whatever the result, or the next probe would start with touches still down.
  static bool ZoomsByPinch() {
    Zoom() = 3;
    InputFeed::Finger(1, Began, Sea);
    InputFeed::Finger(2, Began, Sea + Vec2{200, 0});
    Frames(1);
    InputFeed::Finger(2, Moved, Sea + Vec2{300, 0});
    Frames(1);
    bool zooms = Zoom() != 3;
    InputFeed::Finger(1, Ended, Sea);
    InputFeed::Finger(2, Ended, Sea + Vec2{300, 0});
    Frames(2);
    return zooms;
  }
  // A window that has stopped the game itself needs no other sign of it.
  static bool OffersToGoOn() {
    // The game is paused for one frame, in which the Resume button may appear. The old pause is
    // restored before the button is read; no further frame runs, so it still shows what that one
    // decided.
    bool before = std::exchange(V_Core::Pause, true);
    Frames(1);
    V_Core::Pause = before;
    return Hud().Owner().Child("BASE_PANEL_UP/Resume")->IsActive();
  }

  static constexpr Vec2 Sea{700, 500};  // above the question of a boarding
};

}  // namespace

TEST_F(BehindWindows, OnlyThatIsPossibleWhichTheyLeave) {
  const struct {
    const char* what;
    void (*open)(bool);
    // Flags left out of a row are false. The menu's row therefore expects that no key, drag, wheel
    // or pinch works and that Resume is not offered.
    bool orders, camera, zoom, time;
  } windows[] = {
      {"nothing", [](bool) {}, true, true, true, true},
      {"a message",
       [](bool on) {
         on ? (void)V_Message::ShowMessage("ok", "yes", "no") : V_Message::singletone->Close();
       }},
      {"the menu", [](bool on) { V_Menu::singletone->Menu->SetActive(on); }},
      {"a script's window", [](bool on) { M_Event_ResultWin::singletone->MySelf->SetActive(on); }},
      {"the journal", [](bool on) { Hud().UI_Journal->SetActive(on); }},
      {"the hold", [](bool on) { Hud().UI_Hold_Window->SetActive(on); }},
      {"a screen of the outfit",
       [](bool on) { Outfit().BackBtn->SetActive(on), Outfit().SetBackBtnInteractableMobile(!on); }, false,
       false, true},
      {"a prize", [](bool on) { Helm().BoardingResult->SetActive(on); }, false, true, true, true},
  };
  for (const auto& [what, open, orders, camera, zoom, time] : windows) {
    SCOPED_TRACE(what);
    open(true);
    Frames(1);
    EXPECT_EQ(KeysObeyed(), orders ? "wbc" : "");
    EXPECT_EQ(TurnsByFinger(), camera);
    EXPECT_EQ(ZoomsByWheel(), zoom);
    // The sheet behind a screen keeps fingers off the sea.
    EXPECT_EQ(ZoomsByPinch(), zoom && camera);
    EXPECT_EQ(OffersToGoOn(), time);
    open(false);
    // The window needs time to go, or the next row would be tried behind two of them.
    Frames(2);
  }
}
