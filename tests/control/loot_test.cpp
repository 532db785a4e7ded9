/*
 * Drops chests and goods beside the player's ship and checks what reaches his purse and hold, when
 * the button to gather them is offered, and when he is asked to read a handbill for more. Put()
 * places the pickup, frames let the ship sail through it or PickUP() fetches it, and Gold() and
 * InHold() give the result. Sailing through pays in full, the button only seven tenths. What does
 * not fit stays in the water, so the mass and the free stacks are prepared with care before each
 * such test.
 */
#include <climits>
#include <functional>

#include "engine/data/preferences.h"
#include "game/catalogue/loot.h"
#include "game/catalogue/towar_list_load.h"
#include "game/control/double_reward_dialog.h"
#include "game/outfit/config_panel.h"
#include "game/services/vandrelok_properties.h"
#include "game/ships/pick_up.h"
#include "game/ships/ship_state.h"
#include "game/store/ads/handbill_window.h"
#include "game/store/ads/handbills.h"
#include "game/ui/hud/new_ui_aditional.h"
#include "tests/control/helm_test.h"

namespace {

class LootAtSea : public HelmTest {
 protected:
  // The distance at which a pickup comes aboard by itself lies between these two. Far needs the
  // button.
  static constexpr float Near = 1.4f, Far = 1.6f;

  LootAtSea() {
    Profile().piastresAmount = 0;
    // At this difficulty a chest pays just what it holds, which leaves plain numbers for the other
    // tests.
    Settings().difficulty = 1.4f;
  }

  static Ref<Object> Put(int type, int count, float distance, bool byLocation = false) {
    B_Core::MySelf->Put_PickUp(Mine().Owner().Position() + Right * distance, type, count, byLocation, {});
    // The new pickup is the last in the list, so it has to be fetched before anything else is put
    // down.
    return PickUp::lst_go.back();
  }
  static void Pass() { Frames(32); }
  static int Gold() { return Profile().piastresAmount; }
  static int Goods(std::string_view id) { return TowarListLoad::singletone->GetTypeByID(id); }
  static int InHold(std::string_view id) { return Profile().GetTowarCountUNIVERSAL(id, 0); }
  static bool IsOffered() { return NEW_UI_aditional::singletne->UI_fight_pickup->IsActive(); }
  static bool AsksForReading() { return DoubleRewardDialog::singleton->IsOpened(); }
  // After this he has read a handbill, or has put it away.
  static void Read(bool toItsEnd) {
    DoubleRewardDialog::singleton->OnAcceptClicked();
    // 400 frames see the handbill to its end, 60 do not, and closing it then earns nothing.
    Frames(toItsEnd ? 400 : 60);
    HandbillWindow::singleton->Close();
    Frames(3);
  }
};

}  // namespace

TEST_F(LootAtSea, PaysAChestByDifficultyAndByHowItIsTaken) {
  const struct {
    float difficulty;
    int type, count, sailedThrough, gathered;
  } chests[] = {{0.6f, Loot::PiastresChest, 10, 15, 10},
                {0.6f, Loot::GoldChest, 10, 195, 130},
                {1, Loot::PiastresChest, 8, 10, 7},
                {1.4f, Loot::PiastresChest, 8, 8, 6},
                {1, -3, 8, 0, 0},
                {0.6f, Loot::GoldChest, INT_MAX, INT_MAX, INT_MAX}};
  for (auto [difficulty, type, count, sailedThrough, gathered] : chests) {
    Settings().difficulty = difficulty;
    Profile().piastresAmount = 0;
    Put(type, count, Near);
    Pass();
    EXPECT_EQ(Gold(), sailedThrough);

    Profile().piastresAmount = 0;
    Put(type, count, Far);
    Pass();
    Helm().PickUP();
    // A second press straight after the first must not pay again.
    Helm().PickUP();
    Pass();
    EXPECT_EQ(Gold(), gathered);
    EXPECT_TRUE(PickUp::lst_go.empty());
  }
}

TEST_F(LootAtSea, YieldsHalfAsMuchAgainWhileRobbersAreAbout) {
  using Constants = VandrelokProperties;
  Constants::liveopsEventStart = "1.5.2030 8:0:0";
  Constants::liveopsEventEnd = "5.5.2030 8:0:0";
  // Only the first kind of event adds a half: 7 become 10.5 and so 10. The second kind leaves 7.
  for (auto [event, gold] : {std::pair{1, 10}, {2, 7}}) {
    Constants::liveopsEventType = event;
    Profile().piastresAmount = 0;
    Put(Loot::PiastresChest, 7, Near);
    Pass();
    EXPECT_EQ(Gold(), gold);
  }
}

TEST_F(LootAtSea, TheButtonShowsWhileThereIsPeaceAndTheMapKeyPressesIt) {
  Put(Goods("Goods01"), 10, 30);
  Pass();
  EXPECT_TRUE(IsOffered());
  NewControlling::zoom = true;
  Frames(1);
  EXPECT_FALSE(IsOffered());
  NewControlling::zoom = false;
  // A press soon after the button has come back would be ignored.
  Frames(90);
  Press(Settings().keys[Commands::RuleOf(Command::Map).slot]);
  EXPECT_FALSE(IsOffered());
  // Restarts without waiting, so the goods must be booked and saved by the press itself. 7 of the
  // 10 are his.
  Restart();
  EXPECT_EQ(InHold("Goods01"), 7);
}

TEST_F(LootAtSea, NothingComesAboardThatWouldKeepHerFromSailing) {
  const Tovar& coffee = TowarListLoad::singletone->Tovars[Goods("Goods01")];
  // What still fits by weight, rounded down: 50 free and 2 for each make 25, and of the 30 afloat
  // 5 are refused.
  int room = (100 * ConfigPanel::__TrumExtension - ConfigPanel::__Mass) / coffee._Mass;
  Put(Goods("Goods01"), room + 5, Near);
  Ref<Object> more = Put(Goods("Goods01"), 1, Near);
  Frames(90);
  EXPECT_EQ(InHold("Goods01"), room);
  EXPECT_TRUE(more);
  ConfigPanel::CalculateShipParametrs(false, true);
  // Calculated anew with the cargo, she can still sail.
  EXPECT_GT(ConfigPanel::GRUZOPODJOMmul, 0);
}

TEST_F(LootAtSea, WhatFoundNoRoomIsOfferedAgainOnceThereIsSome) {
  const Tovar &coffee = TowarListLoad::singletone->Tovars[Goods("Goods01")],
              &sugar = TowarListLoad::singletone->Tovars[Goods("Goods02")];
  // Leaves room for two of the coffee and fills the rest with sugar. The mass is only right after
  // CalculateShipParametrs(), hence the call after each change.
  const int room = 100 * ConfigPanel::__TrumExtension - ConfigPanel::__Mass - 2 * coffee._Mass;
  Profile().AddTovarUNIVERSAL(sugar._SysIndex, room / sugar._Mass, 0, false, false);
  ConfigPanel::CalculateShipParametrs(false, true);
  Put(coffee._SysIndex, 10, 30);
  Pass();
  Helm().PickUP();
  Pass();
  EXPECT_EQ(InHold("Goods01"), 2);
  EXPECT_FALSE(IsOffered());
  Profile().DecTowarUNIVERSAL(sugar._SysIndex, room / sugar._Mass, 0);
  ConfigPanel::CalculateShipParametrs(false, true);
  Pass();
  EXPECT_TRUE(IsOffered());
  Helm().PickUP();
  Pass();
  // His share stays 7 of the 10 over both attempts: 2 before and 5 now, not seven tenths of the
  // remainder.
  EXPECT_EQ(InHold("Goods01"), 7);
}

TEST_F(LootAtSea, ATriggerThatWasMeantForTheGunsGathersNothing) {
  constexpr int fireAndGather = 13;
  int trigger = Settings().gamepadMap[fireAndGather];
  Put(Goods("Goods01"), 10, 30);
  while (!IsOffered()) Frames(1);
  // Pressed as soon as the offer appears, the trigger is still taken as meant for the guns.
  PressOnPad(trigger);
  EXPECT_TRUE(IsOffered());
  Frames(90);
  PressOnPad(trigger);
  EXPECT_FALSE(IsOffered());
}

TEST_F(LootAtSea, WhatALocationHidesHasToBeSailedToAndIsPaidInFull) {
  Ref<Object> hidden = Put(Loot::PiastresChest, 1000, Far, true), lost = Put(0, 1, 120, true);
  Pass();
  EXPECT_FALSE(IsOffered());
  Put(Loot::PiastresChest, 100, Near, true);
  // The button must not reach the hidden chest. It would have added to the 100 that the near one
  // pays.
  Helm().PickUP();
  Frames(90);
  EXPECT_EQ(Gold(), 100);
  EXPECT_TRUE(hidden && !lost);
}

TEST_F(LootAtSea, WhatAFullHoldRefusesStaysAfloat) {
  Profile().AddTovarUNIVERSAL(Goods("Flag_10"), 1, 0, false, false);
  for (int stack = 0; stack < Profile().StackCount(); ++stack) {
    // Fills each free stack with a single piece kept at place 1, so the hold has weight to spare
    // but no stack for anything new.
    if (Profile().itemCount[stack] != 0) continue;
    Profile().itemProduct[stack] = Goods("Goods02");
    Profile().itemWhere[stack] = 1;
    Profile().itemCount[stack] = 1;
  }
  Ref<Object> crate = Put(Goods("Goods01"), 10, Near), secondFlag = Put(Goods("Flag_10"), 1, Near);
  Frames(90);
  // The crate waits for room, whereas a second flag of the same kind is gone and does not wait.
  EXPECT_TRUE(crate && !secondFlag && IsOffered());

  Helm().PickUP();
  Frames(90);
  EXPECT_TRUE(crate && !IsOffered()) << "pressing again would bring nothing";

  // Frees exactly one stack. The press works again although the button is not being offered at
  // that moment.
  Profile().DecTowarUNIVERSAL(Goods("Goods02"), 1, 1);
  Helm().PickUP();
  Frames(1);
  EXPECT_EQ(InHold("Goods01"), 7);
}

TEST_F(LootAtSea, AHandbillBringsItsGoldOnceMoreWhateverHappensMeanwhile) {
  // Seven tenths of the 300 in the chest.
  constexpr int gathered = 210;
  const struct {
    const char* what;
    std::function<void()> happens;
    int gold;
  } cases[] = {{"he reads it", [] { Read(true); }, 2 * gathered},
               {"the game ends while he is asked", [this] { Restart(); }, gathered},
               {"the game ends while he reads",
                [this] {
                  DoubleRewardDialog::singleton->OnAcceptClicked();
                  Frames(60);
                  Restart();
                },
                gathered},
               {"his ship is lost while he reads",
                [] {
                  DoubleRewardDialog::singleton->OnAcceptClicked();
                  Frames(60);
                  Mine().case_HP = 0;
                  // With the 60 frames before, this makes the 400 of a handbill read to its end,
                  // so the loss of the ship does not cost him the gold.
                  Frames(340);
                  HandbillWindow::singleton->Close();
                  Frames(3);
                },
                2 * gathered},
               {"he leaves it", [] { Read(false); }, gathered},
               {"he declines", [] { DoubleRewardDialog::singleton->Close(); }, gathered}};
  for (const auto& [what, happens, gold] : cases) {
    SCOPED_TRACE(what);
    Restart();
    Profile().piastresAmount = 0;
    // A refusal is remembered, and without this the cases after one might not be asked at all.
    Profile().advertisements.declinedPlaces = 0;
    Handbills::BringOne();
    Put(Loot::PiastresChest, 300, Far);
    Helm().PickUP();
    Frames(3);
    ASSERT_TRUE(AsksForReading());
    EXPECT_EQ(Gold(), gathered) << "it is his before he is asked";
    happens();
    EXPECT_EQ(Gold(), gold);
  }
}

TEST_F(LootAtSea, NobodyAsksInALessonOrForAFewCoins) {
  Handbills::BringOne();
  // 70 pieces are too few to ask for. The second chest would be enough, so there it is the lesson
  // that prevents the question.
  Put(Loot::PiastresChest, 100, Far);
  Helm().PickUP();
  Frames(3);
  EXPECT_FALSE(AsksForReading());
  Preferences::SetText("_current_academy_quest", "t_quest_1");
  Put(Loot::PiastresChest, 1000, Far);
  Helm().PickUP();
  Frames(3);
  EXPECT_FALSE(AsksForReading());
  EXPECT_EQ(Gold(), 70 + 700);
}
