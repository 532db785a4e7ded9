/*
 * Checks that offers of fights and loot can be hidden and brought back, and that the map's key
 * takes them. The fixture puts plain objects in place of the three bars, and `Shown` turns what is
 * visible into four letters: "FF-L" means two bars, no third, and loot.
 */
#include "engine/base/text.h"
#include "game/control/new_controlling.h"
#include "game/events/events.h"
#include "game/ui/hud/fight_bar_pickup_hider_ui.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "game/world/point_on_map.h"
#include "tests/game_test.h"

namespace {

class Offers : public GameTest {
 protected:
  Offers() {
    atSea = true;
    Start();
    Frames(5);
    for (int i = 0; i < 3; ++i) Bar(i) = Object::Create("Offer");
    Bar(2)->SetActive(false);
    Events::FightBAR_cnt = 2;
    NewControlling::AnyLootAround = true;
    Frames(1);
  }

  static Ref<Object>& Bar(int i) { return Events::Singletone->FightBAR[i]; }
  static std::string Shown() {
    std::string shown;
    for (int i = 0; i < 3; ++i) shown += Bar(i)->IsActive() ? 'F' : '-';
    return shown + (NEW_UI_aditional::singletne->UI_fight_pickup->IsActive() ? 'L' : '-');
  }
};

}  // namespace

TEST_F(Offers, ComeBackHoweverOftenTheyWereHidden) {
  EXPECT_EQ(Shown(), "FF-L");
  FightBarPickupHiderUI::Hide();
  EXPECT_EQ(Shown(), "----");
  // A bar that appears while all are hidden must be hidden by the second call and yet return with
  // the others.
  Bar(2)->SetActive(true);
  FightBarPickupHiderUI::Hide();
  Frames(2);
  EXPECT_EQ(Shown(), "----");
  FightBarPickupHiderUI::Show();
  Frames(1);
  EXPECT_EQ(Shown(), "FFFL");
}

TEST_F(Offers, ThatAreWithdrawnMeanwhileStayAway) {
  FightBarPickupHiderUI::Hide();
  Events::Singletone->DisableAllFightBars();
  NewControlling::AnyLootAround = false;
  FightBarPickupHiderUI::Show();
  Frames(1);
  EXPECT_EQ(Shown(), "----");
}

TEST_F(Offers, AreTakenByTheMapsKeyUnlessTheyAreWithFriendsOrThePlayerStandsAtAPlace) {
  std::string taken;
  for (int i = 0; i < 3; ++i)
    Events::Singletone->FightBAR_Delegate[i] = {Bar(i), [&, i] { taken += ToText(i); }};
  Events::Singletone->FightBAR_isWithFriends[0] = true;
  auto press = [] { NEW_UI_aditional::singletne->Ship_Map_TimeGoStop_nodelegat(); };

  Ref<PointOnMap> place = Object::Create("Town")->Add<PointOnMap>();
  place->ClickHighlight = Object::Create("Highlight", place->Owner());
  press();
  // Nothing was taken: the lit highlight means that he stands at a place.
  EXPECT_EQ(taken + Shown(), "FF-L");
  place->ClickHighlight->SetActive(false);
  press();
  // Bar 0 is with friends and is passed over, so bar 1 is taken.
  EXPECT_EQ(taken + Shown(), "1---L");

  Bar(0)->SetActive(true);
  Events::FightBAR_cnt = 1;
  press();
  // The "1" is from before; the friends' bar is put away untaken.
  EXPECT_EQ(taken + Shown(), "1---L");
}
