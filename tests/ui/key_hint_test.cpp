/*
 * Checks that the cap beside a button names the key or pad button that works it now. The tests
 * press keys, pad and screen or change the key settings, let frames pass so that the hints can
 * follow, and read the caps. The last test takes up a town's offer by key and by pad.
 */
#include "game/ui/hud/key_hint.h"

#include "engine/input/keys.h"
#include "engine/input/pad.h"
#include "engine/interface/graphic.h"
#include "engine/scene/world.h"
#include "game/control/offer.h"
#include "game/events/events.h"
#include "game/events/town_offer.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ui/hud_panels.h"
#include "tests/control/helm_test.h"

namespace {

class KeyHints : public HelmTest {
 protected:
  // What the cap beside that button says; "-" when there is none.
  static std::string CapOf(const char* button) {
    const KeyHint& hint = *World::Find(button)->GetBelow<KeyHint>();
    return hint.Cap->IsActive() ? hint.Letters->Text() : "-";
  }
};

TEST_F(KeyHints, FollowWhatThePlayerHasLastPressed) {
  Frames(2);
  EXPECT_EQ(CapOf("MoreSail"), "W");
  EXPECT_EQ(CapOf("ToggleSails"), "-");

  PressOnPad(Pad::East);
  EXPECT_EQ(CapOf("MoreSail"), "-");
  EXPECT_EQ(CapOf("ToggleSails"), "LT");

  // A finger needs neither letters nor pad buttons, so both caps go.
  InputFeed::Finger(0, Touch::Phase::Began, {600, 700});
  InputFeed::Finger(0, Touch::Phase::Ended, {600, 700});
  Frames(2);
  EXPECT_EQ(CapOf("MoreSail"), "-");
  EXPECT_EQ(CapOf("ToggleSails"), "-");

  // The mouse moves a finger too.
  Click({600, 700});
  EXPECT_EQ(CapOf("MoreSail"), "W");
}

TEST_F(KeyHints, FollowTheSettings) {
  const CommandRule& rule = Commands::RuleOf(Command::MoreSail);
  List<int>& keys = SavesManager::Instance->Settings().keys;
  // With its first slot cleared, the command shows the key of its other slot. The list is a
  // reference, so these writes go straight into the settings.
  keys[rule.slot] = 0;
  keys[rule.otherSlot] = Keys::LeftControl;
  Frames(2);
  EXPECT_EQ(CapOf("MoreSail"), "Ctrl");
  V_Localization::SetLang(GameLanguage::German);
  Frames(1);
  EXPECT_EQ(CapOf("MoreSail"), "Strg");
  // A code that belongs to no key gives no cap at all.
  keys[rule.otherSlot] = 9999;
  Frames(1);
  EXPECT_EQ(CapOf("MoreSail"), "-");

  EXPECT_EQ(CapOf("ToHold"), "H");
  // The same key now stands for two commands, and the cap stays only with the one that gets it.
  keys[rule.slot] = 'h';
  Frames(1);
  EXPECT_EQ(CapOf("ToHold"), "-") << "it sets sail now";
}

TEST_F(KeyHints, NewsOfAHarbourAreTakenUpAtOnceByTheirKeyButByNoPressMeantForTheSea) {
  std::shared_ptr<NewEvent> town = Events::NewEventsList()[Events::GetEventIndex("Mothers_CAP")];
  Events::townState = {.isIn = true, .event = town, .step = 0, .faction = 8, .saveIndex = town->SaveIndex};
  std::string by;
  for (bool isPad : {true, false}) {
    // Each pass captures its own isPad by value, so the text tells which press ran the task; a pad
    // press that took the offer would leave "pad" in front.
    TownOffer::task = {Helm(), [&by, isPad] { by += isPad ? "pad" : "key"; }};
    Frames(2);
    HudPanels::Instance->UI_town->Get<Offer>()->Renew();
    isPad ? PressOnPad(Pad::West) : Press('r');
  }
  EXPECT_EQ(by, "key");
}

}  // namespace
