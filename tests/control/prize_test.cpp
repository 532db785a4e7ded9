/*
 * Checks what the player gains or loses when a boarding is over: plunder, repair, recruits, or the
 * beaten ship herself. Board stages the whole fight in a few frames and leaves the question open;
 * a test then gives one answer through the helm, and GoOn takes the captain back to sea. The
 * results are read from the profile's gold, hold and statistics and from the two ships, so a test
 * that boards twice has to leave the boarding and clear the ships in between.
 */
#include "engine/interface/graphic.h"
#include "game/catalogue/towar_list_load.h"
#include "game/crew/team_managment_new.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/skeleton.h"
#include "game/save/sea_pay.h"
#include "game/ships/buoyancy.h"
#include "game/ships/pick_up.h"
#include "game/ships/ship_list_loader.h"
#include "game/ships/ship_params.h"
#include "game/ships/spoils.h"
#include "tests/ships/battered_test.h"

#include "game/control/new_controlling.h"

namespace {

class Prize : public BatteredTest {
 protected:
  static NewControlling& Helm() { return *NewControlling::singletone; }
  static bool IsAsked() { return Helm().BoardingResult->IsActive(); }
  static int Gold() { return Profile().piastresAmount; }

  enum Winner { Us, Them };

  // The fight is over at one blow. The enemy lies out of the reach of her own loot.
  static Ship& Board(
      const std::function<void(Ship&)>& prepare = [](Ship&) {}, Winner winner = Us) {
    Ship& enemy = *Spawn(100);
    Seconds(1);
    // Emptied here, so that Gold() afterwards is the pay for this boarding alone.
    Profile().piastresAmount = 0;
    // Comes before the boarding begins, so that whatever the test changes on the enemy is in force
    // when the prize is worked out.
    prepare(enemy);
    Me().UnderAbordage = enemy;
    // The two ships must point at each other, and the last hit is put down to the player.
    enemy.UnderAbordage = enemy.lastHitedBy = Me();
    enemy.BoardedOnce = true;
    Explore::InitBoarding();
    Frames(1);
    // The losing side falls: if the player's side is to win, those with Allay false lose their HP,
    // otherwise those with it true. The hero is not in this list and is dealt with below.
    for (const Ref<Skeleton>& fighter : Explore::AllEnemOrAllay)
      if (fighter->Allay != (winner == Us)) fighter->HP = 0;
    if (winner == Them) Hero::health = 0;
    Frames(1);
    return enemy;
  }
  // The captain walks back to his helm. Its watch comes before the ships' own frames.
  static void GoOn() {
    if (Ref<Object> helm = Explore::Singletone->ExitAreaInited) {
      Vec3 place = helm->Position();
      // He is set beside the helm first and then on it, so that there is a step onto it even if he
      // stood there already.
      for (const Vec3& way : {place + Right * 0.2f, place}) {
        Hero::figure->SetPosition(way);
        Frames(1);
      }
    }
    // Waits at most 60 frames. A boarding that does not end shows up in the checks of the test,
    // not as an endless loop.
    for (int i = 0; i < 60 && Explore::AbordageMode; ++i) Frames(1);
    for (int i = 0; i < 4; ++i) {
      NewControlling::ResetTimers();
      Frames(1);
    }
  }
};

}  // namespace

TEST_F(Prize, IsKeptByWhoeverLeavesWithoutAnAnswer) {
  Board();
  ASSERT_TRUE(IsAsked());
  // The question is still open when the game is loaded again, and the ship must be found in the
  // hold rather than lost.
  Restart();
  EXPECT_EQ(InHold("ShipPrizeBrig"), 1);
}

TEST_F(Prize, PlunderPaysOnceAndSinksHerWithHerCargoAfloat) {
  Ship& enemy = Board();
  const std::string& shot = enemy.ParamsLink->Amunition_case->_ID;
  int balls = InHold(shot);
  EXPECT_TRUE(IsAsked() && Profile().statistics.abordagesTotal == 1 && Profile().statistics.kills == 1);

  Helm().EndBoardingWithDestroy();
  int gold = Gold();
  // The first answer closes the matter. Neither a second plunder nor keeping the ship may add
  // anything, which the equal gold and the missing prize show.
  Helm().EndBoardingWithDestroy();
  Helm().AfterBoarTrophyShip();
  EXPECT_TRUE(gold >= 100 && gold < 300 && Gold() == gold);
  // Allows 30 to 39 balls of the enemy's own kind on top of those already held.
  EXPECT_NEAR(InHold(shot) - balls, 34.5, 4.5);
  EXPECT_EQ(InHold("ShipPrizeBrig"), 0);

  GoOn();
  EXPECT_FALSE(IsAsked() || Me().UnderAbordage || enemy.UnderAbordage || PickUp::lst_go.empty());
  // The kill was counted when the fight was won; her sinking must not count it again.
  EXPECT_TRUE(enemy.DEFEATED && enemy.sinkin > 0 && Profile().statistics.kills == 1);
}

TEST_F(Prize, TheHullsLieSideBySideWhereverSheWas) {
  // She starts once to the right and once to the left, and must end on the side she came from.
  for (float x : {0.1f, -0.2f}) {
    Ship& enemy = Board([x](Ship& ship) { ship.Owner().SetPosition(Me().Owner().ToWorld({x, 0, 0.3f})); });
    Vec3 place = Me().Owner().ToLocal(enemy.Owner().Position());
    float beams = Me().Get<Buoyancy>()->size.x + enemy.Get<Buoyancy>()->size.x;
    // The centres have to be more than half of both beams apart, or the hulls would run into each
    // other.
    EXPECT_GT(place.x * (x > 0 ? 1 : -1), beams / 2);
    EXPECT_LT(std::abs(place.z), Me().Get<Buoyancy>()->size.y / 2);
    EXPECT_NEAR(std::abs(SignedDegrees(Me().Owner().Euler().y - enemy.Owner().Euler().y)), 180, 3);
    Explore::Singletone->ExitBoarding(false, true);
    Ship::ClearShips();
  }
}

TEST_F(Prize, RepairMendsUpToWhatTheShipHad) {
  Me().case_HP = 50;
  Me().parus_HP = 400;
  Board();
  Helm().AfterBoardRepair();
  // From 50 the repair adds at least 300 and less than 500, whereas the sails are mended to the
  // full.
  EXPECT_TRUE(Me().case_HP >= 350 && Me().case_HP < 550) << Me().case_HP.Get();
  EXPECT_EQ(Me().parus_HP, Me().Max_HP_parus);
  // The profile has its own copy of the hull's strength, which must follow the ship.
  EXPECT_EQ(Profile().shipCaseHP[Me().hullIndex()], Me().case_HP);
  EXPECT_TRUE(Gold() >= 50 && Gold() < 150 && !IsAsked()) << "half of what plunder pays";
}

TEST_F(Prize, RecruitsFillEveryBerth) {
  Profile().DecTowarUNIVERSAL(Goods("TP_1"), InHold("TP_1"), 0);
  Board();
  Helm().AfterBoardTeam();
  EXPECT_EQ(Team_managment_new::FreeBerths(), 0);
  // The hold had none of these to begin with, so the berths were filled by others.
  EXPECT_EQ(InHold("TP_1"), 0);
  EXPECT_EQ(ToastsOf(V_Notify::singletone->Piastr_Icon), 1);
}

TEST_F(Prize, AKeptShipIsTheOneThatWasShownAndPaysNothing) {
  Ship& enemy = Board();
  int goods = Goods("ShipPrizeBrig");
  EXPECT_TRUE(Helm().TrophyShipIcon->GetSprite() ==
              ConfigPanel::GetIconTovar(&TowarListLoad::singletone->Tovars[goods]));
  enemy.FireOnShip = true;
  Helm().AfterBoarTrophyShip();
  GoOn();
  // The gold was emptied in Board, so zero means that keeping her pays nothing.
  EXPECT_TRUE(InHold("ShipPrizeBrig") == 1 && Gold() == 0);
  // She counts as defeated but does not sink, and the fire lit before the answer is out.
  EXPECT_TRUE(enemy.DEFEATED && enemy.sinkin == 0 && !enemy.FireOnShip && !Me().UnderAbordage);
}

TEST_F(Prize, AKeptShipBringsTheArtefactsThatSheHasUsed) {
  constexpr int speed = 7, mine = 12;
  Board([](Ship& ship) {
    ship.ArtefactsLimit = 2;
    ship.ArtefactOnBoard = {speed, mine};
    ship.ResetMyArtefacts();
    // Runs the artefact in slot 0, the speed. The mine in slot 1 stays unused and so must not turn
    // up in the hold.
    ship.RunArtefact(0, 100, {}, false, false);
  });
  Helm().AfterBoarTrophyShip();
  EXPECT_TRUE(InHold("Artef_speed") == 1 && InHold("Artef_mine") == 0);
}

// Or who boards her would have the dearest ship of all, or sell her for more than a day at sea brings.
TEST_F(Prize, ALegendsHullCannotBeKept) {
  EXPECT_TRUE(Spoils::TrophyOf(*ShipListLoader::Find("Brig")));
  const Tovar* trophy = Spoils::TrophyOf(*ShipListLoader::Find("Grim_Reaper"));
  // The text after << is evaluated on failure alone, so the null pointer that is expected here is
  // not followed.
  EXPECT_FALSE(trophy) << trophy->_ID;
  Board([](Ship& enemy) { enemy.ParamsLink = ShipListLoader::Find("Grim_Reaper"); });
  Helm().AfterBoarTrophyShip();
  // A refused answer leaves the question open, and the player can still choose another.
  EXPECT_TRUE(IsAsked());
}

TEST_F(Prize, AFarSeaPaysMoreToAShipThatBelongsThere) {
  Profile().map.currentMapNumber = 3;
  Board();
  auto payFor = [](const char* ship) {
    // Puts another ship into the player's slot. The last call stays in force, so the plunder
    // further down is paid for ShipM2.
    Profile().itemProduct[Profile().allSlotsEqIndx[SeaPay::ShipSlot]] = Goods(ship);
    return SeaPay::Here(100);
  };
  EXPECT_EQ(payFor("ShipS0"), 100);
  EXPECT_EQ(payFor("ShipJunk"), SeaPay::Of(100, 1));
  EXPECT_EQ(payFor("ShipM2"), SeaPay::Of(100, 3));
  Helm().EndBoardingWithDestroy();
  // The plain range of 100 to 299 is carried through the same rule, with the factor 3 that ShipM2
  // has on this sea.
  EXPECT_TRUE(Gold() >= SeaPay::Of(100, 3) && Gold() < SeaPay::Of(300, 3)) << Gold();
}

TEST_F(Prize, WhatIsNotNeededOrNotGrantedIsBarred) {
  // A barred answer must leave the question open and pay nothing. The boarding is then broken off
  // and the sea cleared for the next one.
  auto expectBarred = [] {
    Helm().AfterBoardRepair();
    Helm().AfterBoardTeam();
    EXPECT_TRUE(IsAsked() && Gold() == 0);
    Explore::Singletone->ExitBoarding(false, true);
    Ship::ClearShips();
  };
  // Every berth is taken and the hull is whole, so neither recruits nor repair are needed.
  Profile().AddTovarUNIVERSAL(Goods("TP_1"), Team_managment_new::FreeBerths(), 0, false, false);
  Board();
  expectBarred();

  // Now one berth is free and the hull is down to 50: both are needed, and it is the enemy's flags
  // alone that bar them.
  Profile().DecTowarUNIVERSAL(Goods("TP_1"), 1, 0);
  Me().case_HP = 50;
  Board([](Ship& enemy) { enemy.isDisabledRepair = enemy.isDisabledRecruitment = true; });
  expectBarred();
}

TEST_F(Prize, AnotherPlayersShipIsPlunderedUnasked) {
  Board([](Ship& enemy) { enemy.is_PlayerAI = true; });
  // Read before GoOn: the pay has come with the victory itself, and leaving must not pay it again.
  int gold = Gold();
  GoOn();
  EXPECT_TRUE(!IsAsked() && gold >= 100 && gold < 300 && Gold() == gold && !Me().UnderAbordage);
}

TEST_F(Prize, WhoeverBeatsThePlayerSailsOn) {
  Ship& enemy = Board([](Ship&) {}, Them);
  GoOn();
  EXPECT_TRUE(Me().DEFEATED);
  EXPECT_FALSE(IsAsked() || enemy.DEFEATED || enemy.UnderAbordage || Me().UnderAbordage);
  // A lost boarding goes to its own count and not to the total.
  EXPECT_TRUE(Profile().statistics.abordagesFailed == 1 && Profile().statistics.abordagesTotal == 0);
}
